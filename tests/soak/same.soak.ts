import { mkdirSync, readdirSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { openStudio, type Studio, until } from "../hand/studio.ts";

/** Of 255; text and dots of print melt a little otherwise at each size. */
const mostOnAverage = 1.5;

/** Makes a design of every template and compares what the board shows, the exported file and the thumbnail. */
export default async function same({ only = "" }): Promise<boolean> {
  const studio = await openStudio();
  const done = new Set<string>();
  let faults = 0;
  const openTemplates = async (filter: string) => {
    await studio.key("Control+N");
    await studio.press("Templates");
    await studio.page.locator(".vd-filters").getByRole("button", { name: filter, exact: true }).click();
  };
  try {
    await openTemplates("Featured");
    const filters = await studio.page.locator(".vd-filters button").allTextContents();
    await studio.key("Escape");
    for (const filter of filters) {
      await openTemplates(filter);
      const names = await studio.page.locator(".vd-templates b").allTextContents();
      await studio.key("Escape");
      for (const name of names) {
        if (done.has(name) || !name.includes(only)) continue;
        done.add(name);
        await openTemplates(filter);
        await studio.page.locator(".vd-templates button").nth(names.indexOf(name)).click();
        const distances = await compareAll(studio, name);
        const sound = distances.every((distance) => distance <= mostOnAverage);
        if (!sound) faults++;
        const [file, thumbnail] = distances.map((distance) => distance.toFixed(2));
        console.log(`${sound ? " " : "!"} ${name}: screen and file ${file}, file and thumbnail ${thumbnail}`);
      }
    }
    for (const text of studio.log) console.log(`! ${text}`);
  } finally {
    await studio.close();
  }
  console.log(`${done.size} templates, ${faults} look different somewhere`);
  return faults === 0;
}

async function compareAll(studio: Studio, name: string): Promise<number[]> {
  const { page } = studio;
  const sheet = page.locator(".vm3-page").first();
  await sheet.locator("canvas").first().waitFor();
  await steady(studio);
  // Its edges lie between pixels.
  const place = (await sheet.boundingBox())!;
  const screen = await page.screenshot();
  await studio.evaluate(() => document.getElementById("bare")!.remove());

  await studio.press("Export");
  const button = page.getByRole("button", { name: /^Export \d+ files?$/ });
  const single = (await button.textContent())!.includes(" 1 ");
  await button.click();
  const folder = join(studio.home, "Pictures/out");
  mkdirSync(folder);
  await studio.chooseFile(single ? join(folder, "1.png") : folder);
  await page
    .getByText(/^Exported /)
    .first()
    .waitFor({ timeout: 120_000 });
  const files = (readdirSync(folder, { recursive: true }) as string[]).filter((path) =>
    path.endsWith(".png"),
  );
  const file = readFileSync(join(folder, files.sort()[0]));
  rmSync(folder, { recursive: true });

  await studio.key("Control+S");
  const path = join(studio.home, "Documents", `${name.replaceAll("/", "-")}.vemble`);
  await studio.chooseFile(path);
  const thumbnail = await until(() => {
    try {
      const recent = JSON.parse(readFileSync(join(studio.userData, "recent.json"), "utf8"));
      return (
        (recent.find((entry: { path: string }) => entry.path === path)?.thumb as string | undefined) ?? null
      );
    } catch {
      return null;
    }
  });
  await page.locator(".vd-tab button").nth(1).click();
  await page.locator(".vd-tab").waitFor({ state: "detached" });

  const address = (png: Buffer) => `data:image/png;base64,${png.toString("base64")}`;
  const distances = await studio.evaluate(distancesFrom, [
    { address: address(file) },
    { address: address(screen), place },
    { address: thumbnail },
  ]);
  if (distances.some((distance) => distance > mostOnAverage)) {
    mkdirSync("pictures/same", { recursive: true });
    writeFileSync(`pictures/same/${name}-file.png`, file);
    writeFileSync(`pictures/same/${name}-screen.png`, screen);
  }
  return distances;
}

/** Pictures and fonts have come when two pictures in a row are equal. */
async function steady(studio: Studio): Promise<void> {
  await studio.page.mouse.move(2, 2);
  const content = ".vm3-overlay, .vm3-toasts { visibility: hidden }";
  const style = await studio.page.addStyleTag({ content });
  await style.evaluate((element) => {
    (element as Element).id = "bare";
  });
  let last = await studio.page.screenshot();
  for (;;) {
    await studio.page.waitForTimeout(700);
    const next = await studio.page.screenshot();
    if (next.equals(last)) return;
    last = next;
  }
}

interface Picture {
  readonly address: string;
  /** The part to compare */
  readonly place?: {
    readonly x: number;
    readonly y: number;
    readonly width: number;
    readonly height: number;
  };
}

/** How far the other pictures are from the first, as the average distance of their channels at one small size */
async function distancesFrom(pictures: readonly Picture[]): Promise<number[]> {
  const small = await Promise.all(
    pictures.map(async ({ address, place }) => {
      const image = new Image();
      image.src = address;
      await image.decode();
      const canvas = new OffscreenCanvas(80, 100);
      const context = canvas.getContext("2d")!;
      context.imageSmoothingQuality = "high";
      context.fillRect(0, 0, 80, 100);
      const { x, y, width, height } = place ?? { x: 0, y: 0, width: image.width, height: image.height };
      context.drawImage(image, x, y, width, height, 0, 0, 80, 100);
      return context.getImageData(0, 0, 80, 100).data;
    }),
  );
  const [first, ...others] = small;
  return others.map(
    (other) => other.reduce((sum, value, place) => sum + Math.abs(value - first[place]), 0) / other.length,
  );
}
