/*
 * Checks how neighbours on a track shape a clip: two clips on A1 go through clipSound, and only
 * the gains and end it returns are compared, without playing anything.
 */
import { expect, test } from "vitest";
import { sampleFilm } from "../../../model/sample-film.ts";
import { clipSound } from "./clip-sound.ts";

const into = { transIn: { type: "cross", length: 10 } };

test.each([
  { name: "a cut with a transition", start: 100, fields: into, before: [1, 0.71, 0], after: [0, 0.71, 1] },
  { name: "a clip moved away from it", start: 101, fields: into, before: [1, 1, 1], after: [1, 1, 1] },
  {
    name: "a plain cut with a fade",
    start: 100,
    fields: { fadeIn: 10 },
    before: [1, 1, 1],
    after: [0, 0.5, 1],
  },
])("$name", ({ start, fields, before, after }) => {
  const film = sampleFilm([
    ["talk", "A1", 0, 100],
    ["music", "A1", start, 300, fields],
  ]);
  const [first, second] = film.clips.map((clip) => clipSound(film, clip));
  const rounded = (value: number) => Math.round(value * 100) / 100;
  // Frame 100 is the end of the first clip. At 95 five of the ten frames are left, so its gain is
  // sin(45°) = 0.71.
  expect([90, 95, 100].map((frame) => rounded(first.gainAt(frame)))).toEqual(before);
  expect([0, 5, 10].map((frame) => rounded(second.gainAt(start + frame)))).toEqual(after);
});

test("a clip is heard until the next one covers it, unless that is switched off", () => {
  const end = (enabled: boolean) => {
    const film = sampleFilm([
      ["talk", "A1", 0, 100],
      ["music", "A1", 60, 300, { enabled }],
    ]);
    // A clip that is switched off isn't heard, so clipSound skips it and the end stays at 100.
    return clipSound(film, film.clips[0]).end;
  };
  expect([end(true), end(false)]).toEqual([60, 100]);
});
