import { type KeyboardEvent, type PointerEvent, useEffect, useRef, useState } from "react";
import { flushSync } from "react-dom";
import { keysText } from "../../base/platform.ts";
import { Icon } from "../icons/icon.tsx";
import { type Anchor, Floating } from "./floating.tsx";
import "./menu.css";

export type MenuItem = "divider" | MenuEntry;

export interface MenuEntry {
  /** Also what tells it from its neighbours */
  readonly label: string;
  readonly action?: () => void;
  /** Written as on a Mac: "⇧⌘S" */
  readonly shortcut?: string;
  /** Only on entries that switch something */
  readonly checked?: boolean;
  /** A colour that the entry stands for */
  readonly swatch?: string;
  readonly disabled?: boolean;
  /** Loses something */
  readonly danger?: boolean;
  readonly items?: readonly MenuItem[];
}

interface MenuListProps {
  readonly items: readonly MenuItem[];
  /** Called before the entry's action, so that a dialog it opens finds the menu gone */
  readonly close: () => void;
  /** Take the focus when it appears. */
  readonly focusFirst?: boolean;
}

/** A pointer on its way into an open submenu may cross other entries for so long (ms). */
const crossing = 180;

/** Entries, submenus and rules; arrows, Home, End and first letters go through them, and Tab leads out of it. */
export function MenuList({ items, close, focusFirst }: MenuListProps) {
  const list = useRef<HTMLDivElement>(null);
  const [submenu, setSubmenu] = useState<{ label: string; byKey: boolean } | null>(null);
  const wait = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(wait.current), []);
  // After the box around it has been shown: what is hidden takes no focus.
  useEffect(() => {
    if (focusFirst) entriesOf(list.current!)[0]?.focus();
  }, [focusFirst]);

  const point = (entry: MenuEntry) => (event: PointerEvent<HTMLElement>) => {
    event.currentTarget.focus({ preventScroll: true });
    const open = () =>
      setSubmenu(entry.items && !entry.disabled ? { label: entry.label, byKey: false } : null);
    clearTimeout(wait.current);
    if (submenu && submenu.label !== entry.label) wait.current = setTimeout(open, crossing);
    else open();
  };

  const press = (event: KeyboardEvent<HTMLDivElement>) => {
    // The browser goes on from what had the focus before the menu, so that has to have it again by now.
    if (event.key === "Tab") {
      flushSync(close);
      return;
    }
    const entries = entriesOf(list.current!);
    const at = entries.indexOf(document.activeElement as HTMLElement);
    const next = nextEntry(event.key, entries, at);
    if (next) {
      setSubmenu(null);
      next.focus();
    } else if (event.key === "ArrowRight" && entries[at]?.ariaHasPopup) entries[at].click();
    else return;
    event.preventDefault();
    event.stopPropagation();
  };

  const row = (entry: MenuEntry) => (
    <>
      <i>{entry.checked && <Icon name="check" size={14} />}</i>
      {entry.swatch && <b style={{ background: entry.swatch }} />}
      <span>{entry.label}</span>
      {entry.shortcut && <kbd>{keysText(entry.shortcut)}</kbd>}
    </>
  );

  return (
    <div className="vm3-menu-list" role="menu" ref={list} onKeyDown={press}>
      {items.map((item, index) => {
        if (item === "divider") return <hr key={`divider ${index}`} />;
        if (item.items)
          return (
            <Submenu
              key={item.label}
              entry={item}
              close={close}
              open={submenu?.label === item.label ? submenu : null}
              onPoint={point(item)}
              onEnter={() => clearTimeout(wait.current)}
              onOpen={() => setSubmenu({ label: item.label, byKey: true })}
              onLeave={() => setSubmenu(null)}
            >
              {row(item)}
            </Submenu>
          );
        const toggles = item.checked !== undefined;
        return (
          <button
            type="button"
            key={item.label}
            role={toggles ? "menuitemcheckbox" : "menuitem"}
            aria-checked={toggles ? item.checked : undefined}
            className={item.danger ? "danger" : ""}
            disabled={item.disabled}
            tabIndex={-1}
            onPointerEnter={point(item)}
            onClick={() => {
              flushSync(close);
              item.action?.();
            }}
          >
            {row(item)}
          </button>
        );
      })}
    </div>
  );
}

interface SubmenuProps {
  readonly entry: MenuEntry;
  readonly close: () => void;
  readonly open: { readonly byKey: boolean } | null;
  readonly onPoint: (event: PointerEvent<HTMLElement>) => void;
  readonly onEnter: () => void;
  readonly onOpen: () => void;
  readonly onLeave: () => void;
  readonly children: React.ReactNode;
}

function Submenu({ entry, close, open, onPoint, onEnter, onOpen, onLeave, children }: SubmenuProps) {
  const button = useRef<HTMLButtonElement>(null);
  const back = (event: KeyboardEvent) => {
    if (event.key !== "ArrowLeft") return;
    event.preventDefault();
    event.stopPropagation();
    button.current?.focus();
    onLeave();
  };
  return (
    <div className="vm3-submenu">
      <button
        type="button"
        ref={button}
        role="menuitem"
        aria-haspopup="menu"
        aria-expanded={open !== null}
        disabled={entry.disabled}
        tabIndex={-1}
        onPointerEnter={onPoint}
        onClick={onOpen}
      >
        {children}
        <Icon name="chevron" size={12} />
      </button>
      {open && (
        <Floating
          anchor={button}
          side="beside"
          gap={0}
          className="vm3-submenu-body"
          onClose={onLeave}
          onPointerEnter={onEnter}
          onKeyDown={back}
        >
          <MenuList items={entry.items!} close={close} focusFirst={open.byKey} />
        </Floating>
      )}
    </div>
  );
}

interface MenuAtProps {
  readonly anchor: Anchor;
  readonly items: readonly MenuItem[];
  readonly close: () => void;
  readonly align?: "start" | "end";
}

/** A menu at the pointer (`{x, y}`) or under an element, shown as long as its owner renders it. */
export function MenuAt({ anchor, items, close, align }: MenuAtProps) {
  return (
    <Floating anchor={anchor} align={align} onClose={close} onContextMenu={(event) => event.preventDefault()}>
      <MenuList items={items} close={close} focusFirst />
    </Floating>
  );
}

const entriesOf = (list: HTMLElement): HTMLElement[] => [
  ...list.querySelectorAll<HTMLElement>(
    ":scope > button:not(:disabled), :scope > .vm3-submenu > button:not(:disabled)",
  ),
];

function nextEntry(key: string, entries: readonly HTMLElement[], at: number): HTMLElement | undefined {
  const count = entries.length;
  if (key === "ArrowDown") return entries[(at + 1) % count];
  if (key === "ArrowUp") return entries[(Math.max(at, 0) - 1 + count) % count];
  if (key === "Home") return entries[0];
  if (key === "End") return entries[count - 1];
  if (key.length !== 1 || key === " ") return undefined;
  const round = [...entries.slice(at + 1), ...entries.slice(0, at + 1)];
  const letter = key.toLowerCase();
  return round.find((entry) => entry.querySelector("span")?.textContent?.toLowerCase().startsWith(letter));
}
