import { keysText } from "../../../base/platform.ts";
import type { Command } from "../../../commands/command.ts";
import { CommandButton as AnyButton, type CommandButtonProps } from "../../../commands/command-button.tsx";
import { useShortcuts } from "../../../commands/use-command.ts";
import { sceneCommands } from "./commands.ts";
import { type EditorContext, useEditor } from "./context.ts";

export const CommandButton = (props: CommandButtonProps<EditorContext>) => (
  <AnyButton set={sceneCommands} context={useEditor()} {...props} />
);

/** The keys of a command as this machine writes them */
export function useSceneKeys(command: Command<EditorContext>): string | undefined {
  const keys = useShortcuts(sceneCommands, useEditor())(command);
  return keys && keysText(keys);
}
