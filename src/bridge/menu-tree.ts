import { fileNameOf } from "../base/file-names.ts";
import { OPENABLE } from "./file-endings.ts";
import type { NativeMenuItem, NativeMenuModel, NativeMenuTab } from "./records.ts";

/** One entry of the whole menu bar: what the page sent and what the host adds. */
export interface MenuNode {
  readonly separator?: true;
  readonly label: string;
  /** What a click sends; absent on separators, submenus and the standard editing items */
  readonly id?: string;
  readonly role?: string;
  readonly enabled: boolean;
  readonly checked?: boolean;
  readonly accelerator?: string;
  /** The shortcut acts, rather than only being shown */
  readonly acts: boolean;
  readonly submenu?: readonly MenuNode[];
}

export interface MenuSurroundings {
  readonly platform: string;
  readonly recent: readonly string[];
  readonly development: boolean;
}

/** Ids of the items that the host carries out itself */
export const hostItems = {
  openRecent: "host:open:",
  fullscreen: "host:fullscreen",
  minimize: "host:minimize",
  zoom: "host:zoom",
  close: "host:close",
  quit: "host:quit",
  reload: "host:reload",
} as const;

/** A page that draws its menus has it already. */
const openRecent = "Open Recent";

const separator: MenuNode = { separator: true, label: "", enabled: true, acts: false };
const item = (label: string, id: string, more: Partial<MenuNode> = {}): MenuNode => ({
  label,
  id,
  enabled: true,
  acts: true,
  ...more,
});

/** The menu bar: on macOS the application's own menu first, then the page's menus, then the windows and tabs. */
export function menuTree(model: Partial<NativeMenuModel>, around: MenuSurroundings): readonly MenuNode[] {
  const menus = (model.menus ?? []).map(({ label, items }): MenuNode => {
    const submenu = items.map((entry) => nodeFrom(entry, around.platform));
    if (label === "File" && submenu.every((node) => node.label !== openRecent)) {
      const open = submenu.findIndex((node) => node.id === "app:open");
      submenu.splice(open + 1, 0, recentMenu(around.recent));
    }
    return { label, enabled: true, acts: false, submenu };
  });
  const application = around.platform === "darwin" ? [applicationMenu()] : [];
  return [...application, ...menus, windowMenu(model.tabs ?? [], around)];
}

function nodeFrom(entry: NativeMenuItem, platform: string): MenuNode {
  if (entry === "divider" || entry.type === "separator") return separator;
  const { label = "", id, role, enabled = true, checked, accelerator, submenu } = entry;
  return {
    label,
    enabled,
    ...(role ? { role } : { id }),
    ...(checked === undefined ? {} : { checked }),
    ...(accelerator ? { accelerator } : {}),
    ...(submenu ? { submenu: submenu.map((inner) => nodeFrom(inner, platform)) } : {}),
    // Cut, copy and paste: outside macOS the page handles these keys by itself, and would act twice.
    acts: entry.registerAccelerator !== false && !(role && platform !== "darwin"),
  };
}

function recentMenu(paths: readonly string[]): MenuNode {
  const entries = paths
    .slice(0, 12)
    .map((path) => item(fileNameOf(path), hostItems.openRecent + path, { enabled: OPENABLE.test(path) }));
  return {
    label: openRecent,
    enabled: true,
    acts: false,
    submenu: entries.length
      ? [...entries, separator, item("Clear Menu", "app:clear-recent")]
      : [{ label: "No recent designs", enabled: false, acts: false }],
  };
}

function applicationMenu(): MenuNode {
  return {
    label: "Vemble",
    enabled: true,
    acts: false,
    submenu: [
      item("About Vemble", "app:about"),
      separator,
      item("Settings…", "app:settings", { accelerator: "Cmd+," }),
      separator,
      item("Quit Vemble", hostItems.quit, { accelerator: "Cmd+Q" }),
    ],
  };
}

function windowMenu(tabs: readonly NativeMenuTab[], { platform, development }: MenuSurroundings): MenuNode {
  const fullscreen = item("Toggle Full Screen", hostItems.fullscreen, {
    accelerator: platform === "darwin" ? "Ctrl+Cmd+F" : "F11",
  });
  return {
    label: "Window",
    enabled: true,
    acts: false,
    submenu: [
      item("Minimize", hostItems.minimize),
      item("Zoom", hostItems.zoom),
      fullscreen,
      ...(platform === "darwin" ? [] : [item("Close", hostItems.close)]),
      ...(tabs.length ? [separator] : []),
      ...tabs.map(({ id, title, active }) => item(title, `app:tab:${id}`, { checked: active })),
      ...(development ? [separator, item("Reload", hostItems.reload)] : []),
    ],
  };
}

/** The item at the end of a road of labels, or null. */
export function findMenuItem(tree: readonly MenuNode[], labels: readonly string[]): MenuNode | null {
  let level: readonly MenuNode[] = tree;
  let found: MenuNode | null = null;
  for (const label of labels) {
    found = level.find((node) => !node.separator && node.label === label) ?? null;
    if (!found) return null;
    level = found.submenu ?? [];
  }
  return found;
}

/** One line a menu, for the log. */
export function describeMenu(node: MenuNode): string {
  if (node.separator) return "—";
  const marks = [
    node.accelerator ? ` [${node.accelerator}]` : "",
    node.enabled ? "" : " (off)",
    node.checked ? " ✓" : "",
    node.submenu ? ` { ${node.submenu.map(describeMenu).join(" | ")} }` : "",
  ];
  return node.label + marks.join("");
}
