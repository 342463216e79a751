/*
 * Draws emblems in pure black and white, each as a callback that stamped receives with its
 * keywords. The callbacks work around a middle of 0, 0 and derive smaller pens that move, scale,
 * turn or mirror what they draw. Since each shape covers what came earlier, depth comes only from
 * the order of calls: far things first, then a black margin, then the nearer white shape. The
 * helpers before, beam and rose hold the steps that several drawings share.
 */
import { radians } from "../../../base/maths.ts";
import { leaf, moonLight, sparkle, star, upTo } from "../../../design/templates/forms.ts";
import { stamped } from "../art.ts";
import type { SubjectPen } from "../subjects/subject.ts";

/* Drawings for foil alone: white is metal, black cuts it away again. */

const white = "#ffffff";
const black = "#000000";

/** A shape that stands free of what lies behind it */
function before(pen: SubjectPen, data: string, gap = 8): void {
  // Half of the line falls outside the shape, so a gap of 8 leaves a margin of 4 units. The fill
  // must follow, as it takes back the inner half; in the other order the shape would shrink.
  pen.line(data, black, gap);
  pen.fill(data, white);
}

/** A ray that widens outwards; 0 degrees point up. */
function beam(pen: SubjectPen, turn: number, from: number, to: number, wide = 3): void {
  // The ray points along negative y and then turns around the origin of the pen it is given, so
  // callers move the pen to the centre of the fan first. With the default width it grows from 2.4
  // units at its start to 6 at its end.
  pen
    .at(0, 0, 1, turn)
    .fill(`M${-wide * 0.4} ${-from}L${-wide} ${-to}H${wide}L${wide * 0.4} ${-from}Z`, white);
}

/** An express of the thirties in full flight, its steam lying over the roofs */
export const nightTrain = stamped("train, railway, locomotive", (sheet) => {
  const pen = sheet.at(-2, 18);
  // The plumes of steam come before the engine, so that the black margins of chimney and boiler
  // cut them off.
  for (const [place, path] of [
    "M104 -30C96 -96 20 -128 -64 -112C-128 -100 -150 -70 -192 -84C-150 -128 -96 -150 -30 -146C58 -142 124 -104 124 -30Z",
    "M88 -30C78 -76 20 -92 -42 -80C-96 -68 -130 -42 -192 -52C-146 -84 -104 -102 -44 -106C32 -110 90 -84 98 -30Z",
    "M72 -30C60 -56 18 -62 -26 -54C-78 -44 -118 -20 -192 -24C-140 -50 -92 -70 -34 -74C26 -78 76 -62 82 -30Z",
  ].entries())
    pen.at(0, place * 2).fill(path, white);
  before(pen, "M74 -46H118L112 -22H80Z", 7);
  before(pen, "M-192 -22H84C140 -22 178 10 190 62C194 80 192 92 188 100H-192Z", 9);
  pen.line("M-192 -8H82C128 -8 160 16 174 54M-192 58H190M-192 66H192M-192 74H192", black, 3.2);
  pen.fill("M-8 4H26V44H-8ZM-172 4H-146V44H-172ZM-132 4H-106V44H-132ZM-92 4H-66V44H-92Z", black);
  pen.line("M-46 -22V100M-38 -22V100", black, 3.2);
  pen.line("M48 6H122M48 16H136M48 26H146M48 36H152", black, 3.2);
  // Concentric discs run from large to small, since a larger one drawn later would hide the rest.
  // Here they leave a white ring 4 units wide around a dark middle.
  for (const [radius, colour] of [
    [17, black],
    [13, white],
    [6, black],
  ] as const)
    pen.disc(170, 40, radius, colour);
  for (const [x, radius] of [
    [-164, 17],
    [-122, 17],
    [-78, 17],
    [-12, 27],
    [48, 27],
    [108, 27],
    [158, 17],
  ] as const) {
    // Subtracting the radius sets every wheel on the same ground at y 122: the small ones centre
    // on 105, the large on 95. The black rim of 5 just clears the white of the neighbour, as large
    // wheels 60 apart leave one unit between them.
    const wheel = pen.at(x, 122 - radius);
    wheel.disc(0, 0, radius + 5, black);
    wheel.disc(0, 0, radius, white);
    wheel.disc(0, 0, radius * 0.72, black);
    // Each bar spans the full diameter, so four bars 45 degrees apart make eight spokes.
    for (const turn of upTo(4))
      wheel.at(0, 0, 1, turn * 45).fill(`M-1.6 -${radius}H1.6V${radius}H-1.6Z`, white);
    wheel.disc(0, 0, radius * 0.3, white);
  }
  // The rod lies over the finished wheels. The black line of 11 under the white one of 5 leaves 3
  // units of dark on both sides.
  pen.line("M-12 106H108", black, 11);
  pen.line("M-12 106H108", white, 5);
  // The rails follow the wheels, whose black rims reach down to 127 and would otherwise nick the
  // upper rail at 126.
  pen.fill("M-192 126H194V132H-192ZM-176 138H178V142H-176Z", white);
  // A smaller black disc, moved up and to the left, bites into the white one and leaves a
  // crescent.
  const moon = pen.at(160, -126);
  moon.disc(0, 0, 27, white);
  moon.disc(-11, -7, 23, black);
  pen.fill(
    sparkle(112, -176, 12) + sparkle(176, -66, 13) + sparkle(-166, -142, 17) + sparkle(-96, -186, 10),
    white,
  );
});

/** A carnival mask, seen from the front, under a fan of feathers */
export const featherMask = stamped("mask, carnival, feathers", (sheet) => {
  const pen = sheet.at(0, 26, 0.98);
  // The feathers go in pairs from the outside to the middle, so each overlaps its outer neighbour
  // and the central one lies on top. Drawing them from 0 to 8 would make the fan lean to one side.
  for (const place of [0, 8, 1, 7, 2, 6, 3, 5, 4]) {
    const aside = place - 4;
    // The middle feather is 186 long and loses 12 for each step outwards. Place 0 stands four
    // steps out, so it is 138 long and turned by -68 degrees.
    const long = 186 - Math.abs(aside) * 12;
    const own = pen.at(aside * 12, -8, 1, aside * 17);
    before(own, leaf(0, 0, long, 27, -90), 7);
    own.line(`M0 -40V${30 - long}`, black, 3);
    // The eye is measured from the tip, so it keeps its distance there whatever the length. It
    // follows the shaft, which would otherwise run through it.
    own.at(0, 44 - long).fill("M0 -26C14 -12 14 8 0 20C-14 8 -14 -12 0 -26Z", black);
    own.at(0, 46 - long).fill("M0 -14C8 -6 8 4 0 11C-8 4 -8 -6 0 -14Z", white);
  }
  // The ribbons precede the face, which hides the ends where they are tied.
  pen.both((half) => {
    half.line("M150 12C192 30 164 74 182 104S170 140 188 158", white, 9);
    half.line("M148 20C166 58 136 84 152 122", white, 6);
  });
  const face =
    "M0 -14C38 -52 118 -66 176 -44C178 16 142 76 88 78C46 78 30 50 0 46C-30 50 -46 78 -88 78C-142 76 -178 16 -176 -44C-118 -66 -38 -52 0 -14Z";
  before(pen, face, 12);
  pen.both((half) => {
    half.fill("M34 10C56 -22 106 -26 134 -8C116 30 62 38 34 10Z", black);
    half.line("M22 8C48 -36 112 -42 150 -14C128 48 56 52 22 8Z", black, 3);
    half.line("M60 60C92 70 132 52 150 8M16 -16C56 -48 112 -54 162 -38", black, 3);
    for (const [x, y] of [
      [70, 50],
      [88, 52],
      [106, 47],
      [122, 38],
    ] as const)
      half.disc(x, y, 3, black);
  });
  before(pen, "M0 -48L17 -20L0 12L-17 -20Z", 7);
  pen.line("M-17 -20H17M0 -48L-6 -20L0 12L6 -20Z", black, 2);
  for (const [y, radius] of [
    [62, 5],
    [76, 6.5],
    [94, 9],
  ] as const)
    pen.disc(0, y, radius, white);
});

/** A stone in steps on a ring with baguettes */
export const emeraldRing = stamped("ring, jewel, emerald", (sheet) => {
  const pen = sheet.at(0, 18, 0.92);
  // The rays start 102 from the middle of the stone, because its farthest corners lie about 96 out
  // and the margin adds 6. A larger stone needs a larger start.
  for (const ray of upTo(11)) beam(pen.at(0, -66), (ray - 5) * 17, 102, ray % 2 ? 122 : 140);
  // The white disc and the black one of radius 84 leave a band 22 wide. The stone is drawn later
  // and covers its top.
  pen.disc(0, 84, 106, white);
  pen.line("M-98 84A98 98 0 1 0 98 84", black, 2.6);
  pen.disc(0, 84, 84, black);
  pen.both((half) => {
    // The cuts run from 82 to 108, two units past both edges of the band, so no sliver of metal
    // joins the small stones.
    for (const turn of [42, 52, 62, 72]) half.at(0, 84, 1, turn).fill("M-2 -108H2V-82H-2Z", black);
  });
  // Returns a rectangle with its corners cut off, where w and h are half the width and half the
  // height. The corner must stay below both, or the sides cross. With 88, 68 and 30 the top edge
  // runs from -58 to 58 and then slants to 88, -38.
  const cut = (w: number, h: number, corner: number): string =>
    `M${-w + corner} ${-h}H${w - corner}L${w} ${-h + corner}V${h - corner}L${w - corner} ${h}H${-w + corner}L${-w} ${h - corner}V${-h + corner}Z`;
  const stone = pen.at(0, -66);
  before(stone, cut(88, 68, 30), 12);
  for (const [w, h, corner] of [
    [74, 54, 24],
    [58, 39, 18],
    [40, 22, 11],
  ] as const)
    stone.line(cut(w, h, corner), black, 2.8);
  // These lines join the corners of the outline to those of the innermost step, such as 88, -38 to
  // 40, -11. They copy numbers from the cut calls, so both must change together.
  stone.both((half) => half.line("M88 -38L40 -11M58 -68L29 -22M88 38L40 11M58 68L29 22", black, 2.4));
  stone.fill("M-30 14L2 -18H10L-22 14ZM-14 14L18 -18H22L-10 14Z", black);
  stone.both((half) => {
    half.disc(74, -54, 9, black);
    half.disc(74, -54, 6, white);
    half.disc(74, 54, 9, black);
    half.disc(74, 54, 6, white);
  });
  pen.fill(sparkle(138, -150, 24) + sparkle(-150, -92, 15), white);
});

/** Six glasses that fill one another */
export const champagneTower = stamped("champagne, glasses, party", (sheet) => {
  const pen = sheet.at(0, 14, 0.9);
  for (const ray of upTo(15)) beam(pen.at(0, -110), (ray - 7) * 14, 72, ray % 2 ? 96 : 118, 2.4);
  // Rows are 98 apart because a glass reaches 32 above and 66 below its origin. The foot of the
  // top glass thus stands at y -38, exactly on the rims of the next row.
  for (const [x, y] of [
    [0, -104],
    [-54, -6],
    [54, -6],
    [-108, 92],
    [0, 92],
    [108, 92],
  ] as const) {
    const glass = pen.at(x, y);
    before(
      glass,
      "M-50 -32H50C48 8 24 26 5 30V56C10 62 20 65 32 66H-32C-20 65 -10 62 -5 56V30C-24 26 -48 8 -50 -32Z",
      7,
    );
    // The upper edge of this cut follows the glass 6 units below the rim and its lower edge is a
    // wave, so the white left beneath reads as the drink. The bubbles must come later to show in
    // it.
    glass.fill("M-43 -26H43C42 -22 41 -18 39 -14C14 -20 -14 -8 -39 -14C-41 -18 -42 -22 -43 -26Z", black);
    glass.line("M-34 -2C-26 12 -16 18 -4 21", black, 2.6);
    for (const [aside, down, radius] of [
      [8, 4, 2.6],
      [20, -4, 2.2],
      [-10, -2, 2],
      [2, 16, 1.8],
    ] as const)
      glass.disc(aside, down, radius, black);
  }
  pen.fill("M-180 166H180V174H-180ZM-150 180H150V185H-150Z", white);
  pen.fill(sparkle(0, -166, 26) + star(-44, -176, 8, 3, 4) + star(50, -172, 10, 4, 4), white);
});

/**
 * Draws one flower around the origin of the pen, so the caller chooses place and scale through at.
 * Five petals stand 72 degrees apart, each cutting a margin into the one before it, and the last
 * overlaps the first as well. The discs then cover the point where they meet, and the spiral is
 * drawn into the white heart.
 */
function rose(pen: SubjectPen): void {
  for (const turn of upTo(5)) {
    const petal = pen.at(0, 0, 1, turn * 72 + 20);
    before(petal, "M-6 -4C-34 -12 -40 -44 -18 -54C4 -62 36 -48 32 -20C28 -4 10 0 -6 -4Z", 6);
  }
  for (const [radius, colour] of [
    [31, black],
    [27, white],
  ] as const)
    pen.disc(0, 0, radius, colour);
  pen.line(
    "M-24 8C-14 26 16 26 23 6C27 -12 8 -24 -6 -18C-20 -12 -18 8 -4 11C8 13 14 0 6 -6C0 -9 -6 -4 -3 1",
    black,
    3.4,
  );
}

/** A sword that roses have climbed */
export const rosesOnSword = stamped("sword, roses, blade", (sheet) => {
  const pen = sheet.at(0, 0, 0.98);
  // The stem swings to the side of its second number, crosses the middle at y 52, swings back to
  // the side of the first and ends at y -36. The control points lie at one and a half times those
  // numbers.
  const vine = (from: number, to: number): string =>
    `M${from} 138C${to * 1.5} 116 ${to * 1.5} 74 0 52C${from * 1.5} 30 ${from * 1.5} -14 0 -36`;
  pen.line(vine(-62, 62), white, 6);
  // The blade covers the vine at its crossing, which puts the stem behind it until the front piece
  // is drawn again.
  before(pen, "M-17 -82H17V140L0 190L-17 140Z", 10);
  pen.line("M0 -76V150", black, 4);
  before(pen, "M-86 -92L-72 -106H72L86 -92L72 -78H-72Z", 8);
  pen.line("M-66 -92H66", black, 2.6);
  pen.fill("M-11 -112H11V-160H-11Z", white);
  pen.line("M-11 -122L11 -128M-11 -134L11 -140M-11 -146L11 -152", black, 3);
  before(pen, "M0 -196L20 -176L0 -156L-20 -176Z", 6);
  pen.disc(0, -176, 6, black);
  pen.both((half) => half.disc(92, -92, 9, white));
  // The vine passes before the blade where it rises to the right.
  const front = "M-44 76C-20 62 20 42 46 28";
  // The wide black line parts the stem from the white blade with 4 units on each side; without it
  // both would merge into one patch of metal.
  pen.line(front, black, 14);
  pen.line(front, white, 6);
  for (const [x, y, long, turn] of [
    [60, 122, 50, 30],
    [-84, 112, 46, 160],
    [-62, 26, 50, 196],
    [88, 40, 46, -14],
    [72, -22, 46, -44],
    [-40, -30, 44, 214],
  ] as const) {
    const own = pen.at(x, y, 1, turn);
    before(own, leaf(0, 0, long, 15, 0), 6);
    own.line(`M6 0H${long - 12}`, black, 2.4);
  }
  // The roses come last, as they hide bare stretches of stem and the feet of leaves.
  rose(pen.at(-56, 78, 0.92));
  rose(pen.at(54, 2, 0.8));
  rose(pen.at(34, 112, 0.62));
});

/** A ribboned star on its way down */
export const comet = stamped("comet, star, celestial", (pen) => {
  const [headX, headY] = [-92, 98];
  // Ribbons of light leave the head side by side and part slowly.
  for (const [aside, far, wide] of [
    [-58, 0.74, 11],
    [-34, 0.95, 17],
    [0, 1, 22],
    [36, 0.9, 16],
    [60, 0.66, 10],
  ] as const) {
    // Moving x and y by the same amount shifts a ribbon across the direction of flight, since the
    // tail runs up and to the right. The middle ribbon goes from -92, 98 to 190, -170.
    const [x, y] = [headX + aside * 0.62, headY + aside * 0.62];
    const [endX, endY] = [headX + 282 * far + aside * 0.5, headY - 268 * far + aside * 1.15];
    const [midX, midY] = [headX + 96 + aside * 0.9, headY - 150 + aside * 0.9];
    // The two curves share their far point, so a ribbon is broad at the head and tapers to
    // nothing.
    pen.fill(
      `M${x - wide * 0.7} ${y - wide * 0.7}Q${midX - wide} ${midY - wide * 0.5} ${endX} ${endY}Q${midX + wide * 0.6} ${midY + wide} ${x + wide * 0.7} ${y + wide * 0.7}Z`,
      white,
    );
  }
  // This disc clears the ribbon starts around the star. It is smaller than the star's 86, so the
  // tips still reach into the light.
  pen.disc(headX, headY, 74, black);
  pen.fill(star(headX, headY, 86, 44, 8, -90), white);
  pen.disc(headX, headY, 40, black);
  pen.disc(headX, headY, 35, white);
  pen.fill(sparkle(headX, headY, 30), black);
  for (const [x, y, size] of [
    [-132, -88, 26],
    [-60, -150, 13],
    [-168, -10, 10],
    [96, 128, 24],
    [150, 60, 12],
    [22, 168, 11],
  ] as const)
    pen.fill(sparkle(x, y, size), white);
});

/** A planet of stripes in its rings */
export const ringedPlanet = stamped("planet, saturn, space", (sheet) => {
  const pen = sheet.at(0, 6, 1, -20);
  // Both halves of a ring overlap, so that no line shows where they meet.
  const half = (far: number, near: number, low: 0 | 1, seam = low ? -2 : 2): string =>
    `M${-far} ${seam}V0A${far} ${far * 0.27} 0 0 ${1 - low} ${far} 0V${seam}H${near}V0A${near} ${near * 0.27} 0 0 ${low} ${-near} 0V${seam}Z`;
  // The lower half first clears a black path from 106 to 192 across the planet and then lays its
  // three bands there. The path has a seam of 0, so it ends level with the middle and spares the
  // upper half already drawn.
  const ring = (low: 0 | 1): void => {
    if (low) pen.fill(half(192, 106, low, 0), black);
    pen.fill(half(186, 152, low) + half(144, 132, low) + half(126, 112, low), white);
  };
  // The upper half goes before the planet and the lower half after it, which makes the ring pass
  // behind and then in front.
  ring(0);
  pen.disc(0, 0, 100, black);
  pen.disc(0, 0, 92, white);
  for (const [y, wide] of [
    [-66, 4],
    [-46, 9],
    [-22, 3],
    [48, 4],
    [64, 8],
  ] as const) {
    // Half the chord at that height, so the stripes end on the edge of the planet: at y -46 it is
    // about 79.7. Heights must stay within 92 of the middle, or the root is not a number.
    const long = Math.sqrt(92 * 92 - y * y);
    pen.line(`M${-long} ${y}Q0 ${y + 22} ${long} ${y}`, black, wide);
  }
  ring(1);
  for (const [x, y, radius] of [
    [-118, -120, 15],
    [142, 118, 9],
  ] as const) {
    // The moons and sparkles use the sheet and not the pen, so the tilt of 20 degrees does not
    // move them.
    sheet.disc(x, y, radius, white);
    sheet.disc(x + radius * 0.45, y - radius * 0.35, radius * 0.82, black);
  }
  for (const [x, y, size] of [
    [-160, -40, 15],
    [118, -146, 28],
    [34, -168, 11],
    [-112, 138, 25],
    [20, 162, 12],
    [174, 30, 10],
  ] as const)
    sheet.fill(sparkle(x, y, size), white);
});

/** A swan whose wings are a fan */
export const swan = stamped("swan, bird, lake", (pen) => {
  for (const place of upTo(8)) {
    // The feathers open from -14 to -94.5 degrees, from nearly level to just past upright, and
    // each lies over the one before.
    const own = pen.at(-26, 84, 1, -14 - place * 11.5);
    // The sine makes the fan bulge: the first feather is 176 long, the fifth about 216 and the
    // last about 200.
    const long = 176 + Math.sin((place / 7) * Math.PI * 0.8) * 40;
    before(own, leaf(0, 0, long, 25, 0, -6), 7);
    own.line(`M60 -4Q${long * 0.6} -9 ${long - 22} -5`, black, 2.6);
  }
  // Body and neck follow the wing because they cover the roots of all the feathers.
  before(
    pen,
    "M-104 40C-84 -6 -56 -40 -66 -84C-72 -108 -96 -112 -112 -98C-118 -92 -122 -88 -128 -86C-128 -112 -108 -134 -80 -130C-44 -124 -32 -86 -46 -46C-56 -16 -66 8 -56 32C-30 72 96 78 182 46C164 100 104 128 24 128C-66 128 -120 100 -104 40Z",
    9,
  );
  pen.fill("M-116 -104L-166 -78C-150 -74 -130 -76 -118 -84Z", white);
  pen.line("M-121 -112L-116 -84", black, 4);
  pen.disc(-98, -114, 4, black);
  pen.line("M-90 58C-60 100 60 108 136 80M-82 38C-40 84 70 92 150 66", black, 3);
  pen.fill("M-170 138H180V145H-170ZM-130 152H140V157H-130ZM-60 164H70V168H-60Z", white);
});

/** A lady of the twenties, seen from the side */
export const flapper = stamped("woman, portrait, flapper", (sheet) => {
  const pen = sheet.at(4, 34, 0.82);
  // Feathers of the headband
  for (const [turn, long] of [
    [44, 128],
    [2, 150],
    [23, 164],
  ] as const) {
    const own = pen.at(54, -84, 1, turn);
    before(own, leaf(0, 0, long, 25, -90, -8), 7);
    own.line(`M-2 -30Q-10 -${long * 0.6} -7 -${long - 18}`, black, 3);
    // Barbs stop 24 units before the tip, where the feather grows too narrow. The feather of 128
    // gets three pairs, the longer ones all four.
    for (const at of [52, 72, 92, 112])
      if (at < long - 24) own.line(`M-8 -${at}L-22 -${at + 12}M-6 -${at}L10 -${at + 12}`, black, 2);
  }
  // Neck, shoulders, then the face before them
  before(
    pen,
    "M-22 62C-12 96 -14 116 -30 132C-70 150 -126 152 -152 190H150C142 156 96 148 58 132C44 116 42 84 48 40Z",
    8,
  );
  before(
    pen,
    "M-34 -92C-54 -74 -62 -52 -62 -34C-64 -22 -74 -8 -84 8C-86 14 -80 18 -72 18L-72 25C-80 29 -82 34 -76 39C-82 44 -80 51 -73 54C-71 60 -74 66 -71 74C-64 90 -38 86 -12 76L48 40V-80Z",
    8,
  );
  pen.fill("M-83 31C-74 27 -66 30 -58 36C-66 46 -76 50 -80 46L-72 38Z", black);
  pen.fill("M-62 -28C-54 -36 -42 -36 -32 -28C-42 -20 -54 -20 -62 -28Z", black);
  pen.disc(-50, -27, 5, white);
  pen.line("M-66 -30C-54 -42 -38 -40 -24 -28M-60 -50C-50 -56 -38 -54 -28 -46", black, 3.4);
  // The hair follows the face, so its margin draws the line of cheek and forehead.
  before(
    pen,
    "M-46 -72C-52 -132 0 -164 50 -156C108 -148 132 -92 126 -34C122 10 96 62 40 66C4 66 -22 48 -38 20C-14 30 4 14 0 -10C-4 -40 -22 -56 -46 -72Z",
    9,
  );
  pen.line(
    "M6 4C18 28 2 48 -14 42M20 -20C44 14 38 52 18 60M36 -36C72 -6 72 42 46 62M58 -44C98 -20 98 20 78 50M82 -48C112 -34 118 -10 110 20",
    black,
    3.4,
  );
  // The black line of 30 clears hair and brow, and the white one of 20 lays the band within it,
  // with 5 units of dark on either side.
  pen.line("M-34 -91C0 -58 74 -50 118 -65", black, 30);
  pen.line("M-34 -91C0 -58 74 -50 117 -65", white, 20);
  pen.line("M-32 -90C0 -60 74 -52 114 -65", black, 2.6);
  // The jewel comes after the band and hides where the feathers are fastened.
  before(pen, "M54 -88L74 -62L54 -36L34 -62Z", 6);
  pen.disc(54, -62, 8, black);
  pen.disc(54, -62, 4, white);
  for (const [y, radius] of [
    [76, 4.4],
    [90, 6],
    [109, 9],
  ] as const) {
    pen.disc(12, y, radius + 4, black);
    pen.disc(12, y, radius, white);
  }
  for (const place of upTo(13)) {
    // The pearls follow the lower half of an ellipse, leaving out 6 percent of the half turn at
    // both ends. The middle one, place 6, hangs at 12, 168. Towards the ends they stand closer,
    // and each black rim trims the pearl before it.
    const angle = (0.06 + (place / 12) * 0.88) * Math.PI;
    const [x, y] = [12 + Math.cos(angle) * 66, 126 + Math.sin(angle) * 42];
    pen.disc(x, y, 7.6, black);
    pen.disc(x, y, 5, white);
  }
});

/** A liner that comes towards us, as the posters of the great lines had it */
export const liner = stamped("ocean liner, ship, cruise", (sheet) => {
  const pen = sheet.at(0, 2);
  // The rays fan out to almost 85 degrees on both sides, long and short in turn. The disc that
  // follows keeps the space around the ship dark.
  for (const ray of upTo(17)) beam(pen.at(0, 40), (ray - 8) * 10.6, 150, ray % 2 ? 176 : 214, 3.4);
  pen.disc(0, 20, 138, black);
  // Funnel and decks are listed from the back to the front, each starting a few units above the
  // foot of the one before, so no gap opens between them.
  for (const [top, foot, half] of [
    [-176, -112, 25],
    [-116, -84, 62],
    [-90, -56, 82],
  ] as const)
    before(pen, `M${-half} ${foot}V${top + 8}Q0 ${top - 8} ${half} ${top + 8}V${foot}Z`, 7);
  pen.fill("M-25 -158H25V-146H-25Z", black);
  // The windows are 9 wide and 16 apart, so seven of them run from -53 to 52 and sit in the middle
  // of the deck. Another count needs another start.
  pen.fill(
    upTo(7)
      .map((place) => `M${-53 + place * 16} -104h9v9h-9Z`)
      .join(""),
    black,
  );
  pen.fill(
    upTo(9)
      .map((place) => `M${-70 + place * 16} -77h9v8h-9Z`)
      .join(""),
    black,
  );
  // The hull starts at y -66, above the foot of the lowest deck at -56, and so must be drawn after
  // it.
  before(
    pen,
    "M0 -66C44 -66 84 -58 112 -40C100 20 58 84 40 150H-40C-58 84 -100 20 -112 -40C-84 -58 -44 -66 0 -66Z",
    10,
  );
  pen.line("M-104 -32C-76 -48 -40 -54 0 -54S76 -48 104 -32", black, 3.4);
  pen.line("M0 -54V150", black, 4);
  // The side in the shade is engraved.
  for (const place of upTo(6))
    pen.line(
      `M${14 + place * 15} ${-50 + place * 3}C${12 + place * 12} 20 ${9 + place * 6} 90 ${5 + place * 5} 150`,
      black,
      3,
    );
  pen.line("M-38 -14V14M-52 0C-52 18 -24 18 -24 0M-46 -8H-30", black, 4);
  // The bow waves cover the foot of the hull. Both begin 6 units from the middle, which leaves a
  // narrow gap for the stem.
  pen.both((half) => {
    half.fill(
      "M6 158C50 132 90 122 140 124C118 132 108 138 104 148C130 138 160 136 190 142C160 150 140 160 132 172H6Z",
      white,
    );
    half.line("M20 160C56 144 84 138 112 138", black, 3);
  });
  pen.fill("M-176 178H176V184H-176ZM-130 190H130V194H-130Z", white);
});

/** The signs from Aries to Pisces, as strokes in a box of 24 */
const signs = [
  "M0 12V-2C0 -13 -13 -13 -10 -3M0 -2C0 -13 13 -13 10 -3",
  "M0 -3A7 7 0 1 1 -.1 -3ZM-10 -12C-7 -2 7 -2 10 -12",
  "M-10 -11C-4 -7 4 -7 10 -11M-10 11C-4 7 4 7 10 11M-4 -8V8M4 -8V8",
  "M-6 -7A3.500 3.500 0 1 1 -6.1 -7ZM6 0A3.500 3.500 0 1 1 5.900 0ZM-10 -4C-7 -12 6 -12 11 -7M10 4C7 12 -6 12 -11 7",
  "M-6 0A4 4 0 1 1 -6.1 0ZM-3 2C-12 -15 12 -15 6 -2C3 5 2 11 7 11C10 11 11 9 11 7",
  "M-12 -8C-9 -11 -8 -8 -8 -4V8M-8 -4C-6 -12 -2 -10 -2 -4V8M-2 -4C0 -12 4 -10 4 -4V5C4 9 7 12 11 12M4 -3C11 -9 13 4 0 12",
  "M-11 10H11M-11 4H-4C-11 -11 11 -11 4 4H11",
  "M-12 -8C-9 -11 -8 -8 -8 -4V8M-8 -4C-6 -12 -2 -10 -2 -4V8M-2 -4C0 -12 4 -10 4 -4V6C4 11 9 11 12 6M12 12V6H6",
  "M-10 10L10 -10M1 -10H10V-1M-7 -1L3 9",
  "M-12 -9C-7 -10 -6 -5 -6 6M-6 -3C-4 -12 3 -10 3 -2C3 6 1 12 -5 12M3 3C5 -4 13 -2 11 4C10 9 4 9 3 3",
  "M-11 -3L-6 -8L-2 -3L3 -8L7 -3L11 -8M-11 7L-6 2L-2 7L3 2L7 7L11 2",
  "M-9 -11C-3 -5 -3 5 -9 11M9 -11C3 -5 3 5 9 11M-10 0H10",
];

/** The twelve signs around a sun and a moon */
export const zodiac = stamped("zodiac, astrology, horoscope", (pen) => {
  // Six discs from large to small leave the rings: the white band from 126 to 180 carries the
  // signs, and the black field within 116 the sun. In any other order the large discs would hide
  // the small.
  for (const [radius, colour] of [
    [190, white],
    [185, black],
    [180, white],
    [126, black],
    [120, white],
    [116, black],
  ] as const)
    pen.disc(0, 0, radius, colour);
  for (const [place, sign] of signs.entries()) {
    // Each sign sits in the middle of its twelfth, and subtracting 90 puts the start at the top.
    // The first lands at about 40, -148. The radius of 153 is halfway across the band, and the
    // order of the signs array sets their places clockwise.
    const angle = (place * 30 + 15 - 90) * (Math.PI / 180);
    // Only the position is computed and no turn is given, so the signs stay upright all around the
    // circle.
    pen.at(Math.cos(angle) * 153, Math.sin(angle) * 153, 1.36).line(sign, black, 2.7);
    pen.at(0, 0, 1, place * 30).fill("M-1.600 -182H1.600V-124H-1.600Z", black);
    const own = pen.at(0, 0, 1, place * 30 + 15);
    own.fill(place % 2 ? "M0 -110L5 -100L0 -90L-5 -100Z" : star(0, -99, 9, 4), white);
  }
  for (const ray of upTo(16)) {
    // Straight and flaming rays alternate, which needs an even count. Their feet lie within 50 of
    // the middle, where the next disc hides them.
    const own = pen.at(0, 0, 1, ray * 22.5);
    own.fill(ray % 2 ? "M-5 -50C-12 -62 4 -66 0 -80C12 -68 8 -60 5 -50Z" : "M-7 -48L0 -86L7 -48Z", white);
  }
  pen.disc(0, 0, 50, black);
  pen.disc(0, 0, 45, white);
  // The moon lies in the sun, its face towards us.
  pen.line("M10 -36A37 37 0 1 0 10 36A44 44 0 0 1 10 -36Z", black, 3);
  pen.fill(star(22, -8, 11, 5) + star(24, 16, 6, 2.6), black);
});

/** A quarter of the sun with moons and stars along its rays, for the corner of a page */
export const skyCorner = stamped("stars, corner, celestial", (sheet) => {
  // With the origin moved to the top left, angles from 0 to 90 degrees sweep from the upper edge
  // to the left one and fill the page corner.
  const pen = sheet.at(-190, -190);
  const ray = (turn: number): SubjectPen => pen.at(0, 0, 1, turn);
  for (const place of upTo(13)) {
    const own = ray(place * 7.5);
    // Thirteen rays 7.5 degrees apart cover exactly 90 degrees, with long ones at both ends. Every
    // second long ray, at places 2, 6 and 10, carries a sparkle; the others end in dots.
    const far = place % 2 ? 152 : 184;
    own.fill(`M96 -3.400L${far} 0L96 3.400Z`, white);
    if (place % 4 === 2) own.at(far + 22, 0, 1, -45).fill(sparkle(0, 0, 15), white);
    else if (place % 2 === 0) own.disc(far + 14, 0, 4, white);
    else own.disc(far + 10, 0, 2.6, white);
  }
  for (const [radius, wide] of [
    [84, 5],
    [74, 2.4],
  ] as const)
    pen.line(`M${radius} 0A${radius} ${radius} 0 0 1 0 ${radius}`, white, wide);
  pen.fill("M0 0H62A62 62 0 0 1 0 62Z", white);
  pen.line("M0 48A48 48 0 0 0 48 0", black, 2.6);
  for (const turn of [15, 30, 45, 60, 75]) ray(turn).fill("M10 -1.400L44 -3V3L10 1.400Z", black);
  for (const [turn, far, phase] of [
    [6, 282, 0.12],
    [24, 270, 0.2],
    [45, 262, 0.5],
    [66, 270, 0.8],
    [84, 282, 0.88],
  ] as const) {
    // The cosine needs radians, while the pen takes its turn in degrees, so both forms are kept.
    // The phases run from 0.12 to 0.88 and mirror each other around the half moon at 45 degrees.
    const angle = radians(turn);
    const moon = pen.at(Math.cos(angle) * far, Math.sin(angle) * far, 1, turn - 45);
    moon.disc(0, 0, 20, white);
    // The black disc leaves a thin rim, so the unlit side of the moon still shows as an outline.
    moon.disc(0, 0, 17, black);
    moon.fill(moonLight(0, 0, 18, phase), white);
  }
  for (const [x, y, size] of [
    [346, 34, 14],
    [34, 346, 14],
    [238, 190, 9],
    [190, 238, 9],
    [372, 10, 7],
    [10, 372, 7],
  ] as const)
    pen.fill(sparkle(x, y, size), white);
});

/** A peacock that has spread its tail */
export const peacock = stamped("peacock, bird, feathers", (sheet) => {
  const pen = sheet.at(0, 66, 0.74);
  // The longest row goes first and the shorter ones over it, so the inner eyes cover the shafts of
  // the outer feathers.
  for (const [count, far, spread, size] of [
    [15, 262, 198, 1],
    [12, 206, 184, 0.88],
    [9, 150, 160, 0.74],
  ] as const)
    for (const place of upTo(count)) {
      // The fraction runs from -0.5 to 0.5, so 15 feathers spread from -99 to 99 degrees. A row
      // needs at least two feathers, as a single one would divide by zero.
      const own = pen.at(0, 0, 1, (place / (count - 1) - 0.5) * spread);
      own.line(`M0 -60V-${far - 30 * size}`, black, 7);
      own.line(`M0 -60V-${far - 30 * size}`, white, 2.6);
      const eye = own.at(0, -far + 26, size);
      // One outline is painted five times, ever smaller and in alternating colours. The shift of 3
      // - 3 * grow holds the point at y 3 in place, so the rings shrink towards it and not towards
      // the origin.
      for (const [grow, colour] of [
        [1.16, black],
        [1, white],
        [0.76, black],
        [0.62, white],
        [0.34, black],
      ] as const)
        eye
          .at(0, 3 - 3 * grow, grow)
          .fill("M0 32C-20 14 -27 0 -24 -12C-20 -30 20 -30 24 -12C27 0 20 14 0 32Z", colour);
    }
  // The body comes after the tail and hides the shafts where they begin.
  before(
    pen,
    "M0 -92C16 -92 20 -76 15 -62C12 -40 22 -18 36 6C56 44 40 84 0 96C-40 84 -56 44 -36 6C-22 -18 -12 -40 -15 -62C-20 -76 -16 -92 0 -92Z",
    10,
  );
  for (const [y, half] of [
    [-22, 14],
    [2, 24],
    [26, 32],
    [50, 33],
  ] as const)
    pen.line(`M${-half} ${y}Q${-half / 2} ${y + 18} 0 ${y + 4}Q${half / 2} ${y + 18} ${half} ${y}`, black, 3);
  pen.fill("M-5 -72L0 -56L5 -72Z", black);
  pen.both((half) => half.disc(8, -77, 2.6, black));
  for (const turn of [-34, -17, 0, 17, 34]) {
    const plume = pen.at(0, -90, 1, turn);
    // The black line starts 2 units out and the white one at the root, so the margin stays off the
    // head while the plume remains joined to it.
    plume.line("M0 -2V-22", black, 8);
    plume.line("M0 0V-22", white, 2.6);
    plume.disc(0, -25, 7, black);
    plume.disc(0, -25, 4.6, white);
  }
});
