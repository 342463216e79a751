import { expect, test } from "vitest";
import { context2D } from "../../render/canvas.ts";
import { createTiledCanvas } from "./tiled-canvas.ts";

test("what a hand changes shows at once in the view, and everywhere when it lets go", () => {
  const element = document.createElement("div");
  const picture = createTiledCanvas(element, () => undefined);
  picture.resize(600, 500);
  const paint = (colour: string, x: number, y: number, w: number, h: number) => {
    const context = context2D(picture.canvas);
    context.fillStyle = colour;
    context.fillRect(x, y, w, h);
    return { x, y, w, h };
  };
  /** The uppermost picture of a place */
  const shown = (x: number, y: number) => {
    const over = [...element.querySelectorAll("canvas")].findLast((tile) => {
      const [left, top] = [Number.parseInt(tile.style.left, 10), Number.parseInt(tile.style.top, 10)];
      return x >= left && x < left + tile.width && y >= top && y < top + tile.height;
    })!;
    const [left, top] = [Number.parseInt(over.style.left, 10), Number.parseInt(over.style.top, 10)];
    return [...over.getContext("2d")!.getImageData(x - left, y - top, 1, 1).data].slice(0, 3).join();
  };
  const [red, blue] = ["255,0,0", "0,0,255"];
  picture.show(paint("#ff0000", 0, 0, 600, 500));
  const tiles = element.childElementCount;

  const view = { x: 100, y: 50, w: 300, h: 400 };
  picture.expect(view);
  expect(element.childElementCount, "nothing more is shown yet").toBe(tiles);
  picture.show(paint("#0000ff", 100, 50, 290, 400), { sight: view });
  expect([shown(120, 60), shown(395, 60), shown(450, 60)]).toEqual([blue, red, red]);
  // The view follows the hand; what was only seen before must not be lost.
  picture.show(paint("#0000ff", 390, 50, 100, 400), { sight: { ...view, x: 200 } });
  expect([shown(395, 60), shown(480, 60)]).toEqual([blue, blue]);

  picture.show(null);
  expect(element.childElementCount).toBe(tiles);
  expect([shown(120, 60), shown(395, 440), shown(480, 60), shown(550, 60)]).toEqual([blue, blue, blue, red]);
});
