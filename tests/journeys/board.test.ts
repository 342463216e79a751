import { afterAll, beforeAll, expect, test } from "vitest";
import { designFromArtboards } from "../../src/design/document.ts";
import { createLayer } from "../../src/design/layer-factory.ts";
import type { Layer } from "../../src/design/records/index.ts";
import { decodePng } from "../golden/png.ts";
import { openDesign } from "../hand/open-design.ts";
import { openStudio, type Studio } from "../hand/studio.ts";

type Point = readonly [x: number, y: number];

let studio: Studio;
let page: { x: number; y: number; width: number; height: number };
let opened = 0;

beforeAll(async () => {
  studio = await openStudio();
});
afterAll(() => studio.close());

/** A design of its own for each journey, with one page of 1000 × 1000 */
async function start(layers: readonly Layer[] = []): Promise<void> {
  const sheet = { name: "Page", width: 1000, height: 1000, background: "#ffffff", layers };
  await openDesign(studio, designFromArtboards([sheet]), `Journey ${++opened}`);
  page = (await studio.page.locator(".vm3-page").boundingBox())!;
}

/** A point of the first page, in its own pixels */
const at = (x: number, y: number): Point => [
  page.x + (x * page.width) / 1000,
  page.y + (y * page.height) / 1000,
];

/** The selection in the page's pixels, as its outline shows it */
async function selected(): Promise<{ x: number; y: number; w: number; h: number } | null> {
  const edges = await studio.page
    .locator(".vm3-selection-frame line")
    .evaluateAll((lines) => lines.map((line) => ["x1", "y1"].map((name) => Number(line.getAttribute(name)))));
  if (!edges.length) return null;
  const board = (await studio.page.locator(".vm3-viewport").boundingBox())!;
  const xs = edges.map(([x]) => x! + board.x - page.x);
  const ys = edges.map(([, y]) => y! + board.y - page.y);
  const scale = 1000 / page.width;
  const [x, y] = [Math.min(...xs) * scale, Math.min(...ys) * scale];
  return {
    x: Math.round(x),
    y: Math.round(y),
    w: Math.round(Math.max(...xs) * scale - x),
    h: Math.round(Math.max(...ys) * scale - y),
  };
}

test("a shape is drawn, centred by its guides, put back and taken away", async () => {
  await start();
  await studio.take("Shapes");
  await studio.drag([at(100, 100), at(300, 200)]);
  await studio.take("Select");
  const drawn = (await selected())!;
  expect(drawn.w / drawn.h).toBeCloseTo(2, 1);

  const { mouse } = studio.page;
  await mouse.move(...at(200, 150));
  await mouse.down();
  await mouse.move(...at(493, 400), { steps: 6 });
  expect(await studio.page.locator(".vm3-snap line").count()).toBe(1);
  expect(await studio.page.locator(".vm3-measures .equal text").allTextContents()).toEqual(
    Array(2).fill(String(Math.round((1000 - drawn.w) / 2))),
  );
  await mouse.up();
  const centred = (await selected())!;
  expect(Math.abs(centred.x + centred.w / 2 - 500)).toBeLessThanOrEqual(1);

  await studio.key("Control+Z");
  expect(await selected()).toEqual(drawn);
  await studio.key("Control+Z");
  expect(await selected()).toBeNull();
});

test("Alt copies, Shift keeps the axis, Escape and Undo take a running drag back", async () => {
  await start();
  await studio.take("Shapes");
  await studio.drag([at(100, 100), at(200, 200)]);
  await studio.take("Select");
  const first = (await selected())!;
  await studio.drag([at(150, 150), at(600, 180)], { modifiers: ["Alt", "Shift"] });
  const copy = (await selected())!;
  expect(copy.y).toBe(first.y);
  expect(copy.x).toBeGreaterThan(400);

  const { mouse } = studio.page;
  for (const key of ["Escape", "Control+Z"]) {
    await mouse.move(...at(copy.x + 50, 150));
    await mouse.down();
    await mouse.move(...at(700, 700), { steps: 4 });
    await studio.key(key);
    expect(await selected()).toEqual(copy);
    await mouse.move(...at(300, 700), { steps: 2 });
    await mouse.up();
    expect(await selected()).toEqual(copy);
  }
  await studio.press(at(150, 150));
  expect(await selected()).toEqual(first);
  await studio.key("Control+Z");
  await studio.press(at(copy.x + 50, 150));
  expect(await selected()).toBeNull();
});

test("two fingers zoom and draw nothing, one draws, and a second button doesn't break into a drag", async () => {
  await start();
  const devtools = await studio.page.context().newCDPSession(studio.page);
  const touch = (type: "touchStart" | "touchMove" | "touchEnd", ...points: readonly Point[]) =>
    devtools.send("Input.dispatchTouchEvent", {
      type,
      touchPoints: points.map(([x, y], id) => ({ x, y, id })),
    });
  const pinch = async (tool: string, from: number, to: number) => {
    await studio.take(tool);
    await touch("touchStart", at(500 - from, 500));
    await touch("touchStart", at(500 - from, 500), at(500 + from, 500));
    await touch("touchMove", at(500 - to, 500), at(500 + to, 500));
    await touch("touchEnd");
    return (await studio.page.locator(".vm3-page").boundingBox())!.width / page.width;
  };
  const rectangles = studio.page.getByRole("treeitem", { name: "Rectangle" });
  expect(await pinch("Paint bucket", 100, 200)).toBeCloseTo(2, 1);
  expect(await pinch("Shapes", 200, 100)).toBeCloseTo(1, 1);
  expect(await studio.page.getByText("Nothing here yet").count()).toBe(1);
  await touch("touchStart", at(100, 100));
  await touch("touchMove", at(300, 300));
  await touch("touchEnd");
  await rectangles.waitFor();

  const { mouse } = studio.page;
  await mouse.move(...at(400, 400));
  await mouse.down();
  await mouse.move(...at(500, 500), { steps: 3 });
  await mouse.down({ button: "right" });
  await mouse.up({ button: "right" });
  expect(await studio.page.getByRole("menu").count()).toBe(0);
  await mouse.up();
  expect(await rectangles.count()).toBe(2);
});

test("a frame is moved with its photo, and a double press goes inside", async () => {
  const box = { y: 10, w: 20, h: 20 };
  await start([
    createLayer("shape", { ...box, x: 10, background: "#203060", z: 10 }),
    createLayer("shape", { ...box, x: 5, w: 40, background: "#c0a070", clip: true, z: 20 }),
  ]);
  await studio.drag([at(200, 200), at(500, 600)]);
  expect(await selected()).toEqual({ x: 400, y: 500, w: 200, h: 200 });
  await studio.page.mouse.dblclick(...at(500, 600));
  expect(await selected()).toEqual({ x: 350, y: 500, w: 400, h: 200 });
  await studio.drag([at(500, 600), at(500, 700)], { modifiers: ["Shift"] });
  expect(await selected()).toMatchObject({ x: 350, w: 400, h: 200 });
  await studio.key("Escape");
  await studio.press(at(500, 660));
  expect(await selected()).toEqual({ x: 400, y: 500, w: 200, h: 200 });
});

test("picking another page is no step, and neither is a drag there that Escape took back", async () => {
  const square = createLayer("shape", { x: 0, y: 0, w: 100, h: 50, background: "#7088c0" });
  const sheet = { y: 0, height: 800, background: "#ffffff", layers: [] };
  const pages = [
    { ...sheet, name: "First", x: 0, width: 800 },
    { ...sheet, name: "Second", x: 810, width: 150, layers: [square] },
  ];
  await openDesign(studio, designFromArtboards(pages), "Pages");
  const undo = studio.find("Undo");
  const second = (await studio.page.locator(".vm3-page").nth(1).boundingBox())!;
  const middle: Point = [second.x + 0.5 * second.width, second.y + 0.2 * second.height];
  const { mouse } = studio.page;
  await mouse.move(...middle);
  await mouse.down();
  await mouse.move(middle[0], middle[1] + 90, { steps: 4 });
  expect(await undo.isDisabled()).toBe(false);
  await studio.key("Escape");
  await mouse.up();
  expect(await undo.isDisabled()).toBe(true);
  for (const label of await studio.page.locator("[data-board-label]").all()) await label.click();
  expect(await undo.isDisabled()).toBe(true);
});

test("a half-transparent layer is as dense zoomed in as fitted, on a page without background", async () => {
  const veil = createLayer("shape", { x: 0, y: 0, w: 100, h: 100, background: "#203060", opacity: 0.5 });
  const sheet = {
    name: "Page",
    width: 3600,
    height: 3600,
    background: "#ffffff",
    transparent: true,
    layers: [veil],
  };
  await openDesign(studio, designFromArtboards([sheet]), "Veil");
  const shade = async () => {
    const shot = await studio.page.screenshot({ clip: { x: 600, y: 400, width: 160, height: 160 } });
    const { data } = decodePng(shot);
    return data.reduce((sum, value) => sum + value, 0) / data.length;
  };
  const fitted = await shade();
  await studio.key("Control+1");
  await expect.poll(() => studio.page.locator(".vm3-detail").isVisible()).toBe(true);
  expect(Math.abs((await shade()) - fitted)).toBeLessThan(4);
});

test("typed words stay where they are when the edit ends", async () => {
  const text = { text: "The lamps of Merrowick", fontFamily: "Lora", fontSize: 90, color: "#17313a" };
  await start([
    createLayer("text", { id: "title", x: 10, y: 30, w: 80, h: 12, rotation: -8, z: 10, ...text }),
  ]);
  const picture = async () => {
    // What the board draws, without the marks that lie over it
    await studio.page.addStyleTag({ content: ".vm3-overlay, .vm3-text-bar { visibility: hidden }" });
    await studio.page.waitForTimeout(400);
    const shot = await studio.page.screenshot({ clip: { ...page, height: page.height * 0.8 } });
    await studio.evaluate(() => document.head.lastElementChild!.remove());
    return shot;
  };
  const before = await picture();
  await studio.press(at(350, 400), { times: 2 });
  expect(await picture()).toEqual(before);
  await studio.key("End");
  await studio.key("Enter");
  await studio.type("one by one");
  await studio.key("Shift+Home");
  await studio.key("Control+B");
  const typed = await picture();
  expect(typed).not.toEqual(before);
  await studio.key("Escape");
  expect(await picture()).toEqual(typed);
  // The style, the words and the new line: slow typing makes further steps.
  for (let step = 0; step < 13 && !(await picture()).equals(before); step++) await studio.key("Control+Z");
  expect(await picture()).toEqual(before);
});

test("the board follows a line that runs out of the window, and nothing else is scrolled", async () => {
  await start();
  await studio.key("t");
  await studio.press(at(900, 500));
  await studio.type("Word after word after word after word after word after word");
  const board = (await studio.page.locator(".vm3-viewport").boundingBox())!;
  await expect
    .poll(async () => (await studio.find("Edit text").boundingBox())!.x)
    .toBeLessThan(board.x + board.width);
  expect((await studio.page.locator(".vm3-page").boundingBox())!.x).toBeLessThan(page.x);
  const scrolled = await studio.evaluate(
    () =>
      [...document.querySelectorAll(".vm3-viewport, .vm3-viewport :not(textarea)")].filter(
        ({ scrollLeft }) => scrollLeft > 0,
      ).length,
  );
  expect(scrolled).toBe(0);
});

test("arrows go the way that a text is read, and with Cmd to the end of the line that is seen", async () => {
  const words = { w: 40, h: 12, z: 10, fontSize: 60, fontFamily: "Arial", textSizing: "fixed" } as const;
  await start([
    createLayer("text", { ...words, x: 10, y: 10, text: "שלום" }),
    createLayer("text", { ...words, x: 10, y: 50, text: "One two three four five" }),
  ]);
  const typed = async (place: Point, ...keys: string[]) => {
    await studio.press(place, { times: 2 });
    for (const key of ["Control+Home", ...keys]) await studio.key(key);
    await studio.type("x");
    const value = await studio.find("Edit text").inputValue();
    await studio.key("Escape");
    return value;
  };
  expect(await typed(at(440, 140), "ArrowLeft")).toBe("שxלום");
  expect(await typed(at(440, 140), "Meta+ArrowLeft")).toBe("שxלוםx");
  expect(await typed(at(140, 540), "Meta+ArrowRight")).toBe("One two threex four five");
});

test("what an input method composes is one step, and none when it is given up", async () => {
  await start([createLayer("text", { id: "title", x: 10, y: 30, w: 80, h: 12, z: 10, text: "Sea" })]);
  const browser = await studio.page.context().newCDPSession(studio.page);
  const compose = (text: string) =>
    browser.send("Input.imeSetComposition", { text, selectionStart: text.length, selectionEnd: text.length });
  const words = () => studio.find("Edit text").inputValue();
  await studio.press(at(140, 330), { times: 2 });
  await studio.key("End");
  await compose("か");
  await compose("かも");
  await expect.poll(() => studio.page.locator(".vm3-text-composed").count()).toBe(1);
  await browser.send("Input.insertText", { text: "鴎" });
  await expect.poll(() => studio.page.locator(".vm3-text-composed").count()).toBe(0);
  await compose("x");
  await compose("");
  expect(await words()).toBe("Sea鴎");
  await studio.key("Control+Z");
  expect(await words()).toBe("Sea");
});
