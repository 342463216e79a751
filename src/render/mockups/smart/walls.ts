import { mixHexColours } from "../../../base/colour.ts";
import { seededRandom } from "../../../base/random.ts";
import type { Point } from "../../../design/records/index.ts";
import { context2D, createCanvas } from "../../canvas.ts";
import {
  blurred,
  box,
  type Context,
  clipped,
  fill,
  gloss,
  linear,
  moved,
  quadPoints,
  radial,
  shadowColour,
  softShadow,
  surface,
  windowLight,
} from "./painting.ts";
import type { SmartMockupScene } from "./scene.ts";

const poster = quadPoints(520, 380, 1480, 400, 1470, 1760, 530, 1740);

function tape(context: Context, x: number, y: number, turn: number): void {
  context.save();
  context.translate(x, y);
  context.rotate(turn);
  softShadow(context, box(-70, -18, 140, 44), 5, 0.25);
  context.fillStyle = "rgba(246,238,216,.82)";
  context.fillRect(-70, -22, 140, 44);
  context.fillStyle = "rgba(255,255,255,.28)";
  context.fillRect(-70, -22, 140, 9);
  context.fillStyle = "rgba(120,96,60,.1)";
  for (const fold of [-46, 8, 37]) context.fillRect(fold, -22, 3, 44);
  context.restore();
}

/** Wide strokes of a trowel, painted small: enlarging makes them soft. */
function plaster(context: Context, w: number, h: number): void {
  const share = 1 / 16;
  const small = createCanvas(w * share, h * share);
  const inner = context2D(small);
  const random = seededRandom(4);
  inner.scale(share, share);
  for (let stroke = 0; stroke < 420; stroke++) {
    const [x, y, long] = [w * random(), h * random(), 70 + 200 * random()];
    inner.beginPath();
    inner.ellipse(x, y, long, 14 + 30 * random(), 3 * random(), 0, 2 * Math.PI);
    inner.fillStyle = random() < 0.5 ? "rgba(255,255,255,.045)" : shadowColour(0.02);
    inner.fill();
  }
  context.drawImage(small, 0, 0, w, h);
}

export const posterWall: SmartMockupScene = {
  id: "poster-wall",
  name: "Poster on a wall",
  note: "Taped up, a little wavy",
  width: 2000,
  height: 2200,
  slots: [{ name: "Poster", quad: poster }],
  back(context, colour) {
    surface(context, 2000, 2200, colour);
    plaster(context, 2000, 2200);
    const [a, b, c, d] = poster;
    // The lower corners stand off the wall.
    const fallen = [a, b, { x: c.x + 40, y: c.y + 44 }, { x: 1000, y: 1766 }, { x: d.x + 26, y: d.y + 46 }];
    softShadow(context, moved(fallen, 12, 10), 20, 0.42);
    softShadow(context, moved(poster, 3, 5), 4, 0.4);
    fill(context, "#faf6ee", poster);
  },
  over(context) {
    const waves = linear(
      context,
      [520, 380, 1480, 520],
      [
        [0, shadowColour(0.12)],
        [0.14, "rgba(255,255,255,.12)"],
        [0.34, shadowColour(0.07)],
        [0.52, "rgba(255,255,255,.1)"],
        [0.74, shadowColour(0.09)],
        [0.9, "rgba(255,255,255,.08)"],
        [1, shadowColour(0.08)],
      ],
    );
    fill(context, waves, poster);
    clipped(context, poster, () => {
      for (const [x, y] of [
        [520, 1760],
        [1480, 1780],
      ] as const) {
        const curl = radial(
          context,
          [x, y, 260],
          [
            [0, "rgba(255,255,255,.3)"],
            [0.35, "rgba(255,255,255,.06)"],
            [0.6, shadowColour(0.1)],
            [1, shadowColour(0)],
          ],
        );
        fill(context, curl, box(x - 260, y - 260, 520, 520));
      }
    });
    windowLight(context, 260, 120, 1250, 0.24);
    tape(context, 545, 402, -0.62);
    tape(context, 1458, 420, 0.66);
    tape(context, 1448, 1738, -0.62);
    tape(context, 552, 1720, 0.6);
  },
};

const print = quadPoints(720, 340, 1280, 340, 1280, 1100, 720, 1100);
const frame = { x: 560, y: 180, w: 880, h: 1080 };
const bar = 40;

/** Four mitred bars, each with its own light */
function drawFrame(context: Context): void {
  const { x, y, w, h } = frame;
  const [right, bottom] = [x + w, y + h];
  const bars: readonly (readonly [string, string, readonly Point[]])[] = [
    ["#6b5040", "#4a362b", quadPoints(x, y, right, y, right - bar, y + bar, x + bar, y + bar)],
    [
      "#3a2a22",
      "#2a1e18",
      quadPoints(right - bar, y + bar, right, y, right, bottom, right - bar, bottom - bar),
    ],
    [
      "#2f221b",
      "#4a372c",
      quadPoints(x + bar, bottom - bar, right - bar, bottom - bar, right, bottom, x, bottom),
    ],
    ["#5b4436", "#3d2d24", quadPoints(x, y, x + bar, y + bar, x + bar, bottom - bar, x, bottom)],
  ];
  for (const [from, to, corners] of bars) {
    const [a, , c] = corners as [Point, Point, Point];
    fill(
      context,
      linear(
        context,
        [a.x, a.y, c.x, c.y],
        [
          [0, from],
          [1, to],
        ],
      ),
      corners,
    );
  }
}

function vase(context: Context, x: number, ground: number, colour: string): void {
  const random = seededRandom(11);
  context.strokeStyle = mixHexColours(colour, "#6a5138", 0.72);
  context.lineCap = "round";
  for (const [bend, high] of [
    [-170, 520],
    [-60, 610],
    [70, 560],
    [190, 470],
  ] as const) {
    context.lineWidth = 5;
    const top = ground - 300;
    context.beginPath();
    context.moveTo(x + 0.08 * bend, top + 20);
    context.quadraticCurveTo(x + 0.2 * bend, top - 0.6 * high, x + bend, top - high);
    context.stroke();
    for (let seed = 0; seed < 15; seed++) {
      const along = 0.45 + 0.037 * seed;
      const at = (a: number, b: number, c: number) =>
        (1 - along) ** 2 * a + 2 * along * (1 - along) * b + along ** 2 * c;
      const px = at(x + 0.08 * bend, x + 0.2 * bend, x + bend) + 26 * (random() - 0.5);
      const py = at(top + 20, top - 0.6 * high, top - high) + 14 * (random() - 0.5);
      context.beginPath();
      context.ellipse(px, py, 13, 8, 3 * random(), 0, 2 * Math.PI);
      context.fillStyle = mixHexColours(
        mixHexColours(colour, "#ffffff", 0.45),
        "#a9825b",
        0.25 + 0.5 * random(),
      );
      context.fill();
    }
  }
  const body = new Path2D(
    `M${x - 34} ${ground - 310}C${x - 30} ${ground - 240} ${x - 112} ${ground - 220} ${x - 112} ${ground - 120}` +
      `C${x - 112} ${ground - 40} ${x - 70} ${ground} ${x - 56} ${ground}H${x + 56}` +
      `C${x + 70} ${ground} ${x + 112} ${ground - 40} ${x + 112} ${ground - 120}` +
      `C${x + 112} ${ground - 220} ${x + 30} ${ground - 240} ${x + 34} ${ground - 310}Z`,
  );
  context.fillStyle = linear(
    context,
    [x - 112, 0, x + 112, 0],
    [
      [0, mixHexColours(colour, "#fbf6ee", 0.72)],
      [0.28, mixHexColours(colour, "#ffffff", 0.88)],
      [0.7, mixHexColours(colour, "#cbbfb4", 0.65)],
      [1, mixHexColours(colour, "#5f5260", 0.6)],
    ],
  );
  context.fill(body);
  context.beginPath();
  context.ellipse(x, ground - 310, 34, 7, 0, 0, 2 * Math.PI);
  context.fillStyle = mixHexColours(colour, "#40343c", 0.75);
  context.fill();
}

export const framedPrint: SmartMockupScene = {
  id: "framed",
  name: "Framed print",
  note: "Frame, mat and a little glass glare",
  width: 2000,
  height: 1700,
  slots: [{ name: "Print", quad: print, straight: true }],
  back(context, colour) {
    const wall = mixHexColours(colour, "#f6efe4", 0.45);
    surface(context, 2000, 1700, wall);
    const { x, y, w, h } = frame;
    softShadow(context, box(x + 34, y + 44, w, h), 36, 0.38);
    softShadow(context, box(x + 8, y + 12, w, h), 9, 0.45);
    drawFrame(context);
    fill(context, "#fbf8f2", box(x + bar, y + bar, w - 2 * bar, h - 2 * bar));
    clipped(context, box(x + bar, y + bar, w - 2 * bar, h - 2 * bar), () => {
      softShadow(context, box(x + bar - 20, y + bar - 24, w, 36), 10, 0.34);
      softShadow(context, box(x + bar - 24, y + bar - 20, 34, h), 10, 0.28);
    });
    // The mat is cut aslant around the print.
    fill(context, "#d9d2c6", quadPoints(712, 332, 1288, 332, 1280, 340, 720, 340));
    fill(context, "#e6dfd3", quadPoints(712, 332, 720, 340, 720, 1100, 712, 1108));
    fill(context, "#ffffff", quadPoints(712, 1108, 720, 1100, 1280, 1100, 1288, 1108));
    fill(context, "#f7f2ea", quadPoints(1280, 340, 1288, 332, 1288, 1108, 1280, 1100));
    // A sideboard with a vase
    const wood = mixHexColours(colour, "#7a5a42", 0.74);
    softShadow(context, box(0, 1500, 2000, 40), 22, 0.3);
    blurred(context, 26, () => {
      context.beginPath();
      context.ellipse(1750, 1370, 120, 160, 0, 0, 2 * Math.PI);
      context.fillStyle = shadowColour(0.2);
      context.fill();
    });
    fill(
      context,
      linear(
        context,
        [0, 1520, 0, 1700],
        [
          [0, mixHexColours(wood, "#ffffff", 0.22)],
          [0.2, wood],
          [0.21, mixHexColours(wood, "#1c120d", 0.42)],
          [0.28, mixHexColours(wood, "#1c120d", 0.22)],
          [1, mixHexColours(wood, "#1c120d", 0.34)],
        ],
      ),
      box(0, 1520, 2000, 180),
    );
    softShadow(context, box(1620, 1530, 230, 14), 10, 0.5);
    vase(context, 1690, 1540, colour);
  },
  over(context) {
    const glass = box(frame.x + bar, frame.y + bar, frame.w - 2 * bar, frame.h - 2 * bar);
    clipped(context, print, () => {
      softShadow(context, box(700, 316, 600, 26), 5, 0.4);
      softShadow(context, box(696, 316, 26, 800), 5, 0.3);
    });
    gloss(context, glass, 0.1);
    clipped(context, glass, () => {
      const shine = "rgba(255,255,255,.07)";
      fill(context, shine, quadPoints(1060, 200, 1250, 200, 760, 1240, 570, 1240));
      fill(context, shine, quadPoints(1300, 200, 1350, 200, 860, 1240, 810, 1240));
    });
    windowLight(context, 120, 60, 1000, 0.18);
  },
};

const billboard = quadPoints(500, 260, 1900, 340, 1900, 900, 500, 960);

function skyline(
  context: Context,
  seed: number,
  low: number,
  high: number,
  colour: string,
  lit: number,
): void {
  const random = seededRandom(seed);
  for (let x = -40; x < 2400; ) {
    const [w, h] = [70 + 110 * random(), low + (high - low) * random()];
    const top = 1500 - h;
    context.fillStyle = colour;
    context.fillRect(x, top, w + 1, h);
    if (random() < 0.3) context.fillRect(x + w / 2 - 2, top - 50, 4, 50);
    for (let row = 0; row < Math.floor((h - 20) / 26); row++)
      for (let column = 0; column < Math.floor((w - 16) / 18); column++) {
        if (random() > lit) continue;
        context.fillStyle = `rgba(255,${200 + Math.round(40 * random())},150,${0.25 + 0.55 * random()})`;
        context.fillRect(x + 12 + 18 * column, top + 16 + 26 * row, 8, 13);
      }
    x += w + (random() < 0.25 ? 26 * random() : 0);
  }
}

const lamps = [700, 1000, 1300, 1600, 1820];
/** The billboard's upper edge */
const topAt = (x: number): number => 260 + (80 * (x - 500)) / 1400;

export const billboardAtDusk: SmartMockupScene = {
  id: "billboard",
  name: "Billboard at dusk",
  note: "Big, lit, in perspective",
  width: 2400,
  height: 1500,
  slots: [{ name: "Billboard", quad: billboard, screen: true }],
  back(context, colour) {
    const glow = mixHexColours(colour, "#ff9a6b", 0.55);
    context.fillStyle = linear(
      context,
      [0, 0, 0, 1500],
      [
        [0, "#191530"],
        [0.34, mixHexColours("#3a2c55", colour, 0.16)],
        [0.68, glow],
        [0.82, mixHexColours(glow, "#ffe0b0", 0.45)],
        [1, "#2a1d2e"],
      ],
    );
    context.fillRect(0, 0, 2400, 1500);
    const random = seededRandom(9);
    for (const tone of ["rgba(255,196,160,.2)", "rgba(60,40,84,.22)"]) {
      const clouds = new Path2D();
      for (let cloud = 0; cloud < 9; cloud++) {
        const [x, y, wide] = [2400 * random(), 520 + 520 * random(), 180 + 340 * random()];
        clouds.moveTo(x + wide, y);
        clouds.ellipse(x, y, wide, 8 + 16 * random(), -0.03, 0, 2 * Math.PI);
      }
      blurred(context, 16, () => {
        context.fillStyle = tone;
        context.fill(clouds);
      });
    }
    skyline(context, 3, 260, 480, mixHexColours("#4a3550", glow, 0.3), 0.12);
    skyline(context, 5, 120, 330, "#1d1626", 0.2);
    context.fillStyle = linear(
      context,
      [0, 1100, 0, 1500],
      [
        [0, "rgba(255,170,120,0)"],
        [1, "rgba(20,12,26,.5)"],
      ],
    );
    context.fillRect(0, 1100, 2400, 400);
    for (const x of [1090, 1230]) {
      const steel = linear(
        context,
        [x, 0, x + 44, 0],
        [
          [0, "#3a3040"],
          [0.4, "#221b28"],
          [1, "#0d0a11"],
        ],
      );
      fill(context, steel, box(x, 930, 44, 570));
    }
    fill(context, "#0d0a11", quadPoints(1090, 1080, 1274, 1072, 1274, 1086, 1090, 1094));
    // Side, frame and the walkway under it
    fill(context, "#08060b", quadPoints(462, 262, 484, 240, 484, 982, 462, 950));
    fill(context, "#17121c", quadPoints(482, 238, 1920, 320, 1920, 922, 482, 984));
    fill(context, mixHexColours(colour, "#1b142a", 0.86), billboard);
    fill(context, "#2b2333", quadPoints(482, 238, 1920, 320, 1920, 328, 482, 248));
    fill(context, "#0d0a11", quadPoints(470, 992, 1930, 930, 1930, 942, 470, 1006));
  },
  over(context) {
    clipped(context, billboard, () => {
      for (const x of lamps) {
        const cone = radial(
          context,
          [x, topAt(x) - 30, 520],
          [
            [0, "rgba(255,240,208,.4)"],
            [0.4, "rgba(255,236,200,.12)"],
            [1, "rgba(255,236,200,0)"],
          ],
        );
        fill(context, cone, box(x - 520, 200, 1040, 760));
      }
      const dusk = linear(
        context,
        [0, 420, 0, 960],
        [
          [0, "rgba(30,16,44,0)"],
          [1, "rgba(30,16,44,.34)"],
        ],
      );
      fill(context, dusk, billboard);
    });
    for (const x of lamps) {
      const top = topAt(x);
      context.strokeStyle = "#0d0a11";
      context.lineWidth = 7;
      context.beginPath();
      context.moveTo(x, top - 14);
      context.lineTo(x, top - 58);
      context.lineTo(x - 24, top - 64);
      context.stroke();
      fill(
        context,
        "#0d0a11",
        quadPoints(x - 52, top - 76, x - 8, top - 72, x - 14, top - 52, x - 46, top - 54),
      );
      const bulb = radial(
        context,
        [x - 30, top - 48, 60],
        [
          [0, "rgba(255,246,220,.95)"],
          [0.2, "rgba(255,232,180,.5)"],
          [1, "rgba(255,220,160,0)"],
        ],
      );
      fill(context, bulb, box(x - 90, top - 108, 120, 120));
    }
  },
};

const bagPrint = quadPoints(560, 960, 1240, 960, 1250, 1640, 550, 1640);

const bag = () =>
  new Path2D(
    "M384 664Q640 690 900 684T1416 664Q1432 1000 1444 1300 1460 1700 1474 1930 1200 1976 900 1968 600 1976 326 1930 340 1700 356 1300 368 1000 384 664Z",
  );

function strap(context: Context, shift: number, tone: string, dark: string): void {
  for (const side of [-1, 1]) {
    const path = new Path2D(
      `M${900 + 8 * side} ${262 + shift}C${900 + 110 * side} ${330 + shift} ${900 + 236 * side} ${520 + shift} ${900 + 262 * side} ${760 + shift}`,
    );
    context.lineWidth = 50;
    context.strokeStyle = linear(
      context,
      [900, 262, 900 + 262 * side, 700],
      [
        [0, dark],
        [0.2, tone],
        [1, tone],
      ],
    );
    context.stroke(path);
    context.setLineDash([9, 7]);
    context.lineWidth = 1.6;
    context.strokeStyle = "rgba(110,92,60,.45)";
    for (const off of [-19, 19]) {
      context.save();
      context.translate(off, 0);
      context.stroke(path);
      context.restore();
    }
    context.setLineDash([]);
  }
}

/** Threads across and down */
function canvasWeave(context: Context): CanvasPattern {
  const tile = createCanvas(12, 12);
  const inner = context2D(tile);
  for (const [x, y, colour] of [
    [0, 0, "rgba(255,255,255,.09)"],
    [6, 6, "rgba(255,255,255,.09)"],
    [6, 0, "rgba(96,76,40,.06)"],
    [0, 6, "rgba(96,76,40,.06)"],
  ] as const) {
    inner.fillStyle = colour;
    inner.fillRect(x, y, 5, 5);
  }
  return context.createPattern(tile, "repeat")!;
}

export const toteBag: SmartMockupScene = {
  id: "tote",
  name: "Tote bag",
  note: "Printed into canvas",
  width: 1800,
  height: 2100,
  slots: [{ name: "Print", quad: bagPrint, blend: "multiply" }],
  back(context, colour) {
    surface(context, 1800, 2100, colour);
    blurred(context, 40, () => {
      context.translate(56, 52);
      context.fillStyle = shadowColour(0.34);
      context.fill(bag());
    });
    blurred(context, 12, () => {
      context.translate(16, 16);
      context.fillStyle = shadowColour(0.42);
      context.fill(bag());
      context.strokeStyle = shadowColour(0.3);
      context.lineWidth = 46;
      for (const side of [-1, 1])
        context.stroke(
          new Path2D(`M900 270C${900 + 110 * side} 330 ${900 + 236 * side} 520 ${900 + 262 * side} 700`),
        );
    });
    strap(context, -14, "#cfc3a6", "#8f8468");
    context.fillStyle = "#efe6d2";
    context.fill(bag());
    strap(context, 0, "#e6dcc4", "#a4987a");
    // The peg that it hangs from
    blurred(context, 8, () => {
      context.beginPath();
      context.ellipse(914, 292, 42, 40, 0, 0, 2 * Math.PI);
      context.fillStyle = shadowColour(0.45);
      context.fill();
    });
    context.beginPath();
    context.arc(900, 268, 38, 0, 2 * Math.PI);
    context.fillStyle = radial(
      context,
      [886, 252, 60],
      [
        [0, "#e0b98c"],
        [0.6, "#b98a5c"],
        [1, "#7c5535"],
      ],
    );
    context.fill();
  },
  over(context) {
    context.save();
    context.clip(bag());
    const folds = linear(
      context,
      [330, 900, 1470, 1100],
      [
        [0, shadowColour(0.3)],
        [0.07, shadowColour(0.06)],
        [0.16, "rgba(255,255,255,.14)"],
        [0.27, shadowColour(0.1)],
        [0.4, "rgba(255,255,255,.06)"],
        [0.56, shadowColour(0.05)],
        [0.7, "rgba(255,255,255,.12)"],
        [0.82, shadowColour(0.12)],
        [0.92, shadowColour(0.04)],
        [1, shadowColour(0.34)],
      ],
    );
    context.fillStyle = folds;
    context.fillRect(320, 650, 1170, 1340);
    // Soft folds that fan out from where the straps pull
    blurred(context, 22, () => {
      for (const [x, to, dark] of [
        [640, 480, true],
        [660, 760, false],
        [1150, 1040, true],
        [1170, 1330, true],
      ] as const) {
        const fading = linear(
          context,
          [0, 700, 0, 1650],
          [
            [0, dark ? shadowColour(0.2) : "rgba(255,255,255,.24)"],
            [1, dark ? shadowColour(0) : "rgba(255,255,255,0)"],
          ],
        );
        const corners = quadPoints(x - 14, 700, x + 14, 700, to + 60, 1650, to - 60, 1650);
        fill(context, fading, corners);
      }
    });
    context.fillStyle = canvasWeave(context);
    context.fillRect(320, 650, 1170, 1340);
    context.setLineDash([12, 8]);
    context.strokeStyle = "rgba(110,92,60,.4)";
    context.lineWidth = 2.5;
    context.stroke(new Path2D("M380 726Q640 752 900 746T1420 726"));
    context.restore();
  },
};
