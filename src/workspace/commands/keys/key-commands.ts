import { toolList } from "../../../canvas/editor/tool-list.ts";
import { type Chord, parseShortcut } from "../../../commands/keys/chord.ts";
import type { Workspace } from "../../workspace.ts";
import { type Command, offeredEntries, type Submenu } from "../command.ts";
import { editorMenus } from "../menus/editor-menus.ts";

/** Anything that can carry a shortcut: a tool or a menu's command. */
export interface KeyCommand {
  /** "tool:pen" or "menu:Edit/Undo"; more than one when it stands in several menus or has two names */
  readonly ids: readonly string[];
  readonly label: string;
  /** "Tools", or the menus that lead to it: "Object › Transform" */
  readonly group: string;
  readonly builtIn: Chord | null;
  /** The menu's record; tools have none */
  readonly command?: Command;
  enabled(): boolean;
  run(): void;
}

/** Those that can have a shortcut of the user's own. */
export const keyCommands = (workspace: Workspace): KeyCommand[] =>
  allCommands(workspace).filter(({ ids }) => !clipboardIDs.has(ids[0]!));

/** These keys stay the clipboard's: the page hears of them by its clipboard events. */
const clipboardIDs: ReadonlySet<string> = new Set(["menu:Edit/Cut", "menu:Edit/Copy", "menu:Edit/Paste"]);

/** Tools first, then the menus from left to right, each command once. */
export const allCommands = (workspace: Workspace): KeyCommand[] => [
  ...toolList.map(({ id, label, key }) => ({
    ids: [`tool:${id}`],
    label: `${label} tool`,
    group: "Tools",
    builtIn: key ? key.toUpperCase() : null,
    enabled: () => true,
    run: () => workspace.editor.setTool(id),
  })),
  ...menuCommands(workspace).map(({ command, ids, path }) => ({
    ids,
    label: shownLabel(command, workspace).replace(/…$/, ""),
    group: path.join(" › "),
    builtIn: parseShortcut(command.shortcut),
    command,
    enabled: () => command.enabled?.(workspace) ?? true,
    run: () => void command.run(workspace),
  })),
];

export interface MenuCommand {
  readonly command: Command;
  readonly ids: readonly string[];
  /** The labels of the menus around it, outermost first */
  readonly path: readonly string[];
}

/** Every command that the menus offer now, at any depth. */
export function menuCommands(workspace: Workspace): readonly MenuCommand[] {
  const found = new Map<Command, { command: Command; ids: string[]; path: readonly string[] }>();
  const walk = (menu: Submenu, path: readonly string[]) => {
    for (const entry of offeredEntries(menu.items, workspace)) {
      if (entry === "divider") continue;
      if ("items" in entry) {
        if (entry.usersOwn) continue;
        walk(entry, [...path, entry.label]);
        continue;
      }
      const known = found.get(entry) ?? { command: entry, ids: [], path };
      known.ids.push(...menuIDs(path, entry));
      found.set(entry, known);
    }
  };
  for (const menu of editorMenus) walk(menu, [menu.label]);
  return [...found.values()];
}

export const menuIDs = (path: readonly string[], { label, opposite }: Command): string[] =>
  [label, ...(opposite ? [opposite.label] : [])].map((name) => `menu:${[...path, name].join("/")}`);

export const shownLabel = ({ label, opposite }: Command, workspace: Workspace): string =>
  opposite?.shows(workspace) ? opposite.label : label;
