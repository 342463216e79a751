import { AffineFrame } from "../../mesh/frame.ts";
import { ellipsoidMesh, roundedTubeMesh } from "../../mesh/round-shapes.ts";
import { vec3 } from "../../mesh/vectors.ts";
import { clayPiece, type Lump } from "../clay.ts";
import type { PersonRole, Tailor } from "./tailor.ts";

type Triple = readonly [number, number, number];

/** The head that all measures below belong to, from chin to crown, in metres */
const drawnHead = 0.266;

export function addHead({ character, body, frames, detail, pieces, solid }: Tailor): void {
  const s = (1.2 * body.head) / drawnHead;
  const middle = 0.48 * body.head;
  const at = ([x, y, z]: Triple) => vec3(x * s, middle + y * s, z * s);
  const lump = (from: Triple, to: Triple, radii: readonly number[], more?: Partial<Lump>): Lump => ({
    joint: "head",
    from: at(from),
    to: at(to),
    radii: radii.map((r) => r * s),
    ...more,
  });
  const orb = (role: PersonRole, place: Triple, size: Triple, turn: Triple = [0, 0, 0]) =>
    solid.add(
      role,
      "head",
      ellipsoidMesh(vec3(2 * size[0] * s, 2 * size[1] * s, 2 * size[2] * s), 14),
      AffineFrame.make(at(place), vec3(...turn)),
    );

  const skull = [
    lump([0, 0.03, -0.004], [0, 0.031, -0.004], [0.103], { deep: 1.06 }),
    lump([0, -0.06, 0.02], [0, -0.061, 0.02], [0.07]),
    lump([0, -0.026, 0.108], [0, -0.016, 0.11], [0.0125, 0.011]),
    ...[1, -1].map((side) =>
      lump([side * 0.1, -0.022, -0.008], [side * 0.108, 0.008, -0.014], [0.014, 0.018], { wide: 0.6 }),
    ),
  ];
  pieces.push(clayPiece("skin", skull, frames, { cell: (0.013 * s) / detail, blend: 0.02 * s }));

  for (const side of [1, -1]) {
    orb("iris", [side * 0.04, -0.002, 0.1], [0.0125, 0.0175, 0.007], [0, side * 20, 0]);
    orb("eyeWhite", [side * 0.04 + 0.0045, 0.005, 0.1065], [0.0035, 0.0035, 0.0025]);
    solid.add(
      "hair",
      "head",
      roundedTubeMesh(0.034 * s, [0.005 * s, 0.0042 * s], 8),
      AffineFrame.make(at([side * 0.024, 0.036, 0.105]), vec3(0, side * 18, -side * 94)),
    );
  }
  orb("lips", [0, -0.056, 0.092], [0.02, 0.0035, 0.006], [12, 0, 0]);

  if (character.hair === "none") return;
  const hair = [
    lump([0, 0.05, -0.022], [0, 0.052, -0.022], [0.112], { deep: 1.04 }),
    lump([-0.06, 0.112, 0.05], [0.06, 0.1, 0.056], [0.02, 0.034, 0.02]),
  ];
  pieces.push(clayPiece("hair", hair, frames, { cell: (0.014 * s) / detail, blend: 0.02 * s }));
}
