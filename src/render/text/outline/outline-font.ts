import type { Font } from "fontkit";
import { clamp, lerp } from "../../../base/maths.ts";
import { lettersOf } from "../../../design/text/words.ts";
import { mirrored } from "../bidi.ts";
import { joinedEnd } from "../measure.ts";
import { emboldenLetter } from "./embolden.ts";
import type { PathCommand } from "./path-command.ts";

export interface LetterOptions {
  /** On unless false, as are ligatures */
  readonly kerning?: boolean | undefined;
  readonly ligatures?: boolean | undefined;
  /** In ems */
  readonly letterSpacing?: number | undefined;
  readonly caps?: "small" | "all-small" | undefined;
  readonly rightToLeft?: boolean | undefined;
}

/** The letters of one style as shapes, set as the page sets them. */
export interface OutlineFont {
  readonly familyName: string;
  readonly unitsPerEm: number;
  readonly ascender: number;
  readonly descender: number;
  advanceWidth(text: string, size: number, options?: LetterOptions): number;
  /** `x` is where the pen starts, `y` the baseline */
  commands(text: string, x: number, y: number, size: number, options?: LetterOptions): PathCommand[];
  /** Signs that none of the style's files has, and letters of which no file has all accents */
  missing(text: string): string[];
  /** The same style with letters of another font where it has none */
  lentBy(part: FontPart): OutlineFont;
}

/** How the page makes up for what a family lacks */
export interface MadeUpStyle {
  readonly bold: boolean;
  readonly italic: boolean;
}

/** Part of a style: the file whose letters it has, or for want of one the first. */
export interface FontPart {
  readonly font: Font;
  /** Whether the page looks for this character here */
  readonly covers: (point: number) => boolean;
}

interface PlacedGlyph {
  readonly glyph: ReturnType<Font["getGlyph"]>;
  /** Ems from the start of the text */
  readonly x: number;
  readonly y: number;
  /** Ems for each unit of the font */
  readonly scale: number;
}

export function createOutlineFont(parts: readonly FontPart[], madeUp: MadeUpStyle): OutlineFont {
  const first = parts[0].font;
  const partFor = (letter: string): Font => {
    const whole = parts.filter(({ font }) => hasAll(font, letter));
    return (whole.findLast((part) => part.covers(letter.codePointAt(0)!)) ?? whole[0])?.font ?? first;
  };

  function setText(
    text: string,
    size: number,
    options: LetterOptions,
  ): { glyphs: PlacedGlyph[]; advance: number } {
    const glyphs: PlacedGlyph[] = [];
    let pen = 0;
    // As the page has it, small capitals are of whole pixels.
    const smallCapital = Math.round(0.7 * size) / size;
    const seen = text.replace(unseenAlone, "");
    const stretches = stretchesOf(
      options.rightToLeft ? mirrored(seen) : seen,
      smallCapital,
      options,
      partFor,
    );
    for (const stretch of options.rightToLeft ? stretches.reverse() : stretches) {
      const { font, features } = stretch;
      const scale = stretch.size / font.unitsPerEm;
      const direction = options.rightToLeft ? "rtl" : "ltr";
      const run = font.layout(stretch.text, features, null, null, direction);
      for (const [index, glyph] of run.glyphs.entries()) {
        const { xAdvance, xOffset, yOffset } = run.positions[index];
        glyphs.push({ glyph, x: pen + xOffset * scale, y: yOffset * scale, scale });
        pen += xAdvance * scale;
        const letters = String.fromCodePoint(...glyph.codePoints);
        if (xAdvance && options.letterSpacing && !joinedEnd.test(letters)) pen += options.letterSpacing;
      }
    }
    return { glyphs, advance: pen };
  }

  return {
    familyName: first.familyName ?? "",
    unitsPerEm: first.unitsPerEm,
    ascender: first.ascent,
    descender: first.descent,
    advanceWidth(text, size, options = {}) {
      const last = text.at(-1) ?? "";
      const gap = last && !joinedEnd.test(last) ? (options.letterSpacing ?? 0) : 0;
      return (setText(text, size, options).advance - gap) * size;
    },
    commands(text, x, y, size, options = {}) {
      return setText(text, size, options).glyphs.flatMap((placed) => {
        const unit = placed.scale * size;
        const slant = madeUp.italic ? 0.25 : 0;
        const letter = glyphCommands(placed.glyph, (px, py) => ({
          x: x + placed.x * size + (px + py * slant) * unit,
          y: y - placed.y * size - py * unit,
        }));
        return madeUp.bold ? emboldenLetter(letter, size * madeUpBoldness(size)) : letter;
      });
    },
    missing(text) {
      const isHere = (letter: string) => parts.some(({ font }) => hasAll(font, letter));
      const lacking = [...new Set(lettersOf(text))].flatMap((letter) => {
        if (isHere(letter)) return [];
        const signs = Array.from(letter).filter((sign) => !/\p{M}/u.test(sign) && !isHere(sign));
        return signs.length ? signs : letter;
      });
      return [...new Set(lacking)];
    },
    lentBy: (part) => createOutlineFont([...parts, part], madeUp),
  };
}

/** Signs for line ends and directions: the page kerns and joins letters across them. */
const unseenAlone = /[\u00ad\u200b\u200e\u200f\u2060\ufeff]/g;

/** Neither white space nor what only changes its neighbours needs a shape. */
const unseen = /[\s\p{C}\p{Variation_Selector}]/u;

const hasAll = (font: Font, letter: string): boolean =>
  Array.from(letter).every((sign) => unseen.test(sign) || font.hasGlyphForCodePoint(sign.codePointAt(0)!));

/** Growth on each side, in ems: the page makes small letters a little bolder than large ones. */
const madeUpBoldness = (size: number): number => lerp(1 / 48, 1 / 64, clamp((size - 9) / 27, 0, 1));

interface Stretch {
  readonly text: string;
  readonly font: Font;
  /** Ems */
  readonly size: number;
  readonly features: Record<string, boolean>;
}

/** Cuts a text where its letters come from another file, or are made small capitals. */
function stretchesOf(
  text: string,
  smallCapital: number,
  options: LetterOptions,
  partFor: (letter: string) => Font,
): Stretch[] {
  const { kerning, ligatures, letterSpacing, caps } = options;
  const joined = ligatures !== false && !letterSpacing;
  const stretches: Stretch[] = [];
  for (const letter of lettersOf(text)) {
    const capital = caps ? letter.toUpperCase() : letter;
    const font = partFor(letter);
    const drawn = caps && font.availableFeatures.includes("smcp");
    const small = caps && !drawn && (caps === "all-small" || capital !== letter);
    const next: Stretch = {
      text: small ? capital : letter,
      font,
      size: small ? smallCapital : 1,
      features: {
        kern: kerning !== false,
        ...(!joined && { liga: false, clig: false }),
        ...(drawn && { smcp: true, c2sc: caps === "all-small" }),
      },
    };
    const last = stretches.at(-1);
    if (last && last.font === next.font && last.size === next.size) {
      stretches[stretches.length - 1] = { ...last, text: last.text + next.text };
    } else stretches.push(next);
  }
  return stretches;
}

function glyphCommands(
  glyph: PlacedGlyph["glyph"],
  place: (x: number, y: number) => { x: number; y: number },
): PathCommand[] {
  return glyph.path.commands.map(({ command, args }): PathCommand => {
    const [a = 0, b = 0, c = 0, d = 0, e = 0, f = 0] = args;
    const p = place(a, b);
    switch (command) {
      case "moveTo":
        return { type: "M", ...p };
      case "lineTo":
        return { type: "L", ...p };
      case "quadraticCurveTo":
        return { type: "Q", x1: p.x, y1: p.y, ...place(c, d) };
      case "bezierCurveTo": {
        const q = place(c, d);
        return { type: "C", x1: p.x, y1: p.y, x2: q.x, y2: q.y, ...place(e, f) };
      }
      default:
        return { type: "Z" };
    }
  });
}
