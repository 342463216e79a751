import { arch, hill, polygon, rays, roundBox, sprig, upTo } from "../forms.ts";
import { together } from "../template-layouts.ts";
import type { TemplateContents } from "./content.ts";

/** The first templates of the catalogue: one idea a page */
export const postContent: TemplateContents = {
  "free-currently-reading": {
    words: {
      Title: "The Long Way to Water",
      Author: "by Pell Anstruther",
      Stars: "★★★★",
      Review:
        "Page 214 of 336: she is still rowing, the kettle has boiled dry, and I have told everyone that I am working late.",
    },
    pictures: { "Cover photo": "boat-70" },
    over(pen, { accent, tint }) {
      const swell = (from: number, to: number) =>
        `M${from} 1240${upTo((to - from) / 43)
          .map(() => "q10.75 -17 21.5 0t21.5 0")
          .join("")}`;
      const boat = pen.at(692, 1224, 1.2, -4);
      return [
        pen.words("64%", 554, 700, 450, 150, {
          name: "Progress",
          fontFamily: "Playfair Display",
          fontWeight: 700,
          color: accent,
        }),
        ...together(
          "Crossing",
          pen.line(swell(86, 989), tint(0.3), 7, { name: "Whole book" }),
          pen.line(swell(86, 645), accent, 7, { name: "Read so far" }),
          boat.line("M-12 -26L-64 14M12 -26L66 10", accent, 6, { name: "Oars" }),
          boat.fill(
            "M-13 -20C-15 -46 -10 -58 0 -58S15 -46 13 -20ZM-11 -72a11 11 0 0 1 22 0a11 11 0 0 1 -22 0Z",
            accent,
            {
              name: "Rower",
            },
          ),
          boat.fill("M-62 -24C-30 -16 30 -16 62 -24C54 2 38 12 20 12H-20C-38 12 -54 2 -62 -24Z", "#fff8ee", {
            name: "Boat",
          }),
        ),
      ];
    },
  },

  "free-finished": {
    words: {
      Title: "Soup for a Storm",
      Author: "by Bettina Oake",
      Review:
        "Closed it at 1:47 in the morning, then sat there for a while with the lamp on, in case anybody wanted to hear about it.",
    },
    pictures: { "Cover photo": "soup-70" },
    behind: (pen, { tint }) => [pen.disc(302, 526, 470, tint(0.13), { name: "Lamplight" })],
    over: (pen, { accent, tint }) => {
      const stamp = pen.at(770, 786, 1, -12);
      const clock = pen.at(910, 1196);
      return [
        pen.box(0, 1276, 1080, 74, tint(0.16), { name: "Bedside table" }),
        ...together(
          "Alarm clock",
          clock.line("M-40 56L-54 78M40 56L54 78", tint(0.6), 12, { name: "Feet" }),
          clock.fill("M-72 -34A40 40 0 0 1 -22 -76ZM72 -34A40 40 0 0 0 22 -76Z", tint(0.6), {
            name: "Bells",
          }),
          clock.disc(0, 0, 72, accent, { name: "Its case" }),
          clock.disc(0, 0, 56, tint(0), { name: "Its face" }),
          // A quarter to two, and two minutes
          clock.line("M0 0L26 -17M0 0L-42 -9", "#fff8ee", 8, { name: "1:47" }),
        ),
        ...together(
          "Stamp",
          stamp.line("M-190 -58H190V58H-190Z", accent, 7, { name: "Its edge", lineJoin: "miter" }),
          pen.words("THE END", 580, 739, 384, 92, {
            name: "The end",
            fontFamily: "Bebas Neue",
            fontWeight: 400,
            letterSpacing: 10,
            color: accent,
            textAlign: "center",
            rotation: -12,
          }),
        ),
      ];
    },
  },

  "free-review": {
    pictures: { "Cover photo": "fox-70" },
    behind(pen, { accent, paper, tint }) {
      const stops = [96, 284, 472, 984];
      const tram = pen.at(728, 1256, 0.96);
      const windows = upTo(4).map((n) => roundBox(-142 + n * 74, -98, 62, 48, 8));
      return [
        pen.box(0, 1262, 1080, 8, tint(0.42), { name: "Line" }),
        ...stops.map((x, n) =>
          pen.disc(x, 1266, 16, n === 1 || n === 2 ? paper : accent, {
            name: n === 1 || n === 2 ? "Missed stop" : "Stop",
            stroke: accent,
            strokeWidth: 5,
          }),
        ),
        ...together(
          "Tram",
          tram.line("M-34 -122L0 -142L34 -122", tint(0.5), 6, { name: "Pantograph" }),
          tram.fill(roundBox(-164, -122, 328, 112, 24), tint(0.5), { name: "Carriage" }),
          tram.fill(windows.join(""), accent, { name: "Windows" }),
          tram.fill("M14 -50V-66C14 -72 12 -82 16 -92L28 -82H42L54 -92C58 -82 56 -72 56 -66V-50Z", paper, {
            name: "Somebody reading",
          }),
          tram.fill(roundBox(-120, -18, 70, 16, 8) + roundBox(50, -18, 70, 16, 8), paper, { name: "Wheels" }),
        ),
      ];
    },
  },

  "free-quote": {
    behind: (pen, { tint }) => {
      const contour = (n: number) =>
        hill(
          upTo(25).map((place): [number, number] => {
            const angle = (place / 24) * 2 * Math.PI;
            const r =
              (34 + n * 42) * (1 + 0.14 * Math.sin(angle * 3 + n * 0.25) + 0.07 * Math.cos(angle * 5));
            return [900 + r * 1.2 * Math.cos(angle), 70 + r * 0.9 * Math.sin(angle)];
          }),
        );
      return [pen.line(upTo(8).map(contour).join(""), tint(0.16), 3, { name: "Contours" })];
    },
  },

  "free-tbr": {
    pictures: { "Cover 1": "keys-60", "Cover 2": "orange-60", "Cover 3": "map-60" },
    behind: (pen, { accent, tint }) => [
      pen.box(0, 912, 1080, 16, accent, { name: "Shelf" }),
      pen.box(0, 928, 1080, 422, tint(0.08), { name: "Under the shelf" }),
    ],
    over: (pen, { accent, tint }) => {
      const cat = pen.at(540, 1352, 0.94);
      return [
        ...together(
          "Cat",
          cat.line("M58 -16C150 -8 176 -66 142 -108", tint(0.36), 20, { name: "Tail" }),
          cat.fill(
            "M-74 0C-84 -66 -56 -96 -44 -120C-66 -138 -66 -172 -52 -196L-60 -236L-24 -214C-12 -218 2 -218 14 -214L46 -240L44 -196C58 -170 54 -138 36 -120C62 -92 86 -54 78 0Z",
            tint(0.36),
            { name: "Its fur" },
          ),
          cat.fill(
            "M-34 -184a7 9 0 0 1 14 0a7 9 0 0 1 -14 0ZM12 -184a7 9 0 0 1 14 0a7 9 0 0 1 -14 0Z",
            accent,
            {
              name: "Its eyes",
            },
          ),
        ),
      ];
    },
  },

  "free-club": {
    words: { Headline: "Our March pick", Date: "Thursday the 12th. Bring soup." },
    pictures: { "Cover photo": "tide-75" },
    behind: (pen, { accent }) => [pen.fill(arch(540, 924, 720, 800), accent, { name: "Doorway" })],
  },

  "free-arc": {
    words: {
      Headline: "Be the first\nto meet him",
      Details: "Apply by\n3 February\n\nCosy · haunted · funny\nMild peril, strong tea",
    },
    pictures: { "Cover photo": "ghost-70" },
    behind: (pen, { accent, tint }) => {
      const stripes = (y: number) =>
        upTo(15)
          .map((n) =>
            polygon([n * 76 - 20, y + 26], [n * 76 + 4, y], [n * 76 + 42, y], [n * 76 + 18, y + 26]),
          )
          .join("");
      return [
        pen.fill(stripes(0) + stripes(1324), accent, { name: "Airmail stripes" }),
        pen.line(
          `M934 62A52 52 0 1 1 933 62ZM934 76A38 38 0 1 1 933 76Z${upTo(4)
            .map((n) => `M798 ${90 + n * 16}q20 -12 40 0t40 0`)
            .join("")}`,
          tint(0.42),
          4,
          { name: "Postmark" },
        ),
      ];
    },
  },

  "free-release": {
    words: { Headline: "Out now", Date: "Wherever good books cause trouble" },
    pictures: { "Cover photo": "thorn-75" },
    behind: (pen, { tint }) => [pen.fill(rays(540, 526, 60, 1150, 22, 0.5, 4), tint(0.1), { name: "Rays" })],
  },

  "free-cover": {
    words: { Headline: "Curtain up", Date: "The whole cover, this Friday at six" },
    pictures: { "Cover photo": "keys-75" },
    over: (pen, { accent, tint }) => {
      const drape = (side: 1 | -1) => {
        const x = (from: number) => (540 + side * from).toFixed(1);
        /** Drawn back more the nearer it hangs to the middle */
        const fall = (from: number) => {
          const give = (540 - from) / 506;
          return `M${x(from)} 148C${x(from + give * 6)} 330 ${x(from + give * 181)} 420 ${x(from + give * 256)} 900`;
        };
        return [
          pen.fill(`${fall(34)}H${x(560)}V148Z`, tint(0.2), { name: "Curtain" }),
          pen.line([110, 200, 290, 380, 470].map(fall).join(""), tint(0.08), 10, { name: "Folds" }),
          pen.line(fall(34), accent, 7, { name: "Gold hem" }),
        ];
      };
      return [...drape(-1), ...drape(1), pen.box(0, 138, 1080, 12, accent, { name: "Rail" })];
    },
  },

  "free-promo": {
    words: { Headline: "Mind the crows", Date: "Read the first chapter free tonight" },
    pictures: { "Cover photo": "crows-75" },
    behind: (pen, { accent }) => [pen.box(0, 330, 1080, 400, accent, { name: "Band" })],
  },

  "free-story": {
    words: {
      Quote: "Every good chapter begins with a knock.",
      Source: "— The Humming Stair, Odile Penhart",
    },
    behind: (pen, { accent, tint }) =>
      together(
        "Door",
        pen.fill(arch(540, 1921, 860, 372), tint(0.16), { name: "Evening" }),
        pen.fill(arch(540, 1921, 640, 300), tint(0.42), { name: "Dusk" }),
        pen.fill(arch(540, 1921, 400, 232), accent, { name: "Light" }),
        pen.fill(arch(540, 1921, 128, 168), tint(0), { name: "Door" }),
        pen.disc(578, 1848, 7, accent, { name: "Door knob" }),
      ),
  },

  "free-threads": {
    words: {
      Quote: "I only came in for one book. Help me carry the others.",
      Source: "— overheard by the till",
    },
    behind: (pen, { accent, tint }) => {
      const spines = [
        [180, 720, 58, 0.5],
        [228, 640, 46, 1],
        [150, 690, 64, 0.28],
        [246, 560, 42, 0.72],
      ] as const;
      let foot = 1350;
      const books = spines.flatMap(([x, w, high, share], n) => {
        foot -= high;
        return [
          pen.fill(roundBox(x, foot, w, high, 6), tint(share), { name: `Book ${n + 1}` }),
          pen.box(x + 44, foot, 12, high, share > 0.6 ? tint(0.2) : accent, { name: "Band" }),
        ];
      });
      return together("Books", ...books);
    },
  },

  "free-pin": {
    words: { Headline: "Read this next", Date: "Moths, secrets and one unlocked window" },
    pictures: { "Cover photo": "moth-60" },
    behind: (pen, { accent, tint }) => {
      const plants = [
        sprig(250, 1010, 640, -116, 15, 170, -8),
        sprig(830, 1010, 640, -64, 15, 170, 8),
        sprig(230, 1010, 420, -152, 11, 140, -10),
        sprig(850, 1010, 420, -28, 11, 140, 10),
      ];
      return [
        pen.disc(500, 590, 398, accent, { name: "Sun" }),
        pen.at(-40, 0).fill(plants.map(({ leaves }) => leaves).join(""), tint(0.34), { name: "Leaves" }),
        pen.at(-40, 0).line(plants.map(({ stem }) => stem).join(""), tint(0.6), 5, { name: "Stems" }),
      ];
    },
  },
};
