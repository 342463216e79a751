import { hexToHsl, hslToHex } from "../../base/colour.ts";
import { clamp, degrees, radians } from "../../base/maths.ts";
import { seededRandom } from "../../base/random.ts";
import type { BrushPreset, Point } from "../../design/records/index.ts";
import { contextScale } from "../canvas.ts";
import type { ImageCache } from "../image-cache.ts";
import { type BrushTipPicture, brushTipFor, tintedTip, tipForSize } from "./tips.ts";

/** Pressure 0..1; 0.5 when missing */
export interface StrokePoint extends Point {
  readonly pressure?: number | undefined;
}

type Context = CanvasRenderingContext2D | OffscreenCanvasRenderingContext2D;

/** Something larger than one canvas: gives the contexts of all pieces that lie within `reach` of a point. */
export interface DabSurface {
  /** Pixels for one unit of the stroke */
  readonly scale: number;
  contextsAt(x: number, y: number, reach: number): Iterable<Context>;
}

const middlePressure = 0.5;
const mostDabs = 20_000;
/** Pixels */
const shortestStep = 0.35;
const smallestDab = 0.3;

/**
 * Paints a stroke as a row of dabs. How far it carries over between points and in which order it draws its random
 * numbers decides the look of every stored stroke, so neither may change.
 */
export class BrushStamper {
  readonly #surface: DabSurface;
  readonly #preset: BrushPreset;
  readonly #colour: string;
  readonly #size: number;
  readonly #total: number;
  readonly #tip: BrushTipPicture;
  readonly #random: () => number;
  /** How far a dab reaches from its middle, as a part of its size: most tips lie within a circle. */
  readonly #reach: number;
  #since = 0;
  #distance = 0;
  #travelled = 0;
  #last: StrokePoint | null = null;
  /** A tip that follows the stroke waits for its direction before it touches the paper. */
  #waiting = false;

  /** `size` and `total`, the stroke's whole length when it is known, in pixels of the context */
  constructor(
    target: Context | DabSurface,
    preset: BrushPreset,
    colour: string,
    size: number,
    seed: number,
    images: ImageCache,
    total = 0,
  ) {
    this.#surface =
      "contextsAt" in target ? target : { scale: contextScale(target), contextsAt: () => [target] };
    this.#preset = preset;
    this.#colour = colour;
    this.#size = size;
    this.#total = total;
    this.#tip = brushTipFor(preset, images);
    this.#random = seededRandom(seed || 1);
    this.#reach = ["square", "bristle", "image"].includes(preset.tip.shape) ? Math.SQRT1_2 : 0.5;
  }

  add(point: StrokePoint): void {
    const last = this.#last;
    if (!last) {
      this.#last = point;
      if (this.#preset.followStroke) this.#waiting = true;
      else this.#begin(0);
      return;
    }
    const dx = point.x - last.x;
    const dy = point.y - last.y;
    const length = Math.hypot(dx, dy);
    if (length < 0.000001) return;
    const direction = Math.atan2(dy, dx);
    if (this.#waiting) this.#begin(direction);
    const from = last.pressure ?? middlePressure;
    const to = point.pressure ?? middlePressure;
    const pressureAt = (along: number) => from + ((to - from) * along) / length;
    const { pressureSize, spacing } = this.#preset;
    let along = 0;
    for (let dab = 0; dab < mostDabs; dab++) {
      const grown = this.#size * this.factor(pressureAt(along), pressureSize / 100);
      const next = along + Math.max(shortestStep, (grown * spacing) / 100) - this.#since;
      if (next > length) {
        this.#since += length - along;
        break;
      }
      along = next;
      this.#since = 0;
      this.#travelled = this.#distance + along;
      const t = along / length;
      this.stamp(last.x + dx * t, last.y + dy * t, pressureAt(along), direction);
    }
    this.#distance += length;
    this.#last = point;
  }

  /** Ends the stroke: a single touch leaves its dab, too. */
  finish(): void {
    if (this.#waiting) this.#begin(0);
  }

  #begin(direction: number): void {
    const { x, y, pressure = middlePressure } = this.#last!;
    this.#waiting = false;
    this.stamp(x, y, pressure, direction);
  }

  /** How much pressure changes a value: 1 in the middle, `amount` 0..1 */
  factor(pressure: number, amount: number): number {
    return clamp(1 - amount + (amount * pressure) / middlePressure, 0.06, 1.6);
  }

  /** The dabs of one step; the direction in radians. */
  stamp(x: number, y: number, pressure: number, direction: number): void {
    const preset = this.#preset;
    const random = this.#random;
    const taper = this.#taper();
    const count = Math.max(1, Math.round(preset.count * (1 - (preset.countJitter / 100) * random())));
    for (let dab = 0; dab < count; dab++) {
      const size =
        this.#size *
        this.factor(pressure, preset.pressureSize / 100) *
        taper *
        (1 - (preset.sizeJitter / 100) * random());
      if (size < smallestDab) continue;
      const alpha =
        (preset.flow / 100) *
        this.factor(pressure, preset.pressureOpacity / 100) *
        Math.min(1, 1.2 * taper) *
        (1 - (preset.opacityJitter / 100) * random());
      const turn = (random() - 0.5) * 2 * (preset.angleJitter / 100) * 180;
      const rotation = preset.tip.angle + (preset.followStroke ? degrees(direction) : 0) + turn;
      const flat = 1 - (preset.roundnessJitter / 100) * random();
      const roundness = Math.max(0.05, (preset.tip.roundness / 100) * flat);
      let atX = x;
      let atY = y;
      if (preset.scatter > 0) {
        const radius = (preset.scatter / 100) * this.#size;
        const angle = random() * 2 * Math.PI;
        const distance = Math.sqrt(random()) * radius;
        atX += Math.cos(angle) * distance;
        atY += Math.sin(angle) * distance;
      }
      this.#draw(atX, atY, size, alpha, rotation, roundness, this.#dabColour());
    }
  }

  /** Thin at the ends; the end of a stroke being painted is not known yet. */
  #taper(): number {
    const { taperStart, taperEnd } = this.#preset;
    const total = this.#total;
    const most = total > 0 ? 0.45 * total : Number.POSITIVE_INFINITY;
    const reach = (taper: number) => Math.max(1, Math.min(most, (this.#size * 6 * taper) / 100 + 4));
    const thickness = (share: number) => 0.08 + 0.92 * Math.min(1, share);
    let taper = 1;
    if (taperStart > 0) taper = Math.min(taper, thickness(this.#travelled / reach(taperStart)));
    if (taperEnd > 0 && total > 0) {
      taper = Math.min(taper, thickness((total - this.#travelled) / reach(taperEnd)));
    }
    return taper;
  }

  /** In steps, so that the tinted tips are few and can be kept. */
  #dabColour(): string {
    const { hueJitter, brightnessJitter } = this.#preset;
    if (hueJitter <= 0 && brightnessJitter <= 0) return this.#colour;
    const random = this.#random;
    const hue = Math.round(((random() - 0.5) * 2 * hueJitter * 1.8) / 6) * 6;
    const lightness = Math.round((random() - 0.5) * 2 * (brightnessJitter / 100) * 0.35 * 10) / 10;
    return hue || lightness ? shiftColourHsl(this.#colour, hue, lightness) : this.#colour;
  }

  /** Dabs that cover a place at the stroke's edge, where a round tip only passes */
  #overlap(size: number): number {
    const { spacing, tip, followStroke } = this.#preset;
    const step = Math.max(shortestStep, (size * spacing) / 100);
    if (tip.shape === "bristle") return 2;
    if (tip.shape === "square" && followStroke) return size / step;
    return Math.sqrt((4 * size) / this.#surface.scale) / step;
  }

  #draw(
    x: number,
    y: number,
    size: number,
    alpha: number,
    rotation: number,
    roundness: number,
    colour: string,
  ): void {
    const side = size * this.#surface.scale;
    const tip = tintedTip(tipForSize(this.#tip, side, this.#overlap(size) * alpha), colour);
    for (const context of this.#surface.contextsAt(x, y, size * this.#reach)) {
      context.save();
      context.globalAlpha = clamp(alpha, 0, 1);
      context.translate(x, y);
      context.rotate(radians(rotation));
      context.scale(1, roundness);
      context.drawImage(tip, -size / 2, -size / 2, size, size);
      context.restore();
    }
  }
}

/** Hue in degrees, lightness 0..1 */
export function shiftColourHsl(colour: string, hue: number, lightness: number): string {
  const [h, s, l] = hexToHsl(colour);
  return hslToHex((h + hue + 360) % 360, s, clamp(l + lightness, 0, 1));
}
