import { useEffect } from "react";

/** Takes what stands half typed in a field: before the work is saved, left or changed by a key. */
export function finishTyping(): void {
  const field = document.activeElement;
  if (field instanceof HTMLElement && field.matches("[data-editing]")) field.blur();
}

/**
 * What was typed in there belongs to what it was typed for, also when the next press chooses something else or begins
 * a gesture: the browser itself would take it only after that.
 */
export function useFinishBeforePress(element: { readonly current: HTMLElement | null }): void {
  useEffect(() => {
    const finish = (event: Event) => {
      const field = document.activeElement;
      if (!(field instanceof HTMLElement) || field.contains(event.target as Node)) return;
      if (element.current!.contains(field)) field.blur();
    };
    window.addEventListener("pointerdown", finish, true);
    return () => window.removeEventListener("pointerdown", finish, true);
  }, [element]);
}
