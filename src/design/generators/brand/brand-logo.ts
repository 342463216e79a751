import { firstLetter, lightness } from "../page-builder.ts";
import { type BrandPage, inkOn } from "./brand-page.ts";

export const logoAssetID = "brand-logo";

/** Either in the brand's colours, or in one that stands out on the ground named */
export type LogoVariant = "primary" | "reverse" | { readonly ground: string };

/** The brand's logo in a box: its picture, else a round mark with the first letter and the name beside it */
export function drawBrandLogo(
  page: BrandPage,
  x: number,
  y: number,
  w: number,
  h: number,
  variant: LogoVariant = "primary",
): void {
  const { style, brief } = page;
  if (brief.logo) {
    page.add("image", [x, y, w, h], {
      name: "Logo",
      assetID: logoAssetID,
      fit: "contain",
      position: "center",
    });
    return;
  }
  const isPrimary = variant === "primary";
  const colour = isPrimary
    ? style.ink
    : variant === "reverse"
      ? style.onDark
      : blackOrWhiteOn(variant.ground);
  const size = Math.min(h, 0.3 * w);
  const top = y + (h - size) / 2;
  const mark = isPrimary ? page.colour(0) : colour;
  page.ellipse(x, top, size, size, mark, { name: "Logo mark" });
  const initial = page.heading(firstLetter(brief.name), x, top, size, size, 0.56 * size, {
    name: "Logo initial",
    textAlign: "center",
    color: isPrimary ? inkOn(mark, style) : blackOrWhiteOn(mark),
  });
  // Capitals stand a little high in their line.
  page.centre(initial, top + 0.03 * size, size);
  const room = w - 1.22 * size;
  // A long name takes two lines, or nobody could read it.
  const lines = brief.name.length > 24 && brief.name.trim().includes(" ") ? 2 : 1;
  const letters = Math.min(0.5 * size, (lines * room) / Math.max(4, 0.56 * brief.name.length));
  const word = page.heading(brief.name, x + 1.22 * size, y, room, 1.2 * lines * letters, letters, {
    name: "Wordmark",
    color: colour,
  });
  page.centre(word, y, h);
}

const blackOrWhiteOn = (ground: string): string => (lightness(ground) > 0.5 ? "#111111" : "#ffffff");
