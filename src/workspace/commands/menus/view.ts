import type { Editor } from "../../../canvas/editor/editor.ts";
import { personaIDs, personas } from "../../../canvas/editor/personas.ts";
import type { ToolOptionSet } from "../../../canvas/editor/tool-options.ts";
import { needing } from "../../../commands/command.ts";
import { printConditionById, printConditions } from "../../../formats/print-colour/index.ts";
import { type Command, dialogCommand, type Submenu } from "../command.ts";
import { actualSize, fitEverything, toggleColourPanel, toggleSmartGuides } from "../view.ts";
import { perspectiveGrid } from "./distort.ts";
import { commandPalette, showArtboard, zoomIn, zoomOut } from "./shared.ts";

const option = (label: string, key: keyof ToolOptionSet, shortcut?: string): Command => ({
  label,
  ...(shortcut && { shortcut }),
  checked: ({ editor }) => Boolean(editor.state.get().options[key]),
  run: ({ editor }) => editor.setOption(key, !editor.state.get().options[key]),
});

const spacing = (size: number): Command => ({
  label: `${size} px`,
  checked: ({ editor }) => editor.state.get().options.gridSize === size,
  run: ({ editor }) => {
    editor.setOption("gridSize", size);
    editor.setOption("grid", true);
  },
});

/** The shapes stand in the same place, but are no part of it. */
function libraryIsOpen({ state }: Editor): boolean {
  const { sidePanel } = state.get();
  return sidePanel !== null && sidePanel !== "shapes";
}

/** Shows the colours of the press for which the design is made. */
const proof = (editor: Editor): void =>
  editor.setOption("proof", printConditionById(editor.history.doc.printProfile).id);

export const proofColours: Command = {
  label: "Proof colours (CMYK)",
  shortcut: "⌘Y",
  checked: ({ editor }) => Boolean(editor.state.get().options.proof),
  run: ({ editor }) =>
    editor.state.get().options.proof ? editor.setOption("proof", undefined) : proof(editor),
};

/** It shows in the proof alone. */
function warnsOfGamut({ state }: Editor): boolean {
  const { proof, gamutWarning } = state.get().options;
  return Boolean(proof && gamutWarning);
}

export const viewMenu: Submenu = {
  label: "View",
  items: [
    zoomIn,
    zoomOut,
    showArtboard,
    { label: "Fit everything", shortcut: "⌥⌘0", run: ({ editor }) => fitEverything(editor) },
    { label: "Actual size", shortcut: "⌘1", run: ({ editor }) => actualSize(editor) },
    "divider",
    option("Snap to edges", "snap"),
    option("Safe area", "safeArea"),
    option("Print guides", "printGuides"),
    "divider",
    {
      label: "Library",
      checked: ({ editor }) => libraryIsOpen(editor),
      run: ({ editor }) => editor.patch({ sidePanel: libraryIsOpen(editor) ? null : "elements" }),
    },
    {
      label: "Layers",
      checked: ({ column }) => column.store.get().dockOpen,
      run: ({ column }) => column.set({ dockOpen: !column.store.get().dockOpen }),
    },
    {
      label: "History",
      checked: ({ editor }) => editor.state.get().panel === "history",
      run: ({ editor }) => editor.patch({ panel: "history" }),
    },
    "divider",
    option("Rulers", "rulers", "⌘R"),
    option("Guides", "showGuides", "⌘;"),
    option("Lock guides", "lockGuides", "⌥⌘;"),
    {
      label: "Clear guides",
      enabled: needing("There are no guides yet.", ({ editor }) => {
        const { x = [], y = [] } = editor.state.get().doc.rulerGuides ?? {};
        return x.length + y.length > 0;
      }),
      run: ({ editor }) => editor.commit({ ...editor.history.doc, rulerGuides: { x: [], y: [] } }),
    },
    option("Grid", "grid", "⌘'"),
    dialogCommand("Grids & layout…", "grids"),
    perspectiveGrid("Perspective grid"),
    { label: "Grid spacing", items: [4, 8, 10, 16, 20, 25, 32, 50, 64, 100].map(spacing) },
    option("Outline view", "outlines"),
    {
      label: "Smart guides",
      shortcut: "⌘U",
      checked: ({ editor }) => editor.state.get().options.smartGuides !== false,
      run: ({ editor }) => toggleSmartGuides(editor),
    },
    "divider",
    proofColours,
    {
      label: "Gamut warning",
      shortcut: "⇧⌘Y",
      checked: ({ editor }) => warnsOfGamut(editor),
      run: ({ editor }) => {
        editor.setOption("gamutWarning", !warnsOfGamut(editor));
        if (!editor.state.get().options.proof) proof(editor);
      },
    },
    {
      label: "Proof setup",
      items: printConditions.map(({ id, name, outputCondition }) => ({
        label: `${name} (${outputCondition})`,
        checked: ({ editor }) => printConditionById(editor.state.get().doc.printProfile).id === id,
        run: ({ editor }) => {
          editor.commit({ ...editor.history.doc, printProfile: id });
          editor.setOption("proof", id);
        },
      })),
    },
    "divider",
    {
      label: "Workspace",
      items: personaIDs.map((id) => ({
        label: personas[id].label,
        checked: ({ editor }) => editor.state.get().persona === id,
        run: ({ editor }) => editor.setPersona(id),
      })),
    },
    {
      label: "Colour panel",
      shortcut: "F6",
      checked: ({ column }) => column.store.get().colourGroup !== "none",
      run: ({ column }) => toggleColourPanel(column),
    },
    commandPalette,
  ],
};
