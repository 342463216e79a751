/*
 * Builds small PDFs in memory, reads them with `readPdf`, and checks the result in two ways:
 * against the layers that are expected, and pixel by pixel against what pdfjs-dist itself draws of
 * the same file. `pdfOf` writes the file, `drawn` has its first page drawn, and `difference` says
 * how far that is from our own rendering. Pages measure 200 × 200 points and an artboard has one
 * pixel to the point, so both canvases can be compared without scaling. The tests below the table
 * cover what its rows can't show, such as limits, warnings, hidden layers, copied photos and files
 * that fail.
 */
import { OPS } from "pdfjs-dist";
import { expect, test } from "vitest";
import type { Layer } from "../../design/records/index.ts";
import { renderArtboard } from "../../render/artboard/render-artboard.ts";
import { createCanvas } from "../../render/canvas.ts";
import { ImageCache } from "../../render/image-cache.ts";
import { encodePicture } from "../../store/encode-picture.ts";
import { pictures } from "../../store/pictures.ts";
import { createPdfFile, finishPdf } from "../pdf/pdf-file.ts";
import { drawPart, openPdf, readOperators } from "./pdf-document.ts";
import { readPdf } from "./read-pdf.ts";

/**
 * What a case tells of its page. `pdfOf` adds the rest, such as the page box and a Helvetica that
 * text can use as /F.
 */
interface Page {
  /**
   * Operators as PDF writes them, with y growing upwards from the lower left corner
   */
  readonly content: string;
  /** Objects that the resources name by their place: $0, $1, … */
  readonly objects?: readonly (string | { readonly entries: string; readonly data: BlobPart })[];
  /**
   * Whole entries for the page's resource dictionary, since they are put right behind its /Font
   * entry
   */
  readonly resources?: string;
}

/** A file with a page of 200 × 200 points, or several of them */
function pdfOf({ content, objects = [], resources = "" }: Page, catalog = "", count = 1): Blob {
  const file = createPdfFile();
  const ids: number[] = [];
  // Takes a single digit, so ten objects can be named at most: with ids [4, 5], "$1" becomes "5 0
  // R". The ids are looked up at the moment of the call, so an object can only name those that are
  // listed before it.
  const linked = (text: string) => text.replace(/\$(\d)/g, (_all, place) => `${ids[Number(place)]} 0 R`);
  for (const object of objects)
    ids.push(
      typeof object === "string"
        ? file.add(linked(object))
        : file.stream(linked(object.entries), new Blob([object.data])),
    );
  // The page has to name its parent, and the parent lists its pages, so the number of the tree is
  // taken before there is anything to write under it.
  const tree = file.reserve();
  const stream = file.stream("", new Blob([content]));
  const page = file.add(
    `<< /Type /Page /Parent ${tree} 0 R /MediaBox [0 0 200 200] /Contents ${stream} 0 R ` +
      `/Resources << /Font << /F << /Type /Font /Subtype /Type1 /BaseFont /Helvetica >> >> ${linked(resources)} >> >>`,
  );
  // One page object stands in the tree `count` times, which is enough for a file of several pages
  // that look the same.
  return finishPdf(file, {
    title: "Test",
    pages: Array.from({ length: count }, () => page),
    tree,
    catalog: linked(catalog),
  });
}

async function drawn(file: Blob): Promise<HTMLCanvasElement> {
  const { document, close } = await openPdf(await file.arrayBuffer());
  const canvas = createCanvas(200, 200);
  // The identity matrix gives one pixel to the point, and the filter lets every operator through.
  // This has to be awaited before `close`, which ends the worker that the page comes from.
  await drawPart(await document.getPage(1), canvas, [1, 0, 0, 1, 0, 0], () => true);
  close();
  return canvas;
}

/** The share of pixels that differ clearly, on white */
function difference(...pictures: readonly [HTMLCanvasElement, HTMLCanvasElement]): number {
  // Both go onto white first. The reader's canvas is see-through where the page is empty while the
  // artboard has a white background, and that alone would count as a difference.
  const [a, b] = pictures.map((picture) => {
    const context = createCanvas(200, 200).getContext("2d")!;
    context.fillStyle = "#ffffff";
    context.fillRect(0, 0, 200, 200);
    context.drawImage(picture, 0, 0);
    return context.getImageData(0, 0, 200, 200).data;
  });
  // Counts channel values, 200 × 200 × 4 = 160,000 of them. Alpha is 255 on both sides, so a pixel
  // that is black in one and white in the other adds three. The tests allow less than 0.01, which
  // is 1,600 values or some 533 such pixels. A channel that is off by 60 or less, as on edges that
  // are smoothed a little differently, doesn't count.
  return a.filter((value, at) => Math.abs(value - b[at]) > 60).length / a.length;
}

/**
 * `kind` brings the coordinates along with the number, as in "2 /Coords [40 0 160 60]": 2 runs
 * along a line, 3 between two circles. The colour goes evenly from red to blue and continues
 * beyond both ends.
 */
const shading = (kind: string) =>
  `<< /ShadingType ${kind} /ColorSpace /DeviceRGB /Extend [true true] ` +
  "/Function << /FunctionType 2 /Domain [0 1] /C0 [1 0 0] /C1 [0 0 1] /N 1 >> >>";

/**
 * The key is the title of the test. Layers form one flat list, lowest first, with a group right
 * before its content and a `maskOnly` layer before those it cuts. A box that is cut by a box needs
 * neither: 0 to 50 cut to 20 to 80 is simply a smaller vector from 20 to 50. Opacity ends up in
 * the colour, so /ca 0.4 gives "66", as 0.4 × 255 = 102. In the text case, -300 moves the next
 * letters on by 0.3 × 24 = 7.2 points, which has to be read as a space.
 */
const cases: Record<string, { page: Page; layers: readonly Partial<Layer>[] }> = {
  "fills and strokes of their own strength, with a hole": {
    page: {
      content: "/G gs 1 0 0 rg 0 0 1 RG 8 w 20 20 160 160 re 60 60 80 80 re B*",
      resources: "/ExtGState << /G << /ca 0.4 /CA 0.8 >> >>",
    },
    layers: [{ kind: "vector", fill: "#ff000066", stroke: "#0000ffcc", strokeWidth: 8 }],
  },
  "a stroke that is cut by a triangle, and a box cut to a smaller one": {
    page: {
      content:
        "q 20 20 60 60 re W n 0 1 0 rg 0 0 50 50 re f Q " +
        "q 100 20 m 190 100 l 100 190 l h W n 20 w 100 100 m 200 100 l S Q",
    },
    layers: [
      { kind: "vector", fill: "#00ff00" },
      { kind: "group" },
      { kind: "vector", maskOnly: true },
      { kind: "vector", clip: true, stroke: "#000000" },
    ],
  },
  "a part that is cut by a triangle and blends with the page": {
    page: {
      content:
        "1 0.8 0 rg 0 0 200 200 re f q 20 20 m 190 100 l 20 180 l h W n /G gs 0 0.6 0.8 rg 40 0 200 200 re f Q",
      resources: "/ExtGState << /G << /BM /Multiply >> >>",
    },
    layers: [
      { kind: "vector" },
      { kind: "group", blendMode: "multiply" },
      { kind: "vector", maskOnly: true },
      { kind: "vector", clip: true },
    ],
  },
  "a run of colours poured into a round edge": {
    page: {
      content: "40 100 m 40 200 160 200 160 100 c 160 0 40 0 40 100 c W n /S sh",
      objects: [shading("2 /Coords [40 0 160 60]")],
      resources: "/Shading << /S $0 >>",
    },
    layers: [{ kind: "vector" }],
  },
  "an oval run of colours from a point aside, and a corner that is cut off": {
    page: {
      content: "/Pattern cs /P scn 20 90 160 100 re f 10 w 1.5 M 20 20 m 100 60 l 20 70 l S",
      objects: [
        shading("3 /Coords [0.5 0.3 0 0 0 1]"),
        "<< /PatternType 2 /Shading $0 /Matrix [80 20 -10 40 100 140] >>",
      ],
      resources: "/Pattern << /P $1 >>",
    },
    layers: [{ kind: "vector" }, { kind: "vector", miterLimit: 1.5 }],
  },
  "words on one line, one layer of text": {
    page: {
      content:
        "BT /F 24 Tf 20 100 Td (Salt) Tj (moth) Tj 0 -40 Td [(and) -300 (tide)] TJ 3 Tr (unseen) Tj ET",
    },
    layers: [
      { kind: "text", text: "Saltmoth", fontFamily: "Arial" },
      { kind: "text", text: "and tide" },
    ],
  },
  "words in outline only, as shapes under their name": {
    page: { content: "BT /F 60 Tf 1 Tr 10 80 Td (Tide) Tj ET" },
    layers: [{ kind: "vector", name: "Tide", fill: "none" }],
  },
  "a group that fades as one": {
    page: {
      content: "/G gs /X Do",
      objects: [
        {
          entries: "/Type /XObject /Subtype /Form /BBox [0 0 200 200] /Group << /S /Transparency >>",
          data: "1 0 0 rg 20 20 100 100 re f 0 0 1 rg 80 80 100 100 re f",
        },
      ],
      resources: "/XObject << /X $0 >> /ExtGState << /G << /ca 0.5 >> >>",
    },
    layers: [{ kind: "group", opacity: 0.5 }, { kind: "vector" }, { kind: "vector" }],
  },
  "a group whose blending ends at its edge": {
    page: {
      content: "1 0.8 0 rg 0 0 200 200 re f /X Do",
      objects: [
        {
          entries:
            "/Type /XObject /Subtype /Form /BBox [0 0 200 200] /Group << /S /Transparency /I true >> " +
            "/Resources << /ExtGState << /G << /BM /Multiply >> >> >>",
          data: "1 0 0 rg 20 20 100 100 re f /G gs 0 0.6 0.8 rg 80 80 100 100 re f",
        },
      ],
      resources: "/XObject << /X $0 >>",
    },
    layers: [
      { kind: "vector" },
      { kind: "group", isolated: true },
      { kind: "vector" },
      { kind: "vector", blendMode: "multiply" },
    ],
  },
  "a tiled pattern, a mask of greys and a stencil, as pictures between shapes": {
    page: {
      content:
        "/Pattern cs /P scn 10 110 80 80 re f 0 g 110 110 80 80 re f /G gs 0 0.5 0 rg 10 10 80 80 re f " +
        "/N gs q 80 0 0 80 110 10 cm BI /IM true /W 2 /H 2 /BPC 1 ID @? EI Q",
      objects: [
        {
          entries:
            "/PatternType 1 /PaintType 1 /TilingType 1 /BBox [0 0 20 20] /XStep 20 /YStep 20 /Resources << >>",
          data: "1 0 0 rg 0 0 10 20 re f",
        },
        {
          entries:
            "/Type /XObject /Subtype /Form /BBox [0 0 200 200] /Group << /S /Transparency /CS /DeviceGray >>",
          data: "1 g 10 10 40 80 re f",
        },
      ],
      resources:
        "/Pattern << /P $0 >> /ExtGState << /G << /SMask << /S /Luminosity /G $1 >> >> /N << /SMask /None >> >>",
    },
    layers: [{ kind: "image" }, { kind: "vector" }, { kind: "image" }, { kind: "image" }],
  },
  "a picture that is stretched": {
    page: {
      content: "q 160 0 0 60 20 20 cm /P Do Q",
      objects: [
        {
          entries:
            "/Type /XObject /Subtype /Image /Width 4 /Height 4 /BitsPerComponent 8 /ColorSpace /DeviceGray",
          data: "0   0~~0 ~~ 0  0",
        },
      ],
      resources: "/XObject << /P $0 >>",
    },
    layers: [{ kind: "image", paint: true }],
  },
};

// Both checks are needed: a page that came as one big picture would look right without being
// editable, and the right kinds of layers could still lie in the wrong place.
test.each(Object.entries(cases))("%s", async (_name, { page, layers }) => {
  const file = pdfOf(page);
  const { doc } = await readPdf("a.pdf", file);
  const [board] = doc.artboards;
  expect(board.layers).toMatchObject(layers);
  expect(board.layers).toHaveLength(layers.length);
  const ours = await renderArtboard(doc, board, new ImageCache(), {});
  expect(difference(ours, await drawn(file))).toBeLessThan(0.01);
});

// `readOperators` reaches into a private field of pdfjs-dist, which an update may move without
// notice. This fails then, before any design comes out wrong.
test("the reader gives its operators as in the version that they were found in", async () => {
  const { document, close } = await openPdf(await pdfOf({ content: "10 10 50 50 re f" }).arrayBuffer());
  const { fnArray } = await readOperators(await document.getPage(1));
  close();
  expect(fnArray).toContain(OPS.constructPath);
});

// Compressing a photo again would still pass a comparison of pixels, so the stored bytes
// themselves are compared with those that went into the file.
test("a photo comes in with the very bytes that the file holds", async () => {
  const photo = createCanvas(60, 40);
  const context = photo.getContext("2d")!;
  context.fillStyle = "#3a7";
  context.fillRect(0, 0, 30, 40);
  const jpeg = await encodePicture(photo, { type: "image/jpeg", quality: 0.8 });
  const entries =
    "/Type /XObject /Subtype /Image /Width 60 /Height 40 /BitsPerComponent 8 /ColorSpace /DeviceRGB /Filter /DCTDecode";
  const file = pdfOf({
    content: "0.8 0.6 -0.6 0.8 80 40 cm 60 0 0 40 0 0 cm /P Do",
    objects: [{ entries, data: jpeg }],
    resources: "/XObject << /P $0 >>",
  });
  const { doc } = await readPdf("a.pdf", file);
  const [layer] = doc.artboards[0].layers;
  // The matrix turns by atan2(0.6, 0.8) = 36.87 degrees anticlockwise. The sign changes because y
  // grows downwards in a design.
  expect(layer).toMatchObject({ kind: "image", rotation: expect.closeTo(-36.87, 1) });
  const taken = await pictures.blob(doc.assets[layer.assetID!].src);
  expect(await taken.arrayBuffer()).toEqual(await jpeg.arrayBuffer());
  const ours = await renderArtboard(doc, doc.artboards[0], new ImageCache(), {});
  expect(difference(ours, await drawn(file))).toBeLessThan(0.01);
});

test("each page becomes an artboard, or the first alone", async () => {
  const file = pdfOf({ content: "10 10 50 50 re f" }, "", 3);
  const all = await readPdf("Tides.pdf", file);
  expect(all.doc.artboards.map(({ name }) => name)).toEqual(["Tides 1", "Tides 2", "Tides 3"]);
  const first = await readPdf("Tides.pdf", file, 1);
  expect(first.doc.artboards).toMatchObject([{ width: 200, print: { dpi: 72 } }]);
  // The limit is known before a page is read, so its warning is the first to enter the set and
  // stays in front.
  expect(first.warnings[0]).toBe("Only the first page was imported.");
});

/** Neighbours in other colours can't become one layer. */
const dots = (count: number) =>
  Array.from({ length: count }, (_, at) => `${(at % 2) / 50} g ${at % 200} ${(at / 200) | 0} 1 1 re f`).join(
    "\n",
  );

// Greys that alternate between 0 and 0.02 keep the squares from being joined, so 12,000 of them
// are too many for one page. The whole page has to become a single image then, and still look the
// same.
test("what no design could hold when it is saved comes as a picture, and pages only as far as they fit", async () => {
  const file = pdfOf({ content: dots(12_000) });
  const { doc, warnings } = await readPdf("Plot.pdf", file);
  expect(doc.artboards[0].layers).toMatchObject([{ kind: "image" }]);
  expect(warnings).toEqual([
    expect.stringContaining("came as a picture"),
    expect.stringMatching(/^Imported 1/),
  ]);
  const ours = await renderArtboard(doc, doc.artboards[0], new ImageCache(), {});
  expect(difference(ours, await drawn(file))).toBeLessThan(0.01);

  // With one layer to a square, eleven pages come to 97,900 layers and the twelfth would make it
  // 106,800. The limit for a whole design is expected between the two.
  const many = await readPdf("Plots.pdf", pdfOf({ content: dots(8900) }, "", 12));
  expect(many.doc.artboards.length).toBe(11);
  expect(many.warnings).toContain("Only the first 11 pages were imported.");
});

test("layers that the file hides stay hidden, under their names", async () => {
  const page = {
    content: "/OC /L BDC 0 0 90 90 re f EMC 100 100 50 50 re f",
    objects: ["<< /Type /OCG /Name (Notes) >>"],
    resources: "/Properties << /L $0 >>",
  };
  // Hidden by the default settings of the file, not by the page. `$0` works here too, since
  // `pdfOf` links the catalog with the same ids.
  const catalog = "/OCProperties << /OCGs [$0] /D << /OFF [$0] >> >> ";
  const { doc } = await readPdf("a.pdf", pdfOf(page, catalog));
  // The empty object stands for the square inside the hidden group, of which nothing more is asked
  // than that it is there.
  expect(doc.artboards[0].layers).toMatchObject([{ name: "Notes", hidden: true }, {}, { kind: "vector" }]);
});

// The first two lack "%PDF" and are turned down before the reader starts. The third has it, so the
// failure comes from the reader. `toThrow` looks for a part of the message, so the beginning of
// the longer .ai sentence will do.
test.each([
  ["a.pdf", "no file of that kind", "This file isn't a readable PDF."],
  ["a.ai", "%!PS-Adobe", "This .ai file was saved without PDF compatibility."],
  ["a.pdf", "%PDF-1.7 and nothing more", "This file couldn't be read as a PDF."],
])("%s that holds “%s” says what is wrong", async (name, content, sentence) => {
  await expect(readPdf(name, new Blob([content]))).rejects.toThrow(sentence);
});
