import type { Design } from "./records/index.ts";

/** Thickness of the rulers in screen pixels; a guide let go inside its own ruler is taken away. */
export const rulerSize = 20;

/** Null takes the guide away; an index outside the list adds one. */
export function setRulerGuide(design: Design, axis: "x" | "y", index: number, value: number | null): Design {
  const guides = design.rulerGuides ?? { x: [], y: [] };
  const list = [...guides[axis]];
  const exists = index >= 0 && index < list.length;
  if (value === null) {
    if (exists) list.splice(index, 1);
  } else if (exists) list[index] = value;
  else list.push(value);
  return { ...design, rulerGuides: { ...guides, [axis]: list } };
}
