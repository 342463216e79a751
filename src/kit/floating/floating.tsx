import { type HTMLAttributes, type RefObject, useLayoutEffect, useRef } from "react";
import { useLatest } from "../feel/gesture.ts";
import { type Box, type Placement, placeFloating } from "./place.ts";
import { addLayer } from "./stack.ts";
import "./floating.css";

export type Anchor = RefObject<Element | null> | { readonly x: number; readonly y: number };

interface FloatingProps extends HTMLAttributes<HTMLDivElement>, Placement {
  /** An element, or a point of the window */
  readonly anchor: Anchor;
  readonly onClose: () => void;
  readonly busy?: () => boolean;
}

/**
 * A box over everything else, next to its anchor, never outside the window. Closes by Escape and by a press
 * elsewhere, and gives the focus back. It stays where it stands in the page's tree, so style and events are its
 * owner's.
 */
export function Floating(props: FloatingProps) {
  const { anchor, onClose, busy, side, align, gap, className = "", ...rest } = props;
  const body = useRef<HTMLDivElement>(null);
  const latest = useLatest({ anchor, onClose, busy });

  useLayoutEffect(() => {
    const element = body.current!;
    const before = document.activeElement;
    const opener = latest.current.anchor;
    element.showPopover();
    const leave = addLayer({
      element,
      anchor: "current" in opener ? opener.current : null,
      busy: () => latest.current.busy?.() ?? false,
      close: () => latest.current.onClose(),
    });
    return () => {
      leave();
      returnFocus(element, before);
      element.hidePopover();
    };
  }, [latest]);

  useLayoutEffect(() => {
    const element = body.current!;
    const place = () => placeNextTo(element, anchor, { side, align, gap } as Placement);
    const follow = (event: Event) => {
      if ("current" in anchor && (event.target as Node).contains(anchor.current)) place();
    };
    place();
    const watch = new ResizeObserver(place);
    watch.observe(element);
    window.addEventListener("resize", place);
    window.addEventListener("scroll", follow, { capture: true, passive: true });
    return () => {
      watch.disconnect();
      window.removeEventListener("resize", place);
      window.removeEventListener("scroll", follow, true);
    };
  }, [anchor, side, align, gap]);

  return <div ref={body} popover="manual" className={`vm3-floating ${className}`} {...rest} />;
}

/** Moves an element that is shown next to its anchor, never outside the window. */
export function placeNextTo(element: HTMLElement, anchor: Anchor, placement: Placement): void {
  const size = freely(element, () => ({ width: element.offsetWidth, height: element.offsetHeight }));
  // The interface size zooms the page: the window's pixels are larger than those of lengths in it.
  const zoom = element.currentCSSZoom;
  const room = { width: window.innerWidth / zoom, height: window.innerHeight / zoom };
  const at = placeFloating(anchorBox(anchor, zoom), size, room, placement);
  element.style.left = `${at.left}px`;
  element.style.top = `${at.top}px`;
  element.style.maxHeight = `${at.maxHeight}px`;
}

/** Measures the element without its height limit; what was scrolled in it stays where it was. */
function freely<Result>(element: HTMLElement, measure: () => Result): Result {
  const limit = Number.parseFloat(element.style.maxHeight);
  if (!(element.offsetHeight >= limit)) return measure();
  const scrolled = [element, ...element.querySelectorAll("*")]
    .filter((part) => part.scrollTop > 0)
    .map((part) => [part, part.scrollTop] as const);
  element.style.maxHeight = "";
  const result = measure();
  element.style.maxHeight = `${limit}px`;
  for (const [part, top] of scrolled) part.scrollTop = top;
  return result;
}

function anchorBox(anchor: Anchor, zoom: number): Box {
  const { left, right, top, bottom } =
    "current" in anchor
      ? (anchor.current?.getBoundingClientRect() ?? new DOMRect())
      : new DOMRect(anchor.x, anchor.y);
  return { left: left / zoom, right: right / zoom, top: top / zoom, bottom: bottom / zoom };
}

/** Only what still has the focus gives it back: an action may have moved it on already. */
export function returnFocus(from: HTMLElement, to: Element | null): void {
  const active = document.activeElement;
  const free = !active || active === document.body || from.contains(active);
  if (free && to instanceof HTMLElement && to.isConnected) to.focus({ preventScroll: true });
}
