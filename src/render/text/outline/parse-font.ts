import type { Font } from "fontkit";

/** The parser is large, and only outlines and added font files need it: it comes with the first of them. */
export async function parseFont(bytes: Uint8Array): Promise<Font> {
  const { create } = await import("fontkit");
  const font = create(bytes);
  // A collection's first font is its regular one.
  return "fonts" in font ? font.fonts[0] : font;
}
