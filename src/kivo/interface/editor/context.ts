import { createContext, use } from "react";
import type { History } from "../../../base/history.ts";
import type { ReadableStore, Store } from "../../../base/store.ts";
import type { MediaRecord } from "../../../bridge/records.ts";
import type { Chord } from "../../../commands/keys/chord.ts";
import { type GestureCalls, useSlice } from "../../../kit/index.ts";
import type { SoundStore } from "../../engine/media/sound-store.ts";
import type { ThumbnailCache } from "../../engine/media/thumbnail-cache.ts";
import type { Player } from "../../engine/player/player.ts";
import type { KivoClip } from "../../model/records/clip.ts";
import type { KivoProject } from "../../model/records/project.ts";
import type { Delivery } from "../deliver/delivery.ts";
import type { ProjectDoors } from "../project/doors.ts";
import { clipInHand } from "./selection.ts";

export type PageID = "edit" | "color" | "audio" | "deliver";
export type TimelineTool = "select" | "blade" | "trim" | "slip" | "hand" | "zoom";

/** Red, green and blue, 0..1 each */
export type PickedColour = readonly [red: number, green: number, blue: number];

/** A share of the page's height, and widths in pixels; usual sizes are the styles'. */
export interface PanelSplits {
  readonly top?: number | undefined;
  readonly left?: number | undefined;
  readonly right?: number | undefined;
}

/** What is set in the editor and no part of the film. It belongs to the project and outlives a reopened file. */
export interface EditorState {
  readonly page: PageID;
  readonly tool: TimelineTool;
  readonly snapping: boolean;
  /** Ids of clips */
  readonly selection: ReadonlySet<string>;
  /** The clip whose incoming transition is selected */
  readonly selectedTransition: string | null;
  /** What closing gaps and trimming to the playhead act on */
  readonly targetTrack: string | null;
  /** "PATH|FRAME" each, frames counted from the start of the clip */
  readonly selectedKeys: ReadonlySet<string>;
  readonly inspectorTab: string;
  /** The clip whose words the next keys are for; its text field takes them and clears it. */
  readonly typesInto: string | null;
  readonly graphOpen: boolean;
  /** The media item in the source monitor */
  readonly sourceMedia: string | null;
  /** The mask whose outline is edited over the picture */
  readonly editedMask: string | null;
  /** Of the grade of the selected clip */
  readonly selectedNode: string | null;
  /** The window of that node is edited over the picture. */
  readonly editsWindow: boolean;
  /** Takes the colour of the next click on the picture; the viewer clears it before it calls. */
  readonly eyedropper: ((colour: PickedColour) => void) | null;
  /** The lines between the panels of the Edit page, where they were dragged */
  readonly splits: PanelSplits;
  /** The list of keyboard shortcuts is open. */
  readonly shortcuts: boolean;
}

/** What commands ask of the timeline while it shows */
export interface TimelineView {
  /** More than 1 shows less of the film, larger */
  zoomBy(factor: number): void;
  fit(): void;
  /** Scrolls to a clip that doesn't show. */
  reveal(clip: KivoClip): void;
}

/** One open project, for all panels: they read slices of its stores and change it by `change`. */
export interface KivoEditor {
  readonly history: History<KivoProject>;
  readonly state: Store<EditorState>;
  readonly player: Player;
  readonly thumbnails: ThumbnailCache;
  /** Samples and waveforms of the media */
  readonly sounds: SoundStore;
  /** The exports */
  readonly delivery: Delivery;
  /** Where the project lies; null before its first save */
  readonly path: ReadableStore<string | null>;
  /** New, Open, Save and Close */
  readonly doors: ProjectDoors;
  /** Set by the timeline while it stands */
  readonly timeline: Store<TimelineView | null>;
  /**
   * One undo step, or none when the project comes back as it was. Between `gesture.onStart` and `onEnd` all changes
   * are one step, each worked out from the project before it. Typing passes a `key`: changes of one key that follow
   * each other closely are one step, too.
   */
  change(next: (project: KivoProject) => KivoProject, name?: string, key?: string): void;
  /** Give both to the controls; what is dragged elsewhere calls them at the press and at the release. */
  readonly gesture: Required<GestureCalls>;
  /** Takes the running gesture back; what the hand still does until its release changes nothing. False: none runs. */
  cancelGesture(): boolean;
  /**
   * For what took its time: waits for the end of a running gesture, which would wipe the change out, and works it out
   * from the project as it is then. False when the editor is gone.
   */
  changeLater(next: (project: KivoProject) => KivoProject, name?: string): Promise<boolean>;
  /** Selected keys and the selected transition go. */
  select(clips: Iterable<string>, add?: boolean): void;
  /** For what was just laid into the film: the timeline shows it. */
  selectNew(clips: Iterable<string>): void;
  /**
   * For keys that mean something else while a panel shows, or has the focus: the newest panel is asked first, before
   * the commands, and answers whether it took the key. "Mod+Shift+Z" is how a chord reads; Mod is Cmd or Ctrl.
   */
  claimKeys(take: (chord: Chord, event: KeyboardEvent) => boolean): () => void;
  /** Ids of what is in the project afterwards, in the order of the files; without files, it asks for some. */
  importMedia(files?: readonly MediaRecord[]): Promise<readonly string[]>;
}

export const EditorScope = createContext<KivoEditor | null>(null);

/** The editor never changes while the panel stands: reading it draws nothing anew. */
export function useKivo(): KivoEditor {
  const editor = use(EditorScope);
  if (!editor) throw new Error("This part belongs into Kivo's editor.");
  return editor;
}

/** A slice of the project; the component is drawn anew only when it changes. */
export const useProject = <Slice>(pick: (project: KivoProject) => Slice): Slice =>
  useSlice(useKivo().history, pick);

export const useEditorState = <Slice>(pick: (state: EditorState) => Slice): Slice =>
  useSlice(useKivo().state, pick);

/**
 * The frame under the playhead, or what follows from it. While the film plays it changes with every picture: pick
 * something coarse, or draw outside the component tree by `player.playhead.subscribe`.
 */
export const usePlayhead = <Slice = number>(pick: (frame: number) => Slice): Slice =>
  useSlice(useKivo().player.playhead, (frame) => pick(Math.floor(frame)));

/** The clip that the inspectors edit */
export function useSelectedClip(): KivoClip | undefined {
  const selection = useEditorState((state) => state.selection);
  return useProject((project) => clipInHand(project, selection));
}
