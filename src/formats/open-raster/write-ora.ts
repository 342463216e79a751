/*
 * Turns a flattened page into an OpenRaster archive. A walk through the layer tree builds the XML
 * list and, on its way, starts encoding a picture for each layer that has pixels. Only when the
 * walk is over is the set of pictures complete, so the archive is put together after it, along
 * with a merged image and a thumbnail.
 */
import { clamp } from "../../base/maths.ts";
import { createAllowance } from "../../base/queue.ts";
import { xmlText } from "../../base/xml-text.ts";
import type { BlendMode } from "../../design/records/index.ts";
import { encodePicture } from "../../store/encode-picture.ts";
import { type FlatLayer, type FlatPage, trimLayerCanvas } from "../flat-layers.ts";
import { writeZip, type ZipEntry } from "../shared/zip.ts";

/** What blend modes are called in the list of layers */
export const operationOf = (blend: BlendMode = "normal"): string =>
  `svg:${blend === "normal" ? "src-over" : blend}`;

/** Pixels that may wait for their encoding */
const waitingPixels = 60_000_000;

const longestThumbnail = 256;

/** The open format of painting programs: a list of layers, with a picture for each */
export async function writeOra(page: FlatPage, dpi = 72): Promise<Blob> {
  const pictures: { readonly path: string; readonly file: Promise<Blob> }[] = [];
  const allowance = createAllowance(waitingPixels);

  async function describe(layer: FlatLayer): Promise<string> {
    const { name, opacity, fillOpacity = 1, hidden, blend } = layer;
    // The list gets one opacity, so both are multiplied: 0.5 and 0.5 give "0.250". Rounding comes
    // before the isolation check, so 0.9996 counts as full.
    const solid = clamp(opacity * fillOpacity, 0, 1).toFixed(3);
    const about = `name="${xmlText(name || "Layer")}" opacity="${solid}" visibility="${hidden ? "hidden" : "visible"}" composite-op="${operationOf(blend)}"`;
    if ("children" in layer) {
      // Painting programs let other groups pass through, whatever their opacity and blend mode.
      const isolation = layer.isolated || blend || solid !== "1.000" ? "isolate" : "auto";
      return `<stack ${about} isolation="${isolation}">${await describeAll(layer.children)}</stack>`;
    }
    const drawn = await layer.draw();
    const { canvas, left, top } = drawn ? trimLayerCanvas(drawn.picture) : { canvas: null, left: 0, top: 0 };
    // A layer without pixels gets neither an entry nor a number; an empty group is still listed.
    if (!canvas) return "";
    const path = `data/layer${pictures.length + 1}.png`;
    const pixels = canvas.width * canvas.height;
    await allowance.room(pixels);
    pictures.push({ path, file: allowance.hold(pixels, encodePicture(canvas)) });
    return `<layer ${about} src="${path}" x="${left + drawn!.left}" y="${top + drawn!.top}"/>`;
  }

  /** The highest stands first in the file. */
  async function describeAll(layers: readonly FlatLayer[]): Promise<string> {
    const texts: string[] = [];
    // One after another, not in parallel: describe takes its file number from the pictures so far
    // and may wait before adding its own, so two at once could share a path.
    for (const layer of layers.toReversed()) texts.push(await describe(layer));
    return texts.join("");
  }

  const { width, height } = page;
  const stack = `<?xml version="1.0" encoding="UTF-8"?>
<image version="0.0.3" w="${width}" h="${height}" xres="${dpi}" yres="${dpi}"><stack>${await describeAll(page.layers)}</stack></image>`;
  const whole = await page.drawWhole();
  // Small pages aren't enlarged. 400 by 200 gives 0.64 and so 256 by 128; for 2000 by 2 the height
  // would round to 0 and is kept at 1.
  const scale = Math.min(1, longestThumbnail / Math.max(width, height));
  const size = {
    width: Math.max(1, Math.round(width * scale)),
    height: Math.max(1, Math.round(height * scale)),
  };
  // The mimetype has to stay first and uncompressed, so that the kind can be read from the file's
  // first bytes.
  const entries: ZipEntry[] = [
    { path: "mimetype", content: "image/openraster", stored: true },
    ...(await Promise.all(pictures.map(async ({ path, file }) => ({ path, content: await file })))),
    { path: "stack.xml", content: stack },
    { path: "mergedimage.png", content: await encodePicture(whole) },
    { path: "Thumbnails/thumbnail.png", content: await encodePicture(whole, { size }) },
  ];
  return writeZip(entries, "image/openraster");
}
