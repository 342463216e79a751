import { smoothstep } from "../../../../base/maths.ts";
import { AffineFrame } from "../../mesh/frame.ts";
import { edgedProfile, latheMesh, profilePoints } from "../../mesh/lathe.ts";
import { MeshBuilder } from "../../mesh/mesh-builder.ts";
import { torusMesh } from "../../mesh/round-shapes.ts";
import { sweptMesh } from "../../mesh/sweep.ts";
import { cross, sub, type Vector, vec3 } from "../../mesh/vectors.ts";
import type { Outfit } from "../../records/index.ts";
import { drape } from "./drape.ts";
import type { Place, Skull } from "./skull.ts";
import type { Tailor } from "./tailor.ts";

/** What is worn on the head, or grows on it */
export const headThings = ["glasses", "crown", "hat", "horns", "antlers", "halo", "fangs"] as const;

/** With a dress or a robe the hat of a witch or a mage */
export const hasTallHat = (outfit: Outfit): boolean => outfit === "dress" || outfit === "robe";

export function addHeadwear(skull: Skull, tailor: Tailor): void {
  const { has, character, detail } = tailor;
  const { size: s } = skull;
  const round = detail < 0.5 ? 16 : 28;
  const line = (places: readonly Place[]): Vector[] => places.map((place) => skull.at(place));
  const on = (place: Place, turn = vec3()): AffineFrame => AffineFrame.make(skull.at(place), turn);
  const turned = (outline: readonly (readonly [number, number])[]) =>
    latheMesh(edgedProfile(outline.map(([r, y]) => [r * s, y * s] as const)), round);

  if (has("glasses"))
    for (const side of [1, -1]) {
      const { point, normal } = skull.onFace(0.041 * side, -0.003, 0.0085);
      const turn = vec3(90, 0, 0);
      const face = AffineFrame.make(point, vec3(0, (Math.atan2(normal.x, normal.z) * 60) / Math.PI, 0));
      skull.add(
        "metal",
        torusMesh(vec3(0.066 * s, 0.0062 * s, 0.066 * s), 0, 24),
        face.concat(AffineFrame.make(vec3(), turn)),
      );
      const arm = line([
        [side * 0.073, 0.004, 0.1],
        [side * 0.101, 0.006, 0.05],
        [side * 0.112, 0.008, -0.01],
      ]);
      skull.add(
        "metal",
        sweptMesh(
          [vec3(point.x + 0.031 * s * side, point.y + 0.004 * s, point.z), ...arm.slice(1)],
          [0.0028, 0.0028, 0.0028],
          5,
          s,
        ),
      );
      if (side > 0) {
        const bridge = [-1, 0, 1].map((x) =>
          vec3(x * 0.0105 * s, point.y + (x ? 0 : 0.004) * s, point.z + 0.002 * s),
        );
        skull.add("metal", sweptMesh(bridge, [0.0028, 0.0028, 0.0028], 5, s));
      }
    }

  if (has("crown") && !has("hat")) {
    const band = turned([
      [0.096, 0],
      [0.101, 0.002],
      [0.104, 0.034],
      [0.099, 0.034],
      [0.094, 0.002],
    ]);
    const place = on([0, 0.099, -0.014], vec3(-9, 0, 0));
    skull.add("metal", band, place);
    for (let i = 0; i < 7; i++) {
      const angle = (i / 7) * 2 * Math.PI;
      const foot = vec3(Math.sin(angle) * 0.1015 * s, 0.026 * s, Math.cos(angle) * 0.1015 * s);
      skull.add(
        "metal",
        sweptMesh([foot, vec3(foot.x * 1.07, 0.062 * s, foot.z * 1.07)], [0.0165, 0.003], 6, s),
        place,
      );
      skull.add(
        "accent",
        latheMesh(
          profilePoints(
            [
              [0, -0.006],
              [0.0055, 0],
              [0, 0.006],
            ].map(([r, y]) => [r! * s, y! * s] as const),
          ),
          8,
        ),
        place.concat(AffineFrame.make(vec3(foot.x * 1.05, 0.018 * s, foot.z * 1.05))),
      );
    }
  }

  if (character.hair === "hood") addHood(skull);

  if (has("hat")) {
    const high = hasTallHat(character.outfit);
    const outline: (readonly [number, number])[] = high
      ? [
          [0.118, 0.0],
          [0.216, -0.014],
          [0.222, -0.009],
          [0.124, 0.012],
          [0.116, 0.05],
          [0.092, 0.11],
          [0.062, 0.178],
          [0.036, 0.24],
          [0.012, 0.305],
          [0, 0.315],
        ]
      : [
          [0.118, 0.0],
          [0.176, -0.01],
          [0.19, -0.002],
          [0.184, 0.006],
          [0.126, 0.01],
          [0.121, 0.05],
          [0.112, 0.094],
          [0.09, 0.112],
          [0.035, 0.102],
          [0, 0.1],
        ];
    const hat = turned(outline);
    const { array } = hat.positions;
    for (let i = 0; i < hat.positions.n; i += 3) {
      const y = array[i + 1]! / s;
      const [x, z] = [array[i]! / s, array[i + 2]! / s];
      const away = Math.hypot(x, z);
      // The brim swings up at both sides; a tall tip bends over.
      if (away > 0.126) array[i + 1]! += ((away - 0.126) * 0.5 * (x * x - z * z) * s) / (away * away);
      if (high && y > 0.12) {
        array[i]! += (y - 0.12) ** 2 * 1.9 * s;
        array[i + 2]! -= (y - 0.12) ** 2 * 0.9 * s;
      }
    }
    const place = AffineFrame.make(skull.at([0, 0.07, -0.014]), vec3(-9, 0, 2), vec3(1.02, 1, 1.08));
    skull.add("accent", hat, place);
    skull.add(
      "leather",
      turned([
        [0.1255, 0.01],
        [0.1285, 0.012],
        [0.1255, 0.034],
        [0.122, 0.035],
      ]),
      place,
    );
  }

  for (const side of [1, -1]) {
    if (has("horns"))
      skull.add(
        "extra",
        sweptMesh(
          line([
            [side * 0.052, 0.106, 0.05],
            [side * 0.075, 0.152, 0.062],
            [side * 0.11, 0.185, 0.035],
            [side * 0.126, 0.2, -0.02],
            [side * 0.116, 0.22, -0.062],
          ]),
          [0.0225, 0.0195, 0.0145, 0.0085, 0.001],
          9,
          s,
        ),
      );
    if (has("antlers")) {
      const beam: Place[] = [
        [side * 0.05, 0.115, 0.02],
        [side * 0.09, 0.19, -0.01],
        [side * 0.15, 0.265, -0.015],
        [side * 0.17, 0.35, 0.03],
      ];
      skull.add("extra", sweptMesh(line(beam), [0.0125, 0.0105, 0.008, 0.0015], 7, s));
      for (const [from, to] of [
        [1, [side * 0.082, 0.235, 0.06]],
        [2, [side * 0.105, 0.335, -0.03]],
        [2, [side * 0.215, 0.3, -0.03]],
      ] as const)
        skull.add("extra", sweptMesh(line([beam[from]!, to]), [0.008, 0.0015], 6, s));
    }
    if (has("fangs")) {
      const { point } = skull.onFace(0.0105 * side, -0.0605, 0.0025);
      skull.add(
        "eyeWhite",
        sweptMesh([point, vec3(point.x, point.y - 0.0125 * s, point.z)], [0.0038, 0.0006], 6, s),
      );
    }
  }
  if (has("halo"))
    skull.add(
      "glow",
      torusMesh(vec3(0.215 * s, 0.013 * s, 0.215 * s), 0, 32),
      on([0, 0.205, -0.02], vec3(-12, 0, 0)),
    );
}

/** Cloth that stands round the face and falls to the nape */
function addHood(skull: Skull): void {
  const mesh = new MeshBuilder();
  const [columns, rows] = [24, 10];
  const point = (column: number, row: number): Vector => {
    const v = row / rows;
    // From one side of the chin over the top to the other; behind the neck both sides meet.
    const angle = ((column / columns) * 2 - 1) * (2.5 + (Math.PI - 2.5) * smoothstep(0.28, 0.5, v));
    const back = Math.sqrt(Math.max(0, 1 - v ** 2.6));
    const rim = row === 0 ? 0.97 : 1;
    const [sin, cos] = [Math.sin(angle), Math.cos(angle)];
    const low = cos < 0 ? 1.12 : 1.08;
    return skull.at([
      sin * 0.134 * back * rim * (cos < -0.4 ? 0.86 : 1),
      0.018 +
        cos * 0.152 * low * back * rim -
        0.05 * v * v -
        0.07 * Math.max(0, -cos) * back * smoothstep(0.1, 0.5, v),
      0.088 - 0.262 * v + (cos > 0 ? 0.018 * cos : -0.04 * cos * cos) * (1 - v),
    ]);
  };
  for (let row = 0; row <= rows; row++)
    for (let column = 0; column <= columns; column++) {
      const across = sub(point(Math.min(columns, column + 1), row), point(Math.max(0, column - 1), row));
      const along = sub(point(column, Math.min(rows, row + 1)), point(column, Math.max(0, row - 1)));
      mesh.shade = row === 0 ? 1.25 : 1;
      mesh.addVertex(point(column, row), cross(along, across));
    }
  for (let row = 0; row < rows; row++)
    for (let column = 0; column < columns; column++) {
      const a = row * (columns + 1) + column;
      mesh.quad(a, a + columns + 1, a + columns + 2, a + 1);
    }
  skull.add("cloak", mesh);
}

/** The part of a hood that lies on the shoulders */
export function addCowl(tailor: Tailor): void {
  const { height: H, torso, shoulderHalf } = tailor.body;
  const wide = shoulderHalf + 0.045 * H;
  drape(
    tailor,
    "cloak",
    [
      { y: torso + 0.04 * H, wide: 0.052 * H, deep: 0.056 * H, z: -0.008 * H },
      { y: torso + 0.005 * H, wide: 0.055 * H, deep: 0.058 * H, z: -0.006 * H },
      { y: 0.975 * torso, wide: 0.78 * wide, deep: 0.066 * H },
      { y: 0.945 * torso, wide: 0.99 * wide, deep: 0.082 * H },
      { y: 0.83 * torso, wide: 1.19 * wide, deep: 0.104 * H },
      { y: 0.66 * torso, wide: 1.22 * wide, deep: 0.114 * H },
    ],
    { folds: 7, deep: 0.04, loose: true },
  );
}
