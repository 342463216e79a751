import {
  type Command,
  type CommandSet,
  type KeyCommand,
  offeredEntries,
  type Submenu,
  shownLabel,
} from "../command.ts";
import { parseShortcut } from "./chord.ts";

/** Those that can have a shortcut of the user's own. */
export const keyCommands = <Context>(set: CommandSet<Context>, context: Context): KeyCommand[] =>
  allCommands(set, context).filter(({ ids }) => !set.fixed?.has(ids[0]));

/** What stands in no menu first, then the menus from left to right, each command once. */
export const allCommands = <Context>(set: CommandSet<Context>, context: Context): KeyCommand[] => [
  ...(set.more?.(context) ?? []),
  ...menuCommands(set, context).map(({ command, ids, path }) => ({
    ids,
    label: shownLabel(command, context).replace(/…$/, ""),
    group: path.join(" › "),
    builtIn: parseShortcut(command.shortcut),
    command,
    keyActs: () => command.keyActs?.(context) ?? true,
    enabled: () => command.enabled?.(context) ?? true,
    needs: command.enabled?.needs,
    run: () => void command.run(context),
  })),
];

export interface MenuCommand<Context> {
  readonly command: Command<Context>;
  readonly ids: readonly string[];
  /** The labels of the menus around it, outermost first */
  readonly path: readonly string[];
}

/** Every command that the menus offer now, at any depth. */
export function menuCommands<Context>(
  set: CommandSet<Context>,
  context: Context,
): readonly MenuCommand<Context>[] {
  const found = new Map<Command<Context>, { command: Command<Context>; ids: string[]; path: string[] }>();
  const walk = (menu: Submenu<Context>, path: string[]) => {
    for (const entry of offeredEntries(menu.items, context)) {
      if (entry === "divider") continue;
      if ("items" in entry) {
        if (!entry.usersOwn) walk(entry, [...path, entry.label]);
        continue;
      }
      const known = found.get(entry) ?? { command: entry, ids: [], path };
      known.ids.push(...menuIDs(set.ids, path, entry));
      found.set(entry, known);
    }
  };
  for (const menu of set.menus) walk(menu, [menu.label]);
  return [...found.values()];
}

const menuIDs = <Context>(
  start: string,
  path: readonly string[],
  { label, opposite }: Command<Context>,
): string[] =>
  [label, ...(opposite ? [opposite.label] : [])].map((name) => start + [...path, name].join("/"));
