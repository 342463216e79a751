import { menuItems } from "../../commands/build-menus.ts";
import { editInText } from "../../commands/edit-target.ts";
import type { MenuItem } from "../../commands/menu-item.ts";
import { openLayerStyle } from "../../panels/layer-style.ts";
import { layerActions } from "../../panels/layers/layer-actions.ts";
import type { Workspace } from "../workspace.ts";
import { addBeside } from "./artboards.ts";
import { copy, cut, pasteFromSystem } from "./clipboard/clipboard.ts";
import { dialogCommand, type MenuEntry } from "./command.ts";
import {
  allLocked,
  arrange,
  hideSelected,
  isMarkedForExport,
  selectAllLayers,
  toggleExportMark,
  toggleLock,
} from "./layer-operations.ts";
import { copyLayerStyle, hasLayerStyleCopy, pasteLayerStyle } from "./layer-style.ts";
import { rasterizeSelected } from "./pixels/merge.ts";
import { atLeast, canBeRasterized, first, one, selectionOf, some, someGroup } from "./selection.ts";
import { fitArtboard, fitEverything } from "./view.ts";

const onLayers: readonly MenuEntry[] = [
  { label: "Cut", run: (workspace) => void (editInText("cut") || cut(workspace)) },
  { label: "Copy", run: (workspace) => void (editInText("copy") || copy(workspace)) },
  { label: "Paste", run: pasteFromSystem },
  { label: "Duplicate", run: ({ editor }) => layerActions(editor).duplicate() },
  {
    label: "Delete",
    danger: true,
    run: ({ editor }) => void (editInText("delete") || layerActions(editor).remove()),
  },
  "divider",
  { label: "Copy layer style", enabled: one, run: ({ editor }) => copyLayerStyle(editor) },
  { label: "Paste layer style", enabled: hasLayerStyleCopy, run: ({ editor }) => pasteLayerStyle(editor) },
  "divider",
  {
    label: "Rasterize layer",
    opposite: { label: "Merge into one pixel layer", shows: atLeast(2) },
    enabled: canBeRasterized,
    run: (workspace) => void rasterizeSelected(workspace),
  },
  "divider",
  { label: "Group", run: ({ editor }) => layerActions(editor).group() },
  {
    label: "Ungroup",
    offered: someGroup,
    run: ({ editor }) => layerActions(editor).ungroup(),
  },
  {
    label: "Clipping mask",
    checked: (workspace) => first(workspace)?.clip === true,
    run: ({ editor }) => layerActions(editor).clip(),
  },
  { label: "Bring to front", run: ({ editor }) => arrange(editor, "front") },
  { label: "Send to back", run: ({ editor }) => arrange(editor, "back") },
  "divider",
  {
    label: "Lock",
    opposite: { label: "Unlock", shows: ({ editor }) => allLocked(selectionOf(editor).layers) },
    run: ({ editor }) => toggleLock(editor),
  },
  { label: "Hide", run: ({ editor }) => hideSelected(editor) },
  {
    label: "Mark for asset export",
    opposite: {
      label: "Unmark asset export",
      shows: ({ editor }) => {
        const { doc, ids } = selectionOf(editor);
        return isMarkedForExport(doc, ids[0]);
      },
    },
    offered: one,
    run: ({ editor }) => toggleExportMark(editor),
  },
  dialogCommand("Export…", "export"),
  {
    label: "Blending options…",
    run: (workspace) => {
      const { editor } = workspace;
      if (one(workspace)) openLayerStyle(editor, first(workspace)!.id);
      else layerActions(editor).showEffects();
    },
  },
];

const onBoard: readonly MenuEntry[] = [
  { label: "Paste", run: pasteFromSystem },
  { label: "Select all", run: ({ editor }) => selectAllLayers(editor) },
  "divider",
  { label: "Add artboard beside this", run: ({ editor }) => void addBeside(editor) },
  { label: "Fit artboard", run: ({ editor }) => fitArtboard(editor) },
  { label: "Fit everything", run: ({ editor }) => fitEverything(editor) },
];

/** What a right click on the board offers. */
export const editorContextMenu = (workspace: Workspace): MenuItem[] =>
  menuItems(some(workspace) ? onLayers : onBoard, workspace);
