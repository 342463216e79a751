import type { KeyboardEvent } from "react";

/** Escape ends writing, in a single line Enter as well: the next Space is to play, not to go into the text. */
export function leaveByKey(event: KeyboardEvent<HTMLInputElement | HTMLTextAreaElement>): void {
  const field = event.currentTarget;
  const ends = event.key === "Escape" || (event.key === "Enter" && field instanceof HTMLInputElement);
  if (ends) field.blur();
}
