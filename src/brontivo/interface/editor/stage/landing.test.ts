import { expect, test } from "vitest";
import { vec3 } from "../../../model/mesh/vectors.ts";
import {
  defaultCharacter,
  defaultPet,
  defaultWater,
  newSceneObject,
  type SceneObject,
} from "../../../model/records/index.ts";
import type { SceneViewport } from "../../../stage/viewport.ts";
import { isNobodysGround, landingAt } from "./landing.ts";

test.each([
  ["bv.starter.bush", 0],
  ["bv.starter.oak", 0],
  ["bv.starter.stump", 1],
])("who is let go over %s stands at a height of %d", (assetID, height) => {
  const hit = (asset: string, y: number) => ({
    object: newSceneObject(asset, asset, "terrain"),
    point: vec3(0, y, 0),
    normal: vec3(0, 1, 0),
  });
  const viewport = { ray: () => ({}), hits: () => [hit(assetID, 1), hit("bv.land", 0)] };
  expect(landingAt(viewport as unknown as SceneViewport, 0, 0)?.y).toBe(height);
});

test("walls and ponds that are dragged go under the furniture, not onto it", () => {
  const [wall, chair] = [newSceneObject("Wall", "", "structure"), newSceneObject("Chair", "", "furniture")];
  const pond = newSceneObject("Pond", "", "terrain", { water: defaultWater("pond") });
  const isGround = (mover: SceneObject, object: SceneObject) => !isNobodysGround(mover, object);
  expect([isGround(wall, chair), isGround(pond, chair), isGround(pond, wall)]).toEqual([false, false, true]);
  expect([isGround(chair, wall), isGround(chair, chair)]).toEqual([true, true]);
});

test("people stand on horses, not on one another, and birds on both", () => {
  const [hero, noble] = ["Hero", "Noble"].map((name) =>
    newSceneObject(name, "bv.character", "character", { character: defaultCharacter(name) }),
  );
  const [horse, owl] = (["horse", "owl"] as const).map((species) =>
    newSceneObject(species, "", "pet", { pet: defaultPet(species, species) }),
  );
  const isGround = (mover = hero, object = noble) => !isNobodysGround(mover, object!);
  expect([isGround(hero, noble), isGround(hero, horse), isGround(owl, noble)]).toEqual([false, true, true]);
});
