import { blobToDataURL } from "../base/data-url.ts";
import { patchRecord } from "../base/patch-record.ts";
import { listArtboardSources } from "../design/art-origins.ts";
import { markEngine3, syncActiveArtboard } from "../design/document.ts";
import type { Artboard, BrushPreset, Design, Layer, LicenceCode } from "../design/records/index.ts";
import { brushPresetToFile } from "../formats/brushes/brush-files.ts";
import { withPicturesInside } from "../formats/vemble/foreign-data.ts";
import { renderSelectionTrimmed } from "../render/artboard/ready-renders.ts";
import { onPaper, renderArtboard } from "../render/artboard/render-artboard.ts";
import { renderBrushPreview } from "../render/brush/stroke.ts";
import { context2D, createCanvas } from "../render/canvas.ts";
import type { ImageCache } from "../render/image-cache.ts";
import { encodePicture } from "../store/encode-picture.ts";
import { checkAccount } from "./account.ts";
import { plimsaApi } from "./api/plimsa-api.ts";
import type { CommonsPublish } from "./api/records.ts";

/** What the sharer says of it */
export interface ShareWords {
  readonly title: string;
  readonly description: string;
  readonly tags: string;
  readonly licence: LicenceCode;
}

/** Bytes */
const largestTemplate = 6_000_000;
const largestPng = 8_000_000;
const largestPngPreview = 285_000;
const largePicture = 375_000;
/** Pixels */
const longestInTemplate = 1600;
const longestPreview = 600;

const worded = ({ title, description, tags, licence }: ShareWords) => ({
  title: title.trim(),
  description: description.trim(),
  tags: tags.split(/[,#\s]+/).filter(Boolean),
  licence,
  attest: true as const,
});

export interface StrippedDesign {
  readonly doc: Design;
  /** Distinct pictures that were taken out */
  readonly removed: number;
}

/**
 * The design as others may have it: pictures that may not be passed on leave their frames empty, wherever they stand,
 * and pictures that nothing shows stay here.
 */
export function stripNonRedistributablePhotos(
  design: Design,
  artboardIDs: readonly string[],
): StrippedDesign {
  const sources = listArtboardSources(design, artboardIDs).filter(({ redistribute }) => !redistribute);
  const blocked = new Set(sources.map(({ assetID }) => assetID));
  const artboards = design.artboards
    .filter(({ id }) => artboardIDs.includes(id))
    .map((board): Artboard => ({ ...board, layers: board.layers.map((layer) => emptied(layer, blocked)) }));
  const used = new Set(artboards.flatMap(({ layers }) => layers.map(({ assetID }) => assetID)));
  const assets = Object.fromEntries(Object.entries(design.assets).filter(([id]) => used.has(id)));
  // What the user said of other books is nobody else's.
  const told = new Set(artboards.flatMap(({ layers }) => layers.map(({ bind }) => bind?.bookID)));
  const books = Object.fromEntries(Object.entries(design.books ?? {}).filter(([id]) => told.has(id)));
  const doc: Design = {
    ...design,
    ...{ artboards, assets, activeArtboardID: artboards[0].id, exportAssets: [] },
    ...(design.books && { books }),
  };
  return { doc: markEngine3(syncActiveArtboard(doc)), removed: blocked.size };
}

function emptied(layer: Layer, blocked: ReadonlySet<string>): Layer {
  if (!layer.assetID || !blocked.has(layer.assetID)) return layer;
  const gone = { assetID: undefined, src: undefined, processedSrc: undefined, mask: undefined };
  return patchRecord(layer, {
    ...{ ...gone, retouch: undefined, licenceLocked: undefined },
    name: `${layer.name || "Photo"} (add your own)`,
  });
}

const seeThrough = new Set(["image/webp", "image/gif", "image/avif"]);

/** A large picture as others need it; what can be seen through stays so. */
async function shrinkPicture(picture: Blob): Promise<Blob> {
  if (picture.type === "image/svg+xml" || picture.size < largePicture) return picture;
  const bitmap = await createImageBitmap(picture).catch(() => null);
  if (!bitmap?.width) return picture;
  const scale = Math.min(1, longestInTemplate / Math.max(bitmap.width, bitmap.height));
  const size = { width: Math.ceil(bitmap.width * scale), height: Math.ceil(bitmap.height * scale) };
  const type =
    picture.type === "image/png" ? "image/png" : seeThrough.has(picture.type) ? "image/webp" : "image/jpeg";
  try {
    return await encodePicture(bitmap, { type, quality: 0.86, size });
  } finally {
    bitmap.close();
  }
}

const jsonURL = (text: string) => blobToDataURL(new Blob([text], { type: "application/json" }));

/** The design as a template, with the given artboard in front */
export async function shareTemplate(
  design: Design,
  board: Artboard,
  images: ImageCache,
  words: ShareWords,
): Promise<void> {
  const everything = design.artboards.map(({ id }) => id);
  const { doc } = stripNonRedistributablePhotos(design, everything);
  const text = JSON.stringify(await withPicturesInside(doc, shrinkPicture));
  if (new Blob([text]).size > largestTemplate)
    throw new Error("This template is over 6 MB even with photos made smaller. Try removing a few photos.");
  // Drawn from what is shared: a photo that stays here must not show in the picture either.
  const shown = doc.artboards.find(({ id }) => id === board.id)!;
  const { width, height } = shown;
  const scale = Math.min(1, longestPreview / Math.max(width, height));
  const canvas = await renderArtboard(doc, shown, images, { scale, ...onPaper(shown) });
  const preview = await encodePicture(canvas, { type: "image/jpeg", quality: 0.82 });
  await publish({
    ...worded(words),
    ...{ kind: "template", width, height },
    fileDataURL: await jsonURL(text),
    previewDataURL: await blobToDataURL(preview),
  });
}

/** The selected layers as one picture, or the whole artboard when none are given */
export async function shareArt(
  design: Design,
  board: Artboard,
  layerIDs: readonly string[],
  images: ImageCache,
  words: ShareWords,
): Promise<void> {
  const canvas = layerIDs.length
    ? await renderSelectionTrimmed(design, board, layerIDs, images)
    : await renderArtboard(design, board, images);
  const { width, height } = canvas;
  const [file, preview] = await Promise.all([
    asPngOr(canvas, largestPng, 0.92),
    asPngOr(canvas, largestPngPreview, 0.86, longestPreview),
  ]);
  await publish({
    ...worded(words),
    ...{ kind: "asset", width, height },
    fileDataURL: await blobToDataURL(file),
    previewDataURL: await blobToDataURL(preview),
  });
}

/** Without loss while that stays small enough, else as WebP */
async function asPngOr(canvas: HTMLCanvasElement, most: number, quality: number, widest = canvas.width) {
  const scale = Math.min(1, widest / canvas.width);
  const size = {
    width: Math.round(canvas.width * scale),
    height: Math.max(1, Math.round(canvas.height * scale)),
  };
  const png = await encodePicture(canvas, { size });
  return png.size <= most ? png : encodePicture(canvas, { type: "image/webp", quality, size });
}

const sampleSize = { width: 600, height: 200 } as const;

/** A stroke of the brush on warm paper, as others will see it */
export async function drawSharedBrush(preset: BrushPreset, images: ImageCache): Promise<HTMLCanvasElement> {
  const { width, height } = sampleSize;
  await Promise.all([preset.tip.src, preset.grain.src].map((source) => images.load(source)));
  const context = context2D(createCanvas(width, height));
  context.fillStyle = "#fffaf1";
  context.fillRect(0, 0, width, height);
  context.drawImage(renderBrushPreview(preset, "#2a1530", width, height, images, 70), 0, 0);
  return context.canvas;
}

export async function shareBrush(preset: BrushPreset, sample: HTMLCanvasElement, words: ShareWords) {
  await publish({
    ...worded(words),
    ...{ kind: "brush", width: sample.width, height: sample.height },
    fileDataURL: await jsonURL(await brushPresetToFile(preset)),
    previewDataURL: await blobToDataURL(await encodePicture(sample)),
  });
}

async function publish(payload: CommonsPublish): Promise<void> {
  await plimsaApi.publishVembleCommons(payload);
  // One more of those that she may share
  void checkAccount();
}
