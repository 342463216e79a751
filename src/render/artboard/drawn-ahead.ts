import type { Rect } from "../../design/records/index.ts";
import type { RenderState } from "../state.ts";

/** Part of a layer as it will look after a change of its pixels that takes a while */
export interface DrawnAhead {
  readonly canvas: HTMLCanvasElement;
  /** Where it lies, in fractions of the layer's box */
  readonly part: Rect;
}

const drawings = new Map<string, DrawnAhead>();

/** Lays the drawing over the layer until the returned call: on the screen alone, since it is too coarse for files. */
export function showAhead(layerID: string, drawn: DrawnAhead): () => void {
  drawings.set(layerID, drawn);
  return () => {
    if (drawings.get(layerID) === drawn) drawings.delete(layerID);
  };
}

export const drawnAhead = (
  layerID: string,
  { asyncGrade }: Pick<RenderState, "asyncGrade">,
): DrawnAhead | undefined => (asyncGrade ? drawings.get(layerID) : undefined);
