import { existsSync, mkdirSync, readdirSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { join, resolve } from "node:path";
import { compare } from "../golden/golden.ts";
import { decodePng, encodePng, type Pixels } from "../golden/png.ts";
import { openStudio, type Studio, until } from "../hand/studio.ts";

/** Share of the pixels at actual size in which screen and file may differ */
const mostOnScreen = 0.001;
/** Of 255, in any piece of the thumbnail, which is a small JPEG */
const mostInThumbnail = 32;

interface Subject {
  readonly name: string;
  open(): Promise<void>;
}

/**
 * Opens every template and every example and compares, artboard by artboard, what the board shows with the exported
 * file, and the first one with the thumbnail on the home screen.
 */
export default async function same({ only = "" }): Promise<boolean> {
  // So large that most artboards are seen whole at their actual size
  const studio = await openStudio({ width: 2000, height: 1700 });
  let count = 0;
  let faults = 0;
  try {
    for (const { name, open } of [...examples(studio), ...(await templates(studio))]) {
      if (!new RegExp(only).test(name)) continue;
      await open();
      const problems = await compareAll(studio, name);
      console.log(`${problems.length ? "!" : " "} ${[name, ...problems].join("\n    ")}`);
      count++;
      if (problems.length) faults++;
    }
    for (const text of studio.log) if (!text.startsWith("[save-files]")) console.log(`! ${text}`);
  } finally {
    await studio.close();
  }
  console.log(`${count} designs, ${faults} look different somewhere`);
  return faults === 0;
}

function examples(studio: Studio): Subject[] {
  if (!existsSync("examples")) return [];
  const files = readdirSync("examples", { recursive: true }) as string[];
  return files
    .filter((file) => file.endsWith(".vemble"))
    .map((file) => ({
      name: file,
      open: async () => {
        await studio.key("Control+O");
        await studio.chooseFile(resolve("examples", file));
      },
    }));
}

async function templates(studio: Studio): Promise<Subject[]> {
  const openTemplates = async (filter: string) => {
    await studio.key("Control+N");
    await studio.press("Templates");
    await studio.page.locator(".vd-filters").getByRole("button", { name: filter, exact: true }).click();
  };
  const subjects = new Map<string, Subject>();
  await openTemplates("Featured");
  for (const filter of await studio.page.locator(".vd-filters button").allTextContents()) {
    await studio.page.locator(".vd-filters").getByRole("button", { name: filter, exact: true }).click();
    const names = await studio.page.locator(".vd-templates b").allTextContents();
    for (const [place, name] of names.entries()) {
      const open = async () => {
        await openTemplates(filter);
        await studio.page.locator(".vd-templates button").nth(place).click();
      };
      if (!subjects.has(name)) subjects.set(name, { name, open });
    }
  }
  await studio.key("Escape");
  return [...subjects.values()];
}

async function compareAll(studio: Studio, name: string): Promise<string[]> {
  const { page } = studio;
  const problems: string[] = [];
  mkdirSync("pictures/same", { recursive: true });
  const keep = (picture: Pixels, what: string) => {
    writeFileSync(`pictures/same/${name.replaceAll("/", "-")}-${what}.png`, encodePng(picture));
  };
  await page.locator(".vm3-page canvas").first().waitFor();
  const files = await exportAll(studio);
  await studio.find("Artboards", "tab").click();
  for (const [place, file] of files.entries()) {
    const { share, picture } = await compareWithBoard(studio, place, decodePng(file));
    if (share <= mostOnScreen) continue;
    problems.push(`artboard ${place + 1}: ${(share * 100).toFixed(2)} % differ on screen`);
    keep(picture, `${place + 1}`);
  }
  await page
    .getByRole("button", { name: /^Show / })
    .first()
    .click();
  const path = join(studio.home, "Documents", `${name.replaceAll("/", "-")}.vemble`);
  await studio.key("Control+Shift+S");
  await studio.chooseFile(path);
  const thumbnail = await until(() => thumbnailOf(studio, path));
  const addresses = [`data:image/png;base64,${files[0].toString("base64")}`, thumbnail];
  const distance = await studio.evaluate(largestDistance, addresses);
  if (distance > mostInThumbnail) {
    problems.push(`thumbnail: ${distance.toFixed(1)} of 255 away from the file`);
    writeFileSync(
      `pictures/same/${name.replaceAll("/", "-")}.jpg`,
      Buffer.from(thumbnail.split(",")[1], "base64"),
    );
    writeFileSync(`pictures/same/${name.replaceAll("/", "-")}.png`, files[0]);
  }
  await page.locator(".vd-tab button").nth(1).click();
  await page.locator(".vd-tab").waitFor({ state: "detached" });
  return problems;
}

/** The files of all artboards in their order */
async function exportAll(studio: Studio): Promise<Buffer[]> {
  const { page } = studio;
  // The properties have a section of that name.
  await studio.page.getByRole("button", { name: "Export", exact: true }).first().click();
  const button = page.getByRole("button", { name: /^Export \d+ files?$/ });
  const single = (await button.textContent())!.includes(" 1 ");
  await button.click();
  const folder = join(studio.home, "Pictures/out");
  mkdirSync(folder);
  await studio.chooseFile(single ? join(folder, "1.png") : folder);
  await button.waitFor({ state: "detached", timeout: 120_000 });
  const names = (readdirSync(folder, { recursive: true }) as string[]).filter((path) =>
    path.endsWith(".png"),
  );
  const files = names.sort().map((name) => readFileSync(join(folder, name)));
  rmSync(folder, { recursive: true });
  return files;
}

/** Milliseconds after which nothing more comes: heavy effects are seen less sharp until they are worked out. */
const longestRest = 10_000;

/** How far the board shows an artboard at its actual size as the file does */
async function compareWithBoard(
  studio: Studio,
  place: number,
  file: Pixels,
): Promise<ReturnType<typeof compare>> {
  const { page } = studio;
  await page
    .getByRole("button", { name: /^Show / })
    .nth(place)
    .click();
  await studio.key("Control+1");
  await page.mouse.move(2, 2);
  const content =
    ".vm3-overlay, .vm3-toasts { visibility: hidden } .vm3-page.transparent { background: white !important }";
  const style = await page.addStyleTag({ content });
  // A moment after the view has come to rest, the page lies on whole pixels.
  const sheet = await until(async () => {
    const box = (await page.locator(".vm3-page").nth(place).boundingBox())!;
    const [x, y] = [Math.round(box.x), Math.round(box.y)];
    const off = Math.max(Math.abs(box.x - x), Math.abs(box.y - y), Math.abs(box.width - file.width));
    return off < 0.01 && { ...box, x, y };
  });
  const view = (await page.locator(".vm3-viewport").boundingBox())!;
  // Rulers and bars for scrolling lie at the edges.
  const edge = 60;
  const left = Math.max(sheet.x, view.x + edge);
  const top = Math.max(sheet.y, view.y + edge);
  const clip = {
    x: left,
    y: top,
    width: Math.min(sheet.x + sheet.width, view.x + view.width - edge) - left,
    height: Math.min(sheet.y + sheet.height, view.y + view.height - edge) - top,
  };
  const expected = cut(file, left - sheet.x, top - sheet.y, clip.width, clip.height);
  let seen: Buffer = Buffer.alloc(0);
  let since = 0;
  for (;;) {
    const next = await page.screenshot({ clip });
    if (!seen.equals(next)) since = Date.now();
    const result = compare(expected, decodePng(next));
    if (result.share <= mostOnScreen || Date.now() - since > longestRest) {
      await style.evaluate((element) => (element as Element).remove());
      return result;
    }
    seen = next;
    await page.waitForTimeout(500);
  }
}

/** On white, as the board stands while it is compared */
function cut(from: Pixels, x: number, y: number, width: number, height: number): Pixels {
  const data = new Uint8Array(width * height * 4);
  for (let row = 0; row < height; row++) {
    const start = ((y + row) * from.width + x) * 4;
    data.set(from.data.subarray(start, start + width * 4), row * width * 4);
  }
  for (let at = 0; at < data.length; at += 4) {
    const clear = 255 - data[at + 3];
    for (let channel = at; channel < at + 3; channel++)
      data[channel] = (data[channel] * (255 - clear)) / 255 + clear;
    data[at + 3] = 255;
  }
  return { width, height, data };
}

function thumbnailOf(studio: Studio, path: string): string | null {
  try {
    const recent = JSON.parse(readFileSync(join(studio.userData, "recent.json"), "utf8"));
    return recent.find((entry: { path: string }) => entry.path === path)?.thumb ?? null;
  } catch {
    return null;
  }
}

/** Of two pictures, in any channel of any of their square pieces, each the average of its pixels */
async function largestDistance(addresses: readonly string[]): Promise<number> {
  /** Pieces along the longer side: ten pixels of a thumbnail each */
  const most = 32;
  const [a, b] = await Promise.all(
    addresses.map(async (address) => {
      const image = new Image();
      image.src = address;
      await image.decode();
      const { width, height } = image;
      const context = new OffscreenCanvas(width, height).getContext("2d")!;
      context.fillStyle = "#ffffff";
      context.fillRect(0, 0, width, height);
      context.drawImage(image, 0, 0);
      const { data } = context.getImageData(0, 0, width, height);
      const piece = Math.max(width, height) / most;
      const [columns, rows] = [Math.round(width / piece), Math.round(height / piece)];
      const sums = new Float64Array(columns * rows * 4);
      for (let y = 0; y < height; y++) {
        for (let x = 0; x < width; x++) {
          const place = Math.floor((y / height) * rows) * columns + Math.floor((x / width) * columns);
          for (let channel = 0; channel < 4; channel++)
            sums[place * 4 + channel] += data[(y * width + x) * 4 + channel];
        }
      }
      // The last channel counts the pixels: all are opaque.
      return sums.map((sum, place) => (sum / sums[place | 3]) * 255);
    }),
  );
  return a.reduce((most, value, place) => Math.max(most, Math.abs(value - b[place])), 0);
}
