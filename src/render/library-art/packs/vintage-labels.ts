/*
 * Builds a pack of old-fashioned paper labels. Palettes of paper, ink and accent come first; each
 * row then joins a title, a list of words and a label made from a surface shape, a palette and a
 * motif with its placing. Most rows add ready-made diamonds or a band, while three paint details
 * of their own through an extra callback. That callback gets a pen and the palette, so it can draw
 * in the label's own colours.
 */
import { star, upTo } from "../../../design/templates/forms.ts";
import { pack } from "../pack.ts";
import {
  arched,
  bottle,
  diamonds,
  label,
  octagon,
  oval,
  plaque,
  scalloped,
  tag,
  ticket,
} from "../surfaces/labels.ts";

/**
 * Four labels share this palette: the chemist's, the wine, the ex libris and the moth. A change
 * here recolours them together; the lemon crate and the match box keep one-off colours in their
 * own rows.
 */
const cream = { paper: "#f4e8cc", ink: "#3a2a24", accent: "#a8432f" };
const honey = { paper: "#f2c766", ink: "#4a2c1c", accent: "#b8622c" };
const green = { paper: "#e9ecd0", ink: "#24443a", accent: "#7f9a4c" };
const rose = { paper: "#f8dcd2", ink: "#6e2438", accent: "#d07a84" };
const navy = { paper: "#26365a", ink: "#e8d29a", accent: "#c79a4a" };
const black = { paper: "#2a2528", ink: "#ead9b4", accent: "#a88a52" };
const sky = { paper: "#dfe9e6", ink: "#27465c", accent: "#c8603c" };
/**
 * Used by the hotel key fob. The wine label itself is on cream, so a palette's name does not tell
 * which row takes it.
 */
const wine = { paper: "#6a1f30", ink: "#f0dcb8", accent: "#c99a5c" };

export const vintageLabels = pack("Vintage labels", "Vintage labels", [
  [
    "Honey label",
    "bee, jar, kitchen",
    label("honey", oval(384, 300), honey, { motif: "bee", y: -74, size: 120, extra: diamonds(104) }),
  ],
  [
    "Chemist's label",
    "potion, apothecary, bottle",
    label("apothecary", bottle(360, 330), cream, { motif: "potion", y: -88, extra: diamonds(104, 110) }),
  ],
  [
    "Tea tin",
    "elephant, teacup, india",
    label("tea", octagon(380, 280), green, {
      motif: "elephant",
      y: -62,
      size: 124,
      extra: diamonds(98, 130),
    }),
  ],
  [
    "Jam lid",
    "strawberries, kitchen, round",
    label("jam", scalloped(384, 384), rose, {
      motif: "strawberries",
      y: -102,
      size: 125,
      extra: diamonds(132),
    }),
  ],
  [
    "Wine label",
    "fig, bottle, vineyard",
    label("wine", plaque(300, 388), cream, { motif: "fig", rules: 0, y: -104, size: 146, band: 132 }),
  ],
  [
    "Highland label",
    "thistle, whiskey, scotland",
    label("whisky", ticket(384, 290), navy, {
      motif: "thistle",
      y: -66,
      size: 125,
      extra: diamonds(106, 120),
    }),
  ],
  [
    "Ink bottle",
    "raven, writer, black",
    label("ink", octagon(340, 340, 60), black, {
      motif: "raven",
      y: -84,
      size: 143,
      extra: diamonds(126, 96),
    }),
  ],
  [
    "Ex libris",
    "quill, bookplate, owner",
    label("bookplate", arched(290, 388), cream, { motif: "quill", rules: 0, y: -88, size: 166, band: 136 }),
  ],
  [
    "Luggage tag",
    "suitcase, anchor, cruise",
    label("luggage", tag(388, 230), sky, {
      motif: "roseAnchor",
      y: -50,
      size: 96,
      extra(pen, { ink, paper }) {
        pen.disc(-152, 0, 17, ink);
        // Paper over ink: the smaller disc leaves a ring 17 - 9 = 8 wide. In the other order the
        // ink would cover the hole.
        pen.disc(-152, 0, 9, paper);
        pen.line("M-110 88H150", ink, 1.6);
      },
    }),
  ],
  [
    "Rose soap",
    "perfume, bath, flower",
    label("soap", oval(300, 388), rose, {
      motif: "longRose",
      rules: 0,
      y: -104,
      size: 153,
      extra: diamonds(140),
    }),
  ],
  [
    "Lemon crate",
    "fruit, sicily, market",
    label(
      "lemonade",
      ticket(384, 300),
      { paper: "#f8e69a", ink: "#2f4a5c", accent: "#d9762c" },
      { motif: "lemons", y: -72, size: 133, band: 104 },
    ),
  ],
  [
    "Candle maker",
    "candle, wax, craft",
    label("candle", plaque(340, 340), green, {
      motif: "candleStick",
      y: -82,
      size: 153,
      extra: diamonds(118, 100),
    }),
  ],
  [
    "Seed packet",
    "garden, flowers, spring",
    label("seeds", plaque(286, 388, 14), sky, {
      motif: "seedHeads",
      rules: 0,
      y: -100,
      size: 169,
      band: 138,
    }),
  ],
  [
    "Moth in the drawer",
    "specimen, museum, insect",
    label("specimen", plaque(384, 270, 10), cream, {
      motif: "underwingMoth",
      y: -54,
      size: 130,
      // One path holds three lines, 26 apart; the last stops at 60 instead of 130, like the end of
      // a note. void drops what pen.line returns.
      extra: (pen, { ink }) => void pen.line("M-130 52H130M-130 78H130M-130 104H60", ink, 1.4),
    }),
  ],
  [
    "Hotel key fob",
    "key, room, mystery",
    label("hotel", octagon(290, 388, 84), wine, {
      motif: "starKey",
      rules: 0,
      y: -96,
      size: 146,
      extra: diamonds(122),
    }),
  ],
  [
    "By royal appointment",
    "crown, seal, round",
    label("royal", scalloped(384, 384, 34), navy, {
      motif: "royalCrown",
      y: -100,
      size: 135,
      extra: diamonds(130, 76),
    }),
  ],
  [
    "Cupcake band",
    "baking, bakery, ribbon",
    label("cupcake", oval(388, 270), rose, { motif: "cupcake", y: -50, size: 150, rules: 34, band: 84 }),
  ],
  [
    "Match box",
    "matches, fire, devil",
    label(
      "matches",
      ticket(388, 300, 20),
      { paper: "#c8382c", ink: "#f8e6b8", accent: "#f0b43c" },
      {
        motif: "devilHeart",
        y: -30,
        size: 176,
        rules: 0,
        band: 96,
        extra(pen, { accent }) {
          // The rays stand 9 degrees apart from -72 to 72, and turn 8 points straight up. Odd ones
          // take the accent, even ones a fixed orange, so both outermost rays match the middle
          // one.
          for (const turn of upTo(17))
            pen.at(0, -16, 1, (turn - 8) * 9).fill("M-2 -92L-5 -106H5L2 -92Z", turn % 2 ? accent : "#e0573a");
          pen.fill(star(-146, -96, 13, 5.6) + star(146, -96, 13, 5.6), accent);
        },
      },
    ),
  ],
]);
