/*
 * Gives the general shortcuts dialog the editor's command set, with the surrounding workspace as
 * its context.
 */
import { KeyboardShortcuts } from "../../commands/keys/keyboard-shortcuts.tsx";
import type { DialogProps } from "../../panels/dialogs.ts";
import { editorCommands } from "../commands/editor-commands.ts";
import { useWorkspace } from "../workspace.ts";

export const EditorShortcuts = ({ onClose }: DialogProps) => (
  <KeyboardShortcuts set={editorCommands} context={useWorkspace()} onClose={onClose} />
);
