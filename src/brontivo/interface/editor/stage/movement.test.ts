import { expect, test } from "vitest";
import { vec3 } from "../../../model/mesh/vectors.ts";
import { identityTransform } from "../../../model/records/index.ts";
import { movement } from "./movement.ts";

const at = (x: number, y: number, z: number, turn = 0, size = 1) => ({
  ...identityTransform(),
  position: vec3(x, y, z),
  rotation: vec3(0, turn, 0),
  scale: vec3(size, size, size),
});

test("what lies on a table goes with it as one piece", () => {
  const table = at(1, 0, 1, 10);
  const mug = at(2, 0.8, 1, 30);
  expect(movement(table, at(4, 0, 1, 10))(mug)).toEqual(at(5, 0.8, 1, 30));
  expect(movement(table, at(1, 0, 1, 100))(mug)).toEqual(at(1, 0.8, 0, 120));
  expect(movement(table, at(1, 0, 1, 10, 2))(mug)).toEqual(at(3, 1.6, 1, 30, 2));
  const stretched = { ...table, scale: vec3(1, 3, 1) };
  expect(movement(table, stretched)(mug)).toEqual(mug);
  // Magic in a hand is measured from there.
  expect(movement(table, at(1, 0, 1, 100))(at(1, 0.8, 0), vec3(1, 0, 1))).toEqual(at(0, 0.8, -1, 90));
});
