import { afterAll, expect, test } from "vitest";
import {
  defaultCharacter,
  defaultEffect,
  defaultMaterial,
  defaultWater,
  modelPartRecord,
  modelRecord,
  newScene,
  newSceneObject,
  placedEffectRecord,
  type SceneDocument,
  type SceneMaterial,
  vec3,
} from "../model/records/index.ts";
import { layers } from "./layers.ts";
import { qualityForStep, qualityTiers } from "./quality/tiers.ts";
import { Stage } from "./stage.ts";

const stage = new Stage({
  canvas: new OffscreenCanvas(4, 4),
  tier: "low",
  assetURL: () => "",
  changed: () => {},
});
stage.resize(120, 90);
afterAll(() => stage.dispose());

const wall = modelRecord.make({
  assetID: "user.wall",
  parts: [modelPartRecord.make({ size: vec3(4, 4, 0.2) })],
});

const environment = { ...newScene().environment, showGround: false };

const scene = (change: Partial<SceneDocument> = {}): SceneDocument => ({
  ...newScene(),
  environment,
  models: [wall],
  objects: [newSceneObject("Wall", "user.wall", "prop")],
  ...change,
});

interface Look {
  readonly red: number;
  readonly green: number;
  readonly blue: number;
  /** How much the pixels differ from one another */
  readonly unrest: number;
}

/** The picture of a wall that fills it, or of what stands there instead */
function look(shown: SceneDocument, time = 0): Look {
  stage.show(shown);
  stage.camera.position.set(0.6, 0.5, 2.4);
  stage.camera.lookAt(0, 0, 0);
  stage.drawQuick(time);
  return measure();
}

function measure(): Look {
  const copy = new OffscreenCanvas(120, 90).getContext("2d")!;
  copy.drawImage(stage.renderer.domElement, 0, 0);
  const { data } = copy.getImageData(0, 0, 120, 90);
  const mean = [0, 0, 0];
  data.forEach((value, index) => {
    if (index % 4 < 3) mean[index % 4]! += value / (120 * 90);
  });
  let unrest = 0;
  for (let i = 4; i < data.length; i += 4) unrest += Math.abs(data[i]! - data[i - 4]!) / (120 * 90);
  return { red: mean[0]!, green: mean[1]!, blue: mean[2]!, unrest };
}

const coloured = (patch: Partial<SceneMaterial>): Look => {
  const material = { ...defaultMaterial("Trial", "9A9A9A"), ...patch };
  return look(
    scene({
      materials: [material],
      objects: [{ ...newSceneObject("Wall", "user.wall", "prop"), materialID: material.id }],
    }),
  );
};

test("a quick frame is as bright as the refined picture", async () => {
  const place = (x: number, z: number, turn: number) => ({
    ...newSceneObject("Wall", "user.wall", "prop"),
    transform: { position: vec3(x, -1, z), rotation: vec3(0, turn, 0), scale: vec3(1, 1, 1) },
  });
  const corner = scene({ objects: [place(0, -1, 0), place(-1, 0, 90), place(2, 0, 90)] });
  look(corner);
  stage.settle();
  const first = look(corner).green;
  while (stage.refine());
  stage.drawMoving(0);
  const refined = measure().green;
  expect(first / refined).toBeGreaterThan(1.1);
  await stage.balance(0);
  const again = look(corner).green;
  expect(Math.abs(again - refined)).toBeLessThan((first - refined) / 3);
});

test("no sky shines through where a thing ends before deep water", () => {
  const water = { ...defaultWater("sea"), waveHeight: 0, foam: 0 };
  const slab = newSceneObject("Slab", "user.wall", "prop");
  const transform = { position: vec3(0, 1.2, 0), rotation: vec3(-80, 30, 0), scale: vec3(0.4, 0.4, 0.4) };
  stage.show(
    scene({
      environment: { ...environment, timeOfDay: 18.6 },
      objects: [newSceneObject("Sea", "bv.water", "terrain", { water }), { ...slab, transform }],
    }),
  );
  stage.camera.position.set(0, 5, 1);
  stage.camera.lookAt(0, 0, 0);
  stage.drawQuick(0);
  while (stage.refine());
  stage.drawMoving(0);
  const copy = new OffscreenCanvas(120, 90).getContext("2d")!;
  copy.drawImage(stage.renderer.domElement, 0, 0);
  const { data } = copy.getImageData(0, 0, 120, 90);
  const reds = data.filter((_, index) => index % 4 === 0);
  // The slab itself has 84.
  expect(Math.max(...reds)).toBeLessThan(100);
});

test("each kind of surface shows in the picture", () => {
  const plain = coloured({});
  expect(plain.red).toBeGreaterThan(20);
  expect(plain.unrest).toBeLessThan(1.5);
  expect(coloured({ colorHex: "C02020" }).blue).toBeLessThan(plain.blue * 0.6);
  expect(coloured({ pattern: "brick", patternHex: "202020" }).unrest).toBeGreaterThan(plain.unrest * 3);
  expect(coloured({ glow: 1, glowHex: "40FF40" }).green).toBeGreaterThan(plain.green + 40);
  const mossy = coloured({ moss: 1 });
  expect(mossy.green - mossy.blue).toBeGreaterThan(plain.green - plain.blue + 3);
  expect(coloured({ magicVeins: 1, veinHex: "FF2020" }).red).toBeGreaterThan(plain.red + 5);
});

test("the hour, lamps and magic light what stands there", () => {
  const at = (timeOfDay: number) => look(scene({ environment: { ...environment, timeOfDay } }));
  const [noon, night] = [at(12), at(0)];
  expect(night.red).toBeLessThan(noon.red * 0.5);
  const effect = { ...defaultEffect("Fire", "flame"), colorHex: "FF8A3A", size: 1 };
  const fire = placedEffectRecord.make({
    effect,
    transform: { position: vec3(0, 0, 1), rotation: vec3(), scale: vec3(1, 1, 1) },
  });
  const lit = look(scene({ environment: { ...environment, timeOfDay: 0 }, effects: [fire] }), 1);
  expect(lit.red).toBeGreaterThan(night.red + 25);
});

test("the light of a torch goes along with who carries it", () => {
  const hero = newSceneObject("Hero", "bv.character", "character", { character: defaultCharacter() });
  const effect = { ...defaultEffect("Fire", "flame"), colorHex: "FF8A3A", size: 1 };
  const fire = placedEffectRecord.make({ effect, attachment: { point: "body", objectID: hero.id } });
  const night = scene({ environment: { ...environment, timeOfDay: 0 }, effects: [fire] });
  const at = (x: number): Look => {
    const transform = { ...hero.transform, position: vec3(x, -1, 1) };
    return look({ ...night, objects: [...night.objects, { ...hero, transform }] }, 1);
  };
  for (const x of [0, 0.1]) at(x);
  const moving = at(60);
  stage.settle();
  expect(moving.red).toBeCloseTo(at(60).red, 0);
});

test("what is on the move looks as it does when it stands there", () => {
  const { objects } = scene();
  const moved = { ...objects[0]!, transform: { ...objects[0]!.transform, position: vec3(2.3, 0.4, -1) } };
  const before = scene({ objects });
  const first = look(before);
  const moving = look({ ...before, objects: [moved] });
  expect(stage.settle()).toBe(true);
  const standing = look({ ...before, objects: [moved] });
  expect(Math.abs(first.red - standing.red) + Math.abs(first.blue - standing.blue)).toBeGreaterThan(8);
  for (const channel of ["red", "green", "blue", "unrest"] as const)
    expect(moving[channel]).toBeCloseTo(standing[channel], 0);
});

test("what is on the move stays out of the kept picture when the view moves and other details show", () => {
  const hero = newSceneObject("Hero", "bv.character", "character", { character: defaultCharacter() });
  const draw = (x: number, away: number): void => {
    const transform = { ...hero.transform, position: vec3(x) };
    stage.show(scene({ objects: [{ ...hero, transform }] }));
    stage.camera.position.set(0, 1, away);
    stage.camera.lookAt(0, 1, 0);
    stage.drawQuick(0);
  };
  const standing = () => {
    const meshes: unknown[] = [];
    stage.cast.get(hero.id)!.thing.root.traverse((node) => {
      if (node.visible && "isMesh" in node && node.layers.isEnabled(layers.still)) meshes.push(node);
    });
    return meshes.length;
  };
  draw(0, 2);
  expect(standing()).toBeGreaterThan(0);
  draw(0.1, 2);
  draw(0.2, 12);
  expect(standing()).toBe(0);
  stage.settle();
});

test("a thing that moves, and its shadow, are drawn anew where they were and where they are", () => {
  stage.setQuality(qualityForStep(qualityTiers.balanced, 0, 1));
  const at = (x: number): SceneDocument => {
    const wall = { position: vec3(x, 0, -1), rotation: vec3(0, 30, 0), scale: vec3(0.3, 0.3, 0.3) };
    return { ...lawn, objects: [lawn.objects[0]!, { ...lawn.objects[1]!, transform: wall }] };
  };
  const lawn = scene({
    environment: newScene().environment,
    objects: ["Stands", "Moves"].map((name) => newSceneObject(name, "user.wall", "prop")),
  });
  const pixels = (shown: SceneDocument): Uint8ClampedArray => {
    stage.show(shown);
    stage.camera.position.set(0, 5, 14);
    stage.camera.lookAt(0, 0, 0);
    stage.drawQuick(0);
    const copy = new OffscreenCanvas(120, 90).getContext("2d")!;
    copy.drawImage(stage.renderer.domElement, 0, 0);
    return copy.getImageData(0, 0, 120, 90).data;
  };
  const changed = (one: Uint8ClampedArray, other: Uint8ClampedArray): number =>
    one.filter((value, index) => Math.abs(value - other[index]!) > 6).length;
  pixels(at(-4));
  const before = pixels(at(4));
  const moved = pixels(at(3.4));
  // Another size and back: nothing is kept.
  stage.resize(60, 45);
  stage.resize(120, 90);
  expect(changed(before, moved)).toBeGreaterThan(60);
  expect(changed(moved, pixels(at(3.4)))).toBeLessThan(6);
  stage.setQuality(qualityForStep(qualityTiers.low, 0, 1));
});

test("the graphics card holds no more after many changes and scenes than before", () => {
  coloured({ pattern: "stone", moss: 1 });
  look(scene());
  const { memory } = stage.renderer.info;
  const before = { ...memory };
  for (let step = 0; step < 60; step++) {
    coloured({ pattern: "stone", colorHex: `9A${(16 + step).toString(16)}9A`, moss: step / 60 });
  }
  look(scene());
  expect({ ...memory }).toEqual(before);
});
