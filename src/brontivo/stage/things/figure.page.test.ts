/*
 * Bends a small arm of two joints and checks that its skin, its joints and its bounds all arrive
 * at the same place. The figure is then moved and asked for its coarser skin, which is made only
 * at that moment and must stand in the new place too. It uses a real renderer, with the real
 * materials and shapes.
 */
import { Box3, Scene, SkinnedMesh, Vector3, WebGLRenderer } from "three";
import { expect, test } from "vitest";
import { AffineFrame } from "../../model/mesh/frame.ts";
import { boxMesh } from "../../model/mesh/solids.ts";
import { vec3 } from "../../model/mesh/vectors.ts";
import { newSceneObject } from "../../model/records/index.ts";
import { qualityForStep, qualityTiers } from "../quality/tiers.ts";
import { Materials } from "../surface/materials.ts";
import { colourSurface } from "../surface/surface.ts";
import { figureThing, type Joint } from "./figure.ts";
import { Shapes } from "./shapes.ts";

/**
 * The shoulder is at height 1 and the elbow 0.5 below it. The hand hangs 0.4 below the elbow; a
 * bend of -90 degrees about x turns (0, -0.4, 0) into (0, 0, 0.4), which puts it at (0, 0.5, 0.4)
 * in the scene.
 */
const arm = (bend: number): Joint[] => [
  { name: "shoulder", offset: vec3(0, 1), rotation: vec3() },
  { name: "elbow", parent: "shoulder", offset: vec3(0, -0.5), rotation: vec3(bend, 0, 0) },
];

test("skin and hands follow the joints, and so do their bounds", () => {
  const renderer = new WebGLRenderer({ canvas: new OffscreenCanvas(8, 8) });
  const workshop = {
    materials: new Materials(renderer, 1),
    shapes: new Shapes(),
    quality: qualityForStep(qualityTiers.low, 0, 1),
    assetURL: () => "",
    changed: () => {},
    late: () => {},
  };
  const hand = boxMesh(vec3(0.1, 0.1, 0.1))
    .transformed(AffineFrame.make(vec3(0, -0.4, 0)))
    .data();
  const thing = figureThing(workshop, {
    key: "arm",
    built: arm(0),
    // The hand is made in the space of its joint, at the end of the lower arm.
    pieces: () => [{ role: "skin", mesh: hand, joints: ["elbow"] }],
    surfaceOf: () => colourSurface("C68B64", "skin"),
    posed: () => arm(-90),
  });
  new Scene().add(thing.root);
  // The record's content doesn't matter, as `posed` gives the bent arm for any object.
  thing.pose?.(newSceneObject("Arm", "bv.character", "character"));
  const [skin] = thing.root.children.filter((node) => node instanceof SkinnedMesh);
  const corner = skin!.getVertexPosition(0, new Vector3());
  // A corner of the box is about 0.087 from its centre, so 0.09 lets any corner pass. An arm left
  // straight would be more than 0.5 away.
  expect(corner.distanceTo(new Vector3(0, 0.5, 0.4))).toBeLessThan(0.09);
  expect(thing.joints!.get("elbow")!.localToWorld(new Vector3(0, -0.4, 0)).z).toBeCloseTo(0.4);
  expect(skin!.boundingBox!.containsPoint(corner)).toBe(true);

  // The coarser skin, made once it is seen from afar, stands where the figure has gone.
  thing.root.position.x = 3;
  // Brought up to date before the coarser skin exists, so placing that one is left to `showFor`.
  thing.root.updateMatrixWorld(true);
  // One pixel is below the smallest limit of 36, which asks for detail 0.3.
  thing.showFor?.(1);
  new Box3().setFromObject(thing.root);
  // A new skin is added to the root after those already there, so the last one is the coarser.
  const far = thing.root.children.findLast((node) => node instanceof SkinnedMesh)!;
  // Vertex positions come in the mesh's own space. That made no difference while the root was at
  // the origin, but it does now that it stands at x = 3.
  const seen = far.localToWorld(far.getVertexPosition(0, new Vector3()));
  expect(seen.distanceTo(new Vector3(3, 0.5, 0.4))).toBeLessThan(0.09);
  thing.dispose();
  renderer.dispose();
});
