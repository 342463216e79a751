import { degrees } from "../../../../base/maths.ts";
import { AffineFrame } from "../../mesh/frame.ts";
import { latheMesh, profilePoints } from "../../mesh/lathe.ts";
import { MeshBuilder } from "../../mesh/mesh-builder.ts";
import { ellipsoidMesh } from "../../mesh/round-shapes.ts";
import { boxMesh } from "../../mesh/solids.ts";
import { sweptMesh } from "../../mesh/sweep.ts";
import { add, mul, type Vector, vec3 } from "../../mesh/vectors.ts";
import { drape } from "./drape.ts";
import { type Dressed, type PersonRole, sides } from "./tailor.ts";

const full = 2 * Math.PI;

/** Where the cloth on the chest is at a height over the hips, in the space of the spine; an angle of 0 is in front. */
function onChest({ chest, frames, body }: Dressed, y: number, angle: number, lift = 0): Vector {
  const spine = frames.get("spine")!.t;
  const out = vec3(Math.sin(angle), 0, Math.cos(angle));
  const inside = vec3(spine.x, spine.y + y, spine.z);
  const point = chest.pointTowards(inside, mul(out, -1), 0.26 * body.height);
  return vec3(point.x - spine.x + out.x * lift, y, point.z - spine.z + out.z * lift);
}

/** A strap that lies on the cloth all the way round; `height` says where, for each angle. */
function strap(
  dressed: Dressed,
  role: PersonRole,
  height: (angle: number) => number,
  wide: number,
  thick: number,
): void {
  const mesh = new MeshBuilder();
  const steps = 36;
  for (let i = 0; i <= steps; i++) {
    const angle = (i / steps) * full;
    const y = height(angle);
    for (const [side, off] of [
      [-1, 0],
      [-0.8, 1],
      [0.8, 1],
      [1, 0],
    ] as const)
      mesh.addVertex(
        onChest(dressed, y + (side * wide) / 2, angle, off * thick + 0.0005),
        vec3(Math.sin(angle), side * (off ? 0.2 : 0.9), Math.cos(angle)),
      );
    if (!i) continue;
    for (let j = 0; j < 3; j++) {
      const a = (i - 1) * 4 + j;
      mesh.quad(a, a + 4, a + 5, a + 1);
    }
  }
  dressed.solid.add(role, "spine", mesh);
}

export function addWear(dressed: Dressed): void {
  const { character, body, has, solid } = dressed;
  const { height: H, torso, hipR, depth } = body;
  const { outfit } = character;
  const waist = 0.07 * H;
  const front = (y: number, x: number, lift = 0): Vector => {
    const angle = Math.atan2(x, 0.07 * H);
    return onChest(dressed, y, angle, lift);
  };

  if (has("belt") || outfit === "coat" || outfit === "tunic") {
    strap(dressed, "leather", () => waist, 0.024 * H, 0.006 * H);
    solid.add(
      "metal",
      "spine",
      boxMesh(vec3(0.026 * H, 0.026 * H, 0.006 * H), 0, 0.002),
      AffineFrame.make(front(waist, 0, 0.008 * H)),
    );
  }
  if (outfit === "coat") {
    const buttons = [0.3, 0.46, 0.62, 0.78].map((share) => waist + 0.03 * H + share * (0.8 * torso - waist));
    for (const y of buttons)
      solid.add(
        "topTrim",
        "spine",
        ellipsoidMesh(vec3(0.0125 * H, 0.0125 * H, 0.007 * H), 9),
        AffineFrame.make(front(y, 0.014 * H, 0.002 * H)),
      );
    const seam = [0, 0.25, 0.5, 0.75, 1].map((t) =>
      front(waist + t * (0.84 * torso - waist), 0.001 * H, -0.0006 * H),
    );
    solid.add(
      "leather",
      "spine",
      sweptMesh(
        seam,
        seam.map(() => 0.0014 * H),
        4,
      ),
    );
  }
  if (outfit === "shirt") {
    const seam = [0, 0.25, 0.5, 0.75, 1].map((t) =>
      front(-0.02 * H + t * (0.84 * torso + 0.02 * H), 0.001 * H, 0),
    );
    solid.add(
      "topTrim",
      "spine",
      sweptMesh(
        seam,
        seam.map(() => 0.0022 * H),
        4,
      ),
    );
  }
  if (["coat", "shirt", "tunic", "robe"].includes(outfit))
    addCollar(dressed, outfit === "coat" ? "top" : "topTrim", outfit === "coat" ? 0.012 : 0.005);
  if (outfit === "corset") {
    strap(dressed, "accent", () => 0.34 * torso, 0.26 * torso, 0.004 * H);
    for (let i = 0; i < 5; i++) {
      const y = (0.24 + 0.05 * i) * torso;
      for (const side of [1, -1]) {
        const lace = [
          front(y, -0.014 * H * side, 0.0055 * H),
          front(y + 0.05 * torso, 0.014 * H * side, 0.0055 * H),
        ];
        solid.add("leather", "spine", sweptMesh(lace, [0.0018 * H, 0.0018 * H], 4));
      }
    }
  }
  if (outfit === "armor") {
    strap(dressed, "topTrim", () => 0.4 * torso, 0.012 * H, 0.003 * H);
    const ridge = [0, 0.33, 0.66, 1].map((t) => front((0.44 + 0.36 * t) * torso, 0, -0.001 * H));
    solid.add(
      "metal",
      "spine",
      sweptMesh(
        ridge,
        ridge.map((_, i) => (0.005 - 0.0008 * i) * H),
        6,
      ),
    );
  }
  if (outfit === "rags") {
    const patches = [
      [0.2, 0.5, 0.05],
      [0.5, -0.7, 0.042],
      [0.36, 2.6, 0.06],
    ] as const;
    for (const [share, angle, size] of patches) {
      const at = onChest(dressed, share * torso, angle, 0.001 * H);
      solid.add(
        "leather",
        "spine",
        boxMesh(vec3(size * H, size * 1.1 * H, 0.003 * H)),
        AffineFrame.make(at, vec3(0, degrees(angle), 12)),
      );
    }
  }
  for (const [letter, side] of has("pauldrons") || outfit === "armor" ? sides : []) {
    const large = has("pauldrons") ? 1 : 0.8;
    for (const [i, size] of (has("pauldrons") ? [1, 0.88] : [1]).entries())
      solid.add(
        "metal",
        `shoulder${letter}`,
        ellipsoidMesh(
          vec3(0.096 * H * large * size * Math.sqrt(body.limb), 0.088 * H * large, 0.1 * H * large * size),
          18,
        ),
        AffineFrame.make(vec3(0.002 * H * side, (-0.012 - 0.03 * i) * H, 0), vec3(0, 0, -20 * side)),
      );
  }
  if (has("scarf")) addScarf(dressed, front);
  if (has("cloak")) addCloak(dressed);
  if (has("satchel")) {
    const tilt = (angle: number): number => 0.44 * torso + 0.36 * torso * Math.sin(angle) * 1.0;
    strap(dressed, "leather", tilt, 0.014 * H, 0.004 * H);
    const at = onChest(dressed, 0.06 * H, -1.5, 0.024 * H);
    const bag = AffineFrame.make(vec3(at.x, -0.015 * H, 0.004 * H), vec3(0, -86, 0));
    solid.add("leather", "spine", boxMesh(vec3(0.112 * H, 0.092 * H, 0.036 * H), 0, 0.009), bag);
    solid.add(
      "leather",
      "spine",
      boxMesh(vec3(0.116 * H, 0.05 * H, 0.042 * H), 0, 0.009),
      bag.concat(AffineFrame.make(vec3(0, 0.026 * H, 0))),
    );
    solid.add(
      "metal",
      "spine",
      boxMesh(vec3(0.014 * H, 0.018 * H, 0.006 * H), 0, 0.002),
      bag.concat(AffineFrame.make(vec3(0, 0.002 * H, 0.022 * H))),
    );
  }
  if (has("tail")) {
    const line = [
      [0, 0, -0.8],
      [0, -0.13, -1.5],
      [0.12, -0.27, -2.4],
      [0.3, -0.25, -3.4],
      [0.42, -0.1, -4.0],
    ].map(([x, y, z]) => vec3(x! * 0.25 * H, y! * H, z! * hipR * depth));
    solid.add("extra", "pelvis", sweptMesh(line, [0.026, 0.02, 0.0145, 0.0105, 0.006], 9, H));
    solid.add(
      "extra",
      "pelvis",
      sweptMesh(
        [
          line[4]!,
          add(line[4]!, vec3(0.012 * H, 0.024 * H, -0.012 * H)),
          add(line[4]!, vec3(0.024 * H, 0.06 * H, -0.03 * H)),
        ],
        [0.006 * H, 0.02 * H, 0.001 * H],
        5,
      ),
    );
  }
  if (has("wings")) for (const side of [1, -1]) addWing(dressed, side);
}

/** It stands up a little round the neck. */
function addCollar({ body, solid }: Dressed, role: PersonRole, thick: number): void {
  const { height: H, torso } = body;
  const [low, high] = [0.935 * torso, 0.972 * torso + thick * H];
  const outline = [
    [0.05, low],
    [0.0475 + 0.3 * thick, low + 0.35 * (high - low)],
    [0.0395 + 0.5 * thick, high],
    [0.0365 + 0.3 * thick, high + 0.002 * H],
    [0.0355, high - 0.006 * H],
  ];
  const collar = latheMesh(profilePoints(outline.map(([r, y]) => [r! * H, y!] as const)), 24);
  // Lower in front than at the nape
  const { array } = collar.positions;
  for (let i = 0; i < collar.positions.n; i += 3) array[i + 1]! -= 0.3 * array[i + 2]!;
  solid.add(role, "spine", collar, AffineFrame.make(vec3(0, 0, -0.003 * H)));
}

function addScarf({ body, solid }: Dressed, front: (y: number, x: number, lift?: number) => Vector): void {
  const { height: H, torso } = body;
  for (const [high, thick] of [
    [0.965, 0.0175],
    [1.0, 0.0155],
  ] as const) {
    const ring = Array.from({ length: 25 }, (_, i) => {
      const angle = (i / 24) * full;
      const r = 0.046 * H * (1 + 0.05 * Math.sin(3 * angle + high * 9));
      return vec3(
        Math.sin(angle) * r,
        high * torso - 0.013 * H * Math.cos(angle),
        Math.cos(angle) * r * 1.05 - 0.002 * H,
      );
    });
    solid.add(
      "accent",
      "spine",
      sweptMesh(
        ring,
        ring.map(() => thick * H),
        8,
      ),
    );
  }
  for (const [x, long, lift] of [
    [0.026, 0.5, 0.012],
    [0.006, 0.4, 0.006],
  ] as const) {
    const line = [0.93, 0.8, 0.93 - long * 0.6, 0.93 - long].map((share, i) =>
      front(share * torso, (x + 0.004 * i) * H, lift * H),
    );
    const end = sweptMesh(
      line,
      [0.6, 0.95, 1, 1.05].map((r) => r * 0.0155 * H),
      8,
    );
    solid.add("accent", "spine", flattened(end, line));
  }
}

/** Pressed flat towards its line, as cloth lies on a chest */
function flattened(mesh: MeshBuilder, line: readonly Vector[]): MeshBuilder {
  const { array } = mesh.positions;
  const ring = 9;
  for (let i = 0; i < mesh.vertexCount; i++) {
    const on = line[Math.min(line.length - 1, Math.floor(i / ring))]!;
    array[i * 3 + 2] = on.z + (array[i * 3 + 2]! - on.z) * 0.4;
  }
  return mesh;
}

function addCloak(dressed: Dressed): void {
  const { body, solid, character } = dressed;
  const { height: H, torso, shoulderHalf, thigh, shin, limb } = body;
  // Over plates it lies wider.
  const plates = dressed.has("pauldrons") || character.outfit === "armor";
  const wide = shoulderHalf + 0.036 * H * Math.sqrt(limb) + (plates ? 0.01 * H : 0);
  const more = plates ? 0.03 * H : 0;
  const short = character.hair === "hood";
  drape(
    dressed,
    "cloak",
    [
      // Round over the shoulders: with fewer rings it would stand off them like a board.
      { y: 1.015 * torso, wide: 0.044 * H, deep: 0.045 * H, z: -0.004 * H },
      { y: 1.01 * torso, wide: 0.6 * wide, deep: 0.088 * H + more, z: -0.006 * H },
      { y: 0.97 * torso, wide: 0.9 * wide, deep: 0.098 * H + more, z: -0.008 * H },
      { y: 0.89 * torso, wide: 1.04 * wide, deep: 0.1 * H + more, z: -0.014 * H },
      { y: 0.74 * torso, wide: 1.1 * wide, deep: 0.1 * H + more, z: -0.022 * H },
      { y: 0.35 * torso, wide: 1.2 * wide, deep: 0.12 * H, z: -0.04 * H },
      { y: -0.6 * thigh, wide: 1.32 * wide, deep: 0.15 * H, z: -0.046 * H },
      { y: -thigh - (short ? 0.1 : 0.52) * shin, wide: 1.42 * wide, deep: 0.17 * H, z: -0.05 * H },
    ],
    { open: 2.5, folds: 9, deep: 0.06, loose: true },
  );
  // Clasps on both shoulders, and a chain between them
  const chain = [-1, -0.6, -0.2, 0.2, 0.6, 1].map((x) =>
    onChest(dressed, (0.9 - 0.05 * (1 - x * x)) * torso, 0.72 * x, 0.008 * H),
  );
  for (const end of [chain[0]!, chain.at(-1)!])
    solid.add(
      "metal",
      "spine",
      ellipsoidMesh(vec3(0.021 * H, 0.021 * H, 0.012 * H), 10),
      AffineFrame.make(end),
    );
  solid.add(
    "metal",
    "spine",
    sweptMesh(
      chain,
      chain.map(() => 0.0026 * H),
      5,
    ),
  );
}

/** Broad feathers in three rows that lie over one another, half unfolded */
function addWing({ body, solid }: Dressed, side: number): void {
  const { height: H, torso } = body;
  const root = vec3(0.03 * H * side, 0.8 * torso, -0.075 * H);
  const arm = [
    root,
    vec3(0.12 * H * side, 0.98 * torso, -0.14 * H),
    vec3(0.24 * H * side, 1.06 * torso, -0.16 * H),
    vec3(0.33 * H * side, 0.98 * torso, -0.15 * H),
  ];
  solid.add("extra", "spine", sweptMesh(arm, [0.02, 0.024, 0.02, 0.01], 8, H));
  for (const [row, count] of [
    [0, 11],
    [1, 10],
    [2, 8],
  ] as const)
    for (let i = 0; i < count; i++) {
      const t = (i + 0.5) / count;
      const place = t * 3;
      const j = Math.min(2, Math.floor(place));
      const from = add(mul(arm[j]!, 1 - (place - j)), mul(arm[j + 1]!, place - j));
      const long = [0.42, 0.25, 0.13][row]! * H * (0.62 + 0.42 * t);
      const way = vec3((0.06 + 0.5 * t * t) * side, -1, -0.1 - 0.06 * row);
      const line = [0, 0.35, 0.72, 0.93, 1].map((part) => add(from, mul(way, part * long)));
      const feather = sweptMesh(line, [0.016, 0.028, 0.034, 0.024, 0.004], 7, H);
      feather.shades.array.fill(0.86 + 0.06 * row + 0.05 * (i % 2));
      const { array } = feather.positions;
      for (let k = 0; k < feather.vertexCount; k++) {
        const on = line[Math.min(4, Math.floor(k / 8))]!;
        array[k * 3 + 2] = on.z + (array[k * 3 + 2]! - on.z) * 0.18 + row * 0.009 * H + 0.0014 * H * i;
      }
      solid.add("extra", "spine", feather);
    }
}
