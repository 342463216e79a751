import type { Layer } from "../../../design/records/index.ts";
import type { EditorState } from "../../editor/editor.ts";
import { selectedLayers } from "../../editor/selectors.ts";

/** Has an area of its own: lines and open paths have none. */
const isCombinable = (layer: Layer): boolean =>
  (layer.kind === "shape" && layer.shape !== "line") ||
  (layer.kind === "vector" && Boolean(layer.path?.contours.some((contour) => contour.closed)));

export const combinableLayers = (state: Pick<EditorState, "doc" | "sel">): readonly Layer[] =>
  selectedLayers(state).filter(isCombinable);
