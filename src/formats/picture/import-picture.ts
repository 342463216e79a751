import { fileExtension, titleFromFileName } from "../../base/file-names.ts";
import { newID } from "../../base/id.ts";
import { designFromArtboards } from "../../design/document.ts";
import { createLayer } from "../../design/layer-factory.ts";
import { normalizeDesign } from "../../design/normalize-design.ts";
import { pictureTypesByExtension } from "../../design/picture-intake.ts";
import type { Design, PictureRef } from "../../design/records/index.ts";
import { encodePicture } from "../../store/encode-picture.ts";
import { type DecodedPicture, pictures } from "../../store/pictures.ts";
import type { ImportResult } from "../import-result.ts";
import { resolutionOf } from "../shared/picture-resolution.ts";
import { paintedSize } from "../shared/printed-size.ts";
import { projectLimits } from "../vemble/checks.ts";
import { isDamagedPicture } from "./damage.ts";
import { reduceGiantJpeg } from "./giant-jpeg.ts";
import { drawPressJpeg } from "./press-jpeg.ts";

/** Pixels on the long side that a picture keeps on its way in */
const longestSide = 12_000;

/** Of a picture that is written anew, 0..1 */
const keptQuality = 0.95;

const seeThrough = new Set(["image/png", "image/webp", "image/gif", "image/avif"]);

/** These can't tell that they are damaged, but one that shows nothing takes next to no bytes. */
const compact = new Set(["image/webp", "image/avif"]);
const largestEmpty = 4096;

/** A picture becomes a design of its own size, on paper as well. Its file is kept as it is, unless the picture is too large. */
export async function importPicture(name: string, file: Blob): Promise<ImportResult> {
  const { warnings, isSmaller, ...picture } = await takeInPicture(name, file);
  const resolution = isSmaller ? 0 : await resolutionOf(file);
  return {
    doc: pictureDesign(name, { ...picture, resolution }),
    title: titleFromFileName(name),
    warnings,
    persona: "photo",
    fromVemble: false,
  };
}

export interface PictureSource {
  readonly source: PictureRef;
  readonly width: number;
  readonly height: number;
  readonly seeThrough?: boolean;
  readonly kind?: "image" | "photo";
  /** Pixels an inch, where it was made for paper */
  readonly resolution?: number;
}

/** One page of the picture's size with nothing on it but the picture */
export function pictureDesign(
  name: string,
  { source, width, height, seeThrough, kind = "image", resolution = 0 }: PictureSource,
): Design {
  const assetID = `upload:${newID()}`;
  const title = titleFromFileName(name);
  const layer = createLayer("image", {
    name: title,
    x: 0,
    y: 0,
    w: 100,
    h: 100,
    assetID,
    fit: "cover",
    position: "center",
    z: 10,
  });
  const design = designFromArtboards([
    {
      name: title,
      width,
      height,
      ...paintedSize({ width, height }, resolution),
      background: "#ffffff",
      transparent: Boolean(seeThrough),
      layers: [layer],
    },
  ]);
  const metadata = { provider: "upload", assetID, name, assetType: kind, width, height } as const;
  return normalizeDesign({ ...design, assets: { [assetID]: { id: assetID, src: source, metadata } } });
}

export interface TakenIn extends PictureSource {
  readonly warnings: readonly string[];
  /** It was longer than asked for. */
  readonly isSmaller: boolean;
}

/**
 * Brings a picture's file into the picture store, made smaller when it is longer than `longest` pixels. Fails with a
 * sentence when nothing of it can be read.
 */
export async function takeInPicture(name: string, file: Blob, longest = longestSide): Promise<TakenIn> {
  const damage = isDamagedPicture(file).catch(() => false);
  const press = await drawPressJpeg(file).catch(() => null);
  const shown = press && (await encodePicture(press, { type: "image/jpeg", quality: keptQuality }));
  const { type, smaller, ...picture } = await takeIn(withType(name, shown ?? file), longest).catch(() => {
    throw new Error(`${name} couldn't be read as a picture.`);
  });
  const isDamaged = await damage;
  const mayBeEmpty = !compact.has(type) || file.size < largestEmpty;
  if ((isDamaged || !mayBeEmpty) && isEmpty(await pictures.decode(picture.source)))
    throw new Error(`${name} is damaged: nothing of it can be read.`);
  return {
    ...picture,
    isSmaller: smaller,
    seeThrough: seeThrough.has(type),
    warnings: [
      ...(shown ? ["CMYK colours were converted to RGB for the screen."] : []),
      ...(isDamaged ? [`${name} is damaged. What can still be read of it is shown.`] : []),
      ...(smaller
        ? [
            `This picture was scaled to ${longest.toLocaleString("en")} px on its long side to keep things quick.`,
          ]
        : []),
    ],
  };
}

/** Whether it shows nothing anywhere, as far as a small copy tells */
function isEmpty(picture: DecodedPicture): boolean {
  const canvas = new OffscreenCanvas(32, 32);
  const context = canvas.getContext("2d", { willReadFrequently: true })!;
  context.drawImage(picture, 0, 0, 32, 32);
  return context.getImageData(0, 0, 32, 32).data.every((value) => value === 0);
}

/** Where the bytes don't tell what they are, the name does; what comes from the disk has no type of its own. */
function withType(name: string, file: Blob): Blob {
  const type = pictureTypesByExtension[fileExtension(name)];
  return file.type.startsWith("image/") || !type ? file : file.slice(0, file.size, type);
}

interface TakenPicture {
  readonly source: PictureRef;
  readonly type: string;
  readonly width: number;
  readonly height: number;
  readonly smaller: boolean;
}

async function takeIn(file: Blob, longest: number): Promise<TakenPicture> {
  const giant = await reduceGiantJpeg(file, longest, keptQuality);
  if (giant) {
    const { width, height } = giant.picture;
    const source = await pictures.add(giant.file, giant.picture);
    return { source, type: "image/jpeg", width, height, smaller: true };
  }
  const source = await pictures.add(file);
  const { type } = await pictures.blob(source);
  const decoded = await pictures.decode(source);
  const natural = sizeOf(decoded);
  const scale = Math.min(1, longest / Math.max(natural.width, natural.height));
  const smaller = scale < 1;
  // A larger file could not be saved again.
  if (!smaller && file.size <= projectLimits.embeddedAssetBytes) return { source, type, ...natural, smaller };
  const size = {
    width: Math.max(1, Math.round(natural.width * scale)),
    height: Math.max(1, Math.round(natural.height * scale)),
  };
  if (type === "image/svg+xml") return { source, type, ...size, smaller };
  const reduced = await encodePicture(decoded, {
    type: seeThrough.has(type) ? "image/png" : "image/jpeg",
    quality: keptQuality,
    size,
  });
  return { source: await pictures.add(reduced), type, ...size, smaller };
}

function sizeOf(picture: DecodedPicture): { width: number; height: number } {
  const [width, height] =
    "naturalWidth" in picture
      ? [picture.naturalWidth, picture.naturalHeight]
      : [picture.width, picture.height];
  return { width: width || 1, height: height || 1 };
}

/** The proportions of a picture about to be placed; one that can't be read counts as square. */
export async function probeImageSize(source: PictureRef): Promise<{ w: number; h: number }> {
  try {
    const { width, height } = sizeOf(await pictures.decode(source));
    return { w: width, h: height };
  } catch {
    return { w: 1, h: 1 };
  }
}
