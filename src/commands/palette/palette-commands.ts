/*
 * Turns a command set into the flat rows that the palette ranks, with label, shortcut and icon
 * worked out for the given context.
 */
import type { CommandSet } from "../command.ts";
import { commandsWithShortcuts } from "../keys/shown-shortcuts.ts";
import type { PaletteCommand } from "../menu-item.ts";

/** All that can be done now, the menus' commands before what stands in none */
export function paletteCommands<Context>(
  set: CommandSet<Context>,
  context: Context,
  iconOf: (id: string, menu: string) => string | undefined,
): PaletteCommand[] {
  // Both filters keep the set's order, which later decides between equal scores. enabled and needs
  // are asked here, so the rows hold for this moment only.
  const all = commandsWithShortcuts(set, context);
  return [
    ...all.filter(({ command }) => command.command),
    ...all.filter(({ command }) => !command.command),
  ].map(({ command: { ids, label, group, enabled, needs, run }, shortcut }) => ({
    id: ids[0],
    label,
    group,
    ...(shortcut && { shortcut }),
    icon: iconOf(ids[0], group.split(" › ")[0]) ?? "sparkle",
    ...(!enabled() && { disabled: true, needs: needs?.() }),
    run,
  }));
}
