/*
 * Draws book covers as lists of layers, from the back to the front. coverPage works out the height
 * from the ratio, makes a pen for that page, has the chosen cover draw itself and lays the fold
 * over the result. Covers share no state: each works out its places from the height alone, with
 * lettering at fixed distances from the top or the foot and the picture scaled, repeated or
 * stretched to fill what is left. Helpers for title, author and the briar series keep the
 * lettering and the common motifs alike.
 */
import {
  arch,
  chance,
  hill,
  leaf,
  moonLight,
  polygon,
  rays,
  roundBox,
  scallops,
  sparkle,
  star,
  upTo,
} from "../../design/templates/forms.ts";
import { fade, glow, type Pen, penFor, slant } from "../../design/templates/pen.ts";
import type { LayerSpec } from "../../design/templates/template-layouts.ts";

/** A book cover 400 wide and as high as it is wanted: the title keeps to the top, the author to the foot. */
export interface CoverArt {
  /**
   * Becomes the page's background in coverPage. The covers also paint a full box of their own
   * first, which may be a gradient or another colour.
   */
  readonly ground: string;
  /**
   * Lists layers back to front: a later one covers an earlier one, so their order is part of the
   * drawing. Places assume a width of 400, with the middle at 200.
   */
  draw(pen: Pen, height: number): readonly LayerSpec[];
}

const centred = { textAlign: "center" } as const;

/**
 * The box leaves 14 free on both sides, 14 + 372 = 386, so centred text sits on the middle of the
 * page. `look` is spread last and can replace anything before it, even the colour.
 */
const title = (pen: Pen, text: string, y: number, size: number, color: string, look = {}): LayerSpec =>
  pen.words(text, 14, y, 372, size, { ...centred, color, ...look });

/**
 * Measured from the foot, so that the name stays there at any height: at 571 its box starts at
 * 527. Pictures that scale themselves have to end above that.
 */
const author = (pen: Pen, height: number, text: string, color: string, look = {}): LayerSpec =>
  pen.words(text.toUpperCase(), 20, height - 44, 360, 17, {
    ...centred,
    color,
    fontFamily: "Josefin Sans",
    fontWeight: 600,
    letterSpacing: 4,
    ...look,
  });

const abril = { fontFamily: "Abril Fatface", fontWeight: 400 };
/**
 * Spread into a title's `look`, where order counts: a fontWeight written after it replaces the
 * 700, one written before it would be lost.
 */
const playfair = { fontFamily: "Playfair Display", fontWeight: 700 };
const italic = { fontStyle: "italic" };

/** A series whose books share sword and briar and differ in their colours */
const briarCover = (
  name: string,
  note: string,
  ground: readonly [string, string],
  [dark, petal, light, line]: readonly [string, string, string, string],
): CoverArt => ({
  ground: ground[1],
  draw(pen, h) {
    const [top, foot] = [138, h - 72];
    const long = foot - top;
    // Nine points that swing between x = 138 and x = 262, starting on the left. The steps share
    // out the sword's length, so the last point ends 6 above its tip: at h = 571 the tip is at
    // 499, a step is 40.125 and the points run from 172 to 493.
    const briar = upTo(9).map((n): [number, number] => [
      200 + (n % 2 ? 62 : -62),
      top + 34 + n * ((long - 40) / 8),
    ]);
    // The shapes are drawn for a radius of 30 and scaled by r / 30, so 42 enlarges them 1.4 times.
    // Five petals, turned by 72 degrees each, close the circle. The dark disc has to come first to
    // show between them.
    const rose = (x: number, y: number, r: number) => [
      pen.disc(x, y, r, dark),
      ...upTo(5).map((n) =>
        pen.at(x, y, r / 30, n * 72).fill("M0 -4C16 -30 34 -22 30 -4C26 10 8 8 0 -4Z", petal),
      ),
      pen.at(x, y, r / 30, 20).fill("M-12 2C-14 -14 10 -18 13 -2C14 10 -4 14 -12 2Z", light),
      pen.at(x, y, r / 30).line("M-6 2C-6 -8 8 -8 7 1C6 7 -2 7 -1 1", line, 2.6),
    ];
    // The blade is two halves that meet at x = 200, the darker one laid over the right side. The
    // sword comes before the briar, so that the stem winds across it, and the roses come last to
    // cover stem and leaves; points 1, 4 and 7 put them right, left and right. Names of more than
    // nine letters get the smaller size: THORNWICK is set at 49, BRAMBLEMERE at 42.
    return [
      pen.box(0, 0, 400, h, glow(...ground)),
      pen.fill(`M200 ${foot}L188 ${top + 92}H212Z`, "#e8d6a8"),
      pen.fill(`M200 ${foot}L200 ${top + 92}H212Z`, "#b99b5c"),
      pen.fill(roundBox(150, top + 78, 100, 13, 6), "#d5b468"),
      pen.fill(roundBox(193, top + 16, 14, 64, 4), "#5f3a2a"),
      pen.disc(200, top + 10, 12, "#d5b468"),
      pen.line(hill(briar), "#4f8a63", 8),
      ...briar.flatMap(([x, y], n) => [
        pen.fill(leaf(x, y, 58, 17, n % 2 ? -28 : 208), "#3a6e50"),
        pen.fill(leaf(x, y, 46, 14, n % 2 ? 34 : 146), "#5c9a70"),
      ]),
      ...[1, 4, 7].flatMap((n) => rose(briar[n][0], briar[n][1], n === 4 ? 42 : 34)),
      title(pen, name, 42, name.length > 9 ? 42 : 49, "#ecd9a6", {
        fontFamily: "Cinzel",
        fontWeight: 700,
        letterSpacing: 1,
      }),
      title(pen, note, 102, 18, "#b9c9b0", { fontFamily: "Cormorant Garamond", ...italic }),
      author(pen, h, "Rosamund Vale", "#ecd9a6"),
    ];
  },
});

/**
 * The keys are the first parts of picture names, which artPage splits at hyphens, so a key can't
 * contain one. `satisfies` checks each cover and still keeps the exact keys, from which CoverID is
 * made.
 */
export const covers = {
  /** The Tidekeeper’s Ledger */
  tide: {
    ground: "#16273f",
    draw(pen, h) {
      const foot = h - 96;
      const lamp = 196;
      // Two mirrored triangles with their tips at the lamp, ending 40 outside the page so that no
      // end shows. With y = -6 and a spread of 74 they open to between 116 and 264 at those ends.
      // The wide faint pair is laid under a narrow stronger one.
      const beam = (y: number, spread: number, opacity: number) => [
        pen.fill(polygon([200, lamp], [-40, lamp + y - spread], [-40, lamp + y + spread]), "#f3c878", {
          opacity,
        }),
        pen.fill(polygon([200, lamp], [440, lamp + y - spread], [440, lamp + y + spread]), "#f3c878", {
          opacity,
        }),
      ];
      // Half the tower's width: 20 at y = 220 and 40 at `foot`, growing evenly between. The tower
      // and its stripes both take their edges from here, so the stripes follow the slope exactly.
      // The page has to be higher than 316, where `foot` would meet 220.
      const side = (y: number) => 20 + ((y - 220) / (foot - 220)) * 20;
      const band = (top: number, bottom: number) =>
        polygon(
          [200 - side(top), top],
          [200 + side(top), top],
          [200 + side(bottom), bottom],
          [200 - side(bottom), bottom],
        );
      // Seven equal bands, of which 0, 2, 4 and 6 are painted red over the pale tower. The last
      // ends at 220 + 7 * step, which is `foot`.
      const step = (foot - 220) / 7;
      return [
        pen.box(0, 0, 400, h, fade("#0f1d31", "#274a68")),
        ...beam(-6, 74, 0.2),
        ...beam(-6, 36, 0.45),
        pen.fill(band(220, foot + 20), "#f4e4c6"),
        ...[0, 2, 4, 6].map((n) => pen.fill(band(220 + n * step, 220 + (n + 1) * step), "#d3503b")),
        pen.fill(roundBox(172, 212, 56, 10, 3), "#0f1d31"),
        pen.box(185, 182, 30, 30, "#fff1c4"),
        pen.fill(polygon([178, 182], [200, 158], [222, 182]), "#d3503b"),
        pen.line("M200 158V146M192.500 182V212M207.500 182V212", "#0f1d31", 3),
        ...upTo(7).flatMap((row) => {
          // Rows lie 22 apart and every other one starts 34 further left. Each is filled before
          // the next is drawn, so a nearer row hides the lower part of the one behind it.
          const waves = scallops(row % 2 ? -68 : -34, foot + 34 + row * 22, 500, 34);
          return [
            pen.fill(waves, ["#2f6079", "#265069", "#1e4159"][row % 3]),
            pen.line(waves, "#f4e4c6", 1.6, { opacity: 0.5 }),
          ];
        }),
        pen.box(0, h - 84, 400, 85, fade("#1e415900", "#1e4159", "#1b3a52")),
        title(pen, "The Tidekeeper’s", 34, 42, "#f4e4c6", abril),
        title(pen, "Ledger", 76, 58, "#f4e4c6", abril),
        author(pen, h, "Corin Ashlark", "#f4e4c6"),
      ];
    },
  },

  /** A Fox at Vespers */
  fox: {
    ground: "#f0dfc0",
    draw(pen, h) {
      // Everything drawn with `m` is placed around the middle of the medallion and scaled as one.
      // At h = 571 the middle is at 329.5 and the scale about 0.93, so the rays, reaching 196 out,
      // run from about 147 to 512, between title and author. From h = 598 on the size stays at 1.
      // A page of 202 or less would leave no positive scale.
      const m = pen.at(200, 142 + (h - 196) / 2, Math.min(1, (h - 202) / 396));
      return [
        pen.box(0, 0, 400, h, "#f0dfc0"),
        m.disc(0, 0, 166, "#e7ab5d"),
        m.fill(rays(0, 0, 176, 196, 48, 0.28), "#c8552d", { opacity: 0.75 }),
        m.fill(
          "M-126 -138C-96 -128 -62 -96 -44 -66C-16 -76 16 -76 44 -66C62 -96 96 -128 126 -138C134 -84 132 -30 112 12C84 62 40 96 0 140C-40 96 -84 62 -112 12C-132 -30 -134 -84 -126 -138Z",
          "#c8552d",
        ),
        m.fill(
          "M-112 -116C-92 -104 -72 -84 -60 -62C-80 -50 -94 -34 -102 -12C-114 -44 -116 -82 -112 -116ZM112 -116C92 -104 72 -84 60 -62C80 -50 94 -34 102 -12C114 -44 116 -82 112 -116Z",
          "#43201c",
        ),
        m.fill(
          "M-112 12C-84 6 -50 14 -28 40C-16 60 -10 92 0 140C-40 96 -84 62 -112 12ZM112 12C84 6 50 14 28 40C16 60 10 92 0 140C40 96 84 62 112 12Z",
          "#fbf2df",
        ),
        m.fill(
          "M0 -58C9 -30 12 8 18 44C12 74 6 100 0 118C-6 100 -12 74 -18 44C-12 8 -9 -30 0 -58Z",
          "#a5401f",
        ),
        m.fill(
          "M-70 2C-58 -14 -38 -12 -28 10C-42 8 -56 8 -70 2ZM70 2C58 -14 38 -12 28 10C42 8 56 8 70 2Z",
          "#2a1210",
        ),
        m.fill("M-17 118C-17 106 17 106 17 118C17 130 8 140 0 142C-8 140 -17 130 -17 118Z", "#2a1210"),
        title(pen, "A Fox at", 32, 40, "#43201c", { ...playfair, ...italic }),
        title(pen, "Vespers", 70, 70, "#43201c", { ...playfair, fontWeight: 900 }),
        author(pen, h, "Marit Oslewood", "#a5401f"),
      ];
    },
  },

  /** Nine Keys for Agnes Pell */
  keys: {
    ground: "#2a2350",
    draw(pen, h) {
      // Heads are drawn around 0, 0 and have to end near y = 18, where the shaft of each key
      // begins. They are paired with `drops` by index, so both lists need the same length.
      const heads = [
        "M0 -15A15 15 0 0 1 0 15A15 15 0 0 1 0 -15Z",
        star(0, 0, 18, 9, 4),
        "M-13 -13H13V13H-13Z",
        "M0 14C-30 -10 -9 -25 0 -9C9 -25 30 -10 0 14Z",
        "M0 -18L16 10H-16Z",
        "M-9 6A9 9 0 1 1 -8 -5A9 9 0 1 1 8 -5A9 9 0 1 1 9 6Z",
        "M0 -17L15 0L0 17L-15 0Z",
        "M0 -15A15 15 0 0 1 0 15A15 15 0 0 1 0 -15ZM0 -6A6 6 0 0 1 0 6A6 6 0 0 1 0 -6Z",
        star(0, 0, 18, 10, 6),
      ];
      const room = h - 250;
      // How far each key hangs, as a share of the room: uneven on purpose of the look, and
      // multiplied by 0.8 to stay clear of the title, which here stands near the foot. At h = 571
      // the lowest, 0.62, hangs at 44 + 0.62 * 321 * 0.8, about 203.
      const drops = [0.34, 0.1, 0.5, 0.24, 0.62, 0.16, 0.44, 0.04, 0.3];
      return [
        pen.box(0, 0, 400, h, fade("#2a2350", "#43347a")),
        pen.disc(200, 60 + room / 2, 176, "#5b479b", { opacity: 0.45 }),
        ...heads.flatMap((head, n) => {
          const key = pen.at(40 + n * 40, 44 + drops[n] * room * 0.8, 0.95);
          // The thread is drawn 600 up so that it leaves the page at the top however low the key
          // hangs on common heights. The upper tooth climbs by one from key to key (78 - n) and
          // the lower is 15 or 9 long, so the bits differ.
          return [
            key.line("M0 -20V-600", "#eac47c", 1.2, { opacity: 0.55 }),
            key.line(`${head}M0 18V104M0 ${78 - n}h12v10H0M0 100h${n % 2 ? 15 : 9}`, "#eac47c", 4.6, {
              lineJoin: "round",
            }),
          ];
        }),
        title(pen, "Nine Keys", h - 176, 66, "#f8ead0", playfair),
        title(pen, "for Agnes Pell", h - 108, 38, "#f8ead0", { ...playfair, ...italic, fontWeight: 500 }),
        author(pen, h, "Juno Tarrow", "#eac47c"),
      ];
    },
  },

  /** Ashmere */
  ember: {
    ground: "#f3ae68",
    draw(pen, h) {
      // Turns a share of the landscape into a height on the page: 0 is 150, below the title, and 1
      // the foot. Ridges thus spread out with the page.
      const y = (part: number) => 150 + part * (h - 150);
      const ridge = (part: number, seed: number, size: number) => {
        // One generator serves the whole ridge, and each point takes two numbers, first for x and
        // then for y; another call in between would change all that follows. For numbers from 0 to
        // 1, points 44 apart and shifted by at most 26 stay in order from left to right. Odd
        // points rise at least 0.35 of `size`, even ones at most 0.25, so peaks and dips
        // alternate.
        const next = chance(seed);
        const spots = upTo(11).map((n): [number, number] => [
          n * 44 - 30 + next() * 26,
          y(part) - (n % 2 ? size * (0.35 + next() * 1.1) : size * (0.25 - next() * 0.6)),
        ]);
        return `M-10 ${h}L${spots.map(([a, b]) => `${a} ${b.toFixed(1)}`).join("L")}L410 ${h}Z`;
      };
      // Ridges go from far to near, each lower and darker. Each is filled down to the foot, so the
      // next has to be painted after it to stand in front.
      return [
        pen.box(0, 0, 400, h, fade("#f6c98c", "#ef9a55")),
        pen.disc(272, y(0.14), 70, "#fff2d3"),
        pen.fill(ridge(0.26, 4, 60), "#e27f4a"),
        pen.fill(ridge(0.42, 9, 64), "#c2503f"),
        pen.fill(ridge(0.58, 23, 60), "#8b3046"),
        pen.fill(ridge(0.74, 31, 54), "#5a2140"),
        pen.fill(ridge(0.88, 12, 40), "#331530"),
        title(pen, "Ashmere", 44, 92, "#331530", { ...playfair, fontWeight: 900, letterSpacing: -2 }),
        author(pen, h, "Teodor Quillam", "#f6c98c"),
      ];
    },
  },

  /** Moon Arithmetic */
  moons: {
    ground: "#cddfd2",
    draw(pen, h) {
      // At least three rows, otherwise as many as come nearest to 82 apart. The pitch then
      // stretches them to fill from 134 to h - 62: h = 571 gives four rows 93.75 apart with the
      // full radius of 32, h = 404 three rows about 69.3 apart with a radius of about 29.
      const rows = Math.max(3, Math.round((h - 210) / 82));
      const pitch = (h - 196) / rows;
      const r = Math.min(32, pitch * 0.42);
      return [
        pen.box(0, 0, 400, h, "#cddfd2"),
        ...upTo(rows * 4).flatMap((n) => {
          // Four columns centred on the page, from 71 to 329. The half added to the row puts a
          // moon in the middle of its strip; the half added to n below keeps the phase off 0 and
          // 1, so that sixteen moons run from about 0.03 to 0.97.
          const [x, y] = [71 + (n % 4) * 86, 134 + (Math.floor(n / 4) + 0.5) * pitch];
          return [
            pen.disc(x, y, r, "#24504a"),
            pen.fill(moonLight(x, y, r, (n + 0.5) / (rows * 4)), "#f8ecce"),
          ];
        }),
        title(pen, "Moon", 30, 46, "#173a35", { ...playfair, ...italic }),
        title(pen, "Arithmetic", 74, 58, "#173a35", playfair),
        author(pen, h, "Isaura Brennig", "#173a35"),
      ];
    },
  },

  /** Honey on Credit */
  honey: {
    ground: "#e7a626",
    draw(pen, h) {
      const colours = ["#f6cf62", "#efb83a", "#c97f12", "#f9e0a0", "#e7a626"];
      const next = chance(8);
      // Nine cells to a row, numbered row by row, and only as many full rows as fit above the band
      // at the foot: (571 - 52) / 47 gives 11 rows, or 99 cells.
      const cells = upTo(9 * Math.floor((h - 52) / 47)).map((n) => {
        const [row, column] = [Math.floor(n / 9), n % 9];
        // Odd rows move by 27, half a column, so that cells sit in the gaps of the row above. Cell
        // 10 is row 1, column 1: x = 54 + 27 - 16 = 65 and y = 41. The steps of 54 and 47 are a
        // little more than touching hexagons of radius 27 need, and the dark box shows between
        // them as walls.
        const [x, y] = [column * 54 + (row % 2 ? 27 : 0) - 16, row * 47 - 6];
        const corners = upTo(6).map((c): [number, number] => [
          x + 27 * Math.sin((c * Math.PI) / 3),
          y + 27 * Math.cos((c * Math.PI) / 3),
        ]);
        // The index stays inside the list only while next() is below 1. One number is taken per
        // cell, so a different count of cells leaves the colours of the earlier ones as they were.
        return { data: polygon(...corners), colour: colours[Math.floor(next() * colours.length)] };
      });
      const bee = pen.at(292, h - 128, 1.05, -18);
      return [
        pen.box(0, 0, 400, h, "#2b1a10"),
        ...cells.map(({ data, colour }) => pen.fill(data, colour, { stroke: "#2b1a10", strokeWidth: 4 })),
        pen.fill(roundBox(44, 66, 312, 190, 8), "#fdf4dc"),
        pen.line(roundBox(54, 76, 292, 170, 4), "#2b1a10", 2),
        title(pen, "Honey", 88, 74, "#2b1a10", abril),
        title(pen, "on Credit", 168, 44, "#b3690c", { ...playfair, ...italic }),
        bee.fill(
          "M-6 -18C-40 -66 -72 -40 -50 -16C-40 -4 -16 -8 -6 -18ZM8 -18C14 -72 56 -72 50 -36C46 -18 22 -10 8 -18Z",
          "#fdf4dc",
          { opacity: 0.94, stroke: "#2b1a10", strokeWidth: 3 },
        ),
        bee.fill(
          "M-52 8C-52 -14 -20 -24 8 -22C40 -20 56 -6 56 8C56 24 36 36 6 36C-24 36 -52 28 -52 8Z",
          "#2b1a10",
        ),
        bee.fill(
          "M-30 -14C-24 -18 -18 -20 -12 -21C-18 0 -18 16 -12 35C-18 35 -26 33 -32 30C-38 14 -36 0 -30 -14ZM6 -22H22C16 0 16 18 22 35L4 36C-2 18 -2 -2 6 -22Z",
          "#f6cf62",
        ),
        bee.line("M50 -4C58 -22 66 -26 74 -26M54 0C66 -12 74 -14 82 -12", "#2b1a10", 3),
        pen.box(0, h - 62, 400, 62, "#2b1a10"),
        author(pen, h, "Wren Halloway", "#f6cf62"),
      ];
    },
  },

  /** The Marmalade Heist: the fruit is the dial of a safe */
  orange: {
    ground: "#c9e0e6",
    draw(pen, h) {
      const k = Math.min(1, (h - 196) / 350);
      // The pointer reaches 182 above the middle but the dial only 160 below it, so 10 * k moves
      // the middle down to even this out, in step with the scale. At h = 571 the scale is 1 and
      // the middle 341.5, which puts the picture between 159.5 and 501.5.
      const m = pen.at(200, 144 + 10 * k + (h - 196) / 2, k);
      const segment = "M0 -12C-26 -40 -40 -84 -30 -112C-12 -122 12 -122 30 -112C40 -84 26 -40 0 -12Z";
      // Sixty marks at 6 degrees make the dial; every fifth, from 0 on, is 13 long instead of 7,
      // and thicker. Ten segments at 36 degrees fill the fruit, slightly shrunk so that the pale
      // disc shows between them.
      return [
        pen.box(0, 0, 400, h, "#c9e0e6"),
        m.disc(0, 0, 160, "#1f3a4d"),
        ...upTo(60).map((n) =>
          m.at(0, 0, 1, n * 6).line(`M0 -154V${n % 5 ? -147 : -141}`, "#f7ecd6", n % 5 ? 1.6 : 3),
        ),
        m.disc(0, 0, 136, "#e8741c"),
        m.disc(0, 0, 126, "#fff0d8"),
        ...upTo(10).map((n) => m.at(0, 0, 0.99, n * 36).fill(segment, n % 2 ? "#f59a2f" : "#f28a1e")),
        m.disc(0, 0, 9, "#fff0d8"),
        m.fill(polygon([-11, -182], [11, -182], [0, -158]), "#d63b2b"),
        title(pen, "The Marmalade", 32, 39, "#1f3a4d", { fontFamily: "DM Serif Display", fontWeight: 400 }),
        title(pen, "Heist", 70, 54, "#d2580d", { fontFamily: "DM Serif Display", fontWeight: 400 }),
        author(pen, h, "Dario Vell", "#1f3a4d"),
      ];
    },
  },

  /** The Humming Stair */
  stair: {
    ground: "#f0b9c2",
    draw(pen, h) {
      const tones = ["#e58e9f", "#cf6480", "#a94468", "#7b2c52", "#4f1b3c"];
      const foot = h - 76;
      const tall = foot - 152;
      // Arches share one foot and are painted from the largest inward, so each leaves only a rim
      // of the one before. Each step takes 52 off the width and 13 percent of `tall` off the
      // height: 312, 260, 208, 156 and 104 wide. The lit door follows at 52, the next width in the
      // row.
      return [
        pen.box(0, 0, 400, h, "#f3c6cb"),
        ...tones.map((tone, n) => pen.fill(arch(200, foot, 312 - n * 52, tall - n * tall * 0.13), tone)),
        pen.fill(arch(200, foot, 52, tall * 0.33), glow("#fff6d8", "#ffd58a")),
        pen.at(200, foot).fill("M-8 0L-5 -26C-9 -38 9 -38 5 -26L8 0Z", "#4f1b3c"),
        title(pen, "The Humming", 34, 40, "#4f1b3c", {
          fontFamily: "Cormorant Garamond",
          fontWeight: 700,
          ...italic,
        }),
        title(pen, "Stair", 66, 66, "#4f1b3c", { fontFamily: "Cormorant Garamond", fontWeight: 700 }),
        author(pen, h, "Odile Penhart", "#4f1b3c"),
      ];
    },
  },

  /** Two Crows, Unpaid */
  crows: {
    ground: "#e9dcc0",
    draw(pen, h) {
      const wire = h * 0.66;
      // The sun shrinks on low pages. Its middle is normally 96 above the wire, but never so high
      // that its upper edge passes 198, below the title: at h = 571 it sits at about 281, at h =
      // 404 the limit of 198 + 34 = 232 takes over.
      const sun = Math.min(62, (h - 200) / 6);
      const crow =
        "M-58 20C-46 -4 -30 -22 -6 -26C2 -46 24 -52 38 -40L66 -32L40 -24C40 2 24 24 0 30L-4 31L-30 30L-92 52L-84 38Z";
      return [
        pen.box(0, 0, 400, h, "#e9dcc0"),
        pen.disc(294, Math.max(wire - 96, 198 + sun), sun, "#c8402f"),
        pen.line(`M-10 ${wire + 10}Q200 ${wire + 44} 410 ${wire - 4}`, "#221d20", 3),
        pen.line(`M-10 ${wire + 58}Q200 ${wire + 96} 410 ${wire + 42}`, "#221d20", 3),
        pen.at(128, wire - 6, 1.1).fill(crow, "#221d20"),
        pen.at(128, wire - 6, 1.1).line("M-6 30V40M6 29V38", "#221d20", 3),
        pen.at(128, wire - 6, 1.1).disc(30, -34, 3, "#e9dcc0"),
        pen
          .at(276, wire + 48, 1)
          .fill(
            crow.replaceAll(/(-?\d+) (-?\d+)/g, (_, x, y) => `${-x} ${y}`).replace("66", "-66"),
            "#221d20",
          ),
        pen.at(276, wire + 48, 1).line("M6 30V42M-6 29V43", "#221d20", 3),
        pen.at(276, wire + 48, 1).disc(-30, -34, 3, "#e9dcc0"),
        title(pen, "TWO CROWS,", 34, 62, "#221d20", {
          fontFamily: "Bebas Neue",
          fontWeight: 400,
          letterSpacing: 2,
        }),
        title(pen, "UNPAID", 92, 92, "#c8402f", {
          fontFamily: "Bebas Neue",
          fontWeight: 400,
          letterSpacing: 3,
        }),
        author(pen, h, "Hal Brackwater", "#221d20"),
      ];
    },
  },

  /** House of Small Wings */
  moth: {
    ground: "#271a33",
    draw(pen, h) {
      // Centres the moth between title and author and caps its scale at 0.92, which keeps the disc
      // of radius 196 within the width: 196 * 0.92 is about 180 on either side of 200.
      const m = pen.at(200, 138 + (h - 190) / 2, Math.min(0.92, (h - 190) / 330));
      const wing = (side: number) => {
        // Mirrors a path by multiplying the first number of each pair: with side = -1, “4 20”
        // becomes “-4 20”. Only pairs parted by a space are found, so paths given to it can't use
        // H or V, whose single numbers would stay or be paired wrongly. The body uses H, but it is
        // symmetrical and drawn outside `wing`.
        const flip = (data: string) =>
          data.replaceAll(/(-?\d+(?:\.\d+)?) (-?\d+(?:\.\d+)?)/g, (_, x, y) => `${side * x} ${y}`);
        return [
          m.fill(flip("M4 20C52 22 128 46 134 108C104 154 34 124 0 52Z"), "#d98a4e"),
          m.fill(flip("M0 -10C32 -74 122 -134 190 -108C202 -52 150 26 58 30Z"), "#e9c58b"),
          m.fill(
            flip("M190 -108C202 -52 150 26 58 30C110 6 158 -44 164 -112C174 -113 182 -111 190 -108Z"),
            "#7d4a5c",
          ),
          m.disc(side * 112, -52, 21, "#271a33"),
          m.disc(side * 112, -52, 12, "#f7ead2"),
          m.disc(side * 112, -52, 5, "#271a33"),
          m.disc(side * 82, 86, 14, "#271a33"),
          m.disc(side * 82, 86, 6, "#f7ead2"),
          m.line(flip("M2 0L84 -68M4 8L66 2M8 40L66 76M4 -40C10 -74 30 -98 58 -104"), "#271a33", 2.4, {
            opacity: 0.8,
          }),
        ];
      };
      return [
        pen.box(0, 0, 400, h, fade("#1d1329", "#3b2547")),
        m.disc(0, 0, 196, "#f7ead2", { opacity: 0.08 }),
        ...wing(1),
        ...wing(-1),
        m.fill(
          "M0 -46C13 -46 16 -30 12 -18C19 6 14 64 0 98C-14 64 -19 6 -12 -18C-16 -30 -13 -46 0 -46Z",
          "#f7ead2",
        ),
        m.line("M-12 10H12M-12 26H12M-10 42H10M-8 58H8", "#7d4a5c", 3),
        title(pen, "HOUSE OF", 34, 26, "#e9c58b", {
          fontFamily: "Cinzel",
          fontWeight: 600,
          letterSpacing: 6,
        }),
        title(pen, "Small Wings", 64, 52, "#f7ead2", {
          fontFamily: "Cormorant Garamond",
          fontWeight: 600,
          ...italic,
        }),
        author(pen, h, "Ottoline Varrick", "#e9c58b"),
      ];
    },
  },

  /** Every Window but One */
  windows: {
    ground: "#1c2a44",
    draw(pen, h) {
      // Only whole storeys of 52 are built, up from 62 above the foot, and what is left over goes
      // to the sky. At h = 571 that makes 6 rows with `top` at 197; `top` stays between 164 and
      // 216, so even the chimney, 34 higher, begins below the title.
      const rows = Math.floor((h - 226) / 52);
      const top = h - 62 - rows * 52;
      return [
        pen.box(0, 0, 400, h, fade("#3d4d74", "#8a6f86")),
        pen.fill(
          `${sparkle(24, 176, 9)}${sparkle(378, 158, 11)}${sparkle(20, 300, 6)}${sparkle(382, 330, 7)}`,
          "#f9e6b9",
        ),
        pen.fill(
          `M46 ${h}V${top - 12}H70V${top - 34}H92V${top - 12}H300V${top - 26}H322V${top - 12}H354V${h}Z`,
          "#141d33",
        ),
        ...upTo(rows * 6).flatMap((n) => {
          const [x, y] = [66 + (n % 6) * 46, top + 6 + Math.floor(n / 6) * 52];
          // The dark window is the fourth in the middle row: with 6 rows it is n = 21, row 3. It
          // returns early and gets no glazing bars. Counting from `rows` keeps it in the middle at
          // any height.
          if (n === 6 * Math.floor(rows / 2) + 3) return [pen.box(x, y, 28, 36, "#26324f")];
          return [
            pen.box(x, y, 28, 36, ["#ffd67a", "#f8b65a", "#ffe6a6"][(n * 7) % 3]),
            pen.line(`M${x + 14} ${y}V${y + 36}M${x} ${y + 15}H${x + 28}`, "#141d33", 2),
          ];
        }),
        title(pen, "Every Window", 32, 46, "#fdf0d2", { fontFamily: "DM Serif Display", fontWeight: 400 }),
        title(pen, "but One", 78, 46, "#fdf0d2", {
          fontFamily: "DM Serif Display",
          fontWeight: 400,
          ...italic,
        }),
        author(pen, h, "Sunniva Rook", "#fdf0d2"),
      ];
    },
  },

  /** Where the Map Gives Up: the trail goes on where the lines end */
  map: {
    ground: "#f3ead6",
    draw(pen, h) {
      const edge = 150 + (h - 150) * 0.22;
      const cy = edge + (h - edge) * 0.5;
      // The 25th point repeats the first after a full turn, which closes the ring. This works
      // because the wobble uses whole multiples of the angle, 3 and 5, and so has the same value
      // at both ends; a multiple such as 2.5 would leave a jump. The terms with n shift the bulges
      // a little from ring to ring, as on a contour map.
      const ring = (n: number) => {
        const spots = upTo(25).map((place): [number, number] => {
          const angle = (place / 24) * Math.PI * 2;
          const wobble = 1 + 0.16 * Math.sin(angle * 3 + n * 0.22) + 0.09 * Math.cos(angle * 5 - n * 0.3);
          const r = (12 + n * 15) * wobble;
          return [236 + r * 1.2 * Math.cos(angle), cy + r * Math.sin(angle)];
        });
        return hill(spots);
      };
      // The torn lower edge of the paper, starting and ending 6 outside the page. It has to stay
      // an open path: below, V-4H-6Z carries it on around the top of the page to make the sheet.
      const torn = hill([
        [-6, edge + 16],
        [60, edge - 8],
        [130, edge + 12],
        [210, edge - 12],
        [290, edge + 10],
        [350, edge - 6],
        [406, edge + 8],
      ]);
      // The sheet covers the rings above the tear, and the dashed trail is drawn after it, so that
      // only the trail crosses from the map onto the paper. The fade at the foot comes before both
      // and quiets the rings behind the author.
      return [
        pen.box(0, 0, 400, h, "#1f5a52"),
        ...upTo(20).map((n) => pen.line(ring(n), n % 5 ? "#7fb59b" : "#dcead2", n % 5 ? 1.5 : 2.4)),
        pen.box(0, h - 130, 400, 131, fade("#1f5a5200", "#1f5a52", "#1f5a52")),
        pen.fill(`${torn}V-4H-6Z`, "#f3ead6"),
        pen.line(
          `M236 ${cy}C170 ${cy - 6} 96 ${cy - 10} 104 ${edge + 34}S196 ${edge - 8} 206 ${edge - 40}`,
          "#e2553a",
          4,
          { dash: [7, 7] },
        ),
        pen.disc(236, cy, 9, "#e2553a"),
        title(pen, "Where the Map", 34, 50, "#173f3a", { fontFamily: "IM Fell English", fontWeight: 400 }),
        title(pen, "Gives Up", 84, 50, "#d8492f", {
          fontFamily: "IM Fell English",
          fontWeight: 400,
          ...italic,
        }),
        author(pen, h, "Ines Carrowmore", "#f3ead6"),
      ];
    },
  },

  /** The Long Way to Water */
  boat: {
    ground: "#1f7f8c",
    draw(pen, h) {
      const y = 150 + (h - 210) * 0.36;
      const m = pen.at(200, y, Math.min(1.15, (h - 190) / 360));
      // A wave of ten points from -8 to 406, each 6 above or below its level. `flip` swaps crests
      // and dips, and the rows alternate it so that neighbouring waves mirror each other.
      const swell = (level: number, flip: number) =>
        hill(upTo(10).map((k): [number, number] => [k * 46 - 8, level + (k % 2 ? 6 : -6) * flip]));
      const rows = Math.floor((h - 150) / 34);
      // The wake is drawn before the boat, so that the hull covers its start. It runs 330 down
      // from the boat's middle, at h = 571 to about 629 and so past the foot; the fade laid over
      // it later lets it sink away behind the author.
      return [
        pen.box(0, 0, 400, h, fade("#35a2a8", "#0e4a60")),
        ...upTo(rows).map((n) =>
          pen.line(swell(150 + n * 34, n % 2 ? 1 : -1), "#b6e8de", 2, { opacity: 0.26 }),
        ),
        m.line("M-30 66C-44 150 -84 250 -124 330M30 66C44 150 84 250 124 330", "#f0fbf3", 3, {
          opacity: 0.7,
        }),
        m.line("M-14 92C-20 150 -40 220 -58 270M14 92C20 150 40 220 58 270", "#f0fbf3", 2, { opacity: 0.45 }),
        m.line("M-18 8L-104 -26M18 8L104 -26", "#f5d9a4", 5),
        m.fill(`${leaf(-96, -23, 44, 8, 201)}${leaf(96, -23, 44, 8, -21)}`, "#f5d9a4"),
        m.fill("M0 -88C34 -44 38 34 24 82H-24C-38 34 -34 -44 0 -88Z", "#e2553a"),
        m.fill("M0 -66C22 -32 26 30 16 72H-16C-26 30 -22 -32 0 -66Z", "#8f2f28"),
        m.fill("M-23 -14H23V-4H-23ZM-23 40H23V50H-23Z", "#f5d9a4"),
        m.disc(0, 18, 15, "#f8ecd0"),
        m.disc(0, 18, 9, "#23405a"),
        pen.box(0, h - 120, 400, 121, fade("#0e4a6000", "#0e4a60", "#0e4a60")),
        title(pen, "The Long Way", 34, 48, "#f6fbee", playfair),
        title(pen, "to Water", 84, 48, "#f6fbee", { ...playfair, ...italic }),
        author(pen, h, "Pell Anstruther", "#f6fbee"),
      ];
    },
  },

  thorn: briarCover(
    "THORNWICK",
    "book one of the briar court",
    ["#24443c", "#0e1615"],
    ["#9c2434", "#c43a48", "#e8717a", "#7a1526"],
  ),
  bramble: briarCover(
    "BRAMBLEMERE",
    "book two of the briar court",
    ["#31406b", "#10162b"],
    ["#b8862f", "#e3b04b", "#f6d98b", "#8a5d14"],
  ),
  sloe: briarCover(
    "SLOE QUEEN",
    "book three of the briar court",
    ["#5b2947", "#1d0d1c"],
    ["#b9b3d8", "#dcd7ee", "#ffffff", "#8b83b4"],
  ),

  /** Soup for a Storm */
  soup: {
    ground: "#d9583f",
    draw(pen, h) {
      const k = Math.min(1, (h - 212) / 316);
      // The steam rises about 184 above the origin and the bowl reaches about 132 below, together
      // the 316 of the scale. Half of any spare room goes above: at h = 571 the origin is 150 +
      // 21.5 + 184 = 355.5. On pages lower than 528 nothing is spare and the picture shrinks
      // instead.
      const m = pen.at(200, 150 + (h - 212 - 316 * k) / 2 + 184 * k, k);
      return [
        pen.box(0, 0, 400, h, "#d9583f"),
        m.disc(0, -18, 162, "#c44631"),
        m.line(
          "M-62 -112C-82 -132 -42 -146 -62 -170M0 -122C-20 -142 20 -158 0 -182M62 -112C42 -132 82 -146 62 -170",
          "#fbe9cf",
          6,
          { opacity: 0.8 },
        ),
        m.fill(
          "M-146 -10C-120 -44 -96 -10 -70 -34S-20 -10 8 -38S64 -8 92 -34S130 -22 146 -10V14H-146Z",
          "#23566b",
        ),
        m.fill("M-146 2C-118 -18 -92 8 -62 -10S-6 8 24 -8S84 10 112 -8S136 0 146 2V22H-146Z", "#3b7e90"),
        m.fill("M-20 -34H52C46 -14 34 -8 14 -8S-14 -16 -20 -34Z", "#7a2f22"),
        m.fill("M14 -40V-102C38 -88 48 -66 50 -40ZM8 -40V-92C-8 -78 -14 -60 -16 -40Z", "#fbe9cf"),
        m.fill("M-152 12H152C150 74 104 112 52 118H-52C-104 112 -150 74 -152 12Z", "#fbe9cf"),
        m.fill("M-148 34H148C146 42 144 50 140 58H-140C-144 50 -146 42 -148 34Z", "#23566b"),
        m.fill(roundBox(-50, 116, 100, 14, 6), "#e9cfa9"),
        title(pen, "Soup for a", 32, 40, "#fbe9cf", { fontFamily: "Lobster", fontWeight: 400 }),
        title(pen, "Storm", 70, 68, "#fbe9cf", { fontFamily: "Lobster", fontWeight: 400 }),
        author(pen, h, "Bettina Oake", "#fbe9cf"),
      ];
    },
  },

  /** A Ghost for Tuesdays */
  ghost: {
    ground: "#b9b2dd",
    draw(pen, h) {
      // The disc behind the ghost is 320 across, so this scale makes it fit into h - 200: at h =
      // 404 it is 0.6375 and the radius 102.
      const m = pen.at(200, 136 + (h - 186) / 2, Math.min(1, (h - 200) / 320));
      // The shaded side begins with the same curve as the body's left edge, so the two outlines
      // have to be changed together or the shade would stick out.
      return [
        pen.box(0, 0, 400, h, "#b9b2dd"),
        m.disc(0, 0, 160, "#8f86c4"),
        m.fill(`${sparkle(-118, -92, 15)}${sparkle(122, -66, 20)}${sparkle(-132, 52, 11)}`, "#fff3c9"),
        m.fill(
          "M-88 138C-104 60 -92 -34 -70 -84C-50 -132 48 -134 70 -84C94 -30 104 60 88 138C72 120 62 122 50 138C38 154 26 152 14 136C4 124 -6 124 -16 138C-28 154 -40 152 -50 138C-62 122 -74 122 -88 138Z",
          "#fdfaf0",
        ),
        m.fill(
          "M-88 138C-104 60 -92 -34 -70 -84C-64 -98 -52 -108 -38 -114C-62 -60 -72 50 -58 128C-70 124 -78 128 -88 138Z",
          "#ddd8ef",
        ),
        m.disc(-18, -50, 9, "#2f2850"),
        m.disc(28, -50, 9, "#2f2850"),
        m.fill("M-2 -28A8 10 0 0 1 14 -28A8 10 0 0 1 -2 -28Z", "#2f2850"),
        m.disc(-38, -30, 9, "#f3b4c0", { opacity: 0.7 }),
        m.disc(48, -30, 9, "#f3b4c0", { opacity: 0.7 }),
        m.line("M48 34C70 30 72 58 46 58", "#2f2850", 6),
        m.fill("M-26 20H52C50 58 38 74 14 74S-24 58 -26 20Z", "#e2604c"),
        m.fill("M-46 80H72C60 92 -34 92 -46 80Z", "#2f2850"),
        m.line("M2 8C-6 0 10 -6 2 -14M24 8C16 0 32 -6 24 -14", "#8f86c4", 4),
        title(pen, "A Ghost for", 34, 38, "#2f2850", {
          fontFamily: "Libre Baskerville",
          fontWeight: 400,
          ...italic,
        }),
        title(pen, "Tuesdays", 76, 56, "#2f2850", { fontFamily: "Libre Baskerville", fontWeight: 700 }),
        author(pen, h, "Mabel Thistlewood", "#2f2850"),
      ];
    },
  },
} satisfies Record<string, CoverArt>;

export type CoverID = keyof typeof covers;

/**
 * The covers draw with 400 and its middle, 200, written out, so this can't change without them.
 */
const width = 400;

/**
 * `ratio` is width over height: 0.7 gives 571. The page is named by its key alone here; artPage
 * replaces that with the full name.
 */
export function coverPage(id: CoverID, ratio: number) {
  const height = Math.round(width / ratio);
  const art: CoverArt = covers[id];
  const page = { width, height };
  const pen = penFor(page);
  // The fold along which it opens
  const hinge = pen.box(0, 0, 20, height, slant(90, "#0000002e", "#ffffff24", "#0000001f", "#00000000"));
  // The fold goes last, since each cover starts with a box over the whole page that would hide it.
  // Its colours are partly see-through, so the art still shows beneath.
  return { ...page, name: id, background: art.ground, layers: [...art.draw(pen, height), hinge] };
}
