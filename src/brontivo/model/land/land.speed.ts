/*
 * Times three jobs on mountain land against a limit each: making and painting it, one dab of a
 * brush, and finding where a ray meets it.
 */
import { type Figure, medianTime } from "../../../../tests/bench/figure.ts";
import { defaultTerrain } from "../records/index.ts";
import { generateTerrain, withSculpting } from "./generate.ts";
import { meetGround } from "./meeting.ts";
import { paintTerrainTexture } from "./paint.ts";
import { beginStroke } from "./sculpt.ts";

const terrain = defaultTerrain("mountains");
/**
 * Made once on loading, so the dab and ray figures don't include the making.
 */
const field = generateTerrain(terrain);

export default [
  {
    // Workers share heights and colours, so the hand waits for about half of it.
    name: "Brontivo: make and paint mountains with one worker",
    limit: 160,
    measure: () => medianTime(() => paintTerrainTexture(generateTerrain(terrain), terrain, 256)),
  },
  {
    // 30 a second, with time left for the picture
    name: "Brontivo: a dab of the widest brush on a landscape",
    limit: 16,
    measure() {
      // The stroke is begun outside the timed function; only the dabs count, and they all go into
      // this one stroke.
      const { dab } = beginStroke(withSculpting(field, terrain), terrain);
      const wide = { brush: "smooth", x: 0, z: 0, radius: 40, strength: 0.5, level: 0, seed: 7 } as const;
      return medianTime(() => dab(wide), 30);
    },
  },
  {
    name: "Brontivo: find the ground under the pointer",
    limit: 0.1,
    measure: () =>
      medianTime(() => meetGround(field, { x: -90, y: 50, z: -90 }, { x: 0.6, y: -0.3, z: 0.7 }), 200),
  },
] satisfies readonly Figure[];
