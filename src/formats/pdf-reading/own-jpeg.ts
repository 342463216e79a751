export interface OwnJpegTask {
  /** The same one for as long as the worker lives */
  readonly file: Blob;
  /** The object of the file that holds the picture, such as "12R" */
  readonly reference: string;
  /** Of what the reader made of it, and a small copy */
  readonly width: number;
  readonly height: number;
  readonly shown: ImageBitmap;
}

/** Enough to tell whether two pictures have the same colours */
export const smallCopy: ImageBitmapOptions = { resizeWidth: 32, resizeHeight: 32, resizeQuality: "medium" };
