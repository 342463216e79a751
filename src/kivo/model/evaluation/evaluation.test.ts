import { describe, expect, test } from "vitest";
import { createEffect, effectById } from "../catalogs/effects.ts";
import { newClip } from "../records/clip.ts";
import type { EaseName } from "../records/keyframe.ts";
import type { ClipAnimationId } from "../records/look.ts";
import { sampleMedia } from "../sample-film.ts";
import { animatedTransform } from "./animated-transform.ts";
import { fadeGainAt, pictureTimeAt, sourceTimeAt } from "./clip-values.ts";
import { applyEase, bezierEase, easings } from "./easing.ts";
import {
  applyEasingToKeys,
  clipValueAt,
  keysValueAt,
  makeKeyframe,
  removeKeyframe,
  setKeyframe,
} from "./keyframes.ts";

const frame = { width: 1000, height: 500, fps: 30 };
const clip = newClip("text", "t", 10, 100);

describe("easing", () => {
  test.each(easings.filter(({ id }) => id !== "hold").map(({ id }) => id))("%s goes all the way", (name) => {
    expect(applyEase(name, 0)).toBeCloseTo(0);
    expect(applyEase(name, 1)).toBeCloseTo(1);
  });

  test.each([
    ["in", 0.125],
    ["out", 0.875],
    ["back", 1.0877],
    ["bounce", 0.765625],
    ["elastic", 1.015625],
  ])("%s is at %d half-way", (name, value) => expect(applyEase(name, 0.5)).toBeCloseTo(value, 4));

  test("a curve finds the height above a place, also where it is steep", () => {
    expect(bezierEase(0.33, 0, 0.67, 1, 0.5)).toBeCloseTo(0.5);
    expect(bezierEase(0, 0, 1, 1, 0.3)).toBeCloseTo(0.3);
    expect(bezierEase(0.87, 0, 0.13, 1, 0.25)).toBeCloseTo(0.0401, 4);
  });
});

describe("keyframes", () => {
  test("hold their value until the next one, and no frame longer", () => {
    const keys = [makeKeyframe(0, 0, undefined, "hold"), makeKeyframe(10, 100), makeKeyframe(20, 200)];
    expect([-3, 9.99, 10, 15, 25].map((t) => keysValueAt(keys, t, 7))).toEqual([0, 0, 100, 150, 200]);
    expect(keysValueAt([], 5, 7)).toBe(7);
  });

  test("keep their easing when the value changes, and go without a trace", () => {
    const curve = [0.1, 0, 0.9, 1] as const;
    const keyed = { ...clip, keys: { x: [makeKeyframe(0, 1, curve), makeKeyframe(20, 3)] } };
    const changed = setKeyframe(setKeyframe(keyed, "x", 10, 5), "x", 20, 6);
    expect(changed.keys.x).toEqual([
      { f: 0, v: 5, ease: "bezier", bz: curve },
      { f: 10, v: 6, ease: "inout" },
      { f: 20, v: 3, ease: "linear" },
    ]);
    const bare = [10, 20, 30].reduce((left, at) => removeKeyframe(left, "x", at), changed);
    expect(bare.keys).toEqual({});
    expect(clipValueAt(bare, "x", 9, 20)).toBe(9);
  });

  test("selected last, ease the stretch that leads to them", () => {
    const keyed = { ...clip, keys: { x: [0, 10, 20].map((f) => makeKeyframe(f, f)) } };
    const eased = (selection: string[]) =>
      applyEasingToKeys(keyed, "hold", new Set(selection)).keys.x!.map((key): EaseName => key.ease);
    expect(eased(["x|20"])).toEqual(["linear", "hold", "linear"]);
    expect(eased(["x|0", "x|20"])).toEqual(["hold", "linear", "hold"]);
    expect(eased([])).toEqual(["hold", "hold", "hold"]);
  });
});

describe("a clip", () => {
  test("finds its place in the media, forwards, backwards and standing still", () => {
    const film = newClip("video", "t", 30, 60, { in: 1, speed: 2 });
    const at = (fields: object, when: number) =>
      sourceTimeAt({ ...film, ...fields }, when, 30, sampleMedia.talk);
    expect([at({}, 30), at({}, 60), at({}, 999)]).toEqual([1, 3, 10 - 0.5 / 30]);
    expect([at({ reverse: true }, 30), at({ reverse: true }, 90)]).toEqual([5, 1]);
    expect(at({ freeze: true }, 60)).toBe(1);
  });

  test.each([
    [24 / 1.001, 24],
    [30 / 1.001, 30],
    [25, 25],
  ])("of %d pictures a second runs evenly at %d for its first seconds", (fps, projectFps) => {
    const media = { ...sampleMedia.talk, fps };
    const film = newClip("video", "t", 7, 100, { in: 20 / fps });
    const shown = (k: number) => Math.floor(pictureTimeAt(film, 7 + k, projectFps, media) * fps);
    expect([0, 1, 2, 3, 50, 99].map(shown)).toEqual([20, 21, 22, 23, 70, 119]);
  });

  test("of recorded pages turns them when they were turned, however seldom that was", () => {
    const pages = { ...sampleMedia.talk, fps: 0.2 };
    const film = newClip("video", "t", 0, 300);
    expect([149, 150].map((frame) => Math.floor(pictureTimeAt(film, frame, 30, pages) * 0.2))).toEqual([
      0, 1,
    ]);
    expect(pictureTimeAt(film, 299, 30, pages)).toBeGreaterThan(9.9);
  });

  test.each([1, 2, 0.5])("backwards at speed %d shows the pictures that it shows forwards", (speed) => {
    const film = newClip("video", "t", 7, 60, { in: 2, speed });
    const shown = (fields: object) =>
      Array.from({ length: 60 }, (_, k) =>
        Math.floor(pictureTimeAt({ ...film, ...fields }, 7 + k, 30, sampleMedia.talk) * 30),
      );
    expect(shown({ reverse: true })).toEqual(shown({}).reverse());
  });

  test("fades in and out, both where they meet", () => {
    const faded = { ...clip, fadeIn: 10, fadeOut: 100 };
    expect([10, 15, 60].map((when) => fadeGainAt(faded, when))).toEqual([0, 0.475, 0.5]);
  });

  test.each<[ClipAnimationId, object, object]>([
    ["fade", { opacity: 0.875 }, { opacity: 0.875 }],
    ["slideLeft", { x: -125 }, { x: 125 }],
    ["slideDown", { y: -62.5 }, { y: 62.5 }],
    ["zoomIn", { scale: 0.9125, opacity: 0.875 }, { scale: 1.1875, opacity: 0.875 }],
    ["pop", { scale: 1.0877 }, { scale: 0.875 }],
    ["spin", { rotation: -45, scale: 0.9 }, { rotation: 45, scale: 0.9 }],
    ["blur", { blur: 5, opacity: 0.9 }, { blur: 5, opacity: 0.9 }],
    ["drop", { y: -93.75 }, { y: 50 }],
  ])("%s is half-way in and out", (id, entering, leaving) => {
    const expected = (values: object) =>
      Object.fromEntries(Object.entries(values).map(([key, value]) => [key, expect.closeTo(value, 3)]));
    const anim = { in: id, out: id, inLen: 10, outLen: 10 };
    expect(animatedTransform({ ...clip, anim }, 15, frame)).toMatchObject(expected(entering));
    expect(animatedTransform({ ...clip, anim }, 105, frame)).toMatchObject(expected(leaving));
    expect(animatedTransform({ ...clip, anim }, 50, frame)).toEqual(animatedTransform(clip, 50, frame));
  });

  test("shakes by its first shake that is on, in step with others", () => {
    const shake = createEffect(effectById("shake")!);
    const still = animatedTransform({ ...clip, effects: [{ ...shake, enabled: false }] }, 50, frame);
    expect(still).toEqual(animatedTransform(clip, 50, frame));
    const shaken = animatedTransform({ ...clip, effects: [shake, shake] }, 50, frame);
    expect(shaken.scale).toBeCloseTo(1 + (1.2 * 18) / 500);
    expect(animatedTransform({ ...clip, start: 40, effects: [shake] }, 50, frame)).toEqual(shaken);
  });
});
