import { useEffect } from "react";
import { createStore, type ReadableStore } from "../base/store.ts";

export type TextEdit = "cut" | "copy" | "paste" | "delete";

/**
 * A view with steps of its own that lies in front of what the menus belong to: Undo, Redo and Select all reach it
 * in their place.
 */
export interface EditTarget {
  /** It stands in a dialog: while one is open, nothing beneath it can be reached. */
  readonly inDialog?: boolean;
  /** Of the words that are selected in it */
  edit?(what: TextEdit): unknown;
  undo(): unknown;
  redo(): unknown;
  selectAll?(): unknown;
}

const targets = createStore<readonly EditTarget[]>([]);

/** The newest is last. */
export const editTargets: ReadableStore<readonly EditTarget[]> = targets;

export const editTarget = (dialogOpen: boolean): EditTarget | undefined =>
  targets.get().findLast(({ inDialog = false }) => inDialog === dialogOpen);

/** Whether a text in front has taken it. */
export function editInText(what: TextEdit): boolean {
  const target = editTarget(false);
  void target?.edit?.(what);
  return target?.edit !== undefined;
}

export function takeEditing(target: EditTarget): () => void {
  targets.set((all) => [...all, target]);
  return () => targets.set((all) => all.filter((other) => other !== target));
}

/** Takes them for as long as the component shows; null while it is hidden. Give the same record each time. */
export const useEditTarget = (target: EditTarget | null): void =>
  useEffect(() => (target ? takeEditing(target) : undefined), [target]);
