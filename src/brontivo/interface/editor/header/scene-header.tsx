import type { Command } from "../../../../commands/command.ts";
import { Beta, Button, IconButton, type IconName, TextField, useSlice } from "../../../../kit/index.ts";
import { TobbelMascot } from "../../../../kit/mascots/tobbel.tsx";
import { touchScene } from "../../../model/operations/touch.ts";
import { CommandButton, useSceneKeys } from "../command-button.tsx";
import { capture, exportIt, gizmos, pose, redo, shot, snap, undo } from "../commands.ts";
import { type EditorContext, useEditor, useEditorState, useScene } from "../context.ts";
import type { SaveStatus } from "../saving.ts";
import { QualityMenu } from "./quality-menu.tsx";
import "./scene-header.css";

const statusTexts: Readonly<Record<SaveStatus, string>> = {
  saved: "Saved",
  saving: "Saving…",
  dirty: "Edited",
};

export const SceneHeader = ({ onLeave }: { readonly onLeave: () => unknown }) => (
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
    <i className="vm3-rule" />
    <SceneTitle />
    <span className="group">
      <CommandButton command={undo} icon="undo" />
      <CommandButton command={redo} icon="redo" />
    </span>
    <i className="vm3-rule" />
    <span className="group">
      <CommandButton command={gizmos.translate} icon="move" size={18} />
      <CommandButton command={gizmos.rotate} icon="rotate" size={18} />
      <CommandButton command={gizmos.scale} icon="scale" size={18} />
      <CommandButton command={pose} icon="hand" size={18} />
    </span>
    <i className="vm3-rule" />
    <span className="group">
      <CommandButton command={snap} icon="magnet" />
      <SpaceButton />
    </span>
    <span className="vm3-grow" />
    <QualityMenu />
    <i className="vm3-rule" />
    <ShotButtons />
    <ExportButton />
  </header>
);

function SceneTitle() {
  const editor = useEditor();
  const title = useScene((scene) => scene.title);
  const status = useSlice(editor.saver.status, (now) => now);
  const rename = (next: string) =>
    editor.change(
      (scene) => (scene.title === next ? scene : touchScene({ ...scene, title: next })),
      "Rename",
    );
  return (
    <>
      <TextField className="title" label="Scene title" hideLabel whenLeft value={title} onChange={rename} />
      <span className="status" role="status">
        {statusTexts[status]}
      </span>
    </>
  );
}

function SpaceButton() {
  const { state } = useEditor();
  const local = useEditorState((now) => now.local);
  return (
    <IconButton
      icon={local ? "space" : "globe"}
      label={local ? "Gizmo follows the object (local)" : "Gizmo follows the world"}
      active={local}
      onClick={() => state.patch({ local: !local })}
    />
  );
}

/** Its words leave where the window is narrow. */
function WordButton({ command, icon, word, isOn }: WordButtonProps) {
  const editor = useEditor();
  const keys = useSceneKeys(command);
  return (
    <Button
      kind="quiet"
      icon={icon}
      className={isOn ? "active" : ""}
      aria-label={command.label}
      title={`${command.label}${keys ? ` (${keys})` : ""}`}
      onClick={() => void command.run(editor)}
    >
      <span>{word}</span>
    </Button>
  );
}

interface WordButtonProps {
  readonly command: Command<EditorContext>;
  readonly icon: IconName;
  readonly word: string;
  readonly isOn?: boolean;
}

function ExportButton() {
  const editor = useEditor();
  const keys = useSceneKeys(exportIt);
  return (
    <Button
      kind="primary"
      icon="export"
      title={`Export a picture or a video${keys ? ` (${keys})` : ""}`}
      onClick={() => void exportIt.run(editor)}
    >
      Export
    </Button>
  );
}

function ShotButtons() {
  const isLooking = useEditorState(({ looking }) => looking !== undefined);
  return (
    <span className="group">
      <WordButton command={shot} icon="camera" word={isLooking ? "Camera view" : "Shot"} isOn={isLooking} />
      <WordButton command={capture} icon="capture" word="Capture" />
    </span>
  );
}
