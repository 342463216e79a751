import { expect, test } from "vitest";
import { layerColour, layerColourPatch } from "./fill-and-stroke.ts";
import { gradientFillPatch } from "./fill-gradient.ts";
import { createLayer } from "./layer-factory.ts";
import type { PathNode } from "./records/index.ts";

const text = createLayer("text", { color: "#2a222d" });
const shape = createLayer("shape", { background: "#eaa6c4", borderWidth: 0 });
const vector = createLayer("vector", { stroke: "#111111", strokeWidth: 9 });

test.each([
  ["text keeps a colour", text, "fill", "none", {}],
  ["text gets an outline of 3", text, "stroke", "#c94a70", { textStroke: { color: "#c94a70", width: 3 } }],
  ["a shape loses its fill", shape, "fill", "none", { background: "transparent", fillGradient: undefined }],
  [
    "a shape without outline gets one of 4",
    shape,
    "stroke",
    "#000000",
    { borderColor: "#000000", borderWidth: 4 },
  ],
  ["a path keeps its width", vector, "stroke", "#c94a70", { stroke: "#c94a70", strokeWidth: 9 }],
  ["a group has no colour", createLayer("group"), "fill", "#000000", {}],
] as const)("%s", (_, layer, slot, colour, patch) => {
  expect(layerColourPatch(layer, slot, colour)).toEqual(patch);
});

test("what is switched off shows as no colour", () => {
  expect([layerColour(shape, "stroke"), layerColour(text, "stroke"), layerColour(vector, "fill")]).toEqual([
    "none",
    "none",
    "none",
  ]);
});

test("an open line is closed by its fill, or that would not show; a straight one has no inside", () => {
  const open = (...nodes: PathNode[]) =>
    createLayer("vector", { path: { contours: [{ closed: false, nodes }] } });
  const bow = open({ x: 0, y: 0, out: { x: 30, y: 60 } }, { x: 100, y: 0 });
  expect(layerColourPatch(bow, "fill", "#c94a70").path?.contours[0].closed).toBe(true);
  expect(gradientFillPatch(bow, { type: "linear", angle: 0, stops: [] }).path?.contours[0].closed).toBe(true);
  expect(layerColourPatch(bow, "fill", "none").path).toBeUndefined();
  const line = open({ x: 0, y: 0 }, { x: 100, y: 0 });
  expect(layerColourPatch(line, "fill", "#c94a70").path).toBeUndefined();
});
