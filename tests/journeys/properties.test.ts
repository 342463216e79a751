/*
 * Makes one change in each section of the inspector, for an artboard and each of its top layers,
 * and checks that the board's pixels change and that a single undo brings them back. `cover`
 * builds the design, `layers` says which `Change` belongs to which section, and the test at the
 * end walks through that table. `changed` compares the board with pixels remembered in the page.
 * The tests share one studio and one design, so a change that is not undone would spoil the start
 * of the next.
 */
import type { Locator } from "playwright-core";
import { afterAll, beforeAll, expect, test } from "vitest";
import { brushPresets } from "../../src/design/brushes/brush-presets.ts";
import { designFromArtboards } from "../../src/design/document.ts";
import { defaultDropShadow } from "../../src/design/layer-effects.ts";
import { createLayer } from "../../src/design/layer-factory.ts";
import { openDesign } from "../hand/open-design.ts";
import { openStudio, type Studio } from "../hand/studio.ts";

let studio: Studio;

beforeAll(async () => {
  studio = await openStudio({ still: true });
  await openDesign(studio, cover());
});
afterAll(() => studio.close());

/** One layer of each kind, all in sight */
function cover() {
  const hill = [
    { x: 0, y: 100 },
    { x: 40, y: 0 },
    { x: 100, y: 100 },
  ];
  // Thirty points of a sine. x goes from 0 to 29 × 3.4 = 98.6 and y stays between 5 and 95, so the
  // line keeps within 0 to 100.
  const river = Array.from({ length: 30 }, (_, at) => ({ x: at * 3.4, y: 50 + 45 * Math.sin(at / 4) }));
  // The test finds layers by these names, so they have to match the keys of the table below. Star
  // alone has no entry: it gives the group something to show.
  const layers = [
    createLayer("image", { name: "Photo", assetID: "photo", x: 4, y: 52, w: 44, h: 44, z: 10 }),
    createLayer("shape", {
      name: "Moon",
      ...{ x: 56, y: 8, w: 20, h: 20, z: 20 },
      background: "#efa98f",
      effects: { dropShadow: defaultDropShadow },
    }),
    createLayer("vector", {
      name: "Hill",
      ...{ x: 52, y: 50, w: 44, h: 24, z: 30 },
      path: { contours: [{ closed: true, nodes: hill }] },
      fill: "#2e6f66",
      stroke: "#f0d9a0",
    }),
    createLayer("brush", {
      name: "River",
      ...{ x: 52, y: 80, w: 44, h: 12, z: 40 },
      points: river,
      stroke: "#f4c36a",
      strokeWidth: 20,
      brush: brushPresets[0],
    }),
    createLayer("group", { id: "stars", name: "Stars", z: 50 }),
    createLayer("shape", {
      name: "Star",
      parent: "stars",
      ...{ x: 82, y: 8, w: 12, h: 12, z: 10 },
      shape: "star",
      background: "#fff3d8",
    }),
    createLayer("text", {
      name: "Title",
      text: "The Glass\nhouse 1/2",
      ...{ x: 5, y: 8, w: 46, h: 36, z: 60 },
      fontSize: 80,
      color: "#fff3d8",
    }),
    createLayer("adjust", { name: "Evening", x: 0, y: 0, w: 100, h: 100, z: 70 }),
  ];
  // The photo layer refers to this id through its `assetID`.
  const photo = { id: "photo", src: "/vemble-art/templates/cat-zine-108.webp" };
  return {
    ...designFromArtboards([{ name: "Cover", width: 1000, height: 1000, background: "#6f97a0", layers }]),
    assets: { photo },
  };
}

/**
 * One edit inside the given section. It has to be a single step of the history, since the test
 * presses undo once.
 */
type Change = (section: Locator) => Promise<void>;

const press =
  (name: string): Change =>
  (section) =>
    section.getByRole("button", { name, exact: true }).first().click();
const tick =
  (name: string): Change =>
  (section) =>
    section.getByRole("checkbox", { name, exact: true }).click();
/**
 * Filling alone changes the text in the field; Enter confirms it. The key goes to the field
 * because filling has put the focus there.
 */
const enter =
  (name: string, text: string): Change =>
  async (section) => {
    await section.getByRole("textbox", { name, exact: true }).fill(text);
    await studio.key("Enter");
  };
const choose =
  (name: string, value: string): Change =>
  async (section) => {
    const list = section.getByRole("combobox", { name, exact: true });
    await list.selectOption(value);
    // Puts the focus on the list, as a hand would, so that the following Control+Z is pressed
    // there.
    await list.focus();
  };
const countDown: Change = async (section) => {
  await section.getByRole("combobox", { name: "Shows" }).selectOption("countdown");
  // Until it knows the day, the text stays.
  await section.getByLabel("Date").fill("2040-05-01");
  // Leaves the field, so that the test's Control+Z is not pressed inside it.
  await section.getByLabel("Date").blur();
};
/** Drags the needle from the middle to a part of its line. */
const slide =
  (name: string, share: number): Change =>
  async (section) => {
    const slider = section.getByRole("slider", { name, exact: true }).first();
    // Without a share the point is the middle. `share` runs from 0 at the left end to 1 at the
    // right, so 0.05 is almost at the lowest value; 0.5 would not move the needle at all.
    await studio.drag([await studio.point(slider), await studio.point(slider, [share, 0.5])]);
  };
/** From what opens under a button */
const pick =
  (button: string, name: string): Change =>
  async (section) => {
    await press(button)(section);
    // Searched from the page and not from the section, as the popover need not lie inside the
    // section that opened it.
    await studio.page.locator(".vm3-popover-body").getByText(name, { exact: true }).click();
  };

/** How many pixels of the page look different since the last `keep` */
const changed = (keep = false) =>
  studio.evaluate((first) => {
    const tiles = [
      ...document.querySelector(".vm3-page")!.querySelectorAll<HTMLCanvasElement>(".vm3-base canvas"),
    ];
    const parts = tiles.map(
      (tile) => tile.getContext("2d")!.getImageData(0, 0, tile.width, tile.height).data,
    );
    // Joins the tiles into one row of bytes, four to a pixel. The comparison goes byte by byte, so
    // one pixel can count up to four times in the result.
    const data = new Uint8ClampedArray(parts.reduce((sum, { length }) => sum + length, 0));
    parts.reduce((at, part) => {
      data.set(part, at);
      return at + part.length;
    }, 0);
    // Kept on the page's global object: it outlives this call, and the pixels need not travel out
    // of the page and back.
    const memory = globalThis as { seenBefore?: Uint8ClampedArray };
    if (first) memory.seenBefore = data;
    const before = memory.seenBefore!;
    // Another length means a board of another size, as after the artboard's new height. Positions
    // no longer match then, so everything counts as changed; after the undo the lengths agree
    // again.
    if (before.length !== data.length) return data.length;
    // Where only a part is drawn anew, the edges of what is round may differ by a trace.
    return data.reduce((sum, value, at) => sum + (Math.abs(value - before[at]!) > 24 ? 1 : 0), 0);
  }, keep);

/**
 * Takes the tool up, strokes and puts it down again, so the sections after this one do not start
 * with it in the hand. The photo covers 4 to 48 across and 52 to 96 down, and the stroke, from 20
 * to 36 at a height of 70, stays on it.
 */
const heal: Change = async (section) => {
  await press("Healing brush")(section);
  const photo = studio.page.locator(".vm3-base").first();
  await studio.drag([await studio.point(photo, [0.2, 0.7]), await studio.point(photo, [0.36, 0.7])]);
  await press("Healing brush")(section);
};

/** Sections that several kinds of layers have */
const shared = {
  "Position & size": enter("X", "200"),
  Effects: pick("Effect", "Stroke"),
  Appearance: press("Add stroke"),
  "Layer mask": press("Fade out towards the right"),
  Filters: pick("Add a filter", "Invert"),
};
/**
 * For the text and the brush stroke, which have the other shared sections but not this one.
 */
const { Appearance: _, ...plain } = shared;

/**
 * The inner keys are the titles as the inspector shows them. Where a shared set is spread first, a
 * later key replaces its entry: Moon already has a shadow, so its Effects hide that instead of
 * adding a stroke.
 */
const layers: Readonly<Record<string, Readonly<Record<string, Change>>>> = {
  Cover: {
    Artboard: enter("H", "900"),
    Background: enter("Background hex", "#803050"),
    Guides: tick("Page numbers (shown and exported)"),
  },
  Title: {
    ...plain,
    Type: press("AA"),
    Paragraph: enter("First indent", "90"),
    Typography: choose("Capitals", "all-small-caps"),
    "Smart book block": countDown,
  },
  Moon: { ...shared, Shape: press("Star"), Effects: press("Hide Drop shadow") },
  Hill: { ...shared, Path: press("Linear") },
  River: { ...plain, "Brush stroke": slide("Size", 0.4) },
  Photo: {
    "Position & size": shared["Position & size"],
    Picture: slide("Zoom", 0.8),
    "Photo adjustments": slide("Exposure", 0.9),
    Filters: shared.Filters,
    "Cut-outs & masks": press("Fade out towards the top"),
    Retouch: heal,
    Effects: shared.Effects,
  },
  Stars: {
    Group: enter("X", "500"),
    Effects: shared.Effects,
    "Layer mask": press("Fade out towards the top"),
  },
  Evening: { Adjustments: slide("Saturation", 0.05), "Filters on everything below": shared.Filters },
};

test.each(Object.entries(layers))(
  "%s: a change in each section shows on the board and is undone in one step",
  async (layer, sections) => {
    await studio.press(studio.page.locator(".vm3-layer-list").getByText(layer, { exact: true }));
    const heads = studio.page.locator(".vm3-inspector > .vm3-section > header b");
    const offered = (await heads.allTextContents()).filter((title) => title !== "Export");
    // Compares both ways, whatever the order: a section without a change here fails the test, and
    // so does an entry whose section is not offered. Export is left out above, having no entry in
    // the table.
    expect(offered.sort()).toEqual(Object.keys(sections).sort());
    for (const [title, change] of Object.entries(sections)) {
      const section = studio.page
        .locator(".vm3-inspector > .vm3-section")
        .filter({ has: studio.page.locator("header b").getByText(title, { exact: true }) });
      const head = section.locator("> header > button");
      // A click on an open section would close it, so the head is pressed just when it is closed.
      if ((await head.getAttribute("aria-expanded")) === "false") await head.click();
      // Remembers the board directly before the change; both polls below compare with this moment.
      await changed(true);
      await change(section);
      // The poll calls `changed` without arguments, so `keep` is false and the remembered pixels
      // stay as they are for the check after the undo. The gap between 100 and 10 leaves room for
      // small traces of redrawing.
      await expect.poll(changed, { message: title }).toBeGreaterThan(100);
      await studio.key("Control+Z");
      await expect.poll(changed, { message: `${title}, undone` }).toBeLessThan(10);
    }
  },
);
