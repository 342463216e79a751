/*
 * Checks that scenes survive the way to text and back, and that damaged or foreign files give
 * either a repaired scene or one of two fixed sentences. Most tests hand readScene a small object
 * through read and look at the repaired result; the round trips start from fullScene, which fills
 * as many kinds of record as it can. The last tests change that scene's text at random places, cut
 * it short, and compare the text written in parts with the text written at once.
 */
import fc from "fast-check";
import { expect, test } from "vitest";
import { decodeHeightField, encodeHeightField } from "./height-field-blob.ts";
import {
  defaultCamera,
  defaultCharacter,
  defaultEffect,
  defaultPet,
  defaultPlant,
  defaultStructure,
  defaultTerrain,
  defaultWalkway,
  importedAssetRecord,
  keyframeRecord,
  modelPartRecord,
  modelRecord,
  nameToUuid,
  newScene,
  newSceneObject,
  pathRecord,
  pictureCardRecord,
  placedEffectRecord,
  type SceneDocument,
  sceneFormat,
  storyboardFrameRecord,
  trackRecord,
  vec3,
} from "./records/index.ts";
import { isNewerSchema, readScene, readSceneText, sceneText, writeScene } from "./scene-file.ts";

/**
 * Adds the format mark, without which readScene refuses everything, so that a test need only give
 * the fields it is about.
 */
const read = (fields: object) => readScene({ format: sceneFormat, ...fields });

/** One of everything, with every optional field that a person can set */
function fullScene(): SceneDocument {
  // Made ahead of the scene because the effect's attachment, the path and the animation track
  // below all refer to this person's id.
  const person = newSceneObject("Mara", "bv.character", "character", {
    character: { ...defaultCharacter("Mara"), heldAssetID: "bv.starter.mug", accessories: ["belt", "hat"] },
  });
  // Kept in a constant so that activeCameraID names a camera that is in the list.
  const camera = defaultCamera();
  return {
    ...newScene("Harbour"),
    objects: [
      person,
      newSceneObject("Rex", "bv.pet.dog", "pet", { pet: defaultPet("Rex", "dog") }),
      newSceneObject("Pine", "bv.plant.pine", "greenery", { greenery: defaultPlant("pine") }),
      newSceneObject("Wall", "bv.structure.wall", "structure", { structure: defaultStructure("wall") }),
      newSceneObject("Way", "bv.walkway", "terrain", {
        walkway: { ...defaultWalkway("planks"), path: [vec3(), vec3(0.1, 0, 2)] },
      }),
      newSceneObject("Land", "bv.terrain", "terrain", {
        terrain: { ...defaultTerrain("alps"), sculpt: encodeHeightField(new Float32Array(25).fill(1.5), 4) },
      }),
      newSceneObject("Map", "bv.card", "imported", { card: pictureCardRecord.make({ imageID: "map" }) }),
    ],
    models: [
      modelRecord.make({
        parts: [
          modelPartRecord.make({
            editMesh: {
              positions: [0, 0, 0, 1, 0, 0, 0, 1, 0],
              faceSizes: [3],
              faceIndices: [0, 1, 2],
              smooth: false,
            },
          }),
        ],
      }),
    ],
    effects: [
      placedEffectRecord.make({
        effect: defaultEffect("Glow", "orb"),
        attachment: { point: "leftHand", objectID: person.id },
      }),
    ],
    cameras: [camera],
    activeCameraID: camera.id,
    paths: [pathRecord.make({ subjectID: person.id, points: [vec3(), vec3(4)] })],
    storyboard: [storyboardFrameRecord.make({ imageFile: "Frames/one.png" })],
    importedAssets: [importedAssetRecord.make({ fileName: "map.png" })],
    animation: {
      duration: 12,
      loop: false,
      tracks: [
        trackRecord.make({ targetID: person.id, keys: [keyframeRecord.make({ time: 2, pose: "sit" })] }),
      ],
    },
    extensions: { "vemble.view": "{}" },
  };
}

// A changed result here would leave stored references pointing at ids that nothing has any more.
test("ids made of names never change, since stored scenes name built-in things by them", () => {
  expect(nameToUuid("model|bv.starter.chair")).toBe("9C3665B9-22D6-44E9-A9A1-028755AB6CAC");
});

test("a scene comes back as it was written, its keys in file order whatever edits did to them", () => {
  const scene = fullScene();
  const text = writeScene(scene);
  const { scene: back, dropped } = readSceneText(text);
  expect(dropped).toBe(0);
  expect(back).toEqual(scene);
  expect(writeScene(back)).toBe(text);
  // Takes two keys out of the scene and one out of its first object, to put them back at other
  // places below. The values stay the same, so any difference in the text could only come from key
  // order.
  const { activeCameraID, title, ...rest } = scene;
  const [first, ...others] = scene.objects;
  const { assetID, ...object } = first!;
  expect(writeScene({ ...rest, title, activeCameraID, objects: [{ ...object, assetID }, ...others] })).toBe(
    text,
  );
  expect(
    text
      .split("\n")
      .slice(1, 5)
      .map((line) => line.slice(0, 7)),
  ).toEqual(['  "form', '  "sche', '  "id":', '  "titl']);
});

test("what is no scene is refused with a sentence", () => {
  expect(() => readScene({})).toThrow("That isn't a Brontivo scene.");
  expect(() => readScene([1])).toThrow("That isn't a Brontivo scene.");
  // Without its last 40 characters the text is no longer JSON, so this fails in the parser and
  // gets the other sentence. The two cases above are sound values that lack the format mark.
  expect(() => readSceneText(writeScene(newScene()).slice(0, -40))).toThrow("That scene couldn't be opened.");
});

// The fields left out matter as much as the bad ones: each expectation below shows either a limit,
// a default or an entry that was dropped.
test("bad values take defaults or limits, and entries that can't be read are counted", () => {
  expect(read({}).scene).toMatchObject({ title: "Untitled scene", schemaVersion: 1, objects: [] });
  const { scene, dropped } = read({
    storyboard: [{}, 3, { imageFile: "one.png" }],
    importedAssets: [{ name: "no file" }],
    effects: [{ effect: 1 }, { effect: { name: "Glow" }, attachment: { point: "eyes" } }],
    lights: [{ brightness: 3, reach: 0.1, coneAngle: 200, colorHex: "red;x" }],
    cameras: [{ lens: "portrait" }],
    environment: { fogStart: 50, fogEnd: 20, skyTopHex: "aabbcc" },
    animation: { tracks: [{ keys: [{ time: 3 }, { time: 1 }] }] },
    objects: [
      { walkway: { path: Array.from({ length: 500 }, () => vec3()) }, card: {} },
      { character: { accessories: ["hat", "belt", "hat", "wig"], extras: ["beak"] } },
      { pet: { species: "horse" }, terrain: { style: "alps" } },
      { pet: { pattern: "tartan" }, greenery: { kind: "pine" } },
    ],
  });
  // Two storyboard entries ({} and 3), the asset without a file name and the effect whose effect
  // is 1. A bad part inside an entry that can still be read, such as the empty card, adds nothing
  // to the count.
  expect(dropped).toBe(4);
  expect(scene.storyboard[0]).toMatchObject({ imageFile: "Frames/one.png", thumbnailFile: "Frames/one.png" });
  // The entry before it was dropped, so Glow moves up to place 0. Its unknown point "eyes" becomes
  // "world".
  expect(scene.effects[0]).toMatchObject({ name: "Glow", attachment: { point: "world" } });
  // Numbers out of range go to the nearest limit, while a colour that can't be read has none and
  // takes the default.
  expect(scene.lights[0]).toMatchObject({ brightness: 1, reach: 0.5, coneAngle: 120, colorHex: "FFE2B0" });
  expect(scene.cameras[0]!.frameFormat).toBe("portrait");
  // The end of the fog may not lie before its start: with a start of 50, the 20 becomes 51.
  expect(scene.environment).toMatchObject({ fogEnd: 51, skyTopHex: "AABBCC" });
  expect(scene.animation.tracks[0]!.keys.map((key) => key.time)).toEqual([1, 3]);
  const [way, person, horse, dog] = scene.objects;
  expect(way!.walkway!.path).toHaveLength(400);
  expect(way!.card).toBeUndefined();
  // Accessories come back without the repeated hat and the unknown wig, and in a fixed order
  // rather than the order of the file.
  expect(person!.character).toMatchObject({ accessories: ["belt", "hat"], extras: ["horns"] });
  // Defaults follow the kind that was read: the height and pattern here are those of a horse, and
  // 12 is the height for the style "alps".
  expect(horse).toMatchObject({ pet: { height: 1.6, pattern: "belly" }, terrain: { height: 12 } });
  expect(dog).toMatchObject({ pet: { pattern: "plain" }, greenery: { height: 8 } });
});

test("an edited mesh keeps its points in place when one number is broken, and only faces that fit", () => {
  // Ten numbers make three points and one left over. The null becomes 0 rather than being taken
  // out, since removing it would shift every later number by one axis; the lone 7 at the end goes.
  const positions = [0, null, 0, 1, 0, 0, 0, 1, 0, 7];
  // The faces take 3, 3, 3 and 9 indices in turn. The second names point 8 of only three points,
  // and the fourth wants nine indices where one is left, so both go. The second still uses up its
  // three indices, which is why the third is read as 2, 1, 0.
  const editMesh = { positions, faceSizes: [3, 3, 3, 9], faceIndices: [0, 1, 2, 0, 1, 8, 2, 1, 0, 0] };
  const { scene } = read({ models: [{ parts: [{ editMesh }] }] });
  expect(scene.models[0]!.parts[0]!.editMesh).toEqual({
    positions: [0, 0, 0, 1, 0, 0, 0, 1, 0],
    faceSizes: [3, 3],
    faceIndices: [0, 1, 2, 2, 1, 0],
    smooth: false,
  });
});

test("of two things with one id the later one gets a new id", () => {
  const { scene } = read({ objects: [{ id: "A", name: "first" }, { id: "A" }, { id: "B" }] });
  expect(scene.objects[0]).toMatchObject({ id: "A", name: "first" });
  // Three different ids for three objects: the first "A" keeps its id, since other entries may
  // refer to it.
  expect(new Set(scene.objects.map((object) => object.id)).size).toBe(3);
});

// Reading keeps the 99 so that isNewerSchema can tell; writing replaces it, so the second read no
// longer counts as newer.
test("a file of a newer version is known as such, and written with this version's number", () => {
  const { scene } = read({ schemaVersion: 99 });
  expect(isNewerSchema(scene)).toBe(true);
  expect(isNewerSchema(readSceneText(writeScene(scene)).scene)).toBe(false);
});

test("sculpted heights come back to a unit, within what 16 bits hold; broken data is flat ground", () => {
  // Nine heights are a grid of 3 × 3 points, which is 2 cells a side. Heights are kept in
  // hundredths: 1.234 comes back as 1.23, and 400 stops at 32767 hundredths, or 327.67.
  const blob = encodeHeightField([1.234, -2, 400, 0, 0, 0, 0, 0, 0], 2);
  // Rounded to thousandths because a 32-bit float holds 1.23 only nearly.
  const heights = Array.from(decodeHeightField(blob), (height) => Math.round(height * 1000) / 1000);
  expect(heights).toEqual([1.23, -2, 327.67, 0, 0, 0, 0, 0, 0]);
  // Broken data still gives nine heights, as the size of the grid is stored beside the data.
  expect(decodeHeightField({ ...blob, data: "?" })).toEqual(new Float32Array(9));
  expect(decodeHeightField({ ...blob, data: blob.data.slice(0, 8) })).toEqual(new Float32Array(9));
});

/** Every value of a parsed file by its way through it */
function* places(value: unknown, way: readonly string[] = []): Generator<readonly string[]> {
  // The whole file has an empty way and is left out, as there is no owner in which it could be
  // replaced. Objects and lists are yielded as well as what they hold, so whole branches can be
  // swapped too.
  if (way.length) yield way;
  if (typeof value !== "object" || value === null) return;
  for (const key of Object.keys(value)) yield* places((value as Record<string, unknown>)[key], [...way, key]);
}

test("whatever happens to single values or the end of a file, it opens, or a sentence says why not", () => {
  const text = writeScene(fullScene());
  const ways = [...places(JSON.parse(text))];
  // fc.nat includes its upper bound, hence the - 1. Doubles may be NaN or infinite, which
  // JSON.stringify writes as null.
  const change = fc.record({ place: fc.nat(ways.length - 1), value: fc.oneof(fc.jsonValue(), fc.double()) });
  const opens = (file: string): void => {
    let opened: SceneDocument;
    try {
      opened = readSceneText(file).scene;
    } catch (error) {
      // Any other message, such as that of a TypeError from deep inside the reader, fails the
      // test.
      expect((error as Error).message).toMatch(/^That (isn't a Brontivo scene|scene couldn't be opened)\.$/);
      return;
    }
    const written = writeScene(opened);
    // The damaged file itself is no measure, since reading repairs it. What must hold is that one
    // repair is enough: writing, reading and writing again changes nothing.
    expect(writeScene(readSceneText(written).scene)).toBe(written);
  };
  fc.assert(
    fc.property(change, ({ place, value }) => {
      // Parsed anew on each run, because the change below is made in place and would otherwise
      // pile up over the runs.
      const file = JSON.parse(text);
      const way = ways[place]!;
      // Walks to the holder of the last key: for objects, 0, name it stops at the first object,
      // whose name is then replaced.
      const owner = way.slice(0, -1).reduce((inner, key) => inner[key], file);
      owner[way.at(-1)!] = value;
      opens(JSON.stringify(file));
    }),
    { numRuns: 1000 },
  );
  fc.assert(
    fc.property(fc.nat(text.length), (end) => opens(text.slice(0, end))),
    { numRuns: 50 },
  );
});

test("the parts of a scene with long lists are the text of its file", () => {
  // Seventeen is the shortest list that goes round the loop in sceneText twice: 8 entries at
  // first, then 8, then 1. The new scene beside it covers lists that are short or empty.
  const objects = Array.from({ length: 17 }, (_, place) => newSceneObject(`Crate ${place}`, "x", "prop"));
  for (const scene of [{ ...fullScene(), objects }, newScene()])
    expect([...sceneText(scene)].join("")).toBe(writeScene(scene));
});
