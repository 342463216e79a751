import { defaultShape, type ShapeKind } from "../../../model/records/contents.ts";
import { strip } from "../sample-strip.ts";
import { shapeRasterizer } from "./shape.ts";

const kinds: readonly ShapeKind[] = [
  "rect",
  "ellipse",
  "line",
  "arrow",
  "star",
  "polygon",
  "ring",
  "burst",
  "scribble",
  "underline",
];

/** Each as it draws itself on and off, solid and dashed */
export default kinds.map((shape) => {
  const usual = defaultShape(shape);
  const content = { ...usual, w: 900, h: 600, drawIn: 20, drawOut: 20, stroke: usual.stroke || "#ffd98a" };
  const rows = [
    { behind: "night", content },
    { behind: "#ffffff", content: { ...content, dash: 40, cap: "butt" } as const },
  ];
  return strip(shape, shapeRasterizer, rows, [3, 8, 12, 18, 77, 84], { width: 256, height: 144, scale: 0.2 });
});
