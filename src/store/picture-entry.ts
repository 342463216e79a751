import type { PictureRef } from "../design/records/index.ts";
import type { PartDrawn, PixelSize } from "./part-drawn.ts";

/** What can be drawn: never change the pixels of one that came from the store. */
export type DecodedPicture = ImageBitmap | HTMLImageElement | HTMLCanvasElement | OffscreenCanvas;

/** A picture that takes turns with its earlier and later versions on one canvas. */
export interface PaintedPicture {
  /** Versions on the same canvas have the same one. */
  readonly of: object;
  /** Its file may be a JPEG, as long as nothing of it is see-through. */
  readonly isPhoto?: boolean;
  /** The canvas with this version on it, and with what is being painted there; null while it is only on file */
  show(): HTMLCanvasElement | ImageBitmap | null;
  /** Without what is being painted: a copy of the whole for as long as that lasts */
  settled(): HTMLCanvasElement | ImageBitmap | null;
  /** Resolves when nobody is painting on it, or has been for long. */
  rest(): Promise<void>;
  restore(): Promise<HTMLCanvasElement | ImageBitmap>;
  /** Its file, where no canvas holds all of it: null where one does */
  write?(): Promise<Blob> | null;
  /** The photo that it is made of again: it stays as long as this does. */
  readonly source?: PictureRef | null;
  /** Bytes that it takes to come back to it */
  readonly bytes: number;
  /** Bytes of the canvas, if that is in memory and shows this version */
  readonly memory: number;
  /** A picture of its own, for whoever needs all of a version that no canvas shows */
  readonly copy: HTMLCanvasElement | ImageBitmap | null;
  dropCopy(): void;
  /** Gives up the canvas, as the file holds what it shows; false when it can't do without the file. */
  letGo(file: Blob | null): boolean;
}

/** Stands in for a large picture that is drawn small. */
export interface SmallCopy {
  readonly picture: ImageBitmap;
  readonly part: number;
  /** Of the picture itself */
  readonly size: PixelSize;
}

/** A picture in a file that somebody may write at any time: good for a first look */
export interface LentPicture {
  readonly file: Blob;
  /** Gives it for good. */
  copy(): Promise<Blob>;
}

export interface Asker {
  readonly drawn: PartDrawn;
  /** Hears when a small copy can be shown while all of the picture is still on its way. */
  readonly glimpsed?: (() => void) | undefined;
}

export interface Entry {
  painted: PaintedPicture | null;
  encoded: Promise<Blob> | null;
  /** Starts the encoding of a canvas that has no file yet */
  unencoded: (() => void) | null;
  blob: Blob | null;
  lent: LentPicture | null;
  decoded: DecodedPicture | null;
  decoding: Promise<DecodedPicture> | null;
  small: SmallCopy | null;
  reducing: Promise<DecodedPicture> | null;
  /** Who waits for `reducing` */
  askers: Asker[];
  url: string | null;
  /** Time of the last use, for dropping the least recently used decoded picture */
  used: number;
  held: number;
  /** How often it came in from outside and wasn't given back */
  takers: number;
  /** Renders under way that need the decoded picture to stay */
  pins: number;
}

export const smallCopy = (entry: Entry | undefined, drawn: PartDrawn | undefined): ImageBitmap | null =>
  entry?.small && drawn && drawn(entry.small.size) <= entry.small.part ? entry.small.picture : null;

export const bytesOf = ({ w, h }: PixelSize): number => 4 * w * h;

export const decodedBytes = (picture: DecodedPicture): number =>
  "naturalWidth" in picture
    ? bytesOf({ w: picture.naturalWidth, h: picture.naturalHeight })
    : bytesOf({ w: picture.width, h: picture.height });
