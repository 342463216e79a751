import type { Hair } from "../../records/index.ts";
import type { Lump } from "../clay.ts";
import { combed } from "./face.ts";
import type { Skull } from "./skull.ts";
import type { Tailor } from "./tailor.ts";

/** How far the hair on the crown stands off, as measured on the head */
const capThickness: Partial<Record<Hair, number>> = {
  buzz: 0.0045,
  mohawk: 0.003,
  hood: 0.006,
  curly: 0.013,
};

export function addHair(skull: Skull, tailor: Tailor): void {
  const { hair } = tailor.character;
  if (hair === "none") return;
  const covered = tailor.has("hat") || tailor.has("crown");
  const style = covered && (hair === "mohawk" || hair === "swept") ? "short" : hair;
  const finish = combed(skull, 0.02, -0.03, 46);
  skull.addForm("hair", skull.capped(capThickness[style] ?? 0.011), 0.0105, finish);
  const locks = styles[style](skull, covered);
  const flat = style === "buzz" || style === "hood" || style === "mohawk";
  const curly = style === "curly";
  const form = skull.form(flat ? locks : [crown(skull), ...locks], curly ? 0.008 : 0.011);
  skull.addForm("hair", form, curly ? 0.0125 : 0.0098, finish);
}

/** Locks grow out of it; without it they would lie on the head like a hat. */
const crown = (skull: Skull): Lump =>
  skull.lump([0, 0.0495, -0.021, 0, 0.0515, -0.021], [0.109], { deep: 1.03 });

/** Lies on the head from its root to its tip; `side` mirrors it. */
function lock(skull: Skull, places: readonly number[], wide: number, side = 1): Lump[] {
  const shape = places.length === 9 ? [0.7, 1, 0.12] : [0.7, 1, 0.9, 0.12];
  return skull.strand(
    places,
    shape.map((share) => share * wide),
    side,
  );
}

const both = (make: (side: 1 | -1) => Lump[]): Lump[] => [...make(1), ...make(-1)];

/** Hair before the ears, down to that height */
const sideburns = (skull: Skull, low: number): Lump[] =>
  both((side) => skull.strand([0.095, 0.04, 0.028, 0.0985, low, 0.02], [0.016, 0.006], side));

/** Combed to both sides of a parting */
const parted = (skull: Skull): Lump[] =>
  both((side) => [
    ...lock(
      skull,
      [0.008, 0.128, 0.045, 0.05, 0.098, 0.082, 0.094, 0.03, 0.05, 0.105, -0.03, 0.022],
      0.026,
      side,
    ),
    ...lock(
      skull,
      [0.006, 0.136, 0.015, 0.066, 0.108, 0.04, 0.108, 0.02, 0.012, 0.106, -0.05, -0.012],
      0.03,
      side,
    ),
  ]);

/** Pulled back tightly from the forehead */
const pulledBack = (skull: Skull): Lump[] =>
  both((side) => [
    ...lock(skull, [0.022, 0.098, 0.082, 0.062, 0.118, 0.03, 0.05, 0.105, -0.07], 0.028, side),
    ...lock(skull, [0.07, 0.068, 0.068, 0.103, 0.065, 0, 0.06, 0.07, -0.095], 0.026, side),
  ]);

const styles: Readonly<Record<Exclude<Hair, "none">, (skull: Skull, covered: boolean) => Lump[]>> = {
  buzz: (skull) => sideburns(skull, 0.012),
  short: (skull, covered) => [...sideburns(skull, 0), ...(covered ? [] : fringe(skull))],
  swept: (skull) => [
    ...sideburns(skull, -0.004),
    ...lock(skull, [0.058, 0.094, 0.07, 0.035, 0.14, 0.07, -0.02, 0.165, 0.03, -0.06, 0.15, -0.03], 0.031),
    ...lock(skull, [0.03, 0.092, 0.086, 0, 0.14, 0.084, -0.05, 0.152, 0.035, -0.086, 0.12, -0.025], 0.031),
    ...lock(
      skull,
      [-0.004, 0.086, 0.093, -0.036, 0.126, 0.084, -0.082, 0.122, 0.034, -0.106, 0.078, -0.02],
      0.028,
    ),
    ...lock(
      skull,
      [-0.036, 0.078, 0.09, -0.066, 0.104, 0.074, -0.1, 0.086, 0.028, -0.112, 0.04, -0.02],
      0.024,
    ),
    ...lock(skull, [0.072, 0.088, 0.056, 0.075, 0.128, 0.04, 0.05, 0.15, -0.02, 0.01, 0.14, -0.08], 0.03),
  ],
  long: (skull) => [...parted(skull), ...hanging(skull, 0.235)],
  ponytail: (skull) => [
    ...pulledBack(skull),
    ...skull.strand([0, 0.075, -0.128, 0, 0.07, -0.15], [0.024, 0.027]),
    ...skull.strand(
      [0, 0.074, -0.152, 0, 0.03, -0.196, 0.004, -0.06, -0.2, 0, -0.16, -0.172],
      [0.027, 0.042, 0.036, 0.005],
    ),
  ],
  bun: (skull, covered) => [
    ...pulledBack(skull),
    // Under a crown it sits at the nape.
    ...skull.strand(
      covered ? [0, 0.03, -0.145, 0, 0.032, -0.15] : [0, 0.135, -0.083, 0, 0.15, -0.092],
      [0.05, 0.05],
    ),
    ...both((side) => lock(skull, [0.08, 0.06, 0.06, 0.1, 0.02, 0.05, 0.098, -0.04, 0.04], 0.0085, side)),
  ],
  braid: (skull) => [...parted(skull), ...braided(skull)],
  curly,
  mohawk: (skull) =>
    Array.from({ length: 8 }, (_, i) => {
      const angle = -0.78 + i * 0.34;
      const out = (r: number) => [0, 0.032 + Math.cos(angle) * r, -0.01 - Math.sin(angle) * r * 1.05];
      const tip = 0.176 - 0.0025 * (i - 2.5) ** 2;
      return skull.lump([...out(0.098), ...out(tip)], [0.028, 0.013], { wide: 0.8 });
    }),
  // A little of it shows under the cloth.
  hood: (skull) => [
    ...lock(skull, [-0.03, 0.112, 0.07, 0.012, 0.086, 0.094, 0.054, 0.05, 0.09], 0.02),
    ...lock(skull, [-0.03, 0.11, 0.07, -0.052, 0.08, 0.083, -0.074, 0.03, 0.066], 0.018),
  ],
};

/** Combed over the forehead from the right */
const fringe = (skull: Skull): Lump[] => [
  ...lock(skull, [-0.045, 0.122, 0.036, 0, 0.112, 0.078, 0.052, 0.076, 0.088], 0.03),
  ...lock(skull, [-0.05, 0.12, 0.03, -0.035, 0.1, 0.08, 0.004, 0.07, 0.1], 0.026),
  ...lock(skull, [-0.05, 0.118, 0.02, -0.074, 0.088, 0.062, -0.052, 0.056, 0.09], 0.024),
  ...lock(skull, [-0.03, 0.13, 0.01, 0.04, 0.118, 0.05, 0.088, 0.066, 0.058], 0.032),
  ...lock(skull, [-0.02, 0.138, -0.03, 0.05, 0.122, -0.01, 0.104, 0.06, 0.012], 0.034),
  ...lock(skull, [-0.03, 0.138, -0.04, -0.08, 0.105, -0.02, -0.108, 0.05, 0.01], 0.03),
];

/** Down over the shoulders and the back */
function hanging(skull: Skull, long: number): Lump[] {
  return Array.from({ length: 9 }, (_, i) => {
    const angle = Math.PI * (0.46 + (1.08 * i) / 8);
    const [x, z] = [Math.sin(angle), Math.cos(angle)];
    const end = long - 0.015 * Math.abs(i - 4) + (i % 2 ? 0.016 : 0);
    const places = [
      [0.088, 0.05, 0.098, -0.01],
      [0.108, -0.04, 0.106, -0.012],
      [0.112, -0.14, 0.094, -0.03],
      [0.1, -end, 0.08, -0.04],
    ].flatMap(([wide, y, deep, back]) => [x * wide!, y!, z * deep! + back!]);
    return skull.strand(places, [0.03, 0.031, 0.03, 0.006]);
  }).flat();
}

/** Over the left shoulder */
function braided(skull: Skull): Lump[] {
  return Array.from({ length: 8 }, (_, i) => {
    const [x, y, z] = [
      0.1 + 0.004 * i - 0.0012 * i * i,
      -0.052 - 0.031 * i,
      0.012 + 0.011 * i - 0.0006 * i * i,
    ];
    const side = i % 2 ? 0.007 : -0.007;
    const r = i === 7 ? 0.012 : 0.0225 - 0.001 * i;
    return skull.lump([x + side, y, z, x - side * 0.6, y - 0.02, z + 0.003], [r, 0.8 * r]);
  });
}

function curly(skull: Skull, covered: boolean): Lump[] {
  const count = 74;
  const golden = Math.PI * (3 - Math.sqrt(5));
  const lumps: Lump[] = [];
  for (let i = 0; i < count; i++) {
    const up = 1 - (2 * (i + 0.5)) / count;
    const flat = Math.sqrt(1 - up * up);
    const [x, z] = [flat * Math.sin(i * golden), flat * Math.cos(i * golden)];
    // The face stays free, and so do the ears and the neck.
    const onFace = z > 0.3 && up < 0.56 - 0.2 * Math.abs(x);
    const onEar = Math.abs(x) > 0.8 && z > -0.1 && up < 0.1;
    if (up < -0.5 || onFace || onEar || (covered && up > 0.25)) continue;
    const r = 0.112 + 0.008 * ((i * 7) % 3);
    const at = [x * r, 0.036 + up * r, -0.014 + z * r * 1.05] as const;
    lumps.push(skull.lump([...at, at[0] + 0.004, at[1] + 0.004, at[2]], [0.0265 + 0.003 * (i % 3)]));
  }
  return lumps;
}
