/*
 * Checks that changing or removing a clip's parent leaves the clip where it is seen on the frame.
 * The tests start from a small shared film or a variant of it, run an operation that returns a new
 * project, and look the clip up again by id. They cover direct parenting, parents lost through
 * cutting and placing, cycles, keyframes and entrance animations.
 */
import { expect, test } from "vitest";
import { makeKeyframe } from "../evaluation/keyframes.ts";
import { newClip } from "../records/clip.ts";
import type { KivoProject } from "../records/project.ts";
import { createTransform } from "../records/transform.ts";
import { sampleFilm } from "../sample-film.ts";
import { deleteTrack, removeClips } from "./cutting.ts";
import { descendantsOf, parentPose, setParent, unparentChildren } from "./parenting.ts";
import { addClip, moveClips } from "./placing.ts";

const at = (fields: object) => ({ transform: { ...createTransform(), ...fields } });
const clipOf = (project: KivoProject, id: string) => project.clips.find((clip) => clip.id === id)!;

const film = sampleFilm([
  ["child", "V1", 0, 50, at({ x: 100 })],
  ["handle", "V2", 0, 50, at({ x: 50, rotation: 90, scale: 2 })],
  ["grandchild", "V3", 0, 50, { parent: "child" }],
]);

test("a clip stays where it is when it gets a parent and when it loses it", () => {
  const parented = setParent(film, "child", "handle", 10);
  // The offset (100 - 50) / 2 = 25 is turned by -90 degrees to (0, -25); rotation is 0 - 90 and
  // scale 1 / 2.
  expect(clipOf(parented, "child").transform).toMatchObject({ x: 0, y: -25, rotation: -90, scale: 0.5 });
  const freed = unparentChildren(parented, new Set(["handle"]), 10);
  // toEqual overlooks undefined fields, so a parent left as undefined still matches.
  expect(clipOf(freed, "child")).toEqual(film.clips[0]);
});

test("a clip stays where it is when its parent goes with its track, or under another clip", () => {
  const parented = setParent(film, "child", "handle", 10);
  const { track } = clipOf(parented, "handle");
  // The handle goes in three ways: with its track, under a longer solid, and under the child
  // itself, moved up one track.
  for (const left of [
    deleteTrack(parented, track, 10),
    addClip(parented, newClip("solid", track, 0, 60)),
    moveClips(parented, new Set(["child"]), 0, -1),
  ])
    expect(clipOf(left, "child").transform).toEqual(film.clips[0]!.transform);
});

test("a clip that the playhead is not on stays where it is seen, not where its parent begins to slide in", () => {
  const anim = { in: "slideLeft", out: "none", inLen: 10, outLen: 10 } as const;
  const sliding = sampleFilm([
    ["child", "V1", 100, 200, { ...at({ x: 30 }), parent: "handle" }],
    ["handle", "V2", 100, 200, { ...at({ x: 50 }), anim }],
  ]);
  // Frame 0 is before both clips, so setParent measures half-way through the child, when the
  // 10-frame slide is over: 50 + 30 = 80.
  const freed = removeClips(sliding, new Set(["handle"]), 0);
  expect(clipOf(freed, "child").transform.x).toBe(80);
});

test("nobody becomes its own ancestor", () => {
  expect(descendantsOf(setParent(film, "child", "handle", 0), "handle")).toEqual(
    new Set(["child", "grandchild"]),
  );
  // A refused parent gives back the very same project, hence toBe.
  expect(setParent(film, "child", "grandchild", 0)).toBe(film);
  expect(setParent(film, "child", "child", 0)).toBe(film);
});

test("keyframes are converted, each with what the others have at its frame", () => {
  const keys = { x: [makeKeyframe(0, 10), makeKeyframe(20, 50)], scale: [makeKeyframe(20, 4)] };
  const keyed = { ...film, clips: [{ ...film.clips[0]!, keys }, ...film.clips.slice(1)] };
  const { keys: converted } = clipOf(setParent(keyed, "child", "handle", 0), "child");
  // At frame 0 the offset (10 - 50) / 2 = -20 turns wholly into y; at frame 20 it is 0 anyway.
  expect(converted.x!.map((key) => key.v)).toEqual([0, 0]);
  expect(converted.scale![0]!.v).toBe(2);
});

test("a parent that just pops in leaves its child at its size", () => {
  const anim = { in: "pop", out: "none", inLen: 10, outLen: 10 } as const;
  const popping = {
    ...film,
    clips: film.clips.map((clip) => (clip.id === "handle" ? { ...clip, anim } : clip)),
  };
  const parented = setParent(popping, "child", "handle", 0);
  // At frame 0 the pop has shrunk the handle below 0.01, which flatPose counts as 1, so the
  // child's scale is divided by 1.
  expect(clipOf(parented, "child").transform.scale).toBe(1);
  expect(parentPose(parented, clipOf(parented, "child"), 0).scale).toBe(1);
});
