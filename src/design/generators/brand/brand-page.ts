import { lightness, PageBuilder } from "../page-builder.ts";
import type { BrandBrief } from "./brand-brief.ts";
import type { BrandStyle } from "./brand-styles.ts";

export const brandPageSize = { width: 1920, height: 1080 } as const;

const rules = { lineHeight: 1.35, capsSpacing: 2, spacing: -0.5 };

/** A page of a brand book while it is made. The brief's fonts are in its look already. */
export class BrandPage extends PageBuilder {
  readonly style: BrandStyle;
  readonly brief: BrandBrief;
  readonly colours: readonly string[];
  readonly paper: string;

  constructor(style: BrandStyle, brief: BrandBrief, paper: string = style.paper) {
    const look = {
      ...style,
      heading: brief.headingFont || style.heading,
      body: brief.bodyFont || style.body,
    };
    super(brandPageSize.width, brandPageSize.height, look, rules);
    this.style = style;
    this.brief = brief;
    this.paper = paper;
    this.colours = brandColours(style, brief);
  }

  /** The brand's colours in turn */
  colour(place: number): string {
    return this.colours[place % this.colours.length];
  }

  /** A small line in capitals */
  eyebrow(text: string, x: number, y: number, colour: string = this.style.muted, look = {}): void {
    this.text(text.toUpperCase(), x, y, Math.min(900, this.width - 60 - x), 30, 18, {
      fontWeight: 700,
      letterSpacing: 4,
      color: colour,
      ...look,
    });
  }
}

const most = 6;

export function brandColours(style: BrandStyle, { colours }: Pick<BrandBrief, "colours">): readonly string[] {
  const given = colours.filter(Boolean);
  return (given.length ? given : style.palette).slice(0, most);
}

/** The colour of words on a coloured ground */
export function inkOn(ground: string, style: BrandStyle): string {
  if (lightness(ground) <= 0.58) return "#ffffff";
  return lightness(style.ink) < 0.5 ? style.ink : "#151515";
}
