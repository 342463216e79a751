import type { Chord } from "./keys/chord.ts";
import type { KeyPresets } from "./keys/key-presets.ts";

/**
 * One record for each thing that can be done. It feeds the menus, the context menu, the palette, the keys and
 * the buttons alike. In a menu its path of labels ("Object/Arrange/Bring to front") is its id for user shortcuts;
 * the same record in two menus is one command. Its context is what the app's commands work on.
 */
export interface Command<Context> {
  readonly label: string;
  /** What it reads while it would do the opposite, such as "Unlock"; both names share a shortcut. */
  readonly opposite?: { readonly label: string; shows(context: Context): boolean };
  /** Display glyphs with ⌘ for Ctrl or Cmd, such as "⇧⌘S" */
  readonly shortcut?: string;
  /** False while that key does something else */
  keyActs?(context: Context): boolean;
  readonly danger?: boolean;
  /** False: left out, because what it needs isn't there */
  offered?(context: Context): boolean;
  readonly enabled?: Condition<Context>;
  /** Only check items have it */
  checked?(context: Context): boolean;
  run(context: Context): void | Promise<void>;
}

/** Whether something can be done now; `needs` says to who presses its key in vain what must be there first. */
export interface Condition<Context> {
  (context: Context): boolean;
  readonly needs?: string;
}

export const needing = <Context>(needs: string, isThere: (context: Context) => boolean): Condition<Context> =>
  Object.assign((context: Context) => isThere(context), { needs });

export interface Submenu<Context> {
  readonly label: string;
  readonly items: readonly MenuEntry<Context>[] | ((context: Context) => readonly MenuEntry<Context>[]);
  /** It lists things of the user's, which the palette and the shortcuts know nothing of. */
  readonly usersOwn?: true;
  offered?(context: Context): boolean;
  /** Also of all that it holds */
  readonly enabled?: Condition<Context>;
}

export type MenuEntry<Context> = "divider" | Command<Context> | Submenu<Context>;

/** Anything that can carry a shortcut: a menu's command, a tool. */
export interface KeyCommand {
  /** "tool:pen" or "menu:Edit/Undo"; more than one when it stands in several menus or has two names */
  readonly ids: readonly string[];
  readonly label: string;
  /** "Tools", or the menus that lead to it: "Object › Transform" */
  readonly group: string;
  readonly builtIn: Chord | null;
  /** False while the built-in key does something else */
  keyActs?(): boolean;
  /** The menu's record; tools have none */
  readonly command?: { readonly shortcut?: string };
  enabled(): boolean;
  /** What to say while it isn't enabled */
  needs?(): string | undefined;
  run(): void;
}

/** All that can be done in one app */
export interface CommandSet<Context> {
  /** Heads the ids of its commands, so that no two apps share one: "kivo:". Designs came first and have "menu:". */
  readonly ids: string;
  /** From left to right */
  readonly menus: readonly Submenu<Context>[];
  /** What has keys but stands in no menu, such as tools; keys and palette have it first. */
  more?(context: Context): readonly KeyCommand[];
  /** Ids whose keys stay as they are */
  readonly fixed?: ReadonlySet<string>;
  /** What keys do while the hand works, or in one panel: only to be read among the shortcuts */
  readonly byHand?: readonly { readonly label: string; readonly keys: string }[];
  /** What the keymap's presets change, by id */
  readonly presets?: KeyPresets;
}

/** What is there of the entries, without dividers that part nothing. */
export function offeredEntries<Context>(
  items: Submenu<Context>["items"],
  context: Context,
): readonly MenuEntry<Context>[] {
  const all = typeof items === "function" ? items(context) : items;
  const there = all.filter((entry) => entry === "divider" || (entry.offered?.(context) ?? true));
  return there.filter(
    (entry, place) => entry !== "divider" || (place > 0 && (there[place + 1] ?? "divider") !== "divider"),
  );
}

export const shownLabel = <Context>({ label, opposite }: Command<Context>, context: Context): string =>
  opposite?.shows(context) ? opposite.label : label;
