import { copyFileSync, readdirSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { basename, join } from "node:path";
import { deflateSync } from "node:zlib";
import { expect, onTestFinished, test } from "vitest";
import { crc32 } from "../../src/base/crc32.ts";
import { heavyPicture, writeAlbum } from "../hand/album.ts";
import { openStudio } from "../hand/studio.ts";

/** A colourful PNG, written by hand so that no part of the studio made it. */
function png(width: number, height: number): Buffer {
  const rows = Buffer.alloc(height * (1 + 3 * width));
  for (let y = 0, at = 0; y < height; y++) {
    at += 1;
    for (let x = 0; x < width; x++) for (const value of [x, y, x ^ y]) rows[at++] = value;
  }
  const chunk = (name: string, data: Uint8Array) => {
    const body = Buffer.concat([Buffer.from(name), data]);
    const [length, sum] = [data.length, crc32(body)].map((value) => {
      const bytes = Buffer.alloc(4);
      bytes.writeUInt32BE(value);
      return bytes;
    });
    return Buffer.concat([length, body, sum]);
  };
  const header = Buffer.alloc(13);
  header.writeUInt32BE(width, 0);
  header.writeUInt32BE(height, 4);
  header.set([8, 2], 8);
  const signature = Buffer.from("\x89PNG\r\n\x1a\n", "latin1");
  return Buffer.concat([
    signature,
    chunk("IHDR", header),
    chunk("IDAT", deflateSync(rows)),
    chunk("IEND", Buffer.alloc(0)),
  ]);
}

const sizeOf = (file: string): number[] => {
  const bytes = readFileSync(file);
  return [bytes.readUInt32BE(16), bytes.readUInt32BE(20)];
};

test("a picture is dropped, saved, opened after a power cut and exported: the same pixels, the planned names", async () => {
  const studio = await openStudio();
  onTestFinished(() => studio.close());
  const at = (...names: string[]) => join(studio.home, ...names);
  const shows = (text: string) => studio.page.getByText(text).first().waitFor();
  writeFileSync(at("Pictures/sea.png"), png(700, 500));
  /** The properties of a selected layer have a part of the same name. */
  const openExport = () => studio.press(studio.find("Export").first());
  const exportTo = async (path: string) => {
    await openExport();
    await studio.press("Export 1 file");
    await studio.chooseFile(path);
    await shows(`Exported ${basename(path)}`);
  };

  await studio.drop([at("Pictures/sea.png")], [800, 500]);
  await shows("700 × 500");
  rmSync(at("Pictures/sea.png"));
  await exportTo(at("Downloads/before.png"));
  await studio.key("Control+S");
  await studio.page.getByRole("textbox", { name: "File name" }).waitFor();
  await studio.type("The sea");
  await studio.key("Enter");
  await shows("Saved “The sea.vemble”");

  await studio.kill();
  copyFileSync(at("Documents/The sea.vemble"), at("Documents/copy.vemble"));
  await studio.start();
  await studio.drop([at("Documents/copy.vemble")], [800, 500]);
  await shows("700 × 500");
  rmSync(at("Documents/copy.vemble"));
  await exportTo(at("Downloads/after.png"));
  expect(readFileSync(at("Downloads/after.png"))).toEqual(readFileSync(at("Downloads/before.png")));

  for (const _ of [1, 2]) {
    await studio.press(studio.find("Vemble menus", "navigation").getByText("Artboard"));
    await studio.press("Add one beside this");
  }
  await openExport();
  await studio.press("Add size or format");
  const planned = await studio.page.getByRole("list", { name: "Files 6" }).locator("li").allInnerTexts();
  await studio.press("Export 6 files");
  await studio.chooseFile(at("Pictures"));
  await shows("Exported 6 files");
  const folder = at("Pictures", ...readdirSync(at("Pictures")));
  const written = readdirSync(folder).map((name) => `${name} ${sizeOf(join(folder, name)).join(" × ")}`);
  expect(written.sort()).toEqual(planned.map((line) => line.replace(/\s+/g, " ")).sort());
});

test("a large design shows before it is read, and keeps its pictures whatever becomes of its file", async () => {
  const studio = await openStudio();
  onTestFinished(() => studio.close());
  const path = await writeAlbum(studio, "Album", heavyPicture, 3);
  const before = readFileSync(path);
  const samples = [8, 24, 40].map((place) => before.subarray(place * 2 ** 20, place * 2 ** 20 + 1000));
  const saved = async () => {
    await studio.key("Control+A");
    await studio.key("ArrowRight");
    await studio.key("Control+S");
    await studio.page.getByText("Saved “Album.vemble”").waitFor();
    await studio.page.getByText("Saved “Album.vemble”").waitFor({ state: "detached" });
    const file = readFileSync(path);
    return samples.every((sample) => file.includes(sample));
  };
  await studio.startSecond([path]);
  await studio.page.getByRole("tab", { name: "Album", selected: true }).waitFor();
  expect(await saved()).toBe(true);
  rmSync(path);
  expect(await saved()).toBe(true);
});
