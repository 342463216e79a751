import { keysText } from "../../../base/platform.ts";
import type { Command } from "../../../commands/command.ts";
import { useShortcuts } from "../../../commands/use-command.ts";
import { IconButton, type IconName, useSlice } from "../../../kit/index.ts";
import { sceneCommands } from "./commands.ts";
import { type EditorContext, useEditor } from "./context.ts";

interface CommandButtonProps {
  readonly command: Command<EditorContext>;
  readonly icon: IconName;
  readonly label?: string;
  readonly size?: number;
}

/** Does what the command's keys do, and is lit while that is on. */
export function CommandButton({ command, icon, label = command.label, size }: CommandButtonProps) {
  const editor = useEditor();
  const keys = useSceneKeys(command);
  const isOn = useSlice(editor.state, () => command.checked?.(editor));
  const isOff = useSlice(editor.history, () => !(command.enabled?.(editor) ?? true));
  return (
    <IconButton
      icon={icon}
      label={label}
      keys={keys}
      active={isOn}
      disabled={isOff}
      size={size}
      onClick={() => void command.run(editor)}
    />
  );
}

/** The keys of a command as this machine writes them */
export function useSceneKeys(command: Command<EditorContext>): string | undefined {
  const keys = useShortcuts(sceneCommands, useEditor())(command);
  return keys && keysText(keys);
}
