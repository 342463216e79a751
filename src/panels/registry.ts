import type { ComponentType } from "react";
import type { EditorState } from "../canvas/editor/editor.ts";
import { AdjustmentsPanel } from "./adjustments/adjustments-panel.tsx";
import { ArtboardsPanel } from "./artboards/artboards-panel.tsx";
import { HistoryPanel } from "./history/history-panel.tsx";
import { Inspector } from "./inspector/inspector.tsx";
import { DockedLayers } from "./layers/layers-panel.tsx";
import { PhotoPanel } from "./photo/photo-panel.tsx";

export interface PanelEntry {
  readonly id: string;
  readonly label: string;
  readonly Panel: ComponentType;
  /** Absent: always there */
  shows?(state: EditorState): boolean;
}

interface ColumnPanelEntry extends PanelEntry {
  readonly hidden?: boolean;
  /** Colours and layers fold to give it room. */
  readonly tall?: boolean;
}

/** In the column at the right, in the order of the tabs. `hidden` ones have no tab and open by a command. */
export const columnPanels: readonly ColumnPanelEntry[] = [
  { id: "photo", label: "Photo", Panel: PhotoPanel, tall: true, shows: ({ persona }) => persona === "photo" },
  { id: "design", label: "Properties", Panel: Inspector },
  { id: "adjustments", label: "Adjustments", Panel: AdjustmentsPanel },
  { id: "history", label: "History", Panel: HistoryPanel },
  { id: "boards", label: "Artboards", Panel: ArtboardsPanel, hidden: true },
];

/** Under them, in the dock that folds. */
export const dockPanels: readonly PanelEntry[] = [
  { id: "layers", label: "Layers", Panel: DockedLayers },
  { id: "boards", label: "Artboards", Panel: ArtboardsPanel },
];
