/*
 * Draws an emitter's particles at one moment, each worked out from its index, the seed and the
 * time alone. A particle's age comes first and rules out those not yet born or already gone; then
 * follow opacity, place, size and turn, and last its glow with the shape on top. Emitters either
 * stream, with ages that wrap around, or fire bursts whose particles live once.
 */
import { clamp, radians } from "../../../../base/maths.ts";
import type { EmitterSettings, ParticleShape } from "../../../model/records/particles.ts";
import { unitHash } from "../unit-hash.ts";
import { chanceOf, type ParticleScene } from "./particle-scene.ts";
import { fillDisc, fillHeart, fillSparkle } from "./particle-shapes.ts";
import { glowOf, showSoft, softDisc } from "./soft-pictures.ts";

type Context = OffscreenCanvasRenderingContext2D;

const most = 1200;

/** What a shape needs to know besides its size */
interface Drawn {
  readonly color: string;
  /** Of a spark, in sizes */
  readonly tail: number;
}

/**
 * Drawn around the origin with the fill and stroke colours that drawEmitter has set. What a shape
 * changes on the context is undone by the restore there.
 */
const shapes: { readonly [shape in ParticleShape]: (context: Context, s: number, drawn: Drawn) => void } = {
  dot: (context, s) => fillDisc(context, 0.5 * s),
  soft: (context, s, { color }) => showSoft(context, softDisc(color), s),
  square: (context, s) => context.fillRect(-s / 2, -s / 2, s, s),
  heart: fillHeart,
  star: (context, s) => fillSparkle(context, 0.7 * s, 0.22 * s),
  streak: (context, s) => context.fillRect(-0.08 * s, -1.4 * s, 0.16 * s, 2.8 * s),
  ring(context, s, { color }) {
    context.strokeStyle = color;
    context.lineWidth = Math.max(1, 0.12 * s);
    context.beginPath();
    context.arc(0, 0, 0.6 * s, 0, 2 * Math.PI);
    context.stroke();
    // Halved rather than set, so that the highlight fades along with its ring.
    context.globalAlpha /= 2;
    fillDisc(context, 0.12 * s, -0.2 * s, -0.2 * s);
  },
  spark(context, s, { tail }) {
    context.lineCap = "round";
    context.lineWidth = Math.max(1.2, 0.28 * s);
    context.beginPath();
    context.moveTo(0, -tail * s);
    context.lineTo(0, 0.2 * tail * s);
    context.stroke();
  },
};

export function drawEmitter(scene: ParticleScene, emitter: EmitterSettings): void {
  const { context, content, width, height, time, lasts, unit } = scene;
  const { preset, count, size, color, color2, seed, spread } = content;
  const { shape, glow, turbulence, fadeIn, fadeOut } = emitter;
  const number = Math.min(most, Math.round(count));
  const life = Math.max(0.1, emitter.life);
  const bursts = emitter.burst ? Math.max(1, Math.round(emitter.bursts)) : 1;
  // Rounded up, so the last burst may be smaller: 100 in 3 bursts makes 34, 34 and 32.
  const inBurst = Math.ceil(number / bursts);
  // Three bursts in a clip of 6 seconds come 2 seconds apart.
  const between = bursts > 1 ? Math.max(0.3, lasts / bursts) : 0;
  // Light adds up where bright particles overlap. Set outside the loop, it outlasts each
  // particle's restore.
  if (glow > 0.5) context.globalCompositeOperation = "lighter";

  for (let index = 0; index < number; index += 1) {
    const chance = chanceOf(seed, index);
    const burst = Math.floor(index / inBurst);
    const span = emitter.burst ? life * (0.6 + 0.4 * chance(2)) : life;
    // Negative before its burst: the second of bursts 2 seconds apart has an age of -0.5 or less
    // at 1.5 seconds. In a stream the remainder brings each particle back after its life.
    const age = emitter.burst ? time - burst * between - 0.06 * chance(1) : (time + chance(2) * life) % life;
    if (age < 0 || age > span) continue;
    const gone = clamp(age / span, 0, 1);

    let opacity = 1;
    // With a fadeIn of 0.2, a particle at 0.1 has half its opacity. A fadeIn of 0 never gets to
    // the division.
    if (gone < fadeIn) opacity *= gone / fadeIn;
    if (fadeOut > 0 && gone > 1 - fadeOut) opacity *= (1 - gone) / fadeOut;
    if (preset === "fireflies")
      opacity *= 0.45 + 0.55 * Math.max(0, Math.sin(age * (2 + 3 * chance(13)) + 6.3 * chance(14)));
    if (opacity <= 0.01) continue;

    // Each of several bursts has a point of its own.
    const ofBurst = (trait: number) => unitHash(seed * 0.71 + burst * 5.3 + trait * 3.1);
    // A burst's particles share their point; otherwise each starts anywhere in the emitter's area.
    const [across, down] = bursts > 1 ? [ofBurst(1), ofBurst(2)] : [chance(3), chance(4)];
    const direction = radians(emitter.angle + (chance(5) - 0.5) * emitter.cone);
    const speed = emitter.velocity * (0.45 + 0.9 * chance(6)) * 520 * unit;
    // The emitter's place and area are parts of the frame, its speed project pixels a second.
    let x = (emitter.x + (across - 0.5) * emitter.width) * width + Math.cos(direction) * speed * age;
    let y = (emitter.y + (down - 0.5) * emitter.height) * height + Math.sin(direction) * speed * age;
    // Half of gravity times age squared, so the fall can be had for any age without stepping.
    y += 0.5 * emitter.gravity * 900 * unit * age ** 2;
    if (turbulence > 0) {
      const reach = turbulence * 60 * unit * spread;
      // 6.3 is about a full turn, so each particle starts anywhere on its wave.
      const wave = (rate: number, trait: number) => rate * age + 6.3 * chance(trait);
      x += (Math.sin(wave(1.7, 7)) + 0.5 * Math.sin(wave(3.1, 8))) * reach;
      y += (Math.cos(wave(1.3, 9)) + 0.5 * Math.cos(wave(2.7, 10))) * reach;
    }
    // A sizeVar of 0.5 gives factors from 0.5 to 1.5. Larger ones can go below zero, which the
    // least size of 0.3 catches.
    const varied = 1 + (chance(12) - 0.5) * emitter.sizeVar * 2;
    const s = Math.max(0.3, (5 + 9 * chance(11)) * unit * size * varied * (1 + emitter.grow * gone));

    const own = chance(15) < 0.5 ? color : color2;
    const flies = shape === "streak" || shape === "spark";
    context.save();
    context.globalAlpha = opacity;
    context.fillStyle = own;
    context.strokeStyle = own;
    context.translate(x, y);
    // After the move, so that it turns around its own middle. The quarter turn lays the upright
    // streaks and sparks along their launch direction.
    context.rotate(emitter.spin * age * (chance(16) - 0.5) * 6 + (flies ? direction + Math.PI / 2 : 0));
    // A speed of 500 gives 3 sizes, down to 1.5 at the end of its life.
    const tail = (1 + Math.min(3, 0.004 * speed)) * (1 - 0.5 * gone);
    if (glow > 0 && shape !== "ring" && shape !== "soft") showGlow(context, shape, s, glow, own, tail);
    shapes[shape]?.(context, s, { color: own, tail });
    context.restore();
  }
}

/** Sparks glow by their length, in steps that nobody sees. */
function showGlow(
  context: Context,
  shape: ParticleShape,
  s: number,
  glow: number,
  color: string,
  tail: number,
): void {
  // A tail of 2.3 becomes 2.5. Tails reach 4 at most, so sparks need no more than eight pictures
  // for a colour and glow; unrounded, nearly each one would need its own.
  const like = shape === "spark" ? Math.max(0.5, Math.round(tail * 2) / 2) : 1;
  const reach = shape === "spark" ? like + 0.2 : 1.4;
  const picture = glowOf(`${shape} ${like}`, color, 2.2 * glow, reach, (soft, size) =>
    shapes[shape]?.(soft, size, { color, tail: like }),
  );
  showSoft(context, picture, s);
}
