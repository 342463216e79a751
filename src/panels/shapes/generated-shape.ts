import { type ToolOptionSet, toolOptionDefaults } from "../../canvas/editor/tool-options.ts";
import { createLayer } from "../../design/layer-factory.ts";
import type { Artboard, Layer } from "../../design/records/index.ts";
import type { LibraryShape } from "../../design/shape-library/shape-library.ts";
import { makeLibraryShape } from "../../design/shape-library/shape-library.ts";

const palette = ["#c8b2ff", "#ff9ec7", "#8ef0d2", "#ffd98a", "#2a222d"];

/**
 * A live shape in the middle of the artboard, in the colour that was chosen. While none was, each one takes the next
 * of the palette. A line takes the stroke's.
 */
export function generatedShape(
  shape: LibraryShape,
  board: Pick<Artboard, "width" | "height" | "layers">,
  { fill, stroke, strokeWidth }: Pick<ToolOptionSet, "fill" | "stroke" | "strokeWidth">,
): Layer {
  const side = Math.min(board.width, board.height) * 0.32;
  const w = (side / board.width) * 100;
  const h = (side / board.height) * 100;
  const chosen = fill !== "none" && fill !== toolOptionDefaults.fill;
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
          stroke: stroke === "none" ? "#2a222d" : stroke,
          strokeWidth: Math.max(4, strokeWidth),
        }
      : { fill: chosen ? fill : palette[others % palette.length], stroke: "none", strokeWidth: 0 }),
  });
}
