/*
 * Picks the catalogue entries that belong to a filter and asks for their thumbnails. The template
 * tiles make their choice with the same function, and tile and picture meet by the template's id.
 */
import { useMemo } from "react";
import { createStarterDocument, presetOfTemplate } from "../../design/templates/starter-document.ts";
import { type TemplateEntry, templateCatalog } from "../../design/templates/template-catalog.ts";
import { useThumbnails } from "./thumbnails-when-idle.ts";

const featured = 12;

/**
 * A name that is no template's category gives an empty list, not an error.
 */
export const templatesOf = (filter: string): readonly TemplateEntry[] =>
  filter === "Featured"
    ? templateCatalog.slice(0, featured)
    : templateCatalog.filter(({ category }) => category === filter);

/** Pictures of the templates under the filter; null when no templates show */
export function useTemplateThumbnails(filter: string | null): ReadonlyMap<string, string> {
  // `useThumbnails` begins a new pass whenever the list is another object. Without the memo, each
  // finished picture would cause a render, and that render would end the pass.
  const list = useMemo(
    () =>
      filter === null
        ? null
        : templatesOf(filter).map((template) => ({
            id: template.id,
            make: () => createStarterDocument(template, presetOfTemplate(template)),
          })),
    [filter],
  );
  return useThumbnails(list);
}
