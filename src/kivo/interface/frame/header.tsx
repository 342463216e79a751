/*
 * Draws the top bar of an open project: the way back to the start page, menus, project name, the
 * film's format, and buttons for the most used commands. Apart from the brand button, the buttons
 * hold no work of their own but run commands that are defined elsewhere. The texts come through
 * hooks from the project, the page shown and the saved state, and so follow their changes.
 */
import { keysText } from "../../../base/platform.ts";
import { isDesktopHost } from "../../../bridge/desktop.ts";
import { buildMenus } from "../../../commands/build-menus.ts";
import { Beta, Button, MenuBar, useSlice } from "../../../kit/index.ts";
import { DirectorCrabIcon } from "../../../kit/mascots/director-crab.tsx";
import { CommandButton, useKeysOf } from "../commands/command-button.tsx";
import { redo, undo } from "../commands/edit-menu.ts";
import { deliver, importMedia, save } from "../commands/file-menu.ts";
import { kivoCommands } from "../commands/kivo-commands.ts";
import { useEditorState, useKivo, useProject } from "../editor/context.ts";
import { frameSize } from "../project/recent-projects.ts";
import "./header.css";

export function Header({ mac }: { readonly mac: boolean }) {
  const editor = useKivo();
  const size = useProject((project) => `${frameSize(project)} · ${project.fps} fps`);
  // May come back empty, and then the button's title leaves out the brackets.
  const exportKeys = useKeysOf(deliver);
  // On the deliver page the button has already led where it leads, so it loses its primary look.
  const onDeliver = useEditorState(({ page }) => page === "deliver");
  return (
    <header className="kv-header">
      <button
        type="button"
        className="brand"
        title="Back to the Kivo start page"
        aria-label="Back to the Kivo start page"
        onClick={() => void editor.doors.close()}
      >
        <DirectorCrabIcon size={26} clap={false} />
        <b>Kivo</b>
        <Beta />
      </button>
      {/* On a Mac they stand at the top of the screen. */}
      {!(mac && isDesktopHost()) && <MenuBar menus={buildMenus(kivoCommands, editor)} />}
      <i className="vm3-rule" />
      <ProjectName />
      <span className="group">
        <CommandButton command={undo} icon="undo" />
        <CommandButton command={redo} icon="redo" />
      </span>
      <span className="vm3-grow" />
      <small>{size}</small>
      <span className="group">
        <CommandButton command={importMedia} icon="import" />
        <CommandButton command={save} icon="save" />
      </span>
      <Button
        kind={onDeliver ? "plain" : "primary"}
        icon="deliver"
        title={`Deliver${exportKeys ? ` (${keysText(exportKeys)})` : ""}`}
        onClick={() => void deliver.run(editor)}
      >
        Export
      </Button>
    </header>
  );
}

/**
 * Writes straight into the project: each keystroke replaces the name through change, as a step
 * called Rename. Enter and Escape both just leave the field, so Escape takes nothing back.
 */
function ProjectName() {
  const { history, path, change } = useKivo();
  const name = useProject((project) => project.name);
  const isSaved = useSlice(history, () => history.isSaved);
  const hasFile = useSlice(path, (file) => file !== null);
  // Example: a project without a file starts as New and reads Not saved yet after a change; with a
  // file it reads Saved, and Edited after the next change.
  const state = isSaved ? (hasFile ? "Saved" : "New") : hasFile ? "Edited" : "Not saved yet";
  return (
    <span className="project">
      <input
        aria-label="Project name"
        placeholder="Kivo project"
        spellCheck={false}
        value={name}
        onChange={({ currentTarget: { value } }) =>
          change((project) => ({ ...project, name: value }), "Rename", "name")
        }
        onKeyDown={(event) => /^(Enter|Escape)$/.test(event.key) && event.currentTarget.blur()}
      />
      <small className={isSaved ? "" : "unsaved"} role="status">
        {state}
      </small>
    </span>
  );
}
