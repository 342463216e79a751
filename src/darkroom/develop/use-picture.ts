import { useEffect, useState, useSyncExternalStore } from "react";
import { errorText } from "../../base/error-text.ts";
import type { PictureRef } from "../../design/records/index.ts";
import { takeInPicture } from "../../formats/picture/import-picture.ts";
import { notify } from "../../kit/index.ts";
import { getPhotoFile } from "../../photo/library/library-store.ts";
import type { PhotoRecord } from "../../photo/library/photo-record.ts";
import type { ImageCache } from "../../render/image-cache.ts";
import { type DecodedPicture, pictures } from "../../store/pictures.ts";

export interface DevelopPicture {
  /** Of the small picture until the photo itself is there */
  readonly source: PictureRef;
  readonly picture: DecodedPicture | null;
  readonly isSharp: boolean;
}

/** The photo's picture: at once as its thumbnail, then sharp. It leaves the memory with the photo. */
export function useDevelopPicture(photo: PhotoRecord, images: ImageCache): DevelopPicture {
  const [sharp, setSharp] = useState<{ readonly id: string; readonly source: PictureRef } | null>(null);
  const { id, name } = photo;
  useEffect(() => {
    let over = false;
    const taken: PictureRef[] = [];
    const letGo = pictures.addHolder(() => (over ? [] : taken));
    const giveBack = () => {
      for (const source of taken) images.forget(source);
      pictures.giveBack(taken.splice(0));
    };
    const load = async () => {
      const file = await getPhotoFile(id);
      if (!file) throw new Error(`The picture of ${name} is missing from the library.`);
      if (over) return;
      const { source } = await takeInPicture(name, file);
      taken.push(source);
      await images.load(source);
      if (over) giveBack();
      else setSharp({ id, source });
    };
    load().catch((error) => over || notify(errorText(error, `${name} couldn't be read.`), "error"));
    return () => {
      over = true;
      letGo();
      // What is being drawn from it ends first.
      setTimeout(giveBack);
    };
  }, [id, name, images]);
  const isSharp = sharp?.id === id;
  const source = isSharp ? sharp.source : photo.thumb;
  const picture = useSyncExternalStore(
    (listener) => images.listen(listener),
    () => images.get(source || undefined),
  );
  return { source, picture, isSharp };
}
