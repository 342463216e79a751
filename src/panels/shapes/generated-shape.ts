import { createLayer } from "../../design/layer-factory.ts";
import type { Artboard, Layer } from "../../design/records/index.ts";
import type { LibraryShape } from "../../design/shape-library/shape-library.ts";
import { makeLibraryShape } from "../../design/shape-library/shape-library.ts";

const palette = ["#c8b2ff", "#ff9ec7", "#8ef0d2", "#ffd98a", "#2a222d"];

/** A live shape in the middle of the artboard. Each one takes the next colour; a line takes the stroke's. */
export function generatedShape(
  shape: LibraryShape,
  board: Pick<Artboard, "width" | "height" | "layers">,
  line: { readonly stroke: string; readonly strokeWidth: number },
): Layer {
  const side = Math.min(board.width, board.height) * 0.32;
  const w = (side / board.width) * 100;
  const h = (side / board.height) * 100;
  const others = board.layers.filter((layer) => layer.gen).length;
  return createLayer("vector", {
    name: shape.name,
    x: 50 - w / 2,
    y: 50 - h / 2,
    w,
    h,
    path: makeLibraryShape(shape),
    lineCap: "round",
    lineJoin: "round",
    gen: { kind: shape.id, params: {} },
    ...(shape.open
      ? {
          fill: "none",
          stroke: line.stroke === "none" ? "#2a222d" : line.stroke,
          strokeWidth: Math.max(4, line.strokeWidth),
        }
      : { fill: palette[others % palette.length], stroke: "none", strokeWidth: 0 }),
  });
}
