import { expect, test } from "vitest";
import { vec3 } from "../mesh/vectors.ts";
import { setSceneItemTransform, setSceneItemValues } from "../operations/placement.ts";
import {
  defaultCharacter,
  defaultLight,
  defaultPet,
  defaultPoseAdjust,
  identityTransform,
  keyframeRecord,
  newScene,
  newSceneObject,
  type PathStyle,
  pathRecord,
  type SceneDocument,
  type SceneEasing,
  type SelectionRef,
} from "../records/index.ts";
import { sceneEasing } from "./easing.ts";
import { evaluateSceneAnimation, evaluateScenePlaces } from "./evaluate.ts";
import { insertSceneKeyframe, removeSceneKeyframe, sampleSceneKeyframe, sceneKeysOf } from "./tracks.ts";

const crate = { ...newSceneObject("Crate", "bv.starter.crate", "prop"), id: "crate" };
const mara = {
  ...newSceneObject("Mara", "bv.character", "character", { character: defaultCharacter("Mara") }),
  id: "mara",
};
const rex = { ...newSceneObject("Rex", "bv.pet.dog", "pet", { pet: defaultPet("Rex", "dog") }), id: "rex" };
const lamp = { ...defaultLight("Lamp", "lamp"), id: "lamp" };
const empty: SceneDocument = { ...newScene(), objects: [crate, mara, rex], lights: [lamp] };

const object = (id: string): SelectionRef => ({ kind: "object", id });
const at = (x: number, y = 0, z = 0, turn = 0) => ({
  ...identityTransform(),
  position: vec3(x, y, z),
  rotation: vec3(0, turn, 0),
});
const find = (scene: SceneDocument, id: string) => scene.objects.find((entry) => entry.id === id)!;
const key = (
  scene: SceneDocument,
  id: string,
  time: number,
  values: object,
  easing: SceneEasing = "linear",
) => insertSceneKeyframe(scene, keyframeRecord.make({ time, easing, ...values }), "object", id);

test.each<[SceneEasing, number, number]>([
  ["linear", 0.3, 0.3],
  ["hold", 0.99, 0],
  ["smooth", 0.25, 0.15625],
  ["bounce", 0.2, 0.3025],
  ["bounce", 1, 1],
  ["smooth", 7, 1],
])("%s at %f of the way is %f", (easing, part, value) => {
  expect(sceneEasing(part, easing)).toBeCloseTo(value, 10);
});

test("values run from key to key, turns the short way round, and choices change half-way", () => {
  const turning = key(key(empty, "crate", 0, { transform: at(0, 0, 0, 170) }), "crate", 2, {
    transform: at(4, 0, 0, -170),
  });
  const half = find(evaluateSceneAnimation(turning, 1), "crate").transform;
  expect(half).toMatchObject({ position: { x: 2 }, rotation: { y: 180 } });
  const arm = (leftArmRaise: number) => ({ poseAdjust: { ...defaultPoseAdjust(), leftArmRaise } });
  const waving = find(
    evaluateSceneAnimation(key(key(empty, "mara", 0, arm(170)), "mara", 2, arm(-170)), 1),
    "mara",
  );
  expect(waving.character!.poseAdjust.leftArmRaise).toBe(180);
  const posing = key(key(empty, "mara", 0, { pose: "sit" }), "mara", 2, { transform: at(1) });
  expect(find(evaluateSceneAnimation(posing, 1.9), "mara").character!.pose).toBe("sit");
});

test("only what moves is copied", () => {
  const scene = key(empty, "crate", 1, { transform: at(3) });
  const shown = evaluateSceneAnimation(scene, 0.5);
  expect(find(shown, "crate")).not.toBe(crate);
  expect(find(shown, "mara")).toBe(mara);
  expect([shown.lights, shown.environment]).toEqual([scene.lights, scene.environment]);
  expect(shown.lights).toBe(scene.lights);
  expect(evaluateSceneAnimation(empty, 5)).toBe(empty);
});

test("a new key takes the place of one at the same moment and lengthens the animation", () => {
  const scene = key(key(key(empty, "crate", 3, {}), "crate", 3.01, {}), "crate", 3.03, {});
  expect(sceneKeysOf(scene, object("crate")).map(({ time }) => time)).toEqual([3.01, 3.03]);
  expect(key(empty, "crate", 12.2, {}).animation.duration).toBe(13);
  expect(key(empty, "crate", 5000, {}).animation.duration).toBe(3600);
  const without = removeSceneKeyframe(scene, 3, "object", "crate");
  expect(without.animation.tracks).toHaveLength(0);
  expect(removeSceneKeyframe(without, 3, "object", "crate")).toBe(without);
});

test("once something has keys, moving, posing and dimming it set the key at the playhead", () => {
  const still = setSceneItemValues(empty, object("mara"), { pose: "kneel" }, 2);
  expect(find(still, "mara").character!.pose).toBe("kneel");
  expect(setSceneItemValues(still, object("mara"), { pose: "kneel" }, 2)).toBe(still);

  const keyed = key(still, "mara", 0, { transform: at(1), pose: "stand" }, "bounce");
  const posed = setSceneItemValues(keyed, object("mara"), { pose: "sit" }, 2);
  expect(find(posed, "mara")).toBe(find(keyed, "mara"));
  expect(sceneKeysOf(posed, object("mara"))[1]).toMatchObject({ time: 2, pose: "sit", transform: at(1) });
  const moved = setSceneItemTransform(posed, object("mara"), at(5), 0.02);
  expect(sceneKeysOf(moved, object("mara"))[0]).toMatchObject({
    time: 0,
    easing: "bounce",
    transform: at(5),
  });

  const ref: SelectionRef = { kind: "light", id: "lamp" };
  const lit = insertSceneKeyframe(empty, sampleSceneKeyframe(empty, 0, ref)!, "light", "lamp");
  const dimmed = setSceneItemValues(lit, ref, { brightness: 0.1 }, 4);
  expect(evaluateSceneAnimation(dimmed, 2).lights[0]!.brightness).toBeCloseTo(0.35);
});

const walk = (subjectID: string, style: PathStyle = "walk") =>
  pathRecord.make({
    subjectID,
    style,
    startTime: 1,
    travelDuration: 4,
    points: [vec3(), vec3(2), vec3(2, 0, 1), vec3(2, 0, 2)],
  });

test("people and animals cross a hill on its ground, facing their way, and stand still before and after", () => {
  const hill = (x: number) => x / 2;
  const standing = { ...mara, transform: at(-2, -0.9, 0) };
  const scene = {
    ...empty,
    objects: [standing, rex],
    paths: [walk("mara"), walk("rex", "run"), walk("gone")],
  };
  const shownAt = (time: number, id: string) => find(evaluateSceneAnimation(scene, time, hill), id);

  const before = shownAt(0.5, "mara");
  expect(before.transform.position).toMatchObject({ x: 0, z: 0 });
  expect(before.transform.position.y).toBeCloseTo(0.1);
  expect(before.character).toBe(standing.character);

  const half = shownAt(3, "mara");
  expect(half.transform).toMatchObject({ position: { x: 2, z: 0 }, rotation: { y: 90 } });
  expect(half.transform.position.y).toBeCloseTo(1.1);
  expect(half.character).toMatchObject({ pose: "walk" });
  expect(half.character!.gaitPhase).toBeCloseTo((2 / 0.95) % 1);
  expect(shownAt(3, "rex").pet).toMatchObject({ pose: "run" });
  expect(shownAt(3, "rex").pet!.gaitPhase).toBeCloseTo((2 / (0.55 * 2.6)) % 1);

  const after = shownAt(9, "mara");
  expect(after.transform).toMatchObject({ position: { x: 2, z: 2 }, rotation: { y: 0 } });
  expect(after.character!.pose).toBe("stand");
});

test("a key set while somebody walks holds no stride, and moving her moves the path that she is on", () => {
  const idle = [{ hidden: true }, { animates: false }].map((patch) => ({ ...walk("mara"), ...patch }));
  const scene = { ...empty, paths: [walk("mara"), ...idle] };
  expect(sampleSceneKeyframe(scene, 3, object("mara"))).toMatchObject({ pose: "stand" });
  const moved = setSceneItemTransform(scene, object("mara"), at(12, 0, 5), 3);
  const position = find(evaluateSceneAnimation(moved, 3), "mara").transform.position;
  expect(position).toEqual(vec3(12, 0, 5));
  expect(moved.paths.slice(1)).toEqual(idle);
});

test("who is enlarged on her way is where she was, in a pose of her own, and so is her path", () => {
  const scene = { ...empty, paths: [walk("mara")] };
  const { transform, character } = find(evaluateScenePlaces(scene, 3), "mara");
  expect([transform.position, character!.pose]).toEqual([vec3(2, 0, 0), "stand"]);
  const larger = setSceneItemTransform(scene, object("mara"), { ...transform, scale: vec3(2, 2, 2) }, 3);
  expect(larger.paths).toEqual(scene.paths);
  // Her steps are twice as long, too.
  expect(find(evaluateSceneAnimation(larger, 3), "mara").character!.gaitPhase).toBeCloseTo((1 / 0.95) % 1);
});
