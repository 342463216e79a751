import { contrastRatio, hexToRgbBytes } from "../../base/colour.ts";
import { createLayer } from "../layer-factory.ts";
import { fitText } from "../operations/fit-text.ts";
import type { GeneratedShape, Layer, LayerKind, LayerPatch } from "../records/index.ts";
import { findLibraryShape, makeLibraryShape } from "../shape-library/shape-library.ts";

/** How the words of a generated page are set, and the colours that it falls back to */
export interface PageLook {
  readonly ink: string;
  readonly muted: string;
  readonly heading: string;
  readonly body: string;
  readonly weight: number;
  readonly caps?: boolean;
  readonly italic?: boolean;
}

export interface PageRules {
  /** Of plain text, and of headings set in capitals and in small letters */
  readonly lineHeight: number;
  readonly capsSpacing: number;
  readonly spacing: number;
}

type Box = readonly [x: number, y: number, w: number, h: number];

/** Puts layers on a page, one above the other. All numbers are pixels of the page, from its top left. */
export class PageBuilder {
  readonly layers: Layer[] = [];
  readonly width: number;
  readonly height: number;
  readonly look: PageLook;
  readonly #rules: PageRules;
  #z = 10;

  constructor(width: number, height: number, look: PageLook, rules: PageRules) {
    this.width = width;
    this.height = height;
    this.look = look;
    this.#rules = rules;
  }

  add(kind: LayerKind, [x, y, w, h]: Box, fields: LayerPatch): Layer {
    const box = {
      x: (x / this.width) * 100,
      y: (y / this.height) * 100,
      w: (w / this.width) * 100,
      h: (h / this.height) * 100,
    };
    this.#z += 10;
    const made = createLayer(kind, { ...box, ...fields, z: this.#z });
    // The size that is asked for is the largest: a long name stays in its place, and its words stay whole.
    const layer = kind === "text" ? fitText(made, this) : made;
    this.layers.push(layer);
    return layer;
  }

  text(text: string, x: number, y: number, w: number, h: number, size: number, look: LayerPatch = {}): Layer {
    return this.add("text", [x, y, w, h], {
      name: text.slice(0, 30),
      text,
      fontFamily: this.look.body,
      fontSize: size,
      fontWeight: 400,
      color: this.look.ink,
      lineHeight: this.#rules.lineHeight,
      textAlign: "left",
      textSizing: "fixed",
      ...look,
    });
  }

  heading(
    text: string,
    x: number,
    y: number,
    w: number,
    h: number,
    size: number,
    look: LayerPatch = {},
  ): Layer {
    const { caps, heading, weight, italic } = this.look;
    return this.text(caps ? text.toUpperCase() : text, x, y, w, h, size, {
      fontFamily: heading,
      fontWeight: weight,
      fontStyle: italic ? "italic" : "normal",
      lineHeight: 1.05,
      letterSpacing: caps ? this.#rules.capsSpacing : this.#rules.spacing,
      ...look,
    });
  }

  rect(x: number, y: number, w: number, h: number, background: string, look: LayerPatch = {}): Layer {
    return this.add("shape", [x, y, w, h], { name: "Shape", shape: "rect", background, radius: 0, ...look });
  }

  ellipse(x: number, y: number, w: number, h: number, background: string, look: LayerPatch = {}): Layer {
    return this.add("shape", [x, y, w, h], { name: "Circle", shape: "ellipse", background, ...look });
  }

  /** A shape of the library, which stays one: its numbers can still be changed. */
  shape(
    kind: string,
    [x, y, w, h]: Box,
    fill: string,
    params: GeneratedShape["params"] = {},
    look: LayerPatch = {},
  ): Layer {
    const entry = findLibraryShape(kind)!;
    return this.add("vector", [x, y, w, h], {
      name: entry.name,
      path: makeLibraryShape(entry, params),
      fill,
      stroke: "none",
      strokeWidth: 0,
      gen: { kind, params },
      ...look,
    });
  }

  line(x: number, y: number, w: number, colour: string, thickness = 2): Layer {
    return this.rect(x, y, w, thickness, colour, { name: "Rule" });
  }

  /** Moves a layer down so that it stands in the middle of the height that it was given. */
  centre(layer: Layer, y: number, h: number): Layer {
    const moved = { ...layer, y: ((y + h / 2) / this.height) * 100 - layer.h / 2 };
    this.layers[this.layers.indexOf(layer)] = moved;
    return moved;
  }
}

/** 0..1, as quick as the eye judges flat colours */
export function lightness(colour: string): number {
  const [red, green, blue] = hexToRgbBytes(colour);
  return (0.299 * red + 0.587 * green + 0.114 * blue) / 255;
}

/** What small words need at least */
const readable = 3;

/** The first of the colours that can be read on the ground, or the one that can best */
export function readableOn(ground: string, ...colours: readonly string[]): string {
  const contrast = (colour: string) => contrastRatio(colour, ground);
  return (
    colours.find((colour) => contrast(colour) >= readable) ??
    colours.reduce((best, colour) => (contrast(colour) > contrast(best) ? colour : best))
  );
}

/** The first letter as it is read, with its accents; an emoji counts whole. */
export function firstLetter(text: string): string {
  const [first] = new Intl.Segmenter(undefined, { granularity: "grapheme" }).segment(text.trim());
  return first?.segment ?? "";
}
