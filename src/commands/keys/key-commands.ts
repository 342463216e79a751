import {
  type Command,
  type CommandSet,
  type Condition,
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
  ...menuCommands(set, context).map(({ command, ids, path, conditions }) => ({
    ids,
    label: shownLabel(command, context).replace(/…$/, ""),
    group: path.join(" › "),
    builtIn: parseShortcut(command.shortcut),
    command,
    keyActs: () => command.keyActs?.(context) ?? true,
    enabled: () => conditions.every((condition) => condition(context)),
    needs: () => conditions.find((condition) => !condition(context))?.needs,
    run: () => void command.run(context),
  })),
];

export interface MenuCommand<Context> {
  readonly command: Command<Context>;
  readonly ids: readonly string[];
  /** The labels of the menus around it, outermost first */
  readonly path: readonly string[];
  /** Of these menus, and its own */
  readonly conditions: readonly Condition<Context>[];
}

/** Every command that the menus offer now, at any depth. */
export function menuCommands<Context>(
  set: CommandSet<Context>,
  context: Context,
): readonly MenuCommand<Context>[] {
  const found = new Map<Command<Context>, MenuCommand<Context> & { readonly ids: string[] }>();
  const walk = (menu: Submenu<Context>, path: string[], above: readonly Condition<Context>[]) => {
    for (const entry of offeredEntries(menu.items, context)) {
      if (entry === "divider") continue;
      const conditions = entry.enabled ? [...above, entry.enabled] : above;
      if ("items" in entry) {
        if (!entry.usersOwn) walk(entry, [...path, entry.label], conditions);
        continue;
      }
      const known = found.get(entry) ?? { command: entry, ids: [], path, conditions };
      known.ids.push(...menuIDs(set.ids, path, entry));
      found.set(entry, known);
    }
  };
  for (const menu of set.menus) walk(menu, [menu.label], menu.enabled ? [menu.enabled] : []);
  return [...found.values()];
}

const menuIDs = <Context>(
  start: string,
  path: readonly string[],
  { label, opposite }: Command<Context>,
): string[] =>
  [label, ...(opposite ? [opposite.label] : [])].map((name) => start + [...path, name].join("/"));
