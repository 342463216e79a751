import { smoothstep } from "../../../base/maths.ts";
import { pack } from "../pack.ts";
import { channels, grainOfUnit, strayAside, tooth } from "../pens/sheet.ts";
import { dice, strewn } from "../surfaces/papers.ts";
import {
  cloud,
  grain,
  lighten,
  mix,
  type Paint,
  road,
  set,
  surface,
  towardsEdge,
  withinOne,
} from "../surfaces/surface.ts";

/** Paper of one colour that has aged from its edges inwards */
const aged =
  (paper: string, age: string, edge: string): Paint =>
  (x, y, to) => {
    set(to, channels(paper));
    mix(to, channels(age), 0.55 * smoothstep(0.35, 0.75, cloud(x, y, 130)) + 0.2 * cloud(x + 900, y, 30));
    mix(
      to,
      channels(edge),
      0.75 * smoothstep(0.55, 1.02, towardsEdge(x, y) + (cloud(x, y + 500, 60) - 0.5) * 0.3),
    );
    lighten(to, grain(x, y) * 14);
  };

/** Threads that run over and under one another; `size` in units */
const woven =
  (colour: string, size: number, strength: number): Paint =>
  (x, y, to) => {
    const over = (Math.floor(x / size) + Math.floor(y / size)) % 2 === 0;
    const across = Math.abs(((over ? y : x) / size) % 1);
    const thread =
      Math.sin(Math.PI * across) * (0.75 + 0.5 * (over ? tooth(x * 0.25, y * 4) : tooth(x * 4, y * 0.25)));
    set(to, channels(colour), (thread - 0.66) * strength + (cloud(x, y, 160) - 0.5) * 26);
  };

/** Distances to the nearest and the second nearest point strewn over the page, in cells */
function cells(x: number, y: number, size: number, seed: number): readonly [number, number] {
  let [near, next] = [9, 9];
  const [column, row] = [Math.floor(x / size), Math.floor(y / size)];
  for (let down = -1; down <= 1; down++)
    for (let aside = -1; aside <= 1; aside++) {
      const [a, b] = dice(column + aside, row + down, seed);
      const far = Math.hypot(x / size - column - aside - a, y / size - row - down - b);
      if (far < near) [near, next] = [far, near];
      else if (far < next) next = far;
    }
  return [near, next];
}

const hide =
  (colour: string): Paint =>
  (x, y, to) => {
    const [near, next] = cells(x + strayAside(x, y) * 4, y, 7, 3);
    const crease = smoothstep(0.02, 0.3, next - near);
    set(to, channels(colour), (crease - 0.8) * 46 + (cloud(x, y, 120) - 0.5) * 50 + grain(x, y) * 12);
    mix(to, [14, 8, 8], 0.5 * smoothstep(0.6, 1.05, towardsEdge(x, y)));
  };

/** Colours combed through one another, as on old endpapers */
const marbled = (colours: readonly string[], comb: number): Paint => {
  const along = road([...colours, ...colours, ...colours, colours[0]!]);
  return (x, y, to) => {
    const combed = Math.abs(((x / comb) % 2) - 1);
    const drift = (cloud(x, y, 120) - 0.5) * 260 + Math.sin(x / 31) * 10;
    const at = (y + drift + combed ** 1.6 * 62) / 330;
    along(to, at - Math.floor(at));
    const vein = Math.abs(Math.sin((y + drift + combed ** 1.6 * 62) * 0.13));
    if (vein < 0.2) mix(to, channels(colours[2]!), 0.8 * smoothstep(0.2, 0.08, vein));
    lighten(to, grain(x, y) * 8);
  };
};

const stone =
  (colour: string, vein: string, second: string): Paint =>
  (x, y, to) => {
    const warp = (cloud(x, y, 110) - 0.5) * 260;
    const line = (size: number, shift: number): number =>
      1 - Math.abs(Math.sin((x * 0.6 + y + warp + shift) / size));
    set(to, channels(colour), (cloud(x, y, 90) - 0.5) * 34);
    mix(to, channels(second), 0.45 * smoothstep(0.5, 0.72, cloud(x + 300, y, 160)));
    mix(to, channels(vein), 0.85 * line(76, 0) ** 26 + 0.4 * line(31, 60) ** 40);
    lighten(to, grain(x, y) * 4);
  };

const dots =
  (paper: string, ink: string): Paint =>
  (x, y, to) => {
    const [u, v] = [(x + y) * Math.SQRT1_2, (x - y) * Math.SQRT1_2];
    const pitch = 8;
    const far = Math.hypot(u / pitch - Math.round(u / pitch), v / pitch - Math.round(v / pitch));
    const size = 0.72 * withinOne(1.06 - y / 560 + (cloud(x, y, 160) - 0.5) * 0.25);
    set(to, channels(paper), grain(x, y) * 10);
    mix(to, channels(ink), 0.95 * smoothstep(0.05, -0.05, far - size));
  };

const planks: Paint = (x, y, to) => {
  const plank = Math.floor(x / 80);
  const [shift, tone] = dice(plank, 1, 5);
  const ring = cloud(x * 3.2 + shift * 900, y * 0.22 + shift * 4000, 60);
  const lines = Math.abs(((ring * 15) % 1) - 0.5) * 2;
  set(to, channels("#8a5d3c"), (tone - 0.5) * 34 + (lines - 0.5) * 26 + (tooth(x * 3, y * 0.14) - 0.5) * 40);
  mix(to, [38, 22, 14], 0.85 * smoothstep(1.6, 0.3, Math.min(x % 80, 80 - (x % 80))));
};

const night = strewn(14, 0.34, () => 0.45, 8);
const bright = strewn(52, 0.4, (chance) => 0.8 + chance, 2);

export const textures = pack("Textures", "Textures & backgrounds", [
  ["Old parchment", "vintage, map, letter", surface("texture, paper", aged("#f0dfb8", "#dcc08a", "#8a5a2c"))],
  [
    "Kraft paper",
    "brown, parcel, plain",
    surface("texture, paper", (x, y, to) => {
      set(to, channels("#c49a6c"), (cloud(x, y, 140) - 0.5) * 20 + grain(x, y) * 22);
      const fibre = tooth(x * 0.5 + y * 0.12, y * 5);
      lighten(to, fibre > 0.68 ? -18 : fibre < 0.3 ? 12 : 0);
    }),
  ],
  [
    "Crumpled paper",
    "creased, white, waste",
    surface("texture, paper", (x, y, to) => {
      const height = (aside: number, down: number): number => {
        const fold = (size: number): number => Math.abs(cloud(x + aside, y + down, size) - 0.5);
        return fold(150) * 90 + fold(66) * 34;
      };
      const here = height(0, 0);
      set(
        to,
        channels("#efe9dd"),
        Math.max(-62, Math.min(26, (here - height(1.6, 2.2)) * 26)) + grain(x, y) * 8,
      );
    }),
  ],
  [
    "Foxed page",
    "old book, spots, cream",
    surface(
      "texture, paper",
      (() => {
        const [page, spots, small] = [
          aged("#f6ecd2", "#ead7a8", "#b98a52"),
          strewn(64, 0.5, (chance) => 2 + chance * 7, 7),
          strewn(22, 0.3, (chance) => 0.5 + chance * 1.2, 4),
        ];
        const brown = channels("#a8672c");
        return (x, y, to) => {
          page(x, y, to);
          mix(to, brown, 0.3 * spots(x + (cloud(x, y, 20) - 0.5) * 14, y) + 0.35 * small(x, y));
        };
      })(),
    ),
  ],
  ["Book cloth", "linen, navy, binding", surface("texture, fabric", woven("#2f4260", 2.2, 62))],
  ["Natural linen", "canvas, beige, fabric", surface("texture, fabric", woven("#d3c3a4", 2.6, 70))],
  ["Red leather", "old book, binding, library", surface("texture, hide", hide("#7c2626"))],
  ["Green leather", "old book, binding, antique", surface("texture, hide", hide("#2f4a38"))],
  [
    "Marbled endpaper",
    "old book, red, antique",
    surface("texture, marble", marbled(["#f2e2c2", "#a83a32", "#2f4a68", "#d99a3c"], 40)),
  ],
  [
    "Peacock marble",
    "endpaper, blue, green",
    surface("texture, marble", marbled(["#e9e0c4", "#1f5a6a", "#2b2f5c", "#5fa08a"], 57)),
  ],
  [
    "White marble",
    "stone, elegant, wedding",
    surface("texture, stone", stone("#f2f0ec", "#6f7078", "#d8d6d4")),
  ],
  [
    "Black marble",
    "stone, gold veins, luxury",
    surface("texture, stone", stone("#23222a", "#d2a24c", "#3a3844")),
  ],
  [
    "Gold leaf",
    "metal, luxury, shiny",
    surface(
      "texture, foil",
      (() => {
        const shine = road(["#8a5a1e", "#b9853c", "#d2a350", "#e6c274", "#f8e6b4"]);
        return (x, y, to) => {
          // Leaves are laid side by side; each took its own light and creases.
          const [across, down] = [x + (cloud(y, 3, 40) - 0.5) * 22, y + (cloud(x, 9, 40) - 0.5) * 22];
          const [column, row] = [Math.floor(across / 134), Math.floor(down / 150)];
          const [tone, shift] = dice(column, row, 4);
          const height = (aside: number, below: number): number => {
            const crease = (size: number): number =>
              Math.abs(cloud(x + aside + shift * 700, y + below + tone * 500, size) - 0.5);
            return crease(150) * 90 + crease(60) * 26 + crease(22) * 5;
          };
          const slope = height(0, 0) - height(1.3, 1.7);
          shine(to, 0.5 + slope * 0.13 + (tone - 0.5) * 0.24 + (cloud(x, y, 190) - 0.5) * 0.5);
          const seam = Math.min(across - column * 134, down - row * 150);
          if (seam < 1.6 + tone) mix(to, channels("#fbeec4"), 0.5);
          lighten(to, grain(x, y) * 14);
        };
      })(),
    ),
  ],
  [
    "Chalkboard",
    "school, black, dusty",
    surface("texture, chalk", (x, y, to) => {
      // Long strokes of the sponge, one over the other, and the dust that they left
      const swept = (turn: number, size: number): number => {
        const [sin, cos] = [Math.sin(turn), Math.cos(turn)];
        const bend = (y - 300) ** 2 / 1400;
        return cloud(((x + bend) * cos + y * sin) * 0.16 + size, (y * cos - (x + bend) * sin) * 1.3, size);
      };
      const dust = 0.5 * swept(-0.35, 46) + 0.3 * swept(0.2, 24) + 0.2 * swept(-0.6, 11);
      set(to, channels("#27302c"), grain(x, y) * 14);
      mix(
        to,
        channels("#dfe6de"),
        0.04 + 0.17 * smoothstep(0.36, 0.74, dust) * (0.6 + 0.8 * tooth(x * 2, y * 2)),
      );
    }),
  ],
  [
    "Bare concrete",
    "wall, grey, city",
    surface("texture, stone", (x, y, to) => {
      set(
        to,
        channels("#a8a6a2"),
        (cloud(x, y, 150) - 0.5) * 56 + (cloud(x, y, 24) - 0.5) * 30 + grain(x, y) * 20,
      );
      const [near] = cells(x, y, 34, 6);
      if (near < 0.05) lighten(to, -52);
    }),
  ],
  ["Oak boards", "wood, table, rustic", surface("texture, wood", planks)],
  ["Fading dots", "halftone, comic, pop", surface("texture, print", dots("#fbe9cf", "#e2543c"))],
  [
    "Velvet curtain",
    "theatre, red, drama",
    surface("texture, fabric", (x, y, to) => {
      // Folds of uneven width that hang nearly straight; velvet shines where it turns away.
      const hang = x / 46 + 0.4 * Math.sin(x / 37) + (cloud(x * 0.5, y * 0.16, 130) - 0.5) * 0.9;
      const fold = Math.sin(hang * 2 * Math.PI) + 0.32 * Math.sin(hang * 4 * Math.PI + 0.9);
      const small = cloud(x * 2.4, y * 0.12 + 300, 60) - 0.5;
      set(to, channels("#8c1428"), fold * 20 + small * 44 + grain(x, y) * 16);
      mix(to, [22, 2, 10], 0.86 * smoothstep(0.1, -1.1, fold + small * 0.8));
      mix(to, [236, 92, 104], 0.5 * smoothstep(0.72, 1.16, fold + small * 0.9));
      mix(to, [20, 4, 10], 0.34 * withinOne(y / 700));
    }),
  ],
  [
    "Dust of stars",
    "night, galaxy, black",
    surface(
      "texture, sky",
      (() => {
        const mist = road(["#0c0d1c", "#191a3a", "#3a2c5c", "#8a5a86"]);
        return (x, y, to) => {
          const way = Math.exp(-(((x - 200 - (y - 300) * 0.55) / 120) ** 2));
          mist(to, 0.2 * cloud(x, y, 150) + way * cloud(x + 50, y, 60) * 1.05);
          mix(to, [255, 246, 226], Math.min(1, night(x, y) * (0.35 + way) + bright(x, y)));
          lighten(to, grain(x * grainOfUnit, y) * 6);
        };
      })(),
    ),
  ],
]);
