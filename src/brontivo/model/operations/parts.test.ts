/*
 * Checks what else changes when one field of a part is set, and where changePart stores the
 * result. The first tests call withField and withCharacterLook on bare records; the last runs a
 * change through a scene with keys, where one edit is split between a key and the object.
 */
import { expect, test } from "vitest";
import { insertSceneKeyframe, sampleSceneKeyframe, sceneKeysOf } from "../animation/tracks.ts";
import { characterPresets } from "../catalogs/characters.ts";
import {
  defaultCharacter,
  defaultPet,
  defaultPlant,
  defaultStructure,
  defaultTerrain,
  defaultWalkway,
  defaultWater,
  newScene,
  newSceneObject,
  vec3,
} from "../records/index.ts";
import { withCharacterLook, withField } from "./part-fields.ts";
import { changePart, type PartName, partOf } from "./parts.ts";

const way = [vec3(0, 0, 0), vec3(4, 0, 1)];

// Each row gives the part's name, the record before, the field to set, its new value and the
// fields that must survive. The records hold unusual values, such as seed 42 or width 9, so that a
// kept field can be told from a new default.
test.each([
  ["pet", { ...defaultPet("Rex", "dog"), coatHex: "111111" }, "species", "horse", ["coatHex", "name"]],
  ["greenery", { ...defaultPlant("pine"), seed: 42, lean: 9 }, "kind", "willow", ["seed"]],
  ["structure", { ...defaultStructure("wall"), seed: 42, width: 9 }, "kind", "tower", []],
  [
    "terrain",
    {
      ...defaultTerrain("hills"),
      seed: 42,
      size: 200,
      offsetX: 3,
      sculpt: { resolution: 2, step: 1, data: "" },
    },
    "style",
    "alps",
    ["seed", "size", "sculpt"],
  ],
  [
    "water",
    { ...defaultWater("lake"), width: 9, length: 8, path: way, foam: 1 },
    "style",
    "river",
    ["width", "length", "path"],
  ],
  ["walkway", { ...defaultWalkway("dirt"), path: way, width: 9 }, "style", "planks", ["path"]],
] as const)("another kind of %s keeps only what is its own", (name, before, field, kind, kept) => {
  const after = withField(name as PartName, before as never, field, kind) as unknown as Record<
    string,
    unknown
  >;
  expect(after[field]).toBe(kind);
  const stored = before as unknown as Record<string, unknown>;
  for (const each of kept) expect(after[each]).toBe(stored[each]);
  const dropped = {
    greenery: "lean",
    structure: "width",
    terrain: "offsetX",
    water: "foam",
    walkway: "width",
  };
  // The pet row has no entry here, since its rule replaces only species and height, so the check
  // is skipped.
  const gone = dropped[name as keyof typeof dropped];
  if (gone) expect(after[gone]).not.toBe(stored[gone]);
});

// Only the pose "stand" turns into "holdObject"; "sit" is kept. The preset brings its own prop, so
// the staff replaces the sword while name and pose stay.
test("who stands takes a prop into the hand, who sits stays seated, and a look leaves name and pose", () => {
  const standing = defaultCharacter("Maren");
  expect(withField("character", standing, "heldAssetID", "bv.starter.sword").pose).toBe("holdObject");
  const seated = withField("character", { ...standing, pose: "sit" }, "heldAssetID", "bv.starter.sword");
  expect(seated).toMatchObject({ pose: "sit", heldAssetID: "bv.starter.sword" });
  const mage = withCharacterLook(seated, characterPresets[1]!);
  expect(mage).toMatchObject({ name: "Maren", pose: "sit", heldAssetID: "bv.starter.staff" });
});

test("a pose with keys is set in the key at the playhead, the coat in the person, and emptied fields are gone", () => {
  const object = newSceneObject("Maren", "bv.character", "character", {
    character: { ...defaultCharacter("Maren"), heldAssetID: "bv.starter.sword" },
  });
  const ref = { kind: "object", id: object.id } as const;
  const still = { ...newScene(), objects: [object] };
  // The key at time 0 is sampled from the object as it stands. From then on the person has keys,
  // so a new pose goes into a key.
  const scene = insertSceneKeyframe(still, sampleSceneKeyframe(still, 0, ref)!, "object", object.id);
  const posed = changePart(
    scene,
    "character",
    object.id,
    (person) => ({ ...person, pose: "kneel", outfitHex: "FFCC00", heldAssetID: undefined }),
    2,
  );
  // The change at time 2 adds a second key with "kneel". The stored person still says "stand", but
  // has the new outfit colour, which no key holds.
  expect(sceneKeysOf(posed, ref).map(({ time, pose }) => [time, pose])).toEqual([
    [0, "stand"],
    [2, "kneel"],
  ]);
  const stored = partOf(posed, "character", object.id)!;
  expect(stored).toMatchObject({ pose: "stand", outfitHex: "FFCC00" });
  expect("heldAssetID" in stored).toBe(false);
  // A fresh copy with equal fields is no change: changePart compares field by field, not the
  // records themselves.
  expect(changePart(posed, "character", object.id, (person) => ({ ...person }), 2)).toBe(posed);
});
