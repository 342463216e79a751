import { mixHexColours } from "../../../base/colour.ts";
import type { Quad } from "../../../design/homography.ts";
import { contextScale } from "../../canvas.ts";
import {
  box,
  branchShadow,
  type Context,
  clipped,
  fill,
  gloss,
  leafPath,
  linear,
  moved,
  planeOf,
  quadPoints,
  quadSize,
  roundedQuad,
  shadowColour,
  softShadow,
  studio,
  surface,
} from "./painting.ts";
import type { SmartMockupScene } from "./scene.ts";

const black = "#0c0b0f";

interface Device {
  readonly screen: Quad;
  /** Pixels of black around the screen, and the radius of the screen's corners */
  readonly edge: number;
  readonly corner: number;
}

/** A phone or tablet that lies on its back: metal, glass, and a thick soft shadow */
function layDevice(context: Context, { screen, edge, corner }: Device): void {
  const outline = (grow: number) => roundedQuad(screen, edge + grow, corner + edge + grow);
  softShadow(context, moved(outline(4), 46, 62), 54, 0.36);
  softShadow(context, moved(outline(6), 16, 22), 14, 0.5);
  const [a, , c] = screen;
  const metal = linear(
    context,
    [a.x - 90, a.y - 90, c.x + 90, c.y + 90],
    [
      [0, "#f1edf2"],
      [0.18, "#8b8591"],
      [0.5, "#c9c4ce"],
      [0.8, "#6c6672"],
      [1, "#3b3741"],
    ],
  );
  fill(context, "#2a272f", moved(outline(10), 3, 5));
  fill(context, metal, outline(10));
  fill(context, black, outline(4));
}

/** What a screen shows around artwork of another shape */
function wallpaper(context: Context, screen: Quad, colour: string): void {
  const [a, , c] = screen;
  const shades = linear(
    context,
    [a.x, a.y, 0.3 * a.x + 0.7 * c.x, c.y],
    [
      [0, mixHexColours(colour, "#2a1f3d", 0.7)],
      [1, mixHexColours(colour, "#120d1c", 0.92)],
    ],
  );
  fill(context, shades, screen);
}

/** The black edge over the artwork's square corners, and the light on the glass */
function glaze(context: Context, { screen, edge, corner }: Device, light: number): void {
  fill(context, black, roundedQuad(screen, edge + 3, corner + edge + 3), roundedQuad(screen, -1, corner));
  const at = planeOf(screen);
  const { width, height } = quadSize(screen);
  const shine = linear(
    context,
    [at(0, 0).x, at(0, 0).y, at(width, 0.7 * height).x, at(width, 0.7 * height).y],
    [
      [0, `rgba(255,255,255,${light})`],
      [1, "rgba(255,255,255,.02)"],
    ],
  );
  clipped(context, roundedQuad(screen, 0, corner), () =>
    fill(context, shine, [at(0, 0), at(0.72 * width, 0), at(0.2 * width, height), at(0, height)]),
  );
}

/** A dark pill with a lens in it, across the upper edge of a screen */
function camera(context: Context, screen: Quad, down: number, wide: number, high: number): void {
  const at = planeOf(screen);
  const { width } = quadSize(screen);
  const pill = quadPoints(
    ...[
      at(width / 2 - wide / 2, down),
      at(width / 2 + wide / 2, down),
      at(width / 2 + wide / 2, down + high),
      at(width / 2 - wide / 2, down + high),
    ].flatMap(({ x, y }) => [x, y]),
  );
  fill(context, black, roundedQuad(pill, 0, high / 2));
  const lens = at(width / 2 + wide / 2 - high / 2, down + high / 2);
  context.beginPath();
  context.arc(lens.x, lens.y, 0.2 * high, 0, 2 * Math.PI);
  context.fillStyle = "#20263c";
  context.fill();
}

const tilted: Device = {
  screen: quadPoints(560, 300, 1240, 360, 1180, 1700, 500, 1640),
  edge: 30,
  corner: 70,
};

export const phoneTilted: SmartMockupScene = {
  id: "phone-tilt",
  name: "Phone, tilted",
  note: "Your post on a phone in perspective",
  width: 1800,
  height: 2000,
  slots: [{ name: "Screen", quad: tilted.screen, screen: true }],
  back(context, colour) {
    surface(context, 1800, 2000, colour);
    branchShadow(context, { x: 1840, y: 1500, turn: -0.7, size: 1300 }, 0.14);
    // Its keys stand out at the sides.
    const at = planeOf(tilted.screen);
    const { width } = quadSize(tilted.screen);
    for (const [x, from, to] of [
      [width + 42, 300, 420],
      [-46, 250, 330],
      [-46, 360, 440],
    ] as const)
      fill(context, "#6c6672", [at(x, from), at(x + 6, from), at(x + 6, to), at(x, to)]);
    layDevice(context, tilted);
    wallpaper(context, tilted.screen, colour);
  },
  over(context) {
    glaze(context, tilted, 0.17);
    camera(context, tilted.screen, 30, 170, 46);
  },
};

const tablet: Device = {
  screen: quadPoints(620, 300, 1580, 300, 1580, 1360, 620, 1360),
  edge: 44,
  corner: 18,
};

function leaf(context: Context, x: number, y: number, turn: number, size: number, colour: string): void {
  context.save();
  context.translate(x, y);
  context.rotate(turn);
  const shape = leafPath(size, 0.34 * size);
  for (const [blur, down, alpha] of [
    [30, 26, 0.3],
    [8, 8, 0.4],
  ] as const) {
    context.save();
    context.filter = `blur(${blur * contextScale(context)}px)`;
    context.translate(down * Math.sin(turn), down * Math.cos(turn));
    context.fillStyle = shadowColour(alpha);
    context.fill(shape);
    context.restore();
  }
  const half = 0.27 * size;
  context.fillStyle = linear(
    context,
    [-half, 0, half, 0],
    [
      [0, mixHexColours(colour, "#ffffff", 0.2)],
      [0.49, colour],
      [0.51, mixHexColours(colour, "#10201a", 0.3)],
      [1, mixHexColours(colour, "#10201a", 0.08)],
    ],
  );
  context.fill(shape);
  context.clip(shape);
  context.strokeStyle = "rgba(255,255,255,.22)";
  for (let vein = 1; vein < 9; vein++) {
    const y = -size * (0.08 + 0.095 * vein);
    context.lineWidth = 0.006 * size;
    context.beginPath();
    context.moveTo(-half, y - 0.14 * size);
    context.quadraticCurveTo(-0.4 * half, y - 0.02 * size, 0, y);
    context.quadraticCurveTo(0.4 * half, y - 0.02 * size, half, y - 0.14 * size);
    context.stroke();
  }
  context.lineWidth = 0.012 * size;
  context.beginPath();
  context.moveTo(0, 0);
  context.lineTo(0, -size);
  context.stroke();
  context.restore();
}

function pencil(context: Context, x: number, y: number, turn: number): void {
  context.save();
  context.translate(x, y);
  context.rotate(turn);
  softShadow(context, box(4, -340, 36, 730), 16, 0.4);
  softShadow(context, box(-12, -346, 34, 730), 4, 0.45);
  const round = linear(
    context,
    [-17, 0, 17, 0],
    [
      [0, "#d8d3da"],
      [0.3, "#ffffff"],
      [0.7, "#ece8ee"],
      [1, "#a8a2ad"],
    ],
  );
  context.fillStyle = round;
  context.beginPath();
  context.roundRect(-17, -350, 34, 660, [16, 16, 2, 2]);
  context.fill();
  fill(context, round, [
    { x: -17, y: 308 },
    { x: 17, y: 308 },
    { x: 4, y: 372 },
    { x: -4, y: 372 },
  ]);
  context.fillStyle = "#8d8792";
  context.fillRect(-17, 306, 34, 3);
  context.restore();
}

export const tabletFlatLay: SmartMockupScene = {
  id: "tablet-flatlay",
  name: "Tablet flat lay",
  note: "From above, with a pencil and leaves",
  width: 2200,
  height: 1700,
  slots: [{ name: "Screen", quad: tablet.screen, straight: true, screen: true }],
  back(context, colour) {
    surface(context, 2200, 1700, colour);
    const green = mixHexColours(colour, "#3c6a4c", 0.8);
    leaf(context, 250, 620, 0.35, 430, green);
    leaf(context, 210, 640, -0.55, 330, mixHexColours(green, "#ffffff", 0.12));
    leaf(context, 330, 1560, -0.3, 400, mixHexColours(green, "#ffffff", 0.08));
    leaf(context, 1990, 1200, 2.7, 420, green);
    layDevice(context, tablet);
    wallpaper(context, tablet.screen, colour);
    pencil(context, 1850, 620, 0.16);
  },
  over(context) {
    glaze(context, tablet, 0.1);
  },
};

const laptopScreen = quadPoints(640, 260, 1760, 260, 1760, 960, 640, 960);

function keyboard(context: Context): void {
  const at = planeOf(quadPoints(726, 1032, 1674, 1032, 1748, 1104, 652, 1104));
  const { width, height } = quadSize(quadPoints(726, 1032, 1674, 1032, 1748, 1104, 652, 1104));
  const rows = [14, 14, 13, 12, 8];
  for (const [row, keys] of rows.entries()) {
    const [high, wide] = [height / rows.length, width / keys];
    for (let key = 0; key < keys; key++) {
      const space = row === 4 && key === 3;
      if (row === 4 && key === 4) continue;
      const [left, right] = [key * wide + 3, (key + (space ? 2 : 1)) * wide - 3];
      const [top, bottom] = [row * high + 1.2, (row + 1) * high - 1.2];
      fill(context, "#26232b", [at(left, top), at(right, top), at(right, bottom), at(left, bottom)]);
    }
  }
}

export const laptop: SmartMockupScene = {
  id: "laptop",
  name: "Laptop",
  note: "A website or a cover on a laptop screen",
  width: 2400,
  height: 1600,
  slots: [{ name: "Screen", quad: laptopScreen, straight: true, screen: true }],
  back(context, colour) {
    studio(context, 2400, 1600, colour, 0.58);
    branchShadow(context, { x: 2460, y: 900, turn: -1, size: 1000 }, 0.1);
    softShadow(context, quadPoints(420, 1120, 2160, 1100, 2330, 1230, 330, 1250), 44, 0.42);
    softShadow(context, quadPoints(350, 1180, 2060, 1180, 2076, 1214, 338, 1214), 10, 0.65);
    context.beginPath();
    context.roundRect(598, 218, 1204, 800, [36, 36, 0, 0]);
    context.fillStyle = linear(
      context,
      [598, 218, 1802, 1018],
      [
        [0, "#e5e1e8"],
        [0.5, "#8f8995"],
        [1, "#b9b4be"],
      ],
    );
    context.fill();
    context.beginPath();
    context.roundRect(604, 224, 1192, 790, [30, 30, 0, 0]);
    context.fillStyle = black;
    context.fill();
    wallpaper(context, laptopScreen, colour);
    const deck = quadPoints(600, 1012, 1800, 1012, 2062, 1180, 338, 1180);
    const aluminium = linear(
      context,
      [0, 1012, 0, 1180],
      [
        [0, "#8f8995"],
        [0.08, "#c2bdc7"],
        [1, "#e9e6eb"],
      ],
    );
    fill(context, aluminium, deck);
    fill(context, "#17151b", quadPoints(780, 1010, 1620, 1010, 1630, 1022, 770, 1022));
    keyboard(context);
    const pad = quadPoints(1010, 1112, 1390, 1112, 1412, 1170, 988, 1170);
    fill(context, "#d5d0d9", pad);
    context.strokeStyle = "rgba(70,62,78,.35)";
    context.lineWidth = 1.5;
    context.stroke();
    context.beginPath();
    context.roundRect(338, 1179, 1724, 23, [0, 0, 18, 18]);
    context.fillStyle = linear(
      context,
      [0, 1179, 0, 1202],
      [
        [0, "#f4f2f5"],
        [0.2, "#b6b0bb"],
        [1, "#6a646f"],
      ],
    );
    context.fill();
    context.beginPath();
    context.roundRect(1080, 1179, 240, 10, [0, 0, 10, 10]);
    context.fillStyle = "#8a848f";
    context.fill();
  },
  over(context) {
    fill(context, black, roundedQuad(laptopScreen, 6, 6), roundedQuad(laptopScreen, -1, 14));
    const shine = linear(
      context,
      [640, 260, 1500, 960],
      [
        [0, "rgba(255,255,255,.14)"],
        [0.6, "rgba(255,255,255,.02)"],
      ],
    );
    fill(context, shine, quadPoints(640, 260, 1400, 260, 980, 960, 640, 960));
    context.beginPath();
    context.arc(1200, 242, 5, 0, 2 * Math.PI);
    context.fillStyle = "#2b3145";
    context.fill();
  },
};

const post = quadPoints(410, 520, 1190, 520, 1190, 1495, 410, 1495);
const feed: Device = { screen: box(386, 146, 828, 1788), edge: 22, corner: 92 };

/** Heart, bubble, arrow and ribbon, as lines of one weight */
function postMarks(context: Context, y: number): void {
  context.save();
  context.strokeStyle = "#2a222d";
  context.lineWidth = 5;
  context.lineJoin = context.lineCap = "round";
  context.translate(438, y);
  context.stroke(
    new Path2D(
      "M24 44C6 30 0 20 0 12 0 4 6-1 13-1 18-1 22 2 24 7 26 2 30-1 35-1 42-1 48 4 48 12 48 20 42 30 24 44Z",
    ),
  );
  context.translate(80, 0);
  context.stroke(new Path2D("M8 43L12 33A23 22 0 1 1 21 41Z"));
  context.translate(80, 0);
  context.stroke(new Path2D("M0 2H48L24 44 19 20ZM19 20L48 2"));
  context.translate(530, 0);
  context.stroke(new Path2D("M4-1H36V44L20 30 4 44Z"));
  context.restore();
}

export const feedPhone: SmartMockupScene = {
  id: "feed-phone",
  name: "Feed on a phone",
  note: "Straight on, with the feed around it",
  width: 1600,
  height: 2100,
  slots: [{ name: "Post", quad: post }],
  back(context, colour) {
    surface(context, 1600, 2100, colour);
    branchShadow(context, { x: 1660, y: 1500, turn: -0.65, size: 1200 }, 0.13);
    layDevice(context, feed);
    fill(context, "#fdfbf9", roundedQuad(feed.screen, 0, feed.corner));
    const write = (words: string, x: number, y: number, font: string, tone = "#2a222d") => {
      context.font = `${font} Inter, sans-serif`;
      context.fillStyle = tone;
      context.fillText(words, x, y);
    };
    write("9:41", 470, 214, "600 34px");
    context.fillStyle = "#2a222d";
    for (let bar = 0; bar < 4; bar++) context.fillRect(1040 + 10 * bar, 206 - 6 * bar, 6, 8 + 6 * bar);
    context.beginPath();
    context.roundRect(1096, 188, 48, 24, 7);
    context.fill();
    // The posts before and after this one
    context.fillStyle = mixHexColours(colour, "#ffffff", 0.55);
    context.fillRect(386, 276, 828, 96);
    context.fillRect(386, 1806, 828, 40);
    context.fillStyle = "#ece7ec";
    context.fillRect(386, 1716, 828, 2);
    const ring = linear(
      context,
      [428, 482, 492, 418],
      [
        [0, "#e8a14f"],
        [1, "#b4487c"],
      ],
    );
    for (const [radius, tone] of [
      [36, ring],
      [31, "#fdfbf9"],
      [27, mixHexColours(colour, "#3a2b40", 0.35)],
    ] as const) {
      context.beginPath();
      context.arc(460, 450, radius, 0, 2 * Math.PI);
      context.fillStyle = tone;
      context.fill();
    }
    write("your.plimsa", 516, 462, "600 34px");
    context.fillStyle = "#2a222d";
    for (const x of [1140, 1156, 1172]) context.fillRect(x, 447, 6, 6);
    postMarks(context, 1532);
    write("Liked by readers you follow", 436, 1640, "500 29px");
    write("2 hours ago", 436, 1684, "26px", "#8a8090");
    context.beginPath();
    context.arc(460, 1768, 26, 0, 2 * Math.PI);
    context.fillStyle = "#d9d2dc";
    context.fill();
    context.fillStyle = "#e6e0e8";
    context.beginPath();
    context.roundRect(506, 1756, 220, 24, 12);
    context.fill();
  },
  over(context) {
    fill(
      context,
      black,
      roundedQuad(feed.screen, 10, feed.corner + 10),
      roundedQuad(feed.screen, -1, feed.corner),
    );
    camera(context, feed.screen, 26, 190, 50);
    context.fillStyle = "#2a222d";
    context.beginPath();
    context.roundRect(660, 1908, 280, 9, 5);
    context.fill();
    gloss(context, feed.screen, 0.07);
  },
};
