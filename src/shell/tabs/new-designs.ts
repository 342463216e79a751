import { designFromArtboards } from "../../design/document.ts";
import type { SizeSpec } from "../../design/records/index.ts";
import { openDesignTab } from "./tabs.ts";

/** Artboards of one size in a new tab. */
export function newFromSizeSpec(spec: SizeSpec, persona?: string): string {
  const { name, count, width, height, background, print, carousel, feed } = spec;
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
