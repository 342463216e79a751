import { createContext, useContext, useEffect, useState, useSyncExternalStore } from "react";
import { useLatest } from "../../kit/feel/gesture.ts";
import type { PhotoRecord } from "../../photo/library/photo-record.ts";
import { renderPhotoPreview } from "./previews.ts";
import type { Thumbnails } from "./thumbnails.ts";

export const ThumbnailsContext = createContext<Thumbnails | null>(null);

/** The address of the photo's small picture, developed as soon as that is done */
export function useThumbnail(photo: PhotoRecord): string {
  const thumbnails = useContext(ThumbnailsContext)!;
  const latest = useLatest(photo);
  const { id, edits } = photo;
  // biome-ignore lint/correctness/useExhaustiveDependencies: stars and flags don't change the picture
  useEffect(() => thumbnails.want(latest.current), [thumbnails, latest, id, edits]);
  return useSyncExternalStore(thumbnails.subscribe, () => thumbnails.get(photo));
}

/** The address of a large picture of the photo, or null until it is there */
export function usePreview(photo: PhotoRecord, longEdge: number): string | null {
  const [made, setMade] = useState<{ readonly id: string; readonly address: string } | null>(null);
  const latest = useLatest(photo);
  const { id, edits } = photo;
  // biome-ignore lint/correctness/useExhaustiveDependencies: stars and flags don't change the picture
  useEffect(() => {
    const ended = new AbortController();
    let address: string | null = null;
    const make = async () => {
      const picture = await renderPhotoPreview(latest.current, longEdge, ended.signal);
      if (!picture || ended.signal.aborted) return;
      address = URL.createObjectURL(picture);
      // Decoded beforehand, it takes the small picture's place at once.
      await Object.assign(new Image(), { src: address }).decode();
      if (!ended.signal.aborted) setMade({ id, address });
    };
    // Without it the small picture stays.
    make().catch(() => undefined);
    return () => {
      ended.abort();
      // What shows until the next one is there has been read already.
      if (address) URL.revokeObjectURL(address);
    };
  }, [latest, id, edits, longEdge]);
  return made?.id === id ? made.address : null;
}
