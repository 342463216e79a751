/*
 * Fast-check rolls lists of plain numbers, and `tryEdits` turns each entry into an edit of the
 * film as it stands at that moment. Each result is committed to a history and handed to a `look`
 * function that throws on a broken film; afterwards the undo steps are walked back to the start.
 * `isWhole` and `hasOverlap` judge single films, `isInStep` compares linked clips. Edits that may
 * part picture and sound stay in a table of their own, so that the step check runs without them.
 */
import fc from "fast-check";
import { expect, test } from "vitest";
import { createKivoHistory } from "./history.ts";
import { type Ids, setTransition, tracksOf, withLinkedClips } from "./operations/changes.ts";
import { closeGap, deleteClips, freezeFrame, splitClips } from "./operations/cutting.ts";
import { isBefore, overlaps, touches } from "./operations/edges.ts";
import { moveClips, pasteClips, placeMedia } from "./operations/placing.ts";
import { setClipSpeed, slipClip } from "./operations/timing.ts";
import { rollEdit, trimClip } from "./operations/trimming.ts";
import { clipEnd, type KivoClip } from "./records/clip.ts";
import { type KivoProject, mediaOf } from "./records/project.ts";
import { bars, firstFrame, sampleFilm, sampleMedia } from "./sample-film.ts";

/** Numbers that an edit makes of what it needs: a clip, a frame, an amount */
interface Chance {
  readonly clip: KivoClip;
  readonly group: Ids;
  readonly frame: number;
  readonly by: number;
  /**
   * Id of a track in the film that is about to be edited
   */
  readonly track: string;
  readonly flag: boolean;
}

type Edit = (film: KivoProject, chance: Chance) => KivoProject;

const edge = (flag: boolean) => (flag ? "start" : "end");

/** These keep picture and sound in step whatever comes before. */
const inStep: { readonly [name: string]: Edit } = {
  insert: (film, { frame, track }) =>
    placeMedia(film, sampleMedia.talk, track, frame, { inSec: 2, outSec: 5, insert: true }).project,
  still: (film, { frame, track }) =>
    placeMedia(film, sampleMedia.cover, track, frame, { insert: true }).project,
  split: (film, { group, frame }) => splitClips(film, group, frame),
  slip: (film, { clip, by }) => slipClip(film, clip.id, by),
  trim: (film, { clip, by, flag }) => trimClip(film, clip.id, edge(flag), by, false),
  "trim alone": (film, { clip, by, flag }) => trimClip(film, clip.id, edge(flag), by, false, true),
  "ripple trim": (film, { clip, by, flag }) => trimClip(film, clip.id, edge(flag), by, true),
  "ripple delete": (film, { group }) => deleteClips(film, group, true),
  "close a gap": (film, { track, frame }) =>
    tracksOf(film, "video").some(({ id }) => id === track) ? closeGap(film, track, frame) : film,
  roll: (film, { clip, by }) => {
    // Without a neighbour the same film object comes back, which counts as no edit in `tryEdits`.
    const next = film.clips.find((other) => touches(clip, other));
    return next ? rollEdit(film, clip.id, next.id, by) : film;
  },
};

/**
 * The exponent keeps the speed above zero: 60 gives 2, -60 gives 0.5, and the ends of the range,
 * ±200, give about 10 and 0.1.
 */
const speed: Edit = (film, { clip, by }) => setClipSpeed(film, new Set([clip.id]), 2 ** (by / 60));

/**
 * Several of these take a single clip without its partners, so they are kept out of the test for
 * lips.
 */
const others: { readonly [name: string]: Edit } = {
  reverse: (film, { clip }) => setClipSpeed(film, new Set([clip.id]), clip.speed, !clip.reverse),
  place: (film, { frame, track }) => placeMedia(film, sampleMedia.talk, track, frame).project,
  move: (film, { group, by, flag }) => moveClips(film, group, by, flag ? 1 : -1),
  "move in": (film, { group, by }) => moveClips(film, group, by, 0, true),
  "move alone": (film, { clip, by }) => moveClips(film, new Set([clip.id]), by, 0),
  paste: (film, { group, frame }) => pasteClips(film, group, frame).project,
  delete: (film, { group, flag }) => deleteClips(film, group, flag),
  freeze: (film, { clip, frame }) => freezeFrame(film, clip.id, frame),
  close: (film, { track, frame }) => closeGap(film, track, frame),
  // The rolled frame serves as length here, so a transition of 0 or of 700 frames is asked for
  // too.
  dissolve: (film, { clip, frame }) => setTransition(film, clip.id, { type: "cross", length: frame }),
};

/**
 * Only `frame`, `by` and `flag` are used as rolled; the other numbers are reduced by a remainder
 * to what the film or the table has at that moment.
 */
const chances = fc.array(
  fc.record({
    edit: fc.nat({ max: 99 }),
    clip: fc.nat({ max: 99 }),
    track: fc.nat({ max: 9 }),
    frame: fc.integer({ min: 0, max: 700 }),
    by: fc.integer({ min: -200, max: 200 }),
    flag: fc.boolean(),
  }),
  { maxLength: 14 },
);

/**
 * Three takes of three seconds: at 30 frames a second each fills 90 frames, so the first two meet
 * at 90 and a gap lies before the one at 200. One clip is reversed from the outset.
 */
const start = (fps: number) => {
  let film = sampleFilm([], fps);
  for (const frame of [0, 90, 200])
    film = placeMedia(film, sampleMedia.talk, undefined, frame, { inSec: 1, outSec: 4 }).project;
  return setClipSpeed(film, new Set([film.clips[2]!.id]), 1, true);
};

/** Does random edits, looks at the film after each, and takes all of them back. */
function tryEdits(edits: { readonly [name: string]: Edit }, fps: number, look: (film: KivoProject) => void) {
  const list = Object.entries(edits);
  fc.assert(
    fc.property(chances, (rolled) => {
      const history = createKivoHistory(start(fps));
      // One entry for each state that undo has to give back, the start included
      const films = [history.doc];
      const told = [JSON.stringify(bars(history.doc))];
      for (const { edit, clip, track, ...rest } of rolled) {
        const film = history.doc;
        // In an empty film the remainder is NaN and nothing is picked; the edits end there, but
        // undo is still checked.
        const picked = film.clips[clip % film.clips.length];
        if (!picked) break;
        // With the 20 edits of both tables a roll of 47 picks index 7, "ripple delete".
        const [name, change] = list[edit % list.length]!;
        const group = withLinkedClips(film, new Set([picked.id]));
        const chance = { ...rest, group, clip: picked, track: film.tracks[track % film.tracks.length]!.id };
        history.commit(change(film, chance));
        told.push(
          `${name} ${picked.name} ${picked.start} ${JSON.stringify(rest)}: ${JSON.stringify(bars(history.doc))}`,
        );
        // An edit that returns the same object must leave no undo step, or the walk back would be
        // out of line with `films`.
        if (history.doc !== film) films.push(history.doc);
        try {
          look(history.doc);
        } catch (error) {
          throw new Error(`${(error as Error).message}\n${told.join("\n")}`);
        }
      }
      // Compared by identity: undo must return the very objects. After three changes `films` holds
      // four, three are popped here, and the first is left for the last check.
      while (history.canUndo) {
        expect(history.doc).toBe(films.pop());
        history.undo();
      }
      expect(history.doc).toBe(films[0]);
    }),
    { numRuns: 1000, seed: 42 },
  );
}

function isWhole(film: KivoProject): void {
  for (const clip of film.clips) {
    const media = mediaOf(film, clip)!;
    if (clip.start < 0 || isBefore(clip.length, 1)) throw new Error("A clip has no place");
    if (clip.in < 0) throw new Error("A clip begins before its media");
    // Frames of media that the clip uses up: 90 frames at speed 2 take 180. A frozen clip stays at
    // one picture and takes none.
    const used = clip.freeze ? 0 : clip.length * clip.speed;
    // Clips end on whole frames, media anywhere.
    if (media.kind !== "image" && clip.in * film.fps + used > media.duration * film.fps + 0.51 + clip.speed)
      throw new Error("A clip goes on behind its media");
    // An edit that takes away the clip before must therefore drop the transition as well.
    if (clip.transIn && !film.clips.some((other) => touches(other, clip)))
      throw new Error("A transition comes from nowhere");
  }
}

const hasOverlap = (film: KivoProject): boolean =>
  film.clips.some((clip) =>
    film.clips.some(
      (other) => clip !== other && clip.track === other.track && overlaps(clip, other.start, clipEnd(other)),
    ),
  );

/** Partners that play at the same time play the same moment of their film. */
function isInStep(film: KivoProject): void {
  // The media frame shown at a project frame: ten frames after the start at speed 2 it is 20 past
  // the first one, or 20 before it in a reversed clip.
  const momentAt = (clip: KivoClip, frame: number) =>
    firstFrame(clip, film.fps) + (frame - clip.start) * clip.speed * (clip.reverse ? -1 : 1);
  for (const picture of film.clips)
    for (const sound of film.clips) {
      // Without the first condition, clips with no link would count as partners of each other.
      if (picture.link === undefined || picture.link !== sound.link) continue;
      // The first frame that both play: for 0 to 90 and 60 to 150 it is 60. Partners that share no
      // frame are skipped.
      const frame = Math.max(picture.start, sound.start);
      if (frame >= Math.min(clipEnd(picture), clipEnd(sound))) continue;
      // Half a frame goes where a reversed clip is rounded at the start of its media.
      if (Math.abs(momentAt(picture, frame) - momentAt(sound, frame)) > 0.51 * picture.speed)
        throw new Error("Lips are out of step");
    }
}

test.each([30, 29.97])(
  "random edits at %d frames a second leave a whole film, and undo gives it back",
  (fps) => {
    tryEdits({ ...inStep, ...others }, fps, (film) => {
      isWhole(film);
      if (hasOverlap(film)) throw new Error("Two clips lie over each other");
    });
    // Speed changes join only in this run, which doesn't ask whether clips overlap.
    tryEdits({ ...inStep, ...others, speed }, fps, isWhole);
  },
);

test.each([30, 29.97])("random cuts, trims and speeds at %d frames a second keep lips in step", (fps) => {
  // What lies over other clips can't be moved with all that is behind one of them.
  const fittingSpeed: Edit = (film, chance) => {
    const changed = speed(film, chance);
    // A change that leads to an overlap is dropped by returning the film from before, so it adds
    // no undo step.
    return hasOverlap(changed) ? film : changed;
  };
  tryEdits({ ...inStep, speed: fittingSpeed }, fps, isInStep);
});
