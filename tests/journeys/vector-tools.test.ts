import { existsSync, readFileSync } from "node:fs";
import { join } from "node:path";
import { expect, onTestFinished, test } from "vitest";
import { designFromArtboards } from "../../src/design/document.ts";
import { createLayer } from "../../src/design/layer-factory.ts";
import { makeDesign } from "../hand/new-design.ts";
import { openDesign } from "../hand/open-design.ts";
import { openStudio, type Studio } from "../hand/studio.ts";

async function openLogo(shape = "ellipse"): Promise<Studio> {
  const studio = await openStudio();
  onTestFinished(() => studio.close());
  await studio.evaluate(
    (options) => {
      localStorage.setItem("plimsa-vemble-tool-options-v1", JSON.stringify(options));
    },
    { shape, snap: false, smartGuides: false },
  );
  await makeDesign(studio);
  await studio.press("Logo");
  // The shapes panel opens with this workspace and would cover the left of the board.
  await studio.press(studio.page.getByLabel("Add to your design").getByRole("button", { name: "Shapes" }));
  return studio;
}

/** From the top on; the first row is the artboard's own. */
const layerNames = async (studio: Studio) =>
  (await studio.page.getByRole("treeitem").allInnerTexts()).slice(1).map((text) => text.trim());

test("a drag across two circles makes one shape of them, and Alt cuts the lens out", async () => {
  const studio = await openLogo();
  for (const left of [400, 550]) {
    await studio.take("Shapes");
    await studio.drag([
      [left, 300],
      [left + 250, 550],
    ]);
  }
  await studio.take("Select");
  await studio.drag([
    [380, 280],
    [850, 600],
  ]);
  await studio.take("Shape builder");
  await studio.drag([
    [450, 425],
    [600, 425],
    [750, 425],
  ]);
  await expect.poll(() => layerNames(studio)).toEqual(["Built shape"]);
  await studio.key("Control+z");
  await expect.poll(() => layerNames(studio)).toEqual(["Ellipse", "Ellipse"]);

  await studio.take("Select");
  await studio.drag([
    [380, 280],
    [850, 600],
  ]);
  await studio.take("Shape builder");
  await studio.page.keyboard.down("Alt");
  await studio.drag([
    [600, 425],
    [601, 425],
  ]);
  await studio.page.keyboard.up("Alt");
  await expect.poll(async () => (await layerNames(studio)).length).toBe(2);
});

test("a pencil line may begin on the corner of what is selected", async () => {
  const studio = await openLogo();
  for (const tool of ["Shapes", "Pencil"]) {
    await studio.take(tool);
    await studio.drag([
      [400, 300],
      [700, 600],
    ]);
  }
  await expect.poll(() => layerNames(studio)).toEqual(["Pencil line", "Ellipse"]);
});

test("the pen draws curves, closes on the first point, and each point can be moved", async () => {
  const studio = await openLogo();
  await studio.take("Pen");
  const corners = [
    [450, 300],
    [700, 300],
    [700, 550],
    [450, 550],
  ] as const;
  for (const [x, y] of corners) {
    await studio.drag([
      [x, y],
      [x + 40, y - 40],
    ]);
  }
  await studio.page.mouse.click(452, 302);
  await expect.poll(() => layerNames(studio)).toEqual(["Shape"]);

  await studio.take("Edit points");
  const nodes = studio.page.locator('[data-node$=":node"]');
  await expect.poll(() => nodes.count()).toBe(4);
  const place = async () => (await nodes.nth(1).boundingBox())!;
  const before = await place();
  const centre = [before.x + before.width / 2, before.y + before.height / 2] as const;
  await studio.drag([centre, [centre[0] + 60, centre[1] - 30]]);
  const after = await place();
  expect(Math.round(after.x - before.x)).toBe(60);
  expect(Math.round(after.y - before.y)).toBe(-30);
  const first = (await nodes.nth(0).boundingBox())!;
  await studio.key("Shift+ArrowRight");
  await expect.poll(async () => (await place()).x).toBeGreaterThan(after.x + 3);
  expect((await nodes.nth(0).boundingBox())!.x).toBeCloseTo(first.x, 0);
  await studio.key("Delete");
  await expect.poll(() => nodes.count()).toBe(3);
});

test("a path that is still being drawn survives a power cut, and saving finishes it", async () => {
  const studio = await openStudio({ prefs: { autosave: 1 } });
  onTestFinished(() => studio.close());
  await makeDesign(studio);
  await studio.take("Pen");
  for (const place of [
    [600, 300],
    [700, 420],
    [820, 330],
  ])
    await studio.press(place as [number, number]);
  const copies = () =>
    studio.evaluate(async () =>
      Promise.all((await globalThis.vembleDesktop!.autosave.list()).map(({ text }) => text.text())),
    );
  const nodesIn = (text: string) =>
    JSON.parse(text).document.artboards[0].layers.map(
      (layer: { path: { contours: { nodes: unknown[] }[] } }) => layer.path.contours[0].nodes.length,
    );
  await expect.poll(async () => (await copies()).map(nodesIn)).toEqual([[3]]);
  await studio.key("Control+S");
  const file = join(studio.home, "Documents/path.vemble");
  await studio.chooseFile(file);
  await expect.poll(() => existsSync(file) && nodesIn(readFileSync(file, "utf8"))).toEqual([3]);
  await expect.poll(() => layerNames(studio)).toEqual(["Path"]);
});

test("a star made a path is rounded at one corner with Alt, at all without", async () => {
  const studio = await openLogo("star");
  await studio.take("Shapes");
  await studio.drag([
    [400, 300],
    [700, 600],
  ]);
  await studio.key("Control+k");
  await studio.type("convert to path");
  await studio.key("Enter");
  await studio.take("Select");
  const knobs = studio.page.locator("[data-corner]");
  const rounded = studio.page.locator("[data-corner].on");
  await expect.poll(() => knobs.count()).toBe(10);
  const pull = async () => {
    const box = (await knobs.first().boundingBox())!;
    await studio.drag([
      [box.x + 4, box.y + 4],
      [box.x + 4, box.y + 24],
    ]);
  };
  await studio.page.keyboard.down("Alt");
  await pull();
  await studio.page.keyboard.up("Alt");
  await expect.poll(() => rounded.count()).toBe(1);
  await pull();
  await expect.poll(() => rounded.count()).toBe(10);
});

test("a drag takes the handle and not the guide beneath it, leaves what is locked, and follows Shift at rest", async () => {
  const studio = await openStudio();
  onTestFinished(() => studio.close());
  const square = (name: string, x: number, fields = {}) =>
    createLayer("shape", { id: name, name, x, y: 40, w: 20, h: 20, background: "#c94a70", ...fields });
  const layers = [square("Free", 10), square("Locked", 60, { locked: true })];
  const page = { name: "Page", width: 1000, height: 1000, background: "#ffffff", layers };
  await openDesign(studio, { ...designFromArtboards([page]), rulerGuides: { x: [300], y: [] } });
  const tree = studio.page.getByRole("tree");
  const field = (name: string) =>
    studio.page.locator(".vm3-box").getByLabel(name, { exact: true }).inputValue().then(Number);

  await tree.getByText("Free", { exact: true }).click();
  const handle = (await studio.page.locator('[data-handle="e"]').boundingBox())!;
  const [x, y] = [handle.x + handle.width / 2, handle.y + handle.height / 2];
  await studio.drag([
    [x, y],
    [x + 50, y],
  ]);
  await expect.poll(() => field("W")).toBeGreaterThan(250);

  await tree.getByText("Locked", { exact: true }).click({ modifiers: ["Control"] });
  const { mouse, keyboard } = studio.page;
  await mouse.move(x - 50, y);
  await mouse.down();
  await mouse.move(x - 50, y + 60);
  await mouse.move(x - 30, y + 100);
  await keyboard.down("Shift");
  await mouse.up();
  await keyboard.up("Shift");
  await tree.getByText("Free", { exact: true }).click();
  await expect.poll(() => field("Y")).toBeGreaterThan(500);
  expect(await field("X")).toBe(100);
  await tree.getByText("Locked", { exact: true }).click();
  await expect.poll(() => field("X")).toBe(600);
  expect(await field("Y")).toBe(400);
});
