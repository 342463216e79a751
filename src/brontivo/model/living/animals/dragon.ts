/*
 * Builds a dragon's horns, its crest of spikes and its two wings as meshes, and hands them to the
 * shared `solid` gathering. Coordinates are local to the joint named with each mesh, so horns and
 * spikes follow the head, neck or tail in its pose. The wings have no joints of their own: they
 * hang from the body, and the pose chooses between two sets of points for them. Both sides come
 * from one set of numbers, with x mirrored by `side`.
 */
import { AffineFrame } from "../../mesh/frame.ts";
import { MeshBuilder } from "../../mesh/mesh-builder.ts";
import { sweptMesh } from "../../mesh/sweep.ts";
import { add, mix, type Vector, vec3 } from "../../mesh/vectors.ts";
import type { Gathering } from "../made-of.ts";
import type { Pelt, PetRole } from "./pelt.ts";

export function addDragon({ pet, sizes, solid }: Pelt): void {
  const { headSize: g, bodyRadius: R, bodyLength, neckLength, tailLength } = sizes;
  const half = bodyLength / 2;
  const flies = pet.pose === "fly";
  for (const side of [1, -1]) {
    const at = (x: number, y: number, z: number): Vector => vec3(x * g * side, y * g, z * g);
    const horn = [at(0.2, 0.3, -0.2), at(0.28, 0.52, -0.44), at(0.3, 0.62, -0.75), at(0.26, 0.82, -1.0)];
    solid.add("horn", "head", sweptMesh(horn, [0.1, 0.08, 0.05, 0.005], 8, g));
    addWing(solid, side, vec3(0.42 * R * side, 0.72 * R, 0.34 * half), bodyLength, flies);
  }
  const spike = (joint: string, at: Vector, size: number, turn: number): void =>
    solid.add(
      "horn",
      joint,
      sweptMesh(
        [vec3(0, -0.2 * size), vec3(0, 0.5 * size, -0.2 * size), vec3(0, size, -0.7 * size)],
        [0.36 * size, 0.2 * size, 0.01 * size],
        6,
      ),
      AffineFrame.make(at, vec3(turn, 0, 0), vec3(0.55, 1, 1)),
    );
  // Spikes run backwards along the spine, from 0.62 of the half length to -0.78, and shrink by a
  // twentieth of the first at each step.
  for (let i = 0; i < 6; i++)
    spike("body", vec3(0, 0.9 * R, (0.62 - 0.28 * i) * half), 0.42 * R * (1 - 0.05 * i), 0);
  for (let i = 0; i < 4; i++)
    spike("neck", vec3(0, neckLength * (0.1 + 0.25 * i), -0.5 * R * (1 - 0.12 * i)), 0.34 * R, -70);
  // The tail runs along its joint's y axis, so a turn of 95 degrees stands the spikes on its +z
  // side. The last one sits at 0.84 of the length and has 0.4 of the first one's size.
  for (let i = 0; i < 7; i++)
    spike(
      "tail",
      vec3(0, tailLength * (0.06 + 0.13 * i), 0.16 * R * (1 - i / 8) + 0.012 * i),
      0.34 * R * (1 - 0.1 * i),
      95,
    );
}

/** An arm with three fingers, and skin between them */
function addWing(solid: Gathering<PetRole>, side: number, root: Vector, size: number, spread: boolean): void {
  const at = (x: number, y: number, z: number): Vector =>
    vec3(root.x + x * size * side, root.y + y * size, root.z + z * size);
  // A spread wing reaches 1.75 body lengths aside at its first tip, a folded one just 0.3.
  const elbow = spread ? at(0.45, 0.3, -0.05) : at(0.13, 0.34, -0.14);
  const wrist = spread ? at(0.85, 0.42, 0.14) : at(0.22, 0.5, 0.12);
  const tips = spread
    ? [at(1.75, 0.2, -0.1), at(1.45, 0.08, -0.55), at(0.98, 0.02, -0.72), at(0.42, 0.0, -0.62)]
    : [at(0.3, 0.2, -0.95), at(0.27, 0.08, -0.8), at(0.22, 0.0, -0.62), at(0.1, 0.02, -0.42)];
  const thick = 0.026 * size;
  solid.add("coat", "body", sweptMesh([root, elbow, wrist], [1.5 * thick, 1.1 * thick, thick], 7));
  // The fourth tip gets no finger: it is merely a corner of the skin.
  for (const [i, tip] of tips.entries())
    if (i < 3)
      solid.add(
        "coat",
        "body",
        sweptMesh(
          [wrist, add(mix(wrist, tip, 0.5), vec3(0, 0.05 * size)), tip],
          [0.8 * thick, 0.55 * thick, 0.1 * thick],
          6,
        ),
      );
  const corners = [...tips, vec3(root.x, root.y - 0.04 * size, root.z - 0.3 * size)];
  const mesh = new MeshBuilder();
  for (let i = 0; i + 1 < corners.length; i++) {
    const [a, b] = [corners[i]!, corners[i + 1]!];
    // The edge hangs in a bow between two fingers.
    const from = i < 3 ? wrist : elbow;
    // The pull towards the hub is 16% at t = 0.5 and fades to nothing at both ends, so
    // neighbouring panels still meet at their common corner.
    const rim = [0, 0.25, 0.5, 0.75, 1].map((t) => {
      const edge = mix(a, b, t);
      return mix(edge, from, 0.16 * Math.sin(Math.PI * t));
    });
    const hub = mesh.addVertex(from, vec3(0, 1, 0.2));
    const ring = rim.map((point) => mesh.addVertex(point, vec3(0, 1, 0.2)));
    for (let j = 0; j + 1 < ring.length; j++) mesh.tri(hub, ring[j]!, ring[j + 1]!);
    // The hub moves from wrist to elbow after this panel. This triangle of wrist, fourth tip and
    // elbow fills the wedge that would otherwise stay open.
    if (i === 2) mesh.tri(hub, ring.at(-1)!, mesh.addVertex(elbow, vec3(0, 1, 0.2)));
  }
  solid.add("membrane", "body", mesh);
}
