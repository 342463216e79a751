import { useMemo } from "react";
import { keysText } from "../../base/platform.ts";
import { personaIDs, personas } from "../../canvas/editor/personas.ts";
import { useEditor, useEditorState } from "../../canvas/editor/use-editor.ts";
import { Button, Icon, IconButton, type IconName, MenuBar } from "../../kit/index.ts";
import { buildEditorMenus } from "../commands/build-menus.ts";
import { fitArtboard, zoomBy } from "../commands/view.ts";
import { hasDialog } from "../dialogs/open-dialog.tsx";
import { useNarrowWindow } from "../narrow-window.ts";
import { useWorkspace } from "../workspace.ts";

export function TopBar({ status }: { readonly status: string }) {
  const { editor, host, callbacks } = useWorkspace();
  return (
    <header className="vemble-top-bar">
      <Title status={status} />
      {!host.nativeMenus && <Menus />}
      <i className="rule" />
      <Personas />
      <span className="grow" />
      <History />
      <i className="rule" />
      <Zoom />
      <i className="rule" />
      {hasDialog("palette") && (
        <IconButton
          icon="search"
          label="Command palette"
          title={`Command palette · ${keysText("⌘K")}`}
          onClick={() => editor.openDialog("palette")}
        />
      )}
      <IconButton
        icon="download"
        label="Import"
        title={`Import a file · ${keysText("⇧⌘O")}`}
        onClick={() => host.importDesign()}
      />
      <Button
        kind="quiet"
        icon="save"
        aria-label="Save as"
        title={`Save as · ${keysText("⇧⌘S")}`}
        onClick={() => callbacks().onSaveFile(true)}
      >
        <span>Save as</span>
      </Button>
      {hasDialog("export") && (
        <Button kind="primary" icon="export" onClick={() => editor.openDialog("export")}>
          Export
        </Button>
      )}
    </header>
  );
}

function Title({ status }: { readonly status: string }) {
  const editor = useEditor();
  const title = useEditorState((state) => state.title);
  return (
    <label className="vemble-title">
      <input
        aria-label="Design title"
        spellCheck={false}
        value={title}
        onChange={(event) => editor.patch({ title: event.currentTarget.value })}
        onKeyDown={(event) => event.key === "Enter" && event.currentTarget.blur()}
      />
      <small>{status}</small>
    </label>
  );
}

function Menus() {
  const workspace = useWorkspace();
  const narrow = useNarrowWindow();
  const menus = useMemo(() => {
    const all = buildEditorMenus(workspace);
    return narrow ? [{ label: "Menu", items: all }] : all;
  }, [workspace, narrow]);
  return <MenuBar menus={menus} />;
}

function Personas() {
  const editor = useEditor();
  const current = useEditorState((state) => state.persona);
  return (
    <div className="vemble-personas" role="tablist" aria-label="Workspace">
      {personaIDs.map((id) => {
        const { label, icon, blurb } = personas[id];
        return (
          <button
            type="button"
            key={id}
            role="tab"
            aria-selected={id === current}
            aria-label={label}
            title={`${label} — ${blurb}`}
            onClick={() => editor.setPersona(id)}
          >
            <Icon name={icon as IconName} size={15} />
            <span>{label}</span>
          </button>
        );
      })}
    </div>
  );
}

function History() {
  const { history } = useEditor();
  const [canUndo, canRedo] = useEditorState((state) => [state.canUndo, state.canRedo] as const);
  return (
    <>
      <IconButton
        icon="undo"
        label="Undo"
        title={`Undo · ${keysText("⌘Z")}`}
        disabled={!canUndo}
        onClick={history.undo}
      />
      <IconButton
        icon="redo"
        label="Redo"
        title={`Redo · ${keysText("⇧⌘Z")}`}
        disabled={!canRedo}
        onClick={history.redo}
      />
    </>
  );
}

function Zoom() {
  const editor = useEditor();
  const percent = useEditorState((state) => Math.round(state.view.zoom * 100));
  return (
    <>
      <IconButton small icon="minus" size={14} label="Zoom out" onClick={() => zoomBy(editor, 0.8)} />
      <button
        type="button"
        className="vm3-button quiet vemble-zoom"
        title="Fit artboard"
        onClick={() => fitArtboard(editor)}
      >
        {percent}%
      </button>
      <IconButton small icon="plus" size={14} label="Zoom in" onClick={() => zoomBy(editor, 1.25)} />
    </>
  );
}
