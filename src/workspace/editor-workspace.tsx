import { type DragEvent, useEffect, useLayoutEffect, useMemo, useRef } from "react";
import { createEditor } from "../canvas/editor/editor.ts";
import { EditorContext } from "../canvas/editor/use-editor.ts";
import { ColourPickerPopover } from "../pickers/colour/colour-picker-popover.tsx";
import { editorPickerSwatches } from "../pickers/colour/default-swatches.ts";
import { useDesignColours } from "./column/colour-group.tsx";
import { createColumnLayout } from "./column/column-layout.ts";
import { PanelColumn } from "./column/panel-column.tsx";
import { createCommandMemory } from "./commands/memory.ts";
import { takeRequests } from "./commands/take-requests.ts";
import { fitAtFirst } from "./commands/view.ts";
import { OpenDialog } from "./dialogs/open-dialog.tsx";
import type { EditorCallbacks } from "./editor-host.ts";
import { AddBar, SidePanel } from "./frame/add-bar.tsx";
import { ToolBar } from "./frame/tool-bar.tsx";
import { TopBar } from "./frame/top-bar.tsx";
import { startWorkspace } from "./lifecycle.ts";
import { Stage } from "./stage/stage.tsx";
import { type Workspace, WorkspaceContext } from "./workspace.ts";
import "./workspace.css";

/** Edits one open design. The shell mounts one for each tab it shows; the tab's session carries over. */
export function EditorWorkspace(props: EditorCallbacks) {
  const latest = useRef(props);
  useLayoutEffect(() => {
    latest.current = props;
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: one editor for as long as the workspace is mounted
  const workspace = useMemo((): Workspace => {
    const { initial, title, desktop } = props;
    const notify = (text: string, topic?: string) => latest.current.notify(text, topic);
    const made: Workspace = {
      editor: createEditor({ initial, title, session: desktop.session, notify }),
      host: desktop,
      column: createColumnLayout(),
      memory: createCommandMemory(),
      callbacks: () => latest.current,
    };
    takeRequests(made);
    return made;
  }, []);
  // The stage has its size by now, and nothing has been drawn yet.
  useLayoutEffect(() => fitAtFirst(workspace.editor), [workspace]);
  useEffect(() => startWorkspace(workspace), [workspace]);
  // A design without a title takes that of the file it is saved to.
  useEffect(() => workspace.editor.patch({ title: props.title }), [workspace, props.title]);
  return (
    <WorkspaceContext value={workspace}>
      <EditorContext value={workspace.editor}>
        <main
          className="vemble-editor"
          onDragOver={acceptFiles}
          onDrop={(event) => takeFiles(event, workspace)}
        >
          <TopBar status={props.status} />
          <div className="vemble-editor-body">
            <AddBar />
            <ToolBar />
            <SidePanel />
            <Stage />
            <PanelColumn />
          </div>
          <OpenDialog />
          <Picker />
        </main>
      </EditorContext>
    </WorkspaceContext>
  );
}

/** Takes over every colour field of the workspace. */
function Picker() {
  return (
    <ColourPickerPopover
      scope=".vemble-editor"
      designColours={useDesignColours()}
      swatches={editorPickerSwatches}
    />
  );
}

function acceptFiles(event: DragEvent): void {
  if (event.dataTransfer.types.includes("Files")) event.preventDefault();
}

/** Files dropped beside the board are placed too; fields and side panels take their own. */
function takeFiles(event: DragEvent<HTMLElement>, { editor }: Workspace): void {
  const files = [...event.dataTransfer.files];
  if (event.isDefaultPrevented() || !files.length) return;
  if ((event.target as Element).closest("input, textarea, .vemble-side-panel")) return;
  event.preventDefault();
  event.stopPropagation();
  editor.requests.dropFiles?.(files, null, null);
}
