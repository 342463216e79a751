/*
 * Builds the first document of a new design from a size, for a logo or from a template, and hands
 * it to `openDesignTab`, whose id is returned. No path is passed on, so these designs have no file
 * until they are saved.
 */
import { designFromArtboards } from "../../design/document.ts";
import type { CanvasPreset, SizeSpec } from "../../design/records/index.ts";
import { createStarterDocument } from "../../design/templates/starter-document.ts";
import { blankTemplate, type TemplateEntry } from "../../design/templates/template-catalog.ts";
import { openDesignTab } from "./tabs.ts";

/** Artboards of one size in a new tab. */
export function newFromSizeSpec(spec: SizeSpec, persona?: string): string {
  const { name, count, width, height, background, print, carousel, feed } = spec;
  // A feed wins over a carousel. Three slides become “Slide 1” to “Slide 3”, while a single
  // artboard keeps the name of its size.
  const page = feed ? "Post" : carousel ? "Slide" : "Page";
  const artboards = Array.from({ length: count }, (_, place) => ({
    name: count > 1 ? `${page} ${place + 1}` : name,
    width,
    height,
    background,
    ...(print && { print }),
  }));
  return openDesignTab({
    doc: designFromArtboards(artboards, spec),
    title: name === "Custom" ? "Untitled design" : name,
    persona: persona ?? (print && "layout"),
  });
}

export function newLogoDesign(name: string, width: number, height: number): string {
  const artboard = { name, width, height, background: "#ffffff", transparent: true };
  return openDesignTab({ doc: designFromArtboards([artboard]), title: name, persona: "logo" });
}

/** The first version that the template gives at that size, in a new tab. */
export function newFromTemplate(template: TemplateEntry, preset: CanvasPreset): string {
  // Only the blank template is named after the preset, cut before its first “ · ”: “Story · Tall”
  // gives “Story”.
  return openDesignTab({
    doc: createStarterDocument(template, preset),
    title: template === blankTemplate ? preset.name.replace(/ · .*/, "") : template.name,
    templateID: template.id,
    preset: preset.id,
  });
}
