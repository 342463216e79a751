/** Undo as the board itself understands it: what is being drawn isn't in the history yet. */
export const isUndoKey = ({ ctrlKey, metaKey, shiftKey, key }: KeyboardEvent): boolean =>
  (ctrlKey || metaKey) && !shiftKey && key.toLowerCase() === "z";
