/*
 * Gives Develop a picture to draw at once and swaps in the full one when it has been read and
 * decoded. The hook asks for the shown photo first and for its neighbours after it, while a store
 * made once per mounted view remembers each reading by photo id. Moving to another photo first
 * drops what is no longer near, then opens the rest, so a neighbour made ready earlier is there
 * without a second read.
 */
import { useEffect, useRef, useState, useSyncExternalStore } from "react";
import { errorText } from "../../base/error-text.ts";
import { idle } from "../../base/idle.ts";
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

/**
 * The photo's picture: at once as its thumbnail, then sharp. Its neighbours among `photos` are made ready meanwhile; all
 * others leave the memory.
 */
export function useDevelopPicture(
  photo: PhotoRecord,
  photos: readonly PhotoRecord[],
  images: ImageCache,
): DevelopPicture {
  // The id stays with the source because the state outlives a change of photo: until the new
  // photo's own source arrives, the ids differ and its thumbnail is shown.
  const [sharp, setSharp] = useState<{ readonly id: string; readonly source: PictureRef } | null>(null);
  const [ready] = useState(() => createReadyPictures(images));
  useEffect(() => ready.start(), [ready]);
  const { id, name } = photo;
  const list = useRef(photos);
  // The effect reads the newest list through this ref, so a changed list alone doesn't start the
  // loading again.
  list.current = photos;
  // biome-ignore lint/correctness/useExhaustiveDependencies: whatever else is done to the photo, its picture stays
  useEffect(() => {
    let over = false;
    const place = list.current.findIndex((each) => each.id === id);
    // The next photo comes before the previous one. At place 0 of three, list[1] is taken and
    // list[-1] gives nothing, so there is one neighbour.
    const neighbours = [1, -1].flatMap((step) => list.current[place + step] ?? []);
    ready.keepOnly([id, ...neighbours.map((each) => each.id)]);
    const load = async () => {
      const source = await ready.open(photo);
      // Another photo may have been chosen while this one was read; its late source must not
      // replace the newer state.
      if (over) return;
      setSharp({ id, source });
      for (const next of neighbours) {
        await idle();
        // A neighbour that fails is passed over silently. Its failure is told only if the user
        // goes to that photo and the new try fails too.
        if (!over) await ready.open(next).catch(() => undefined);
      }
    };
    load().catch((error) => over || notify(errorText(error, `${name} couldn't be read.`), "error"));
    return () => {
      over = true;
    };
  }, [id, name, ready]);
  const isSharp = sharp?.id === id;
  const source = isSharp ? sharp.source : photo.thumb;
  const picture = useSyncExternalStore(
    (listener) => images.listen(listener),
    () => images.get(source || undefined),
  );
  return { source, picture, isSharp };
}

/** Photos that are read and decoded, until they are no longer kept */
function createReadyPictures(images: ImageCache) {
  // Holds readings under way and finished ones alike, so asking twice for a photo shares one
  // promise. `open` has only the finished sources.
  const opening = new Map<string, Promise<PictureRef>>();
  const open = new Map<string, PictureRef>();

  async function read({ id, name }: PhotoRecord): Promise<PictureRef> {
    const file = await getPhotoFile(id);
    if (!file) throw new Error(`The picture of ${name} is missing from the library.`);
    const { source } = await takeInPicture(name, file);
    await images.load(source);
    return source;
  }

  function giveBack(source: PictureRef): void {
    // What is being drawn from it ends first.
    setTimeout(() => {
      images.forget(source);
      pictures.giveBack([source]);
    });
  }

  function keepOnly(ids: readonly string[]): void {
    for (const id of opening.keys()) {
      if (ids.includes(id)) continue;
      opening.delete(id);
      // A photo still being read has no source here yet. Taking it out of `opening` is enough: its
      // reading gives the source back on arrival.
      const source = open.get(id);
      open.delete(id);
      if (source) giveBack(source);
    }
  }

  return {
    keepOnly,
    open(photo: PhotoRecord): Promise<PictureRef> {
      const { id } = photo;
      const known = opening.get(id);
      if (known !== undefined) return known;
      const reading = read(photo);
      opening.set(id, reading);
      // The same promise must still be in the map. If the photo was dropped and opened anew
      // meanwhile, the older reading gives back its own source and leaves the newer entry alone.
      reading.then(
        (source) => (opening.get(id) === reading ? open.set(id, source) : giveBack(source)),
        // Another try reads it anew.
        () => opening.get(id) === reading && opening.delete(id),
      );
      return reading;
    },
    start(): () => void {
      // The holder names the open sources for as long as the view lives. On leaving, they are
      // dropped before the holder is let go.
      const letGo = pictures.addHolder(() => open.values());
      return () => {
        keepOnly([]);
        letGo();
      };
    },
  };
}
