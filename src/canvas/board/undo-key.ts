import { latinKey } from "../../base/latin-key.ts";

/** Undo as the board itself understands it: what is being drawn isn't in the history yet. */
export const isUndoKey = (event: KeyboardEvent): boolean =>
  (event.ctrlKey || event.metaKey) && !event.shiftKey && latinKey(event) === "z";
