import { keysText } from "../base/platform.ts";
import type { ReadableStore } from "../base/store.ts";
import { IconButton, type IconName, useSlice } from "../kit/index.ts";
import type { Command, CommandSet } from "./command.ts";
import { useShortcuts } from "./use-command.ts";

export interface CommandButtonProps<Context> {
  readonly command: Command<Context>;
  readonly icon: IconName;
  /** When the menu's words are too short without the menu */
  readonly label?: string;
  readonly size?: number;
}

/** What the commands of an app look at */
interface Stores {
  readonly history: ReadableStore<unknown>;
  readonly state: ReadableStore<unknown>;
}

interface OfApp<Context> extends CommandButtonProps<Context> {
  readonly set: CommandSet<Context>;
  readonly context: Context;
}

/** Does what the command's keys do, and is lit while that is on. */
export function CommandButton<Context extends Stores>(props: OfApp<Context>) {
  const { set, context, command, icon, label = command.label.replace(/…$/, ""), size } = props;
  const keys = useShortcuts(set, context)(command);
  const isOff = () => !(command.enabled?.(context) ?? true);
  const isOn = useSlice(context.state, () => command.checked?.(context));
  // It may depend on either.
  const off = [useSlice(context.history, isOff), useSlice(context.state, isOff)];
  return (
    <IconButton
      icon={icon}
      label={label}
      keys={keys && keysText(keys)}
      active={isOn}
      disabled={off.includes(true)}
      size={size}
      onClick={() => void command.run(context)}
    />
  );
}
