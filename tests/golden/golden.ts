import { existsSync, mkdirSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { dirname, join } from "node:path";
import { fileURLToPath } from "node:url";
import { decodePng, encodePng, type Pixels } from "./png.ts";

const here = dirname(fileURLToPath(import.meta.url));
const kept = join(here, "kept");
const differences = join(here, "../../pictures/different");

/** Share of the pixels that may differ: text and blur are the platform's own. */
const tolerance = 0.003;
/** A channel that differs by less, of 255, counts as equal. */
const visible = 12;

/**
 * Compares a PNG with the kept picture of that name and fails with a sentence that says where to see both. A new
 * name is kept at the first run; `GOLDEN=keep` keeps all pictures as they are now.
 */
export function matchPicture(png: Uint8Array, name: string): void {
  const file = join(kept, `${name}.png`);
  const shown = join(differences, `${name}.png`);
  if (process.env.GOLDEN === "keep" || (!existsSync(file) && !process.env.CI)) {
    mkdirSync(dirname(file), { recursive: true });
    writeFileSync(file, png);
    return;
  }
  if (!existsSync(file))
    throw new Error(`There is no kept picture "${name}". Run the test once and commit it.`);
  const expected = decodePng(readFileSync(file));
  const actual = decodePng(png);
  const { share, picture } = compare(expected, actual);
  rmSync(shown, { force: true });
  if (share <= tolerance) return;
  mkdirSync(dirname(shown), { recursive: true });
  writeFileSync(shown, encodePng(picture));
  throw new Error(
    `"${name}" looks different in ${(share * 100).toFixed(2)} % of its pixels. ` +
      `Kept, new and difference side by side: ${shown}`,
  );
}

/** The share of pixels that differ, and a picture: the kept one, the new one, and where they differ. */
export function compare(expected: Pixels, actual: Pixels): { share: number; picture: Pixels } {
  const width = Math.max(expected.width, actual.width);
  const height = Math.max(expected.height, actual.height);
  const data = new Uint8Array(width * 3 * height * 4);
  let different = 0;
  for (let y = 0; y < height; y++) {
    for (let x = 0; x < width; x++) {
      const old = pixel(expected, x, y);
      const now = pixel(actual, x, y);
      const differs = !old || !now || old.some((value, channel) => Math.abs(value - now[channel]) >= visible);
      if (differs) different++;
      const at = (y * width * 3 + x) * 4;
      data.set(old ?? [0, 0, 0, 0], at);
      data.set(now ?? [0, 0, 0, 0], at + width * 4);
      data.set(
        differs ? [255, 0, 80, 255] : [...now!.slice(0, 3).map((value) => value >> 2), 255],
        at + width * 8,
      );
    }
  }
  return { share: different / (width * height), picture: { width: width * 3, height, data } };
}

function pixel({ width, height, data }: Pixels, x: number, y: number): number[] | null {
  if (x >= width || y >= height) return null;
  const at = (y * width + x) * 4;
  // Under full transparency the colour doesn't show.
  return data[at + 3] ? [data[at], data[at + 1], data[at + 2], data[at + 3]] : [0, 0, 0, 0];
}
