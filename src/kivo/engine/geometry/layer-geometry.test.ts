/*
 * Checks where points of a layer end up in the frame, by building small films and sending points
 * through the same functions that the engine uses. A table covers turning, depth, anchors, parents
 * and cameras; a hidden camera, the corners and a tilted layer follow separately. Expected values
 * are project pixels from the middle of the frame.
 */
import { expect, test } from "vitest";
import { type KivoClip, newClip } from "../../model/records/clip.ts";
import { createProject, type KivoProject } from "../../model/records/project.ts";
import { type ClipTransform, createTransform } from "../../model/records/transform.ts";
import { cameraDistance, type FramePoint, layerCorners, layerSize, layerToFrame } from "./layer-geometry.ts";

const project = createProject("Test", 1920, 1080, 30);
const [top, middle, bottom] = project.tracks.map(({ id }) => id);
const clip = (transform: Partial<ClipTransform>, extra: Partial<KivoClip> = {}, track = middle) =>
  newClip("solid", track, 0, 100, { transform: { ...createTransform(), ...transform }, ...extra });

/**
 * Rounding takes away the dust of sines and cosines. Adding 0 turns -0 into 0, which `toEqual`
 * tells apart.
 */
const seen = (film: KivoProject, one: KivoClip, point: FramePoint) =>
  layerToFrame(film, one, 0, [point])[0].map((value) => Math.round(value * 1000) / 1000 + 0);

test("a layer stands where its transform, parents and camera put it", () => {
  const distance = cameraDistance(project);
  const parent = clip({ x: 100, rotation: 90 });
  const loop = clip({ scale: 1 });
  const rig = clip({ x: 100, rotation: 90 }, { kind: "null" });
  // The null puts this camera at 100, 50, turned by 90 degrees. A clip at 100, 60 is 10 below it,
  // which the turn back makes 10 to the right, and the zoom of 2 makes 20.
  const carried = clip({ x: 50, scale: 2 }, { kind: "camera", parent: rig.id }, top);
  // The first clip of each case is the one measured. Behind the camera the divisor would be 1 - 2
  // = -1; it is held at 0.05, so 10 becomes 200.
  const cases: [string, KivoClip[], FramePoint, FramePoint][] = [
    ["turned clockwise", [clip({ rotation: 90 })], [960, 0], [0, 960]],
    ["nearer by half the distance", [clip({ z: distance / 2 })], [100, 50], [200, 100]],
    ["behind the camera", [clip({ z: distance * 2 })], [10, 0], [200, 0]],
    ["turning about its anchor", [clip({ anchorX: 960, rotation: 33 })], [960, 0], [0, 0]],
    ["on a turned parent", [clip({ x: 50 }, { parent: parent.id }), parent], [0, 0], [100, 50]],
    ["its own parent", [{ ...loop, parent: loop.id }], [7, 0], [7, 0]],
    ["below a camera", [clip({}), clip({ x: 30, scale: 2 }, { kind: "camera" }, top)], [0, 0], [-60, 0]],
    ["below a camera that a null carries", [clip({ x: 100, y: 60 }), carried, rig], [0, 0], [20, 0]],
    ["above a camera", [clip({}, {}, top), clip({ x: 30 }, { kind: "camera" }, bottom)], [0, 0], [0, 0]],
  ];
  for (const [name, clips, point, expected] of cases)
    expect(seen({ ...project, clips }, clips[0], point), name).toEqual(expected);
  // With the track shown, the camera at 30 would move the point to -30.
  const tracks = project.tracks.map((track) => ({ ...track, hidden: track.id === top }));
  const filmed = clip({});
  const clips = [filmed, clip({ x: 30 }, { kind: "camera" }, top)];
  expect(seen({ ...project, tracks, clips }, filmed, [0, 0]), "below a hidden camera").toEqual([0, 0]);

  const [first, , third] = layerToFrame(project, clip({}), 0, layerCorners(layerSize(project, clip({}))));
  expect([first, third]).toEqual([
    [-960, -540],
    [960, 540],
  ]);
  // The top goes away, so it looks smaller.
  const [left, right, low] = layerToFrame(project, clip({ rotX: 30 }), 0, layerCorners({ w: 100, h: 100 }));
  // The layer is symmetrical, so twice the x of its lower right corner is the width of its bottom
  // edge.
  expect(right[0] - left[0]).toBeLessThan(2 * low[0]);
});
