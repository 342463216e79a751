import type { Gradient } from "../../../design/records/index.ts";
import type { Pen } from "../../../design/templates/pen.ts";
import { covers } from "../../template-art/covers.ts";
import { places } from "../../template-art/places.ts";
import { rooms } from "../../template-art/rooms.ts";
import { tones } from "../../template-art/tones.ts";
import { type Subject, type SubjectPen, subject } from "./subject.ts";

const plain = (colour: string | Gradient): string =>
  (typeof colour === "string" ? colour : colour.stops[0]!.color).slice(0, 7);

/** Drawings of the templates use their sheet from its corner and paint a ground first, which a motif has none of. */
type Keep = (mark: { readonly count: number; readonly opacity: number; readonly width: number }) => boolean;

function withoutGround(pen: SubjectPen, keep: Keep, counter = { count: -1 }): Pen {
  const nothing = { kind: "vector", name: "", x: 0, y: 0, w: 0, h: 0 } as const;
  const draw = (opacity: unknown, width: number, make: () => unknown) => {
    counter.count += 1;
    if (keep({ count: counter.count, opacity: Number(opacity ?? 1), width })) make();
    return nothing;
  };
  return {
    fill: (data, colour, look) =>
      draw(look?.opacity, 0, () => pen.fill(data, plain(colour), { opacity: look?.opacity ?? 1 })),
    line: (data, colour, width, look) =>
      draw(look?.opacity, width, () => pen.line(data, colour, width, { opacity: look?.opacity ?? 1 })),
    disc: (x, y, radius, colour, look) =>
      draw(look?.opacity, 0, () => pen.disc(x, y, radius, plain(colour), { opacity: look?.opacity ?? 1 })),
    box: (x, y, width, height, colour, look) =>
      draw(look?.opacity, 0, () => {
        if (width <= 380)
          pen.fill(`M${x} ${y}h${width}v${height}h${-width}Z`, plain(colour), {
            opacity: look?.opacity ?? 1,
          });
      }),
    words: () => nothing,
    at: (x, y, scale, turn) => withoutGround(pen.at(x, y, scale, turn), keep, counter),
  };
}

const borrowed = (words: readonly string[], draw: (pen: Pen) => void, keep: Keep): Subject =>
  subject({
    words,
    colours: {},
    draw: (pen) => draw(withoutGround(pen.at(-200, -200), keep)),
  });

const whole: Keep = ({ opacity }) => opacity === 1;

export const emperorMoth = borrowed(
  ["emperor moth", "moth", "butterfly", "wings", "gothic"],
  (pen) => covers.moth.draw(pen, 560),
  ({ opacity }) => opacity > 0.3,
);
export const teaBooks = borrowed(
  ["tea and books", "tea", "books", "cosy", "reading"],
  (pen) =>
    rooms.tea(pen, 360, {
      ...tones.literary,
      near: "#a43a3a",
      far: "#c08a4e",
      mid: "#587671",
      light: "#f6ecd8",
      dark: "#5b3a2c",
    }),
  ({ count }) => count > 1,
);
export const bookCat = borrowed(
  ["cat on books", "cat", "books", "cosy", "sleep"],
  (pen) => rooms.cat(pen, 400, tones.zine),
  ({ count }) => count > 1,
);
export const gardenBook = borrowed(
  ["blooming book", "book", "flowers", "story", "spring"],
  (pen) =>
    places.garden(pen, 400, {
      ...tones.lifestyle,
      dark: "#5f7f63",
      near: "#d4755f",
      light: "#fbf1dd",
      mid: "#a68a63",
      glow: "#e9b857",
    }),
  whole,
);
export const teaGhost = borrowed(
  ["ghost with tea", "ghost", "spooky", "funny", "halloween"],
  (pen) => covers.ghost.draw(pen, 560),
  ({ count }) => count > 1,
);
export const foxFace = borrowed(
  ["fox", "forest", "animal", "clever"],
  (pen) => covers.fox.draw(pen, 560),
  ({ count }) => count > 2,
);
