import { expect, test } from "vitest";
import { designFromArtboards } from "../../design/document.ts";
import { createLayer } from "../../design/layer-factory.ts";
import type { Design, Layer } from "../../design/records/index.ts";
import { ImageCache } from "../../render/image-cache.ts";
import { type PrintPdfSpec, printPdf } from "./print-pdf.ts";

const print = { kind: "page", unit: "in", dpi: 300, trimW: 1, trimH: 1, bleed: 0.1 } as const;
const gold = { id: "1", name: "Foil gold", color: "#B8860B", spot: { cmyk: [0.2, 0.4, 0.9, 0.1] } } as const;
const spec: PrintPdfSpec = { profile: "coated", standard: "x1a", marks: true, bleed: true, boards: "all" };
const box = { x: 10, y: 10, w: 80, h: 30 };

const page = (...layers: Partial<Layer>[]): Design => ({
  ...designFromArtboards([
    {
      name: "Card",
      width: 360,
      height: 360,
      background: "#ffffff",
      print,
      layers: layers.map((layer, z) =>
        createLayer(layer.kind ?? "text", { ...box, fontSize: 40, z, ...layer }),
      ),
    },
  ]),
  colorSwatches: [gold],
});

/** The file with its compressed operators in plain words */
async function textOf(blob: Blob): Promise<string> {
  const bytes = new Uint8Array(await blob.arrayBuffer());
  const text = new TextDecoder("latin1").decode(bytes);
  let plain = text;
  for (const { index, 0: head, 1: size } of text.matchAll(
    /\/Filter \/FlateDecode \/Length (\d+) >>\nstream\n/g,
  )) {
    const data = new Blob([bytes.subarray(index + head.length, index + head.length + Number(size))]);
    plain += await new Response(data.stream().pipeThrough(new DecompressionStream("deflate"))).text();
  }
  return plain;
}

test("an opaque page stays vector: a spot ink has its plate, black text needs black alone", async () => {
  const design = page({ text: "Title", color: "#b8860b" }, { text: "Words", color: "#111111", y: 50 });
  const { blob, warnings } = await printPdf(design, new ImageCache(), "Card", spec);
  const text = await textOf(blob);
  expect(warnings).toEqual(["Separated for coated paper (FOGRA39)."]);
  expect(text).toMatch(/^%PDF-1\.3/);
  expect(text).toContain("/Separation /Foil#20gold /DeviceCMYK");
  expect(text).toMatch(/\/R\d+ cs 1 scn\n/);
  expect(text).toMatch(/\n0 0 0 (0\.9\d*|1) k\n/);
  expect(text).toContain("/BleedBox [18 18 104.4 104.4] /TrimBox [25.2 25.2 97.2 97.2]");
  expect(text).toContain("/GTS_PDFXConformance (PDF/X-1a:2001)");
  expect(text).not.toMatch(/ExtGState|DeviceRGB|\/Image/);
});

test("a font that is missing is told: nobody looks at the letters before they are printed", async () => {
  const design = page({ name: "Title", text: "Title", fontFamily: "Halden Grotesk" });
  const { warnings } = await printPdf(design, new ImageCache(), "Card", spec);
  expect(warnings[0]).toBe("Check “Title”: not everything could be drawn.");
});

test("what is see-through becomes one picture with all below it, and says which ink is lost", async () => {
  const design = page(
    { kind: "shape", background: "#b8860b" },
    { kind: "shape", background: "#3355aa", opacity: 0.5 },
    { text: "Above", color: "#000000" },
  );
  const { blob, warnings } = await printPdf(design, new ImageCache(), "Card", spec);
  const text = await textOf(blob);
  expect(warnings[0]).toMatch(/^“Card” has see-through effects, so it was flattened to a 300 ppi/);
  expect(warnings[1]).toContain("Foil gold");
  expect(text.match(/\/Subtype \/Image/g)).toHaveLength(1);
  expect(text).toMatch(/\/Width 360 .*\/DeviceCMYK/);
  expect(text).toMatch(/ k\n/);
  expect(text).not.toMatch(/ExtGState|SMask|DeviceRGB/);

  const open = await printPdf(design, new ImageCache(), "Card", { ...spec, standard: "cmyk" });
  const kept = await textOf(open.blob);
  expect(kept).toMatch(/^%PDF-1\.7/);
  expect(kept).toContain("/ca 0.5");
  expect(kept).not.toContain("/Subtype /Image");
});

/** The inks in the middle of the upper edge of each picture, in percent */
async function pictureInks(blob: Blob): Promise<number[][]> {
  const text = new TextDecoder("latin1").decode(await blob.arrayBuffer());
  const pictures = text.matchAll(/\/Width (\d+) .*\/DeviceCMYK .*\/Length (\d+) >>\nstream\n/g);
  return Promise.all(
    Array.from(pictures, async ({ index, 0: head, 1: width, 2: size }) => {
      const data = blob.slice(index + head.length, index + head.length + Number(size));
      const plain = data.stream().pipeThrough(new DecompressionStream("deflate"));
      const middle = 1 + 4 * Math.floor(Number(width) / 2);
      const inks = new Uint8Array(await new Response(plain).arrayBuffer()).subarray(middle, middle + 4);
      return Array.from(inks, (ink) => Math.round(ink / 2.55));
    }),
  );
}

test("a spot ink under an effect or in a gradient gets no plate, and a warning names it", async () => {
  const effects = {
    dropShadow: { enabled: true, color: "#000000", opacity: 1, angle: 90, distance: 4, blur: 4, spread: 0 },
  };
  const design = page({ text: "Title", color: "#b8860b", effects });
  const { warnings } = await printPdf(design, new ImageCache(), "Card", { ...spec, standard: "cmyk" });
  expect(warnings[0]).toContain("Foil gold");
  const stops = ["#b8860b", "#ffffff"].map((color, offset) => ({ offset, color }));
  const ramp = page({ kind: "shape", fillGradient: { type: "linear", angle: 90, stops } });
  const { warnings: others } = await printPdf(ramp, new ImageCache(), "Card", spec);
  expect(others[0]).toBe("Gradients with the ink “Foil gold” print as a mix of the four others.");
});

test("blends that inks would show otherwise print as on the board; all around them stays vector", async () => {
  const square = { kind: "shape", background: "#e0218a", x: 10, w: 20, h: 20 } as const;
  const design = page(
    { kind: "shape", background: "#f7efdc", x: 0, y: 0, w: 100, h: 100 },
    { text: "Words", color: "#b8860b" },
    { ...square, y: 20, blendMode: "difference" },
    { ...square, y: 60, blendMode: "multiply" },
  );
  const { blob, warnings } = await printPdf(design, new ImageCache(), "Card", { ...spec, standard: "cmyk" });
  const text = await textOf(blob);
  expect(text.match(/\/BM \/\w+/g)).toEqual(["/BM /Multiply"]);
  expect(text).toMatch(/\/R\d+ cs 1 scn\n/);
  expect(warnings[0]).toContain("Foil gold");
  // Green, where the difference of the plates would be all black
  const [[cyan, magenta, yellow, black], ...others] = await pictureInks(blob);
  expect(others).toEqual([]);
  expect(text).toMatch(/\/Width 7\d /);
  expect(Math.min(cyan, yellow)).toBeGreaterThan(70);
  expect(Math.max(magenta, black)).toBeLessThan(15);
});
