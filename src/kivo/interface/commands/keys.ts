import type { Chord } from "../../../commands/keys/chord.ts";
import { listenToKeys, pressCommandKey } from "../../../commands/keys/keyboard.ts";
import type { LivingEditor } from "../editor/create-editor.ts";
import { kivoCommands } from "./kivo-commands.ts";
import { clearMark } from "./mark-menu.ts";
import { whereFilmPlays, whereMarksShow } from "./on-pages.ts";
import { stepFrames } from "./playback.ts";

/** Other keys that mean the same */
const alike: Readonly<Record<Chord, Chord>> = {
  "Mod+Y": "Mod+Shift+Z",
  "Mod+M": "Mod+E",
  "Mod+B": "Mod+K",
  Delete: "Backspace",
  "Shift+Delete": "Shift+Backspace",
  "Alt+Delete": "Shift+Backspace",
  "Alt+Backspace": "Shift+Backspace",
  A: "V",
  C: "B",
  "\\": "Shift+Z",
  "Shift+-": "-",
  "Shift+=": "=",
};

/** Holding them down must not press them again and again: the film would stutter, or race. */
const onceOnly: ReadonlySet<Chord> = new Set(["Space", "J", "K", "L"]);

export function listenToKivoKeys(editor: LivingEditor): () => void {
  /** While K is down, J and L step. It ends with the window's focus, too, which takes the release away. */
  let holdsK = false;
  const release = (event: Event) => {
    if (!(event instanceof KeyboardEvent) || event.code === "KeyK" || event.key.toLowerCase() === "k")
      holdsK = false;
  };

  /** Keys that no command has */
  const press = (event: KeyboardEvent, chord: Chord): boolean => {
    if (chord === "Escape") {
      leaveStep(editor);
      return true;
    }
    const plays = allows(whereFilmPlays, editor);
    if (chord === "K" && plays) holdsK = true;
    if (holdsK && plays && (chord === "J" || chord === "L")) {
      stepFrames(editor, chord === "J" ? -1 : 1);
      return true;
    }
    if (chord === "Alt+I" || chord === "Alt+O") {
      if (allows(whereMarksShow, editor)) clearMark[chord === "Alt+I" ? "in" : "out"](editor);
      return true;
    }
    if (chord === "Mod+Shift+A") {
      editor.select([]);
      return true;
    }
    return event.repeat && onceOnly.has(chord);
  };

  const stop = listenToKeys(kivoCommands, editor, {
    hears: () => true,
    openShortcuts: () => editor.state.patch({ shortcuts: true }),
    press(event, chord) {
      if (editor.offerKey(chord, event) || press(event, chord)) event.preventDefault();
      else pressCommandKey(kivoCommands, editor, event, alike[chord] ?? chord);
    },
  });
  window.addEventListener("keyup", release, true);
  window.addEventListener("blur", release);
  return () => {
    stop();
    window.removeEventListener("keyup", release, true);
    window.removeEventListener("blur", release);
  };
}

const nothing = { label: "", run: () => undefined };
const allows = (gate: typeof whereFilmPlays, editor: LivingEditor): boolean => gate(nothing).enabled!(editor);

/** Out of what one is in the middle of, the innermost first */
function leaveStep(editor: LivingEditor): void {
  if (editor.cancelGesture()) return;
  const { eyedropper, editedMask, sourceMedia } = editor.state.get();
  if (eyedropper) editor.state.patch({ eyedropper: null });
  else if (editedMask !== null) editor.state.patch({ editedMask: null });
  else if (sourceMedia !== null) editor.state.patch({ sourceMedia: null });
  else editor.select([]);
}
