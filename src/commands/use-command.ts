import { useMemo, useSyncExternalStore } from "react";
import { keysText } from "../base/platform.ts";
import type { ReadableStore } from "../base/store.ts";
import { useSlice } from "../kit/index.ts";
import type { Command, CommandSet } from "./command.ts";
import { keymap } from "./keys/keymap.ts";
import { type Shortcuts, shownShortcuts } from "./keys/shown-shortcuts.ts";

/** The keys of an app's commands as the user has them now */
export function useShortcuts<Context>(set: CommandSet<Context>, context: Context): Shortcuts<Context> {
  const map = useSyncExternalStore(keymap.subscribe, keymap.get);
  // biome-ignore lint/correctness/useExhaustiveDependencies: read from the keymap itself
  return useMemo(() => shownShortcuts(set, context), [set, context, map]);
}

/** What the button of a menu's command says and does. `state` is what its `enabled` looks at. */
export function useCommand<Context>(
  command: Command<Context>,
  context: Context,
  state: ReadableStore<unknown>,
  shortcuts: Shortcuts<Context>,
) {
  const disabled = useSlice(state, () => !(command.enabled?.(context) ?? true));
  const label = command.label.replace(/…$/, "");
  const keys = shortcuts(command);
  return {
    label,
    title: keys ? `${label} · ${keysText(keys)}` : label,
    disabled,
    onClick: () => void command.run(context),
  };
}
