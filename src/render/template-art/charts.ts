/*
 * Draws reading figures as charts for a page of any given height. Headings keep to fixed places at
 * the top, while the figures below are measured from the foot or stretched with the height. The
 * numbers are written into the code, so a headline and its data have to be changed together.
 */
import { hill, roundBox, upTo } from "../../design/templates/forms.ts";
import type { Pen } from "../../design/templates/pen.ts";
import type { LayerSpec } from "../../design/templates/template-layouts.ts";

type Chart = (pen: Pen, height: number) => readonly LayerSpec[];

const [ground, faint, soft, bright, ink] = ["#2f4a2d", "#47693f", "#7fa957", "#c6f27a", "#fffaf1"];

const heading = (pen: Pen, number: string, text: string): readonly LayerSpec[] => [
  pen.words(number, 30, 20, 350, 96, { fontFamily: "Playfair Display", fontWeight: 700, color: ink }),
  pen.words(text, 32, 124, 360, 40, { fontWeight: 600, color: bright }),
];

/** A reader's year in figures; 400 wide */
export const charts: Readonly<Record<string, Chart>> = {
  // Each book adds 48 to a spine, so the 6 at index 4 stands 288 high; that index is also the
  // bright one the heading speaks of.
  spines: (pen, h) => [
    pen.box(0, 0, 400, h, ground),
    ...heading(pen, "6", "books in May"),
    ...[2, 3, 3, 4, 6, 2, 5, 4, 3, 3, 2, 4].map((books, n) =>
      pen.fill(
        roundBox(30 + n * 29, h - 44 - books * 48, 23, books * 48, 4),
        n === 4 ? bright : n % 2 ? soft : faint,
      ),
    ),
    pen.box(24, h - 44, 352, 5, ink),
  ],
  genres: (pen, h) => {
    const [cx, cy, r] = [200, h - 168, 122];
    // Shares of a turn, clockwise from the top: 0.25 lies at the right. The large-arc flag is
    // needed only beyond half a turn. A slice from 0 to 1 would start and end on one point, and
    // such an arc draws nothing.
    const slice = (from: number, to: number) => {
      const at = (t: number) => `${cx + r * Math.sin(t * 2 * Math.PI)} ${cy - r * Math.cos(t * 2 * Math.PI)}`;
      return `M${cx} ${cy}L${at(from)}A${r} ${r} 0 ${to - from > 0.5 ? 1 : 0} 1 ${at(to)}Z`;
    };
    return [
      pen.box(0, 0, 400, h, ground),
      ...heading(pen, "½", "was mysteries"),
      pen.fill(slice(0, 0.5), bright),
      pen.fill(slice(0.5, 0.74), soft),
      pen.fill(slice(0.74, 0.9), ink),
      pen.fill(slice(0.9, 1), faint),
      pen.disc(cx, cy, 52, ground),
    ];
  },
  pages: (pen, h) => {
    // A part of 0 lands at h - 50 and 1 at 210, below the heading; at h = 571, 0.95 comes to about
    // 226.
    const line = [0.3, 0.42, 0.36, 0.6, 0.95, 0.5, 0.78, 0.62, 0.44].map((part, n): [number, number] => [
      n * 50,
      h - 50 - part * (h - 260),
    ]);
    return [
      pen.box(0, 0, 400, h, ground),
      ...heading(pen, "35", "pages a day"),
      pen.fill(hill(line, h), faint),
      pen.line(hill(line), bright, 7),
      pen.disc(line[4][0], line[4][1], 13, ink),
    ];
  },
  days: (pen, h) => [
    pen.box(0, 0, 400, h, ground),
    ...heading(pen, "281", "days with a book"),
    ...upTo(7 * 6).map((n) => {
      const read = (n * 7 + ((n * n) % 5)) % 9 > 1;
      return pen.disc(
        47 + (n % 7) * 51,
        216 + Math.floor(n / 7) * ((h - 250) / 5.2),
        17,
        read ? (n % 4 ? soft : bright) : faint,
      );
    }),
  ],
  hours: (pen, h) => [
    pen.box(0, 0, 400, h, ground),
    ...heading(pen, "11 pm", "is my hour"),
    ...upTo(24).map((n) => {
      // The bar for 23 is longest, 34 + 92 = 126. The floor of 0.08 matters because of the square:
      // a cosine of -1 at n = 11 would otherwise give a second peak, where now the bar is about
      // 34.6.
      const long = 34 + 92 * Math.max(0.08, Math.cos(((n - 23) / 24) * 2 * Math.PI)) ** 2;
      return pen
        .at(200, h - 172, 1, n * 15)
        .line(`M0 -44V${-44 - long}`, n === 23 ? ink : n > 18 || n < 2 ? bright : soft, 13);
    }),
  ],
  total: (pen, h) => [
    pen.box(0, 0, 400, h, bright),
    pen.words("41", 0, 36, 400, 290, {
      fontFamily: "Bebas Neue",
      fontWeight: 400,
      color: ground,
      textAlign: "center",
    }),
    pen.words("books, and\nno regrets", 30, h - 128, 340, 38, {
      fontWeight: 600,
      color: ground,
      textAlign: "center",
      lineHeight: 1.25,
    }),
  ],
};
