import { useMemo, useSyncExternalStore } from "react";
import { keysText } from "../../base/platform.ts";
import { useEditorState } from "../../canvas/editor/use-editor.ts";
import { keymap } from "../../commands/keys/keymap.ts";
import { type Shortcuts, shownShortcuts } from "../../commands/keys/shown-shortcuts.ts";
import type { Command } from "../commands/command.ts";
import { editorCommands } from "../commands/editor-commands.ts";
import { useWorkspace, type Workspace } from "../workspace.ts";

/** The keys of commands and tools as the user has them now */
export function useShortcuts(): Shortcuts<Workspace> {
  const workspace = useWorkspace();
  const map = useSyncExternalStore(keymap.subscribe, keymap.get);
  // biome-ignore lint/correctness/useExhaustiveDependencies: read from the keymap itself
  return useMemo(() => shownShortcuts(editorCommands, workspace), [workspace, map]);
}

/** What the button of a menu's command says and does */
export function useCommand(command: Command, shortcuts: Shortcuts<Workspace>) {
  const workspace = useWorkspace();
  const disabled = useEditorState(() => !(command.enabled?.(workspace) ?? true));
  const label = command.label.replace(/…$/, "");
  const keys = shortcuts(command);
  return {
    label,
    title: keys ? `${label} · ${keysText(keys)}` : label,
    disabled,
    onClick: () => void command.run(workspace),
  };
}
