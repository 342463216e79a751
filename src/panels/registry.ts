import type { ComponentType } from "react";
import type { EditorState } from "../canvas/editor/editor.ts";
import type { IconName } from "../kit/index.ts";

export interface PanelEntry {
  readonly id: string;
  readonly label: string;
  readonly Panel: ComponentType;
  /** Absent: always there */
  shows?(state: EditorState): boolean;
}

/** In the column at the right, in the order of the tabs. `hidden` ones have no tab and open by a command. */
export const columnPanels: readonly (PanelEntry & { readonly hidden?: boolean })[] = [];

/** Under them, in the dock that folds. */
export const dockPanels: readonly PanelEntry[] = [];

/** Opened by the buttons at the far left. */
export const sidePanels: readonly (PanelEntry & { readonly icon: IconName })[] = [];
