import { useEffect, useLayoutEffect, useRef, useState } from "react";
import { placeNextTo } from "./floating.tsx";
import "./tooltips.css";

/** A tooltip waits for the pointer to rest; the next one, soon after, comes at once (ms). */
const patience = 500;
const warm = 300;

/** Set apart at the end of "Select (V)" and "Undo · Ctrl+Z", but not of "Erase (layer mask)" */
const held = String.raw`(?:(?:Ctrl|Alt|Shift)\+|[⌘⇧⌥⌃])`;
const name = String.raw`(?:\S|F\d+|Enter|Escape|Space|Tab|Backspace|Delete)`;
const keyed = new RegExp(String.raw`^(.*\S)\s*(?:\(\s*(${held}*${name})\s*\)|· (${held}+${name}))$`, "s");

interface Tip {
  readonly owner: HTMLElement;
  readonly text: string;
}

/** Names have their tip for when they are cut off. */
const canBeRead = (owner: HTMLElement, text: string): boolean =>
  owner.textContent.includes(text) &&
  [owner.parentElement!, owner, ...owner.children].every(
    ({ scrollWidth, clientWidth }) => scrollWidth <= clientWidth,
  );

/** What ends in dots, such as the name of a layer: all of it */
function cutWords(element: Element): string | null {
  const words = element.matches("select") ? element.querySelector("span")! : element;
  const isCut = words.scrollWidth > words.clientWidth && getComputedStyle(words).textOverflow === "ellipsis";
  return isCut ? words.textContent : null;
}

/** No wider than its longest line: wrapped words would leave an empty strip beside them. */
function fitWords(element: HTMLElement): void {
  element.style.width = "";
  const words = document.createRange();
  words.selectNodeContents(element);
  const { left, width } = words.getBoundingClientRect();
  const margin = left - element.getBoundingClientRect().left;
  element.style.width = `${Math.ceil((width + 2 * margin) / element.currentCSSZoom)}px`;
}

/** Below its owner; at the side of an upright bar, where it would cover the next button. */
function placeTip(element: HTMLElement, owner: HTMLElement): void {
  const bar = owner.closest("nav, [role=toolbar]")?.getBoundingClientRect();
  if (bar && bar.height > bar.width) {
    const { top, height } = owner.getBoundingClientRect();
    const middle = top + (height - element.getBoundingClientRect().height) / 2;
    placeNextTo(element, { x: bar.right, y: middle }, { side: "beside", gap: 6 });
  } else placeNextTo(element, { current: owner }, { gap: 6 });
}

/**
 * Shows the `title` of whatever is pointed at, in our own look, with its key set apart, or words that are cut off. Once in the page, inside
 * its root. The attribute is taken off only while the tip is up, so that the platform shows none of its own.
 */
export function Tooltips() {
  const [tip, setTip] = useState<Tip | null>(null);
  const body = useRef<HTMLDivElement>(null);

  useEffect(() => {
    let wait: ReturnType<typeof setTimeout> | undefined;
    let pointed: HTMLElement | null = null;
    let text = "";
    /** The title was all that named it. */
    let lentName = false;
    let hidden = 0;
    const leave = () => {
      clearTimeout(wait);
      if (pointed && !pointed.hasAttribute("title")) pointed.setAttribute("title", text);
      if (lentName) pointed?.removeAttribute("aria-label");
      lentName = false;
      pointed = null;
      setTip((old) => {
        if (old) hidden = performance.now();
        return null;
      });
    };
    const enter = (event: PointerEvent) => {
      const target = event.target as Element;
      if (pointed?.contains(target)) return;
      leave();
      const owner = target.closest<HTMLElement>("[title]");
      if (event.buttons) return;
      const rest = performance.now() - hidden < warm ? 0 : patience;
      if (!owner?.title) {
        wait = setTimeout(() => {
          const words = cutWords(target);
          if (words) setTip({ owner: target as HTMLElement, text: words });
        }, rest);
        return;
      }
      pointed = owner;
      text = owner.title;
      owner.removeAttribute("title");
      lentName = !owner.hasAttribute("aria-label") && !owner.textContent?.trim();
      if (lentName) owner.setAttribute("aria-label", text);
      const show = () => !canBeRead(owner, text) && setTip({ owner, text });
      wait = setTimeout(show, rest);
    };
    document.addEventListener("pointerover", enter);
    document.addEventListener("pointerdown", leave, true);
    document.addEventListener("keydown", leave, true);
    document.documentElement.addEventListener("pointerleave", leave);
    return () => {
      leave();
      document.removeEventListener("pointerover", enter);
      document.removeEventListener("pointerdown", leave, true);
      document.removeEventListener("keydown", leave, true);
      document.documentElement.removeEventListener("pointerleave", leave);
    };
  }, []);

  useLayoutEffect(() => {
    const element = body.current;
    if (!tip || !element) return;
    element.showPopover();
    fitWords(element);
    placeTip(element, tip.owner);
  }, [tip]);

  if (!tip) return null;
  const [, words, key, chord] = tip.text.match(keyed) ?? [];
  return (
    <div className="vm3-tooltip" popover="manual" ref={body} aria-hidden="true">
      {words ?? tip.text}
      {words && <kbd>{key ?? chord}</kbd>}
    </div>
  );
}
