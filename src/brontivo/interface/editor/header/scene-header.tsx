import { keysText } from "../../../../base/platform.ts";
import { Beta, IconButton, TextField, useSlice } from "../../../../kit/index.ts";
import { TobbelMascot } from "../../../../kit/mascots/tobbel.tsx";
import { touchScene } from "../../../model/operations/touch.ts";
import { useEditor, useEditorState, useScene } from "../context.ts";
import type { SaveStatus } from "../saving.ts";
import "./scene-header.css";

const statusTexts: Readonly<Record<SaveStatus, string>> = {
  saved: "Saved",
  saving: "Saving…",
  dirty: "Edited",
};

export function SceneHeader({ onLeave }: { readonly onLeave: () => unknown }) {
  const editor = useEditor();
  const { history, saver, state } = editor;
  const title = useScene((scene) => scene.title);
  const status = useSlice(saver.status, (now) => now);
  const [canUndo, canRedo] = useSlice(history, () => [history.canUndo, history.canRedo] as const);
  const mode = useEditorState(({ gizmo, tool }) => (tool ? undefined : gizmo));
  const [snap, local] = useEditorState((now) => [now.snap, now.local] as const);
  const rename = (next: string) =>
    editor.change(
      (scene) => (scene.title === next ? scene : touchScene({ ...scene, title: next })),
      "Rename",
    );
  return (
    <header className="bv-header">
      <button
        type="button"
        className="brand"
        title="Back to your scenes"
        aria-label="Back to your scenes"
        onClick={() => void onLeave()}
      >
        <TobbelMascot size={26} still />
        <b>Brontivo</b>
        <Beta />
      </button>
      <i className="rule" />
      <TextField className="title" label="Scene title" hideLabel whenLeft value={title} onChange={rename} />
      <span className="status" role="status">
        {statusTexts[status]}
      </span>
      <span className="group">
        <IconButton
          icon="undo"
          label="Undo"
          keys={keysText("⌘Z")}
          disabled={!canUndo}
          onClick={history.undo}
        />
        <IconButton
          icon="redo"
          label="Redo"
          keys={keysText("⇧⌘Z")}
          disabled={!canRedo}
          onClick={history.redo}
        />
      </span>
      <i className="rule" />
      <span className="group">
        {modes.map(({ gizmo, icon, label, keys }) => (
          <IconButton
            key={gizmo}
            size={18}
            icon={icon}
            label={label}
            keys={keys}
            active={mode === gizmo}
            onClick={() => state.patch({ gizmo, tool: undefined })}
          />
        ))}
      </span>
      <i className="rule" />
      <span className="group">
        <IconButton
          icon="magnet"
          label="Snap to steps"
          keys="X"
          active={snap}
          onClick={() => state.patch({ snap: !snap })}
        />
        <IconButton
          icon={local ? "space" : "globe"}
          label={local ? "Gizmo follows the object (local)" : "Gizmo follows the world"}
          active={local}
          onClick={() => state.patch({ local: !local })}
        />
      </span>
      <span className="grow" />
    </header>
  );
}

const modes = [
  { gizmo: "translate", icon: "move", label: "Move", keys: "W" },
  { gizmo: "rotate", icon: "rotate", label: "Turn", keys: "E" },
  { gizmo: "scale", icon: "scale", label: "Size", keys: "R" },
] as const;
