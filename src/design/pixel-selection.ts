import { pointsBounds, unionBounds } from "./geometry.ts";
import type { Artboard, PixelSelection, Point, Rect, SelectedArea, SelectionShape } from "./records/index.ts";

type Size = Pick<Artboard, "width" | "height">;

/** Null when nothing is selected: a cut from nothing. A selection belongs to one artboard. */
export function addPixelSelectionShape(
  selection: PixelSelection | null,
  boardID: string,
  shape: SelectionShape,
  mode: "new" | "add" | "subtract",
): PixelSelection | null {
  if (mode === "new" || selection?.boardID !== boardID) {
    return shape.op === "subtract" ? null : { boardID, shapes: [{ ...shape, op: "add" }] };
  }
  // The shapes of an inverse selection say what isn't selected.
  const op = (mode === "subtract") !== !!selection.inverse ? "subtract" : "add";
  return { ...selection, shapes: [...selection.shapes, { ...shape, op }] };
}

export const movePixelSelection = (selection: PixelSelection, dx: number, dy: number): PixelSelection => ({
  ...selection,
  shapes: selection.shapes.map((shape) =>
    shape.kind === "poly"
      ? { ...shape, points: shape.points.map(({ x, y }) => ({ x: x + dx, y: y + dy })) }
      : { ...shape, x: shape.x + dx, y: shape.y + dy },
  ),
});

/** In artboard pixels; what was cut away doesn't count. */
export function pixelSelectionBounds(
  { shapes, inverse }: PixelSelection,
  { width, height }: Size,
): Rect | null {
  if (inverse) return { x: 0, y: 0, w: width, h: height };
  return unionBounds(shapes.filter(({ op }) => op === "add").map((shape) => pointsBounds(cornersOf(shape))));
}

/** The point in artboard pixels. The last shape that holds it decides. */
export function pixelSelectionContains({ shapes, inverse }: PixelSelection, point: Point): boolean {
  const last = shapes.findLast((shape) => holds(shape, point));
  return (last?.op === "add") !== !!inverse;
}

/** The same area where `place` takes artboard pixels to */
export const placedSelection = (
  { shapes, inverse }: SelectedArea,
  place: (point: Point) => Point,
): SelectedArea => ({
  shapes: shapes.map((shape) => ({ kind: "poly", op: shape.op, points: ringOf(shape).map(place) })),
  ...(inverse && { inverse }),
});

const rimSteps = 64;

/** SVG path data that runs around every shape; `place` takes artboard pixels to the drawing's. */
export function pixelSelectionOutline(
  { shapes, inverse }: PixelSelection,
  place: (point: Point) => Point,
  { width, height }: Size,
): string {
  const rings = shapes.map(ringOf);
  if (inverse) rings.push(cornersOf({ x: 0, y: 0, w: width, h: height }));
  const write = (point: Point) => {
    const { x, y } = place(point);
    return `${x.toFixed(1)} ${y.toFixed(1)}`;
  };
  return rings
    .filter((ring) => ring.length > 2)
    .map((ring) => `M${ring.map(write).join("L")}Z`)
    .join("");
}

const ringOf = (shape: SelectionShape): readonly Point[] =>
  shape.kind === "ellipse" ? rimOf(shape) : cornersOf(shape);

function cornersOf(shape: SelectionShape | Rect): readonly Point[] {
  if ("points" in shape) return shape.points;
  const { x, y, w, h } = shape;
  return [
    { x, y },
    { x: x + w, y },
    { x: x + w, y: y + h },
    { x, y: y + h },
  ];
}

function rimOf({ x, y, w, h }: Rect): Point[] {
  const radius = { x: Math.abs(w) / 2, y: Math.abs(h) / 2 };
  return Array.from({ length: rimSteps }, (_, step) => {
    const angle = (step * 2 * Math.PI) / rimSteps;
    return { x: x + w / 2 + radius.x * Math.cos(angle), y: y + h / 2 + radius.y * Math.sin(angle) };
  });
}

function holds(shape: SelectionShape, { x, y }: Point): boolean {
  if (shape.kind !== "ellipse") return windings(cornersOf(shape), x, y) !== 0;
  const across = (x - shape.x - shape.w / 2) / (shape.w / 2);
  const down = (y - shape.y - shape.h / 2) / (shape.h / 2);
  return across * across + down * down <= 1;
}

/** How often the ring runs around the point. */
function windings(ring: readonly Point[], x: number, y: number): number {
  let count = 0;
  let from = ring[ring.length - 1];
  for (const to of ring) {
    const side = (to.x - from!.x) * (y - from!.y) - (x - from!.x) * (to.y - from!.y);
    if (from!.y <= y && to.y > y && side > 0) count++;
    else if (from!.y > y && to.y <= y && side < 0) count--;
    from = to;
  }
  return count;
}
