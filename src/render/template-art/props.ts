import { roundBox, sprig } from "../../design/templates/forms.ts";
import type { Pen } from "../../design/templates/pen.ts";
import type { LayerSpec } from "../../design/templates/template-layouts.ts";

/** A leafy plant in its pot; the point is the middle of the pot's foot. */
export const plant = (
  pen: Pen,
  x: number,
  y: number,
  size: number,
  leaves: string,
  pot: string,
): readonly LayerSpec[] => {
  const m = pen.at(x, y, size);
  const stems = [-128, -108, -90, -70, -50].map((angle, n) =>
    sprig(0, -40, 92 + (n % 2) * 22, angle, 7, 40, (angle + 90) / 5),
  );
  return [
    m.fill(stems.map((stem) => stem.leaves).join(""), leaves),
    m.line(stems.map((stem) => stem.stem).join(""), leaves, 2.4),
    m.fill("M-28 -46H28L20 0H-20Z", pot),
  ];
};

/** Books lying on one another; the point is the middle of the lowest one's foot. */
export const pile = (
  pen: Pen,
  x: number,
  y: number,
  k: number,
  colours: readonly string[],
  edge: string,
): readonly LayerSpec[] => {
  const m = pen.at(x, y, k);
  const sizes = [
    [0, 150, 24],
    [8, 132, 20],
    [-6, 140, 28],
    [10, 112, 18],
    [0, 126, 22],
  ] as const;
  let foot = 0;
  return colours.flatMap((colour, n) => {
    const [shift, wide, high] = sizes[n % sizes.length];
    foot -= high;
    return [
      m.fill(roundBox(shift - wide / 2, foot, wide, high, 3), colour),
      m.box(shift + wide / 2 - 12, foot + 4, 12, high - 8, edge),
      m.box(shift - wide / 2 + 14, foot, 5, high, edge, { opacity: 0.7 }),
    ];
  });
};

const steam = (x: number, y: number): string =>
  [-16, 0, 16].map((at, n) => `M${x + at} ${y - (n % 2) * 8}c-12 -14 12 -22 0 -38`).join("");

export const cup = (
  pen: Pen,
  x: number,
  y: number,
  k: number,
  colour: string,
  tea: string,
  mist: string,
): readonly LayerSpec[] => {
  const m = pen.at(x, y, k);
  return [
    m.line("M38 -48C66 -54 66 -16 34 -18", colour, 8),
    m.fill("M-44 -62H44C44 -26 32 0 12 0H-12C-32 0 -44 -26 -44 -62Z", colour),
    m.fill("M-44 -62A44 8 0 0 1 44 -62A44 8 0 0 1 -44 -62Z", tea),
    m.line(steam(0, -78), mist, 5, { opacity: 0.8 }),
  ];
};

export const cat = (
  pen: Pen,
  x: number,
  y: number,
  k: number,
  fur: string,
  mark: string,
): readonly LayerSpec[] => {
  const m = pen.at(x, y, k);
  return [
    m.line("M72 -14C124 -12 128 -66 96 -72", fur, 17),
    m.fill("M-92 0C-112 -58 -68 -104 -14 -98C48 -104 96 -58 84 0Z", fur),
    m.fill(
      "M-118 -34C-122 -62 -118 -92 -110 -104L-84 -86C-76 -88 -66 -88 -58 -86L-34 -104C-26 -90 -24 -60 -28 -34C-36 -8 -108 -8 -118 -34Z",
      fur,
    ),
    m.line("M-100 -52q9 8 18 0M-64 -52q9 8 18 0M-78 -38q5 5 10 0", mark, 3.4),
    m.line("M4 -94q4 16 0 30M28 -92q4 16 0 28M52 -82q4 14 0 26", mark, 6, { opacity: 0.5 }),
  ];
};

export const table = (pen: Pen, h: number, at: number, top: string, front: string): readonly LayerSpec[] => [
  pen.box(0, at, 400, h - at, front),
  pen.box(0, at, 400, 10, top),
];

/** An open book seen from a little above; the point is the middle of its lower edge. */
export const openBook = (
  pen: Pen,
  x: number,
  y: number,
  k: number,
  page: string,
  ink: string,
): readonly LayerSpec[] => {
  const m = pen.at(x, y, k);
  return [
    m.fill(
      "M-66 -38C-44 -44 -18 -42 0 -30C18 -42 44 -44 66 -38L74 -4C48 -10 20 -10 0 2C-20 -10 -48 -10 -74 -4Z",
      page,
    ),
    m.line(
      "M0 -30V2M-56 -29C-40 -32 -24 -30 -11 -24M-60 -18C-42 -21 -25 -19 -11 -13M56 -29C40 -32 24 -30 11 -24M60 -18C42 -21 25 -19 11 -13",
      ink,
      2.6,
    ),
  ];
};
