import { createWorkerPool } from "../../base/worker-pool.ts";
import { type PrintCondition, printTables } from "../print-colour/index.ts";
import type { FlatePicture, FlateRequest } from "./flate-picture.worker.ts";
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

const compressors = createWorkerPool<FlateRequest, FlatePicture>(
  () => new Worker(new URL("./flate-picture.worker.ts", import.meta.url), { type: "module" }),
  { size: 2, restAfter: 15_000 },
);

/** A picture without loss, in the inks of a print condition when there is one. */
export async function flatePicture(
  source: CanvasImageSource & ImageBitmapSource,
  condition?: PrintCondition,
  onWhite = false,
): Promise<PdfPicture> {
  const inks = condition && (await printTables(condition)).cmyk;
  const bitmap = await createImageBitmap(source);
  const { width, height } = bitmap;
  const { colours, alpha } = await compressors.run({ bitmap, onWhite, ...(inks && { inks }) }, [bitmap]);
  return { width, height, data: colours, encoding: "flate", inks: !!inks, ...(alpha && { alpha }) };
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
