import { expect, onTestFinished, test } from "vitest";
import { context2D } from "../../render/canvas.ts";
import "../canvas.css";
import { showOutlines } from "./outline-view.ts";
import { createTiledCanvas } from "./tiled-canvas.ts";

function open() {
  const element = document.createElement("div");
  element.className = "vm3-picture";
  element.style.inset = "0";
  document.body.append(element);
  onTestFinished(() => element.remove());
  const picture = createTiledCanvas(element, () => undefined);
  const paint = (colour: string, x: number, y: number, w: number, h: number) => {
    const context = context2D(picture.canvas);
    context.fillStyle = colour;
    context.fillRect(x, y, w, h);
    return { x, y, w, h };
  };
  /** The uppermost picture of a place */
  const shown = (x: number, y: number) => {
    const over = [...element.querySelectorAll("canvas")].findLast((tile) => {
      const { left, top, right, bottom } = tile.getBoundingClientRect();
      return x >= left && x < right && y >= top && y < bottom;
    })!;
    const { left, top, width, height } = over.getBoundingClientRect();
    const [column, row] = [((x - left) / width) * over.width, ((y - top) / height) * over.height];
    return [...over.getContext("2d")!.getImageData(column, row, 1, 1).data].slice(0, 3).join();
  };
  return { element, picture, paint, shown };
}

const [red, blue] = ["255,0,0", "0,0,255"];

test("what a hand changes shows at once in the view, and everywhere when it lets go", () => {
  const { element, picture, paint, shown } = open();
  picture.resize(600, 500);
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

test("a sharper picture comes at once where it is looked at, and elsewhere the former one stays until then", async () => {
  const { element, picture, paint, shown } = open();
  const place = { x: 0, y: 0, w: 300, h: 300 };
  picture.resize(150, 150);
  const former = paint("#ff0000", 0, 0, 150, 150);
  picture.place(place);
  picture.show(former);

  picture.resize(1500, 1500);
  const sharper = paint("#0000ff", 0, 0, 1500, 1500);
  expect(shown(295, 295), "nothing is shown before it is ready").toBe(red);
  const picked = (x: number, y: number) => picture.pixelAt({ x, y })?.slice(0, 3).join();
  expect([picked(295, 295), picked(301, 10)]).toEqual([red, undefined]);
  picture.place(place);
  picture.show(sharper, { first: { x: 1400, y: 1400, w: 50, h: 50 } });
  expect([shown(285, 285), shown(10, 10), shown(200, 100)]).toEqual([blue, red, red]);
  expect([picked(285, 285), picked(10, 10)]).toEqual([blue, red]);
  await expect.poll(() => [shown(10, 10), shown(200, 100)]).toEqual([blue, blue]);
  await expect.poll(() => element.childElementCount).toBe(1);
  expect(shown(200, 200)).toBe(blue);
});

test("outlines show where colours meet, also at the edge of a tile and of what has just been painted", () => {
  const { picture, paint, shown } = open();
  picture.resize(600, 300);
  paint("#ff0000", 0, 0, 600, 300);
  picture.show(paint("#0000ff", 0, 0, 255, 300), { change: showOutlines });
  const [white, dark] = ["255,255,255", "0,0,0"];
  expect([shown(253, 50), shown(254, 50), shown(255, 50), shown(257, 50)]).toEqual([
    white,
    dark,
    dark,
    white,
  ]);
  expect([...picture.pixelAt({ x: 254, y: 50 })!].slice(0, 3).join()).toBe(blue);

  picture.show(paint("#0000ff", 400, 0, 50, 300), { change: showOutlines });
  expect([shown(398, 50), shown(399, 50), shown(400, 50), shown(425, 50)]).toEqual([
    white,
    dark,
    dark,
    white,
  ]);
});
