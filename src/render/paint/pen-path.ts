import { clamp, lerp } from "../../base/maths.ts";
import { pointDistance } from "../../design/points.ts";
import type { StrokePoint } from "../brush/stamper.ts";

/** A larger turn from one sample to the next is a corner and stays one. */
const corner = Math.PI / 3;
/** Turn between two points of a bend, and its shortest chord */
const fineness = Math.PI / 60;
const shortest = 2;

/**
 * The way of a pen through its samples. Between them it bends as the hand did: a fast pen sends few, and straight
 * lines would make a circle a polygon.
 */
export class PenPath {
  readonly #start: number;
  #last: StrokePoint | null = null;
  #held: StrokePoint | null = null;
  #heading: number | null = null;

  /** How far the pen must have come before its direction is known, for tips that follow it; else 0 */
  constructor(start: number) {
    this.#start = start;
  }

  /** The points that come with this sample, which is the last of them once the pen has begun to move. */
  add(sample: StrokePoint): readonly StrokePoint[] {
    const from = this.#last;
    if (from && this.#heading === null && pointDistance(from, sample) < this.#start) {
      this.#held = sample;
      return [];
    }
    this.#held = null;
    this.#last = sample;
    if (!from) return [sample];
    return this.#bend(from, sample);
  }

  /** What is left when the pen is lifted. */
  finish(): readonly StrokePoint[] {
    return this.#held ? [this.#held] : [];
  }

  #bend(from: StrokePoint, to: StrokePoint): StrokePoint[] {
    const length = pointDistance(from, to);
    if (!length) return [];
    const chord = Math.atan2(to.y - from.y, to.x - from.x);
    const turn =
      this.#heading === null
        ? 0
        : Math.atan2(Math.sin(chord - this.#heading), Math.cos(chord - this.#heading));
    if (length < shortest || Math.abs(turn) > corner) {
      this.#heading = chord;
      return [to];
    }
    // An arc would turn on by as much as it has turned so far; half of that keeps a trembling hand calm.
    const end = chord + turn / 2;
    const steps = clamp(Math.ceil((1.5 * Math.abs(turn)) / fineness), 1, Math.ceil(length / shortest));
    const points = Array.from({ length: steps }, (_, step) =>
      step === steps - 1 ? to : between(from, to, length, chord - turn, end, (step + 1) / steps),
    );
    this.#heading = end;
    return points;
  }
}

/** On the curve that leaves and arrives in these directions. */
function between(
  from: StrokePoint,
  to: StrokePoint,
  length: number,
  leaving: number,
  arriving: number,
  t: number,
): StrokePoint {
  const rest = 1 - t;
  const [a, b] = [t * t * (3 - 2 * t), t * rest * length];
  const away = b * rest;
  const towards = b * t;
  return {
    x: lerp(from.x, to.x, a) + away * Math.cos(leaving) - towards * Math.cos(arriving),
    y: lerp(from.y, to.y, a) + away * Math.sin(leaving) - towards * Math.sin(arriving),
    pressure: lerp(from.pressure ?? 0.5, to.pressure ?? 0.5, t),
  };
}
