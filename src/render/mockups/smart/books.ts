/*
 * Describes four printed-matter scenes: a paperback, a pair of hardcovers, an open book and
 * business cards. Each names the corners that artwork is warped into; `back` paints the ground,
 * the shadows and the blank paper, and `over` adds the folds, gloss and shadows that belong on top
 * of the artwork. Both use the same corner constants as the slots, so moving an object means
 * changing its constant and checking the loose numbers that lean on it. Corners run from the upper
 * left clockwise.
 */
import { mixHexColours } from "../../../base/colour.ts";
import type { Quad } from "../../../design/homography.ts";
import type { Point } from "../../../design/records/index.ts";
import {
  box,
  branchShadow,
  type Context,
  clipped,
  fill,
  gloss,
  linear,
  moved,
  quadPoints,
  shadowColour,
  softShadow,
  studio,
  surface,
} from "./painting.ts";
import type { SmartMockupScene } from "./scene.ts";

const paper = "#f7f1e6";
/** What a cover is printed on, seen around artwork of another shape */
const stock = (colour: string): string => mixHexColours(colour, paper, 0.6);

/** The back of a book that stands with its spine to the left, `depth` pixels of it in sight */
const spineBeside = ([topLeft, , , bottomLeft]: Quad, depth: number): Quad => [
  { x: topLeft.x - depth, y: topLeft.y + 0.3 * depth },
  topLeft,
  bottomLeft,
  { x: bottomLeft.x - depth, y: bottomLeft.y - 0.32 * depth },
];

/** It falls to the right and backwards, and is darkest where the book touches the ground. */
function bookShadow(context: Context, [, , right, left]: Quad, depth: number): void {
  // Three layers go from wide and faint to narrow and strong. For the paperback `outer` is 760 -
  // 62 = 698 and `far` is 1300 + 0.7 × 540 = 1678, so the widest shadow reaches well past the
  // book.
  const outer = left.x - depth;
  const far = right.x + 0.7 * (right.x - left.x);
  softShadow(
    context,
    [
      { x: outer + 20, y: left.y - 40 },
      { x: right.x, y: right.y - 60 },
      { x: far, y: right.y - 96 },
      { x: far - 90, y: right.y - 30 },
      { x: left.x + 60, y: left.y + 20 },
    ],
    46,
    0.34,
  );
  softShadow(
    context,
    [
      { x: outer, y: left.y - 0.32 * depth - 14 },
      { x: right.x + 40, y: right.y - 26 },
      { x: right.x + 70, y: right.y - 4 },
      { x: left.x + 10, y: left.y + 16 },
      { x: outer + 4, y: left.y - 0.32 * depth + 12 },
    ],
    13,
    0.55,
  );
  // Follows the line where spine and cover meet the ground. The 0.32 has to match the one in
  // `spineBeside`, or the shadow would part from the foot of the spine.
  const foot = [
    { x: outer, y: left.y - 0.32 * depth - 4 },
    left,
    right,
    { x: right.x, y: right.y + 5 },
    { x: left.x, y: left.y + 7 },
    { x: outer, y: left.y - 0.32 * depth + 5 },
  ];
  softShadow(context, foot, 3, 0.8);
}

/** A rounded back: dark at both edges, with a long light */
function shadeSpine(context: Context, spine: Quad): void {
  // Just the two upper corners count, as the gradient runs straight across from one to the other.
  const [a, b] = spine;
  const round = linear(
    context,
    [a.x, 0, b.x, 0],
    [
      [0, shadowColour(0.72)],
      [0.45, shadowColour(0.22)],
      [0.62, "rgba(255,255,255,.1)"],
      [0.88, shadowColour(0.3)],
      [1, shadowColour(0.5)],
    ],
  );
  fill(context, round, spine);
}

/** The fold of the cover beside the spine, its light, and the thin bright edge that card has */
function shadeCover(context: Context, quad: Quad, light: number): void {
  const [a, b, c, d] = quad;
  // The fold takes the left 16% of the cover: 760 to about 846 for the paperback, with its darkest
  // line near 786. The last stop is transparent, so the fill leaves the rest of the cover alone.
  const fold = linear(
    context,
    [a.x, 0, a.x + 0.16 * (b.x - a.x), 0],
    [
      [0, "rgba(255,255,255,.26)"],
      [0.06, "rgba(255,255,255,.08)"],
      [0.2, shadowColour(0.12)],
      [0.3, shadowColour(0.36)],
      [0.4, "rgba(255,255,255,.14)"],
      [0.6, "rgba(255,255,255,.03)"],
      [1, "rgba(255,255,255,0)"],
    ],
  );
  fill(context, fold, quad);
  gloss(context, quad, light);
  // Darkens the foot of the cover, starting 220 pixels above its lower right corner and ending at
  // the lower left one.
  const low = linear(
    context,
    [0, c.y - 220, 0, d.y],
    [
      [0, shadowColour(0)],
      [1, shadowColour(0.2)],
    ],
  );
  fill(context, low, quad);
  context.strokeStyle = "rgba(255,255,255,.28)";
  context.lineWidth = 2;
  context.beginPath();
  // One pixel inside the edge, so that a line of width 2 doesn't spill onto the background.
  context.moveTo(b.x - 1, b.y);
  context.lineTo(c.x - 1, c.y);
  context.stroke();
}

/**
 * The left edge is 960 high and the right one 860, which turns the spine side towards the viewer.
 */
const paperback = quadPoints(760, 250, 1300, 290, 1300, 1150, 760, 1210);
/**
 * 62 is also what `back` passes to `bookShadow`; the two have to stay equal. The spine's outer
 * edge comes to x 698, from about 269 to 1190.
 */
const paperbackSpine = spineBeside(paperback, 62);

export const paperbackStudio: SmartMockupScene = {
  id: "paperback-studio",
  name: "Paperback, studio",
  note: "Standing, slight turn, real spine",
  width: 2000,
  height: 1500,
  slots: [{ name: "Cover", quad: paperback }],
  spines: [paperbackSpine],
  back(context, colour) {
    studio(context, 2000, 1500, colour);
    branchShadow(context, { x: 2060, y: 900, turn: -0.9, size: 1000 }, 0.1);
    bookShadow(context, paperback, 62);
    // Covers the part of the book shadow that falls within the cover's outline.
    fill(context, stock(colour), paperback);
  },
  over(context) {
    shadeSpine(context, paperbackSpine);
    shadeCover(context, paperback, 0.16);
  },
};

const backCopy = quadPoints(1220, 260, 1720, 300, 1720, 1140, 1220, 1180);
const frontCopy = quadPoints(640, 330, 1150, 300, 1180, 1200, 680, 1230);
const backSpine = spineBeside(backCopy, 44);

export const hardcoverPair: SmartMockupScene = {
  id: "hardcover-pair",
  name: "Hardcover pair",
  note: "Two copies, one leaning",
  width: 2400,
  height: 1500,
  slots: [
    { name: "Back copy", quad: backCopy },
    { name: "Front copy", quad: frontCopy },
  ],
  spines: [backSpine],
  back(context, colour) {
    studio(context, 2400, 1500, colour, 0.74);
    bookShadow(context, backCopy, 44);
    fill(context, stock(colour), backCopy);
    // The pebble that the front copy leans on
    const [, , right, left] = frontCopy;
    // Lands at 1134, 1212, measured from the copy's lower right corner so that the stone follows
    // if the copy moves.
    const stone = { x: right.x - 46, y: right.y + 12 };
    softShadow(
      context,
      [
        { x: left.x - 20, y: left.y - 30 },
        { x: right.x + 80, y: right.y - 30 },
        { x: right.x + 190, y: right.y + 2 },
        { x: left.x + 60, y: left.y + 40 },
      ],
      26,
      0.5,
    );
    softShadow(
      context,
      [
        { x: left.x - 2, y: left.y - 8 },
        { x: right.x, y: right.y - 8 },
        { x: right.x + 14, y: right.y + 30 },
        { x: left.x + 6, y: left.y + 10 },
      ],
      6,
      0.7,
    );
    softShadow(context, box(stone.x - 50, stone.y + 14, 120, 14), 5, 0.6);
    context.beginPath();
    context.ellipse(stone.x, stone.y, 66, 25, -0.05, 0, 2 * Math.PI);
    context.fillStyle = linear(
      context,
      [stone.x - 40, stone.y - 20, stone.x + 50, stone.y + 26],
      [
        [0, mixHexColours(colour, "#a89c95", 0.75)],
        [1, mixHexColours(colour, "#3f373f", 0.8)],
      ],
    );
    context.fill();
    // Painted after the stone, it hides the stone's upper part, and the copy seems to rest in
    // front of it.
    fill(context, stock(colour), frontCopy);
  },
  over(context) {
    shadeSpine(context, backSpine);
    shadeCover(context, backCopy, 0.14);
    // What the front copy takes from the light of the one behind it
    const shadow = linear(
      context,
      [1220, 0, 1330, 0],
      [
        [0, shadowColour(0.3)],
        [1, shadowColour(0)],
      ],
    );
    // The shade starts at the back copy's left edge, 1220, and is gone after 110 pixels. These
    // numbers don't follow `backCopy` by themselves.
    fill(context, shadow, backCopy);
    // Comes last because the front copy stands before everything shaded so far.
    shadeCover(context, frontCopy, 0.18);
  },
};

/** A page whose upper and lower edge rise into the fold; `side`: 1 for the right one */
function pageOutline(outer: number, fold: number, top: number, bottom: number, side: 1 | -1): Point[] {
  // `along` holds 25 shares from 0 at the fold to 1 at the outer edge, enough points for the
  // straight pieces to look like a curve.
  const steps = 24;
  const along = Array.from({ length: steps + 1 }, (_, step) => step / steps);
  const width = Math.abs(outer - fold);
  const x = (part: number) => fold + side * width * part;
  // It climbs steeply out of the fold and then lies nearly flat.
  const lift = (part: number) =>
    30 * (1 - part) - 34 * Math.sin(Math.PI * Math.min(1, part * 1.15)) ** 2 * (1 - part);
  // The upper edge goes outwards and the lower one comes back, which closes the outline without
  // crossing. `lift` is 30 at the fold and 0 at the outer edge: a top of 284 becomes 314 there and
  // a bottom of 1240 becomes 1213, so the page is shorter at the fold.
  return [
    ...along.map((part) => ({ x: x(part), y: top + lift(part) })),
    ...along.toReversed().map((part) => ({ x: x(part), y: bottom + lift(part) * -0.9 })),
  ];
}

/**
 * The artwork keeps clear of the fold at 1200 by 20 pixels on either side.
 */
const leftPage = quadPoints(360, 300, 1180, 330, 1180, 1190, 340, 1220);
const rightPage = quadPoints(1220, 330, 2040, 300, 2060, 1220, 1220, 1190);

export const openBook: SmartMockupScene = {
  id: "open-book",
  name: "Open book spread",
  note: "Two pages, gently curved",
  width: 2400,
  height: 1500,
  slots: [
    { name: "Left page", quad: leftPage },
    { name: "Right page", quad: rightPage },
  ],
  back(context, colour) {
    surface(context, 2400, 1500, colour);
    const cover = box(262, 262, 1876, 1010);
    softShadow(context, box(300, 320, 1900, 1010), 44, 0.42);
    softShadow(context, box(268, 276, 1880, 1010), 10, 0.5);
    context.beginPath();
    context.roundRect(262, 262, 1876, 1010, 10);
    context.fillStyle = mixHexColours(colour, "#2a2130", 0.72);
    context.fill();
    fill(
      context,
      linear(
        context,
        [0, 262, 0, 1272],
        [
          [0, "rgba(255,255,255,.16)"],
          [0.02, "rgba(255,255,255,0)"],
          [1, shadowColour(0.3)],
        ],
      ),
      cover,
    );
    // Counts down so that the lowest sheet is painted first. Sheet 6 reaches out to 278 and sheet
    // 0 to 308, which leaves a 5 pixel edge of each sheet in sight.
    for (let sheet = 6; sheet >= 0; sheet--) {
      // The top sheet is plain paper. Below it odd sheets get an extra 0.1, as in 0.27, 0.22 and
      // 0.37 for sheets 1 to 3, so that neighbouring edges can be told apart.
      const tone = mixHexColours(paper, "#a99c87", sheet ? 0.12 + 0.1 * (sheet % 2) + 0.05 * sheet : 0);
      fill(context, tone, pageOutline(308 - 5 * sheet, 1200, 284 + sheet, 1240 + 3 * sheet, -1));
      fill(context, tone, pageOutline(2092 + 5 * sheet, 1200, 284 + sheet, 1240 + 3 * sheet, 1));
    }
  },
  over(context) {
    // Reversing the left page makes one ring: along its bottom and top to the fold, then on round
    // the right page. The numbers are those of sheet 0 and have to change with it.
    const spread = [
      ...pageOutline(308, 1200, 284, 1240, -1).toReversed(),
      ...pageOutline(2092, 1200, 284, 1240, 1),
    ];
    // Spans both pages, so 0.5 is the fold at 1200. The two darkest stops lie about 5 pixels to
    // either side of it.
    const curve = linear(
      context,
      [308, 0, 2092, 0],
      [
        [0, shadowColour(0.1)],
        [0.06, shadowColour(0)],
        [0.24, "rgba(255,255,255,.14)"],
        [0.38, shadowColour(0.05)],
        [0.47, shadowColour(0.26)],
        [0.497, shadowColour(0.62)],
        [0.503, shadowColour(0.5)],
        [0.53, shadowColour(0.12)],
        [0.6, "rgba(255,255,255,.16)"],
        [0.78, "rgba(255,255,255,.02)"],
        [1, shadowColour(0.12)],
      ],
    );
    clipped(context, spread, () => {
      context.fillStyle = curve;
      // Larger than the spread on all sides; the clip gives it its shape.
      context.fillRect(290, 240, 1820, 1040);
    });
    // Outside the clip, so that it falls across book and table alike.
    branchShadow(context, { x: 2500, y: 1180, turn: -1.05, size: 1250 }, 0.13);
  },
};

const cardBack = quadPoints(1080, 360, 1820, 470, 1740, 920, 1000, 810);
const cardFront = quadPoints(380, 560, 1120, 520, 1150, 960, 410, 1000);

/** Thick card: its lower edge shows, and it lies on its own close shadow. */
function layCard(context: Context, card: Quad): void {
  // Moves the card down by `by` and right by half of it: 8 gives 4 across and 8 down. The offsets
  // shrink from call to call, so each layer leaves a rim of the one before it in sight.
  const lowered = (by: number): Point[] => card.map(({ x, y }) => ({ x: x + 0.5 * by, y: y + by }));
  softShadow(context, lowered(34), 26, 0.36);
  softShadow(context, lowered(13), 6, 0.5);
  fill(context, "#cfc6b8", lowered(8));
  fill(context, "#f4eee4", lowered(4));
  fill(context, "#fbf8f1", card);
}

export const businessCards: SmartMockupScene = {
  id: "cards",
  name: "Business cards",
  note: "Front and back on a desk",
  width: 2200,
  height: 1500,
  slots: [
    { name: "Card back", quad: cardBack },
    { name: "Card front", quad: cardFront },
  ],
  back(context, colour) {
    surface(context, 2200, 1500, colour);
    layCard(context, cardBack);
    // The order makes the front card lie over the corner of the back one.
    layCard(context, cardFront);
  },
  over(context) {
    // The front card lies on the other one.
    const fallen = moved(cardFront, 14, 18);
    // Clipped to the back card, as the shadow on the desk is already there from `layCard`. It
    // can't move to `back`, where the back card's artwork would hide it.
    clipped(context, cardBack, () => softShadow(context, fallen, 13, 0.5), cardFront);
    gloss(context, cardBack, 0.12);
    gloss(context, cardFront, 0.16);
    // Last, so that it runs over both cards and the desk without a break.
    branchShadow(context, { x: 2240, y: 1420, turn: -0.85, size: 1300 }, 0.16);
  },
};
