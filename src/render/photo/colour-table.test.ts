/*
 * Checks colour tables from `.cube` text through storage to pixels. Small tables are built as text
 * and sampled, oversized ones go through the stored form, and baked film looks are applied to raw
 * RGBA bytes. The last test holds the whole-picture path to the single-sample one, so the two must
 * change together.
 */
import { expect, test } from "vitest";
import {
  applyLut,
  decodeStoredLut,
  encodeStoredLut,
  filmLookLut,
  lutForFilter,
  readCubeLut,
  sampleLut,
} from "./colour-table.ts";
import { filmLooks } from "./film-looks.ts";

/**
 * Red is the innermost loop, so the rows run 0 0 0, 1 0 0, 0 1 0 and so on, as the reader expects.
 */
const corners = [0, 1].flatMap((b) => [0, 1].flatMap((g) => [0, 1].map((r) => `${r} ${g} ${b}`)));
const cube = (size: number, rows: string[], head = "") =>
  `TITLE "x"\r\n# note\r\n${head}LUT_3D_SIZE ${size}\r\n${rows.join("\r\n")}\r\n`;

test("a table with red running fastest gives back every colour of the identity", () => {
  const lut = readCubeLut(cube(2, corners));
  const [r, g, b] = sampleLut(lut, 0.2, 0.5, 1);
  expect([r, g, b].map((value) => value.toFixed(4))).toEqual(["0.2000", "0.5000", "1.0000"]);
  const wide = readCubeLut(
    cube(
      2,
      corners.map((row) => row.replaceAll("1", "255")),
      "DOMAIN_MAX 255 255 255\n",
    ),
  );
  expect(wide.data).toEqual(lut.data);
});

test.each([
  ["seven rows", cube(2, corners.slice(1)), /needs LUT_3D_SIZE/],
  ["too large", cube(129, corners), /needs LUT_3D_SIZE/],
  ["one dimension", `LUT_1D_SIZE 2\n${cube(2, corners)}`, /That's a 1D LUT/],
])("refuses %s", (_name, text, message) => {
  expect(() => readCubeLut(text)).toThrow(message);
});

test("stored tables are cut to 33 points, read back, and win over the film look", () => {
  const large = { size: 65, data: new Float32Array(65 ** 3 * 3).fill(0.4) };
  const text = encodeStoredLut(large);
  expect(text.startsWith("33:")).toBe(true);
  // Byte storage keeps 0.4 exactly: 0.4 * 255 is 102, and 102 / 255 is 0.4 again.
  expect(lutForFilter("noir", text)!.data[7]).toBeCloseTo(0.4);
  expect(lutForFilter("", undefined)).toBe(filmLookLut("portra"));
  // In turn: text that isn't base64, no colon, and 3 bytes where 9 points per side need 2187.
  expect([decodeStoredLut("4:??"), decodeStoredLut("x"), decodeStoredLut("9:AAAA")]).toEqual([
    null,
    null,
    null,
  ]);
});

test("every film look has a table whose greys run from dark to light", () => {
  for (const { id } of filmLooks) {
    const lut = filmLookLut(id)!;
    const greys = Uint8ClampedArray.from({ length: 64 }, (_, i) =>
      i % 4 === 3 ? 255 : Math.floor(i / 4) * 17,
    );
    // The amount is clamped, so 150 works as 100 percent.
    applyLut({ data: greys, width: 16, height: 1 }, lut, 150);
    const light = Array.from({ length: 16 }, (_, i) => greys[i * 4] + greys[i * 4 + 1] + greys[i * 4 + 2]);
    expect(
      light.every((value, i) => i === 0 || value >= light[i - 1]),
      id,
    ).toBe(true);
  }
});

test("a picture gets the colours that single samples give", () => {
  const lut = filmLookLut("tealOrange")!;
  const data = Uint8ClampedArray.from({ length: 4096 * 4 }, (_, i) =>
    i % 4 === 3 ? 255 : (i * 2654435761) >>> 24,
  );
  const before = data.slice();
  applyLut({ data, width: 64, height: 64 }, lut, 70);
  for (let at = 0; at < data.length; at += 4) {
    const colour = sampleLut(lut, before[at] / 255, before[at + 1] / 255, before[at + 2] / 255);
    // Half a step is lost to rounding to bytes; the extra 0.01 covers float error.
    for (let k = 0; k < 3; k++)
      expect(Math.abs(before[at + k] * 0.3 + colour[k] * 255 * 0.7 - data[at + k])).toBeLessThan(0.51);
  }
});
