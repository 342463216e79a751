/*
 * Draws the particles of the classic presets straight from the scene's time, with no state carried
 * from frame to frame. Each index gets its own chances, a cycle of its own length and an age
 * within it; the preset's function turns these into place, size and opacity. Sizes follow the
 * content's size setting, while sways and margins are plain project pixels.
 */
import { type Chance, chanceOf, type ParticleScene } from "./particle-scene.ts";
import { fillDisc, fillHeart, fillSparkle } from "./particle-shapes.ts";
import { glowOf, showSoft } from "./soft-pictures.ts";

const most = 600;

interface Particle extends ParticleScene {
  readonly chance: Chance;
  /** Seconds since it came, and the part of its time that has gone */
  readonly age: number;
  /**
   * From 0 up to, but not including, 1
   */
  readonly gone: number;
  /** Project pixels that the particle's sizes count in */
  readonly u: number;
  /**
   * Widens the sideways sway; presets that don't sway ignore it.
   */
  readonly spread: number;
  readonly color: string;
}

type Draw = (particle: Particle) => void;

const { sin, cos, abs, max, PI } = Math;

/**
 * Stays within 0..1 below zero too: -0.25 gives 0.75.
 */
const part = (value: number): number => value - Math.floor(value);

/** Tumbles down: turned, and seen flat or from its edge */
const falling =
  (fill: (context: ParticleScene["context"], s: number) => void): Draw =>
  ({ context, chance, age, gone, width, height, u, spread }) => {
    const sway = sin(age * (1 + 2 * chance(5)) + 6 * chance(6)) * 40 * spread;
    // Starts 60 above the frame and ends 60 below it, so that nothing pops in or out: at 1080
    // lines from -60 to 1140.
    context.translate((1.2 * chance(4) - 0.1) * width + sway, -60 + gone * (height + 120));
    context.rotate(age * (2 + 4 * chance(8)));
    // The cosine passes through 0, the edge, to negative values, which show the mirrored side.
    context.scale(1, cos(age * (3 + 5 * chance(9))));
    fill(context, (10 + 14 * chance(7)) * u);
  };

const sparkling: Draw = ({ context, chance, gone, width, height, u }) => {
  // Shines in the first half of its cycle, brightest at a quarter, and stays dark in the second,
  // where the sine is negative.
  const light = max(0, sin(2 * PI * gone));
  const radius = (6 + 16 * chance(7)) * u * light;
  if (radius < 0.5) return;
  context.globalAlpha = light;
  context.translate(chance(4) * width, chance(5) * height);
  context.rotate(chance(8) * PI);
  fillSparkle(context, radius, 0.22 * radius);
};

const kinds: { readonly [preset: string]: Draw } = {
  confetti: falling((context, s) => context.fillRect(-s / 2, -s / 4, s, s / 2)),
  hearts: falling(fillHeart),
  sparkles: sparkling,
  stars: sparkling,

  snow({ context, chance, age, gone, width, height, u, spread }) {
    const x = chance(4) * width + sin(0.8 * age + 6 * chance(5)) * 30 * spread;
    context.globalAlpha = 0.55 + 0.45 * chance(8);
    fillDisc(context, (2 + 5 * chance(7)) * u, x, -20 + gone * (height + 40));
  },

  rain({ context, chance, gone, width, height, u, color }) {
    const x = 1.2 * chance(4) * width - 80 * gone;
    // Falls three times in a cycle: at 0.5 gone it is at part(1.5), halfway down its second fall.
    const y = -40 + part(3 * gone) * (height + 80);
    const drop = (18 + 30 * chance(7)) * u;
    context.globalAlpha = 0.35 + 0.4 * chance(8);
    context.strokeStyle = color;
    context.lineWidth = 1.2 * u;
    context.beginPath();
    context.moveTo(x, y);
    context.lineTo(x - 0.2 * drop, y + drop);
    context.stroke();
  },

  embers({ context, chance, age, gone, width, height, u, spread, color }) {
    const x = chance(4) * width + sin(1.7 * age + 6 * chance(5)) * 50 * spread;
    const radius = 1.5 + 3.5 * chance(7);
    context.globalAlpha = sin(PI * gone) * (0.6 + 0.4 * chance(8));
    // Rises from 20 below the frame to a tenth of its height plus 20 from the top.
    context.translate(x, height + 20 - 0.9 * gone * height);
    // Glows differ too little to be made for each size.
    const like = Math.ceil(radius);
    // The blur counts in sizes, so 12 / like shown at like * u is 12 * u for each ember. With
    // radii from 1.5 to 5, four pictures a colour are enough.
    const glow = glowOf(`ember ${like}`, color, 12 / like, 1, fillDisc);
    showSoft(context, glow, like * u);
    fillDisc(context, radius * u);
  },

  bokeh({ context, chance, age, gone, width, height, u, spread }) {
    const x = chance(4) * width + sin(0.3 * age) * 60 * spread;
    context.globalAlpha = sin(PI * gone) * (0.12 + 0.22 * chance(8));
    fillDisc(context, (20 + 70 * chance(7)) * u, x, chance(5) * height + cos(0.25 * age) * 40);
  },

  dust({ context, chance, age, width, height, u }) {
    // Wraps from bottom to top as it sinks, but sideways it only drifts, by at most a hundredth of
    // the width a second.
    const x = (chance(4) + 0.02 * age * (chance(5) - 0.5)) * width;
    context.globalAlpha = 0.25 + 0.5 * abs(sin(age + 6 * chance(8)));
    fillDisc(context, (0.8 + 1.8 * chance(7)) * u, x, part(chance(6) + 0.015 * age) * height);
  },
};

export function drawClassic(scene: ParticleScene): void {
  const { context, content, time, unit } = scene;
  const { preset, count, size, color, color2, seed, spread } = content;
  // Own keys only, or a preset named like something on Object.prototype would be found. An unknown
  // one draws nothing.
  const draw = Object.hasOwn(kinds, preset) ? kinds[preset] : null;
  const number = Math.min(most, Math.round(count));
  for (let index = 0; draw && index < number; index += 1) {
    const chance = chanceOf(seed, index);
    const cycle = 3 + 4 * chance(1);
    // Chance 2 spreads the particles over their cycles, so the first frame is already full. With a
    // cycle of 4 and a chance of 0.5, second 3 gives (3 + 2) % 4 = 1, a quarter gone.
    const age = (time + chance(2) * cycle) % cycle;
    const own = chance(3) < 0.5 ? color : color2;
    // The kinds move, turn and fade the context; without save and restore that would add up from
    // particle to particle.
    context.save();
    context.fillStyle = own;
    draw({ ...scene, chance, age, gone: age / cycle, u: unit * size, spread, color: own });
    context.restore();
  }
}
