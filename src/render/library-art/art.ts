import { radians } from "../../base/maths.ts";
import { type ChromeName, castInChrome } from "./pens/chrome.ts";
import { type MetalName, paintWithGold, stampInFoil, stampShapes } from "./pens/foil.ts";
import { drawInInk, drawInPencil } from "./pens/ink.ts";
import { fitted, type Mark, marksOf } from "./pens/marks.ts";
import { cutFromPrint, drawWithSpot, etchOnOldPaper, sketchInColour } from "./pens/mixed.ts";
import { inPalette, tinted } from "./pens/palette.ts";
import { cutFromPaper, makeSticker, paintFlat, paintOutlined } from "./pens/paper.ts";
import { type Inks, printInTwoInks } from "./pens/print.ts";
import { type Context, sheet } from "./pens/sheet.ts";
import { paintInWater } from "./pens/watercolour.ts";
import { type BloomColour, type BloomKind, paintBloom } from "./plants/blooms.ts";
import { type FrondKind, type Green, paintFrond } from "./plants/fronds.ts";
import { type ColoursOf, type SubjectName, subjects } from "./subjects/index.ts";
import type { Subject, SubjectPen } from "./subjects/subject.ts";

/** Something that can be painted at any size. Its own size is in units; most have 400 by 400. */
export interface Art {
  readonly width: number;
  readonly height: number;
  /** What it shows, in words that people search for */
  readonly words: readonly string[];
  /** Names what stands in it and by which pen, so that no pack shows the same twice */
  readonly shows?: string;
  /** Fills a cover and needs the pixels for it */
  readonly fills?: boolean;
  /** `scale` is pixels a unit. */
  paint(scale: number): OffscreenCanvas;
}

/** Units around a motif, for outlines and shadows */
const rim = 18;

type Paint = (marks: readonly Mark[], scale: number) => OffscreenCanvas;

/** Each pen paints the marks of a drawing in a box of 400. */
const plainPens = {
  water: paintInWater,
  gilt: paintWithGold,
  ink: drawInInk,
  wash: (marks, scale) => drawInInk(marks, scale, 400, { wash: 0.85 }),
  etched: etchOnOldPaper,
  sketch: sketchInColour,
  pencil: drawInPencil,
  cut: cutFromPaper,
  flat: paintFlat,
  sticker: makeSticker,
} satisfies Record<string, Paint>;

export type PenName = keyof typeof plainPens;

interface Look<Name extends SubjectName> {
  readonly colours?: ColoursOf<Name>;
  /** Every field takes the nearest of these colours. */
  readonly palette?: readonly string[];
  /** Drawn towards one colour by a share */
  readonly tint?: readonly [colour: string, share: number];
}

function motif<Name extends SubjectName>(pen: string, name: Name, look: Look<Name>, paint: Paint): Art {
  const subject = subjects[name] as Subject;
  return {
    width: 400,
    height: 400,
    words: subject.words,
    shows: `${name} ${pen}`,
    paint(scale) {
      let marks = fitted(marksOf(subject, look.colours as Record<string, string>), rim);
      if (look.palette) marks = inPalette(marks, look.palette);
      if (look.tint) marks = tinted(marks, ...look.tint);
      return paint(marks, scale);
    },
  };
}

export const by =
  (pen: PenName) =>
  <Name extends SubjectName>(name: Name, look: Look<Name> = {}): Art =>
    motif(pen, name, look, plainPens[pen]);

export const water = by("water");
export const gilt = by("gilt");
export const ink = by("ink");
export const wash = by("wash");
export const etched = by("etched");
export const sketch = by("sketch");
export const pencil = by("pencil");
export const cut = by("cut");
export const flat = by("flat");
export const sticker = by("sticker");

export const foil = <Name extends SubjectName>(
  name: Name,
  metal: MetalName = "gold",
  look: Look<Name> = {},
): Art => motif("foil", name, look, (marks, scale) => stampInFoil(marks, scale, 400, { metal }));

export const chrome = <Name extends SubjectName>(name: Name, surroundings: ChromeName = "sky"): Art =>
  motif("chrome", name, {}, (marks, scale) => castInChrome(marks, scale, 400, surroundings));

export const print = <Name extends SubjectName>(name: Name, inks?: Inks, look: Look<Name> = {}): Art =>
  motif("print", name, look, (marks, scale) => printInTwoInks(marks, scale, 400, inks && { inks }));

export const outlined = <Name extends SubjectName>(
  name: Name,
  look: Look<Name> = {},
  line = "#3a2230",
): Art => motif("outlined", name, look, (marks, scale) => paintOutlined(marks, scale, 400, { line }));

export const spot = <Name extends SubjectName>(name: Name, colour: string): Art =>
  motif("spot", name, {}, (marks, scale) => drawWithSpot(marks, scale, 400, { spot: colour }));

export const printed = <Name extends SubjectName>(name: Name, colour?: string): Art =>
  motif("printed", name, {}, (marks, scale) =>
    cutFromPrint(marks, scale, 400, colour ? { ink: colour } : {}),
  );

/** Watercolour with lines of another metal than gold */
export const silvered = <Name extends SubjectName>(
  name: Name,
  metal: MetalName = "silver",
  look: Look<Name> = {},
): Art => motif("gilt", name, look, (marks, scale) => paintWithGold(marks, scale, 400, { metal }));

/** Brown lines over fields of sand and one earth colour */
export const boho = <Name extends SubjectName>(name: Name, colour: string): Art =>
  motif("boho", name, {}, (marks, scale) =>
    drawWithSpot(marks, scale, 400, { spot: colour, ink: "#4a2c22", paper: "#f7ead6" }),
  );

/** Pen and ink in the two colours of a printed label */
export const engraved = <Name extends SubjectName>(name: Name, line: string, paper: string): Art =>
  motif("engraved", name, {}, (marks, scale) => drawInInk(marks, scale, 400, { ink: line, paper }));

/** Ornament of metal: everything drawn is leaf, and black cuts it away again. */
export const stamped = (words: string, draw: (pen: SubjectPen) => void, metal: MetalName = "gold"): Art =>
  drawn((marks, scale) => stampShapes(marks, scale, metal), words, draw);

/** Shapes of polished metal */
export const cast = (words: string, draw: (pen: SubjectPen) => void, surroundings: ChromeName = "sky"): Art =>
  drawn((marks, scale) => castInChrome(marks, scale, 400, surroundings), words, draw);

/** Shapes of plain colour with the grain of printed paper */
export const shape = (words: string, draw: (pen: SubjectPen) => void, grain = 14): Art =>
  drawn((marks, scale) => paintFlat(marks, scale, 400, grain), words, draw);

/** Shapes of the moment, drawn for one piece alone, by any pen */
export const drawn = (pen: PenName | Paint, words: string, draw: (pen: SubjectPen) => void): Art => ({
  width: 400,
  height: 400,
  words: words.split(", "),
  paint: (scale) =>
    (typeof pen === "string" ? plainPens[pen] : pen)(marksOf({ words: [], colours: {}, draw }), scale),
});

export const bloom = (kind: BloomKind, colour: BloomColour, seed = 4, leaves = 0): Art =>
  kept(`${kind} ${colour} ${seed} ${leaves}`, () => ({
    width: 400,
    height: 400,
    words: [kind, "flower", "botanical"],
    shows: `${kind} ${colour} painted`,
    paint: (scale) => paintBloom(kind, colour, scale, { seed, leaves }),
  }));

export const frond = (kind: FrondKind, colour: Green, seed = 3): Art =>
  kept(`${kind} ${colour} ${seed}`, () => ({
    width: 248,
    height: 400,
    words: [kind, "leaves", "branch", "botanical"],
    shows: `${kind} ${colour} painted`,
    paint: (scale) => paintFrond(kind, colour, scale, seed),
  }));

/** One piece asked for twice is the same, so that a wreath paints each of its leaves once. */
const arts = new Map<string, Art>();
function kept(name: string, make: () => Art): Art {
  const art = arts.get(name) ?? make();
  arts.set(name, art);
  return art;
}

const paintings = new Map<Art, Map<number, OffscreenCanvas>>();

/** The art at this scale or a little larger, painted once until `forgetPaintings` */
export function paintedAt(art: Art, scale: number): OffscreenCanvas {
  const step = 2 ** (Math.ceil(Math.log2(scale) * 3) / 3);
  const own = paintings.get(art) ?? new Map<number, OffscreenCanvas>();
  paintings.set(art, own);
  const canvas = own.get(step) ?? art.paint(step);
  own.set(step, canvas);
  return canvas;
}

export const forgetPaintings = (): void => paintings.clear();

/** Where a part of an arrangement lies: its anchor, its height in units, its turn in degrees */
export type Placed = readonly [
  art: Art,
  x: number,
  y: number,
  height: number,
  turn?: number,
  /** What stands on the anchor: 0 its head, 0.5 its middle, 0.97 the foot of a stem */
  foot?: number,
  flip?: -1 | 1,
];

/** Pieces laid over one another, each with a breath of shadow */
export const laid = (
  [width, height]: readonly [number, number],
  parts: readonly Placed[],
  { shadow = 0.2, words = [] }: { shadow?: number; words?: readonly string[] } = {},
): Art => ({
  width,
  height,
  words: words.length ? words : [...new Set(parts.flatMap(([art]) => art.words.slice(0, 2)))],
  shows: parts
    .map(([art]) => art.shows)
    .filter((shows) => shows && !shows.endsWith("painted"))
    .join(" + "),
  paint(scale) {
    const [canvas, context] = sheet(width * scale, height * scale);
    for (const [art, x, y, size, turn = 0, foot = 0.5, flip = 1] of parts) {
      const part = paintedAt(art, (scale * size) / art.height);
      const share = (size * scale) / part.height;
      context.save();
      context.translate(x * scale, y * scale);
      context.rotate(radians(turn));
      context.scale(share * flip, share);
      if (shadow) {
        context.shadowColor = `rgb(26 16 24 / ${shadow})`;
        context.shadowBlur = 2.4 * scale;
        context.shadowOffsetY = 1 * scale;
      }
      context.drawImage(part, -part.width / 2, -part.height * foot);
      context.restore();
    }
    return canvas;
  },
});

/** Art on a ground of its own; `under` paints it in units. */
export const on = (under: (context: Context) => void, art: Art, size = 400): Art => ({
  ...art,
  width: size,
  height: size,
  paint(scale) {
    const [canvas, context] = sheet(size * scale);
    context.save();
    context.scale(scale, scale);
    under(context);
    context.restore();
    const part = paintedAt(art, scale);
    context.drawImage(part, (canvas.width - part.width) / 2, (canvas.height - part.height) / 2);
    return canvas;
  },
});
