/*
 * Paints full-surface textures point by point. A Paint receives a position and writes a colour
 * into to, and surface turns it into a picture. Within a Paint the order matters: set lays the
 * ground colour, mix pulls it towards other colours, and lighten adds grain at the end.
 * Irregularity comes from noise read at the position, so no state passes from one point to the
 * next. The functions at the top return a Paint for given colours; single textures are written in
 * their rows, with costly parts prepared once outside the per-point function.
 */
import { smoothstep } from "../../../base/maths.ts";
import { pack } from "../pack.ts";
import { channels, grainOfUnit, strayAside, tooth } from "../pens/sheet.ts";
import { marbledPaper } from "../surfaces/marbling.ts";
import { cells, dice, strewn } from "../surfaces/papers.ts";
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
    // The second cloud is read 900 units away, so that its small blotches do not follow the large
    // ones.
    mix(to, channels(age), 0.55 * smoothstep(0.35, 0.75, cloud(x, y, 130)) + 0.2 * cloud(x + 900, y, 30));
    // Noise moves the threshold by up to 0.15 either way, which makes the browned border wander
    // instead of tracing the sheet.
    mix(
      to,
      channels(edge),
      0.75 * smoothstep(0.55, 1.02, towardsEdge(x, y) + (cloud(x, y + 500, 60) - 0.5) * 0.3),
    );
    lighten(to, grain(x, y) * 14);
  };

/** Threads that run over and under one another, each as thick and as light as it was spun; `size` in units */
const woven =
  (colour: string, size: number, strength: number): Paint =>
  (x, y, to) => {
    const [column, row] = [Math.floor(x / size), Math.floor(y / size)];
    // A chessboard of squares: on even ones the thread along x lies on top, on odd ones the thread
    // along y.
    const over = (column + row) % 2 === 0;
    const across = Math.abs(((over ? y : x) / size) % 1);
    // own numbers the thread. The 4000 keeps column 5 from getting the same throws as row 5.
    const [along, own] = over ? [x, row] : [y, column + 4000];
    // Depends on the thread alone, so its lightness holds along the whole length, also where it
    // dips under and comes up again.
    const [spun] = dice(own, 1, 4);
    // Flax is uneven: here and there a thread swells for a finger's breadth.
    const slub = smoothstep(0.6, 0.78, cloud(along * 0.5 + spun * 900, own * 37, 24));
    // Brightest along the middle of the thread and dark at its borders, which makes it look round.
    const thread = Math.sin(Math.PI * across) * (0.75 + 0.5 * tooth(along * 0.25, own * 9));
    // 0.66 is close to the mean of the sine arch, about 0.64, so the cloth as a whole stays near
    // the colour it was given.
    const light = (thread - 0.66) * strength + (spun - 0.5) * strength * 0.34 + slub * strength * 0.5;
    set(to, channels(colour), light + (cloud(x, y, 160) - 0.5) * 20);
  };

const hide =
  (colour: string): Paint =>
  (x, y, to) => {
    const [near, next] = cells(x + strayAside(x, y) * 4, y, 7, 3);
    // The two nearest cell points are equally far away on a border between cells, so a small
    // difference marks a crease. There the colour drops by about 37; on the pads between it rises
    // by about 9.
    const crease = smoothstep(0.02, 0.3, next - near);
    set(to, channels(colour), (crease - 0.8) * 46 + (cloud(x, y, 120) - 0.5) * 50 + grain(x, y) * 12);
    mix(to, [14, 8, 8], 0.5 * smoothstep(0.6, 1.05, towardsEdge(x, y)));
  };

/** Cracks that healed with another mineral: they run aslant, branch, swell and fade. */
const stone =
  (colour: string, vein: string, second: string, shift = 0): Paint =>
  (atX, y, to) => {
    // Reads another stretch of the same pattern, so that two stones do not share their veins.
    const x = atX + shift;
    // Bends the position by up to 48 units before the cells are looked up; without it the veins
    // would be straight cell borders.
    const [aside, down] = [x + (cloud(x, y, 70) - 0.5) * 96, y + (cloud(y + 700, x, 70) - 0.5) * 96];
    // Turns the axes by about 34 degrees and shrinks one of them, which stretches the cells along
    // the slant to roughly 2.4 times their length.
    const [along, across] = [(aside * 0.83 - down * 0.56) * 0.42, aside * 0.56 + down * 0.83];
    const crack = (size: number, seed: number, wide: number): number => {
      const [near, next] = cells(along + seed * 90, across, size, seed);
      const strength = smoothstep(0.42, 0.64, cloud(x + seed * 260, y, 110));
      // The limits run backwards, giving 1 on the crack and 0 beyond its width. Strength both
      // widens and darkens the vein; the added 0.25 keeps the width above zero where strength is
      // 0.
      return smoothstep(wide * (0.25 + strength), 0, (next - near) * size) * strength;
    };
    const mist = cloud(along * 2 + 300, across * 0.8, 90);
    set(to, channels(colour), (cloud(x, y, 90) - 0.5) * 22);
    mix(to, channels(second), 0.75 * smoothstep(0.42, 0.72, mist));
    const [wide, fine] = [crack(84, 3, 5.5), crack(38, 5, 2.6)];
    // The faint third crack has the size and seed of the wide one, so it forms a halo around the
    // same vein. The weights add up to 1.65, hence the cap.
    mix(to, channels(vein), Math.min(1, 0.2 * crack(84, 3, 24) + 0.9 * wide + 0.55 * fine));
    lighten(to, grain(x, y) * 4);
  };

const dots =
  (paper: string, ink: string): Paint =>
  (x, y, to) => {
    // Turns the grid by 45 degrees, as in a printed screen.
    const [u, v] = [(x + y) * Math.SQRT1_2, (x - y) * Math.SQRT1_2];
    const pitch = 8;
    // Distance to the nearest dot centre, in pitches; it is at most 0.707, at the corner between
    // four dots.
    const far = Math.hypot(u / pitch - Math.round(u / pitch), v / pitch - Math.round(v / pitch));
    // Dots shrink downwards. With even noise the radius is 0.72 at the top, where neighbours run
    // together, and about 0.4 at y 280, or 3.2 units.
    const size = 0.72 * withinOne(1.06 - y / 560 + (cloud(x, y, 160) - 0.5) * 0.25);
    set(to, channels(paper), grain(x, y) * 10);
    mix(to, channels(ink), 0.95 * smoothstep(0.05, -0.05, far - size));
  };

/** Sawn boards: year rings that close to arches where the saw came near the heart, and flow around knots */
const planks: Paint = (atX, atY, to) => {
  const board = Math.floor(atX / 80);
  // Thrown once per board number, so these values are the same across a whole board.
  const [shift, tone, heart, knotAt] = dice(board, 1, 5);
  // x is measured from the heart of the tree, up to 23 units off the board's middle. The shift
  // along y keeps neighbouring boards from showing the same arches.
  const [x, y] = [atX - board * 80 - 40 - (heart - 0.5) * 46, atY + shift * 900];
  // Uses the same offsets as x and y above; they cancel out, and the knot stays between y 60 and
  // 540 of the surface.
  const [knotX, knotY] = [(knotAt - 0.5) * 44 - (heart - 0.5) * 46, 60 + knotAt * 480 + shift * 900];
  const knot = Math.hypot((x - knotX) * 1.5, (y - knotY) * 0.62);
  // Boards with a throw of 0.45 or less have no knot. Otherwise the value is 1 at its centre and
  // falls off smoothly.
  const near = knotAt > 0.45 ? Math.exp(-((knot / 11) ** 2)) : 0;
  const wave = (cloud(x * 0.9 + board * 300, y * 0.14, 50) - 0.5) * 26;
  // How far the cut lies from the heart, between 4 and 38. As it changes along the board, the
  // rings below close to arches.
  const deep = 4 + 34 * Math.abs(Math.sin(y / 172 + shift * 6)) ** 1.4;
  // Rings are 4.3 units apart. The knot adds about 6 rings at its centre, which makes the lines
  // flow around it.
  const ring = (Math.hypot(x + wave, deep) + near * 26) / 4.3;
  // Wood of the summer ends in a dark line, then spring begins anew.
  const year = ring - Math.floor(ring);
  // Noise squeezed across the board and drawn out along it gives fine lengthwise streaks.
  const pores = tooth(x * 3.4 + board * 60, y * 0.12) - 0.5;
  set(
    to,
    channels("#a5744a"),
    (tone - 0.5) * 40 - year ** 3 * 42 + pores * 46 + (cloud(x, y, 120) - 0.5) * 24,
  );
  mix(to, [58, 32, 18], 0.8 * near ** 2 + 0.25 * near);
  // Distance to the nearer board edge: the gap is darkest within 0.3 units and gone at 1.5.
  mix(to, [34, 20, 12], 0.9 * smoothstep(1.5, 0.3, Math.min(atX % 80, 80 - (atX % 80))));
};

/**
 * Both star layers are prepared here once, since they are read for every point of the sky.
 */
const night = strewn(14, 0.34, () => 0.45, 8);
const bright = strewn(52, 0.4, (chance) => 0.8 + chance, 2);

export const textures = pack("Textures", "Textures & backgrounds", [
  ["Old parchment", "vintage, map, letter", surface("texture, paper", aged("#f0dfb8", "#dcc08a", "#8a5a2c"))],
  [
    "Kraft paper",
    "brown, parcel, plain",
    surface("texture, paper", (x, y, to) => {
      set(to, channels("#c49a6c"), (cloud(x, y, 140) - 0.5) * 20 + grain(x, y) * 22);
      // Read ten times as densely down as across, so the flecks become long, nearly level fibres.
      const fibre = tooth(x * 0.5 + y * 0.12, y * 5);
      lighten(to, fibre > 0.68 ? -18 : fibre < 0.3 ? 12 : 0);
    }),
  ],
  [
    "Crumpled paper",
    "creased, white, waste",
    surface("texture, paper", (x, y, to) => {
      const height = (aside: number, down: number): number => {
        // The bend where the noise crosses 0.5 makes a sharp fold; plain noise would give soft
        // hills.
        const fold = (size: number): number => Math.abs(cloud(x + aside, y + down, size) - 0.5);
        return fold(150) * 90 + fold(66) * 34;
      };
      const here = height(0, 0);
      // Compares the height with a point slightly down and to the right, as if lit from one side.
      // Shadows may go to -62 but lights only to 26.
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
          // The page has to come first, because it sets the colour that the spots are mixed into.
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
    surface(
      "texture, marble",
      marbledPaper(
        ["#a5332f", "#f0dfbd", "#22385a", "#f0dfbd", "#d1912f", "#7c2230"],
        [
          { gap: 11, pull: 34, wide: 2.4 },
          { gap: 44, pull: 90, wide: 9, across: true, forthAndBack: true },
        ],
      ),
    ),
  ],
  [
    "Peacock marble",
    "endpaper, blue, green",
    surface(
      "texture, marble",
      marbledPaper(
        ["#1c4f63", "#e8dfc2", "#262b57", "#5fa08a", "#1c4f63", "#c99a45"],
        [
          { gap: 58, pull: 46, wide: 9, swing: [29, 116] },
          { gap: 10, pull: 30, wide: 2.2 },
          { gap: 44, pull: 90, wide: 9, across: true, forthAndBack: true },
        ],
        { seed: 8 },
      ),
    ),
  ],
  [
    "White marble",
    "stone, elegant, wedding",
    surface("texture, stone", stone("#f4f2ee", "#85848c", "#dddbd9")),
  ],
  [
    "Black marble",
    "stone, gold veins, luxury",
    surface("texture, stone", stone("#212028", "#d8a650", "#36343f", 940)),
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
          // One throw per leaf. It also moves the crease pattern, so creases break off at the
          // seams.
          const [tone, shift] = dice(column, row, 4);
          const height = (aside: number, below: number): number => {
            const crease = (size: number): number =>
              Math.abs(cloud(x + aside + shift * 700, y + below + tone * 500, size) - 0.5);
            return crease(150) * 90 + crease(60) * 26 + crease(22) * 5;
          };
          const slope = height(0, 0) - height(1.3, 1.7);
          shine(to, 0.5 + slope * 0.13 + (tone - 0.5) * 0.24 + (cloud(x, y, 190) - 0.5) * 0.5);
          // Measures from the left and upper edge only, so that a seam is drawn once, by the leaf
          // that begins there.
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
      // The sponge swung around the shoulder of whoever wiped, twice, and left its streaks of dust.
      const wiped = (shoulderX: number, shoulderY: number, broad: number): number => {
        // Distance and angle from the shoulder replace x and y, which draws the streaks out along
        // arcs.
        const far = Math.hypot(x - shoulderX, y - shoulderY);
        const angle = Math.atan2(y - shoulderY, x - shoulderX);
        const pass = smoothstep(0.36, 0.66, cloud(far * 0.9 + broad, angle * 150, broad));
        return pass * (0.55 + 0.45 * tooth(far * 2.4, angle * 40));
      };
      const dust = 0.55 * wiped(-120, 760, 70) + 0.45 * wiped(560, 820, 44) + 0.3 * cloud(x, y, 150);
      set(to, channels("#262e2b"), grain(x, y) * 16);
      // Squaring holds thin dust back: 0.5 adds 0.05, while 1 adds 0.2.
      mix(to, channels("#dfe6de"), 0.02 + 0.2 * dust * dust + 0.03 * tooth(x * 3, y * 3));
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
      // near counts in cell sizes: 0.05 of 34 makes a pore of about 1.7 units in radius.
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
      // The second wave, twice as fast and out of step, makes the folds lopsided.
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
          // A slanted band through 200 300 that fades to about a third at 120 units to the side;
          // it lifts both the mist and the small stars.
          const way = Math.exp(-(((x - 200 - (y - 300) * 0.55) / 120) ** 2));
          mist(to, 0.2 * cloud(x, y, 150) + way * cloud(x + 50, y, 60) * 1.05);
          mix(to, [255, 246, 226], Math.min(1, night(x, y) * (0.35 + way) + bright(x, y)));
          lighten(to, grain(x * grainOfUnit, y) * 6);
        };
      })(),
    ),
  ],
]);
