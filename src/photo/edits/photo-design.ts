import { updateArtboard } from "../../design/document.ts";
import type { Design } from "../../design/records/index.ts";
import { type PictureSource, pictureDesign, takeInPicture } from "../../formats/picture/import-picture.ts";
import { getPhotoFile } from "../library/library-store.ts";
import type { PhotoRecord } from "../library/photo-record.ts";
import { cropPlacement, isCropped } from "./crop.ts";
import type { PhotoEdits } from "./photo-edits.ts";

/**
 * The developed photo as a design of one page, which its crop cuts to size. The picture may be a small copy; sizes
 * are those of the photo.
 */
export function photoDesign(
  name: string,
  picture: PictureSource,
  edits?: PhotoEdits,
  libraryID?: string,
): Design {
  const plain = pictureDesign(name, picture);
  const { adjustments, filters, crop } = edits ?? {};
  const { board, ...box } = isCropped(crop)
    ? cropPlacement(crop, picture)
    : { board: { w: picture.width, h: picture.height } };
  const layer = {
    ...plain.layers[0],
    ...box,
    ...(adjustments && { adjustments }),
    ...(filters?.length && { filters }),
    ...(libraryID && { libraryID }),
  };
  return updateArtboard(plain, plain.activeArtboardID, (artboard) => ({
    ...artboard,
    width: board.w,
    height: board.h,
    layers: [layer],
  }));
}

/** A photo of the library as its edits show it, read from its file. `linked`: what is done to it there is stored here, too. */
export async function openLibraryPhoto(photo: PhotoRecord, linked = true): Promise<Design> {
  const file = await getPhotoFile(photo.id);
  if (!file) throw new Error(`The picture of ${photo.name} is missing from the library.`);
  const picture = await takeInPicture(photo.name, file);
  return photoDesign(photo.name, picture, photo.edits, linked ? photo.id : undefined);
}
