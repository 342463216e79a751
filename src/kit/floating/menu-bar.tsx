/*
 * Draws a row of buttons of which at most one has its menu open. That choice is held once, in the
 * bar, and each button only reports clicks and pointing to it. An open menu is rendered inside the
 * bar, so arrow keys that its list doesn't use bubble up and move to the neighbouring menu.
 */
import { type KeyboardEvent, useRef, useState } from "react";
import { Floating } from "./floating.tsx";
import { type MenuItem, MenuList } from "./menu.tsx";
import "./menu-bar.css";

export interface Menu {
  /**
   * Also the menu's identity, as key and in the open state, so it must be unique in the bar.
   */
  readonly label: string;
  readonly items: readonly MenuItem[];
}

/** The editor's menus. Once one is open, pointing at another opens that one. */
export function MenuBar({ menus }: { readonly menus: readonly Menu[] }) {
  const [open, setOpen] = useState<{ label: string; byKey: boolean } | null>(null);
  const bar = useRef<HTMLElement>(null);
  const close = () => setOpen(null);

  const press = (event: KeyboardEvent) => {
    const way = { ArrowRight: 1, ArrowLeft: -1 }[event.key];
    // Direct children only: entries of an open menu are buttons too and would shift the indices
    // against `menus`.
    const buttons = [...bar.current!.querySelectorAll<HTMLElement>(":scope > .vm3-menu > button")];
    // With a menu open the focus may be on one of its entries, so the open label tells the
    // position.
    const at = open
      ? menus.findIndex((menu) => menu.label === open.label)
      : buttons.indexOf(document.activeElement as HTMLElement);
    if (at < 0) return;
    if (way) {
      // Wraps at both ends: with two menus, left from 0 gives (0 - 1 + 2) % 2 = 1.
      const next = (at + way + menus.length) % menus.length;
      // Before the new menu opens, since that one remembers the focused element and returns the
      // focus there.
      buttons[next].focus();
      if (open) setOpen({ label: menus[next].label, byKey: true });
    } else if (event.key === "ArrowDown" && !open) setOpen({ label: menus[at].label, byKey: true });
    else return;
    event.preventDefault();
  };

  return (
    <nav className="vm3-menubar" aria-label="Vemble menus" ref={bar} onKeyDown={press}>
      {menus.map((menu) => (
        <BarMenu
          key={menu.label}
          menu={menu}
          open={open?.label === menu.label ? open : null}
          onToggle={(byKey) => setOpen(open?.label === menu.label ? null : { label: menu.label, byKey })}
          onPoint={() => open && open.label !== menu.label && setOpen({ label: menu.label, byKey: false })}
          close={close}
        />
      ))}
    </nav>
  );
}

interface BarMenuProps {
  readonly menu: Menu;
  readonly open: { readonly byKey: boolean } | null;
  readonly onToggle: (byKey: boolean) => void;
  readonly onPoint: () => void;
  readonly close: () => void;
}

function BarMenu({ menu, open, onToggle, onPoint, close }: BarMenuProps) {
  const button = useRef<HTMLButtonElement>(null);
  return (
    <div className={`vm3-menu ${open ? "open" : ""}`}>
      <button
        type="button"
        ref={button}
        aria-haspopup="menu"
        aria-expanded={open !== null}
        onClick={(event) => onToggle(event.detail === 0)}
        onPointerEnter={onPoint}
      >
        {menu.label}
      </button>
      {open && (
        <Floating anchor={button} onClose={close}>
          <MenuList items={menu.items} close={close} focusFirst={open.byKey} />
        </Floating>
      )}
    </div>
  );
}
