import type { Workspace } from "../workspace.ts";

/**
 * One record for each thing that can be done. It feeds the menus, the context menu, the palette, the keys and
 * the buttons alike. In a menu its path of labels ("Object/Arrange/Bring to front") is its id for user shortcuts.
 */
export interface Command {
  readonly label: string | ((workspace: Workspace) => string);
  /** Display glyphs with ⌘ for Ctrl or Cmd, such as "⇧⌘S" */
  readonly shortcut?: string;
  readonly danger?: boolean;
  enabled?(workspace: Workspace): boolean;
  /** Only check items have it */
  checked?(workspace: Workspace): boolean;
  run(workspace: Workspace): void | Promise<void>;
}

export interface Submenu {
  readonly label: string;
  readonly items: readonly MenuEntry[] | ((workspace: Workspace) => readonly MenuEntry[]);
  enabled?(workspace: Workspace): boolean;
}

export type MenuEntry = "divider" | Command | Submenu;
