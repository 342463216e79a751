import { arch, chance, moonLight, polygon, roundBox, sparkle, star, upTo } from "../forms.ts";
import { templateInk as ink, together } from "../template-layouts.ts";
import type { TemplateContents } from "./content.ts";

export const authorContent: TemplateContents = {
  "author-arc-open": {
    words: {
      Headline: "The door\nis open",
      Details: "Apply by\n14 September\n\nGothic · found family\nOne stair too many",
      "Button label": "Let me in",
    },
    pictures: { "Cover photo": "stair-70" },
    behind: (pen, { tint }) =>
      together(
        "Open door",
        pen.fill(polygon([500, 1350], [1034, 1350], [1034, 900], [500, 900]), tint(0.3), {
          name: "Threshold",
        }),
        pen.fill(arch(767, 1350, 534, 866), tint(0.3), { name: "Doorway" }),
        pen.fill(arch(767, 1350, 494, 846), tint(0.62), { name: "Hall light" }),
      ),
  },

  "author-arc-soon": {
    words: {
      Headline: "Last call for early readers",
      Details: "Closes on\nSunday at midnight\n\nTower block · mystery\nA light left off",
      "Button label": "Claim a copy",
    },
    pictures: { "Cover photo": "windows-70" },
    over: (pen, { accent, tint }) =>
      together(
        "Days",
        ...upTo(7).flatMap((n) => {
          const day = pen.at(88 + n * 56, 468);
          const sheet = day.fill(roundBox(0, 0, 44, 44, 6), n === 6 ? accent : tint(0.24), {
            name: `Day ${n + 1}`,
          });
          return n < 6
            ? [sheet, day.line("M13 13L31 31M31 13L13 31", accent, 4, { name: "Crossed out" })]
            : sheet;
        }),
      ),
  },

  "author-preorder": {
    words: { Headline: "Wrapped for you", Date: "Preorder now · at your door on 3 June" },
    pictures: { "Cover photo": "soup-75" },
    behind: (pen, { tint }) => [pen.disc(540, 526, 430, tint(0.12), { name: "Table" })],
    over(pen, { accent, tint }) {
      const bow = pen.at(540, 588);
      return [
        ...together(
          "Ribbon and bow",
          pen.box(281, 566, 518, 44, accent, { name: "Ribbon" }),
          bow.fill("M-14 10L-96 152L-58 146L-40 178L16 16ZM14 10L96 152L58 146L40 178L-16 16Z", accent, {
            name: "Ends",
          }),
          bow.fill(
            "M0 0C-50 -92 -170 -96 -172 -20C-172 60 -60 56 0 0ZM0 0C50 -92 170 -96 172 -20C172 60 60 56 0 0Z",
            accent,
            { name: "Bow" },
          ),
          bow.fill(
            "M-18 -4C-60 -52 -134 -58 -138 -18C-138 22 -66 26 -18 -4ZM18 -4C60 -52 134 -58 138 -18C138 22 66 26 18 -4Z",
            tint(0.6),
            { name: "Inside the bow" },
          ),
          bow.fill(roundBox(-28, -30, 56, 60, 18), accent, { name: "Knot" }),
        ),
      ];
    },
  },

  "author-release": {
    words: { Headline: "It’s finally here", Date: "In shops this morning · mind the bees" },
    pictures: { "Cover photo": "honey-75" },
    behind(pen, { accent, tint }) {
      const next = chance(12);
      const strip = (colour: string, name: string) =>
        pen.fill(
          upTo(34)
            .map(() => {
              const [x, y, turn] = [next() * 1080, 130 + next() * 790, next() * 180];
              const [a, b] = [Math.cos(turn), Math.sin(turn)];
              const [long, thin] = [14 + next() * 16, 6];
              return polygon(
                [x - a * long - b * thin, y - b * long + a * thin],
                [x + a * long - b * thin, y + b * long + a * thin],
                [x + a * long + b * thin, y + b * long - a * thin],
                [x - a * long + b * thin, y - b * long - a * thin],
              );
            })
            .join(""),
          colour,
          { name },
        );
      return [strip(tint(0.4), "Confetti"), strip(accent, "Bright confetti"), strip(ink, "Pale confetti")];
    },
  },

  "author-countdown": {
    words: { Title: "Ashmere · preorder your copy before the snow" },
    pictures: { "Cover photo": "ember-80" },
    behind: (pen, { tint }) =>
      upTo(6).map((n) => pen.disc(540, 864, 720 - n * 72, tint(0.05 + n * 0.045), { name: `Glow ${n + 1}` })),
  },

  "author-trope": {
    words: {
      Headline: "Rivals, roses, one sharp dagger",
      Details: "For readers who\nlike it thorny\n\nSlow burn · magic\nNo one is sensible",
      "Button label": "Read the blurb",
    },
    pictures: { "Cover photo": "thorn-70" },
    behind(pen, { accent, tint }) {
      const card = (turn: number, colour: string, name: string) =>
        pen.at(767, 1150, 1, turn).fill(roundBox(-227, -610, 454, 648, 22), colour, { name });
      const corner = pen.at(767, 1150, 1, -10);
      return [
        ...together(
          "Cards",
          card(-10, ink, "Card"),
          corner.fill("M-188 -546C-214 -566 -206 -590 -188 -576C-170 -590 -162 -566 -188 -546Z", "#c43a48", {
            name: "Heart",
          }),
          card(-5, accent, "Second card"),
          card(6, tint(0.4), "Third card"),
        ),
      ];
    },
  },

  "author-character": {
    words: {
      Headline: "Meet Agnes Pell",
      Details: "Locksmith, 71\nNever knocks\n\nNine keys · one secret\nAfraid of doorbells",
      "Button label": "Read her story",
    },
    pictures: { "Cover photo": "agnes-70" },
    behind: (pen, { accent, tint }) => [
      pen.line(roundBox(520, 520, 494, 688, 20), accent, 4, { name: "Frame" }),
      pen.fill(sparkle(992, 452, 34) + sparkle(934, 412, 16), tint(0.7), { name: "Sparkles" }),
    ],
  },

  "author-series": {
    words: { Title: "Start with the dagger" },
    pictures: { "Book 1": "thorn-60", "Book 2": "bramble-60", "Book 3": "sloe-60" },
    // It points the way through the series.
    behind(pen, { accent, tint }) {
      const dagger = pen.at(540, 1158);
      return [
        ...together(
          "Dagger",
          dagger.fill("M-250 -30L300 -22L454 0H-250Z", ink, { name: "Blade" }),
          dagger.fill("M-250 30L300 22L454 0H-250Z", tint(0.62), { name: "Its dark side" }),
          dagger.fill(roundBox(-404, -17, 140, 34, 12), tint(0.5), { name: "Grip" }),
          dagger.line("M-376 -17L-364 17M-346 -17L-334 17M-316 -17L-304 17", accent, 6, { name: "Binding" }),
          dagger.fill(
            "M-268 0C-274 -36 -300 -62 -292 -84C-282 -100 -262 -92 -262 -74C-262 -50 -240 -40 -240 0S-262 50 -262 74C-262 92 -282 100 -292 84C-300 62 -274 36 -268 0Z",
            accent,
            { name: "Guard" },
          ),
          dagger.disc(-424, 0, 29, accent, { name: "Pommel" }),
          dagger.disc(-424, 0, 12, "#c43a48", { name: "Ruby" }),
        ),
      ];
    },
  },

  "author-newsletter": {
    words: {
      Title: "The Margin Post",
      Issue: "No. 14 · new chapters · old maps · good soup",
    },
    pictures: { "Cover photo": "map-87" },
    behind: (pen, { accent, tint }) => [
      pen.box(1232, 0, 368, 600, tint(0.22), { name: "Panel" }),
      pen.line(
        "M-10 520C180 440 330 580 470 510C560 462 500 410 460 446C420 484 520 560 760 500",
        tint(0.5),
        4,
        {
          name: "Trail",
          dash: [10, 10],
        },
      ),
      ...together(
        "Paper plane",
        pen.at(796, 486, 1, -14).fill("M-30 -26L44 0L-30 26L-16 4Z", accent, { name: "Its wings" }),
        pen.at(796, 486, 1, -14).fill("M-16 4L44 0L-30 26Z", tint(0.6), { name: "Its fold" }),
      ),
    ],
  },

  "author-event": {
    words: { Headline: "Bring your book, I’ll bring the pen" },
    pictures: { "Cover photo": "tide-75" },
    over(pen, { accent }) {
      return together(
        "Signature",
        pen.line(
          "M96 1232C150 1130 214 1120 196 1196C180 1262 128 1262 150 1206C176 1140 262 1168 250 1214C240 1250 276 1244 300 1206C320 1172 346 1190 330 1222C320 1250 362 1238 384 1200C404 1168 422 1196 412 1220C404 1246 448 1238 470 1204L520 1110C536 1080 552 1106 530 1150C504 1206 490 1244 518 1242C556 1238 566 1190 602 1196C632 1202 600 1244 578 1228C566 1196 640 1180 664 1198C650 1230 668 1246 700 1226C760 1190 800 1196 880 1190",
          accent,
          7,
          { name: "Ink" },
        ),
        pen.at(880, 1190, 1, -42).fill("M0 0L26 -15L62 -15V15L26 15Z", ink, { name: "Nib" }),
        pen.at(880, 1190, 1, -42).fill(roundBox(62, -19, 150, 38, 8), accent, { name: "Pen" }),
      );
    },
  },

  "author-sale": {
    words: { Price: "$0.99", Dates: "Until Sunday midnight" },
    pictures: { "Cover photo": "orange-80" },
    behind: (pen, { accent }) => [
      pen.fill(star(540, 800, 312, 268, 26), accent, { name: "Burst" }),
      pen.line(roundBox(40, 40, 1000, 1270, 18), accent, 5, { name: "Coupon", dash: [14, 12] }),
    ],
  },

  "author-pin": {
    words: { Headline: "Count the moons", Date: "A novel of sums, secrets and one long night" },
    pictures: { "Cover photo": "moons-60" },
    behind(pen, { accent, tint }) {
      const next = chance(3);
      return [
        ...together(
          "Moon",
          pen.disc(500, 590, 398, tint(0.2), { name: "Great moon" }),
          pen.fill(moonLight(500, 590, 398, 0.2), accent, { name: "Its light" }),
        ),
        pen.fill(
          upTo(36)
            .map(() => sparkle(next() * 1000, next() * 1030, 4 + next() * 13))
            .join(""),
          ink,
          {
            name: "Stars",
            opacity: 0.75,
          },
        ),
      ];
    },
  },
};
