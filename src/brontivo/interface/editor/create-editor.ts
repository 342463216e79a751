import { createEmitter } from "../../../base/emitter.ts";
import { createHistory } from "../../../base/history.ts";
import { createStore } from "../../../base/store.ts";
import { notify } from "../../../kit/index.ts";
import { evaluateScenePlaces } from "../../model/animation/evaluate.ts";
import {
  insertSceneKeyframe,
  keyUnderPlayhead,
  removeSceneKeyframe,
  sampleSceneKeyframe,
  sceneKeysOf,
} from "../../model/animation/tracks.ts";
import {
  newSceneId,
  type SceneDocument,
  type SceneKeyframe,
  type SelectionRef,
} from "../../model/records/index.ts";
import { createPhotographer, type Photographer } from "../../stage/capture/photographer.ts";
import type { SceneViewport } from "../../stage/viewport.ts";
import { preferredTier } from "../quality.ts";
import type { EditorContext, EditorState, FrameStats } from "./context.ts";
import { createSceneSaver, viewKey } from "./saving.ts";
import type { StageTool } from "./tools/stage-tool.ts";

export interface OpenedScene {
  readonly scene: SceneDocument;
  readonly path?: string | undefined;
  /** The file holds just this scene: it needs no save yet. */
  readonly isSaved: boolean;
}

/** Undo steps of a scene */
const limit = 200;

const atFirst: EditorState = {
  selection: [],
  tool: undefined,
  gizmo: "translate",
  snap: false,
  local: false,
  grid: true,
  looking: undefined,
  playing: false,
  timeline: true,
  exporting: false,
  filming: false,
  brushRadius: 4,
  leftTab: "add",
};

export interface LivingEditor extends EditorContext {
  /** Another one for each opened scene */
  readonly key: number;
  /** Nothing is under way, and the file holds the scene as it is. */
  isCurrent(): boolean;
  /** Once all that is under way has come to its end */
  save(): Promise<boolean>;
  dispose(): void;
}

let opened = 0;

export function createEditor({ scene, path, isSaved }: OpenedScene): LivingEditor {
  const history = createHistory(scene, { limit });
  const state = createStore(atFirst);
  const playhead = createStore(0);
  const viewport = createStore<SceneViewport | null>(null);
  const stats = createStore<FrameStats>({ framesPerSecond: 0, tier: preferredTier(), step: 0 });
  const redrawn = createEmitter();
  const shown = createStore(evaluateScenePlaces(scene, 0));
  let photographer: Photographer | null = null;
  let unfinished: Promise<void> = Promise.resolve();
  let underWay = 0;
  /** The scene before the running gesture */
  let before: SceneDocument | null = null;
  /** The scene when the playhead came to where it is: keys that differ now came or moved with a change. */
  let arrived = scene;
  /** Keys as they were when the user asked for them by hand */
  const asked = new WeakSet<SceneKeyframe>();

  const saver = createSceneSaver({
    history,
    path,
    isSaved,
    extensions: () => viewOf(viewport.get()),
    async picture() {
      const blob = await viewport.get()?.snapshot(480, 270);
      return blob && new Uint8Array(await blob.arrayBuffer());
    },
    becomeCopy() {
      const { title } = history.doc;
      const id = newSceneId();
      const copy = (doc: SceneDocument): SceneDocument => ({ ...doc, id, title: `${doc.title} (copy)` });
      history.amend(copy);
      before &&= copy(before);
      notify(
        `“${title}” was changed outside this window. Your work goes on beside it, as “${title} (copy)”.`,
      );
    },
    onFail: (complaint) => notify(complaint, "error"),
  });

  const follow = () => {
    if (state.get().playing) return;
    const [{ doc }, time, stage] = [history, playhead.get(), viewport.get()];
    shown.set(stage ? stage.places(doc, time) : evaluateScenePlaces(doc, time));
  };
  /** Beyond the end, the next key would make the film as long as it was before it was cut short. */
  const stayInside = () => {
    const { duration } = history.doc.animation;
    if (!before && playhead.get() > duration) playhead.set(duration);
  };
  /** Nothing can be done with a brush whose landscape is gone, and things stay out of reach until it is put down. */
  const putDown = () => {
    const id = /^(?:path|walk|sculpt):([^:]+)/.exec(state.get().tool ?? "")?.[1];
    if (id && !history.doc.objects.some((object) => object.id === id)) state.patch({ tool: undefined });
  };
  const forget = [
    history.subscribe(stayInside),
    history.subscribe(putDown),
    history.subscribe(follow),
    playhead.subscribe(follow),
    playhead.subscribe(() => {
      arrived = history.doc;
    }),
    state.subscribe(follow),
    redrawn.on(follow),
  ];

  const editor: LivingEditor = {
    key: ++opened,
    history,
    state,
    playhead,
    shown,
    saver,
    viewport,
    stats,
    tool: createStore<StageTool | null>(null),
    change(next, name) {
      if (before) history.live(next(before));
      else history.commit(next(history.doc), undefined, name);
    },
    gesture: {
      onStart() {
        // Keys would else land wherever the playhead is by then.
        state.patch({ playing: false });
        before = history.doc;
        history.checkpoint();
      },
      onEnd() {
        before = null;
        history.commit(history.doc);
      },
    },
    isHeld: () => before !== null,
    cancelGesture() {
      before = null;
      history.cancel();
    },
    async untilFree() {
      while (before) await new Promise(requestAnimationFrame);
    },
    select: (selection) => state.patch({ selection }),
    setTool: (tool) => state.patch({ tool }),
    redraw: redrawn.emit,
    onRedraw: redrawn.on,
    toggleKey(ref) {
      if (ref.kind === "path" || ref.kind === "note") return;
      const { kind, id } = ref;
      const time = playhead.get();
      const keys = sceneKeysOf(history.doc, ref);
      const here = keyUnderPlayhead(keys, time);
      if (here) return editor.change((doc) => removeSceneKeyframe(doc, here.time, kind, id), "Remove key");
      const key = sampleSceneKeyframe(history.doc, time, ref);
      if (!key) return;
      editor.change((doc) => insertSceneKeyframe(doc, key, kind, id), "Key");
      asked.add(keyUnderPlayhead(sceneKeysOf(history.doc, ref), time)!);
      notify(keys.length ? "Keyframe added" : "Animating — move the playhead, change it, press K again");
    },
    keyHere(ref) {
      const here = keyUnderPlayhead(sceneKeysOf(history.doc, ref), playhead.get());
      const isOld = here && sceneKeysOf(arrived, ref).includes(here);
      if (!here || isOld || asked.has(here)) return editor.toggleKey(ref);
      asked.add(here);
      notify("Keyframe added");
    },
    photographer: () => (photographer ??= createPhotographer()),
    finish(work) {
      underWay++;
      unfinished = Promise.allSettled([unfinished, work]).then(() => void underWay--);
      return work;
    },
    isCurrent: () => !underWay && saver.isCurrent(),
    async save() {
      await unfinished;
      return saver.save();
    },
    dispose() {
      before = null;
      photographer?.dispose();
      saver.dispose();
      for (const stop of forget) stop();
    },
  };
  return editor;
}

/** The view as the file keeps it; nothing while there is no stage. */
function viewOf(viewport: SceneViewport | null): Record<string, string> {
  if (!viewport) return {};
  const { target, yaw, pitch, distance } = viewport.destination;
  const rounded = target.map((value) => Math.round(value * 1000) / 1000);
  return { [viewKey]: JSON.stringify({ target: rounded, yaw, pitch, distance }) };
}

/** Selected items that still exist */
export const isSelected = (selection: readonly SelectionRef[], { kind, id }: SelectionRef): boolean =>
  selection.some((ref) => ref.kind === kind && ref.id === id);
