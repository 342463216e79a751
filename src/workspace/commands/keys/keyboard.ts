import { type Chord, pressedChord } from "../../../commands/keys/chord.ts";
import { keepsKeys } from "../../../kit/index.ts";
import type { Workspace } from "../../workspace.ts";
import { deselect } from "../pixel-selection.ts";
import { freeTransform } from "../pixels/floating-selection.ts";
import { fillPixels } from "../pixels/pixel-commands.ts";
import { selectionOf, selectLayers } from "../selection.ts";
import { keyCommands } from "./key-commands.ts";
import { keymap, keyTable } from "./keymap.ts";
import { pressPlainKey } from "./plain-keys.ts";

/** The user's keymap hears a key first, then whatever has the focus, then the built-in keys. */
export function listenToKeys(workspace: Workspace): () => void {
  const first = (event: KeyboardEvent) => isForBoard(workspace, event) && pressMappedKey(workspace, event);
  const last = (event: KeyboardEvent) => isForBoard(workspace, event) && pressBuiltInKey(workspace, event);
  window.addEventListener("keydown", first, true);
  window.addEventListener("keydown", last);
  return () => {
    window.removeEventListener("keydown", first, true);
    window.removeEventListener("keydown", last);
  };
}

/** Fields, lists and dialogs keep their keys, and so does a running gesture. */
const isForBoard = (
  { editor }: Workspace,
  { defaultPrevented, isComposing, target, ctrlKey, metaKey }: KeyboardEvent,
): boolean =>
  !defaultPrevented &&
  !isComposing &&
  !keepsKeys(target) &&
  // Letters look for an entry; what was chosen can be undone right away.
  !(target instanceof HTMLSelectElement && !ctrlKey && !metaKey) &&
  editor.state.get().dialog === null;

/** Opens the shortcuts whatever they are set to, so that nobody locks themselves out. */
const wayOut: Chord = "Mod+Alt+Shift+K";

function pressMappedKey(workspace: Workspace, event: KeyboardEvent): void {
  const chord = pressedChord(event);
  if (!chord) return;
  const { owners, left } = keyTable(keymap.get(), keyCommands(workspace));
  const owner = owners.get(chord);
  if (chord !== wayOut && !owner && !left.has(chord)) return;
  event.preventDefault();
  event.stopPropagation();
  if (chord === wayOut) workspace.editor.openDialog("keys");
  else if (owner?.enabled()) owner.run();
}

function pressBuiltInKey(workspace: Workspace, event: KeyboardEvent): void {
  // Control is as good as Cmd here.
  const chord = pressedChord(event)?.replace(/^Ctrl\+/, "Mod+");
  if (!chord) return;
  const command = /^(?:Mod|Alt\+(?:Backspace|Delete)$)/.test(chord)
    ? commandFor(workspace, chord)
    : undefined;
  if (command) {
    event.preventDefault();
    command();
  } else if (!chord.startsWith("Mod+")) pressPlainKey(workspace, event, chord);
}

/** Chords that do more than the menu's command of that name, or that no menu shows */
const ownChords: Readonly<Record<Chord, (workspace: Workspace) => unknown>> = {
  "Mod+Y": ({ editor }) => editor.history.redo(),
  "Mod+Shift+S": ({ callbacks }) => callbacks().onSaveFile(true),
  "Mod+T": freeTransform,
  "Mod+Delete": (workspace) => fillPixels(workspace, "stroke"),
  "Alt+Delete": (workspace) => fillPixels(workspace, "fill"),
  "Mod+Alt+Backspace": (workspace) => fillPixels(workspace, "fill"),
  "Mod+Alt+Delete": (workspace) => fillPixels(workspace, "fill"),
  "Mod+D": ({ editor }) =>
    editor.state.get().pixelSel ? deselect(editor) : selectLayers(editor, selectionOf(editor).boardID, []),
};

function commandFor(workspace: Workspace, chord: Chord): (() => void) | undefined {
  const own = ownChords[chord];
  if (own) return () => own(workspace);
  const command = keyCommands(workspace).find(({ builtIn }) => builtIn === chord);
  return command && (() => command.enabled() && command.run());
}
