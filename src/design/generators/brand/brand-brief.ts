import type { BrandStyle } from "./brand-styles.ts";

/** What somebody tells about the brand */
export interface BrandBrief {
  readonly name: string;
  readonly tagline: string;
  readonly mission: string;
  /** Up to three words; some may be empty. */
  readonly voice: readonly string[];
  readonly website?: string;
  /** The first is the main one; none at all are those of the style. */
  readonly colours: readonly string[];
  readonly headingFont?: string | undefined;
  readonly bodyFont?: string | undefined;
  /** A picture in the store, or null for a drawn logo */
  readonly logo: { readonly src: string; readonly isDrawing: boolean } | null;
}

export const defaultBrandBrief = (style: BrandStyle): BrandBrief => ({
  name: "Marshwater Books",
  tagline: "Stories worth staying up for",
  mission: "",
  voice: [],
  colours: style.palette,
  logo: null,
});
