import { radians } from "../../../../base/maths.ts";

/** 0xRRGGBB as red, green and blue, 0..1 */
export const colourOf = (value: number): [number, number, number] => [
  ((value >> 16) & 255) / 255,
  ((value >> 8) & 255) / 255,
  (value & 255) / 255,
];

/** Degrees, clockwise from pointing right, as a direction in a picture whose y points up */
export const directionOf = (degrees: number): [number, number] => [
  Math.cos(radians(degrees)),
  -Math.sin(radians(degrees)),
];
