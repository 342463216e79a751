import { withClipped } from "../../design/clipping-sets.ts";
import type { Artboard, Design, ExportMark, Rect } from "../../design/records/index.ts";
import { renderSelectionTrimmed } from "../../render/artboard/ready-renders.ts";
import {
  onPaper,
  partsToDraw,
  type RenderOptions,
  renderArtboard,
} from "../../render/artboard/render-artboard.ts";
import { createCanvas } from "../../render/canvas.ts";
import type { ImageCache } from "../../render/image-cache.ts";
import { encodePicture } from "../../store/encode-picture.ts";
import { encodeLargePicture, type LargePicture } from "../large-picture/large-picture.ts";
import { withResolution } from "../shared/picture-resolution.ts";
import type { ExportJob, ExportRow, WriteOrder, Writing } from "./job.ts";

/** The picture formats: an artboard, or a marked layer, as one picture of any size. */
export async function writePicture(
  order: WriteOrder,
  { mime: type, transparent: clear }: PictureFormat,
): Promise<Writing> {
  const { design, job, images, onProblem, spare } = order;
  const { row, name, boards, asset } = job;
  const size = { width: job.width, height: job.height };
  const quality = row.quality / 100;
  const asksFor: RenderOptions = {
    size,
    transparent: row.transparent && clear,
    ...(!clear && onPaper(boards[0])),
    ...(onProblem && { onProblem }),
  };
  const bands = asset ? [] : partsToDraw(size);
  if (bands.flat().length > 1) {
    const transparent = !!clear && (row.transparent || !!boards[0].transparent);
    const picture = { ...size, type: type as LargePicture["type"], quality, transparent };
    const draw = (part: Rect) => renderArtboard(design, boards[0], images, { ...asksFor, part });
    const blob = await forPrint(await encodeLargePicture(picture, bands, draw, order), job);
    return { file: Promise.resolve({ name, blob, ...size }), pixels: 0 };
  }
  const canvas = asset
    ? await drawAsset(design, boards[0], asset, row, images, !clear)
    : await renderArtboard(design, boards[0], images, { ...asksFor, canvas: spare?.pop() });
  const { width, height } = canvas;
  const encoded = encodePicture(canvas, { type, quality });
  // Before, drawing on it would copy what is being encoded.
  const reuse = () => spare?.push(canvas);
  encoded.then(reuse, reuse);
  return {
    file: encoded.then(async (blob) => ({ name, blob: await forPrint(blob, job), width, height })),
    pixels: width * height,
  };
}

/** Pictures of print pages tell how large they print. */
async function forPrint(file: Blob, { boards, asset, row }: ExportJob): Promise<Blob> {
  const [{ print, width }] = boards;
  if (!print || (asset && row.width)) return file;
  return withResolution(file, print.dpi * (row.width ? row.width / width : row.scale));
}

interface PictureFormat {
  readonly mime: string;
  readonly transparent?: boolean;
}

/** A marked layer or group alone, cut to its own edges. */
async function drawAsset(
  design: Design,
  artboard: Artboard,
  { layerID }: ExportMark,
  row: ExportRow,
  images: ImageCache,
  paper: boolean,
): Promise<HTMLCanvasElement> {
  // A frame comes with the photo in it.
  const shown = withClipped(artboard.layers, [layerID]);
  const draw = (scale: number) => renderSelectionTrimmed(design, artboard, shown, images, scale);
  let piece = await draw(row.width ? 1 : row.scale);
  // Drawn anew at its final size: blown up it would be soft.
  if (row.width) piece = await draw(row.width / piece.width);
  const width = row.width ?? piece.width;
  if (width === piece.width && !paper) return piece;
  const canvas = createCanvas(width, Math.max(1, Math.round((piece.height * width) / piece.width)));
  const context = canvas.getContext("2d")!;
  if (paper) {
    context.fillStyle = "#ffffff";
    context.fillRect(0, 0, canvas.width, canvas.height);
  }
  context.imageSmoothingQuality = "high";
  context.drawImage(piece, 0, 0, canvas.width, canvas.height);
  return canvas;
}
