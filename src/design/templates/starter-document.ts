/*
 * Builds the first design from a catalogue entry and a canvas preset. Magazines go to a builder of
 * their own; for the rest, one draft is made per artboard and only the first can get layers. Those
 * layers start as a layout picked by id or category, take in the template's own content, and are
 * then turned into real layers.
 */
import { clamp } from "../../base/maths.ts";
import { type ArtboardDraft, designFromArtboards } from "../document.ts";
import { isMagazineTemplate } from "../magazines.ts";
import type { CanvasPreset, Design, Layer } from "../records/index.ts";
import { canvasPresetById } from "../sizes/canvas-presets.ts";
import { buildMagazineDocument } from "./magazine/magazine-document.ts";
import { blankTemplate, type TemplateEntry } from "./template-catalog.ts";
import { withContent } from "./template-content.ts";
import { layersFromSpecs } from "./template-layers.ts";
import { type TemplateLayout, templateLayouts } from "./template-layouts.ts";

const mostArtboards = 30;

/** The size that a template is made at when nobody picked another. */
export const presetOfTemplate = ({ preset }: TemplateEntry): CanvasPreset =>
  canvasPresetById(preset ?? "instagram-portrait");

/**
 * The first version of a new design: artboards of the preset's size, the first of them with the template's layers, or
 * a whole magazine.
 */
export function createStarterDocument(template: TemplateEntry, preset: CanvasPreset): Design {
  if (isMagazineTemplate(template)) {
    // Both tests must hold, so a post size or another print size gives way to letter paper.
    const isPageSize = preset.group === "Print" && preset.id.startsWith("magazine");
    return buildMagazineDocument(template, isPageSize ? preset : canvasPresetById("magazine-letter"));
  }
  const { width, height, artboards = 1 } = preset;
  // Rounded first, so that the count is whole: 0 gives one artboard, 2.6 gives three and 50 gives
  // thirty.
  const count = clamp(Math.round(artboards), 1, mostArtboards);
  const blank = template.id === blankTemplate.id;
  const drafts = Array.from(
    { length: count },
    (_, place): ArtboardDraft => ({
      name: artboardName(preset, place, count),
      width,
      height,
      background: template.paper,
      backgroundAlt: blank ? "#f3eae5" : template.paper,
      layers: place ? [] : buildTemplateLayers(template, preset),
    }),
  );
  return designFromArtboards(drafts, preset);
}

/**
 * Feed is tested before carousel, so it decides the name when a preset has both. A feed of one is
 * marked as first, not last.
 */
function artboardName({ name, feed, carousel }: CanvasPreset, place: number, count: number): string {
  const number = place + 1;
  if (feed) return `Post ${number}${place === 0 ? " · post first" : number === count ? " · post last" : ""}`;
  if (carousel) return `Slide ${number}`;
  return count > 1 ? `Page ${number}` : name;
}

function buildTemplateLayers(template: TemplateEntry, page: CanvasPreset): readonly Layer[] {
  // Without this the category Blank, which has no layout, would fall through to Launch.
  if (template.id === blankTemplate.id) return [];
  return layersFromSpecs(withContent(templateLayerBuilder(template)(template), template, page));
}

/** Categories without a layout of their own */
const layoutOfCategory: Readonly<Record<string, keyof typeof templateLayouts>> = {
  Reader: "Review",
  "Book Club": "Launch",
  Author: "Launch",
  Social: "Quote",
  Pinterest: "Launch",
  Stats: "Wraps",
  Memories: "Wraps",
  Challenges: "Wraps",
  "Book Promo": "ARC",
};

export function templateLayerBuilder({ id, category }: TemplateEntry): TemplateLayout {
  // This entry is listed under Launch, so its layout can only be picked by id.
  if (id === "author-countdown") return templateLayouts.Countdown;
  // Object.hasOwn keeps inherited keys such as toString from passing as layouts. Review is found
  // directly, Reader is mapped to Review, and an unknown category ends at Launch.
  const own = Object.hasOwn(templateLayouts, category) && category !== "Countdown";
  return templateLayouts[
    own ? (category as keyof typeof templateLayouts) : (layoutOfCategory[category] ?? "Launch")
  ];
}
