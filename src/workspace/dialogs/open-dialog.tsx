/*
 * Turns the dialog id in the editor's state into a mounted component. Two tables are consulted,
 * the one here and the one of the panels, and the chosen component gets the `detail` from the
 * state and closeDialog as its way out. Many of these dialogs read the selection only at their
 * first render, so they depend on being mounted anew at each opening.
 */
import type { ComponentType } from "react";
import { useEditor, useEditorState } from "../../canvas/editor/use-editor.ts";
import { type DialogProps, panelDialogs } from "../../panels/dialogs.ts";
import { DesignReport } from "../report/design-report.tsx";
import { Actions } from "./actions.tsx";
import { Liquify, PuppetWarp } from "./bend-picture.tsx";
import { ImageTrace } from "./image-trace.tsx";
import { EditorShortcuts } from "./keyboard-shortcuts.tsx";
import { EditorPalette } from "./palette.tsx";
import { SaveAs } from "./save-as.tsx";
import { SelectMask } from "./select-mask.tsx";
import { TemplateDialog } from "./template-dialog.tsx";
import { TransformEach } from "./transform-each.tsx";
import { VersionsDialog } from "./versions-dialog.tsx";
import { Warp } from "./warp.tsx";

/** Dialogs that need the workspace or the studio around it, by the id that opens them. */
const workspaceDialogs: Readonly<Record<string, ComponentType<DialogProps>>> = {
  report: DesignReport,
  versions: VersionsDialog,
  "save-as": SaveAs,
  template: TemplateDialog,
  each: TransformEach,
  trace: ImageTrace,
  liquify: Liquify,
  puppet: PuppetWarp,
  warp: Warp,
  refine: SelectMask,
  actions: Actions,
  keys: EditorShortcuts,
  palette: EditorPalette,
};

export const hasDialog = (id: string): boolean => id in workspaceDialogs || id in panelDialogs;

/** At most one dialog shows at a time. */
export function OpenDialog() {
  const editor = useEditor();
  const dialog = useEditorState((state) => state.dialog);
  // An id in both tables gets the workspace's dialog. No open dialog, or an id that neither table
  // has, leaves this falsy and nothing is rendered.
  const Dialog = dialog && (workspaceDialogs[dialog.id] ?? panelDialogs[dialog.id]);
  return Dialog && <Dialog detail={dialog.detail} onClose={editor.closeDialog} />;
}
