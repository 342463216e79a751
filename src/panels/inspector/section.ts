import type { ComponentType } from "react";
import type { EditorState } from "../../canvas/editor/editor.ts";
import { activeBoard, selectedLayers } from "../../canvas/editor/selectors.ts";
import type { ToolID } from "../../canvas/editor/tool-list.ts";
import type { Artboard, Design, Layer } from "../../design/records/index.ts";

/** One part of the properties. It says itself when it applies; a line in `sections.ts` gives it its place. */
export interface InspectorSection {
  /** Under which its open state is kept */
  readonly id: string;
  readonly title: string | ((seen: Inspected) => string);
  shows(seen: Inspected): boolean;
  /** Until the user folds it the first time; absent: open */
  opens?(seen: Inspected): boolean;
  readonly Body: ComponentType;
  /** At the right of its head */
  readonly Actions?: ComponentType;
}

/** What sections decide by. */
export interface Inspected {
  readonly doc: Design;
  readonly tool: ToolID;
  readonly board: Artboard;
  /** In the order of selection */
  readonly layers: readonly Layer[];
  readonly lead: Layer | undefined;
  /** The only one */
  readonly single: Layer | undefined;
  /** Art whose licence asks for use as it is */
  readonly asIs: boolean;
}

export function inspected(state: EditorState): Inspected {
  const layers = selectedLayers(state);
  const [lead] = layers;
  return {
    doc: state.doc,
    tool: state.tool,
    board: activeBoard(state),
    layers,
    lead,
    single: layers.length === 1 ? lead : undefined,
    asIs: lead?.licenceLocked === true,
  };
}

export const allAre = ({ layers }: Inspected, fits: (layer: Layer) => boolean): boolean =>
  layers.length > 0 && layers.every(fits);

export const isText = ({ kind }: Layer) => kind === "text";
export const isShape = ({ kind }: Layer) => kind === "shape";
export const isPath = ({ kind }: Layer) => kind === "vector";
export const isBrushStroke = ({ kind }: Layer) => kind === "brush";
export const isPicture = ({ kind }: Layer) => kind === "image";
export const isAdjustment = ({ kind }: Layer) => kind === "adjust";
