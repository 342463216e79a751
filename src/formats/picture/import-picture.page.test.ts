import { describe, expect, test } from "vitest";
import { pictures } from "../../store/pictures.ts";
import { importAnyFile } from "../design-files.ts";
import { readVembleProject, writeVembleProject } from "../vemble/index.ts";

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
  "truncated.jpg": "2725 × 2225",
  "truncated.png": "294 × 240",
  "turned-1.jpg": "600 × 450",
  "turned-3.jpg": "600 × 450",
  "turned-5.jpg": "600 × 450",
  "turned-6.jpg": "600 × 450",
  "turned-8.jpg": "600 × 450",
  "very-high.webp": "13 × 169",
  "with-iptc-xmp.jpg": "480 × 369",
};

describe.skipIf(!Object.keys(samples).length)("odd pictures", () => {
  test.each(Object.entries(samples))("%s", async (path, address) => {
    const name = path.split("/").at(-1)!;
    const file = await (await fetch(await address())).blob();
    const outcome = await importAnyFile(name, file).then(
      ({ doc }) => `${doc.width} × ${doc.height}`,
      (error: Error) => error.message,
    );
    expect(outcome).toBe(expected[name]);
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

test("an SVG is cleaned on its way in, takes its size from its view box, and can be saved", async () => {
  const markup = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 800 600" onload="x()"><script>1</script>
    <a href="https://example.org"><text title="JavaScript: x">JavaScript: naïve</text></a></svg>`;
  const { doc } = await importAnyFile("logo.svg", new Blob([markup]));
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
