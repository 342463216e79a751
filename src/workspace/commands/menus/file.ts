import type { Submenu } from "../command.ts";

export const fileMenu: Submenu = {
  label: "File",
  items: [
    { label: "New design…", shortcut: "⌘N", run: ({ host }) => host.newDesign() },
    { label: "Open…", shortcut: "⌘O", run: ({ host }) => host.openDesign() },
    { label: "Import…", shortcut: "⇧⌘O", run: ({ host }) => host.importDesign() },
    "divider",
    { label: "Close", shortcut: "⌘W", run: ({ host }) => host.closeDesign() },
    { label: "Save", shortcut: "⌘S", run: ({ callbacks }) => callbacks().onSaveNow() },
    { label: "Save as…", shortcut: "⇧⌘S", run: ({ callbacks }) => callbacks().onSaveFile(true) },
    { label: "Version history…", run: ({ editor }) => editor.openDialog("versions") },
    { label: "Save as my template…", run: ({ editor }) => editor.openDialog("template") },
    "divider",
    { label: "Export…", shortcut: "⌥⇧⌘W", run: ({ editor }) => editor.openDialog("export") },
  ],
};
