import { needing } from "../../../commands/command.ts";
import { editInText } from "../../../commands/edit-target.ts";
import { layerActions } from "../../../panels/layers/layer-actions.ts";
import { copy, copyPixels, cut, pasteFromSystem } from "../clipboard/clipboard.ts";
import { type Command, dialogCommand, type Submenu } from "../command.ts";
import { freeTransform } from "../pixels/floating-selection.ts";
import { fillPixels, selectionOnBoard } from "../pixels/pixel-commands.ts";
import { some } from "../selection.ts";
import { findAndReplace, redo, undo } from "./shared.ts";

type Likeness = Parameters<ReturnType<typeof layerActions>["selectSimilar"]>[0];

const same = (label: string, likeness: Likeness): Command => ({
  label,
  run: ({ editor }) => layerActions(editor).selectSimilar(likeness),
});

export const editMenu: Submenu = {
  label: "Edit",
  items: [
    undo,
    redo,
    "divider",
    findAndReplace,
    dialogCommand("Keyboard shortcuts…", "keys", "⌥⇧⌘K"),
    { label: "Canvas & input…", run: ({ host }) => host.openSettings("canvas") },
    "divider",
    {
      label: "Cut",
      shortcut: "⌘X",
      enabled: some,
      run: (workspace) => void (editInText("cut") || cut(workspace)),
    },
    {
      label: "Copy",
      shortcut: "⌘C",
      enabled: some,
      run: (workspace) => void (editInText("copy") || copy(workspace)),
    },
    {
      label: "Paste",
      shortcut: "⌘V",
      run: (workspace) => void (editInText("paste") || pasteFromSystem(workspace)),
    },
    { label: "Duplicate", enabled: some, run: ({ editor }) => layerActions(editor).duplicate() },
    {
      label: "Fill with foreground colour",
      shortcut: "⌥⌫",
      run: (workspace) => fillPixels(workspace, "fill"),
    },
    {
      label: "Fill with background colour",
      shortcut: "⌘⌫",
      run: (workspace) => fillPixels(workspace, "stroke"),
    },
    {
      label: "Copy merged",
      shortcut: "⇧⌘C",
      enabled: needing("Select an area first.", ({ editor }) => selectionOnBoard(editor) !== null),
      run: (workspace) => void copyPixels(workspace, true),
    },
    { label: "Free transform", shortcut: "⌘T", enabled: some, run: freeTransform },
    {
      label: "Delete",
      shortcut: "⌫",
      enabled: some,
      run: ({ editor }) => void (editInText("delete") || layerActions(editor).remove()),
    },
    "divider",
    dialogCommand("Swatches…", "swatches"),
    dialogCommand("Recolour artwork…", "recolor"),
    "divider",
    {
      label: "Select same",
      enabled: some,
      items: [
        same("Kind", "kind"),
        same("Fill colour", "fill"),
        same("Font", "font"),
        same("Stroke colour", "stroke"),
        same("Blend mode", "blend"),
      ],
    },
  ],
};
