/*
 * Checks the frames that place points and the builder that gathers vertices and triangles. One
 * test covers turning, inverting and chaining frames; the other copies a single triangle twice,
 * plainly and mirrored, and reads back shades, indices and bounds.
 */
import { expect, test } from "vitest";
import { AffineFrame } from "./frame.ts";
import { MeshBuilder } from "./mesh-builder.ts";
import { vec3 } from "./vectors.ts";

const near = (x: number, y: number, z: number) => ({
  x: expect.closeTo(x, 6),
  y: expect.closeTo(y, 6),
  z: expect.closeTo(z, 6),
});

test("frames turn, undo themselves and follow one another", () => {
  expect(AffineFrame.make(vec3(), vec3(0, 90, 0)).point(vec3(1, 0, 0))).toEqual(near(0, 0, -1));
  expect(AffineFrame.make(vec3(), vec3(90, 0, 0)).point(vec3(0, 1, 0))).toEqual(near(0, 0, 1));
  const one = AffineFrame.make(vec3(1, 2, 3), vec3(20, 130, -40), vec3(1, 2, 0.5));
  const two = AffineFrame.make(vec3(-4, 0, 1), vec3(5, 6, 7));
  const p = vec3(0.3, -2, 5);
  expect(one.inverse()!.point(one.point(p))).toEqual(near(p.x, p.y, p.z));
  expect(one.concat(two).point(p)).toEqual(one.point(two.point(p)));
  // A zero scale along y squashes everything flat, so no inverse exists, yet normals must still
  // come out finite.
  const flat = AffineFrame.make(vec3(), vec3(), vec3(1, 0, 1));
  expect(flat.inverse()).toBeUndefined();
  expect(flat.normal(vec3(1, 1, 0))).toEqual(near(1, 0, 0));
});

test("meshes are copied with their shade, and stay outside out when mirrored", () => {
  const one = new MeshBuilder();
  for (const [x, z] of [
    [0, 0],
    [0, 1],
    [1, 0],
  ] as const)
    one.addVertex(vec3(x, 0, z), vec3(0, 2, 0));
  // Three vertices without a triangle still count as empty.
  expect(one.isEmpty).toBe(true);
  one.tri(0, 1, 2);
  const all = new MeshBuilder().append(one);
  all.shade = 0.5;
  // Mirroring sends x to 5 - x and would turn the triangle over, so its last two indices are
  // swapped: 3, 5, 4.
  all.append(one, AffineFrame.make(vec3(5, 0, 0), vec3(), vec3(-1, 1, 1)));
  expect(all.isWellFormed).toBe(true);
  expect([...all.shades.view()]).toEqual([1, 1, 1, 0.5, 0.5, 0.5]);
  expect([...all.indices.view()]).toEqual([0, 1, 2, 3, 5, 4]);
  expect(all.bounds()).toEqual({ min: vec3(0, 0, 0), max: vec3(5, 0, 1) });
  all.tri(0, 1, 99);
  expect(all.isWellFormed).toBe(false);
});
