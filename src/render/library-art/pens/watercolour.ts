import { type Box, type Mark, paintMark } from "./marks.ts";
import {
  bloomed,
  type Context,
  channels,
  grainOfUnit,
  pooled,
  sheet,
  strayAside,
  strayDown,
  tooth,
} from "./sheet.ts";

/** How one wet shape behaves. Lengths in units. */
export interface Wetness {
  /** Pigment that gathers at the rim */
  readonly edge?: number;
  /** How far the rim strays */
  readonly rough?: number;
  /** Water that ran back into the colour */
  readonly bloom?: number;
  readonly load?: number;
  readonly grain?: number;
  readonly seed?: number;
  /** What part of the shape's surroundings it can touch; everything when left out */
  readonly box?: Box;
  readonly soft?: number;
  /** How far it hides what lies under it: 0 glass, 1 wholly */
  readonly hides?: number;
  /** How much white paint lies under the colour, so that it shows on dark covers */
  readonly body?: number;
}

/**
 * Watercolour on transparent paper. Optical densities add up like glazes: two washes over one another are darker
 * than either, as real paint is.
 */
export class Watercolour {
  readonly width: number;
  readonly height: number;
  /** Pixels of a unit */
  readonly scale: number;
  readonly #density: Float32Array;
  readonly #body: Float32Array;

  constructor(width: number, height: number, scale: number) {
    this.width = Math.round(width);
    this.height = Math.round(height);
    this.scale = scale;
    this.#density = new Float32Array(this.width * this.height * 3);
    this.#body = new Float32Array(this.width * this.height);
  }

  /** `draw` paints the shape in greys: white carries much pigment, black only its rim. */
  wash(colour: string, draw: (context: Context) => void, wetness: Wetness = {}): void {
    const { edge = 0.55, rough = 2, bloom = 0.5, grain = 0.35, load = 1, seed = 1, soft = 0 } = wetness;
    const { hides = 0, body = 1, box } = wetness;
    const { scale } = this;
    const rim = 13 * scale;
    const left = box ? Math.max(0, Math.floor(box[0] * scale - rim)) : 0;
    const top = box ? Math.max(0, Math.floor(box[1] * scale - rim)) : 0;
    const width =
      (box ? Math.min(this.width, Math.ceil((box[0] + box[2]) * scale + rim)) : this.width) - left;
    const height =
      (box ? Math.min(this.height, Math.ceil((box[1] + box[3]) * scale + rim)) : this.height) - top;
    if (width < 1 || height < 1) return;

    const [shape, context] = sheet(width, height);
    context.translate(-left, -top);
    draw(context);
    const read = (radius: number): Uint8ClampedArray => {
      const [, copy] = sheet(width, height);
      if (radius) copy.filter = `blur(${radius}px)`;
      copy.drawImage(shape, 0, 0);
      return copy.getImageData(0, 0, width, height).data;
    };
    const [load0, near, far] = [read(soft * scale), read(1.3 * scale), read(5.6 * scale)];
    const [red, green, blue] = channels(colour).map((value) => -Math.log(Math.max(0.012, value / 255))) as [
      number,
      number,
      number,
    ];
    const densities = this.#density;
    const bodies = this.#body;
    const step = grainOfUnit / scale;
    const seedX = seed * 37.7;
    const seedY = seed * 91.3;
    const reach = rough * 2 * scale;
    for (let row = 0; row < height; row++) {
      const y = (row + top) * step;
      for (let column = 0; column < width; column++) {
        const here = (row * width + column) * 4;
        // Far from the shape nothing strays in.
        if (far[here + 3]! < 2 && load0[here + 3] === 0) continue;
        const x = (column + left) * step;
        const aside = Math.round(column + (strayAside(x + seedX * 22, y + seedY * 22) - 0.5) * reach);
        const down = Math.round(row + (strayDown(x + seedX * 22, y + seedY * 22) - 0.5) * reach);
        const from =
          (Math.min(height - 1, Math.max(0, down)) * width + Math.min(width - 1, Math.max(0, aside))) * 4;
        const cover = load0[from + 3]! / 255;
        if (cover < 0.01) continue;
        const carried = load0[from]! / 255;
        const atRim =
          Math.max(0, 1 - near[from + 3]! / 255) * 1.5 + Math.max(0, 1 - far[from + 3]! / 255) * 0.35;
        const pool = pooled(x + seedX * 90, y + seedY * 90);
        const back = bloomed(x + seedY * 50, y + seedX * 50) - 0.56;
        const ring =
          carried > 0.2 && Math.abs(back) < 0.06 ? Math.exp(-((back / 0.018) ** 2)) * bloom * 0.5 : 0;
        // Water that runs back pushes pigment to a crinkled edge and leaves the place behind it pale.
        const lifted = back > 0 ? bloom * 0.4 * Math.min(1, back * 16) * Math.exp(-back * 11) : 0;
        const density =
          cover *
          load *
          (1 + (tooth(x, y) - 0.5) * grain * 1.6) *
          (carried * (0.45 + 1.1 * pool) * (1 - lifted) +
            atRim * edge * (0.4 + 0.6 * carried) +
            ring * 0.35 * carried);
        const place = (row + top) * this.width + column + left;
        const kept = 1 - hides * cover;
        const spot = place * 3;
        densities[spot] = densities[spot]! * kept + density * red;
        densities[spot + 1] = densities[spot + 1]! * kept + density * green;
        densities[spot + 2] = densities[spot + 2]! * kept + density * blue;
        if (cover * body > bodies[place]!) bodies[place] = cover * body;
      }
    }
  }

  /** The painted sheet. Its inside is wholly opaque where white paint lies below, which keeps files small. */
  canvas(): OffscreenCanvas {
    const [canvas, context] = sheet(this.width, this.height);
    const image = context.createImageData(this.width, this.height);
    const { data } = image;
    const densities = this.#density;
    const bodies = this.#body;
    for (let place = 0; place < bodies.length; place++) {
      const spot = place * 3;
      if (bodies[place] === 0 && densities[spot] === 0 && densities[spot + 2] === 0) continue;
      const red = Math.exp(-densities[spot]!);
      const green = Math.exp(-densities[spot + 1]!);
      const blue = Math.exp(-densities[spot + 2]!);
      const least = 1 - Math.min(red, green, blue);
      const alpha = least + (1 - least) * bodies[place]!;
      if (alpha < 0.004) continue;
      data[place * 4] = (255 * (red - 1 + alpha)) / alpha;
      data[place * 4 + 1] = (255 * (green - 1 + alpha)) / alpha;
      data[place * 4 + 2] = (255 * (blue - 1 + alpha)) / alpha;
      data[place * 4 + 3] = 255 * alpha;
    }
    context.putImageData(image, 0, 0);
    return canvas;
  }
}

/** A drawing in watercolour, its light from the upper left */
export function paintInWater(marks: readonly Mark[], scale: number, size = 400, seed = 2): OffscreenCanvas {
  const paint = new Watercolour(size * scale, size * scale, scale);
  marks.forEach((mark, place) => {
    const [x, y, width, height] = mark.box;
    paint.wash(
      mark.colour,
      (context) => {
        const [left, top, far] = [x * scale, y * scale, Math.hypot(width, height) * scale * 0.62 + 1];
        const light = context.createRadialGradient(
          left + width * scale * 0.38,
          top + height * scale * 0.34,
          1,
          left + width * scale * 0.5,
          top + height * scale * 0.5,
          far,
        );
        light.addColorStop(0, "#7c7c7c");
        light.addColorStop(0.45, "#a2a2a2");
        light.addColorStop(1, "#e8e8e8");
        paintMark(context, mark, scale, light);
      },
      {
        seed: seed + place * 1.7,
        box: mark.box,
        hides: 0.95 * mark.opacity,
        load: 1.12 * mark.opacity,
        edge: mark.width ? 0.2 : 0.6,
        rough: mark.width ? 0.8 : 1.5,
        body: mark.opacity,
        bloom: 0.55,
      },
    );
  });
  return paint.canvas();
}
