import type { Submenu } from "../command.ts";

export const editMenu: Submenu = {
  label: "Edit",
  items: [
    {
      label: "Undo",
      shortcut: "⌘Z",
      enabled: ({ editor }) => editor.state.get().canUndo,
      run: ({ editor }) => editor.history.undo(),
    },
    {
      label: "Redo",
      shortcut: "⇧⌘Z",
      enabled: ({ editor }) => editor.state.get().canRedo,
      run: ({ editor }) => editor.history.redo(),
    },
  ],
};
