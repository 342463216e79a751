import type { Command, CommandSet } from "../../../commands/command.ts";
import { isPlaced } from "../../model/operations/items.ts";
import type { ViewName } from "../../stage/orbit.ts";
import {
  addCameraHere,
  deleteSelected,
  dropToGround,
  duplicateSelected,
  flipSelected,
  frameSelected,
  isFlagged,
  movePlayhead,
  saveNow,
  selectAll,
  toggleShot,
} from "./actions.ts";
import { catchUpWithLand } from "./adding/onto-land.ts";
import type { EditorContext, GizmoMode } from "./context.ts";
import { captureFrame } from "./storyboard.ts";

type SceneCommand = Command<EditorContext>;

const some = ({ state }: EditorContext): boolean => state.get().selection.length > 0;
const primary = ({ state }: EditorContext) => state.get().selection.at(-1);

/** Not while something is dragged: the drag would go on from a scene that is gone, and take a step with it. */
const step =
  (way: "undo" | "redo") =>
  (editor: EditorContext): void => {
    if (editor.isHeld()) return;
    editor.history[way]();
    catchUpWithLand(editor);
  };

export const undo: SceneCommand = {
  label: "Undo",
  shortcut: "⌘Z",
  enabled: ({ history }) => history.canUndo,
  run: step("undo"),
};
export const redo: SceneCommand = {
  label: "Redo",
  shortcut: "⇧⌘Z",
  enabled: ({ history }) => history.canRedo,
  run: step("redo"),
};
const selectEverything: SceneCommand = { label: "Select all", shortcut: "⌘A", run: selectAll };

export const frameIt: SceneCommand = { label: "Frame it", shortcut: "F", run: frameSelected };
export const duplicate: SceneCommand = {
  label: "Duplicate",
  shortcut: "⌘D",
  enabled: ({ state }) => state.get().selection.some(isPlaced),
  run: duplicateSelected,
};
export const remove: SceneCommand = {
  label: "Delete",
  shortcut: "⌫",
  danger: true,
  enabled: some,
  run: deleteSelected,
};
export const ground: SceneCommand = {
  label: "Drop to ground",
  offered: (editor) => primary(editor)?.kind === "object",
  run: dropToGround,
};
export const keyHere: SceneCommand = {
  label: "Keyframe here",
  shortcut: "K",
  enabled: (editor) => some(editor) && isPlaced(primary(editor)!),
  run: (editor) => editor.keyHere(primary(editor)!),
};
export const hide: SceneCommand = {
  label: "Hide",
  opposite: { label: "Show", shows: (editor) => isFlagged(editor, "hidden") },
  shortcut: "H",
  enabled: some,
  run: (editor) => flipSelected(editor, "hidden"),
};
export const lock: SceneCommand = {
  label: "Lock",
  opposite: { label: "Unlock", shows: (editor) => isFlagged(editor, "locked") },
  enabled: some,
  run: (editor) => flipSelected(editor, "locked"),
};
export const newCamera: SceneCommand = {
  label: "Add a camera from this view",
  run: (editor) => void addCameraHere(editor),
};

const gizmo = (label: string, shortcut: string, mode: GizmoMode): SceneCommand => ({
  label,
  shortcut,
  checked: ({ state }) => state.get().gizmo === mode && !state.get().tool,
  run: ({ state }) => state.patch({ gizmo: mode, tool: undefined }),
});
export const gizmos = {
  translate: gizmo("Move", "W", "translate"),
  rotate: gizmo("Turn", "E", "rotate"),
  scale: gizmo("Size", "R", "scale"),
} as const;

export const pose: SceneCommand = {
  label: "Pose by dragging hands, feet and head",
  shortcut: "P",
  checked: ({ state }) => state.get().tool === "pose",
  run: ({ state, setTool }) => setTool(state.get().tool === "pose" ? undefined : "pose"),
};

export const snap: SceneCommand = {
  label: "Snap to steps",
  shortcut: "X",
  checked: ({ state }) => state.get().snap,
  run: ({ state }) => state.patch({ snap: !state.get().snap }),
};

const grid: SceneCommand = {
  label: "Grid on the ground",
  shortcut: "G",
  checked: ({ state }) => state.get().grid,
  run: ({ state }) => state.patch({ grid: !state.get().grid }),
};

const view = (label: string, shortcut: string, name: ViewName): SceneCommand => ({
  label,
  shortcut,
  run: ({ viewport }) => viewport.get()?.view(name),
});
export const views = [
  view("3D view", "0", "persp"),
  view("Front view", "1", "front"),
  view("Side view", "3", "side"),
  view("Top view", "7", "top"),
] as const;
export const frameAll: SceneCommand = {
  label: "Frame everything",
  shortcut: "⇧F",
  run: ({ viewport }) => viewport.get()?.frame(),
};
export const shot: SceneCommand = { label: "Look through the shot camera", shortcut: "C", run: toggleShot };

export const capture: SceneCommand = {
  label: "Capture a storyboard frame",
  shortcut: "⇧C",
  run: (editor) => captureFrame(editor),
};

export const exportIt: SceneCommand = {
  label: "Export…",
  shortcut: "⌘E",
  enabled: ({ viewport }) => viewport.get() !== null,
  run: ({ state }) => state.patch({ exporting: true, playing: false }),
};

export const playOrPause: SceneCommand = {
  label: "Play / pause",
  shortcut: "Space",
  run: ({ state }) => state.patch({ playing: !state.get().playing }),
};
export const toStart: SceneCommand = {
  label: "Back to start",
  shortcut: "Home",
  run: (editor) => movePlayhead(editor, Number.NEGATIVE_INFINITY),
};

/** All that can be done in a scene. Its menus are home's: these feed the keys, the buttons and the context menu. */
export const sceneCommands: CommandSet<EditorContext> = {
  ids: "brontivo:",
  menus: [
    {
      label: "Edit",
      items: [
        undo,
        redo,
        { label: "Save", shortcut: "⌘S", run: (editor) => void saveNow(editor) },
        exportIt,
        selectEverything,
        duplicate,
        remove,
        hide,
        lock,
        ground,
      ],
    },
    {
      label: "Stage",
      items: [
        ...Object.values(gizmos),
        pose,
        snap,
        grid,
        ...views,
        frameIt,
        frameAll,
        shot,
        capture,
        newCamera,
      ],
    },
    {
      label: "Time",
      items: [
        playOrPause,
        toStart,
        keyHere,
        { label: "One frame back", shortcut: "Left", run: (editor) => movePlayhead(editor, -1 / 24) },
        { label: "One frame on", shortcut: "Right", run: (editor) => movePlayhead(editor, 1 / 24) },
        { label: "One second back", shortcut: "⇧Left", run: (editor) => movePlayhead(editor, -1) },
        { label: "One second on", shortcut: "⇧Right", run: (editor) => movePlayhead(editor, 1) },
      ],
    },
  ],
};
