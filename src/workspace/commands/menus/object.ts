import { marqueeKeyTool } from "../../../canvas/editor/tool-list.ts";
import { needing } from "../../../commands/command.ts";
import type { AlignEdge } from "../../../design/alignment.ts";
import { distributeLayers, tidyUpLayers } from "../../../design/operations/align.ts";
import { convertShapeToPath } from "../../../design/operations/shapes.ts";
import type { StackMove } from "../../../design/operations/stacking.ts";
import { flipLayers } from "../../../design/operations/transform.ts";
import { type Combination, combineSelection } from "../combine.ts";
import { type Command, dialogCommand, type Submenu } from "../command.ts";
import {
  align,
  allLocked,
  arrange,
  changeUnlocked,
  hideSelected,
  isMarkedForExport,
  showAll,
  toggleExportMark,
  toggleLock,
  transformSelected,
} from "../layer-operations.ts";
import { blendMenu, pathMenu, repeatMenu } from "../live-objects.ts";
import { expandSelected } from "../outlines.ts";
import { atLeast, first, one, selectionOf, some } from "../selection.ts";
import { placeArtboardAsSmartLayer } from "../smart-object.ts";
import { transformAgain } from "../transform.ts";
import { envelopeMenu, perspectiveMenu } from "./distort.ts";
import { convertText } from "./shared.ts";

const arranging = (label: string, where: StackMove, shortcut: string): Command => ({
  label,
  shortcut,
  run: ({ editor }) => arrange(editor, where),
});

const aligning = (label: string, edge: AlignEdge): Command => ({
  label,
  run: ({ editor }) => align(editor, edge),
});

const changing = (label: string, change: Parameters<typeof transformSelected>[1]): Command => ({
  label,
  run: ({ editor }) => transformSelected(editor, change),
});

const combining = (label: string, operation: Combination): Command => ({
  label,
  run: ({ editor }) => combineSelection(editor, operation),
});

export const objectMenu: Submenu = {
  label: "Object",
  items: [
    {
      label: "Transform",
      enabled: some,
      items: [
        { label: "Transform again", shortcut: "⇧⌘T", run: transformAgain },
        dialogCommand("Transform each…", "each", "⌥⇧⌘D"),
      ],
    },
    { label: "Expand", enabled: some, run: (workspace) => expandSelected(workspace, false) },
    { label: "Expand appearance", enabled: some, run: (workspace) => expandSelected(workspace, true) },
    "divider",
    {
      label: "Arrange",
      enabled: some,
      items: [
        arranging("Bring to front", "front", "⇧⌘]"),
        arranging("Bring forward", "forward", "⌘]"),
        arranging("Send backward", "backward", "⌘["),
        arranging("Send to back", "back", "⇧⌘["),
      ],
    },
    {
      label: "Align",
      enabled: some,
      items: [
        aligning("Left", "left"),
        aligning("Center", "center"),
        aligning("Right", "right"),
        aligning("Top", "top"),
        aligning("Middle", "middle"),
        aligning("Bottom", "bottom"),
      ],
    },
    {
      label: "Distribute",
      enabled: atLeast(3),
      items: [
        changing("Horizontally", (doc, boardID, ids) => distributeLayers(doc, boardID, ids, "x")),
        changing("Vertically", (doc, boardID, ids) => distributeLayers(doc, boardID, ids, "y")),
        changing("Tidy up", tidyUpLayers),
      ],
    },
    {
      label: "Flip",
      enabled: some,
      items: [
        changing("Horizontally", (doc, boardID, ids) => flipLayers(doc, boardID, ids, "x")),
        changing("Vertically", (doc, boardID, ids) => flipLayers(doc, boardID, ids, "y")),
      ],
    },
    {
      label: "Pathfinder",
      enabled: atLeast(2),
      items: [
        combining("Unite", "unite"),
        combining("Subtract front", "subtract"),
        combining("Intersect", "intersect"),
        combining("Exclude overlap", "exclude"),
      ],
    },
    {
      label: "Place artboard as smart layer",
      enabled: needing(
        "Add another artboard first.",
        ({ editor }) => editor.state.get().doc.artboards.length > 1,
      ),
      items: ({ editor }) => {
        const { doc, boardID } = selectionOf(editor);
        return doc.artboards
          .filter(({ id }) => id !== boardID)
          .map(({ id, name }) => ({ label: name, run: () => placeArtboardAsSmartLayer(editor, id) }));
      },
    },
    {
      label: "Shape builder",
      shortcut: "M",
      keyActs: ({ editor }) => marqueeKeyTool(editor.state.get().persona) === "shape-builder",
      checked: ({ editor }) => editor.state.get().tool === "shape-builder",
      run: ({ editor }) => editor.setTool("shape-builder"),
    },
    {
      label: "Shapes library…",
      checked: ({ editor }) => editor.state.get().sidePanel === "shapes",
      run: ({ editor }) =>
        editor.patch({ sidePanel: editor.state.get().sidePanel === "shapes" ? null : "shapes" }),
    },
    {
      label: "Convert to path",
      enabled: needing("Select a shape first.", (workspace) => first(workspace)?.kind === "shape"),
      run: ({ editor }) => {
        changeUnlocked(editor, "convert it", (doc, boardID, [id]) => convertShapeToPath(doc, boardID, id!));
        editor.setTool("direct");
      },
    },
    convertText,
    "divider",
    dialogCommand("Symbols…", "symbols", "F8"),
    repeatMenu,
    blendMenu,
    pathMenu,
    envelopeMenu,
    perspectiveMenu,
    dialogCommand("Brush Maker…", "brush-maker"),
    {
      label: "QR code…",
      opposite: { label: "Edit QR code…", shows: (workspace) => first(workspace)?.qr !== undefined },
      run: (workspace) => {
        const layer = first(workspace);
        workspace.editor.openDialog("qr", layer?.qr ? layer.id : undefined);
      },
    },
    "divider",
    {
      label: "Lock",
      opposite: { label: "Unlock", shows: ({ editor }) => allLocked(selectionOf(editor).layers) },
      shortcut: "⌘L",
      enabled: some,
      run: ({ editor }) => toggleLock(editor),
    },
    { label: "Hide", enabled: some, run: ({ editor }) => hideSelected(editor) },
    { label: "Show all", run: ({ editor }) => showAll(editor) },
    "divider",
    {
      label: "Mark for asset export",
      enabled: one,
      checked: (workspace) => isMarkedForExport(selectionOf(workspace.editor).doc, first(workspace)?.id),
      run: ({ editor }) => toggleExportMark(editor),
    },
  ],
};
