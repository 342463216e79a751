/*
 * Drives the editor by keys, menus and mouse, and checks the outcome mostly by the names in the
 * layers panel. Each test starts with a studio and a new design of its own, held in a shared
 * variable that the helpers read when they are called. Keys return before the panel has caught up,
 * so expectations are polled. The clipboard tests talk to the real clipboard from inside the page,
 * once as a reader and once in the role of another program.
 */
import { afterEach, beforeEach, expect, test } from "vitest";
import { makeDesign } from "../hand/new-design.ts";
import { openStudio, type Studio } from "../hand/studio.ts";

let studio: Studio;
// The design is made only after the shared variable is set, and a fresh one per test is what lets
// the lists below be compared whole, from the first layer on.
beforeEach(async () => {
  studio = await openStudio();
  await makeDesign(studio);
});
afterEach(() => studio.close());

/**
 * Asks again until the value fits or time runs out; a plain expect right after a key could still
 * see the old panel.
 */
const soon = expect.poll;

/** Names in the layers panel, the topmost first; the artboard stands above them. */
const layers = async () => (await studio.page.getByRole("treeitem").allTextContents()).slice(1);
/**
 * The list has one button more than there are steps, so four buttons count as 3. The Properties
 * tab is brought back afterwards, since later actions may look for it.
 */
const steps = async () => {
  await studio.press("History");
  const count = await studio.page.locator(".vm3-history button").count();
  await studio.press("Properties");
  return count - 1;
};

test("marquee, fill, copy to a layer and merge by keys: a step each", async () => {
  await studio.key("m");
  // Reaching 100 to each side of this point marks an area of 200 by 200 screen pixels.
  const [x, y] = await studio.point(studio.page.locator(".vm3-base").first());
  await studio.drag([
    [x - 100, y - 100],
    [x + 100, y + 100],
  ]);
  await studio.key("Alt+Backspace");
  await soon(layers).toEqual(["Layer 1"]);
  await studio.key("Control+j");
  await soon(layers).toEqual(["Layer 1 copy", "Layer 1"]);
  await studio.key("Control+e");
  await soon(layers).toEqual(["Layer 1"]);
  expect(await steps()).toBe(3);
  // One undo brings back both layers, which shows that the merge was a single step.
  await studio.key("Control+z");
  await soon(layers).toEqual(["Layer 1 copy", "Layer 1"]);
});

test("Delete is meant for the area that was drawn last, and for no layer of another page", async () => {
  // With no area drawn, the fill makes the layer that the duplicate artboard will repeat, so two
  // layers bear the same name.
  await studio.key("Alt+Backspace");
  await soon(layers).toEqual(["Layer 1"]);
  await studio.press("Artboard");
  await studio.press("Duplicate artboard");
  // The second artboard has to be there before it can be counted by its place.
  await studio.page.locator(".vm3-base").nth(1).waitFor();
  await studio.key("Control+Alt+0");
  // The order matters: first a layer is selected in the panel, then an area is drawn on the second
  // artboard. Delete then has a target of each sort, on different pages.
  await studio.find("Layer 1", "treeitem").first().click();
  await studio.key("m");
  const [x, y] = await studio.point(studio.page.locator(".vm3-base").nth(1));
  await studio.drag([
    [x - 50, y - 50],
    [x + 50, y + 50],
  ]);
  await studio.key("Delete");
  await studio.page.getByText("Select the layer to take these pixels from.").waitFor();
  // Still one on each artboard: the key has asked for a layer and removed none.
  expect(await studio.find("Layer 1", "treeitem").count()).toBe(2);
});

test("a copied layer is a picture for other programs, and their pictures and words come in", async () => {
  await studio.take("Shapes");
  const [x, y] = await studio.point(studio.page.locator(".vm3-base").first());
  await studio.drag([
    [x - 100, y - 50],
    [x + 100, y + 50],
  ]);
  // Only a window with the focus may write to the clipboard.
  await soon(() => studio.evaluate(() => document.hasFocus())).toBe(true);
  await studio.key("Control+c");
  // Gives null while the clipboard holds no picture, which keeps the poll going. Otherwise it
  // gives the shape of the picture and whether a custom format, marked by the prefix "web ",
  // travels along with it.
  const copied = () =>
    studio.evaluate(async () => {
      const [item] = await navigator.clipboard.read();
      if (!item?.types.includes("image/png")) return null;
      const { width, height } = await createImageBitmap(await item.getType("image/png"));
      return [width / height, item.types.some((type) => type.startsWith("web "))];
    });
  // The rectangle was drawn 200 by 100, hence 2. The ratio holds at whatever zoom the page was
  // shown, and the tolerance is 0.05.
  await soon(copied).toEqual([expect.closeTo(2, 1), true]);

  await copyInBrowser();
  await studio.key("Control+v");
  await soon(layers).toEqual(["image.png", "Rectangle"]);
  // Writing text replaces the picture on the clipboard, so the next paste can't find the older
  // content.
  await studio.evaluate(() => navigator.clipboard.writeText("Chapter one"));
  await studio.key("Control+v");
  await soon(layers).toEqual([expect.stringContaining("Chapter one"), "image.png", "Rectangle"]);
});

test("copied pixels come back to their place, until another program has copied something", async () => {
  await studio.key("Alt+Backspace");
  await soon(layers).toEqual(["Layer 1"]);
  await soon(() => studio.evaluate(() => document.hasFocus())).toBe(true);
  await studio.key("Control+a");
  await studio.key("Control+c");
  const types = () => studio.evaluate(async () => (await navigator.clipboard.read())[0]?.types);
  // The copy is written in the background; pasting before it has arrived would test something
  // else.
  await soon(types).toContain("image/png");
  await studio.key("Control+v");
  await soon(layers).toEqual(["Pasted pixels", "Layer 1"]);
  // The app still has its own pixels from before, yet the newer foreign picture must win, so the
  // next layer is named image.png and not "Pasted pixels".
  await copyInBrowser();
  await studio.key("Control+v");
  await soon(layers).toEqual(["image.png", "Pasted pixels", "Layer 1"]);
});

test("the middle button moves the view and brings no marked text into the design", async () => {
  const name = studio.find("Name", "textbox");
  // Three clicks mark the whole name. On Linux a middle click pastes marked text, and this text
  // must not land in the design.
  await studio.press(name, { times: 3 });
  const before = await studio.page.locator(".vm3-base").first().boundingBox();
  const [x, y] = await studio.point(studio.page.locator(".vm3-base").first());
  await studio.drag(
    [
      [x, y],
      [x + 60, y],
    ],
    { button: "middle" },
  );
  // The artboard follows the pointer one to one: 60 to the right on the screen moves its left edge
  // by 60.
  await soon(async () => (await studio.page.locator(".vm3-base").first().boundingBox())!.x).toBe(
    before!.x + 60,
  );
  // A layer made from the marked text would stand in this list beside the filled one.
  await studio.key("Alt+Backspace");
  await soon(layers).toEqual(["Layer 1"]);
});

/** As a browser copies a picture of a page */
const copyInBrowser = () =>
  studio.evaluate(async () => {
    // The picture comes with HTML that points to a.png, as two forms of one clipboard item. The
    // tests expect the layer to be called image.png, so the picture is what counts and not the
    // address in the markup.
    const canvas = new OffscreenCanvas(30, 30);
    canvas.getContext("2d")!.fillRect(0, 0, 30, 30);
    const picture = await canvas.convertToBlob();
    const page = new Blob(["<img src='https://example.com/a.png'>"], { type: "text/html" });
    await navigator.clipboard.write([new ClipboardItem({ "image/png": picture, "text/html": page })]);
  });

test("with another keymap menus and buttons show its keys, and they act", async () => {
  await studio.key("Control+Alt+Shift+k");
  await studio.press("Illustrator");
  await studio.key("Escape");
  // In the first test this key begins a marquee; under the keymap chosen here it must pick the
  // shapes.
  await studio.key("m");
  const shapes = studio.page.getByRole("toolbar", { name: "Tools" }).getByRole("button", { name: "Shapes" });
  await soon(() => shapes.getAttribute("class")).toContain("active");
  expect(await shapes.getAttribute("title")).toBe("Shapes (M)");
  await studio.press("Object");
  // The text of the label and of its key are joined without a space.
  await soon(() => studio.page.getByRole("menuitem", { name: /^Lock/ }).textContent()).toBe("LockCtrl+2");
  await studio.key("Escape");

  await studio.drag([
    [500, 300],
    [700, 420],
  ]);
  await studio.key("v");
  // The middle of the rectangle just drawn from (500, 300) to (700, 420), so the press takes hold
  // of it.
  await studio.page.mouse.move(600, 360);
  await studio.page.mouse.down();
  await studio.page.mouse.move(640, 400, { steps: 4 });
  // Pressed while the drag is still under way. Had it been obeyed, the same key after the release
  // would make a third rectangle, and the final list has two.
  await studio.key("Control+j");
  await studio.page.mouse.up();
  // Between press and release no command comes.
  await studio.page.getByText("1 selected").waitFor();
  await studio.key("Control+j");
  await soon(layers).toEqual(["Rectangle", "Rectangle"]);
});
