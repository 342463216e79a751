import type * as Commands from "../../commands/command.ts";
import type { Workspace } from "../workspace.ts";

export type Command = Commands.Command<Workspace>;
export type Submenu = Commands.Submenu<Workspace>;
export type MenuEntry = Commands.MenuEntry<Workspace>;

/** Opens a dialog; left out while there is no such dialog. */
export const dialogCommand = (label: string, id: string, shortcut?: string): Command => ({
  label,
  ...(shortcut && { shortcut }),
  offered: ({ editor }) => editor.requests.hasDialog?.(id) ?? false,
  run: ({ editor }) => editor.openDialog(id),
});
