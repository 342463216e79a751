/*
 * Builds the editor for one opened project: the history with its document, the store of editor
 * state, and the player, caches and delivery that read from them. Changes go through `change`,
 * which commits at once or, during a gesture, shows a live version that `gesture.onEnd` commits as
 * one step. `press` is shared by these paths, and `changeLater` waits until it is null. What the
 * history reports refreshes the player and drops selected clips that are gone. After `dispose`, a
 * late change is refused.
 */
import { isAlike } from "../../../base/is-alike.ts";
import { createStore, type ReadableStore, type Store } from "../../../base/store.ts";
import { createSoundStore } from "../../engine/media/sound-store.ts";
import { createThumbnailCache } from "../../engine/media/thumbnail-cache.ts";
import { Player } from "../../engine/player/player.ts";
import { createKivoHistory } from "../../model/history.ts";
import type { KivoProject } from "../../model/records/project.ts";
import { createDelivery } from "../deliver/delivery.ts";
import type { ProjectDoors } from "../project/doors.ts";
import type { EditorState, KivoEditor, TimelineView } from "./context.ts";
import { importMedia } from "./import-media.ts";
import { leadingClip } from "./selection.ts";

const none: ReadonlySet<string> = new Set();

const atFirst: EditorState = {
  page: "edit",
  tool: "select",
  snapping: true,
  selection: none,
  selectedTransition: null,
  targetTrack: null,
  selectedKeys: none,
  inspectorTab: "video",
  typesInto: null,
  graphOpen: false,
  sourceMedia: null,
  editedMask: null,
  selectedNode: null,
  editsWindow: false,
  eyedropper: null,
  splits: {},
  shortcuts: false,
};

type KeyTaker = Parameters<KivoEditor["claimKeys"]>[0];

export interface LivingEditor extends KivoEditor {
  /** Another one for each opened file, also of the same project */
  readonly key: number;
  /** Gives a key to the panels that claim some; answers whether one took it. */
  offerKey: KeyTaker;
  /** Gives back all memory that holds what can be made again. */
  rest(): void;
  readonly path: Store<string | null>;
  dispose(): void;
}

interface OpenedProject {
  readonly project: KivoProject;
  readonly path: string | null;
  readonly doors: ProjectDoors;
  /** Of the editor that showed the same project before */
  readonly state?: EditorState | undefined;
}

/** The project before the running gesture; null once it was taken back. */
interface Press {
  /**
   * Null here is not the same as no press: the hand is still down, and `change` does nothing until
   * `onEnd`.
   */
  before: KivoProject | null;
  /**
   * The last name that a change of this gesture gave; it names the whole step.
   */
  name: string | undefined;
}

/**
 * Counts across all editors, so the same project opened twice gets two keys.
 */
let opened = 0;

export function createEditor({ project, path, doors, state: kept }: OpenedProject): LivingEditor {
  const history = createKivoHistory(project);
  const state = createStore(kept ?? atFirst);
  const sounds = createSoundStore();
  // Given as a function, so the player reads the document as it is now, not the one it was opened
  // with.
  const player = new Player(() => history.doc, sounds);
  const thumbnails = createThumbnailCache();
  const delivery = createDelivery({ project: () => history.doc, sounds, player });
  /** The newest first */
  let keyTakers: readonly KeyTaker[] = [];
  let press: Press | null = null;
  let isOver = false;
  // Calls that let `changeLater` go on; `onEnd` empties the list.
  const waiting: (() => void)[] = [];

  const handsFree = (): Promise<void> =>
    press ? new Promise((resolve) => waiting.push(resolve)) : Promise.resolve();

  const follow = () => {
    player.refresh();
    forgetLostClips(history, state);
  };
  const stop = history.subscribe(follow);

  const editor: LivingEditor = {
    key: ++opened,
    history,
    state,
    player,
    thumbnails,
    sounds,
    delivery,
    path: createStore(path),
    doors,
    timeline: createStore<TimelineView | null>(null),
    change(next, name, key) {
      // `changed` gives back the very same document when nothing differs.
      if (!press) return history.commit(changed(history.doc, next(history.doc)), key, name);
      if (!press.before) return;
      press.name = name ?? press.name;
      // Worked out from the film before the press, not from the last live one: a pull reported as
      // 5 and then as 12 frames ends at 12, not 17.
      history.live(next(press.before));
    },
    gesture: {
      onStart() {
        // A second start without an end closes the first gesture, so its step and its waiters
        // aren't lost.
        if (press) editor.gesture.onEnd();
        press = { before: history.doc, name: undefined };
        history.checkpoint();
      },
      onEnd() {
        const ended = press;
        // Cleared before the commit and the waiters, so that changes made from there no longer
        // count as part of the gesture.
        press = null;
        if (ended?.before) history.commit(changed(ended.before, history.doc), undefined, ended.name);
        for (const go of waiting.splice(0)) go();
      },
    },
    cancelGesture() {
      if (!press?.before) return false;
      // Marked before the history goes back; `press` itself stays, so moves until the release are
      // swallowed and `onEnd` commits nothing.
      press.before = null;
      history.cancel();
      return true;
    },
    async changeLater(next, name) {
      // Whoever waited first may have begun a gesture of their own.
      while (press) await handsFree();
      // `next` runs only now, on the current document, and not at all once the editor is gone.
      if (!isOver) history.commit(next(history.doc), undefined, name);
      return !isOver;
    },
    select(clips, add) {
      // The set drops duplicates: a and b, with b and c added, make a, b and c.
      const selection = new Set(add ? [...state.get().selection, ...clips] : clips);
      state.patch({ selection, selectedTransition: null, selectedKeys: none });
    },
    selectNew(clips) {
      editor.select(clips);
      const clip = leadingClip(history.doc, state.get().selection);
      if (clip) editor.timeline.get()?.reveal(clip);
    },
    claimKeys(take) {
      keyTakers = [take, ...keyTakers];
      return () => {
        keyTakers = keyTakers.filter((other) => other !== take);
      };
    },
    // Stops at the first panel that takes the key; older ones aren't asked.
    offerKey: (chord, event) => keyTakers.some((take) => take(chord, event)),
    importMedia: (files) => importMedia(editor, files),
    rest() {
      player.rest();
      thumbnails.dispose();
      sounds.dispose();
    },
    dispose() {
      // Set first: a `changeLater` that goes on after this commits nothing and answers false.
      isOver = true;
      stop();
      delivery.cancel();
      player.dispose();
      thumbnails.dispose();
      sounds.dispose();
    },
  };
  return editor;
}

/** Who chooses what is chosen already, or sets a fader to where it is, has nothing to undo and nothing to save. */
const changed = (before: KivoProject, next: KivoProject): KivoProject =>
  isAlike(next, before) ? before : next;

/** Clips and transitions go by Undo as well as by Delete. */
function forgetLostClips(project: ReadableStore<KivoProject>, state: Store<EditorState>): void {
  const { selection, selectedTransition } = state.get();
  // Spares the walk over all clips when nothing is selected.
  if (!selection.size && selectedTransition === null) return;
  const { clips } = project.get();
  const there = new Set(clips.map(({ id }) => id));
  const left = [...selection].filter((id) => there.has(id));
  if (left.length < selection.size) state.patch({ selection: new Set(left), selectedKeys: none });
  // A transition is known by the id of its clip, so it goes with the clip or when the clip has no
  // `transIn` any more.
  if (selectedTransition !== null && !clips.some(({ id, transIn }) => id === selectedTransition && transIn))
    state.patch({ selectedTransition: null });
}
