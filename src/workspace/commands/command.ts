import type { Workspace } from "../workspace.ts";

/**
 * One record for each thing that can be done. It feeds the menus, the context menu, the palette, the keys and
 * the buttons alike. In a menu its path of labels ("Object/Arrange/Bring to front") is its id for user shortcuts;
 * the same record in two menus is one command.
 */
export interface Command {
  readonly label: string;
  /** What it reads while it would do the opposite, such as "Unlock"; both names share a shortcut. */
  readonly opposite?: { readonly label: string; shows(workspace: Workspace): boolean };
  /** Display glyphs with ⌘ for Ctrl or Cmd, such as "⇧⌘S" */
  readonly shortcut?: string;
  readonly danger?: boolean;
  /** False: left out, because what it needs isn't there */
  offered?(workspace: Workspace): boolean;
  enabled?(workspace: Workspace): boolean;
  /** Only check items have it */
  checked?(workspace: Workspace): boolean;
  run(workspace: Workspace): void | Promise<void>;
}

export interface Submenu {
  readonly label: string;
  readonly items: readonly MenuEntry[] | ((workspace: Workspace) => readonly MenuEntry[]);
  /** It lists things of the user's, which the palette and the shortcuts know nothing of. */
  readonly usersOwn?: true;
  offered?(workspace: Workspace): boolean;
  enabled?(workspace: Workspace): boolean;
}

export type MenuEntry = "divider" | Command | Submenu;

/** What is there of the entries, without dividers that part nothing. */
export function offeredEntries(items: Submenu["items"], workspace: Workspace): readonly MenuEntry[] {
  const all = typeof items === "function" ? items(workspace) : items;
  const there = all.filter((entry) => entry === "divider" || (entry.offered?.(workspace) ?? true));
  return there.filter(
    (entry, place) => entry !== "divider" || (place > 0 && (there[place + 1] ?? "divider") !== "divider"),
  );
}

/** Opens a dialog; left out while there is no such dialog. */
export const dialogCommand = (label: string, id: string, shortcut?: string): Command => ({
  label,
  ...(shortcut && { shortcut }),
  offered: ({ editor }) => editor.requests.hasDialog?.(id) ?? false,
  run: ({ editor }) => editor.openDialog(id),
});
