import { createEmitter } from "./emitter.ts";
import { freezeDeep } from "./freeze.ts";
import type { ReadableStore } from "./store.ts";

/** The one record that the history writes into; the lists themselves are replaced, never edited. */
export interface HistoryLists<Doc> {
  /** Oldest first: the last entry is what one undo returns to */
  past: readonly Doc[];
  /** Nearest first */
  future: readonly Doc[];
}

export interface HistoryRules<Doc> {
  /** The steps that undo goes back at most */
  readonly limit: number | (() => number);
  /** Where the steps are kept, for whoever makes the history of one document anew */
  readonly lists?: HistoryLists<Doc>;
  /** Cuts off old steps that take too much memory; called with every new step. */
  trim?(steps: readonly Doc[]): readonly Doc[];
  /**
   * Every commit passes here and may be answered with a document that follows from it. `before` is the last one that
   * was committed, also after a drag that was shown live.
   */
  settle?(doc: Doc, before: Doc): Doc;
}

/** The steps of any document that is a record and never changes. Read as a store, it gives what is shown. */
export interface History<Doc> extends ReadableStore<Doc> {
  /** The shown document, always the newest */
  readonly doc: Doc;
  readonly store: HistoryLists<Doc>;
  /** Rises with every change of the lists or of the shown document, except by `live` */
  readonly tick: number;
  readonly canUndo: boolean;
  readonly canRedo: boolean;
  /** What is shown is the document that was saved last, or the first one. */
  readonly isSaved: boolean;
  /** Shows the document as an undo step. Commits of one key that follow within 1.5 s share a step. */
  commit(doc: Doc, key?: string, name?: string): void;
  /** Starts a gesture: all that `live` shows until the next `commit` is one step. */
  checkpoint(): void;
  /** Shows the document; outside a gesture it takes the place of the shown one without a step. */
  live(doc: Doc): void;
  /** Takes the open gesture back: no step is left of it, and redo is still there. */
  cancel(): void;
  /** Both answer with the name of the step. */
  undo(): string | undefined;
  redo(): string | undefined;
  /** Begins anew with a document, which counts as saved. */
  reset(doc: Doc): void;
  /** Shows any entry of past, shown document and future, counted from 0. */
  jump(index: number): void;
  /** Names of the steps that can be undone, oldest first, and done again, nearest first */
  names(): { readonly past: readonly string[]; readonly future: readonly string[] };
  /** Changes every state alike, without a step: what belongs to the file and not to the work, such as its name. */
  amend(change: (doc: Doc) => Doc): void;
  /** Saving takes its time: give the document that was written. */
  markSaved(doc?: Doc): void;
  /** Called after every change of what is shown, `live` included. */
  subscribe(listener: () => void): () => void;
}

const mergeTime = 1500;

/** What led from one document to the next, by both: the lists hold nothing but documents. */
const stepNames = new WeakMap<object, WeakMap<object, string>>();

function nameStep(before: object, after: object, name: string | undefined): void {
  if (name === undefined) {
    stepNames.get(before)?.delete(after);
    return;
  }
  const names = stepNames.get(before) ?? new WeakMap<object, string>();
  stepNames.set(before, names.set(after, name));
}

const nameOf = (before: object, after: object) => stepNames.get(before)?.get(after);

/** Documents are compared by identity: a new record with equal content is a change. */
export function createHistory<Doc extends object>(initial: Doc, rules: HistoryRules<Doc>): History<Doc> {
  const lists = rules.lists ?? { past: [], future: [] };
  const changed = createEmitter();
  let shown = freezeDeep(initial);
  let saved = shown;
  let tick = 0;
  let merge: { key: string; time: number } | null = null;
  /** An open gesture; `before` holds the lists from before its first change. */
  let gesture: { before: HistoryLists<Doc> | null } | null = null;

  /** Whatever is shown now becomes a state that undo returns to. */
  function push(): void {
    const { past, future } = lists;
    if (gesture) gesture.before = { past, future };
    const limit = typeof rules.limit === "number" ? rules.limit : rules.limit();
    const steps = [...past, shown].slice(-limit);
    lists.past = rules.trim ? rules.trim(steps) : steps;
    lists.future = [];
    tick++;
  }

  function show(doc: Doc): void {
    shown = freezeDeep(doc);
    changed.emit();
  }

  /** A step in the lists ends an open gesture; later commits start steps of their own. */
  function moveTo(doc: Doc, past: readonly Doc[], future: readonly Doc[]): void {
    lists.past = past;
    lists.future = future;
    gesture = null;
    merge = null;
    tick++;
    show(doc);
  }

  return {
    get: () => shown,
    get doc() {
      return shown;
    },
    store: lists,
    get tick() {
      return tick;
    },
    get canUndo() {
      return lists.past.length > 0;
    },
    get canRedo() {
      return lists.future.length > 0;
    },
    get isSaved() {
      return shown === saved;
    },
    subscribe: changed.on,

    commit(doc, key, name) {
      const before = gesture?.before;
      if (doc === shown && !before) {
        gesture = null;
        return;
      }
      const origin = before ? lists.past.at(-1)! : shown;
      // The gesture came back to where it began: nothing happened, and redo is still there.
      if (before && doc === origin) {
        moveTo(doc, before.past, before.future);
        return;
      }
      const now = performance.now();
      const merges = !before && key && merge?.key === key && now - merge.time < mergeTime;
      const first = merges ? lists.past.at(-1)! : origin;
      const next = rules.settle ? rules.settle(doc, merges ? shown : origin) : doc;
      nameStep(first, next, merges ? nameOf(first, shown) : name);
      if (!merges && !before) push();
      gesture = null;
      merge = key ? { key, time: now } : null;
      tick++;
      show(next);
    },

    checkpoint() {
      gesture = { before: null };
      merge = null;
    },

    live(doc) {
      if (doc === shown) return;
      if (gesture && !gesture.before) push();
      if (!gesture) {
        const [before, after] = [lists.past.at(-1), lists.future[0]];
        if (before) nameStep(before, doc, nameOf(before, shown));
        if (after) nameStep(doc, after, nameOf(shown, after));
      }
      show(doc);
    },

    cancel() {
      const before = gesture?.before;
      gesture = null;
      if (before) moveTo(lists.past.at(-1)!, before.past, before.future);
    },

    undo() {
      const { past, future } = lists;
      const [doc, left] = [past.at(-1), shown];
      if (!doc) return;
      moveTo(doc, past.slice(0, -1), [left, ...future]);
      return nameOf(doc, left);
    },

    redo() {
      const { past, future } = lists;
      const [[doc, ...later], left] = [future, shown];
      if (!doc) return;
      moveTo(doc, [...past, left], later);
      return nameOf(left, doc);
    },

    reset(doc) {
      saved = doc;
      moveTo(doc, [], []);
    },

    jump(index) {
      const all = [...lists.past, shown, ...lists.future];
      const doc = all[index];
      if (!doc || index === lists.past.length) return;
      moveTo(doc, all.slice(0, index), all.slice(index + 1));
    },

    names() {
      const all = [...lists.past, shown, ...lists.future];
      const names = all.slice(1).map((doc, index) => nameOf(all[index], doc) ?? "Edit");
      return { past: names.slice(0, lists.past.length), future: names.slice(lists.past.length) };
    },

    amend(change) {
      const old = [...lists.past, shown, ...lists.future];
      const all = old.map((doc) => freezeDeep(change(doc)));
      for (const [index, doc] of all.slice(1).entries())
        nameStep(all[index], doc, nameOf(old[index], old[index + 1]));
      const at = lists.past.length;
      saved = all[old.indexOf(saved)] ?? saved;
      moveTo(all[at], all.slice(0, at), all.slice(at + 1));
    },

    markSaved(doc = shown) {
      saved = doc;
      changed.emit();
    },
  };
}
