/*
 * Puts eyes, brows, mouth and facial hair on a skull. Most features are given in flat coordinates
 * across the face, and skull.onFace turns these into points and normals on the curved surface. The
 * expression picks one row of a table, which eyes, brows and mouth all read, while facial hair
 * depends on its own kind alone. Measures are parts of the skull's size, so they are scaled by it
 * before they become meshes.
 */
import { degrees } from "../../../../base/maths.ts";
import { AffineFrame } from "../../mesh/frame.ts";
import { MeshBuilder } from "../../mesh/mesh-builder.ts";
import { ellipsoidMesh } from "../../mesh/round-shapes.ts";
import { sweptMesh } from "../../mesh/sweep.ts";
import { type Vector, vec3 } from "../../mesh/vectors.ts";
import type { Expression } from "../../records/index.ts";
import type { Place, Skull } from "./skull.ts";
import type { PersonRole, Tailor } from "./tailor.ts";

interface Mood {
  /** How far the inner and the outer end of a brow are raised; a second pair is that of the right one. */
  readonly brows: readonly number[];
  /** How far the corners of the mouth are raised, and how wide it is */
  readonly smile: number;
  /**
   * Measured from the middle to a corner, so the mouth is twice as wide as this.
   */
  readonly wide?: number;
  /** How far it is open, at its middle */
  readonly open?: number;
  /**
   * Has an effect only together with `open`, since a closed mouth is drawn as a line.
   */
  readonly teeth?: boolean;
  /** Only the left corner is raised. */
  readonly aside?: boolean;
  /** Height of the eyes */
  readonly eyes?: number;
}

const moods: Readonly<Record<Expression, Mood>> = {
  neutral: { brows: [0, 0], smile: 0.004, wide: 0.021 },
  smile: { brows: [0.004, 0.001], smile: 0.011, wide: 0.027 },
  grin: { brows: [0.007, 0.002], smile: 0.012, wide: 0.031, open: 0.019, teeth: true, eyes: 0.94 },
  sad: { brows: [0.013, -0.006], smile: -0.01, wide: 0.021 },
  angry: { brows: [-0.014, 0.009], smile: -0.007, wide: 0.024, open: 0.01, teeth: true, eyes: 0.88 },
  surprised: { brows: [0.018, 0.014], smile: 0, wide: 0.0125, open: 0.027, eyes: 1.16 },
  determined: { brows: [-0.009, 0.004], smile: -0.002, wide: 0.024, eyes: 0.92 },
  smirk: { brows: [-0.004, 0.002, 0.009, 0.008], smile: 0.012, wide: 0.026, aside: true },
};

export function addFace(skull: Skull, { character }: Tailor): void {
  const { size } = skull;
  const mood = moods[character.expression];
  for (const side of [1, -1]) {
    const eyes = mood.eyes ?? 1;
    const { point, normal } = skull.onFace(0.041 * side, -0.002);
    // Turns the eye to look along the surface normal: straight ahead gives no turn, and a normal
    // halfway between front and side gives 45 degrees about the upright axis.
    const turn = vec3(degrees(-Math.asin(normal.y)), degrees(Math.atan2(normal.x, normal.z)), 0);
    const orb = (role: PersonRole, off: Place, [w, h, d]: Place, segments: number): void => {
      const at = AffineFrame.make(point, turn).point(vec3(off[0] * size, off[1] * size, off[2] * size));
      skull.add(
        role,
        ellipsoidMesh(vec3(2 * w * size, 2 * h * size, 2 * d * size), segments),
        AffineFrame.make(at, turn),
      );
    };
    // The three shapes reach further out one after the other, to 0.005, 0.0062 and 0.0074, so that
    // each shows in front of the last. The glint isn't mirrored: it sits on the same side in both
    // eyes, as light from one place would. A mood stretches only the height of iris and pupil.
    orb("iris", [0, 0, -0.0005], [0.0145, 0.0195 * eyes, 0.0055], 16);
    orb("pupil", [0, 0, 0.0016], [0.0098, 0.0142 * eyes, 0.0046], 12);
    orb("eyeWhite", [0.0045, 0.0065, 0.0052], [0.0042, 0.0046, 0.0022], 8);

    // Only a smirk has four numbers, and there the right brow takes the last two. Otherwise both
    // brows share one pair.
    const [inner, outer] = mood.brows.slice(side < 0 && mood.brows.length > 2 ? 2 : 0) as [number, number];
    const brow = [0, 0.35, 0.7, 1].map((t) => {
      // A slant from inner to outer end with a slight arch on top. An angry brow rises from about
      // 0.025 at the nose to 0.048 at the temple.
      const y = 0.036 + inner + (outer - inner) * t + 0.0075 * Math.sin(Math.PI * (0.15 + 0.7 * t));
      return skull.onFace(side * (0.0205 + 0.041 * t), y, 0.0012).point;
    });
    skull.add("hair", sweptMesh(brow, [0.0042, 0.0056, 0.005, 0.0022], 7, size));
  }
  addMouth(skull, mood);
}

function addMouth(skull: Skull, { smile, wide = 0.024, open = 0, teeth = false, aside = false }: Mood): void {
  const { size } = skull;
  const middle = -0.0605;
  // `u` runs from -1 to 1 across the mouth, and the middle stays put while the corners move. A
  // smirk lifts the left corner by 0.012 and the right by only 0.0014.
  const edge = (u: number): number => {
    const bend = aside ? (u > 0 ? u * u : 0.12 * u * u) : u * u;
    return middle + smile * bend;
  };
  if (!open) {
    const line = Array.from({ length: 9 }, (_, i) => {
      const u = i / 4 - 1;
      return skull.onFace(u * wide, edge(u), 0.0002).point;
    });
    // Thins towards the corners, but the floor of 0.12 leaves about a third of the thickness there
    // instead of nothing.
    const thin = line.map((_, i) => size * 0.0024 * Math.sqrt(Math.max(0.12, Math.sin((Math.PI * i) / 8))));
    skull.add("mouth", sweptMesh(line, thin, 6));
    return;
  }
  // A smile of exactly 0 chooses the round mouth, which opens both ways: 0.027 becomes 0.0108 up
  // and 0.0162 down. Other open mouths keep a nearly straight upper lip and drop the lower one.
  const round = smile === 0;
  const top = (u: number): number =>
    edge(u) + (round ? 0.4 * open * Math.sqrt(1 - u * u) : 0.12 * open * (1 - u * u));
  const bottom = (u: number): number =>
    edge(u) - (round ? 0.6 : 1) * open * Math.sqrt(Math.max(0, 1 - u * u));
  patch(skull, "mouth", wide, top, bottom, 0.0012);
  // Teeth are lifted twice as far as the mouth, so they lie in front of it. The larger of the two
  // heights keeps them from hanging below the lower lip near the corners.
  if (teeth)
    patch(skull, "eyeWhite", 0.9 * wide, top, (u) => Math.max(bottom(u), top(u) - 0.4 * open), 0.0024);
}

/** A part of the face in another colour, between two lines */
function patch(
  skull: Skull,
  role: PersonRole,
  wide: number,
  top: (u: number) => number,
  bottom: (u: number) => number,
  lift: number,
): void {
  const mesh = new MeshBuilder();
  const [columns, rows] = [12, 3];
  for (let row = 0; row <= rows; row++)
    for (let column = 0; column <= columns; column++) {
      const u = (column / columns) * 2 - 1;
      // Each point is looked up on the face by itself, so the patch bends with it. Where top and
      // bottom meet, the rows fall together in one place.
      const { point, normal } = skull.onFace(u * wide, top(u) + ((bottom(u) - top(u)) * row) / rows, lift);
      mesh.addVertex(point, normal);
    }
  for (let row = 0; row < rows; row++)
    for (let column = 0; column < columns; column++) {
      const a = row * (columns + 1) + column;
      mesh.quad(a, a + columns + 1, a + columns + 2, a + 1);
    }
  skull.add(role, mesh);
}

export function addFacialHair(skull: Skull, { character }: Tailor): void {
  const kind = character.facialHair;
  const { size } = skull;
  if (kind === "moustache" || kind === "beard" || kind === "goatee") {
    // A moustache worn alone has ends that reach a quarter further out and down; with a beard or
    // goatee it stays short.
    const far = kind === "moustache" ? 1.25 : 1;
    for (const side of [1, -1]) {
      const line: Vector[] = [
        [0.001, -0.0465, 0.003],
        [0.016, -0.046, 0.005],
        [0.031 * far, -0.055 * far, 0.003],
        [0.043 * far, -0.059 * far, 0.0005],
      ].map(([x, y, lift]) => skull.onFace(x! * side, y!, lift).point);
      skull.add("hair", sweptMesh(line, [0.0075, 0.0105, 0.0075, 0.001], 8, size));
    }
  }
  if (kind === "goatee") {
    const tuft = skull.strand([0, -0.086, 0.067, 0, -0.118, 0.068, 0, -0.15, 0.062], [0.021, 0.024, 0.005]);
    skull.addForm("hair", skull.form(tuft, 0.008), 0.009);
  }
  if (kind === "beard") {
    // The chin is one strand and the cheeks are a strand mirrored by `side`. All go into one form,
    // so that the beard is a single mass.
    const beard = [
      ...skull.strand([0, -0.098, 0.052, 0, -0.14, 0.054, 0, -0.205, 0.04], [0.047, 0.047, 0.008]),
      ...[1, -1].flatMap((side) =>
        skull.strand(
          [0.092, 0, 0.006, 0.08, -0.05, 0.03, 0.045, -0.098, 0.046, 0.03, -0.17, 0.042],
          [0.011, 0.024, 0.036, 0.008],
          side,
        ),
      ),
    ];
    skull.addForm("hair", skull.form(beard, 0.014), 0.0115, combed(skull, 0, -0.02, 60));
  }
}

/** Streaks that run away from one place, as combed hair shows them */
export const combed =
  (skull: Skull, x0: number, z0: number, streaks: number) =>
  ({ mesh }: { mesh: { positions: Float32Array; shades: Float32Array } }): Record<string, never> => {
    for (let i = 0; i < mesh.shades.length; i++) {
      const [x, y, z] = skull.placeOf(mesh.positions, i);
      // Half of `streaks` is the number of waves in a full turn, so 60 gives 30. It should be
      // even: the angle jumps by a full turn behind the centre, and only whole waves meet there
      // without a seam.
      const angle = Math.atan2(x - x0, z - z0);
      mesh.shades[i] =
        (1 + 0.13 * Math.sin(angle * streaks * 0.5 + 3 * Math.sin(y * 14))) *
        (0.9 + 0.9 * Math.max(-0.15, Math.min(0.15, y)));
    }
    // Nothing to hand back, as the shades have been overwritten in place.
    return {};
  };
