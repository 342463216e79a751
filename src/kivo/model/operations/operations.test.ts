import { describe, expect, test } from "vitest";
import { sourceTimeAt } from "../evaluation/clip-values.ts";
import { hasKeyframeAt, makeKeyframe, setKeyframe } from "../evaluation/keyframes.ts";
import { defaultText } from "../records/contents.ts";
import type { KivoProject } from "../records/project.ts";
import { bars, sampleFilm, sampleMedia, voice } from "../sample-film.ts";
import { addTrack, findFreeTrack, setTransition, updateTrack } from "./changes.ts";
import { closeGap, deleteClips, deleteTrack, freezeFrame, splitClips } from "./cutting.ts";
import { addClip, copyClips, moveClips, pasteClips, pasteCopies, placeMedia } from "./placing.ts";
import { nearestSnap, snapPoints } from "./snapping.ts";
import { setClipSpeed, slipClip } from "./timing.ts";
import { rollEdit, trimClip, trimToPlayhead } from "./trimming.ts";

const ids = (...names: string[]) => new Set(names);
const trackId = (project: KivoProject, name: string) =>
  project.tracks.find((track) => track.name === name)!.id;
const clipOf = (project: KivoProject, id: string) => project.clips.find((clip) => clip.id === id)!;
const cross = { type: "cross", length: 30 };

/**
 * The voice has the id "voice" and the link "pair", but `bars` calls it "talk" like its picture.
 * The title touches the end of the talk, which transitions need.
 */
const pair = sampleFilm([["talk", "V1", 0, 100, { link: "pair" }], voice(0, 100), ["title", "V1", 100, 150]]);

describe("laying clips down", () => {
  test("over others keeps what is outside, with its part of the media", () => {
    const film = sampleFilm([
      ["talk", "V1", 0, 30, { link: "pair", fadeOut: 5 }],
      ["cover", "V2", 10, 20],
    ]);
    // The last number counts tracks: 1 takes a picture one down, from V2 to V1, and −1 takes it
    // one up.
    const laid = moveClips(film, ids("cover"), 0, 1);
    expect(bars(laid)).toEqual({ V1: "talk 0-10 @0, cover 10-20, talk 20-30 @20" });
    // Both pieces take the place of the old clip in the list, before the cover. The fade belongs
    // to the end, so only the right piece keeps its 5 frames.
    expect(laid.clips.map((clip) => [clip.link, clip.fadeOut])).toEqual([
      ["pair", 0],
      ["pair", 5],
      [undefined, 0],
    ]);
  });

  test("of a reversed clip leaves each piece showing what it showed", () => {
    // For a reversed clip `in` is the media time at its end: 30 frames there, and 30 + 90 = 120 at
    // its start. The right piece begins 60 frames further on, at 120 − 60 = 60.
    const film = sampleFilm([
      ["talk", "V1", 0, 90, { reverse: true, in: 1 }],
      ["cover", "V2", 30, 60],
    ]);
    expect(bars(moveClips(film, ids("cover"), 0, 1)).V1).toBe("talk 0-30 @120, cover 30-60, talk 60-90 @60");
  });

  test("by insert opens the tracks of the voices, too, and keeps them linked with their pictures", () => {
    const film = sampleFilm([
      ["talk", "V1", 20, 100, { link: "pair" }],
      voice(0, 100),
      ["music", "A2", 0, 200],
    ]);
    const { project } = placeMedia(film, sampleMedia.cover, trackId(film, "V1"), 40, { insert: true });
    expect(bars(project)).toEqual({
      V1: "talk 20-40 @0, cover 40-190, talk 190-250 @20",
      A1: "talk 0-40 @0, talk 190-250 @40",
      A2: "music 0-200 @0",
    });
    // The two right pieces must share a link of their own. With the old one, all four pieces would
    // count as one group.
    const later = project.clips.filter((clip) => clip.start === 190);
    expect(later[0]!.link).toBe(later[1]!.link);
    expect(later[0]!.link).not.toBe("pair");
  });

  test("by insert leaves locked tracks alone", () => {
    const film = updateTrack(pair, trackId(pair, "A1"), { locked: true });
    const { project } = placeMedia(film, sampleMedia.cover, undefined, 100, { insert: true });
    expect(bars(project)).toEqual({ V1: "talk 0-100 @0, cover 100-250, title 250-300", A1: "talk 0-100 @0" });
  });

  test("makes a linked pair of a film, next to the line between picture and sound", () => {
    const { project, ids: made } = placeMedia(sampleFilm([]), sampleMedia.talk, undefined, 10, {
      inSec: 2,
      outSec: 6,
    });
    expect(bars(project)).toEqual({ V1: "talk 10-130 @60", A1: "talk 10-130 @60" });
    expect(made).toEqual(project.clips.map((clip) => clip.id));
    expect(project.clips[0]!.link).toBe(project.clips[1]!.link);
  });

  test("over somebody who speaks leaves the voice, unless its picture goes as well", () => {
    // Lays the first second of the talk, 30 frames, over the pair at 20.
    const lay = (track: string, audioTrack?: string) =>
      bars(
        placeMedia(pair, sampleMedia.talk, trackId(pair, track), 20, {
          outSec: 1,
          ...(audioTrack && { audioTrack: trackId(pair, audioTrack) }),
        }).project,
      );
    const cut = "talk 0-20 @0, talk 20-50 @0, talk 50-100 @50";
    // Above the speaker the new sound finds A1 taken and goes to A2.
    expect(lay("V2")).toMatchObject({ V2: "talk 20-50 @0", A1: "talk 0-100 @0", A2: "talk 20-50 @0" });
    // `toEqual` also proves that A2 stays empty: the old voice is cut with its picture, and the
    // new sound takes its place.
    expect(lay("V1")).toEqual({ V1: `${cut}, title 100-150`, A1: cut });
    // A sound track that is asked for wins, even though the voice there loses 30 frames while its
    // picture stays.
    expect(lay("V2", "A1").A1).toBe(cut);
  });

  test("of stills at a broken rate leaves neither overlap nor splinter", () => {
    let film = sampleFilm([], 29.97);
    // Five seconds at 29.97 are 149.85 frames, so these starts are the ends of the stills before
    // them.
    for (const start of [0, 149.85, 299.7])
      film = placeMedia(film, sampleMedia.cover, undefined, start).project;
    expect(bars(film)).toEqual({ V1: "cover 0-149.85, cover 149.85-299.7, cover 299.7-449.55" });
    const last = film.clips.at(-1)!;
    // A transition needs two clips that touch, so the tiny errors of such sums must not count as a
    // gap.
    expect(setTransition(film, last.id, cross).clips.at(-1)!.transIn).toEqual(cross);
    // From 149.85 to 150 only 0.15 of a frame of the second still is left over. That is shorter
    // than a frame, so it goes altogether, and the third one loses its first 0.15.
    expect(bars(placeMedia(film, sampleMedia.cover, undefined, 150).project).V1).toBe(
      "cover 0-149.85, cover 150-299.85, cover 299.85-449.55",
    );
  });
});

describe("moving", () => {
  test("takes picture and sound apart or together, and stops the selection as a whole", () => {
    // The talk already starts at 0, so nothing moves to the left. A step of −1 leads away from the
    // line between picture and sound: up to V2 for the picture, down to A2 for the voice.
    expect(bars(moveClips(pair, ids("talk", "voice"), -20, -1))).toEqual({
      V1: "title 100-150",
      V2: "talk 0-100 @0",
      A2: "talk 0-100 @0",
    });
    const stacked = sampleFilm([
      ["low", "V1", 10, 20],
      ["high", "V2", 10, 20],
    ]);
    // Only one track is free above `high`, so both go up by one instead of two and keep their
    // distance.
    expect(bars(moveClips(stacked, ids("low", "high"), 0, -2))).toEqual({
      V3: "high 10-20",
      V2: "low 10-20",
    });
    // With V3 locked there is no step left that both could take.
    const locked = updateTrack(stacked, trackId(stacked, "V3"), { locked: true });
    expect(moveClips(locked, ids("low", "high"), 0, -2)).toBe(locked);
  });

  test("keeps a transition while both its clips move", () => {
    const film = setTransition(pair, "title", cross);
    // The transition hangs on the cut between the clips. It lasts while they move by the same
    // amount, and goes when either one leaves, whichever side that is. The property itself must be
    // gone, not just undefined.
    expect(clipOf(moveClips(film, ids("talk", "title"), 10, 0), "title").transIn).toEqual(cross);
    expect(clipOf(moveClips(film, ids("title"), 10, 0), "title")).not.toHaveProperty("transIn");
    expect(clipOf(moveClips(film, ids("talk"), 200, 0), "title")).not.toHaveProperty("transIn");
  });

  test("by insert moves later clips on by what arrives", () => {
    const film = sampleFilm([
      ["a", "V1", 0, 50],
      ["b", "V1", 50, 80],
      ["c", "V2", 0, 20],
    ]);
    const moved = moveClips(film, ids("c"), 50, 1, true);
    // The arriving clip is 20 frames long, so `b` moves from 50 to 70.
    expect(bars(moved)).toEqual({ V1: "a 0-50, c 50-70, b 70-100" });
    // An undo step holds only the records that changed.
    expect(moved.clips[0]).toBe(film.clips[0]);
    expect(moved.tracks).toBe(film.tracks);
  });
});

describe("copies", () => {
  test("keep their distances and links, and go over what is there", () => {
    // The copies cover 120 to 220, so of the title only 100 to 120 is left.
    const { project, ids: made } = pasteClips(pair, ids("talk", "voice"), 120);
    expect(bars(project)).toEqual({
      V1: "talk 0-100 @0, title 100-120, talk 120-220 @0",
      A1: "talk 0-100 @0, talk 120-220 @0",
    });
    const [picture, sound] = made.map((id) => clipOf(project, id));
    expect(picture!.link).toBe(sound!.link);
    expect(picture!.link).not.toBe("pair");
  });

  test("hang on the copy of their parent, which may be gone by then", () => {
    const { clips } = sampleFilm([
      ["handle", "V2", 0, 50],
      ["title", "V1", 0, 50, { parent: "handle" }],
      ["other", "V3", 0, 50, { parent: "elsewhere" }],
    ]);
    // Pasted clips are appended in the order they were copied, so the last three match `clips`. A
    // parent among the copies is replaced by its copy; "elsewhere" wasn't copied and is kept as it
    // is.
    const [handle, title, other] = pasteCopies(pair, clips, 200).project.clips.slice(-3);
    expect([title!.parent, other!.parent]).toEqual([handle!.id, "elsewhere"]);
  });

  test("from a track that is gone find another one", () => {
    const [clip] = sampleFilm([["elsewhere", "V1", 0, 50]]).clips;
    // The talk fills V1 from 20 to 70, so the clip goes above it.
    expect(bars(pasteCopies(pair, [clip!], 20).project)).toMatchObject({ V2: "elsewhere 20-70" });
  });

  test("dragged away leave the dragged clip whole", () => {
    expect(bars(copyClips(pair, ids("title"), 0, -1).project)).toMatchObject({
      V1: "talk 0-100 @0, title 100-150",
      V2: "title 100-150",
    });
  });
});

describe("cutting", () => {
  test("keeps left with left and right with right", () => {
    const film = splitClips(pair, ids("talk", "voice"), 40);
    expect(bars(film)).toMatchObject({
      V1: "talk 0-40 @0, talk 40-100 @40, title 100-150",
      A1: "talk 0-40 @0, talk 40-100 @40",
    });
    const links = film.clips.map((clip) => clip.link);
    // Pieces lie side by side in the list: picture left and right, then voice left and right.
    // Comparing with `links[1]` says that both right pieces share a link whose value can't be
    // known beforehand.
    expect(links).toEqual(["pair", links[1], "pair", links[1], undefined]);
    expect(links[1]).not.toBe("pair");
  });

  test("a title leaves the way in to the left piece and the way out to the right one", () => {
    const film = sampleFilm([
      [
        "title",
        "V1",
        0,
        90,
        {
          text: { ...defaultText(), animIn: "slideUp", animOut: "fade" },
          anim: { in: "pop", out: "drop", inLen: 10, outLen: 10 },
        },
      ],
    ]);
    // A title has two sets of animations, one in its text and one on the clip, and a cut must
    // divide both. Otherwise the title would leave and come in again in the middle.
    const [left, right] = splitClips(film, ids("title"), 45).clips;
    expect([left!.text!.animIn, left!.text!.animOut, left!.anim!.in, left!.anim!.out]).toEqual([
      "slideUp",
      "none",
      "pop",
      "none",
    ]);
    expect([right!.text!.animIn, right!.text!.animOut, right!.anim!.in, right!.anim!.out]).toEqual([
      "none",
      "fade",
      "none",
      "drop",
    ]);
  });

  test("out with ripple closes by what went, each track for itself", () => {
    const film = sampleFilm([
      ["a", "V1", 0, 10],
      ["b", "V1", 20, 30],
      ["c", "V1", 30, 40],
      ["d", "V2", 30, 40],
    ]);
    // Ripple takes away the lengths of what went, 10 + 10, and not the gap from 10 to 20: `c`
    // moves from 30 to 10. V2 lost nothing, so `d` stays.
    expect(bars(deleteClips(film, ids("a", "b"), true))).toEqual({ V1: "c 10-20", V2: "d 30-40" });
    // Frame 15 lies in the gap from 10 to 20, and all that follows moves up by 10. Frame 25 is
    // inside `b`, where there is no gap to close.
    expect(bars(closeGap(film, trackId(film, "V1"), 15))).toEqual({
      V1: "a 0-10, b 10-20, c 20-30",
      V2: "d 30-40",
    });
    expect(closeGap(film, trackId(film, "V1"), 25)).toBe(film);
  });

  test.each([
    ["later", 110, "talk 0-50 @0, talk 60-150 @40"],
    ["earlier", 85, "talk 0-50 @0, talk 50-150 @30"],
  ])("out with ripple keeps lips in step where the next voice begins %s than its picture", (_, at, A1) => {
    const film = sampleFilm([
      ["talk", "V1", 0, 50, { link: "one" }],
      ["talk", "A1", 0, 50, { id: "first", link: "one" }],
      ["talk", "V1", 50, 100, { id: "out", link: "two" }],
      ["talk", "A1", 50, at, { id: "its voice", link: "two" }],
      ["talk", "V1", 100, 200, { id: "next", link: "three", in: 1 }],
      ["talk", "A1", at, 200, { id: "last", link: "three", in: 1 + (at - 100) / 30 }],
    ]);
    const closed = deleteClips(film, ids("out", "its voice"), true);
    expect(bars(closed)).toEqual({ V1: "talk 0-50 @0, talk 50-150 @30", A1 });
  });

  test("what was inserted between two who speak goes without a trace, by ripple and with its gap", () => {
    const film = sampleFilm([
      ["talk", "V1", 0, 60, { link: "one" }],
      ["talk", "A1", 0, 60, { id: "first", link: "one" }],
      ["talk", "V1", 60, 120, { id: "next", link: "two", in: 2 }],
      ["talk", "A1", 60, 120, { id: "last", link: "two", in: 2 }],
      ["music", "A1", 130, 160],
      ["music", "A2", 0, 300, { id: "below" }],
    ]);
    const track = trackId(film, "V1");
    const { project, ids: cover } = placeMedia(film, sampleMedia.cover, track, 60, { insert: true });
    // The cover opens A1 as well: the second voice and the music behind it move on by its 150
    // frames.
    expect(bars(project).A1).toBe("talk 0-60 @0, talk 210-270 @60, music 280-310 @0");
    expect(bars(deleteClips(project, ids(...cover), true))).toEqual(bars(film));
    // Frame 70 is inside the gap from 60 to 210 that the cover leaves. The voice follows its
    // picture back by 150, and the music behind takes the same way, though it has no picture.
    expect(bars(closeGap(deleteClips(project, ids(...cover)), track, 70))).toEqual(bars(film));
  });

  test("out with ripple leaves voices alone whose pictures stay", () => {
    const film = sampleFilm([
      ["talk", "V2", 0, 30, { id: "over", link: "over" }],
      ["talk", "A1", 0, 30, { id: "its voice", link: "over" }],
      ["talk", "V1", 40, 100, { link: "pair" }],
      voice(40, 100),
      ["music", "A1", 110, 200],
    ]);
    const closed = deleteClips(film, ids("over", "its voice"), true);
    // The voice stays because its picture on V1 does. The music should move up by 30 to 80, but
    // the voice ends at 100, so it stops there.
    expect(bars(closed)).toEqual({ V1: "talk 40-100 @0", A1: "talk 40-100 @0, music 100-190 @0" });
  });

  test("a freeze frame looks like its frame", () => {
    // A linear key from 1 to 2 over 100 frames gives a scale of 1.5 at frame 50. The still has to
    // carry that value itself, since it has no keys.
    const moving = setKeyframe(setKeyframe(pair.clips[0]!, "scale", 0, 1, "linear"), "scale", 100, 2);
    const film = { ...pair, clips: [{ ...moving, reverse: true }, ...pair.clips.slice(1)] };
    const frozen = freezeFrame(film, "talk", 50);
    expect(bars(frozen).V1).toBe("talk 0-50 @100, talk (freeze) 50-110 @49, talk 110-160 @50, title 160-210");
    // `freezeFrame` appends the still as the last clip.
    const still = frozen.clips.at(-1)!;
    expect(still).toMatchObject({ keys: {}, transform: { scale: 1.5 }, freeze: true });
    // Frame 100 is deep inside the still, and the moment must be the same as at its start.
    expect(sourceTimeAt(still, 100, 30, sampleMedia.talk)).toBeCloseTo(49 / 30);
  });

  test("a clip that is frozen at its first frame comes in with the still, and goes on from it", () => {
    const film = sampleFilm([
      ["cover", "V1", 0, 60],
      ["talk", "V1", 60, 120, { transIn: cross, fadeIn: 90, in: 1 }],
    ]);
    const frozen = freezeFrame(film, "talk", 60);
    expect(bars(frozen).V1).toBe("cover 0-60, talk (freeze) 60-120 @30, talk 120-180 @30");
    // The order is cover, talk, still. The still takes over the transition and the fade, cut from
    // 90 to its own 60 frames; the talk behind it keeps neither, or it would come in twice.
    expect(frozen.clips.map(({ transIn, fadeIn }) => [transIn, fadeIn])).toEqual([
      [undefined, 0],
      [undefined, 0],
      [cross, 60],
    ]);
  });
});

describe("trimming", () => {
  const film = sampleFilm([
    ["before", "V1", 0, 50],
    ["talk", "V1", 60, 160, { in: 1, link: "pair", fadeOut: 80 }],
    voice(60, 160, { in: 1 }),
    ["after", "V1", 200, 240],
  ]);

  test.each([
    ["start", -100, "talk 50-160 @20"],
    ["start", 1000, "talk 159-160 @129"],
    ["end", 1000, "talk 60-200 @30"],
    ["end", -1000, "talk 60-61 @30"],
  ] as const)(
    "the %s by %i stops at a neighbour or at one frame, with the voice",
    (edge, frames, expected) => {
      const trimmed = trimClip(film, "talk", edge, frames, false);
      expect(bars(trimmed)).toEqual({ V1: `before 0-50, ${expected}, after 200-240`, A1: expected });
      const { fadeOut, length } = clipOf(trimmed, "talk");
      // A fade can't be longer than its clip: with one frame left, 80 becomes 1.
      expect(fadeOut).toBe(Math.min(80, length));
    },
  );

  // The media is 300 frames long, with 30 of them before the clip. Reversed, the head reaches into
  // what comes later, 300 − 130 = 170 frames, and the tail into the first 30. At double speed 30
  // frames of media fill only 15 of the film, so the start stops at 185.
  test.each([
    [{ in: 1 }, "talk 170-300 @0", "talk 200-470 @30"],
    [{ in: 1, reverse: true }, "talk 30-300 @300", "talk 200-330 @130"],
    [{ in: 1, speed: 2 }, "talk 185-300 @0", "talk 200-335 @30"],
  ])("stops at the ends of the media: %o", (fields, start, end) => {
    const alone = sampleFilm([["talk", "V1", 200, 300, fields]]);
    expect(bars(trimClip(alone, "talk", "start", -500, false)).V1).toBe(start);
    expect(bars(trimClip(alone, "talk", "end", 500, false)).V1).toBe(end);
  });

  test("alone leaves the voice as it is", () => {
    expect(bars(trimClip(film, "talk", "end", -10, false, true)).A1).toBe("talk 60-160 @30");
  });

  test("with ripple keeps the clip in its place, and later clips follow", () => {
    // The clip keeps its start at 60 and gives up 10 frames of media, so its end and all behind it
    // come 10 earlier.
    expect(bars(trimClip(film, "talk", "start", 10, true))).toEqual({
      V1: "before 0-50, talk 60-150 @40, after 190-230",
      A1: "talk 60-150 @40",
    });
    expect(bars(trimToPlayhead(pair, undefined, 40, "head"))).toEqual({
      V1: "talk 0-60 @40, title 60-110",
      A1: "talk 0-60 @40",
    });
    // What lies after 100 goes, 60 frames, and `after` moves from 200 to 140. The gap of 40 before
    // it stays.
    expect(bars(trimToPlayhead(film, undefined, 100, "tail"))).toEqual({
      V1: "before 0-50, talk 60-100 @30, after 140-180",
      A1: "talk 60-100 @30",
    });
  });

  test("with ripple takes voices along that begin before their pictures", () => {
    const early = sampleFilm([
      ["cover", "V1", 0, 100],
      ["music", "A1", 0, 80],
      ["talk", "V1", 100, 200, { in: 1, link: "pair" }],
      voice(80, 200, { in: 1 / 3 }),
    ]);
    // Picture and voice both come 30 earlier and so stay 20 apart. The voice then starts at 50,
    // and the music gives up its last 30 frames for it.
    expect(bars(trimClip(early, "cover", "end", -30, true))).toEqual({
      V1: "cover 0-70, talk 70-170 @30",
      A1: "music 0-50 @0, talk 50-170 @10",
    });
  });

  test("with ripple takes the same stretch from picture and voice where these begin apart", () => {
    const split = sampleFilm([
      ["talk", "V1", 0, 100, { id: "before", link: "before" }],
      ["talk", "A1", 0, 110, { id: "its voice", link: "before" }],
      ["talk", "V1", 100, 200, { link: "pair", in: 1 }],
      voice(110, 200, { in: 4 / 3 }),
    ]);
    expect(bars(trimClip(split, "talk", "start", 50, true))).toEqual({
      V1: "talk 0-100 @0, talk 100-150 @80",
      A1: "talk 0-110 @0, talk 110-150 @90",
    });
    expect(bars(trimClip(split, "before", "end", 20, true))).toEqual({
      V1: "talk 0-120 @0, talk 120-220 @30",
      A1: "talk 0-130 @0, talk 130-220 @40",
    });
  });

  test("takes a transition away when its cut opens, and shortens it with its clips", () => {
    const joined = setTransition(pair, "title", cross);
    expect(clipOf(trimClip(joined, "talk", "end", -5, false), "title")).not.toHaveProperty("transIn");
    // Of the title 9 frames are left, so a transition of 30 no longer fits.
    expect(clipOf(trimClip(joined, "title", "end", -41, false), "title").transIn!.length).toBe(8);
  });

  test("by rolling keeps both clips inside their media, also reversed ones", () => {
    const roll = (fields: object, by: number) =>
      bars(
        rollEdit(
          sampleFilm([
            ["talk", "V1", 0, 100, { in: 1, ...fields }],
            ["talk", "V1", 100, 200, { id: "next", in: 2, ...fields }],
          ]),
          "talk",
          "next",
          by,
        ),
      ).V1;
    // The second clip has 60 frames of media before its first, so the cut stops at 40, not at one
    // frame of the first clip.
    expect(roll({}, -500)).toBe("talk 0-40 @30, talk 40-200 @0");
    // Reversed, the first clip goes on into the media before its `in`, which holds 30 frames, and
    // the cut stops at 130.
    expect(roll({ reverse: true }, 500)).toBe("talk 0-130 @130, talk 130-200 @130");
    expect(roll({}, 500)).toBe("talk 0-199 @30, talk 199-200 @159");
  });
});

describe("timing", () => {
  test("slips a pair as far as both can go", () => {
    const film = sampleFilm([["talk", "V1", 20, 100, { in: 1, link: "pair" }], voice(0, 100, { in: 1 / 3 })]);
    // The voice has only 10 frames before its `in`, so both slip by 10 instead of 20. Letting the
    // picture go further would put the lips out of step.
    expect(bars(slipClip(film, "talk", -20))).toEqual({ V1: "talk 20-100 @20", A1: "talk 0-100 @0" });
  });

  test("speeds a pair up from its starts, and keeps it in step when they differ", () => {
    expect(bars(setClipSpeed(pair, ids("talk"), 2, true))).toEqual({
      V1: "talk 0-50 @100, title 100-150",
      A1: "talk 0-50 @100",
    });
    // Taken to the letter, 0.01 would make 5,000 frames of the 50; 1,000 is what a speed of 0.05
    // gives.
    expect(clipOf(setClipSpeed(pair, ids("title"), 0.01), "title").length).toBe(1000);
    const film = sampleFilm([["talk", "V1", 20, 100, { in: 2 / 3, link: "pair" }], voice(0, 100)]);
    // The picture shrinks towards its own start at 20. The voice begins 20 frames of media
    // earlier, which are 10 of the film at double speed, so it has to start at 10.
    expect(bars(setClipSpeed(film, ids("talk"), 2))).toEqual({ V1: "talk 20-60 @20", A1: "talk 10-60 @0" });
  });

  test("turns several clips round, each at its own speed", () => {
    const film = sampleFilm([
      ["talk", "V1", 0, 60],
      ["talk", "V1", 60, 100, { id: "slow", speed: 0.5, in: 1 }],
    ]);
    expect(bars(setClipSpeed(film, ids("talk", "slow"), undefined, true)).V1).toBe(
      "talk 0-60 @60, talk 60-100 @50",
    );
  });

  test("keeps keyframes on the pictures that they were set for at any speed", () => {
    // Each key has its frame as its value, so the result shows which key went where.
    const keys = { x: [0, 1, 40, 99].map((f) => makeKeyframe(f, f)) };
    const film = sampleFilm([["talk", "V1", 20, 120, { keys }]]);
    const at = (speed: number) =>
      setClipSpeed(film, ids("talk"), speed).clips[0]!.keys.x!.map(({ f, v }) => [f, v]);
    expect(at(0.5)).toEqual([0, 1, 40, 99].map((f) => [2 * f, f]));
    // Divided by 4, the keys at 0 and 1 both fall on frame 0, where the later one wins. The last
    // one rounds from 24.75 to 25.
    expect(at(4)).toEqual([
      [0, 1],
      [10, 40],
      [25, 99],
    ]);
  });

  test("shifts keyframes with the start, always on whole frames", () => {
    const film = sampleFilm([["title", "V1", 10, 50, { keys: { x: [makeKeyframe(20, 5)] } }]], 29.97);
    const trimmed = trimClip(film, "title", "start", 4.3, false).clips[0]!;
    // The key would come to 20 − 4.3 = 15.7 and is put on 16. Frame 30 of the film is 15.7 frames
    // into the trimmed clip as well, and has to find the key there.
    expect(trimmed.keys.x![0]!.f).toBe(16);
    expect(hasKeyframeAt(trimmed, "x", 30)).toBe(true);
  });
});

describe("tracks", () => {
  test("take something new above all that would hide it", () => {
    const film = sampleFilm([["title", "V2", 0, 50]]);
    // V1 is free at 10, but the title on V2 would hide what is put there. From 50 on the title is
    // over, and the lowest track will do. A track that is asked for is taken even below the title.
    expect(findFreeTrack(film, "video", 10, 10).track).toBe(trackId(film, "V3"));
    expect(findFreeTrack(film, "video", 50, 10).track).toBe(trackId(film, "V1"));
    expect(findFreeTrack(film, "video", 10, 10, trackId(film, "V1")).track).toBe(trackId(film, "V1"));
    const full = sampleFilm([["title", "V3", 0, 50]]);
    // With the top track taken there is nothing above it, so a new one is put at the head of the
    // list.
    expect(findFreeTrack(full, "video", 10, 10).project.tracks[0]!.name).toBe("V4");
  });

  test("come with names of their own, and the last of a kind stays", () => {
    let film = deleteTrack(pair, trackId(pair, "V2"), 0);
    film = addTrack(film, "video");
    // The new track is called V4 although V2 has become free: it counts on from the highest
    // number.
    expect(film.tracks.map((track) => track.name)).toEqual(["V4", "V3", "V1", "A1", "A2", "A3"]);
    for (const name of ["A2", "A1"]) film = deleteTrack(film, trackId(film, name), 0);
    expect(deleteTrack(film, trackId(film, "A3"), 0)).toBe(film);
    // The voice went with A1, and its picture stays.
    expect(bars(film)).toEqual({ V1: "talk 0-100 @0, title 100-150" });
  });
});

test("edges catch hold of the nearest point within reach", () => {
  const points = snapPoints({ ...pair, inPoint: 70 }, 33, ids("title"));
  // The 33 is the playhead and 70 the in point. Picture and voice both end at 100, which is listed
  // once. The title is left out, so its end at 150 is missing: a clip on the move must not catch
  // on itself.
  expect(points).toEqual([0, 33, 70, 100]);
  // A distance of exactly the reach, 2, still catches.
  expect(nearestSnap(31, points, 2)).toEqual({ value: 33, hit: 33 });
  expect(nearestSnap(50, points, 2)).toEqual({ value: 50, hit: undefined });
});

test("adding a clip cuts what lies under it away", () => {
  const clip = { ...clipOf(pair, "title"), id: "new", name: "new", start: 90 };
  // The new clip covers 90 to 140: the talk loses its last 10 frames, and the title its first 40.
  expect(bars(addClip(pair, clip)).V1).toBe("talk 0-90 @0, new 90-140, title 140-150");
});
