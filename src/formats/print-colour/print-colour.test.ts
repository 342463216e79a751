import { expect, test } from "vitest";
import { rgbToLab } from "../../base/colour.ts";
import {
  cmykToRgb,
  formatCmyk,
  hexToCmyk,
  printConditionById,
  printConditions,
  rgbaToCmykBytes,
  separateRgb,
  softProofPixels,
} from "./index.ts";

const coated = printConditionById("unknown");

test("no ink is the paper, solid inks are the standard's", () => {
  expect(cmykToRgb([0, 0, 0, 0])).toEqual([243, 244, 246]);
  expect(cmykToRgb([1, 0, 1, 0])).toEqual([0, 150, 68]);
  expect(cmykToRgb([0, 0, 0, 1], printConditions[3])).toEqual([74, 70, 68]);
  expect(formatCmyk([0.004, 0.5, 1, 0])).toBe("0 / 50 / 100 / 0");
  expect(hexToCmyk("#ffffff")).toEqual({ cmyk: [0, 0, 0, 0], printed: [243, 244, 246], inGamut: true });
});

test.each(printConditions)(
  "on $name greys stay grey, ink stays within its limit, and nothing jumps",
  (condition) => {
    const steps = Array.from({ length: 16 }, (_, step) => step * 17);
    const paper = rgbToLab(...condition.paper);
    let before = paper;
    for (const byte of steps.toReversed()) {
      const lab = rgbToLab(...separateRgb([byte, byte, byte], condition).printed);
      // The paper has a tint of its own, which shines through.
      expect(Math.hypot(lab[1], lab[2])).toBeLessThan(Math.hypot(paper[1], paper[2]) + 1.5);
      expect(lab[0]).toBeLessThanOrEqual(before[0] + 0.5);
      before = lab;
    }
    for (const red of steps)
      for (const green of steps)
        for (const blue of [0, 60, 200]) {
          const here = separateRgb([red, green, blue], condition);
          expect(here.cmyk.reduce((sum, ink) => sum + ink)).toBeLessThanOrEqual(condition.tac + 1e-9);
          const beside = separateRgb([Math.min(255, red + 4), green, blue], condition);
          const jump = Math.hypot(
            ...rgbToLab(...here.printed).map((value, index) => value - rgbToLab(...beside.printed)[index]),
          );
          expect(jump).toBeLessThan(8);
        }
  },
);

test("pixels go through the same separation, the transparent ones untouched", () => {
  const pixels = Uint8ClampedArray.of(255, 255, 255, 255, 200, 120, 90, 255, 1, 2, 3, 0, 0, 255, 0, 128);
  const inks = rgbaToCmykBytes(pixels);
  expect([...inks.slice(0, 4)]).toEqual([0, 0, 0, 0]);
  const exact = separateRgb([200, 120, 90], coated);
  exact.cmyk.forEach((ink, index) => {
    expect(Math.abs(inks[4 + index] - ink * 255)).toBeLessThan(4);
  });
  softProofPixels(pixels, coated, true);
  expect([...pixels.slice(0, 4)]).toEqual([243, 244, 246, 255]);
  expect([...pixels.slice(8)]).toEqual([1, 2, 3, 0, 128, 118, 142, 128]);
});
