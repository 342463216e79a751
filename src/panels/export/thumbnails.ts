import { useEffect, useState } from "react";
import type { Design } from "../../design/records/index.ts";
import { renderThumbnail } from "../../render/artboard/ready-renders.ts";
import type { ImageCache } from "../../render/image-cache.ts";

/**
 * Small pictures by artboard id, drawn one after another, so that the dialog answers meanwhile; one that fails stays
 * blank.
 */
export function useThumbnails(doc: Design, images: ImageCache, side: number): ReadonlyMap<string, string> {
  const [thumbnails, setThumbnails] = useState<ReadonlyMap<string, string>>(new Map());
  useEffect(() => {
    let stopped = false;
    void (async () => {
      for (const artboard of doc.artboards) {
        if (stopped) return;
        const picture = await renderThumbnail(doc, images, side, artboard).catch(() => null);
        if (picture && !stopped) setThumbnails((old) => new Map(old).set(artboard.id, picture));
      }
    })();
    return () => {
      stopped = true;
    };
  }, [doc, images, side]);
  return thumbnails;
}
