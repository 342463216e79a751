import type { ToolOptionSet } from "../../../canvas/editor/tool-options.ts";
import type { Command, Submenu } from "../command.ts";
import { actualSize, fitArtboard, fitEverything, zoomBy } from "../view.ts";

const option = (label: string, key: keyof ToolOptionSet, shortcut?: string): Command => ({
  label,
  ...(shortcut && { shortcut }),
  checked: ({ editor }) => Boolean(editor.state.get().options[key]),
  run: ({ editor }) => editor.setOption(key, !editor.state.get().options[key]),
});

export const viewMenu: Submenu = {
  label: "View",
  items: [
    { label: "Zoom in", shortcut: "⌘+", run: ({ editor }) => zoomBy(editor, 1.25) },
    { label: "Zoom out", shortcut: "⌘−", run: ({ editor }) => zoomBy(editor, 0.8) },
    { label: "Fit artboard", shortcut: "⌘0", run: ({ editor }) => fitArtboard(editor) },
    { label: "Fit everything", shortcut: "⌥⌘0", run: ({ editor }) => fitEverything(editor) },
    { label: "Actual size", shortcut: "⌘1", run: ({ editor }) => actualSize(editor) },
    "divider",
    option("Rulers", "rulers"),
    option("Guides", "showGuides"),
    option("Grid", "grid"),
  ],
};
