import type { ComponentType } from "react";
import type { EditorState } from "../editor/editor.ts";

/** The line above the board that belongs to a tool or to what is being done. */
export interface ScopeBar {
  readonly id: string;
  shows(state: EditorState): boolean;
  readonly Bar: ComponentType;
}

/** Options of the tools, in the order in which they stand when several show. Each lies beside its tool. */
export const toolBars: readonly ScopeBar[] = [];
