import { afterEach, expect, test, vi } from "vitest";
import type { VembleDesktop } from "../../bridge/channels.ts";
import { desktop } from "../../bridge/desktop.ts";
import { pictures } from "../../store/pictures.ts";
import { importAnyFile } from "../design-files.ts";
import { readCameraFacts } from "./camera-facts.ts";
import { sampleHeif } from "./sample-heif.ts";
import { sampleRaw } from "./sample-raw.ts";

afterEach(() => vi.unstubAllGlobals());

/** A JPEG that is red at the top and blue below */
async function jpeg(width: number, height: number, orientation = 0): Promise<Uint8Array> {
  const canvas = new OffscreenCanvas(width, height);
  const context = canvas.getContext("2d")!;
  context.fillStyle = "#ff0000";
  context.fillRect(0, 0, width, height / 2);
  context.fillStyle = "#0000ff";
  context.fillRect(0, height / 2, width, height / 2);
  const file = await canvas.convertToBlob({ type: "image/jpeg", quality: 0.9 });
  const plain = new Uint8Array(await file.arrayBuffer());
  if (!orientation) return plain;
  const facts = sampleRaw({ orientation, previews: [] });
  const head = [0xff, 0xd8, 0xff, 0xe1, (facts.length + 8) >> 8, (facts.length + 8) & 255];
  return Uint8Array.from([...head, ...new TextEncoder().encode("Exif\0\0"), ...facts, ...plain.slice(2)]);
}

async function openRaw(raw: Uint8Array<ArrayBuffer>) {
  const { doc, warnings } = await importAnyFile("IMG_1.NEF", raw);
  const [asset] = Object.values(doc.assets);
  const canvas = new OffscreenCanvas(doc.width, doc.height);
  const context = canvas.getContext("2d")!;
  context.drawImage(await pictures.decode(asset!.src!), 0, 0);
  const [red, , blue] = context.getImageData(2, doc.height / 2, 1, 1).data;
  const left = red! > blue! ? "red" : "blue";
  return { size: `${doc.width} × ${doc.height}`, left, warnings, asset };
}

const mac = "Vemble for Mac develops RAW files at full quality.";

test("the largest preview opens upright, and the warning says what it is", async () => {
  const previews = [await jpeg(160, 120), await jpeg(600, 400)];
  const whole = await openRaw(sampleRaw({ orientation: 8, previews, width: 620, height: 410 }));
  expect(whole).toMatchObject({
    size: "400 × 600",
    left: "red",
    asset: { metadata: { assetType: "photo" } },
  });
  expect(whole.warnings).toEqual([
    `Opened the camera's full-size preview inside this RAW file (400 × 600) — ${mac}`,
  ]);

  const small = await openRaw(sampleRaw({ orientation: 6, previews, width: 6000, height: 4000 }));
  expect(small).toMatchObject({ size: "400 × 600", left: "blue" });
  expect(small.warnings[0]).toContain("which is smaller than the photo itself (6000 × 4000)");

  const tagged = await openRaw(sampleRaw({ orientation: 6, previews: [await jpeg(600, 400, 6)] }));
  expect(tagged).toMatchObject({ size: "400 × 600", left: "blue" });
});

test("what the system develops comes first, and is turned where its engine leaves that to us", async () => {
  const developed = await jpeg(300, 200);
  const raw = sampleRaw({ orientation: 6, previews: [await jpeg(60, 40)] });
  const stand = (platform: string, decodeRaw: VembleDesktop["decodeRaw"]) =>
    vi.stubGlobal("vembleDesktop", { ...desktop(), info: async () => ({ platform }), decodeRaw });
  stand("darwin", async () => new Uint8Array(developed));
  const { size, warnings } = await openRaw(raw);
  expect(size).toBe("300 × 200");
  expect(warnings).toEqual([
    "Developed from RAW by macOS (300 × 200) · Halden 61 · 50 mm f/1.8 · 50 mm · ƒ/1.8 · 1/250 · ISO 100.",
  ]);
  vi.unstubAllGlobals();
  stand("win32", async () => new Uint8Array(developed));
  expect((await openRaw(raw)).size).toBe("200 × 300");
  vi.unstubAllGlobals();
  stand("win32", () => Promise.reject(new Error("no codec")));
  expect((await openRaw(raw)).size).toBe("40 × 60");
});

test("a file without a picture that can be shown is refused", async () => {
  const lossless = (await jpeg(60, 40)).map((value, at, all) =>
    value === 0xc0 && all[at - 1] === 0xff ? 0xc3 : value,
  );
  await expect(openRaw(sampleRaw({ previews: [lossless] }))).rejects.toThrow(
    "IMG_1.NEF: no picture Vemble can read was found inside this RAW file.",
  );
});

test("camera data are read wherever a file holds them", async () => {
  const facts = { make: "Halden", model: "Halden 61", iso: 100, taken: "2026:05:04 03:02:01" };
  const tagged = await jpeg(60, 40, 3);
  const boxed = [0, 0, 0, 24, ...new TextEncoder().encode("ftypcrx "), ...Array(40).fill(0), ...tagged];
  for (const file of [tagged, Uint8Array.from(boxed), sampleRaw({ orientation: 3, previews: [] })])
    expect(readCameraFacts(file)).toMatchObject({ ...facts, orientation: 3 });
  expect(readCameraFacts(await jpeg(60, 40))).toEqual({});
  const cut = sampleRaw({ previews: [] }).subarray(0, 340);
  expect(readCameraFacts(cut)).toEqual({ orientation: 1, iso: 100 });
});

test.each(["IMG_1.HEIC", "IMG_1.jpg"])(
  "photos of phones keep their colours and their day: %s",
  async (name) => {
    const { doc, warnings } = await importAnyFile(name, sampleHeif());
    expect({ width: doc.width, height: doc.height, warnings }).toEqual({
      width: 48,
      height: 32,
      warnings: [],
    });
    const [asset] = Object.values(doc.assets);
    const context = new OffscreenCanvas(48, 32).getContext("2d", { colorSpace: "display-p3" })!;
    context.drawImage(await pictures.decode(asset!.src!), 0, 0);
    const [red, green] = context.getImageData(20, 4, 1, 1, { colorSpace: "display-p3" }).data;
    expect(red).toBeGreaterThan(245);
    expect(green).toBeLessThan(15);
    expect(readCameraFacts(sampleHeif())).toMatchObject({
      model: "Halden Phone",
      taken: "2024:05:06 07:08:09",
    });
    await expect(importAnyFile("IMG_2.heic", sampleHeif().slice(0, 900))).rejects.toThrow(
      "couldn't be decoded",
    );
  },
);
