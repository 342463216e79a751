/*
 * Builds a bird out of lumps and simple solids, placed in the space of the joints that carry them
 * and measured in shares of the pet's sizes, with z pointing forwards. Body, neck, head and tail
 * melt into one coat, whose vertices then get their share of the second colour. Wings, beak, eyes
 * and legs follow as parts of their own. Results are left in the pelt: clay goes to `pieces`,
 * solids are gathered per role and joint in `solid`. Being an owl and flying decide between the
 * shapes throughout.
 */
import { radians, smoothstep } from "../../../../base/maths.ts";
import { AffineFrame } from "../../mesh/frame.ts";
import { coneMesh, ellipsoidMesh } from "../../mesh/round-shapes.ts";
import { sweptMesh } from "../../mesh/sweep.ts";
import { add, dot, mul, normalized, sub, type Vector, vec3 } from "../../mesh/vectors.ts";
import { Clay, type Lump } from "../clay.ts";
import type { Pelt, PetRole } from "./pelt.ts";
import { footJoint, petLegs, soleDepth } from "./skeleton.ts";

export function addBird(pelt: Pelt): void {
  const { pet, sizes, frames, detail, pieces } = pelt;
  const { bodyLength: B, bodyRadius: R, headSize: g, tailLength: T, tailRadius } = sizes;
  const owl = pet.species === "owl";
  const flies = pet.pose === "fly";
  // A sitting owl's body runs along y, that of other birds and of a flying owl along z. `breast`
  // makes the same distinction and has to follow a change here.
  const upright = owl && !flies;
  const lumps: Lump[] = [
    upright
      ? {
          joint: "body",
          from: vec3(0, 0.5 * R, 0.05 * R),
          to: vec3(0, -0.22 * R, -0.1 * R),
          radii: [0.7 * R, 0.78 * R, 0.46 * R],
        }
      : {
          joint: "body",
          from: vec3(0, 0.08 * R, 0.15 * B),
          to: vec3(0, 0.02 * R, -0.27 * B),
          radii: [0.66 * R, 0.74 * R, 0.36 * R],
        },
    { joint: "neck", from: vec3(0, -0.2 * R), to: vec3(0, 0.1 * g), radii: [0.6 * R, 0.42 * g] },
    {
      joint: "head",
      from: vec3(0, 0.03 * g, -0.03 * g),
      to: vec3(0, 0.03 * g, 0.04 * g),
      radii: [0.45 * g],
      wide: owl ? 1.12 : 1,
    },
    {
      joint: "tail",
      from: vec3(0, -0.2 * T),
      to: vec3(0, 0.9 * T),
      radii: [0.5 * R, 1.1 * tailRadius, 1.25 * tailRadius, 1.1 * tailRadius],
      deep: 0.5,
    },
  ];
  // Tufts above an owl's ears, tapering from 0.15 to 0.02 of the head. They are added before the
  // clay is made, so they grow out of the head without a seam.
  if (owl)
    for (const side of [1, -1])
      lumps.push({
        joint: "head",
        from: vec3(0.22 * g * side, 0.34 * g, 0.04 * g),
        to: vec3(0.44 * g * side, 0.84 * g, -0.04 * g),
        radii: [0.15 * g, 0.02 * g],
      });
  // Dividing by `detail` makes the step coarser as detail falls: at 0.5 it is 0.15 R instead of
  // 0.075 R.
  const coat = new Clay(lumps, frames, 0.16 * R).piece<PetRole>("coat", (0.075 * R) / detail);
  // The shares are reckoned from the finished mesh, one for each vertex and in the same order.
  pieces.push({ ...coat, over: { role: "second", shares: breast(pelt, coat.mesh.positions) } });
  for (const side of [1, -1]) addWing(pelt, side);
  addHead(pelt);
  addLegs(pelt);
}

/** The front of the breast, up to the face */
function breast({ pet, sizes, frames }: Pelt, positions: Float32Array): Float32Array {
  const { bodyRadius: R, headSize: g, bodyLength: B } = sizes;
  // The coat lies in the space of the whole pet. Going back into that of body and head keeps the
  // pattern in its place however the joints are turned.
  const body = frames.get("body")!.inverse()!;
  const head = frames.get("head")!.inverse()!;
  const owl = pet.species === "owl";
  return Float32Array.from({ length: positions.length / 3 }, (_, i) => {
    const point = vec3(positions[i * 3], positions[i * 3 + 1], positions[i * 3 + 2]);
    const [at, face] = [body.point(point), head.point(point)];
    // For a lying body, front means forwards and down: a point 0.15 B ahead and 0.3 R below the
    // joint gives 0.225 + 0.3 - 0.1 = 0.425, which is well inside the breast.
    const front = owl && pet.pose !== "fly" ? at.z / R - 0.15 : (at.z / B) * 1.5 - at.y / R - 0.1;
    // Edges given from high to low make the share fade towards the flanks; this needs a
    // `smoothstep` that divides by their signed difference.
    const share = smoothstep(0.12, 0.3, front) * smoothstep(0.78, 0.6, Math.abs(at.x) / R);
    const cheeks = owl ? 0 : smoothstep(0.08, 0.2, face.z / g) * smoothstep(0.08, -0.02, face.y / g);
    const inHead = smoothstep(0.5, 0.42, Math.hypot(face.x, face.y, face.z) / g);
    // Within the head the cheeks count, outside it the breast, so the breast does not run over the
    // face. An owl has no cheeks here, as `addHead` gives it discs around the eyes.
    return Math.max(share * (1 - inHead), cheeks * inHead);
  });
}

/**
 * `side` is 1 or -1 and mirrors x. A folded wing is clay of its own, a spread one a fan of solid
 * feathers.
 */
function addWing({ pet, sizes, solid, pieces, frames, detail }: Pelt, side: number): void {
  const { bodyLength: B, bodyRadius: R } = sizes;
  const owl = pet.species === "owl";
  if (pet.pose !== "fly") {
    // Folded: one soft shape, with the tips of the feathers as darker rows
    const places = owl
      ? [
          vec3(0.62 * R * side, 0.56 * R, 0.08 * R),
          vec3(0.72 * R * side, 0.05 * R, -0.06 * R),
          vec3(0.42 * R * side, -0.62 * R, -0.44 * R),
        ]
      : [
          vec3(0.54 * R * side, 0.2 * R, 0.16 * B),
          vec3(0.62 * R * side, 0.04 * R, -0.06 * B),
          vec3(0.3 * R * side, 0.08 * R, -0.48 * B),
        ];
    const radii = owl ? [0.3 * R, 0.5 * R, 0.08 * R] : [0.3 * R, 0.46 * R, 0.06 * R];
    // Both lumps use the middle place and its radius, so they meet equally thick.
    const lumps = [0, 1].map(
      (i): Lump => ({
        joint: "body",
        from: places[i]!,
        to: places[i + 1]!,
        radii: [radii[i]!, radii[i + 1]!],
        wide: 0.36,
      }),
    );
    const wing = new Clay(lumps, frames, 0.1 * R).piece<PetRole>("coat", (0.055 * R) / detail);
    const body = frames.get("body")!.inverse()!;
    const { positions, shades } = wing.mesh;
    for (let i = 0; i < shades.length; i++) {
      const at = body.point(vec3(positions[i * 3], positions[i * 3 + 1], positions[i * 3 + 2]));
      // Runs from 0 at the shoulder to 1 near the tip: down the upright owl from 0.5 R to -0.9 R,
      // along other birds from 0.2 B to -0.5 B.
      const down = owl ? (0.5 * R - at.y) / (1.4 * R) : (0.2 * B - at.z) / (0.7 * B);
      const across = owl ? at.z / R : at.y / R;
      // Four rows with scalloped edges, each going from dark to light. With `across` 0, a `down`
      // of 0.5 gives row 0 and shade 0.66, and 0.6 gives 0.4 and about 0.76. Above the first
      // quarter the shade stays even, which also covers a negative `down`, whose remainder would
      // be negative.
      const row = (down * 4 + 0.3 * Math.abs(Math.sin(across * 9))) % 1;
      shades[i] = down < 0.25 ? 0.92 : 0.66 + 0.24 * row;
    }
    pieces.push(wing);
    return;
  }
  const feathers = detail < 0.4 ? 5 : 9;
  const shoulder = vec3(0.55 * R * side, 0.4 * R, 0.16 * B);
  // Long feathers lie fan-like over each other, the longest at the tip of the wing.
  for (let i = 0; i < feathers; i++) {
    // Needs at least two feathers, or it would divide by 0.
    const t = i / (feathers - 1);
    const root = vec3(
      shoulder.x + side * t * 0.75 * B,
      // Wings are raised: so one sees from the side, too, that it flies.
      shoulder.y + 0.14 * B * Math.sin(t * 2.4) + 0.3 * B * t,
      shoulder.z + 0.05 * B * Math.sin(t * 3),
    );
    // The innermost feather points straight back, 0.62 B long. The outermost goes 0.62 B outwards,
    // 0.3 B up and 0.3 B back, about 0.75 B in all.
    const tip = vec3(
      root.x + side * t * t * 0.62 * B,
      root.y + 0.3 * B * t * t,
      root.z - (0.62 - 0.32 * t) * B,
    );
    const line = [root, vec3((root.x + tip.x) / 2, root.y + 0.03 * B, (root.z + tip.z) / 2), tip];
    const wide = 0.16 * B;
    // `flattened` counts eight vertices for each point of the line, which belongs to the 7 here;
    // change both together.
    const feather = sweptMesh(line, [0.55 * wide, wide, 0.25 * wide], 7);
    // Neighbours differ by 0.1 in shade, so that single feathers can be told apart.
    feather.shades.array.fill(0.84 + 0.1 * (i % 2) - 0.06 * t);
    solid.add("coat", "body", flattened(feather, line, normalized(vec3(-0.55 * side, 1))));
  }
}

/** Flat like a feather: pressed towards its own line, along the wing's normal */
function flattened(mesh: ReturnType<typeof sweptMesh>, line: readonly Vector[], normal: Vector): typeof mesh {
  const { array } = mesh.positions;
  const ring = 8;
  for (let i = 0; i < mesh.vertexCount; i++) {
    const on = line[Math.min(line.length - 1, Math.floor(i / ring))]!;
    const off = vec3(array[i * 3]! - on.x, array[i * 3 + 1]! - on.y, array[i * 3 + 2]! - on.z);
    // Leaves 22 % of the thickness along the normal, which must have length 1 for that.
    const flat = add(on, sub(off, mul(normal, 0.78 * dot(off, normal))));
    // Overwrites the mesh that was handed in; the one returned is the same.
    array.set([flat.x, flat.y, flat.z], i * 3);
  }
  return mesh;
}

function addHead({ pet, sizes, solid }: Pelt): void {
  const { headSize: g, snout } = sizes;
  const owl = pet.species === "owl";
  // Beak, shanks and toes share the role "nose", and with it their colour.
  solid.add(
    "nose",
    "head",
    coneMesh(vec3(0.62 * snout, (owl ? 1.2 : 1.25) * snout, 0.55 * snout), 10),
    AffineFrame.make(
      vec3(0, owl ? -0.06 * g : -0.01 * g, 0.45 * g + 0.2 * snout),
      vec3(owl ? 140 : 96, 0, 0),
    ),
  );
  for (const side of [1, -1]) {
    // An owl's eyes look forwards, those of other birds to the sides.
    const turn = vec3(-4, (owl ? 17 : 48) * side, 0);
    const at = owl ? vec3(0.205 * g * side, 0.07 * g, 0.432 * g) : vec3(0.3 * g * side, 0.1 * g, 0.31 * g);
    const frame = AffineFrame.make(at, turn);
    if (owl) {
      // Disc, eye, pupil and shine are stacked: each later one is moved further out along the
      // turned frame, or the one beneath would hide it.
      solid.add("second", "head", ellipsoidMesh(vec3(0.47 * g, 0.5 * g, 0.07 * g), 20), frame);
      solid.add(
        "eye",
        "head",
        ellipsoidMesh(vec3(0.25 * g, 0.25 * g, 0.1 * g), 16),
        AffineFrame.make(frame.point(vec3(0, 0, 0.025 * g)), turn),
      );
      solid.add(
        "pupil",
        "head",
        ellipsoidMesh(vec3(0.14 * g, 0.15 * g, 0.06 * g), 12),
        AffineFrame.make(frame.point(vec3(0, 0, 0.055 * g)), turn),
      );
      // The shift to the side is not mirrored, so both eyes shine on the same side, as under one
      // light.
      solid.add(
        "shine",
        "head",
        ellipsoidMesh(vec3(0.04 * g, 0.04 * g, 0.03 * g), 7),
        AffineFrame.make(frame.point(vec3(0.03 * g, 0.04 * g, 0.08 * g)), turn),
      );
    } else {
      solid.add("eye", "head", ellipsoidMesh(vec3(0.125 * g, 0.145 * g, 0.08 * g), 12), frame);
      solid.add(
        "shine",
        "head",
        ellipsoidMesh(vec3(0.04 * g, 0.04 * g, 0.025 * g), 7),
        AffineFrame.make(frame.point(vec3(0.02 * g, 0.032 * g, 0.035 * g)), turn),
      );
    }
  }
}

/** Thin legs whose heels point backwards, with three toes in front and one behind */
function addLegs({ pet, sizes, solid }: Pelt): void {
  const { legLength: L, legRadius: r, bodyRadius: R } = sizes;
  // From the knee down to the joint of the foot, where the toes take over.
  const foot = soleDepth(sizes) - footJoint(sizes);
  const owl = pet.species === "owl";
  for (const { name } of petLegs(pet)) {
    solid.add(
      "coat",
      name,
      ellipsoidMesh(vec3(0.42 * R, 0.62 * R, 0.5 * R), 10),
      AffineFrame.make(vec3(0, owl ? 0 : -0.02 * R, -0.02 * R)),
    );
    solid.add("nose", name, sweptMesh([vec3(0, 0.1 * R), vec3(0, -0.5 * L, -0.0)], [1.3 * r, r], 7));
    // Starts a little above the knee, so that no gap opens when it bends.
    solid.add("nose", `${name}Knee`, sweptMesh([vec3(0, 0.02 * L), vec3(0, -foot)], [1.1 * r, r], 7));
    const low = -footJoint(sizes) + 0.6 * r;
    // Degrees around the upright axis: 0 points forwards, 180 backwards. The toe behind is 2.6 r
    // long, those in front 4.6 r, and an owl's are a fifth longer.
    for (const turn of [0, 38, -38, 180]) {
      const [sin, cos] = [Math.sin(radians(turn)), Math.cos(radians(turn))];
      const long = (turn === 180 ? 2.6 : 4.6) * r * (owl ? 1.2 : 1);
      solid.add(
        "nose",
        `${name}Foot`,
        sweptMesh(
          [
            vec3(0, 0.2 * r),
            vec3(sin * long * 0.4, low + 0.5 * r, cos * long * 0.4),
            vec3(sin * long, low, cos * long),
          ],
          [r, 0.9 * r, 0.4 * r],
          6,
        ),
      );
    }
  }
}
