import type { Workspace } from "../workspace.ts";
import type { Command, MenuEntry, Submenu } from "./command.ts";
import type { Menu, MenuItem } from "./menu-item.ts";
import { editMenu } from "./menus/edit.ts";
import { fileMenu } from "./menus/file.ts";
import { viewMenu } from "./menus/view.ts";

/** Left to right: File, Edit, Layer, Select, Object, Image, Artboard, View, Type, Help. */
const menus: readonly Submenu[] = [fileMenu, editMenu, viewMenu];

/** Each menu works out its items when they are asked for. */
export const buildEditorMenus = (workspace: Workspace): Menu[] =>
  menus.map((menu) => ({
    label: menu.label,
    get items() {
      return itemsOf(menu, workspace);
    },
  }));

const itemsOf = ({ items }: Submenu, workspace: Workspace): MenuItem[] =>
  menuItems(typeof items === "function" ? items(workspace) : items, workspace);

/** Labels, ticks and what is possible, worked out for this moment. */
export const menuItems = (entries: readonly MenuEntry[], workspace: Workspace): MenuItem[] =>
  entries.map((entry) => menuItem(entry, workspace));

function menuItem(entry: MenuEntry, workspace: Workspace): MenuItem {
  if (entry === "divider") return entry;
  const disabled = entry.enabled ? !entry.enabled(workspace) : false;
  if ("items" in entry) return { label: entry.label, disabled, items: itemsOf(entry, workspace) };
  return commandItem(entry, workspace, disabled);
}

function commandItem(command: Command, workspace: Workspace, disabled: boolean): MenuItem {
  const { label, shortcut, danger, checked, run } = command;
  return {
    label: typeof label === "function" ? label(workspace) : label,
    disabled,
    ...(shortcut && { shortcut }),
    ...(danger && { danger }),
    ...(checked && { checked: checked(workspace) }),
    action: () => void run(workspace),
  };
}
