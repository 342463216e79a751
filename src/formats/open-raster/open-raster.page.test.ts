/*
 * Checks that a design written as OpenRaster and imported again keeps its names, groups, blend
 * modes and look. A round trip goes from sampleDesign through flattenArtboardLayers and writeOra
 * to importAnyFile, then both designs are rendered the same way and compared by pixels. The last
 * test skips the writer and feeds hand-made archives to the importer, to pin its refusals and
 * warnings.
 */
import { expect, test } from "vitest";
import type { Design, Layer } from "../../design/records/index.ts";
import { renderArtboard } from "../../render/artboard/render-artboard.ts";
import { sampleDesign } from "../../render/artboard/sample-design.ts";
import { ImageCache } from "../../render/image-cache.ts";
import { importAnyFile } from "../design-files.ts";
import { flattenArtboardLayers } from "../flat-layers.ts";
import { readZip, writeZip } from "../shared/zip.ts";
import { writeOra } from "./write-ora.ts";

/**
 * Clipped layers reach past what they are clipped to, so a lost clip shows. Photo may appear only
 * where it meets Frame, at x 70 to 90 and y 50 to 80; Dusk only where it meets Puff, at x 10 to 22
 * and y 60 to 90.
 */
const layers: readonly Partial<Layer>[] = [
  { name: "Ground", x: 0, y: 0, w: 100, h: 100, background: "#4080c0" },
  { name: 'Tom & "Jerry"', kind: "group" },
  {
    name: "Shade",
    parent: 'Tom & "Jerry"',
    x: 20,
    y: -5,
    w: 40,
    h: 50,
    background: "#cc8800",
    blendMode: "multiply",
  },
  { name: "Frame", x: 50, y: 50, w: 40, h: 30, background: "#ffffff", opacity: 0.5 },
  { name: "Photo", x: 70, y: 40, w: 60, h: 60, background: "#cc3300", clip: true },
  { name: "Cloud", kind: "group" },
  { name: "Puff", parent: "Cloud", x: 2, y: 60, w: 20, h: 30, background: "#ffffff" },
  { name: "Dusk", x: 10, y: 50, w: 20, h: 50, background: "#aa3388", clip: true },
  { name: "Hid\u0001den", x: 70, y: 70, w: 20, h: 20, background: "#00ff00", hidden: true },
];
const sample = sampleDesign([...layers], { width: 400, height: 200, transparent: true });

async function writeSample(): Promise<Blob> {
  const page = await flattenArtboardLayers(sample, sample.artboards[0]!, new ImageCache(), { clips: false });
  return writeOra(page, 300);
}

const draw = async (design: Design) => {
  const canvas = await renderArtboard(design, design.artboards[0]!, new ImageCache());
  return canvas.getContext("2d")!.getImageData(0, 0, canvas.width, canvas.height).data;
};

test("a page goes to painting programs and back, and looks the same", async () => {
  // A zip entry starts with 30 fixed bytes, then its 8-letter name, then 16 letters of content,
  // which makes 54. This holds only while the entry comes first, is stored uncompressed and has no
  // extra field.
  const file = await writeSample();
  // The kind of the file stands in plain letters at its beginning.
  expect(await file.slice(30, 54).text()).toBe("mimetypeimage/openraster");
  const thumbnail = (await readZip(file)).get("Thumbnails/thumbnail.png")!;
  expect((await createImageBitmap(new Blob([thumbnail]))).width).toBe(256);

  const { doc, warnings } = await importAnyFile("Cover.ora", file);
  expect(warnings).toEqual(["Opened 7 layers from OpenRaster."]);
  const named = (name: string) => doc.layers.filter((layer) => layer.name === name);
  expect(named('Tom & "Jerry"')).toMatchObject([{ kind: "group" }]);
  // At full opacity and with no blend mode the group is written with isolation "auto", which has
  // to come back as no flag at all.
  expect(named('Tom & "Jerry"')[0]?.isolated).toBeUndefined();
  expect(named("Shade")).toMatchObject([{ blendMode: "multiply", parent: named('Tom & "Jerry"')[0]!.id }]);
  expect(named("Frame")).toMatchObject([{ kind: "group", opacity: 0.5, isolated: true }, { kind: "image" }]);
  // XML can't hold the control character in this name, so it returns without it.
  expect(named("Hidden")).toMatchObject([{ hidden: true }]);
  const [ours, theirs] = [await draw(sample), await draw(doc)];
  // Each value is one channel of one pixel, from 0 to 255. Differences up to 3 pass, which leaves
  // space for rounding in opacities and blending.
  expect(ours.filter((value, at) => Math.abs(value - theirs[at]!) > 3)).toHaveLength(0);
});

const ground = { name: "Ground", x: 0, y: 0, w: 100, h: 100, background: "#4080c0" };
const frame = { name: "Frame", x: 10, y: 10, w: 60, h: 60, background: "#ffffff" };
const photo = { name: "Photo", x: 30, y: 30, w: 60, h: 60, background: "#cc3300", clip: true };
const border = { enabled: true, color: "#000000", size: 4, position: "inside", opacity: 1 } as const;
/**
 * Faded yet not isolated: its children still blend with the ground. writeOra marks every group
 * below full opacity as isolated, so such a group would lose that blending if written as it
 * stands.
 */
const through = { name: "Group", kind: "group", isolated: false, opacity: 0.5 } as const;
const wash = { ...photo, name: "Wash", parent: "Group", clip: false, blendMode: "color" } as const;

test.each<[string, readonly Partial<Layer>[]]>([
  ["a photo in a frame with half its Fill", [{ ...frame, fillOpacity: 0.5 }, photo]],
  [
    "one that is multiplied",
    [
      { ...frame, fillOpacity: 0.5 },
      { ...photo, blendMode: "multiply" },
    ],
  ],
  ["one under its frame's border", [{ ...frame, effects: { stroke: border } }, photo]],
  ["a faded group that colours the ground", [through, wash]],
  ["one in another", [through, { ...through, name: "Inner", parent: "Group" }, { ...wash, parent: "Inner" }]],
  ["one that colours its own picture", [through, { ...photo, clip: false, w: 70, parent: "Group" }, wash]],
])("%s looks in painting programs as it does here", async (_name, layers) => {
  const design = sampleDesign([ground, ...layers], { width: 100, height: 100 });
  const page = await flattenArtboardLayers(design, design.artboards[0]!, new ImageCache(), { clips: false });
  const { doc } = await importAnyFile("Cover.ora", await writeOra(page));
  const [ours, theirs] = [await draw(design), await draw(doc)];
  expect(ours.filter((value, at) => Math.abs(value - theirs[at]!) > 3)).toHaveLength(0);
});

test("broken lists are refused, broken layers left out by name", async () => {
  const open = async (stack: string | null) => {
    const entries = stack === null ? [] : [{ path: "stack.xml", content: stack }];
    // The kind given here is "x", yet the messages below speak of OpenRaster, so the import must
    // not depend on it.
    return importAnyFile("odd.ora", await writeZip([{ path: "mimetype", content: "x" }, ...entries], "x"));
  };
  await expect(importAnyFile("odd.ora", new Uint8Array(50))).rejects.toThrow("odd.ora couldn't be opened");
  await expect(open(null)).rejects.toThrow("This OpenRaster file has no layer list (stack.xml).");
  await expect(open("<stack/>")).rejects.toThrow("This OpenRaster file's layer list is damaged.");
  // The layer's picture isn't in the archive, while the inner stack has only odd attributes: it
  // has to survive, with its opacity of 9 brought down to 1.
  const { doc, warnings } = await open(
    '<image w="20" h="10"><stack><layer name="Gone" src="data/no.png"/><text/><stack name="Kept" composite-op="odd" opacity="9"/></stack></image>',
  );
  expect(doc.layers).toMatchObject([{ name: "Kept", kind: "group", opacity: 1 }]);
  expect(warnings[0]).toBe("Layers that couldn't be read were left out: Gone.");
});
