import { isTextField } from "../base/text-field.ts";
import { belongsToTextField, isEditingKey, itemForKeys } from "./menu-keys.ts";
import { hostItems, type MenuNode, menuTree } from "./menu-tree.ts";
import { deepTarget, listenLast } from "./page-events.ts";
import type { NativeMenuModel } from "./records.ts";

/**
 * Shortcuts of the menu act as in a native menu bar: on keys that nobody in the page took. Also keeps the browser
 * from acting on its own shortcuts, such as reloading the page.
 */
export function installMenuKeys(
  runHostItem: (id: string) => void,
  runCommand: (id: string) => void,
): (model: Partial<NativeMenuModel>) => void {
  const mac = /mac/i.test(navigator.platform);
  let model: Partial<NativeMenuModel> = {};
  let tree: readonly MenuNode[] | null = null;

  const onKey = (event: Event) => {
    if (!(event instanceof KeyboardEvent) || event.defaultPrevented) return;
    if (isTextField(deepTarget(event)) && belongsToTextField(event)) return;
    const platform = mac ? "darwin" : "linux";
    tree ??= menuTree(model, { platform, recent: [], development: false });
    const item = itemForKeys(tree, event, mac);
    if (item) {
      event.preventDefault();
      if (Object.values(hostItems).some((id) => item.id!.startsWith(id))) runHostItem(item.id!);
      else runCommand(item.id!);
    } else if (isBrowserShortcut(event)) {
      event.preventDefault();
    }
  };
  listenLast("keydown", onKey);
  return (change) => {
    model = { ...model, ...change };
    tree = null;
  };
}

const isBrowserShortcut = (event: KeyboardEvent): boolean =>
  /^F\d/.test(event.key) ||
  ((event.ctrlKey || event.metaKey) && !isEditingKey(event)) ||
  (event.altKey && /^Arrow(Left|Right)$/.test(event.key));
