import { curl, flowing, mirrored, type Spot } from "./flourish.ts";

export interface Ornament {
  readonly width: number;
  readonly height: number;
  /** Width of the pen; 0 for what is filled */
  readonly pen: number;
  readonly path: string;
}

const drawn = (width: number, height: number, pen: number, ...lines: readonly Spot[][]): Ornament => ({
  width,
  height,
  pen,
  path: lines.map(flowing).join(""),
});

const onBothSides = (width: number, lines: readonly Spot[][]): Spot[][] => [
  ...lines,
  ...lines.map((line) => mirrored(line, width)),
];

const side: readonly Spot[][] = [
  [
    ...curl([76, 40], 32, -90, 1.35).reverse(),
    [30, 30],
    [10, 76],
    [30, 124],
    ...curl([80, 114], 30, 90, -1.3),
  ],
];

const crossing: Spot[] = [
  ...curl([26, 22], 18, -90, -1.3).reverse(),
  [94, 18],
  [150, 36],
  [206, 54],
  ...curl([274, 50], 18, 90, -1.3),
];

const star = (x: number, y: number, reach: number): string => {
  const waist = reach * 0.16;
  const tips: Spot[] = [
    [x, y - reach],
    [x + reach, y],
    [x, y + reach],
    [x - reach, y],
  ];
  const curves = tips.map((_, at) => {
    const [tipX, tipY] = tips[(at + 1) % 4]!;
    const [cx, cy] = [
      x + (at === 0 || at === 1 ? waist : -waist),
      y + (at === 1 || at === 2 ? waist : -waist),
    ];
    return `Q${cx} ${cy} ${tipX} ${tipY}`;
  });
  return `M${tips[0]!.join(" ")}${curves.join("")}Z`;
};

/** Loops that a pen writes while the hand moves on, large in the middle */
const coil = (width: number, middle: number, loops: number, reach: number): Spot[] =>
  Array.from({ length: loops * 8 + 1 }, (_, step): Spot => {
    const along = step / (loops * 8);
    const size = reach * Math.sin(Math.PI * along) ** 0.7;
    const turn = 2 * Math.PI * loops * along + Math.PI / 2;
    return [14 + (width - 28) * along - size * 0.9 * Math.cos(turn), middle + size * Math.sin(turn)];
  });

/** Flourishes by the names that documents give them */
export const ornaments: Readonly<Record<string, Ornament>> = {
  entrySwash: drawn(240, 88, 4, [
    ...curl([38, 48], 32, -90, -1.4).reverse(),
    [86, 42],
    [136, 68],
    [192, 58],
    [236, 18],
  ]),
  exitSwash: drawn(300, 96, 4, [[4, 34], [58, 66], [130, 62], [204, 22], ...curl([256, 50], 38, -100, 1.4)]),
  descenderSwash: drawn(360, 112, 4, [
    [330, 4],
    [322, 56],
    [262, 92],
    [160, 94],
    [60, 84],
    [14, 52],
    [44, 22],
    [104, 44],
    [190, 100],
    [290, 106],
    [356, 80],
  ]),
  wordUnderline: drawn(420, 92, 3.6, [
    ...curl([36, 46], 28, -90, -1.3).reverse(),
    [90, 40],
    [170, 62],
    [250, 56],
    [330, 34],
    ...curl([386, 46], 28, -110, 1.3),
  ]),
  loopUnderline: drawn(440, 104, 3.8, [
    [4, 60],
    [90, 76],
    [190, 70],
    [250, 36],
    [220, 10],
    [190, 36],
    [250, 70],
    [350, 76],
    [436, 60],
  ]),
  betweenLines: drawn(300, 72, 3.2, crossing, mirrored(crossing, 300)),
  sideLeft: drawn(118, 150, 4, ...side),
  sideRight: drawn(118, 150, 4, ...side.map((line) => mirrored(line, 118))),
  pairedSides: drawn(
    360,
    100,
    3.5,
    ...onBothSides(360, [
      [...curl([36, 56], 30, -90, -1.4).reverse(), [82, 48], [112, 76], ...curl([138, 50], 32, 90, -1.4)],
    ]),
  ),
  diamondDivider: {
    ...{ width: 360, height: 64, pen: 3 },
    path: "M4 32H136M224 32H356M180 4L216 32L180 60L144 32ZM180 18L198 32L180 46L162 32Z",
  },
  starAccent: { width: 120, height: 120, pen: 0, path: star(52, 66, 50) + star(98, 20, 18) },
  ribbonSpiral: drawn(330, 96, 3.8, coil(330, 48, 6, 40)),
  doubleLoopSide: drawn(190, 150, 4, [
    [4, 120],
    [60, 128],
    [102, 74],
    [62, 18],
    [20, 70],
    [72, 126],
    [128, 126],
    [164, 90],
    [136, 56],
    [108, 90],
    [144, 126],
    [186, 112],
  ]),
  cornerCurl: drawn(180, 150, 3.8, [
    ...curl([146, 40], 28, -90, 1.3).reverse(),
    [100, 8],
    [40, 20],
    [12, 60],
    [10, 110],
    ...curl([36, 118], 26, 180, -1.3),
  ]),
};
