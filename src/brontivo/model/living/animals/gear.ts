/*
 * Dresses an animal in the one piece of gear that its record names, and adds nothing if no case
 * matches. Sizes follow the body, neck and head, and in the neck and harness pieces also the fluff
 * of the coat, so the gear grows with what it encloses. Bands, ellipsoids and rings are ready
 * shapes put in place by a frame; the cloth of the bandana and the seat of the saddle are built
 * vertex by vertex.
 */
import { AffineFrame } from "../../mesh/frame.ts";
import { latheMesh, profilePoints } from "../../mesh/lathe.ts";
import { MeshBuilder } from "../../mesh/mesh-builder.ts";
import { ellipsoidMesh, torusMesh } from "../../mesh/round-shapes.ts";
import { vec3 } from "../../mesh/vectors.ts";
import type { Pelt } from "./pelt.ts";

/** A ring of cloth or leather, as wide and deep as given */
const band = (wide: number, deep: number, tall: number, thick: number): MeshBuilder =>
  latheMesh(
    profilePoints([
      [1 - thick, -tall / 2],
      [1, -tall / 2],
      [1 + thick, 0],
      [1, tall / 2],
      [1 - thick, tall / 2],
    ]),
    24,
  ).transformed(AffineFrame.make(vec3(), vec3(), vec3(wide, 1, deep)));

export function addGear({ pet, sizes, solid }: Pelt): void {
  const { bodyRadius: R, bodyLength, neckLength: N, headSize: g } = sizes;
  const half = bodyLength / 2;
  // Full fluff widens the body's share by 18%, from 0.61 to about 0.72 body radii.
  const neck = 0.61 * R * (1 + 0.18 * pet.fluff) + 0.05 * g;
  switch (pet.gear) {
    case "collar":
    case "bandana": {
      // Collar and bandana share this band. Its thickness is a part of its radius, so the middle
      // stands out to 1.09 times `neck`.
      solid.add("gear", "neck", band(neck, neck, 0.2 * R, 0.09), AffineFrame.make(vec3(0, 0.42 * N)));
      if (pet.gear === "collar")
        solid.add(
          "nose",
          "neck",
          ellipsoidMesh(vec3(0.14 * R, 0.17 * R, 0.07 * R), 9),
          AffineFrame.make(vec3(0, 0.3 * N, neck * 1.06)),
        );
      else {
        const cloth = new MeshBuilder();
        // All three numbers are in neck radii, with y counted from the height of the band.
        const corner = (x: number, y: number, z: number) =>
          cloth.addVertex(vec3(x * neck, 0.42 * N + y * neck, z * neck), vec3(x * 0.4, 0.1, 1));
        const [a, b, c, d] = [
          corner(-0.8, 0.05, 0.72),
          corner(0.8, 0.05, 0.72),
          corner(0, 0.08, 1.14),
          corner(0, -1.1, 1.12),
        ];
        // Both triangles share the edge from c to d, a soft fold down the chest, and both wind so
        // that they face forwards like their normals.
        cloth.tri(a!, d!, c!);
        cloth.tri(c!, d!, b!);
        solid.add("gear", "neck", cloth);
      }
      break;
    }
    case "bow":
      for (const side of [1, -1])
        solid.add(
          "gear",
          "head",
          ellipsoidMesh(vec3(0.24 * g, 0.17 * g, 0.09 * g), 12),
          AffineFrame.make(vec3(0.13 * g * side, 0.44 * g, 0.08 * g), vec3(0, 0, 24 * side)),
        );
      solid.add(
        "gear",
        "head",
        ellipsoidMesh(vec3(0.09 * g, 0.1 * g, 0.1 * g), 9),
        AffineFrame.make(vec3(0, 0.425 * g, 0.09 * g)),
      );
      break;
    case "saddle": {
      const seat = new MeshBuilder();
      const [columns, rows] = [12, 8];
      for (let row = 0; row <= rows; row++)
        for (let column = 0; column <= columns; column++) {
          const [u, v] = [(column / columns) * 2 - 1, (row / rows) * 2 - 1];
          // The seat spans 1.25 radians, about 72 degrees, to each side of the top. Along the top
          // its radius is 1.06 R in the middle and 1.26 R at both ends; the rise fades to about
          // 1.08 R at the lower edges.
          const angle = u * 1.25;
          // High in front and at the back, with a hollow to sit in
          const r = R * (1.06 + 0.2 * v * v * Math.cos(angle) ** 2);
          // Serves as direction and as normal. The z part only tilts the normal towards the
          // hollow; the position below takes its z from elsewhere.
          const out = vec3(0.92 * Math.sin(angle), Math.cos(angle), -0.3 * v);
          seat.addVertex(vec3(out.x * r, out.y * r, 0.1 * half + v * 0.3 * half * (1 - 0.25 * u * u)), out);
        }
      for (let row = 0; row < rows; row++)
        for (let column = 0; column < columns; column++) {
          // A row holds 13 vertices, one more than its columns. Row 1, column 2 is vertex 15, and
          // the quad joins 15, 28, 29 and 16, so the vertices must be added row by row as above.
          const i = row * (columns + 1) + column;
          seat.quad(i, i + columns + 1, i + columns + 2, i + 1);
        }
      solid.add("gear", "body", seat);
      // The quarter turn about x lays the ring's axis along the body, so the girth passes round
      // the belly under the middle of the seat.
      solid.add(
        "gear",
        "body",
        band(0.97 * R, 1.05 * R, 0.12 * half, 0.03),
        AffineFrame.make(vec3(0, 0, 0.1 * half), vec3(90, 0, 0)),
      );
      for (const side of [1, -1])
        solid.add(
          "nose",
          "body",
          torusMesh(vec3(0.2 * R, 0.04 * R, 0.22 * R), 0.1, 12),
          AffineFrame.make(vec3(1.02 * R * side, -0.62 * R, 0.14 * half), vec3(90, 90, 0)),
        );
      break;
    }
    case "harness":
      // One band lies behind the forelegs' end of the trunk and one near its middle, both wider on
      // a fluffy coat.
      for (const z of [0.42, -0.05])
        solid.add(
          "gear",
          "body",
          band(0.95 * R * (1 + 0.15 * pet.fluff), 1.05 * R * (1 + 0.15 * pet.fluff), 0.1 * half, 0.04),
          AffineFrame.make(vec3(0, 0, z * half), vec3(90, 0, 0)),
        );
      break;
  }
}
