/*
 * Checks the rules that titles, starters and motion presets have to keep. Small sample films go
 * in, with clips written as name, track, start and end; titles are inserted or motions applied,
 * and the outcome is read back as bars of text, overlapping clips or key values. The overlap test
 * and the first two motion tests run over whole lists, so a new entry there is tested without a
 * new line here.
 */
import { expect, test } from "vitest";
import { radians } from "../../../base/maths.ts";
import { clipValueAt } from "../evaluation/keyframes.ts";
import { overlaps } from "../operations/edges.ts";
import { clipEnd } from "../records/clip.ts";
import { bars, sampleFilm } from "../sample-film.ts";
import { MOTION } from "./motion.ts";
import { PROJECT_TEMPLATES } from "./starters.ts";
import { insertTitle, TITLES } from "./titles.ts";

const chapter = TITLES.find((title) => title.id === "chapter")!;

// The card's parts start at 0, 4 and 10 and end together after 4 × 30 = 120 frames, hence 100, 104
// and 110 to 220.
test("each layer of a title goes above the last one, and none under what is there", () => {
  expect(bars(insertTitle(sampleFilm([]), chapter, 100).project)).toEqual({
    V1: "Background 100-220",
    V2: "01 104-220",
    V3: "THE HOLLOW SEA 110-220",
  });
  // The talk covers the whole span, so a title on V1 would be hidden under it; the layers go to V3
  // and up.
  const busy = sampleFilm([["talk", "V2", 0, 300]]);
  expect(bars(insertTitle(busy, chapter, 100).project)).toEqual({
    V2: "talk 0-300 @0",
    V3: "Background 100-220",
    V4: "01 104-220",
    V5: "THE HOLLOW SEA 110-220",
  });
  // A track asked for by id is taken though the talk lies above it; the later layers still pass
  // over V2, which is busy.
  const target = busy.tracks.find((track) => track.name === "V1")!.id;
  expect(bars(insertTitle(busy, chapter, 100, target).project)).toMatchObject({
    V1: "Background 100-220",
    V3: "01 104-220",
    V4: "THE HOLLOW SEA 110-220",
  });
});

// At 29.97 a second, lengths such as 4 × 29.97 = 119.88 aren't whole, which tries the joins
// between neighbouring clips.
test.each([
  ...TITLES.map((title) => [title.name, insertTitle(sampleFilm([], 29.97), title, 7).project] as const),
  ...PROJECT_TEMPLATES.map((starter) => [starter.name, starter.build()] as const),
])("%s has no clips over each other", (_, project) => {
  const hidden = project.clips.filter((clip, index) =>
    project.clips
      .slice(0, index)
      .some((other) => other.track === clip.track && overlaps(clip, other.start, clipEnd(other))),
  );
  expect(hidden).toEqual([]);
});

test.each(MOTION.map((preset) => [preset.name, preset]))(
  "%s gives keys on whole frames in the clip, and the same ones again",
  (_, preset) => {
    // 3 frames leave hardly any room for keys; 149.85 is five seconds at 29.97, where 149 is the
    // last whole frame inside.
    for (const end of [3, 149.85]) {
      const [clip] = sampleFilm([["cover", "V1", 0, end]], 29.97).clips;
      const moved = preset.apply(clip!, 29.97, 1920, 1080);
      const frames = Object.values(moved.keys).map((keys) => keys.map((key) => key.f));
      expect(frames.length).toBeGreaterThan(0);
      for (const list of frames) {
        expect(list).toEqual([...new Set(list)].sort((a, b) => a - b));
        expect(list.every((f) => Number.isInteger(f) && f >= 0 && f < end)).toBe(true);
      }
      // A second go must replace the first one's keys and not build on them.
      expect(preset.apply(moved, 29.97, 1920, 1080)).toEqual(moved);
    }
  },
);

test.each(MOTION.map((preset) => [preset.name, preset]))(
  "%s plays about the clip as it stands, whatever its size",
  (_, { apply, group }) => {
    const [plain] = sampleFilm([["cover", "V1", 0, 240]]).clips;
    const still = { ...plain!.transform, x: 90, y: -60, scale: 0.5, scaleX: 1.5, scaleY: 0.8 };
    const placed = { ...plain!, transform: { ...still, rotation: 10, rotX: 20, rotY: 30, z: -300 } };
    const { keys } = apply(placed, 30, 1920, 1080);
    // Places in each key list where the clip must stand as it was: an entrance at its last key, an
    // exit at its first, an emphasis at both.
    const ends = { Enter: [-1], Exit: [0], Emphasis: [0, -1], "3D": [], Loop: [], Camera: [] }[group];
    for (const [path, list] of Object.entries(keys)) {
      const stands = placed.transform[path as "x"];
      for (const end of ends) expect(list.at(end)!.v).toBeCloseTo(stands, 5);
      const values = list.map(({ v }) => v);
      // Scale may stay up to a fifth above the clip's own throughout: 0.5 allows a smallest key of
      // 0.6.
      expect(Math.min(...values)).toBeLessThanOrEqual(path === "scale" ? 1.2 * stands : stands);
      expect(Math.max(...values)).toBeGreaterThanOrEqual(stands);
    }
  },
);

test.each(["kenburns", "pushIn", "pullOut", "panRight", "handheld", "dutch"])(
  "%s never shows what lies behind a picture that fills the frame",
  (id) => {
    const [clip] = sampleFilm([["cover", "V1", 0, 240]]).clips;
    for (const [width, height] of [
      [1920, 1080],
      [1080, 1920],
    ] as const) {
      const moved = MOTION.find((preset) => preset.id === id)!.apply(clip!, 30, width, height);
      for (let frame = 0; frame < 240; frame += 3) {
        const at = (path: "x" | "y" | "scale" | "rotation", still: number) =>
          clipValueAt(moved, path, still, frame);
        // Turning back by the rotation brings corners of the frame into the picture's own axes;
        // dividing by the scale then gives its unscaled pixels. At scale 1.1, unturned and
        // unmoved, 960 / 1.1 = 872.7, within the 960 that the picture has.
        const angle = radians(-at("rotation", 0));
        for (const [right, down] of [
          [width / 2 - at("x", 0), height / 2 - at("y", 0)],
          [-width / 2 - at("x", 0), height / 2 - at("y", 0)],
        ] as const) {
          const across = Math.abs(right * Math.cos(angle) - down * Math.sin(angle)) / at("scale", 1);
          const along = Math.abs(right * Math.sin(angle) + down * Math.cos(angle)) / at("scale", 1);
          expect(across).toBeLessThan(width / 2 + 0.01);
          expect(along).toBeLessThan(height / 2 + 0.01);
        }
      }
    }
  },
);

// Each key is written as frame=value. The last frame of 90 is 89, and in a frame of 1000 by 1000 a
// value of 12 is 1.2 % of a side.
test.each([
  ["popIn", 90, { scale: "0=0 15=1", opacity: "0=0 8=1" }],
  ["popOut", 90, { scale: "77=1 89=0", opacity: "83=1 89=0" }],
  ["float", 108, { y: "0=12 36=-12 72=12 107=-12" }],
  ["shake", 90, { x: "39=0 41=4.8 42=-7.2 44=9.6 45=-12 47=9.6 48=-7.2 50=4.8 51=0" }],
])("%s on %d frames", (id, end, expected) => {
  const [clip] = sampleFilm([["cover", "V1", 0, end]]).clips;
  const { keys } = MOTION.find((preset) => preset.id === id)!.apply(clip!, 30, 1000, 1000);
  const texts = Object.entries(keys).map(([path, list]) => [
    path,
    list.map((key) => `${key.f}=${Math.round(key.v * 10) / 10 + 0}`).join(" "),
  ]);
  expect(Object.fromEntries(texts)).toEqual(expected);
});
