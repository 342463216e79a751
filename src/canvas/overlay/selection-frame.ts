import { layerRectPx, rectCorners, rotatePoint } from "../../design/geometry.ts";
import { layersBounds } from "../../design/operations/transform.ts";
import type { Artboard, Layer, LayerRect, Point } from "../../design/records/index.ts";
import type { Board } from "../board/types.ts";

export interface SelectionFrame {
  /** Four corners in board pixels */
  readonly points: readonly Point[];
  readonly rect: LayerRect;
}

/** A single layer's own box, else the bounds of all that is selected. */
export function selectionFrame(board: Board): SelectionFrame | null {
  const layers = board.selected();
  if (!layers.length || board.editor.state.get().editing) return null;
  const artboard = board.activeBoard();
  const rect = layers.length === 1 ? layerBox(artboard, layers[0]) : boundsOf(artboard, layers);
  return rect && { points: rectCorners(rect), rect };
}

/** Groups have no turn of their own: theirs are the bounds of their leaves. */
export function layerBox(artboard: Artboard, layer: Layer): LayerRect | null {
  return layer.kind === "group" ? boundsOf(artboard, [layer]) : layerRectPx(artboard, layer);
}

function boundsOf(artboard: Artboard, layers: readonly Layer[]): LayerRect | null {
  const bounds = layersBounds(
    artboard,
    layers.map((layer) => layer.id),
  );
  return bounds && { ...bounds, rotation: 0, cx: bounds.x + bounds.w / 2, cy: bounds.y + bounds.h / 2 };
}

export function handlePosition(handle: string, { x, y, w, h, rotation, cx, cy }: LayerRect): Point {
  const along = handle.includes("w") ? 0 : handle.includes("e") ? 1 : 0.5;
  const down = handle.includes("n") ? 0 : handle.includes("s") ? 1 : 0.5;
  return rotatePoint({ x: x + w * along, y: y + h * down }, { x: cx, y: cy }, rotation);
}

const all = ["nw", "n", "ne", "e", "se", "s", "sw", "w"];

/** Board pixels: what is no thicker is a line, however it was drawn. */
const thinnest = 1.01;

/** A text's height follows its words and a line has only ends. */
export function handlesFor(layer: Layer | null, { w, h }: Pick<LayerRect, "w" | "h">): readonly string[] {
  if (Math.min(w, h) <= thinnest && w !== h) return w > h ? ["e", "w"] : ["n", "s"];
  if (layer?.kind === "text" && !layer.textPath) return ["nw", "ne", "se", "sw", "e", "w"];
  if (layer?.kind === "shape" && layer.shape === "line") return ["e", "w"];
  return all;
}
