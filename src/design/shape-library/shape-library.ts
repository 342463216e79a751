import type { GeneratedShape, VectorPath } from "../records/index.ts";
import { basicShapes } from "./basics.ts";
import { natureShapes } from "./nature.ts";
import type { LibraryShape, ShapeValues } from "./shape.ts";
import { starShapes } from "./stars.ts";
import { symbolShapes } from "./symbols.ts";

export type { LibraryShape, ShapeGroup, ShapeParam, ShapeValues } from "./shape.ts";

/** In the order in which the panel shows them. */
export const shapeLibrary: readonly LibraryShape[] = [
  ...basicShapes,
  ...starShapes,
  ...natureShapes,
  ...symbolShapes,
];

export const shapeLibraryGroups = [...new Set(shapeLibrary.map((shape) => shape.group))];

export const findLibraryShape = (id: string): LibraryShape | null =>
  shapeLibrary.find((shape) => shape.id === id) ?? null;

export const shapeDefaultParams = (shape: LibraryShape): ShapeValues =>
  Object.fromEntries(shape.params.map(({ key, value }) => [key, value]));

/** In the 0 to 100 space of a layer's box; values that are missing or no numbers are the defaults. */
export function makeLibraryShape(shape: LibraryShape, values: GeneratedShape["params"] = {}): VectorPath {
  const isNumber = (entry: [string, unknown]): entry is [string, number] => Number.isFinite(entry[1]);
  const numbers = Object.entries(values).filter(isNumber);
  return shape.make({ ...shapeDefaultParams(shape), ...Object.fromEntries(numbers) });
}
