import type { TextContent } from "./content.ts";
import type { RunStyle } from "./run-style.ts";

/**
 * Text in its box: the one source for drawing, measuring, outlines, the caret and writers of files. Pixels of
 * the box, origin at its top left. `start` and `end` are offsets in the content's text.
 */
export interface TextLayout {
  readonly width: number;
  readonly height: number;
  readonly lines: readonly LayoutLine[];
  readonly dropCap: DropCapPlacement | null;
  readonly content: TextContent;
  /** What "fill" has multiplied all sizes by, the stroke's width too; 1 otherwise */
  readonly scale: number;
}

export interface LayoutLine {
  readonly top: number;
  readonly height: number;
  /** y of the letters' baseline */
  readonly baseline: number;
  readonly x: number;
  readonly width: number;
  /** From left to right */
  readonly segments: readonly LayoutSegment[];
  /** Up to where the next line starts, white space that isn't drawn included */
  readonly start: number;
  readonly end: number;
  /** The style of the line's height, and of letters typed into an empty line */
  readonly style: RunStyle;
  readonly rightToLeft: boolean;
  /** The column, or the whole box, that the line stands in */
  readonly column: { readonly x: number; readonly width: number };
}

/** Letters of one style and one direction. */
export interface LayoutSegment {
  readonly text: string;
  /** The same for drawing: where another style begins within an Arabic word, its letters go on joining */
  readonly drawn: string;
  readonly style: RunStyle;
  readonly x: number;
  readonly width: number;
  /** The size that the letters are drawn at */
  readonly drawSize: number;
  /** From the line's baseline down to the segment's own */
  readonly dy: number;
  readonly start: number;
  readonly rightToLeft: boolean;
}

/** Its baseline is a line's baseline further down; `start` to `end` are its letters. */
export interface DropCapPlacement {
  readonly text: string;
  readonly style: RunStyle;
  readonly x: number;
  readonly baseline: number;
  readonly size: number;
  readonly width: number;
  readonly start: number;
  readonly rightToLeft: boolean;
}
