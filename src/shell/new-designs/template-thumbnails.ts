import { useEffect, useRef, useState } from "react";
import { idlePauses } from "../../base/idle.ts";
import { activeArtboard } from "../../design/document.ts";
import type { Design } from "../../design/records/index.ts";
import { createStarterDocument, presetOfTemplate } from "../../design/templates/starter-document.ts";
import { type TemplateEntry, templateCatalog } from "../../design/templates/template-catalog.ts";
import { layerInkBounds } from "../../render/artboard/ink-bounds.ts";
import { preloadPictures } from "../../render/artboard/preload.ts";
import { shellImages, thumbnailOf } from "../thumbnails.ts";

/** CSS pixels */
const longestSide = 260;
const featured = 12;

const lookAhead = 2;

export const templatesOf = (filter: string): readonly TemplateEntry[] =>
  filter === "Featured"
    ? templateCatalog.slice(0, featured)
    : templateCatalog.filter(({ category }) => category === filter);

/**
 * True pictures of the listed templates by their ids, drawn one by one while the page has nothing else to do. A new
 * filter ends the pass before it; null, when no templates show, lets it finish.
 */
export function useTemplateThumbnails(filter: string | null): ReadonlyMap<string, string> {
  const [drawn, setDrawn] = useState<ReadonlyMap<string, string>>(new Map());
  const known = useRef(new Set<string>());
  const pass = useRef(0);
  useEffect(() => () => void (pass.current = -1), []);
  useEffect(() => {
    if (filter === null) return;
    const mine = ++pass.current;
    const pause = idlePauses();
    const draw = async () => {
      const missing = templatesOf(filter).filter(({ id }) => !known.current.has(id));
      const ready: Prepared[] = [];
      for (const [place, { id }] of missing.entries()) {
        // Pictures and fonts of the next ones arrive while this one is drawn.
        for (const template of missing.slice(ready.length, place + lookAhead)) {
          await pause();
          if (pass.current !== mine) return;
          ready.push(prepare(template));
        }
        const { design, arrived } = ready[place];
        await arrived;
        await layOutWords(design, pause);
        if (pass.current !== mine) return;
        const picture = await thumbnailOf(design, longestSide * devicePixelRatio, pause);
        if (pass.current !== mine) return;
        known.current.add(id);
        if (picture) setDrawn((old) => new Map(old).set(id, picture));
      }
    };
    void draw();
  }, [filter]);
  return drawn;
}

interface Prepared {
  readonly design: Design;
  /** Settles when pictures and fonts are there */
  readonly arrived: Promise<unknown>;
}

function prepare(template: TemplateEntry): Prepared {
  const design = createStarterDocument(template, presetOfTemplate(template));
  return { design, arrived: preloadPictures(design, shellImages, [activeArtboard(design)]) };
}

/** Measuring letters takes as long as drawing them. The drawing finds what was done beforehand. */
async function layOutWords(design: Design, pause: () => Promise<void>): Promise<void> {
  for (const board of design.artboards) {
    for (const layer of board.layers) {
      if (layer.kind !== "text") continue;
      await pause();
      layerInkBounds(layer, board, { design });
    }
  }
}
