import { expect, test } from "vitest";
import type { Gradient } from "../../design/records/index.ts";
import { fillTypeOf, gradientOfType, reversed, stripOf, turned } from "./gradient-edits.ts";

const drawn: Gradient = {
  type: "linear",
  angle: 30,
  from: { x: 0, y: 0 },
  to: { x: 1, y: 1 },
  stops: [
    { offset: 0, color: "#000000" },
    { offset: 0.25, color: "#808080" },
    { offset: 1, color: "#ffffff" },
  ],
};

test("reversing keeps the list's order and the direction drawn on the canvas; type and angle drop that", () => {
  const back = reversed(drawn);
  expect(back.stops.map(({ offset }) => offset)).toEqual([1, 0.75, 0]);
  expect([back.from, back.to]).toEqual([drawn.from, drawn.to]);
  expect(stripOf(back.stops)).toBe("linear-gradient(90deg, #ffffff 0%, #808080 75%, #000000 100%)");
  expect(gradientOfType("radial", "#123456", drawn)).toEqual({
    type: "radial",
    angle: 30,
    stops: drawn.stops,
  });
  expect(turned(drawn, 90)).toEqual({ type: "linear", angle: 90, stops: drawn.stops });
});

test("a fill without colour is none, and its first gradient starts from the kit's own", () => {
  expect(["", "none", "transparent", "#123"].map((colour) => fillTypeOf(colour))).toEqual([
    "none",
    "none",
    "none",
    "solid",
  ]);
  expect(gradientOfType("linear", "transparent").stops.map(({ color }) => color)).toEqual([
    "#eaa6c4",
    "#6f2d72",
  ]);
});
