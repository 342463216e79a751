import type { Menu, MenuItem } from "../../commands/menu-item.ts";
import type { Workspace } from "../workspace.ts";
import { type MenuEntry, offeredEntries, type Submenu } from "./command.ts";
import { shownLabel } from "./keys/key-commands.ts";
import { type Shortcuts, shownShortcuts } from "./keys/shown-shortcuts.ts";
import { editorMenus } from "./menus/editor-menus.ts";

/** Each menu works out its items when they are asked for. */
export function buildEditorMenus(workspace: Workspace): Menu[] {
  return editorMenus.map((menu) => ({
    label: menu.label,
    get items() {
      return menuItems(menu.items, workspace, shownShortcuts(workspace));
    },
  }));
}

/** Labels, ticks and what is possible, worked out for this moment. */
export const menuItems = (
  entries: Submenu["items"],
  workspace: Workspace,
  shortcuts?: Shortcuts,
): MenuItem[] => offeredEntries(entries, workspace).map((entry) => menuItem(entry, workspace, shortcuts));

function menuItem(entry: MenuEntry, workspace: Workspace, shortcuts?: Shortcuts): MenuItem {
  if (entry === "divider") return entry;
  const disabled = entry.enabled ? !entry.enabled(workspace) : false;
  if ("items" in entry) {
    return { label: entry.label, disabled, items: menuItems(entry.items, workspace, shortcuts) };
  }
  const { danger, checked } = entry;
  const shortcut = shortcuts?.(entry);
  return {
    label: shownLabel(entry, workspace),
    disabled,
    ...(shortcut && { shortcut }),
    ...(danger && { danger }),
    ...(checked && { checked: checked(workspace) }),
    action: () => void entry.run(workspace),
  };
}
