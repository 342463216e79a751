/*
 * Lets a table with a mug on it and a chair with a sitter come down from one metre up. A small
 * viewport made here answers rays from a list of tops.
 */
import { expect, test } from "vitest";
import { vec3 } from "../../../model/mesh/vectors.ts";
import { defaultCharacter, newSceneObject, type SceneObject } from "../../../model/records/index.ts";
import type { SceneViewport } from "../../../stage/viewport.ts";
import { waysDown } from "./falling.ts";

const thing = (name: string, x: number, y: number, patch: Partial<SceneObject> = {}) => {
  const made = newSceneObject(name, `bv.starter.${name}`, "furniture", patch);
  return { ...made, transform: { ...made.transform, position: vec3(x, y, 0) } };
};

test("what stands on a table comes down with it, and who sits stays on the chair", () => {
  const [table, mug, chair] = [thing("table", 0, 1), thing("mug", 0, 1.75), thing("chair", 3, 1)];
  const sitter = thing("sitter", 3, 1, { character: { ...defaultCharacter(), pose: "sit" } });
  const tops = [
    { object: mug, x: 0, y: 1.9 },
    { object: table, x: 0, y: 1.75 },
    { object: chair, x: 3, y: 1.45 },
  ];
  // Written when the origin of a ray is set and read by hits, so the ray has to come first.
  const sight = { x: 0, y: 0 };
  const viewport = {
    ray: () => ({
      origin: { set: (x: number, y: number) => Object.assign(sight, { x, y }) },
      direction: { set() {} },
    }),
    hits: () =>
      tops
        .filter(({ x, y }) => x === sight.x && y < sight.y)
        .map(({ object, y }) => ({ object, point: vec3(sight.x, y) })),
  } as unknown as SceneViewport;
  // The mug is given before its table, but waysDown sorts by height: the table gets -1, then the
  // mug 1.75 - 1 - 1.75 = -1.
  const ways = waysDown(viewport, [mug, sitter, table, chair]);
  expect([table, mug, chair, sitter].map(({ id }) => ways.get(id))).toEqual([-1, -1, -1, -1]);
  // Without the chair among the things, there is no way to share.
  expect(waysDown(viewport, [sitter]).get(sitter.id)).toBe(0);
});
