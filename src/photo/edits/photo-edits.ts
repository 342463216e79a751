import type { Adjustments, Filter } from "../../design/records/index.ts";
import { cropForPhoto, isCropped, type PhotoCrop, type PhotoSize } from "./crop.ts";

/** All that was done to a photo, whose file never changes. No record at all means that nothing was. */
export interface PhotoEdits {
  readonly adjustments?: Adjustments;
  readonly filters?: readonly Filter[];
  readonly crop?: PhotoCrop;
}

/** Edits as they are stored: without what says nothing, and nothing when nothing is left. */
export function tidyEdits(
  edits: {
    readonly [Key in keyof PhotoEdits]?: PhotoEdits[Key] | undefined;
  },
): PhotoEdits | undefined {
  const { adjustments, filters, crop } = edits;
  const tidy: PhotoEdits = {
    ...(adjustments && { adjustments: withoutEmptyMasks(adjustments) }),
    ...(filters?.length && { filters }),
    ...(isCropped(crop) && { crop }),
  };
  return Object.keys(tidy).length ? tidy : undefined;
}

function withoutEmptyMasks(adjustments: Adjustments): Adjustments {
  const { locals, ...others } = adjustments;
  return locals && !locals.length ? others : adjustments;
}

/** Edits that were made on another photo, `from`: their crop may reach beyond this one, or be of another shape here. */
export function editsForPhoto(
  edits: PhotoEdits | undefined,
  photo: PhotoSize,
  from: PhotoSize = photo,
): PhotoEdits | undefined {
  if (!edits?.crop) return edits;
  return tidyEdits({ ...edits, crop: cropForPhoto(edits.crop, from, photo) });
}
