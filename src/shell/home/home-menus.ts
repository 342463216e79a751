import type { Menu, MenuItem } from "../../commands/menu-item.ts";

interface HomeActions {
  newDesign(): void;
  open(): void;
  importFile(): void;
  darkroom(): void;
  palette?(): void;
  whatsNew?(): void;
  report?(): void;
  shortcuts?(): void;
}

/** The menus while no design shows. Their keys act even where no menu bar is drawn. */
export const homeMenus = (actions: HomeActions): readonly Menu[] =>
  [
    {
      label: "File",
      items: [
        { label: "New design…", shortcut: "⌘N", action: actions.newDesign },
        { label: "Open…", shortcut: "⌘O", action: actions.open },
        { label: "Import…", shortcut: "⇧⌘I", action: actions.importFile },
        "divider",
        { label: "Darkroom…", shortcut: "⌥⌘L", action: actions.darkroom },
      ],
    },
    {
      label: "Edit",
      items: [
        // They reach text fields and what has steps of its own.
        { label: "Undo", shortcut: "⌘Z", action: () => undefined },
        { label: "Redo", shortcut: "⇧⌘Z", action: () => undefined },
        "divider",
        { label: "Cut", shortcut: "⌘X" },
        { label: "Copy", shortcut: "⌘C" },
        { label: "Paste", shortcut: "⌘V" },
        { label: "Select all", shortcut: "⌘A", action: () => undefined },
      ],
    },
    { label: "View", items: given({ label: "Command palette…", shortcut: "⌘K", action: actions.palette }) },
    {
      label: "Help",
      items: [
        ...given({ label: "What's new in Vemble…", action: actions.whatsNew }),
        ...given({ label: "Report a problem…", action: actions.report }, "divider"),
        ...given({ label: "Keyboard shortcuts", action: actions.shortcuts }),
      ],
    },
  ].filter(({ items }) => items.length) as readonly Menu[];

/** The item with what follows it, when there is something to run */
const given = (item: Exclude<MenuItem, "divider">, ...after: MenuItem[]): MenuItem[] =>
  item.action ? [item, ...after] : [];
