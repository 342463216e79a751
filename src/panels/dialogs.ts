/*
 * Maps dialog ids to the components that draw them, so that code which opens a dialog needs only
 * its id and not an import of the component. The three dialogs for posting and sharing are added
 * only if hasService() is true. That is asked once, when the module loads, and a false result
 * spreads to nothing, so their ids are then simply absent from the table.
 */
import type { ComponentType } from "react";
import { hasService } from "../service/api/request.ts";
import { BrushMaker } from "./brushes/brush-maker.tsx";
import { LayerStyleDialog } from "./effects/layer-style-dialog.tsx";
import { EditorExportDialog } from "./export/export-dialog.tsx";
import { FindReplaceDialog } from "./find-replace/find-replace-dialog.tsx";
import { GridsDialog } from "./grids/grids-dialog.tsx";
import { BlendDialog } from "./live-objects/blend-dialog.tsx";
import { BrushAlongPathDialog } from "./live-objects/brush-dialog.tsx";
import { OffsetPathDialog } from "./live-objects/offset-dialog.tsx";
import { RepeatDialog } from "./live-objects/repeat-dialog.tsx";
import { SymbolsDialog } from "./live-objects/symbols-dialog.tsx";
import { ResizeToFormats } from "./magic-resize/magic-resize-dialog.tsx";
import { Mockups } from "./mockups/mockups-dialog.tsx";
import { NewArtboards } from "./new-design/new-artboards.tsx";
import { PostToPlimsaDialog } from "./post/post-dialog.tsx";
import { PrintPdf } from "./print-pdf/print-pdf-dialog.tsx";
import { QrDesigner } from "./qr/qr-designer.tsx";
import { RecolourArtworkDialog } from "./recolour/recolour-dialog.tsx";
import { SwatchesDialog } from "./recolour/swatches-dialog.tsx";
import { ShareBrushDialog } from "./share/share-brush-dialog.tsx";
import { ShareToCommonsDialog } from "./share/share-dialog.tsx";
import { SmartMockupsDialog } from "./smart-mockups/smart-mockups-dialog.tsx";

/**
 * The contract shared by the components in the table. Since they all go through one record, the
 * detail can't be typed per dialog: each has to narrow it itself, as BrushMaker does when it takes
 * it for a preset, and has to cope with being opened without one.
 */
export interface DialogProps {
  /** What `editor.openDialog(id, detail)` was given */
  readonly detail?: unknown;
  /**
   * The dialog calls this itself when it is done or cancelled; BrushMaker, for example, calls it
   * only after a successful save.
   */
  readonly onClose: () => void;
}

/** The dialogs that need no more than the editor, by the id that opens them. */
export const panelDialogs: Readonly<Record<string, ComponentType<DialogProps>>> = {
  export: EditorExportDialog,
  printpdf: PrintPdf,
  "new-board": NewArtboards,
  resize: ResizeToFormats,
  mockups: Mockups,
  grids: GridsDialog,
  find: FindReplaceDialog,
  "brush-maker": BrushMaker,
  "layer-style": LayerStyleDialog,
  swatches: SwatchesDialog,
  symbols: SymbolsDialog,
  repeat: RepeatDialog,
  offset: OffsetPathDialog,
  artbrush: BrushAlongPathDialog,
  blend: BlendDialog,
  qr: QrDesigner,
  "smart-mockups": SmartMockupsDialog,
  recolor: RecolourArtworkDialog,
  ...(hasService() && {
    plimsa: PostToPlimsaDialog,
    publish: ShareToCommonsDialog,
    "share-brush": ShareBrushDialog,
  }),
};
