import { useEffect, useState } from "react";
import { errorText } from "../../base/error-text.ts";
import type { Artboard, Design } from "../../design/records/index.ts";
import { notify } from "../../kit/index.ts";
import type { ImageCache } from "../../render/image-cache.ts";
import {
  coverMockupScenes,
  loadMockupFonts,
  type MockupCover,
  renderCoverMockup,
} from "../../render/mockups/cover-mockups.ts";
import { coverPictures } from "./cover-pictures.ts";

const thumbnailWidth = 220;

/** Those of an earlier artboard stay until the new ones are drawn; `of` names the one that they show. */
export function useCoverPictures(
  design: Design,
  artboard: Artboard,
  images: ImageCache,
): { readonly cover: MockupCover | null; readonly of: string | null } {
  const [drawn, setDrawn] = useState<{ cover: MockupCover | null; of: string | null }>({
    cover: null,
    of: null,
  });
  useEffect(() => {
    let newest = true;
    Promise.all([coverPictures(design, artboard, images), loadMockupFonts()]).then(
      ([pictures]) => newest && setDrawn({ cover: pictures, of: artboard.id }),
      (error) => newest && notify(errorText(error, "The artboard couldn't be drawn for its mockups.")),
    );
    return () => {
      newest = false;
    };
  }, [design, artboard, images]);
  return drawn;
}

/** A small picture of every scene by its id, drawn one at a time so that the dialog stays quick. */
export function useSceneThumbnails(cover: MockupCover | null, backdrop: string): ReadonlyMap<string, string> {
  const [drawn, setDrawn] = useState<ReadonlyMap<string, string>>(new Map());
  useEffect(() => {
    if (!cover) return;
    let place = 0;
    let next = requestIdleCallback(draw);
    function draw() {
      const scene = coverMockupScenes[place++];
      const whole = renderCoverMockup(scene, cover!, backdrop);
      const small = document.createElement("canvas");
      small.width = thumbnailWidth;
      small.height = Math.round((thumbnailWidth * scene.height) / scene.width);
      const context = small.getContext("2d")!;
      context.imageSmoothingQuality = "high";
      context.drawImage(whole, 0, 0, small.width, small.height);
      const picture = small.toDataURL("image/jpeg", 0.7);
      setDrawn((old) => new Map(old).set(scene.id, picture));
      if (place < coverMockupScenes.length) next = requestIdleCallback(draw);
    }
    return () => cancelIdleCallback(next);
  }, [cover, backdrop]);
  return drawn;
}
