import type { Shortcuts } from "../../commands/keys/shown-shortcuts.ts";
import * as commands from "../../commands/use-command.ts";
import type { Command } from "../commands/command.ts";
import { editorCommands } from "../commands/editor-commands.ts";
import { useWorkspace, type Workspace } from "../workspace.ts";

/** The keys of commands and tools as the user has them now */
export const useShortcuts = (): Shortcuts<Workspace> => commands.useShortcuts(editorCommands, useWorkspace());

/** What the button of a menu's command says and does */
export function useCommand(command: Command, shortcuts: Shortcuts<Workspace>) {
  const workspace = useWorkspace();
  return commands.useCommand(command, workspace, workspace.editor.state, shortcuts);
}
