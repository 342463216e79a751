import { useEffect, useRef, useState } from "react";
import { createStarterDocument, presetOfTemplate } from "../../design/templates/starter-document.ts";
import { type TemplateEntry, templateCatalog } from "../../design/templates/template-catalog.ts";
import { thumbnailOf } from "../thumbnails.ts";

/** CSS pixels */
const longestSide = 260;
const featured = 12;

/** Milliseconds after which a busy page draws the next one all the same */
const longestWait = 50;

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
    const draw = async () => {
      for (const template of templatesOf(filter)) {
        if (known.current.has(template.id)) continue;
        await idle();
        if (pass.current !== mine) return;
        const picture = await thumbnailOf(
          createStarterDocument(template, presetOfTemplate(template)),
          longestSide * devicePixelRatio,
        );
        if (pass.current !== mine) return;
        known.current.add(template.id);
        if (picture) setDrawn((old) => new Map(old).set(template.id, picture));
      }
    };
    void draw();
  }, [filter]);
  return drawn;
}

const idle = (): Promise<unknown> =>
  new Promise((resolve) => requestIdleCallback(resolve, { timeout: longestWait }));
