/*
 * Times `moveClips` on 200 of 2,000 clips against a limit taken in the same run, so both figures
 * rise and fall with the speed of the machine. The limit is a third of what a plain loop needs,
 * which walks through all the clips that stay once for each clip that arrives.
 */
import { type Figure, medianTime } from "../../../../tests/bench/figure.ts";
import { clipEnd } from "../records/clip.ts";
import { sampleFilm } from "../sample-film.ts";
import { takeOut } from "./pieces.ts";
import { moveClips } from "./placing.ts";

const tracks = ["V1", "V2", "V3", "A1", "A2"];
/**
 * Clips of 50 frames start every 60 on each of the five tracks: clip 7 lies on V3 from 60 to 110.
 */
const film = sampleFilm(
  Array.from({ length: 2000 }, (_, index) => {
    const start = 60 * Math.floor(index / tracks.length);
    return ["music", tracks[index % tracks.length]!, start, start + 50, { id: `clip ${index}` }];
  }),
);
const moving = new Set(film.clips.slice(900, 1100).map((clip) => clip.id));

/** Room for one clip after the other, each time through all that stay */
function moveOneByOne() {
  const moved = film.clips
    .filter((clip) => moving.has(clip.id))
    .map((clip) => ({ ...clip, start: clip.start + 25 }));
  let others = film.clips.filter((clip) => !moving.has(clip.id));
  for (const laid of moved)
    others = others.flatMap((clip) =>
      clip.track === laid.track ? takeOut(clip, laid.start, clipEnd(laid), film.fps) : [clip],
    );
  return [...others, ...moved];
}

const times = 20;
const repeat = (work: () => unknown) => () => {
  for (let time = 0; time < times; time++) work();
};

export default [
  {
    name: "Film: moving 200 of 2,000 clips, against a third of one by one",
    // One timed call holds 20 rounds, so `/ times` gives a single one.
    limit: async () => (await medianTime(repeat(moveOneByOne))) / times / 3,
    measure: async () => (await medianTime(repeat(() => moveClips(film, moving, 25, 0)))) / times,
  },
] satisfies readonly Figure[];
