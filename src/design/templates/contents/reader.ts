/*
 * Maps each reader design to its default words, its pictures and, where it has any, the drawings
 * laid behind or over those pictures. A drawing function gets a pen and the design's colours and
 * returns layers, and their order in the list is the order in which they cover each other. The
 * wraps share one grid of six places, so badges, snow, ticks and stamps are worked out from the
 * same numbers as the covers they belong to. Scattered shapes take their positions from a seeded
 * generator and look the same on every run.
 */
import { chance, roundBox, sparkle, star, upTo } from "../forms.ts";
import type { Pen } from "../pen.ts";
import { templateInk as ink, together } from "../template-layouts.ts";
import type { TemplateContents } from "./content.ts";

/** The six pictures of a wrap, in pixels of a portrait post */
const cells = upTo(6).map((n) => ({ x: 86.4 + 313.2 * (n % 3), y: 351 + 405 * Math.floor(n / 3) }));
/**
 * With the steps above, this leaves gaps of 32.4 between columns and 40.5 between rows. The third
 * column ends at 712.8 + 280.8 = 993.6, so the right margin equals the left one of 86.4.
 */
const cell = { w: 280.8, h: 364.5 };

/**
 * Keys follow the order of the arguments: "boat" in first place becomes "Cover 1": "boat-75". The
 * number of names isn't checked.
 */
const sixCovers = (...names: readonly string[]): Readonly<Record<string, string>> =>
  Object.fromEntries(names.map((name, n) => [`Cover ${n + 1}`, `${name}-75`]));

const tick = (
  pen: Pen,
  { x, y }: { readonly x: number; readonly y: number },
  accent: string,
  paper: string,
) => {
  // The mark is centred almost on the top right corner of the cover, so the disc of radius 32
  // hangs over both edges. The disc comes first, or it would hide the tick.
  const mark = pen.at(x + cell.w - 2, y + 4);
  return together(
    "Read",
    mark.disc(0, 0, 32, accent, { name: "Disc" }),
    mark.line("M-13 1L-4 11L14 -10", paper, 7, { name: "Tick" }),
  );
};

export const readerContent: TemplateContents = {
  "reader-wrap": {
    words: { Title: "March in six books", Stats: "1,904 pages · 2 late nights · 1 missed stop" },
    pictures: sixCovers("boat", "fox", "windows", "stair", "moons", "ghost"),
    over(pen, { accent, paper }) {
      // Sits near the bottom right corner of the second cover, at 668.4, 695.5. With 14 points and
      // radii as close as 62 and 52, the star reads as a seal with a notched edge.
      const badge = pen.at(cells[1].x + cell.w - 12, cells[1].y + cell.h - 20, 1, 10);
      return [
        ...together(
          "Badge",
          badge.fill(star(0, 0, 62, 52, 14), accent, { name: "Seal" }),
          badge.fill(
            "M0 30C-40 4 -38 -26 -18 -27C-8 -27 -1 -20 0 -13C1 -20 8 -27 18 -27C38 -26 40 4 0 30Z",
            paper,
            { name: "Favourite" },
          ),
        ),
      ];
    },
  },

  "reader-seasonal": {
    words: { Title: "A winter indoors", Stats: "23 books · 11 blankets · 1 proud cat" },
    pictures: sixCovers("windows", "soup", "map", "moons", "tide", "moth"),
    behind(pen, { tint }) {
      const next = chance(5);
      // Each flake takes three numbers in the order x, y, radius, so one more or one fewer call to
      // next() moves every flake after it. The circle is two half arcs, because an arc that ends
      // where it starts draws nothing.
      const flakes = upTo(44).map(() => {
        const [x, y, r] = [next() * 1080, next() * 1350, 3 + next() * 7];
        return `M${(x - r).toFixed(1)} ${y.toFixed(1)}a${r} ${r} 0 0 1 ${2 * r} 0a${r} ${r} 0 0 1 ${-2 * r} 0Z`;
      });
      return [pen.fill(flakes.join(""), tint(0.34), { name: "Snow" })];
    },
    over(pen, { tint }) {
      // Closes along the bottom of the 1350 high post. For a height of 1290 the edge starts at
      // 1290 and ends at 1296.
      const drift = (y: number) =>
        `M0 1350V${y}C180 ${y - 34} 320 ${y + 26} 520 ${y}S900 ${y - 30} 1080 ${y + 6}V1350Z`;
      return [
        ...cells.map(({ x, y }, n) =>
          pen.fill(
            `M${x - 6} ${y + 6}C${x - 8} ${y - 22} ${x + 50} ${y - 26} ${x + 90} ${y - 18}S${x + 200} ${y - 26} ${x + 240} ${y - 18}S${x + 292} ${y - 12} ${x + cell.w + 6} ${y + 4}C${x + 262} ${y + 14} ${x + 236} ${y} ${x + 206} ${y + 8}S${x + 120} ${y + 2} ${x + 84} ${y + 11}S${x + 10} ${y + 12} ${x - 6} ${y + 6}Z`,
            ink,
            { name: `Snow on book ${n + 1}` },
          ),
        ),
        pen.fill(drift(1290), tint(0.3), { name: "Snowdrift" }),
      ];
    },
  },

  "reader-five-star": {
    words: {
      Title: "Nine Keys for Agnes Pell",
      Author: "by Juno Tarrow",
      Review:
        "I have lent it to five people so far, I have missed it every single time, and I would now like all five copies back, please.",
    },
    pictures: { "Cover photo": "keys-70" },
    behind(pen, { accent, tint }) {
      const next = chance(23);
      // Places on the shelf, counted from 0. A lent book skips the random width, so changing this
      // set also shifts the random numbers of the books that follow.
      const lent = new Set([3, 6, 9, 12, 15]);
      let x = 92;
      const spines = upTo(18).map((n) => {
        const [w, h] = [lent.has(n) ? 50 : 36 + Math.round(next() * 16), 92 + Math.round(next() * 46)];
        // Moves on before the outline is made, hence x - w - 4 below. A first book 40 wide takes x
        // from 92 to 136 and is drawn from 92. This relies on map going through the places in
        // order.
        x += w + 4;
        return { n, outline: roundBox(x - w - 4, 1286 - h, w, h, 4), shade: 0.16 + 0.3 * next() };
      });
      // Books still at home are separate layers that keep their shelf number, so Book 4 and Book 7
      // don't occur. The lent ones share a single dashed outline.
      return [
        ...spines
          .filter(({ n }) => !lent.has(n))
          .map(({ n, outline, shade }) => pen.fill(outline, tint(shade), { name: `Book ${n + 1}` })),
        pen.line(spines.flatMap(({ n, outline }) => (lent.has(n) ? outline : [])).join(""), accent, 4, {
          name: "Lent out",
          dash: [9, 8],
        }),
        pen.box(0, 1288, 1080, 10, tint(0.6), { name: "Shelf" }),
      ];
    },
  },

  "reader-challenge": {
    words: { Title: "31 down, 19 to go", Stats: "Two books ahead, and only slightly smug" },
    pictures: sixCovers("honey", "crows", "stair", "thorn", "orange", "boat"),
    // The title, the five ticks and the bar tell the same count and must change together: 31 of 50
    // books on a bar 908 wide gives 563. The sixth cover is veiled with paper before "next" is
    // written on it.
    over: (pen, { accent, paper, tint }) => [
      ...cells.slice(0, 5).flatMap((place) => tick(pen, place, accent, paper)),
      pen.box(cells[5].x, cells[5].y, cell.w, cell.h, paper, { name: "Not yet", opacity: 0.66 }),
      pen.words("next", cells[5].x, cells[5].y + 140, cell.w, 74, {
        name: "Next",
        fontFamily: "Caveat",
        fontWeight: 700,
        color: accent,
        textAlign: "center",
      }),
      pen.fill(roundBox(86, 1272, 908, 14, 7), tint(0.26), { name: "Fifty books" }),
      pen.fill(roundBox(86, 1272, 563, 14, 7), accent, { name: "Thirty-one" }),
    ],
  },

  "reader-stats": {
    words: { Title: "My year, counted", Stats: "41 books · 12,870 pages · 3 libraries" },
    pictures: Object.fromEntries(
      ["spines", "genres", "pages", "days", "hours", "total"].map((name, n) => [
        `Cover ${n + 1}`,
        `${name}-75`,
      ]),
    ),
  },

  "reader-time": {
    words: { Title: "March, six years ago", Stats: "6 books · 1 rented room · no curtains" },
    pictures: sixCovers("ember", "moons", "crows", "keys", "fox", "tide"),
    behind(pen) {
      const stamps = cells.map(({ x, y }) => {
        const [left, top, w, h] = [x - 15, y - 15, cell.w + 30, cell.h + 30];
        return `M${left} ${top}h${w}v${h}h${-w}Z`;
      });
      // Repeats the stamp's box, 15 pixels larger than the cover on each side. Sixteen holes
      // across and twenty down give nearly equal steps, 20.72 and 20.76. The corners belong to the
      // rows across, so slice leaves them out of the sides. The holes are discs painted in a fixed
      // colour, not openings.
      const holes = cells.flatMap(({ x, y }) => {
        const [left, top, w, h] = [x - 15, y - 15, cell.w + 30, cell.h + 30];
        const across = upTo(16).map((n) => left + (n / 15) * w);
        const down = upTo(20).map((n) => top + (n / 19) * h);
        return [
          ...across.flatMap((at) => [[at, top] as const, [at, top + h] as const]),
          ...down.slice(1, -1).flatMap((at) => [[left, at] as const, [left + w, at] as const]),
        ].map(([a, b]) => `M${(a - 5.5).toFixed(1)} ${b.toFixed(1)}a5.5 5.5 0 0 1 11 0a5.5 5.5 0 0 1 -11 0Z`);
      });
      return [
        pen.fill(stamps.join(""), ink, { name: "Stamps" }),
        pen.fill(holes.join(""), "#281d38", { name: "Perforation" }),
      ];
    },
    // Both rings stop one pixel short of their start, since a full arc back to the same point
    // would vanish. The waves run from -300 to -76, just outside the ring of 74. The date's box is
    // centred on 900 and has the same turn of -14, so move or turn both together.
    over: (pen, { accent }) => [
      pen.at(900, 990, 1, -14).line(
        `M0 -74A74 74 0 1 1 -1 -74ZM0 -54A54 54 0 1 1 -1 -54Z${upTo(5)
          .map((n) => `M-300 ${n * 24 - 48}q28 -16 56 0t56 0t56 0t56 0`)
          .join("")}`,
        accent,
        5,
        { name: "Postmark", opacity: 0.85 },
      ),
      pen.words("MAR\n12", 856, 954, 88, 32, {
        name: "Day",
        fontFamily: "Bebas Neue",
        fontWeight: 400,
        color: accent,
        textAlign: "center",
        rotation: -14,
      }),
    ],
  },

  "reader-constellation": {
    words: { Title: "The shelf at night", Stats: "Six favourites, joined up in the wrong order" },
    pictures: sixCovers("moth", "tide", "ember", "boat", "moons", "keys"),
    behind(pen, { tint }) {
      const next = chance(17);
      const stars = upTo(70).map(() => sparkle(next() * 1080, next() * 1350, 3 + next() * 8));
      return [pen.fill(stars.join(""), tint(0.5), { name: "Far stars" })];
    },
    over(pen, { accent }) {
      // These points lie on the outer edges of the grid and in the gaps between covers: 383 and
      // 697 are the middles of the two column gaps, 735 of the row gap. They're typed in, so they
      // don't follow a change to the cells.
      const spots = [
        [87, 560],
        [383, 735],
        [697, 470],
        [994, 735],
        [697, 960],
        [383, 1119],
        [87, 940],
      ] as const;
      // The lines come first so that the stars cover their joints. Places 0, 3 and 6 get the
      // larger star.
      return [
        pen.line(`M${spots.map((spot) => spot.join(" ")).join("L")}`, ink, 3, {
          name: "Lines",
          dash: [8, 8],
        }),
        pen.fill(spots.map(([x, y], n) => sparkle(x, y, n % 3 ? 30 : 44)).join(""), ink, {
          name: "Stars",
          effects: { outerGlow: { enabled: true, color: accent, opacity: 0.9, size: 26, spread: 0 } },
        }),
      ];
    },
  },

  "reader-mood": {
    words: { Title: "slow evenings" },
    pictures: {
      "Photo 1": "window-dusk-103",
      "Photo 2": "tea-dusk-99",
      "Photo 3": "lamp-dusk-80",
      "Photo 4": "branch-dusk-69",
      "Photo 5": "cat-dusk-75",
    },
  },

  "reader-series": {
    words: {
      Title: "The Briar Court",
      Author: "by Rosamund Vale",
      Review:
        "Three books, one dagger, and not a single chapter that ends where a sensible person would put it down and go to bed.",
    },
    pictures: { "Cover photo": "thorn-70" },
    // Both books turn around the same middle, and the one turned furthest comes first, so it shows
    // as the lowest of the pile.
    behind: (pen, { accent, tint }) => [
      pen.at(302, 526, 1, 5).fill(roundBox(-216, -310, 432, 621, 14), tint(0.3), { name: "Book three" }),
      pen.at(302, 526, 1, 2.5).fill(roundBox(-216, -310, 432, 621, 14), accent, { name: "Book two" }),
      // One for each book, and none goes to bed
      ...[128, 84, 40].flatMap((tall, n) => {
        // The foot of the candle is the origin, so heights are negative. For 84 the wax ends at
        // -84 and the flame's tip is at -156. The saucer comes last and covers the foot of the
        // wax.
        const candle = pen.at(650 + n * 140, 1290);
        return together(
          `Candle ${n + 1}`,
          candle.fill(
            `M0 ${-tall - 72}C10 ${-tall - 50} 19 ${-tall - 40} 17 ${-tall - 25}C15 ${-tall - 8} -15 ${-tall - 8} -17 ${-tall - 25}C-19 ${-tall - 40} -8 ${-tall - 50} 0 ${-tall - 72}Z`,
            "#f6d58a",
            {
              name: "Flame",
              effects: { outerGlow: { enabled: true, color: "#f6d58a", opacity: 0.6, size: 40, spread: 0 } },
            },
          ),
          candle.fill(roundBox(-23, -tall, 46, tall, 7), accent, { name: "Wax" }),
          candle.fill("M-56 -6H56C52 18 34 24 0 24S-52 18 -56 -6Z", tint(0.5), { name: "Saucer" }),
        );
      }),
    ],
  },

  "reader-pin": {
    words: { Headline: "Trust me on this", Date: "For fans of tea, ghosts and quiet Tuesdays" },
    pictures: { "Cover photo": "ghost-60" },
    behind: (pen, { accent, tint }) => [
      ...together(
        "Doily",
        pen.disc(500, 590, 398, tint(0.26), { name: "Plate" }),
        pen.fill(
          upTo(28)
            .map((n) => {
              // The 28 discs stand about 78 pixels apart and are 84 wide, so they overlap without
              // gaps. They reach 347 + 42 = 389, inside the plate's 398, and the cloth of 354
              // covers their inner halves, leaving a scalloped edge.
              const angle = (n / 28) * 2 * Math.PI;
              const [x, y] = [500 + 347 * Math.cos(angle), 590 + 347 * Math.sin(angle)];
              return `M${(x - 42).toFixed(1)} ${y.toFixed(1)}a42 42 0 0 1 84 0a42 42 0 0 1 -84 0Z`;
            })
            .join(""),
          accent,
          { name: "Lace" },
        ),
        pen.disc(500, 590, 354, accent, { name: "Cloth" }),
        pen.line("M500 264A326 326 0 1 1 499 264Z", tint(0.5), 4, { name: "Stitching", dash: [10, 10] }),
      ),
    ],
  },
};
