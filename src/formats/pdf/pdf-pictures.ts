import { createWorkerPool } from "../../base/worker-pool.ts";
import { pictureSize } from "../../render/canvas.ts";
import type { DecodedPicture } from "../../store/pictures.ts";
import { joinBands } from "../large-picture/png-file.ts";
import { type PrintCondition, printTables } from "../print-colour/index.ts";
import type { FlateBand, FlateTask } from "./flate-picture.worker.ts";
import type { PdfFile } from "./pdf-file.ts";

export interface PdfPicture {
  /** Pixels */
  readonly width: number;
  readonly height: number;
  readonly data: Blob;
  /** "flate": rows of bytes, each after one that names its PNG filter, compressed as zlib does */
  readonly encoding: "jpeg" | "flate";
  /** Four inks in place of red, green and blue */
  readonly inks?: boolean;
  /** One byte a pixel, encoded like "flate" */
  readonly alpha?: Blob;
}

/** One core stays free for the page. */
const workers = Math.max(1, (globalThis.navigator?.hardwareConcurrency ?? 2) - 1);

const compressors = createWorkerPool<FlateTask, FlateBand>(
  () => new Worker(new URL("./flate-picture.worker.ts", import.meta.url), { type: "module" }),
  { size: workers, restAfter: 15_000 },
);

/** Pixels for which another worker is worth its while */
const smallestBand = 300_000;

/** A picture without loss, in the inks of a print condition when there is one. */
export async function flatePicture(
  source: DecodedPicture,
  condition?: PrintCondition,
  onWhite = false,
): Promise<PdfPicture> {
  const inks = condition && (await printTables(condition)).cmyk;
  const { w: width, h: height } = pictureSize(source);
  const isCanvas = !(source instanceof ImageBitmap || source instanceof HTMLImageElement);
  const rows = Math.max(Math.ceil(smallestBand / width), Math.ceil(height / workers));
  const bands: Promise<FlateBand>[] = [];
  for (let top = 0; top < height; top += rows) {
    const high = Math.min(rows, height - top);
    // Bitmaps of a canvas share its pixels. Those of another bitmap copy them on their way to a worker.
    const picture = await (isCanvas
      ? createImageBitmap(source)
      : createImageBitmap(source, 0, top, width, high));
    const band = { picture, top: isCanvas ? top : 0, height: high, onWhite, ...(inks && { inks }) };
    bands.push(compressors.run(band, [picture]));
  }
  const packed = await Promise.all(bands);
  const alpha = packed.flatMap((band) => band.alpha ?? []);
  return {
    ...{ width, height, encoding: "flate", inks: !!inks },
    data: joinBands(packed.map(({ colours }) => colours)),
    ...(!onWhite && packed.some(({ isSolid }) => !isSolid) && { alpha: joinBands(alpha) }),
  };
}

export function addPicture(file: PdfFile, picture: PdfPicture, id?: number): number {
  const { width, height, data, encoding, inks, alpha } = picture;
  const common = `/Type /XObject /Subtype /Image /Width ${width} /Height ${height} /BitsPerComponent 8`;
  const rows = (colours: number) =>
    `/Filter /FlateDecode /DecodeParms << /Predictor 15 /Colors ${colours} /Columns ${width} >>`;
  const mask = alpha
    ? `/SMask ${file.stream(`${common} /ColorSpace /DeviceGray ${rows(1)}`, alpha)} 0 R `
    : "";
  const filter = encoding === "jpeg" ? "/Filter /DCTDecode" : rows(inks ? 4 : 3);
  const space = inks ? "/DeviceCMYK" : "/DeviceRGB";
  return file.stream(`${common} /ColorSpace ${space} ${mask}${filter}`, data, id);
}
