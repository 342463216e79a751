import { describe, expect, test } from "vitest";
import { base64ToBytes } from "../../base/data-url.ts";
import { pictures } from "../../store/pictures.ts";
import { importAnyFile } from "../design-files.ts";
import { withResolution } from "../shared/picture-resolution.ts";
import { readVembleProject, writeVembleProject } from "../vemble/index.ts";
import { reduceGiantJpeg } from "./giant-jpeg.ts";
import { importPicture, takeInPicture } from "./import-picture.ts";

const samples = import.meta.glob<string>("../../../../shared/samples/odd/*", {
  query: "?url",
  import: "default",
});

/** What each odd file opens as: its size, or the sentence that refuses it. */
const expected: Readonly<Record<string, string>> = {
  "16-bit-alpha.png": "32 × 32",
  "65536-pixels-wide.png": "65536-pixels-wide.png couldn't be read as a picture.",
  "animated.gif": "80 × 80",
  "animated.webp": "80 × 80",
  "cmyk.jpg": "500 × 333",
  "corrupt-header.jpg": "corrupt-header.jpg couldn't be read as a picture.",
  "display-p3.png": "1000 × 800",
  "giant.jpg": "12000 × 8400",
  "palette.png": "68 × 68",
  "picture-in-vector.svg": "480 × 360",
  "picture.avif": "4096 × 800",
  "transparent.webp": "300 × 300",
  "truncated.jpg": "2725 × 2225, damaged",
  "truncated.png": "294 × 240, damaged",
  "turned-1.jpg": "600 × 450",
  "turned-3.jpg": "600 × 450",
  "turned-5.jpg": "600 × 450",
  "turned-6.jpg": "600 × 450",
  "turned-8.jpg": "600 × 450",
  "very-high.webp": "13 × 169",
  "with-iptc-xmp.jpg": "480 × 369",
};

describe.skipIf(!Object.keys(samples).length)("odd pictures", () => {
  test.each(Object.entries(samples))(
    "%s",
    async (path, address) => {
      const name = path.split("/").at(-1)!;
      const file = await (await fetch(await address())).blob();
      const outcome = await importAnyFile(name, file).then(
        ({ doc, warnings }) =>
          `${doc.width} × ${doc.height}${warnings.some((text) => text.includes("damaged")) ? ", damaged" : ""}`,
        (error: Error) => error.message,
      );
      expect(outcome).toBe(expected[name]);
      // The giant has 280 megapixels.
    },
    600_000,
  );

  test("a photo for print has the colours of its press, or of a usual one: browsers show it faded or glaring", async () => {
    const [, address] = Object.entries(samples).find(([path]) => path.endsWith("cmyk.jpg"))!;
    const tagged = new Uint8Array(await (await fetch(await address())).arrayBuffer());
    const untagged = tagged.slice();
    const text = new TextDecoder("latin1").decode(tagged);
    for (const { index } of text.matchAll(/ICC_PROFILE/g)) untagged[index] = 0;
    for (const photo of [tagged, untagged]) {
      const { source } = await takeInPicture("cmyk.jpg", new Blob([photo]));
      const context = new OffscreenCanvas(500, 333).getContext("2d")!;
      context.drawImage(await pictures.decode(source), 0, 0);
      const { data } = context.getImageData(0, 0, 500, 333);
      const reds = data.filter((_, at) => at % 4 === 0);
      // The mean in another program
      expect(Math.abs(reds.reduce((sum, value) => sum + value, 0) / reds.length - 118)).toBeLessThan(5);
      expect(data.some((value, at) => at % 4 === 1 && value < 8)).toBe(true);
    }
  });

  test("a photo that lies on its side is made smaller upright", async () => {
    const [, address] = Object.entries(samples).find(([path]) => path.endsWith("turned-6.jpg"))!;
    const file = await (await fetch(await address())).blob();
    const reduced = await reduceGiantJpeg(file, 250, 0.9);
    expect([reduced?.picture.width, reduced?.picture.height]).toEqual([250, 188]);
    expect(await reduceGiantJpeg(file, 600, 0.9)).toBe(null);
  });
});

test("a photo keeps its file, also in a saved design", async () => {
  const canvas = new OffscreenCanvas(30, 20);
  canvas.getContext("2d")!.fillRect(0, 0, 9, 9);
  const photo = await canvas.convertToBlob({ type: "image/jpeg" });
  const opened = await importAnyFile("Sea.JPG", photo);
  expect(opened).toMatchObject({ title: "Sea", persona: "photo", fromVemble: false, warnings: [] });
  const again = await readVembleProject("x", await writeVembleProject(opened.doc, opened.title));
  const [asset] = Object.values(again.doc.assets);
  expect(await (await pictures.blob(asset.src)).arrayBuffer()).toEqual(await photo.arrayBuffer());
});

test("a photo that breaks off is told from a whole one, though the thumbnail in it has an end", async () => {
  const canvas = new OffscreenCanvas(400, 300);
  const context = canvas.getContext("2d")!;
  for (let x = 0; x < 400; x += 5) context.fillRect(x, x % 35, 3, 250);
  const photo = new Uint8Array(await (await canvas.convertToBlob({ type: "image/jpeg" })).arrayBuffer());
  const thumbnail = photo.slice(0, 600);
  thumbnail.set([0xff, 0xd9], 598);
  const camera = new Blob([
    photo.slice(0, 2),
    new Uint8Array([0xff, 0xe1, 2, 90]),
    thumbnail,
    photo.slice(2),
  ]);
  expect((await takeInPicture("whole.jpg", camera)).warnings).toEqual([]);
  const cut = await takeInPicture("cut.jpg", camera.slice(0, camera.size - 200));
  expect(cut.warnings[0]).toContain("is damaged");
});

test.each(["png", "jpeg"])(
  "a cover that was made for paper, a %s, opens as large as it prints",
  async (kind) => {
    const canvas = new OffscreenCanvas(600, 900);
    canvas.getContext("2d")!.fillRect(9, 9, 99, 99);
    const cover = await canvas.convertToBlob({ type: `image/${kind}` });
    const { doc } = await importAnyFile(`cover.${kind}`, await withResolution(cover, 300));
    expect(doc.artboards[0].print).toMatchObject({ kind: "page", dpi: 300, unit: "in", trimW: 2, trimH: 3 });
    expect((await importAnyFile(`post.${kind}`, cover)).doc.artboards[0].print).toBe(undefined);
  },
);

test("an SVG is cleaned on its way in, takes its size from its view box, and can be saved", async () => {
  const markup = `<!-- ${"By a drawing program. ".repeat(60)}--><svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 800 600" onload="x()"><script>1</script>
    <a href="https://example.org"><text title="JavaScript: x">JavaScript: naïve</text></a></svg>`;
  const { doc } = await importPicture("logo.svg", new Blob([markup]));
  expect([doc.width, doc.height, doc.artboards[0].transparent]).toEqual([800, 600, false]);
  const cleaned = await (await pictures.blob(Object.values(doc.assets)[0].src)).text();
  expect(cleaned).toContain("JavaScript: naïve");
  expect(cleaned).not.toMatch(/onload|script>|example|title=/);
  await writeVembleProject(doc, "Logo");
});

test("refuses other kinds by their ending", async () => {
  await expect(importAnyFile("README", new Blob(["x"]))).rejects.toThrow(
    "Vemble can't open .readme files yet.",
  );
});

const tiny: Readonly<Record<string, string>> = {
  gif: "R0lGODlhBAADAPEAAP8AAAAA/4AAgAAAACH5BAAAAAAALAAAAAAEAAMAAAIFhCEpwVEAOw==",
  bmp: "Qk1aAAAAAAAAADYAAAAoAAAABAAAAAMAAAABABgAAAAAACQAAAAAAAAAAAAAAAAAAAAAAAAA/wAA/wAA/wAA/wAAgACAgACAgACAgACAAAD/AAD/AAD/AAD/",
  avif: "AAAAHGZ0eXBhdmlmAAAAAGF2aWZtaWYxbWlhZgAAAOptZXRhAAAAAAAAACFoZGxyAAAAAAAAAABwaWN0AAAAAAAAAAAAAAAAAAAAAA5waXRtAAAAAAABAAAAImlsb2MAAAAAREAAAQABAAAAAAEOAAEAAAAAAAAAIgAAACNpaW5mAAAAAAABAAAAFWluZmUCAAAAAAEAAGF2MDEAAAAAamlwcnAAAABLaXBjbwAAABNjb2xybmNseAACAAIABoAAAAAMYXYxQ4EADAAAAAAUaXNwZQAAAAAAAAAIAAAABgAAABBwaXhpAAAAAAMICAgAAAAXaXBtYQAAAAAAAAABAAEEgYIDhAAAACptZGF0EgAKBRgIvWBCMhcYAAooooQAAQQ/XLeo7ZTm6OpuwaW4gA==",
  svg: btoa(
    `<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"><g><path d="M0 0h9v9z" fill="red"/><a href="#b"/></g></svg>`,
  ),
};

async function smallPicture(ending: string): Promise<Uint8Array<ArrayBuffer>> {
  if (tiny[ending]) return base64ToBytes(tiny[ending]);
  const canvas = new OffscreenCanvas(24, 16);
  canvas.getContext("2d")!.fillRect(3, 3, 9, 9);
  const file = await canvas.convertToBlob({ type: `image/${ending}` });
  return new Uint8Array(await file.arrayBuffer());
}

test("an animation whose first frame is broken doesn't open as an empty page", async () => {
  const whole = base64ToBytes(tiny.gif!);
  const [head, frame] = [whole.slice(0, 25), whole.slice(25, -1)];
  const broken = frame.slice().fill(255, -6, -1);
  const animation = (first: Uint8Array<ArrayBuffer>) => new Blob([head, first, frame, whole.slice(-1)]);
  expect((await importPicture("moth.gif", animation(frame))).warnings).toEqual([]);
  await expect(importPicture("moth.gif", animation(broken))).rejects.toThrow("moth.gif is damaged");
});

test.each(["png", "jpeg", "webp", "gif", "bmp", "avif", "svg"])(
  "200 damaged %s files open or are refused with a sentence",
  async (ending) => {
    let state = 11;
    const random = (below: number) => (state = (state * 48_271) % 2_147_483_647) % below;
    const whole = await smallPicture(ending);
    expect((await importAnyFile(`whole.${ending}`, whole)).doc.artboards).toHaveLength(1);
    const damaged = Array.from({ length: 200 }, (_, round) => {
      const bytes = whole.slice(0, round % 4 ? whole.length : random(whole.length));
      for (let change = 0; change <= round % 6; change++) bytes[random(bytes.length)] = random(256);
      return bytes;
    });
    for (const bytes of damaged)
      await importAnyFile(`x.${ending}`, bytes).catch((error: Error) =>
        expect(error.message).toMatch(
          /^x\.\w+ (couldn't be read as a picture|is damaged: nothing of it can be read)\.$|SVG (couldn't be read|drawing\.)/,
        ),
      );
  },
);
