import { useEffect, useState } from "react";
import type { Artboard, Design } from "../../design/records/index.ts";
import { renderThumbnail } from "../../render/artboard/ready-renders.ts";
import { renderArtboard } from "../../render/artboard/render-artboard.ts";
import type { ImageCache } from "../../render/image-cache.ts";

/** What has no background in the file has none here. */
async function clearThumbnail(doc: Design, images: ImageCache, side: number, artboard: Artboard) {
  const scale = Math.min(1, side / Math.max(artboard.width, artboard.height));
  return (await renderArtboard(doc, artboard, images, { scale })).toDataURL();
}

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
        const draw = artboard.transparent ? clearThumbnail : renderThumbnail;
        const picture = await draw(doc, images, side, artboard).catch(() => null);
        if (picture && !stopped) setThumbnails((old) => new Map(old).set(artboard.id, picture));
      }
    })();
    return () => {
      stopped = true;
    };
  }, [doc, images, side]);
  return thumbnails;
}
