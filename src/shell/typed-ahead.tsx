import { useLayoutEffect } from "react";

/** Stands for a dialog that is being fetched: what is typed meanwhile is the dialog's, not the page's behind it. */
export function TypedAhead() {
  useLayoutEffect(() => {
    const held: string[] = [];
    const hold = (event: KeyboardEvent) => {
      if (event.ctrlKey || event.metaKey || event.altKey) return;
      event.preventDefault();
      event.stopImmediatePropagation();
      held.push(event.key);
    };
    addEventListener("keydown", hold, true);
    return () => {
      removeEventListener("keydown", hold, true);
      // By then the dialog has the focus.
      setTimeout(() => held.forEach(type));
    };
  }, []);
  return null;
}

function type(key: string): void {
  if (key.length === 1) document.execCommand("insertText", false, key);
  else
    document.activeElement?.dispatchEvent(
      new KeyboardEvent("keydown", { key, bubbles: true, cancelable: true }),
    );
}
