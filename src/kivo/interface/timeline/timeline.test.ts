/*
 * Checks the timeline's sums on plain data, without a page: rows, ruler, snapping, moves between
 * tracks, trims and sound peaks. Expected results are written out, except for the peaks, which are
 * compared with a direct reckoning over random samples. The tests share no state, so each can run
 * alone.
 */
import fc from "fast-check";
import { expect, test } from "vitest";
import { sampleFilm, voice } from "../../model/sample-film.ts";
import { peaksBetween } from "./clips/peak-pyramid.ts";
import { snapEdges, trackOffset, trimmedAlong } from "./hand/reckoning.ts";
import { layRows, rowAt, rulerSteps } from "./view/geometry.ts";

test("audio rows stand below a gap, which is no row", () => {
  const { tracks } = sampleFilm([]);
  // `layRows` goes by kind first and by the list's order only within a kind. Three video rows of
  // 50 end at 150, and the gap of 8 puts A3 at 158.
  const rows = layRows(tracks.map((track) => ({ ...track, height: 50 })).toReversed());
  expect(rows.list.map(({ track, y }) => `${track.name} ${y}`)).toEqual([
    ...["V1 0", "V2 50", "V3 100"],
    ...["A3 158", "A2 208", "A1 258"],
  ]);
  // A row holds its top pixel but not its bottom one: 150 is already gap, and 308 = 258 + 50 is
  // below the last row.
  const at = (y: number) => rowAt(rows, y)?.track.name;
  expect([at(149), at(150), at(157), at(158), at(308)]).toEqual([
    "V3",
    undefined,
    undefined,
    "A3",
    undefined,
  ]);
});

test.each([
  [4, 30, 30, 7.5],
  [40, 30, 2, 0.4],
  [2, 25, 50, 12.5],
  [0.5, 24, 240, 48],
  [0.02, 60, 7200, 1440],
])(
  "at %d pixels a frame and %d frames a second the ruler is divided by %d and %d",
  (ppf, fps, major, minor) => {
    // The major step is the first that takes at least 80 pixels: at 4 pixels and 30 frames a
    // second, 15 frames give 60 and 30 give 120. From one second to below ten it is quartered at
    // these rates, 30 / 4 = 7.5; shorter and longer ones are cut in five, 240 / 5 = 48.
    expect(rulerSteps(ppf, fps)).toEqual({ major, minor });
  },
);

test("the edge that is nearest to a point lands on it", () => {
  const points = [0, 100, 149.85];
  // The edges would land on 98 and 147, which lack 2 and 2.85 to a point; the smaller gap wins and
  // makes 88 into 90.
  expect(snapEdges([10, 59], 88, points, 4)).toEqual({ by: 90, hit: 100 });
  // Now 99 lacks 1 and 149 lacks 0.85, so the second edge decides, and the move is no whole
  // number.
  expect(snapEdges([10, 60], 89, points, 4)).toEqual({ by: 89.85, hit: 149.85 });
  // 80 and 130 are about 20 away from the nearest points, beyond the reach of 4.
  expect(snapEdges([10, 60], 70, points, 4)).toEqual({ by: 70, hit: null });
});

test("a pulled sound takes its picture the other way, a lone one goes with the hand", () => {
  const film = sampleFilm([["talk", "V1", 0, 50, { link: "pair" }], voice(0, 50), ["music", "A2", 0, 50]]);
  const [picture, sound, music] = film.clips;
  const track = (name: string) => film.tracks.find((each) => each.name === name)!.id;
  const pair = [picture!, sound!];
  // The answer is the picture's step even when the sound is held, so pulling the sound to A2
  // equals pulling the picture to V2: -1. A picture held over an audio track stays where it is, 0.
  expect([
    trackOffset(film, pair, sound!, track("A2")),
    trackOffset(film, pair, picture!, track("V2")),
    trackOffset(film, pair, picture!, track("A2")),
    trackOffset(film, [music!], music!, track("A3")),
  ]).toEqual([-1, -1, 0, 1]);
});

test("a trimmed edge doesn't stick to what moves with it", () => {
  const film = sampleFilm([
    ["talk", "V1", 0, 50, { link: "pair" }],
    voice(0, 50),
    ["cover", "V1", 50, 80],
    ["title", "V2", 50, 80],
  ]);
  const along = (options: { alone: boolean; ripple: boolean }) => [
    ...trimmedAlong(film, film.clips[0]!, "end", options),
  ];
  expect(along({ alone: false, ripple: false })).toEqual(["talk", "voice"]);
  expect(along({ alone: true, ripple: false })).toEqual(["talk"]);
  // Ripple adds the clip behind on the same track, but not `title`, which has the same times on
  // V2.
  expect(along({ alone: false, ripple: true })).toEqual(["talk", "voice", "cover"]);
});

test("the pyramid gives the same bars as every single pair", () => {
  const sound = fc.array(fc.float({ min: -1, max: 1, noNaN: true }), { minLength: 1, maxLength: 70 });
  // `from` goes up to 80 but there are at most 70 samples: past the end `within` is empty, and
  // both peaks must be 0.
  fc.assert(
    fc.property(sound, fc.nat(80), fc.nat(80), (samples, from, length) => {
      // Each sample becomes a pair of lowest and highest, so -0.5 gives -0.5 and 0. Adding 0 turns
      // -0 into 0, which `toEqual` tells apart.
      const data = Float32Array.from(
        samples.flatMap((value) => [Math.min(0, value) + 0, Math.max(0, value)]),
      );
      // The last pair counts too, hence the + 1: a length of 0 still takes one sample.
      const within = samples.slice(from, from + length + 1).map(Math.fround);
      expect(peaksBetween({ rate: 200, data }, from, from + length)).toEqual([
        Math.min(0, ...within) + 0,
        Math.max(0, ...within) + 0,
      ]);
    }),
  );
});
