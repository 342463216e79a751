import { createEmitter } from "../base/emitter.ts";
import { freezeDeep } from "../base/freeze.ts";
import { clamp } from "../base/maths.ts";
import { readStoredText } from "../base/stored-json.ts";
import type { Design } from "./records/index.ts";

/** The one record that the history writes into; the lists themselves are replaced, never edited. */
export interface HistoryLists {
  /** Oldest first: the last entry is what one undo returns to */
  past: readonly Design[];
  /** Nearest first */
  future: readonly Design[];
}

/** Steps share what they have in common, so memory goes into the pictures that only old steps still show. */
export interface PictureBudget {
  readonly bytes: number;
  picturesIn(design: Design): Iterable<string>;
  sizeOf(picture: string): number;
  /** Told once, when the first old steps had to go */
  onTrim(): void;
}

export interface DesignHistory {
  /** The shown document, always the newest */
  readonly doc: Design;
  readonly docRef: { readonly current: Design };
  readonly store: HistoryLists;
  /** Rises with every change of the lists or of the shown document, except by `live` */
  readonly tick: number;
  readonly canUndo: boolean;
  readonly canRedo: boolean;
  /** Shows the document as an undo step. Commits of one key that follow within 1.5 s share a step. */
  commit(doc: Design, key?: string): void;
  /** Starts a gesture: all that `live` shows until the next `commit` is one step. */
  checkpoint(): void;
  live(doc: Design): void;
  /** Takes the open gesture back: no step is left of it, and redo is still there. */
  cancel(): void;
  undo(): void;
  redo(): void;
  reset(doc: Design): void;
  /** Shows any entry of past, shown document and future, counted from 0. */
  jump(index: number): void;
  /** Called after every change of what is shown, `live` included. */
  subscribe(listener: () => void): () => void;
}

const mergeTime = 1500;

/** Documents are compared by identity: a new record with equal content is a change. */
export function createDesignHistory(
  initial: Design,
  session: HistoryLists = { past: [], future: [] },
  pictures?: PictureBudget,
): DesignHistory {
  const changed = createEmitter();
  const docRef = { current: freezeDeep(initial) };
  const trim = pictures && createPictureTrimmer(pictures);
  let tick = 0;
  let merge: { key: string; time: number } | null = null;
  /** An open gesture; `before` holds the lists from before its first change. */
  let gesture: { before: HistoryLists | null } | null = null;

  /** Whatever is shown now becomes a state that undo returns to. */
  function push(): void {
    const { past, future } = session;
    if (gesture) gesture.before = { past, future };
    const steps = [...past.slice(1 - historyLimit()), docRef.current];
    session.past = trim ? trim(steps) : steps;
    session.future = [];
    tick++;
  }

  function show(doc: Design): void {
    docRef.current = freezeDeep(doc);
    changed.emit();
  }

  /** A step in the lists ends an open gesture; later commits start steps of their own. */
  function moveTo(doc: Design, past: readonly Design[], future: readonly Design[]): void {
    session.past = past;
    session.future = future;
    gesture = null;
    tick++;
    show(doc);
  }

  return {
    get doc() {
      return docRef.current;
    },
    docRef,
    store: session,
    get tick() {
      return tick;
    },
    get canUndo() {
      return session.past.length > 0;
    },
    get canRedo() {
      return session.future.length > 0;
    },
    subscribe: changed.on,

    commit(doc, key) {
      const before = gesture?.before;
      if (doc === docRef.current) {
        gesture = null;
        // The gesture came back to where it began: nothing happened, and redo is still there.
        if (before && session.past.at(-1) === doc) moveTo(doc, before.past, before.future);
        else if (before) {
          tick++;
          changed.emit();
        }
        return;
      }
      const now = Date.now();
      const merges = key && merge?.key === key && now - merge.time < mergeTime;
      if (!merges && !before) push();
      gesture = null;
      merge = key ? { key, time: now } : null;
      tick++;
      show(doc);
    },

    checkpoint() {
      gesture = { before: null };
      merge = null;
    },

    live(doc) {
      if (doc === docRef.current) return;
      if (gesture && !gesture.before) push();
      show(doc);
    },

    cancel() {
      const before = gesture?.before;
      gesture = null;
      if (before) moveTo(session.past[session.past.length - 1], before.past, before.future);
    },

    undo() {
      const { past, future } = session;
      const doc = past.at(-1);
      if (!doc) return;
      merge = null;
      moveTo(doc, past.slice(0, -1), [docRef.current, ...future]);
    },

    redo() {
      const { past, future } = session;
      const [doc, ...later] = future;
      if (doc) moveTo(doc, [...past, docRef.current], later);
    },

    reset(doc) {
      session.past = [];
      session.future = [];
      tick++;
      show(doc);
    },

    jump(index) {
      const all = [...session.past, docRef.current, ...session.future];
      const doc = all[index];
      if (!doc || index === session.past.length) return;
      merge = null;
      moveTo(doc, all.slice(0, index), all.slice(index + 1));
    },
  };
}

/** Undo steps kept for each design */
export function historyLimit(): number {
  return clamp(Math.floor(Number(readStoredText("vemble-history-limit"))) || 100, 20, 1000);
}

/** Cuts the oldest steps once their pictures outgrow the budget; the newest step always stays. */
function createPictureTrimmer(budget: PictureBudget) {
  const known = new Set<string>();
  let told = false;
  return function trim(steps: readonly Design[]): readonly Design[] {
    let grown = false;
    for (const picture of budget.picturesIn(steps[steps.length - 1])) {
      grown ||= !known.has(picture);
      known.add(picture);
    }
    if (!grown) return steps;
    const counted = new Set<string>();
    let bytes = 0;
    for (let place = steps.length - 1; place >= 0; place--) {
      for (const picture of budget.picturesIn(steps[place])) {
        if (counted.has(picture)) continue;
        counted.add(picture);
        // The newest step is much what is shown: its pictures are needed anyway.
        if (place < steps.length - 1) bytes += budget.sizeOf(picture);
      }
      if (bytes <= budget.bytes) continue;
      if (!told) budget.onTrim();
      told = true;
      return steps.slice(place + 1);
    }
    return steps;
  };
}
