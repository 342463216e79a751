/*
 * Ranks commands against the typed text and draws them as a list that is steered from the search
 * field. Each new query goes through rankCommands, which weighs fuzzyScore, exact names and recent
 * use. `active` is a place in that ranked list, shared by the arrows, the pointer and Enter.
 * Choosing a row closes the palette first; then a disabled command says what it needs, while any
 * other is remembered and run in a later task.
 */
import { type KeyboardEvent, useDeferredValue, useEffect, useMemo, useRef, useState } from "react";
import { keysText } from "../../base/platform.ts";
import { Icon, Modal, notify } from "../../kit/index.ts";
import type { PaletteCommand } from "../menu-item.ts";
import { beginsWith, fuzzyScore } from "./fuzzy-score.ts";
import { readPaletteRecent, rememberCommand } from "./recent-commands.ts";
import "./command-palette.css";

interface CommandPaletteProps {
  readonly commands: readonly PaletteCommand[];
  readonly onClose: () => void;
  readonly placeholder?: string;
}

/**
 * Both the cut of the ranking and the number of rows drawn in the end, so each ranked command gets
 * its row.
 */
const shown = 60;
/** As many as can be seen are there at once, the others a moment later. */
const shownAtOnce = 14;

/** A search over everything that the studio can do. */
export function CommandPalette(props: CommandPaletteProps) {
  const { commands, onClose, placeholder = "Search commands, tools and panels…" } = props;
  const [query, setQuery] = useState("");
  const [active, setActive] = useState(0);
  // Read once per opening, so the order does not shift while the palette is open.
  const [recent] = useState(readPaletteRecent);
  const found = useMemo(() => rankCommands(commands, query, recent), [commands, query, recent]);
  const rows = useDeferredValue(shown, shownAtOnce);
  const list = useRef<HTMLDivElement>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: also when other rows stand there
  useEffect(() => {
    // No row is selected when the list is empty, hence the optional call.
    list.current!.querySelector("[aria-selected=true]")?.scrollIntoView({ block: "nearest" });
  }, [active, found]);

  // Takes undefined because Enter on an empty list hands over found[active], which isn't there.
  const run = (command: PaletteCommand | undefined) => {
    if (!command) return;
    onClose();
    if (command.disabled) {
      notify(command.needs ?? `“${command.label}” has nothing to work on now.`, undefined, "key");
      return;
    }
    // Stands after the check for disabled, so that a command that did not run never enters the
    // recent list.
    rememberCommand(command.id);
    // The palette is gone by then, and has given back the focus.
    setTimeout(command.run);
  };
  const press = (event: KeyboardEvent) => {
    // The selection stops at both ends and does not wrap round.
    if (event.key === "ArrowDown") setActive(Math.min(active + 1, found.length - 1));
    else if (event.key === "ArrowUp") setActive(Math.max(active - 1, 0));
    else if (event.key === "Enter") run(found[active]);
    else return;
    // Reached by the three handled keys only: it keeps the arrows from moving the caret, while
    // other keys still type.
    event.preventDefault();
  };

  return (
    <Modal title="Command palette" bare onClose={onClose} className="vemble-palette">
      <label className="search">
        <Icon name="search" size={16} />
        <input
          data-focus
          aria-label="Search commands"
          aria-controls="vemble-palette-list"
          autoComplete="off"
          spellCheck={false}
          placeholder={placeholder}
          value={query}
          onChange={(event) => {
            setQuery(event.currentTarget.value);
            // The old place belongs to the old ranking and could lie past the end of a shorter
            // one.
            setActive(0);
          }}
          onKeyDown={press}
        />
        <kbd>esc</kbd>
      </label>
      <div className="list" id="vemble-palette-list" role="listbox" aria-label="Commands" ref={list}>
        {found.slice(0, rows).map((command, index) => (
          <button
            type="button"
            key={command.id}
            role="option"
            aria-selected={index === active}
            aria-disabled={command.disabled}
            tabIndex={-1}
            onPointerMove={() => index !== active && setActive(index)}
            onClick={() => run(command)}
          >
            <Icon name={command.icon ?? "sparkle"} size={16} />
            <span>{command.label}</span>
            <small>{(command.disabled && command.needs) || command.group}</small>
            <kbd>{command.shortcut && keysText(command.shortcut)}</kbd>
          </button>
        ))}
        {!found.length && <p>Nothing by that name — try fewer letters.</p>}
      </div>
      <footer>
        <span>
          <kbd>↑</kbd> <kbd>↓</kbd> to move
        </span>
        <span>
          <kbd>↵</kbd> to run
        </span>
        <small>{`✦ Vemble knows ${commands.length} things`}</small>
      </footer>
    </Modal>
  );
}

/** A submenu's whole name means what stands first in it: "layer style" opens that, and copies none. */
function namedExactly({ label, group }: PaletteCommand, query: string): number {
  const wanted = query.trim().toLowerCase();
  // The first part is the menu itself and is dropped: "Layer › Layer style" leaves only "layer
  // style".
  const [, ...submenus] = group.toLowerCase().split(" › ");
  if (!wanted) return 0;
  // A match in one piece scores at most 1200 in fuzzyScore, so both values outrank it. All
  // commands of the submenu get the same 1500, and the stable sort then keeps the first of them in
  // front.
  return label.toLowerCase() === wanted ? 2000 : submenus.at(-1) === wanted ? 1500 : 0;
}

/**
 * The best first. What can't run comes last, unless its name begins with what was typed: Return then says why it
 * can't, where it would run something else. With nothing typed, what was used lately comes first.
 */
export function rankCommands(
  commands: readonly PaletteCommand[],
  query: string,
  recent: readonly string[],
): PaletteCommand[] {
  const wanted = query.trim();
  const valued = commands.map((command) => {
    const { id, label, group, keywords = "", disabled = false } = command;
    const place = query ? -1 : recent.indexOf(id);
    // The newest gets 50, the next 45, and from the eleventh on nothing is added.
    const lately = place < 0 ? 0 : Math.max(0, 50 - 5 * place);
    // An empty query scores 1 for any text, so every command passes the filter below; the newest
    // recent one then has 51.
    const found = fuzzyScore(query, `${label} ${group} ${keywords}`) + lately;
    // Any text begins with "", so without the check of `wanted` an empty query would leave
    // disabled commands among the others.
    const last = disabled && !(wanted && beginsWith(label, wanted));
    return { command, last, value: Math.max(found, namedExactly(command, query)) };
  });
  // The cut comes after the sort, so it drops the lowest. With equal values, what can run goes
  // before what can't, and otherwise the given order stays.
  return valued
    .filter(({ value }) => value > 0)
    .sort(
      (a, b) =>
        Number(a.last) - Number(b.last) ||
        b.value - a.value ||
        Number(a.command.disabled ?? false) - Number(b.command.disabled ?? false),
    )
    .slice(0, shown)
    .map(({ command }) => command);
}
