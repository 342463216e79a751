import { expect, test } from "vitest";
import { parseVideoCubeLut } from "./cube-file.ts";

const corners = Array.from({ length: 8 }, (_, i) => `${i & 1} ${(i >> 1) & 1} ${i >> 2}`);
const file = (size: number, rows: string[], head = "") =>
  `${head}LUT_3D_SIZE ${size}\r\n\r\n${rows.join("\r\n")}`;

test("a .cube file gives its title and its colours, red running fastest, within its domain", () => {
  const head = '# made by hand\r\ntitle "Cold "north""\r\nDOMAIN_MAX 2 2 2\r\nLUT_3D_INPUT_RANGE 0 1\r\n';
  const { title, size, data } = parseVideoCubeLut(file(2, [...corners, "9 9 9"], head));
  expect([title, size, data.length]).toEqual(['Cold "north"', 2, 32]);
  expect([...data.slice(4, 12)]).toEqual([0.5, 0, 0, 1, 0, 0.5, 0, 1]);
});

test.each([
  ["seven rows", file(2, corners.slice(1)), "complete"],
  ["130 points a side", file(130, corners), "complete"],
  ["no size", corners.join("\n"), "complete"],
  ["a broken number", file(2, [...corners.slice(1), "1 x 1"]), "complete"],
  ["one dimension", `LUT_1D_SIZE 2\n${corners.join("\n")}`, "That's a 1D LUT — Kivo takes 3D .cube LUTs."],
])("refuses %s", (_what, text, message) => {
  expect(() => parseVideoCubeLut(text)).toThrow(message);
});
