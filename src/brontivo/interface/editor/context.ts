import { createContext, use } from "react";
import type { History } from "../../../base/history.ts";
import type { ReadableStore, Store } from "../../../base/store.ts";
import { type GestureCalls, useSlice } from "../../../kit/index.ts";
import type { KeyedRef } from "../../model/animation/tracks.ts";
import type { QualityName } from "../../model/quality.ts";
import type { SceneDocument, SelectionRef } from "../../model/records/index.ts";
import type { Photographer } from "../../stage/capture/photographer.ts";
import type { SceneViewport } from "../../stage/viewport.ts";
import type { SceneSaver } from "./saving.ts";
import type { StageTool } from "./tools/stage-tool.ts";

export type GizmoMode = "translate" | "rotate" | "scale";

/** What is set in the editor and no part of the scene */
export interface EditorState {
  /** The last one is the primary one, which the inspector shows. */
  readonly selection: readonly SelectionRef[];
  /** "pose", "path:ID", "walk:ID", "walk-new:STYLE", "sculpt:ID:BRUSH" or none */
  readonly tool: string | undefined;
  readonly gizmo: GizmoMode;
  readonly snap: boolean;
  /** Arrows follow the selected thing, not the world. */
  readonly local: boolean;
  readonly grid: boolean;
  /** The camera that one looks through */
  readonly looking: string | undefined;
  readonly playing: boolean;
  readonly timeline: boolean;
  /** The export sheet is open. */
  readonly exporting: boolean;
  /** A film of the scene is being written. */
  readonly filming: boolean;
  /** Metres that brushes on landscapes reach */
  readonly brushRadius: number;
  readonly leftTab: "add" | "scene";
}

/** How the stage is drawn at the moment */
export interface FrameStats {
  /** 0 until it was measured */
  readonly framesPerSecond: number;
  readonly tier: QualityName;
  /** How far the picture was lowered to keep it moving, 0 to 4 */
  readonly step: number;
}

/** One open scene, for all panels: they read slices of its stores and change it by `change`. */
export interface EditorContext {
  readonly history: History<SceneDocument>;
  readonly state: Store<EditorState>;
  /** Seconds */
  readonly playhead: Store<number>;
  /**
   * The scene as keys and paths have it at the playhead, with everybody in the own pose: what is edited. It rests while
   * the scene plays.
   */
  readonly shown: ReadableStore<SceneDocument>;
  readonly saver: SceneSaver;
  /** Null until the stage stands, and on computers without 3D */
  readonly viewport: Store<SceneViewport | null>;
  readonly stats: Store<FrameStats>;
  /** What the hand does on the stage, when it isn't selecting and moving */
  readonly tool: Store<StageTool | null>;
  /**
   * One undo step, or none when the scene comes back as it was. Between `gesture.onStart` and `onEnd` all changes are
   * one step, each worked out from the scene before it: give both to the controls.
   */
  change(next: (scene: SceneDocument) => SceneDocument, name?: string): void;
  readonly gesture: Required<GestureCalls>;
  /** A gesture is running. */
  isHeld(): boolean;
  /** Takes the running gesture back. */
  cancelGesture(): void;
  /** Once no gesture is running: the hand's next move would wipe out what comes late, such as a captured frame. */
  untilFree(): Promise<void>;
  select(selection: readonly SelectionRef[]): void;
  setTool(tool: string | undefined): void;
  /** Draws the marks over the picture anew, and tells where everybody stands on land that has just been made. */
  redraw(): void;
  onRedraw(listener: () => void): () => void;
  toggleKey(ref: KeyedRef): void;
  /** Like `toggleKey`, but a key that a change has just made or moved is kept the first time: it's what was meant. */
  keyHere(ref: KeyedRef): void;
  /** Takes pictures of the scene beside the page. */
  photographer(): Photographer;
  /** Leaving the scene waits for this work. */
  finish(work: Promise<void>): Promise<void>;
}

export const EditorScope = createContext<EditorContext | null>(null);

export function useEditor(): EditorContext {
  const editor = use(EditorScope);
  if (!editor) throw new Error("This part belongs into the scene editor.");
  return editor;
}

/** A slice of the stored scene; the component is drawn anew only when it changes. */
export const useScene = <Slice>(pick: (scene: SceneDocument) => Slice): Slice =>
  useSlice(useEditor().history, pick);

/** The same of the scene as it stands at the playhead: what inspectors show and edit */
export const useShown = <Slice>(pick: (scene: SceneDocument) => Slice): Slice =>
  useSlice(useEditor().shown, pick);

export const useEditorState = <Slice>(pick: (state: EditorState) => Slice): Slice =>
  useSlice(useEditor().state, pick);

/** The primary selected item */
export const useSelected = (): SelectionRef | undefined =>
  useEditorState(({ selection }) => selection.at(-1));
