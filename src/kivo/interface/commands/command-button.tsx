import { keysText } from "../../../base/platform.ts";
import type { Command } from "../../../commands/command.ts";
import { useShortcuts } from "../../../commands/use-command.ts";
import { IconButton, type IconName, useSlice } from "../../../kit/index.ts";
import { type KivoEditor, useKivo } from "../editor/context.ts";
import { kivoCommands } from "./kivo-commands.ts";

interface CommandButtonProps {
  readonly command: Command<KivoEditor>;
  readonly icon: IconName;
  /** When the menu's words are too short without the menu */
  readonly label?: string;
  readonly size?: number;
}

/** Does what the command's keys do, and is lit while that is on. */
export function CommandButton({ command, icon, label, size }: CommandButtonProps) {
  const editor = useKivo();
  const keys = useKeysOf(command);
  const isOn = useSlice(editor.state, () => command.checked?.(editor));
  // What can be done depends on either.
  const offInProject = useSlice(editor.history, () => !(command.enabled?.(editor) ?? true));
  const offInState = useSlice(editor.state, () => !(command.enabled?.(editor) ?? true));
  return (
    <IconButton
      icon={icon}
      label={label ?? command.label.replace(/…$/, "")}
      keys={keys && keysText(keys)}
      active={isOn}
      disabled={offInProject || offInState}
      size={size}
      onClick={() => void command.run(editor)}
    />
  );
}

/** The keys of a command as menus note them: "⇧1" */
export const useKeysOf = (command: Command<KivoEditor>): string | undefined =>
  useShortcuts(kivoCommands, useKivo())(command);
