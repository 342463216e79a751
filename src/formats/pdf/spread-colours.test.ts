import { expect, test } from "vitest";
import { spreadColours } from "./spread-colours.ts";

test("what shows nothing has the colour of the nearest pixel that does, and still shows nothing", () => {
  const red = [200, 10, 20, 255];
  const blue = [10, 20, 200, 90];
  const none = [0, 0, 0, 0];
  const speck = [255, 0, 255, 1];
  const rows = [
    [none, none, none, none, none],
    [none, red, none, speck, blue],
    [none, none, none, none, none],
  ];
  const pixels = new Uint8Array(rows.flat(2));
  spreadColours(pixels, 5);
  const names = Array.from({ length: 15 }, (_, at) => (pixels[4 * at] > 100 ? "r" : "b")).join("");
  expect(names).toMatch(/^rr.bbrr.bbrr.bb$/);
  expect(Array.from({ length: 15 }, (_, at) => pixels[4 * at + 3])).toEqual(
    rows.flat().map(([, , , a]) => a),
  );
});
