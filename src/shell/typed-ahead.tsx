import { useLayoutEffect, useRef } from "react";
import { addLayer } from "../kit/index.ts";

/**
 * Stands for a dialog that is being fetched: what is typed meanwhile is the dialog's, not the page's behind it, and
 * keys of the menu find it open already.
 */
export function TypedAhead() {
  const place = useRef<HTMLSpanElement>(null);
  useLayoutEffect(() => {
    const held: string[] = [];
    const hold = (event: KeyboardEvent) => {
      if (event.ctrlKey || event.metaKey || event.altKey) return;
      event.preventDefault();
      event.stopImmediatePropagation();
      held.push(event.key);
    };
    addEventListener("keydown", hold, true);
    const leave = addLayer({ element: place.current!, modal: true, close: () => held.push("Escape") });
    return () => {
      leave();
      // By then the dialog has the focus. What is typed until then stands behind what was held.
      setTimeout(() => {
        removeEventListener("keydown", hold, true);
        held.forEach(type);
      });
    };
  }, []);
  return <span ref={place} />;
}

function type(key: string): void {
  if (key.length === 1) document.execCommand("insertText", false, key);
  else
    document.activeElement?.dispatchEvent(
      new KeyboardEvent("keydown", { key, bubbles: true, cancelable: true }),
    );
}
