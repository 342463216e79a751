/*
 * Lays out the bar along the top: title and save status, menus, personas, undo and redo, zoom, and
 * the commands for files and sharing. Most buttons get their properties from useCommand, which
 * ties a shared command to the workspace and its shortcuts. The shortcuts are read once in TopBar
 * and handed down to the parts that need them. Title, personas and zoom figure follow the editor's
 * state directly.
 */
import { useMemo } from "react";
import { personaIDs, personas } from "../../canvas/editor/personas.ts";
import { useEditor, useEditorState } from "../../canvas/editor/use-editor.ts";
import type { Shortcuts } from "../../commands/keys/shown-shortcuts.ts";
import { Button, Icon, IconButton, type IconName, MenuBar, usePageNarrowerThan } from "../../kit/index.ts";
import { buildEditorMenus } from "../commands/editor-commands.ts";
import {
  commandPalette,
  exportDesign,
  importFile,
  postToPlimsa,
  redo,
  saveAs,
  serviceCommands,
  shareToCommons,
  showArtboard,
  undo,
  zoomIn,
  zoomOut,
} from "../commands/menus/shared.ts";
import type { Workspace } from "../workspace.ts";
import { useWorkspace } from "../workspace.ts";
import { useCommand, useShortcuts } from "./use-command.ts";

export function TopBar({ status }: { readonly status: string }) {
  const shortcuts = useShortcuts();
  // The label is split off because this button shows it as text and gives it again as aria-label,
  // for when the words are hidden or cut. What remains is spread onto the button.
  const { label: saveLabel, ...save } = useCommand(saveAs, shortcuts);
  const { label: exportLabel, ...exporting } = useCommand(exportDesign, shortcuts);
  // With the way to others there is no room for every word.
  const crowded = usePageNarrowerThan(1570) && serviceCommands.length > 0;
  // The useCommand calls within the markup are hooks and must run in the same order at each
  // render. A button that depends on a condition therefore needs a component of its own, as
  // ToOthers is.
  return (
    <header className={crowded ? "vemble-top-bar crowded" : "vemble-top-bar"}>
      <Title status={status} />
      <Menus />
      <i className="vm3-rule" />
      <Personas />
      <span className="vm3-grow" />
      <span className="together">
        <IconButton icon="undo" {...useCommand(undo, shortcuts)} />
        <IconButton icon="redo" {...useCommand(redo, shortcuts)} />
      </span>
      <i className="vm3-rule" />
      <span className="together">
        <Zoom shortcuts={shortcuts} />
      </span>
      <i className="vm3-rule" />
      <span className="together">
        <IconButton icon="search" {...useCommand(commandPalette, shortcuts)} />
        <IconButton icon="download" {...useCommand(importFile, shortcuts)} />
        <Button kind="quiet" icon="save" aria-label={saveLabel} {...save}>
          <span>{saveLabel}</span>
        </Button>
        {serviceCommands.length > 0 && <ToOthers shortcuts={shortcuts} />}
      </span>
      <Button kind="primary" icon="export" {...exporting}>
        {exportLabel}
      </Button>
    </header>
  );
}

/** The ways to readers and to other makers */
function ToOthers({ shortcuts }: { readonly shortcuts: Shortcuts<Workspace> }) {
  // Both labels are dropped, since these buttons carry shorter words of their own. Taking them out
  // also keeps them from being spread onto the button.
  const { label: _share, ...share } = useCommand(shareToCommons, shortcuts);
  const { label: _post, ...post } = useCommand(postToPlimsa, shortcuts);
  return (
    <>
      <Button kind="quiet" icon="share" aria-label="Share to the Commons" {...share}>
        <span>Commons</span>
      </Button>
      <Button kind="quiet" icon="plimsa" aria-label="Post to Plimsa" {...post}>
        <span>Post to Plimsa</span>
      </Button>
    </>
  );
}

function Title({ status }: { readonly status: string }) {
  const editor = useEditor();
  // The input is controlled by the editor's state: each keystroke patches the title there and
  // comes back as the value. Enter only leaves the field, as there is nothing left to confirm.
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
  // Too narrow for ten menus side by side
  const narrow = usePageNarrowerThan(1240);
  // Built again only when the workspace or the width class changes. In a narrow page the whole
  // list becomes the items of a single menu, so the same menus are one level deeper.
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
        // The label is given three times: as visible text, as aria-label for when that text isn't
        // shown, and in the tooltip with the blurb.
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

function Zoom({ shortcuts }: { readonly shortcuts: Shortcuts<Workspace> }) {
  // Rounded to whole percent for display: a zoom of 0.666 reads 67%.
  const percent = useEditorState((state) => Math.round(state.view.zoom * 100));
  // The percentage takes the place of the command's label, and a click on it runs showArtboard.
  const { label: _, ...fit } = useCommand(showArtboard, shortcuts);
  return (
    <>
      <IconButton small icon="minus" size={14} {...useCommand(zoomOut, shortcuts)} />
      <button type="button" className="vm3-button quiet vemble-zoom" {...fit}>
        {percent}%
      </button>
      <IconButton small icon="plus" size={14} {...useCommand(zoomIn, shortcuts)} />
    </>
  );
}
