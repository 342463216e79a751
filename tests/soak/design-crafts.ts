/*
 * Plays two kinds of design work through the studio's window, so that a caller can compare what
 * shows before and after a kill. A craft begins a document, adds one visible thing with each
 * `edit`, writes it out in a way picked by a random number, and counts what can be seen. After a
 * restart, `comeBack` takes the autosaved copies, or opens the saved file if there were none. The
 * crafts keep no tally of their own: the count is read from the window each time.
 */
import { copyFileSync, existsSync, readdirSync } from "node:fs";
import { join } from "node:path";
import { decodePng } from "../golden/png.ts";
import { openPixels } from "../hand/open-design.ts";
import { makePaper } from "../hand/photo.ts";
import { type Studio, until } from "../hand/studio.ts";
import type { Craft } from "./crafts.ts";

export const copiesOf = (studio: Studio) => join(studio.userData, "Autosave");

/** Takes back all that the studio offers after a kill; answers how many designs that were. */
export async function restoreAll(studio: Studio): Promise<number> {
  // Killed early on, it has written none yet.
  const names = existsSync(copiesOf(studio)) ? readdirSync(copiesOf(studio)) : [];
  // Other files in the folder must not raise the number of tabs that is waited for below.
  const copies = names.filter((name) => name.endsWith(".vemble"));
  if (!copies.length) return 0;
  // One copy is offered as "Restore it", several as, say, "Restore all 3"; the single digit covers
  // up to nine.
  await studio.page.getByRole("button", { name: /^Restore (it|all \d)$/ }).click();
  await until(async () => (await studio.page.locator(".vd-tab").count()) >= copies.length);
  return copies.length;
}

/** Closes what copies held beside newer files. */
export async function closeSpares(studio: Studio): Promise<void> {
  const spare = studio.page.getByRole("button", { name: /^Close .* \(restored\)$/ });
  // Counted anew each time, since a closed tab takes its button along and `first` then means the
  // next one.
  while (await spare.count()) {
    await spare.first().click();
    await studio.answer("Don't Save");
    await studio.page.waitForTimeout(200);
  }
}

/** The design as it was, from its copy or its file */
async function bringBack(studio: Studio, title: string): Promise<void> {
  // The file is opened only if no copy came back. It must lie in Documents under the title.
  if (!(await restoreAll(studio)))
    await studio.startSecond([join(studio.home, "Documents", `${title}.vemble`)]);
  await closeSpares(studio);
  await studio.page.locator(".vm3-page canvas").first().waitFor();
}

async function exportPicture(studio: Studio): Promise<void> {
  await studio.press(studio.find("Export").first());
  await studio.press("Export 1 file");
  await studio.chooseFile(join(studio.home, "Downloads", `${Date.now()}.png`));
}

/**
 * The fill's red is 16, far below the 90 under which `count` takes a pixel for paint.
 */
const brush = { fill: "#101010", brushSize: 260, brushID: "b-fineliner", snap: false };
const [columns, rows] = [8, 5];

/** Where the dabs go, in the middle of the page: Liquify has its rim. */
const placesOn = async (studio: Studio): Promise<readonly (readonly [x: number, y: number])[]> => {
  const page = (await studio.page.locator(".vm3-page").first().boundingBox())!;
  // Fractions of the page, row by row: place 10 is column 2 of row 1, so 0.15 + 0.7 * 2 / 7 = 0.35
  // across and 0.2 + 0.6 * 1 / 4 = 0.35 down.
  return Array.from({ length: columns * rows }, (_, place) => [
    page.x + page.width * (0.15 + (0.7 * (place % columns)) / (columns - 1)),
    page.y + page.height * (0.2 + (0.6 * Math.floor(place / columns)) / (rows - 1)),
  ]);
};

async function takeBrush(studio: Studio): Promise<void> {
  await studio.press("Paint");
  await studio.page.getByRole("tree").getByText("Photo", { exact: true }).click();
  await studio.take("Brush");
}

/** Dabs of paint on a scan of 16 megapixels, which is bent now and then */
export const painting: Craft = {
  async begin(studio) {
    await studio.evaluate((stored) => {
      localStorage.setItem("plimsa-vemble-tool-options-v1", JSON.stringify(stored));
    }, brush);
    await openPixels(studio, await makePaper(studio), { width: 4000, height: 4000 }, "Painting");
    await takeBrush(studio);
  },
  async edit(studio) {
    // The number of dabs seen is the index of the next free place: with 3 on the page, the fourth
    // is pressed. The grid has room for 40.
    const place = (await placesOn(studio))[await painting.count(studio)]!;
    await studio.press(place);
    // The pointer leaves the page, so that nothing drawn around it is taken for a dab or hides
    // one.
    await studio.page.mouse.move(4, 4);
  },
  async write(studio, random) {
    const way = random();
    if (way < 0.5) await studio.key("Control+S");
    else if (way < 0.75) await exportPicture(studio);
    else {
      await studio.key("Control+Shift+X");
      const dialog = studio.page.getByRole("dialog");
      const picture = dialog.getByLabel("Picture", { exact: true });
      await picture.waitFor();
      // Bends a strip near the upper edge only, at 3 percent of the height; the dabs begin at 20
      // percent and stay where `count` looks.
      await studio.drag([await studio.point(picture, [0.5, 0.03]), await studio.point(picture, [0.6, 0.03])]);
      await dialog.getByRole("button", { name: "OK", exact: true }).click();
    }
  },
  /** As many as can be seen */
  async count(studio) {
    const places = await placesOn(studio);
    const { width, data } = decodePng(await studio.page.screenshot());
    // Four bytes make a pixel, and the first is its red. In a picture 1280 wide, the point (100,
    // 50) is read at 4 * (50 * 1280 + 100) = 256400.
    return places.filter(([x, y]) => data[4 * (Math.round(y) * width + Math.round(x))]! < 90).length;
  },
  async comeBack(studio) {
    await bringBack(studio, "Painting");
    await takeBrush(studio);
    // Its pixels may come a moment after the page.
    await studio.page.waitForTimeout(1500);
  },
};

/** A print wrap, onto which copies of a symbol are laid */
export const wrap: Craft = {
  async begin(studio) {
    const file = join(studio.home, "Documents/Wrap.vemble");
    // Works on a copy, since Control+S would otherwise write over the example.
    copyFileSync("examples/Saltmoth print wrap.vemble", file);
    await studio.startSecond([file]);
    await studio.page.locator(".vm3-page canvas").first().waitFor();
    await studio.take("Shapes");
    const [x, y] = await studio.point(studio.page.locator(".vm3-page"));
    await studio.drag([
      [x - 200, y - 60],
      [x - 100, y + 40],
    ]);
    await studio.key("F8");
    await studio.press("Make symbol from selection");
    await studio.key("Escape");
  },
  async edit(studio) {
    await studio.key("F8");
    await studio.press("Place");
    await studio.key("Escape");
  },
  async write(studio, random) {
    if (random() < 0.5) return studio.key("Control+S");
    await studio.press(studio.find("Vemble menus", "navigation").getByText("File"));
    await studio.press("Print PDF (CMYK, PDF/X-1a)…");
    await studio.press(studio.page.getByRole("dialog").getByRole("button", { name: /^Save/ }));
    await studio.chooseFile(join(studio.home, "Downloads", `${Date.now()}.pdf`));
  },
  count: async (studio) => Number(await studio.page.locator(".vm3-layer-board.active small").textContent()),
  comeBack: (studio) => bringBack(studio, "Wrap"),
};
