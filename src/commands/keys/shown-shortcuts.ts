import type { Command, CommandSet, KeyCommand } from "../command.ts";
import { formatShortcut } from "./chord.ts";
import { allCommands, keyCommands } from "./key-commands.ts";
import { type Keymap, keymap, keyTable, shortcutFor } from "./keymap.ts";

/** What stands beside a menu's command, or beside what has an id ("tool:pen"); nothing when no key runs it. */
export type Shortcuts<Context> = (command: Command<Context> | string) => string | undefined;

let latest: { set: unknown; context: unknown; map: Keymap; shortcuts: unknown } | null = null;

/**
 * The shortcuts that act: one that the keymap gave to another command is not shown with the first. All who ask in
 * one go share the answer, since finding it takes longer than showing it.
 */
export function shownShortcuts<Context>(set: CommandSet<Context>, context: Context): Shortcuts<Context> {
  const map = keymap.get();
  if (latest?.set === set && latest.context === context && latest.map === map)
    return latest.shortcuts as Shortcuts<Context>;
  const shortcuts = findShortcuts(set, context);
  latest = { set, context, map, shortcuts };
  queueMicrotask(() => {
    latest = null;
  });
  return shortcuts;
}

function findShortcuts<Context>(set: CommandSet<Context>, context: Context): Shortcuts<Context> {
  const texts = new Map<unknown, string | undefined>(
    commandsWithShortcuts(set, context).map(({ command, shortcut }) => [
      command.command ?? command.ids[0],
      shortcut,
    ]),
  );
  return (command) =>
    texts.has(command) || typeof command === "string" ? texts.get(command) : command.shortcut;
}

/** Every command that there is now, with the keys that run it. */
export function commandsWithShortcuts<Context>(
  set: CommandSet<Context>,
  context: Context,
): { readonly command: KeyCommand; readonly shortcut: string | undefined }[] {
  const map = keymap.get();
  const { owners, left } = keyTable(map, keyCommands(set, context), set.presets);
  return allCommands(set, context).map((command) => {
    const chord = shortcutFor(map, command, set.presets);
    const shown = command.command?.shortcut ?? formatShortcut(chord);
    if (!chord) return { command, shortcut: undefined };
    if (chord === command.builtIn) {
      const taken = owners.has(chord) || left.has(chord) || command.keyActs?.() === false;
      return { command, shortcut: taken ? undefined : shown };
    }
    const acts = owners.get(chord)?.ids[0] === command.ids[0];
    return { command, shortcut: acts ? formatShortcut(chord) : undefined };
  });
}
