/*
 * Pins down how colour text is read and how the conversions between colour models behave at their
 * edges. Tables cover pasted text and mixing, a sweep covers the round trips, and single points
 * with known answers cover the rest. Most results are compared exactly, as hex text or whole
 * numbers; hue and lightness, which come out as fractions, are compared to one decimal.
 */
import { expect, test } from "vitest";
import {
  cmykToHex,
  hexToHsl,
  hexToHsv,
  hexToRgb,
  hslToHex,
  hsvToHex,
  keepHue,
  mixHexColours,
  parseHexColour,
  readColourText,
  rgbToCmyk,
  rgbToHsv,
  rgbToLab,
} from "./colour.ts";

test.each([
  ["#fa3", "#ffaa33"],
  [" FA3 ", "#ffaa33"],
  ["#12345678", "#123456"],
  ["rgb(239, 169, 143)", "#efa98f"],
  ["rgba(239 169 143 / 50%)", "#efa98f"],
  ["rgb(100%, 0%, 50%)", "#ff0080"],
  ["red", null],
  ["#12345", null],
  ["rgb(1, 2)", null],
])("pasted %j reads as %j", (text, colour) => {
  expect(readColourText(text)).toBe(colour);
});

test("records' colours need their #, lose their alpha, and never throw", () => {
  expect(["#ABC", "#aabbccff", "abc", "none", 7, undefined].map(parseHexColour)).toEqual([
    "#aabbcc",
    "#aabbcc",
    null,
    null,
    null,
    null,
  ]);
  expect(hexToRgb("#abc")).toEqual({ r: 170, g: 187, b: 204 });
  // Short text is filled up with zeros: "12" becomes "120000", so red is 0x12 = 18.
  expect(hexToRgb("#12")).toEqual({ r: 18, g: 0, b: 0 });
  expect(hexToRgb("linen")).toEqual({ r: 0, g: 0, b: 0 });
});

test("every conversion comes back to the byte it left", () => {
  // Steps of 4099 move all three channels and spread 4096 samples over the whole range; the
  // remainder wraps the last two back to the start.
  for (let step = 0; step < 4096; step += 1) {
    const hex = `#${((step * 4099) % 0x1000000).toString(16).padStart(6, "0")}`;
    expect(hsvToHex(hexToHsv(hex))).toBe(hex);
    expect(hslToHex(...hexToHsl(hex))).toBe(hex);
  }
});

test("inks, hue sectors and lightness at their known points", () => {
  expect(rgbToHsv(255, 0, 128).h).toBeCloseTo(329.9, 1);
  // Hues go round: 480 − 360 = 120, pure green.
  expect(hslToHex(480, 1, 0.5)).toBe("#00ff00");
  expect(rgbToCmyk(0, 0, 0)).toEqual({ c: 0, m: 0, y: 0, k: 100 });
  expect(rgbToCmyk(255, 0, 0)).toEqual({ c: 0, m: 100, y: 100, k: 0 });
  expect([cmykToHex(0, 0, 0, 100), cmykToHex(0, 0, 0, 0)]).toEqual(["#000000", "#ffffff"]);
  expect(rgbToLab(255, 255, 255)[0]).toBeCloseTo(100, 1);
});

test("a hue survives grey and black", () => {
  const teal = hexToHsv("#12303a");
  // Grey takes over the hue alone; black takes the saturation too and keeps only its own
  // brightness of 0.
  expect(keepHue(hexToHsv("#808080"), teal).h).toBe(teal.h);
  expect(keepHue(hexToHsv("#000000"), teal)).toEqual({ ...teal, v: 0 });
});

// Half of 255 is 127.5, which rounds up to 128, or 80 in hex. The unreadable "zz" counts as 0 and
// doesn't spoil the mix.
test.each([
  ["#000", "#ffffff", 0.5, "#808080"],
  ["#zz0010", "#FF0010", 1, "#ff0010"],
])("mixes %s and %s", (from, to, fraction, mixed) => {
  expect(mixHexColours(from, to, fraction)).toBe(mixed);
});
