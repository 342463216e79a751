import { keepsKeys, notify } from "../../kit/index.ts";
import type { CommandSet, KeyCommand } from "../command.ts";
import { type Chord, pressedChord } from "./chord.ts";
import { keyCommands } from "./key-commands.ts";
import { keymap, keyTable } from "./keymap.ts";

export interface KeyListener {
  /** Is the key the app's now? Never while another app shows. Fields, lists and open dialogs keep theirs anyway. */
  hears(event: KeyboardEvent): boolean;
  /** While the hand drags something, no command comes between: its keys do nothing. */
  isDragging?(): boolean;
  /** Shows the list of shortcuts; absent where there is none */
  openShortcuts?(): void;
  /** For keys that do more than the menus' commands; ask `pressCommandKey` where those have their turn. */
  press?(event: KeyboardEvent, chord: Chord): void;
}

/** Opens the shortcuts whatever they are set to, so that nobody locks themselves out. */
const wayOut: Chord = "Mod+Alt+Shift+K";

const openKeysEvent = "vemble-open-keys";

/** Shows the shortcuts of the app in front; false where it has none. */
export const openKeysInFront = (): boolean =>
  !window.dispatchEvent(new Event(openKeysEvent, { cancelable: true }));

/** The user's keymap hears a key first, then whatever has the focus, then the built-in keys. */
export function listenToKeys<Context>(
  set: CommandSet<Context>,
  context: Context,
  listener: KeyListener,
): () => void {
  const isFor = (event: KeyboardEvent): boolean =>
    !event.defaultPrevented &&
    !event.isComposing &&
    !keepsKeys(event.target) &&
    // Letters look for an entry; what was chosen can be undone right away.
    !(event.target instanceof HTMLSelectElement && !event.ctrlKey && !event.metaKey) &&
    listener.hears(event);

  const first = (event: KeyboardEvent) => {
    const chord = isFor(event) && pressedChord(event);
    if (!chord || listener.isDragging?.()) return;
    const { owners, left } = keyTable(keymap.get(), keyCommands(set, context), set.presets);
    const owner = owners.get(chord);
    if (chord !== wayOut && !owner && !left.has(chord)) return;
    event.preventDefault();
    event.stopPropagation();
    if (chord === wayOut) listener.openShortcuts?.();
    else if (owner) runOrSay(owner);
  };

  const last = (event: KeyboardEvent) => {
    // Control is as good as Cmd here.
    const chord = isFor(event) && pressedChord(event)?.replace(/^Ctrl\+/, "Mod+");
    if (!chord || movesSlider(event)) return;
    if (listener.isDragging?.()) event.preventDefault();
    else if (listener.press) listener.press(event, chord);
    else pressCommandKey(set, context, event, chord);
  };

  const open = (event: Event) => {
    if (!listener.openShortcuts) return;
    event.preventDefault();
    listener.openShortcuts();
  };

  window.addEventListener("keydown", first, true);
  window.addEventListener("keydown", last);
  window.addEventListener(openKeysEvent, open);
  return () => {
    window.removeEventListener(openKeysEvent, open);
    window.removeEventListener("keydown", first, true);
    window.removeEventListener("keydown", last);
  };
}

/** A slider that was reached by the keyboard is moved by it; after a press of the mouse the keys are the app's again. */
const movesSlider = ({ target, key }: KeyboardEvent): boolean =>
  target instanceof HTMLInputElement &&
  target.type === "range" &&
  /^(Arrow|Home$|End$|Page)/.test(key) &&
  target.matches(":focus-visible");

/** Runs the command that has the chord in the menus. Answers whether there is one, even if it can't run now. */
export function pressCommandKey<Context>(
  set: CommandSet<Context>,
  context: Context,
  event: KeyboardEvent,
  chord: Chord,
): boolean {
  const command = keyCommands(set, context).find(({ builtIn }) => builtIn === chord);
  if (!command) return false;
  event.preventDefault();
  runOrSay(command);
  return true;
}

function runOrSay({ enabled, run, needs }: KeyCommand): void {
  const missing = enabled() ? undefined : needs?.();
  if (enabled()) run();
  else if (missing) notify(missing, undefined, "key");
}
