import type { Chord } from "../../../commands/keys/chord.ts";
import { listenToKeys, pressCommandKey } from "../../../commands/keys/keyboard.ts";
import type { Workspace } from "../../workspace.ts";
import { editorCommands } from "../editor-commands.ts";
import { deselect } from "../pixel-selection.ts";
import { freeTransform } from "../pixels/floating-selection.ts";
import { fillPixels } from "../pixels/pixel-commands.ts";
import { save } from "../save.ts";
import { selectionOf, selectLayers } from "../selection.ts";
import { pressPlainKey } from "./plain-keys.ts";

export const listenToEditorKeys = (workspace: Workspace): (() => void) =>
  listenToKeys(editorCommands, workspace, {
    hears: () => workspace.editor.state.get().dialog === null,
    isDragging: () => workspace.memory.get().pointerHeld,
    openShortcuts: () => workspace.editor.openDialog("keys"),
    press: (event, chord) => pressBuiltInKey(workspace, event, chord),
  });

function pressBuiltInKey(workspace: Workspace, event: KeyboardEvent, chord: Chord): void {
  const own = ownChords[chord];
  if (own) {
    event.preventDefault();
    own(workspace);
    return;
  }
  const isMod = chord.startsWith("Mod+");
  const isCommand = isMod || /^(?:Alt\+(?:Backspace|Delete)|F8)$/.test(chord);
  if (isCommand && pressCommandKey(editorCommands, workspace, event, chord)) return;
  if (!isMod) pressPlainKey(workspace, event, chord);
}

/** Chords that do more than the menu's command of that name, or that no menu shows */
const ownChords: Readonly<Record<Chord, (workspace: Workspace) => unknown>> = {
  "Mod+Shift+S": (workspace) => save(workspace, true),
  "Mod+T": freeTransform,
  "Mod+Delete": (workspace) => fillPixels(workspace, "stroke"),
  "Alt+Delete": (workspace) => fillPixels(workspace, "fill"),
  "Mod+Alt+Backspace": (workspace) => fillPixels(workspace, "fill"),
  "Mod+Alt+Delete": (workspace) => fillPixels(workspace, "fill"),
  "Mod+D": ({ editor }) =>
    editor.state.get().pixelSel ? deselect(editor) : selectLayers(editor, selectionOf(editor).boardID, []),
};
