import type { ReactNode } from "react";
import { onTestFinished } from "vitest";
import { createEditor, type Editor } from "../../src/canvas/editor/editor.ts";
import { newSession } from "../../src/canvas/editor/session.ts";
import { EditorContext, useEditor, useEditorState } from "../../src/canvas/editor/use-editor.ts";
import type { Design } from "../../src/design/records/index.ts";
import { panelDialogs } from "../../src/panels/dialogs.ts";
import { show } from "./show.tsx";

/** Puts a panel into the test's page, with an editor of its own behind it. */
export function showInEditor(node: ReactNode, initial: Design): { editor: Editor; told: string[] } {
  const told: string[] = [];
  const editor = createEditor({ initial, session: newSession(), notify: (text) => told.push(text) });
  onTestFinished(editor.dispose);
  show(<EditorContext value={editor}>{node}</EditorContext>);
  return { editor, told };
}

/** The dialog that the editor was asked to open, as the workspace shows it */
export function OpenDialog() {
  const editor = useEditor();
  const dialog = useEditorState((state) => state.dialog);
  const Dialog = dialog && panelDialogs[dialog.id];
  return Dialog && <Dialog detail={dialog.detail} onClose={editor.closeDialog} />;
}
