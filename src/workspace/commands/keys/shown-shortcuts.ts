import type { ToolID } from "../../../canvas/editor/tool-list.ts";
import { formatShortcut } from "../../../commands/keys/chord.ts";
import type { Workspace } from "../../workspace.ts";
import type { Command } from "../command.ts";
import { allCommands, type KeyCommand, keyCommands } from "./key-commands.ts";
import { type Keymap, keymap, keyTable, shortcutFor } from "./keymap.ts";

/** What stands beside a menu's command or a tool ("tool:pen"); nothing when no key runs it. */
export type Shortcuts = (command: Command | `tool:${ToolID}`) => string | undefined;

let latest: { workspace: Workspace; map: Keymap; shortcuts: Shortcuts } | null = null;

/**
 * The shortcuts that act: one that the keymap gave to another command is not shown with the first. All who ask in
 * one go share the answer, since finding it takes longer than showing it.
 */
export function shownShortcuts(workspace: Workspace): Shortcuts {
  const map = keymap.get();
  if (latest?.workspace !== workspace || latest.map !== map) {
    latest = { workspace, map, shortcuts: findShortcuts(workspace) };
    queueMicrotask(() => {
      latest = null;
    });
  }
  return latest.shortcuts;
}

function findShortcuts(workspace: Workspace): Shortcuts {
  const texts = new Map(
    commandsWithShortcuts(workspace).map(({ command, shortcut }) => [
      command.command ?? command.ids[0]!,
      shortcut,
    ]),
  );
  return (command) =>
    texts.has(command) || typeof command === "string" ? texts.get(command) : command.shortcut;
}

/** Every command that there is now, with the keys that run it. */
export function commandsWithShortcuts(
  workspace: Workspace,
): { readonly command: KeyCommand; readonly shortcut: string | undefined }[] {
  const map = keymap.get();
  const { owners, left } = keyTable(map, keyCommands(workspace));
  return allCommands(workspace).map((command) => {
    const chord = shortcutFor(map, command);
    const shown = command.command?.shortcut ?? formatShortcut(chord);
    if (!chord) return { command, shortcut: undefined };
    if (chord === command.builtIn) {
      return { command, shortcut: owners.has(chord) || left.has(chord) ? undefined : shown };
    }
    const acts = owners.get(chord)?.ids[0] === command.ids[0];
    return { command, shortcut: acts ? formatShortcut(chord) : undefined };
  });
}
