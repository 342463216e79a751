/*
 * Draws the picture on a magazine's back cover, one for each cover style. The entry function mixes
 * three inks from the theme, moves the pen to the picture's middle and hands both to the drawing
 * that matches the theme's cover. Each drawing then returns its layers from the lowest up, in
 * coordinates around that middle, so none of them needs to know the page.
 */
import { mixHexColours } from "../../../base/colour.ts";
import type { MagazineCover, MagazineTheme } from "../../magazines.ts";
import { leaf, roundBox, sparkle, upTo } from "../forms.ts";
import type { Pen } from "../pen.ts";
import type { LayerSpec } from "../template-layouts.ts";

/**
 * In pixels. It only decides where the picture's middle goes: the drawings have fixed sizes and
 * don't shrink with a smaller page.
 */
export interface PageSize {
  readonly width: number;
  readonly height: number;
}

interface Inks {
  /** The page's paper, and how much darker the cover's colour gets for shapes behind it */
  readonly light: string;
  /**
   * The milder mix, used for the large disc at the bottom of each drawing and for details that
   * should look cut out of the light shapes.
   */
  readonly shade: string;
  /**
   * The stronger mix, for parts that must stand out against both the light shapes and the disc.
   */
  readonly deep: string;
}

/**
 * Expects a pen whose origin is already the middle of the picture; negative y is above it.
 */
type Drawing = (pen: Pen, inks: Inks) => readonly LayerSpec[];

/** What the next issue is about, in the middle of the back cover's lower half; about 900 pixels high */
export function backDrawing(
  theme: MagazineTheme,
  pen: Pen,
  { width, height }: PageSize,
): readonly LayerSpec[] {
  // Both darker inks come from the accent, so a new theme needs no colours of its own for this
  // picture.
  const inks = {
    light: theme.paper,
    shade: mixHexColours(theme.accent, "#000000", 0.14),
    deep: mixHexColours(theme.accent, "#000000", 0.34),
  };
  // On a page of 2550 by 3300 the middle is at 1275, 2211. A disc of radius 470 then spans 1741 to
  // 2681, which fits between the teaser, ending at 52% or 1716, and the small masthead, starting
  // at 84% or 2772. The table below is a const, read only when this function runs, so it may stand
  // after it.
  return drawings[theme.cover](pen.at(width / 2, height * 0.67), inks);
}

/**
 * The type demands a drawing for every cover style, so a new style won't compile without one.
 * Order matters within a list: the ghost reaches down to 130 while the pot starts at 90, so the
 * pot must come later to hide its lower edge, and the rim after that. Parts that belong to one
 * tilted object, such as the letter with its folds and seal, each ask for the same turn and have
 * to keep it in common.
 */
const drawings: Readonly<Record<MagazineCover, Drawing>> = {
  /** A letter that has been on its way for long */
  classic: (pen, { light, shade, deep }) => [
    pen.disc(0, 0, 470, shade, { name: "Shadow" }),
    pen.at(0, 0, 1, -7).fill(roundBox(-370, -230, 740, 470, 14), light, { name: "Letter" }),
    pen
      .at(0, 0, 1, -7)
      .line("M-362 -222L0 60L362 -222M-362 232L-110 -24M362 232L110 -24", shade, 9, { name: "Folds" }),
    pen.at(0, 0, 1, -7).disc(0, 66, 56, deep, { name: "Seal" }),
    pen.at(0, 0, 1, -7).line(
      upTo(5)
        .map((n) => `M120 ${-330 + n * 30}q36 -22 72 0t72 0t72 0t72 0`)
        .join(""),
      light,
      8,
      { name: "Postmark", opacity: 0.7 },
    ),
  ],

  /** The ghost that rises from the pot */
  split: (pen, { light, shade, deep }) => [
    pen.disc(0, -20, 470, shade, { name: "Shadow" }),
    pen.fill(
      "M-170 130C-210 0 -190 -190 -130 -290C-70 -390 80 -390 140 -290C200 -190 210 0 170 130Z",
      light,
      { name: "Ghost" },
    ),
    pen.fill(
      "M-72 -190a24 28 0 0 1 48 0a24 28 0 0 1 -48 0ZM44 -190a24 28 0 0 1 48 0a24 28 0 0 1 -48 0ZM-12 -118a22 26 0 0 1 44 0a22 26 0 0 1 -44 0Z",
      deep,
      {
        name: "Its face",
      },
    ),
    pen.fill("M-300 90H300V210C300 330 220 372 130 372H-130C-220 372 -300 330 -300 210Z", deep, {
      name: "Pot",
    }),
    pen.fill(roundBox(-336, 62, 672, 56, 28), light, { name: "Rim" }),
    pen.line("M-300 180H-372V130M300 180H372V130", deep, 34, { name: "Handles" }),
  ],

  /** The bell of the tower */
  frame: (pen, { light, shade, deep }) => [
    pen.disc(0, -10, 470, shade, { name: "Moon" }),
    pen.line("M0 -470V-300", deep, 20, { name: "Rope" }),
    pen.fill(
      "M0 -330C150 -330 190 -200 200 -60C206 60 240 130 320 200V236H-320V200C-240 130 -206 60 -200 -60C-190 -200 -150 -330 0 -330Z",
      light,
      { name: "Bell" },
    ),
    pen.line("M-214 60C-80 100 80 100 214 60M-196 -90C-70 -54 70 -54 196 -90", deep, 12, { name: "Bands" }),
    pen.disc(0, 286, 54, light, { name: "Clapper" }),
    pen.fill(sparkle(-380, -220, 60) + sparkle(392, -80, 84) + sparkle(-410, 110, 40), light, {
      name: "Stars",
    }),
  ],

  /** A novel in the wash */
  poster: (pen, { light, shade, deep }) => [
    pen.disc(0, 0, 470, shade, { name: "Spot" }),
    pen.fill(roundBox(-300, -370, 600, 730, 36), light, { name: "Machine" }),
    pen.fill(roundBox(-250, -322, 190, 62, 14), deep, { name: "Drawer" }),
    pen.disc(130, -291, 30, deep, { name: "Knob" }),
    pen.disc(218, -291, 30, shade, { name: "Second knob" }),
    pen.disc(0, 60, 226, deep, { name: "Door" }),
    pen.disc(0, 60, 182, shade, { name: "Window" }),
    pen
      .at(0, 70, 1, -24)
      .fill(
        "M0 -40C-44 -74 -100 -70 -134 -54V64C-100 50 -44 48 0 80C44 48 100 50 134 64V-54C100 -70 44 -74 0 -40Z",
        light,
        {
          name: "Book",
        },
      ),
    pen
      .at(0, 70, 1, -24)
      .line(
        "M0 -40V80M-108 -30C-80 -40 -50 -38 -26 -24M-108 4C-80 -6 -50 -4 -26 10M108 -30C80 -40 50 -38 26 -24",
        deep,
        8,
        {
          name: "Lines",
        },
      ),
  ],

  /** A bench, with a cushion */
  zine: (pen, { light, shade, deep }) => [
    pen.disc(0, -20, 450, shade, { name: "Sun" }),
    pen.fill(roundBox(-400, -110, 800, 62, 12), light, { name: "Back" }),
    pen.fill(roundBox(-400, -10, 800, 62, 12), light, { name: "Second plank" }),
    pen.fill(roundBox(-440, 110, 880, 66, 12), light, { name: "Seat" }),
    pen.line("M-320 -110V340M320 -110V340M-380 176L-410 340M380 176L410 340", deep, 26, { name: "Legs" }),
    pen.fill(roundBox(90, 8, 190, 108, 44), deep, { name: "Cushion" }),
    pen.fill("M-250 110C-220 74 -170 78 -140 96C-110 78 -60 74 -30 110Z", deep, { name: "Book" }),
    pen.line("M-560 344H560", light, 12, { name: "Ground" }),
  ],

  /** The table after breakfast */
  minimal: (pen, { light, shade, deep }) => [
    pen.disc(0, 0, 470, shade, { name: "Table" }),
    pen.disc(-70, 40, 250, light, { name: "Plate" }),
    pen.line("M-70 -152A192 192 0 1 1 -70.1 -152Z", shade, 6, { name: "Its rim" }),
    pen.fill("M-190 60C-180 -40 -40 -70 40 10C0 90 -130 130 -190 60Z", deep, { name: "Last slice" }),
    pen.fill(
      [
        [120, 190],
        [160, 150],
        [80, 250],
        [210, 210],
        [-260, -120],
      ]
        .map(([x, y]) => `M${x! - 9} ${y}a9 9 0 0 1 18 0a9 9 0 0 1 -18 0Z`)
        .join(""),
      light,
      { name: "Crumbs" },
    ),
    pen.disc(270, -190, 112, light, { name: "Saucer" }),
    pen.disc(270, -190, 74, deep, { name: "Coffee" }),
    pen.fill(leaf(-330, 330, 260, 44, -58) + leaf(-330, 330, 200, 34, -18), deep, { name: "Olive branch" }),
  ],
};
