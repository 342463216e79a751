import type { ComponentType } from "react";
import { EditorExportDialog } from "./export/export-dialog.tsx";
import { GridsDialog } from "./grids/grids-dialog.tsx";

export interface DialogProps {
  /** What `editor.openDialog(id, detail)` was given */
  readonly detail?: unknown;
  readonly onClose: () => void;
}

/** The dialogs that need no more than the editor, by the id that opens them. */
export const panelDialogs: Readonly<Record<string, ComponentType<DialogProps>>> = {
  export: EditorExportDialog,
  grids: GridsDialog,
};
