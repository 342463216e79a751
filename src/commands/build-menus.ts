import { type CommandSet, type MenuEntry, offeredEntries, type Submenu, shownLabel } from "./command.ts";
import { type Shortcuts, shownShortcuts } from "./keys/shown-shortcuts.ts";
import type { Menu, MenuItem } from "./menu-item.ts";

/** Each menu works out its items when they are asked for. */
export function buildMenus<Context>(set: CommandSet<Context>, context: Context): Menu[] {
  return set.menus.map((menu) => ({
    label: menu.label,
    get items() {
      return menuItems(menu.items, context, shownShortcuts(set, context));
    },
  }));
}

/** Labels, ticks and what is possible, worked out for this moment. */
export const menuItems = <Context>(
  entries: Submenu<Context>["items"],
  context: Context,
  shortcuts?: Shortcuts<Context>,
): MenuItem[] => offeredEntries(entries, context).map((entry) => menuItem(entry, context, shortcuts));

function menuItem<Context>(
  entry: MenuEntry<Context>,
  context: Context,
  shortcuts?: Shortcuts<Context>,
): MenuItem {
  if (entry === "divider") return entry;
  const disabled = entry.enabled ? !entry.enabled(context) : false;
  if ("items" in entry) {
    return { label: entry.label, disabled, items: menuItems(entry.items, context, shortcuts) };
  }
  const { danger, checked } = entry;
  const shortcut = shortcuts?.(entry);
  return {
    label: shownLabel(entry, context),
    disabled,
    ...(shortcut && { shortcut }),
    ...(danger && { danger }),
    ...(checked && { checked: checked.call(entry, context) }),
    action: () => void entry.run(context),
  };
}
