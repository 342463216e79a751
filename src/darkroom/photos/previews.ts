import { idlePauses } from "../../base/idle.ts";
import { takeInPicture } from "../../formats/picture/import-picture.ts";
import { cropBoardSize, isCropped } from "../../photo/edits/crop.ts";
import { photoDesign } from "../../photo/edits/photo-design.ts";
import { getPhotoFile } from "../../photo/library/library-store.ts";
import type { PhotoRecord } from "../../photo/library/photo-record.ts";
import { onPaper, renderArtboard } from "../../render/artboard/render-artboard.ts";
import { ImageCache } from "../../render/image-cache.ts";
import { encodePicture } from "../../store/encode-picture.ts";
import { picturesIn } from "../../store/picture-references.ts";
import { pictures } from "../../store/pictures.ts";

/** Photos that are longer are developed from a copy of this length: no canvas holds them. */
export const longestDeveloped = 12_000;

const quality = 0.9;

export const isGiant = ({ width, height }: PhotoRecord): boolean =>
  Math.max(width, height) > longestDeveloped;

/** Pixels of the photo as its crop leaves it */
export const shownSize = ({ width, height, edits }: PhotoRecord): { w: number; h: number } =>
  isCropped(edits?.crop) ? cropBoardSize(edits.crop, { width, height }) : { w: width, h: height };

/**
 * The developed photo as a picture that is at most so long; its own file when nothing was done to it. Null when the
 * library has lost the file.
 */
export async function renderPhotoPreview(
  photo: PhotoRecord,
  longEdge: number,
  signal: AbortSignal,
): Promise<Blob | null> {
  const { name, width, height, edits } = photo;
  const file = await getPhotoFile(photo.id);
  signal.throwIfAborted();
  if (!file || (!edits && !isGiant(photo))) return file;
  const shown = shownSize(photo);
  const shownEdge = Math.max(shown.w, shown.h);
  // As many pixels as the picture needs, though only a part of the photo may be left of it
  const needed = Math.ceil((longEdge * Math.max(width, height)) / shownEdge);
  const picture = await takeInPicture(name, file, Math.min(needed, longestDeveloped));
  const design = photoDesign(name, { ...picture, width, height }, edits);
  const images = new ImageCache(pictures, { standIns: false });
  const taken = picturesIn(design);
  try {
    signal.throwIfAborted();
    const [board] = design.artboards;
    const scale = Math.min(1, longEdge / shownEdge, longestDeveloped / shownEdge);
    const pause = idlePauses();
    const canvas = await renderArtboard(design, board, images, {
      scale,
      ...onPaper(board),
      async pause() {
        signal.throwIfAborted();
        await pause();
      },
    });
    signal.throwIfAborted();
    return await encodePicture(canvas, { type: "image/jpeg", quality });
  } finally {
    for (const reference of taken) images.forget(reference);
    pictures.giveBack(taken);
  }
}
