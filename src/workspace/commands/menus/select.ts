import { marqueeKeyTool, toolsOf } from "../../../canvas/editor/tool-list.ts";
import { needing } from "../../../commands/command.ts";
import type { Submenu } from "../command.ts";
import { selectAllLayers } from "../layer-operations.ts";
import {
  deselect,
  invertSelection,
  marqueeShape,
  pickMarquee,
  reselect,
  selectWholeBoard,
} from "../pixel-selection.ts";
import { selectionOf, selectLayers, some } from "../selection.ts";

export const selectMenu: Submenu = {
  label: "Select",
  items: [
    {
      label: "All",
      shortcut: "⌘A",
      // Where no tool selects pixels, nobody means them.
      run: ({ editor }) =>
        toolsOf(editor.state.get().persona).includes("marquee")
          ? selectWholeBoard(editor)
          : selectAllLayers(editor),
    },
    {
      label: "Deselect",
      shortcut: "⌘D",
      // Nothing to say: nothing is selected, as was asked for.
      enabled: ({ editor }) => editor.state.get().pixelSel !== null,
      run: ({ editor }) => deselect(editor),
    },
    {
      label: "Reselect",
      shortcut: "⇧⌘D",
      enabled: needing(
        "There is no earlier selection.",
        ({ editor }) => editor.state.get().lastPixelSel !== null,
      ),
      run: ({ editor }) => reselect(editor),
    },
    {
      label: "Inverse",
      shortcut: "⇧⌘I",
      enabled: needing("Select an area first.", ({ editor }) => editor.state.get().pixelSel !== null),
      run: ({ editor }) => invertSelection(editor),
    },
    "divider",
    { label: "All layers", shortcut: "⌥⌘A", run: ({ editor }) => selectAllLayers(editor) },
    {
      label: "Deselect layers",
      shortcut: "⇧⌘A",
      enabled: (workspace) => some(workspace),
      run: ({ editor }) => selectLayers(editor, selectionOf(editor).boardID, []),
    },
    "divider",
    {
      label: "Rectangular marquee",
      shortcut: "M",
      keyActs: ({ editor }) => marqueeKeyTool(editor.state.get().persona) === "marquee",
      checked: ({ editor }) => marqueeShape(editor) === "rect",
      run: ({ editor }) => pickMarquee(editor, "rect"),
    },
    {
      label: "Elliptical marquee",
      checked: ({ editor }) => marqueeShape(editor) === "ellipse",
      run: ({ editor }) => pickMarquee(editor, "ellipse"),
    },
    {
      label: "Lasso",
      shortcut: "L",
      checked: ({ editor }) => editor.state.get().tool === "lasso",
      run: ({ editor }) => editor.setTool("lasso"),
    },
  ],
};
