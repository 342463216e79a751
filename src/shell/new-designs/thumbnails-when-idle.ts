import { useEffect, useRef, useState } from "react";
import { idlePauses } from "../../base/idle.ts";
import { activeArtboard } from "../../design/document.ts";
import type { Design } from "../../design/records/index.ts";
import { layerInkBounds } from "../../render/artboard/ink-bounds.ts";
import { preloadPictures } from "../../render/artboard/preload.ts";
import { shellImages, thumbnailOf } from "../thumbnails.ts";

/** A design that is made when its turn comes; one that takes long awaits `pause` between its pieces. */
export interface Drawable {
  readonly id: string;
  make(pause: () => Promise<void>): Design | Promise<Design>;
}

/** CSS pixels */
const usualSide = 260;

const lookAhead = 2;

/**
 * True pictures of the listed designs by their ids, drawn one by one while the page has nothing else to do. A new list
 * ends the pass before it; null, when none shows, lets it finish.
 */
export function useThumbnails(
  list: readonly Drawable[] | null,
  longestSide = usualSide,
): ReadonlyMap<string, string> {
  const [drawn, setDrawn] = useState<ReadonlyMap<string, string>>(new Map());
  const known = useRef(new Set<string>());
  const pass = useRef(0);
  useEffect(() => () => void (pass.current = -1), []);
  useEffect(() => {
    if (list === null) return;
    const mine = ++pass.current;
    const pause = idlePauses();
    const draw = async () => {
      const missing = list.filter(({ id }) => !known.current.has(id));
      const ready: Promise<Design | null>[] = [];
      for (const [place, { id }] of missing.entries()) {
        // Pictures and fonts of the next ones arrive while this one is drawn.
        for (const next of missing.slice(ready.length, place + lookAhead)) {
          await pause();
          if (pass.current !== mine) return;
          ready.push(prepare(next, pause).catch(() => null));
        }
        const design = await ready[place];
        if (design) await layOutWords(design, pause);
        if (pass.current !== mine) return;
        const picture = design && (await thumbnailOf(design, longestSide * devicePixelRatio, pause));
        if (pass.current !== mine) return;
        known.current.add(id);
        if (picture) setDrawn((old) => new Map(old).set(id, picture));
      }
    };
    void draw();
  }, [list, longestSide]);
  return drawn;
}

/** The design, once its pictures and fonts are there */
async function prepare({ make }: Drawable, pause: () => Promise<void>): Promise<Design> {
  const design = await make(pause);
  await preloadPictures(design, shellImages, [activeArtboard(design)]);
  return design;
}

/** Measuring letters takes as long as drawing them. The drawing finds what was done beforehand. */
async function layOutWords(design: Design, pause: () => Promise<void>): Promise<void> {
  const board = activeArtboard(design);
  for (const layer of board.layers) {
    if (layer.kind !== "text") continue;
    await pause();
    layerInkBounds(layer, board, { design });
  }
}
