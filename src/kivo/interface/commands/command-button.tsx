/*
 * Ties the general command button and the lookup of shortcuts to this editor's commands and
 * context, so that callers need to name only the command. Both call useKivo, so the rules of React
 * hooks hold for them.
 */
import type { Command } from "../../../commands/command.ts";
import { CommandButton as AnyButton, type CommandButtonProps } from "../../../commands/command-button.tsx";
import { useShortcuts } from "../../../commands/use-command.ts";
import { type KivoEditor, useKivo } from "../editor/context.ts";
import { kivoCommands } from "./kivo-commands.ts";

export const CommandButton = (props: CommandButtonProps<KivoEditor>) => (
  <AnyButton set={kivoCommands} context={useKivo()} {...props} />
);

/** The keys of a command as menus note them: "⇧1" */
export const useKeysOf = (command: Command<KivoEditor>): string | undefined =>
  useShortcuts(kivoCommands, useKivo())(command);
