import type { InspectorSection } from "./section.ts";
import { pathfinderSection } from "./sections/pathfinder.tsx";
import { shapeSection } from "./sections/shape.tsx";
import { transformSection } from "./sections/transform.tsx";
import { typeSection } from "./sections/type.tsx";

/** From top to bottom. */
export const sections: readonly InspectorSection[] = [
  transformSection,
  pathfinderSection,
  typeSection,
  shapeSection,
];
