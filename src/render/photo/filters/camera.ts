import { lerp } from "../../../base/maths.ts";
import { blurPixels } from "../blur.ts";
import { cellHash } from "../colour.ts";
import { smoothStep } from "../mask-field.ts";
import { eachPixel, type FilterWork, placeOf, write } from "./filter-work.ts";

export function motionBlur(work: FilterWork): void {
  const { picture, result, angle } = work;
  const length = Math.max(1, work.size * work.scale);
  const taps = Math.min(64, Math.max(3, Math.round(length)));
  const offsets = Array.from({ length: taps }, (_, tap) => (tap / (taps - 1) - 0.5) * length);
  const across = offsets.map((offset) => Math.cos(angle) * offset);
  const down = offsets.map((offset) => Math.sin(angle) * offset);
  eachPixel(work, (x, y, at) => {
    let [r, g, b] = [0, 0, 0];
    for (let tap = 0; tap < taps; tap++) {
      const from = placeOf(work, x + across[tap]!, y + down[tap]!);
      r += picture.data[from]!;
      g += picture.data[from + 1]!;
      b += picture.data[from + 2]!;
    }
    write(result, at, r / taps, g / taps, b / taps);
  });
}

export function tiltShift(work: FilterWork): void {
  const { picture, frame, result } = work;
  const soft = blurPixels(picture, Math.max(2, 0.012 * Math.min(picture.width, frame.height)));
  const half = work.size / 200;
  eachPixel(work, (_x, y, at) => {
    const blurred = smoothStep(half, half + 0.18, Math.abs(y / frame.height - 0.5));
    for (let k = at; k < at + 3; k++) {
      const value = lerp(picture.data[k]!, soft[k]!, blurred);
      result[k] = value + (value - 128) * 0.12;
    }
  });
}

export function lightLeak(work: FilterWork): void {
  const { picture, frame, result, angle } = work;
  const { data, width } = picture;
  const [burn, glow] = [work.colours[0]!, work.colours[1]!];
  const sourceX = width / 2 + Math.cos(angle) * 0.62 * width;
  const sourceY = frame.height / 2 - Math.sin(angle) * 0.62 * frame.height;
  const reach = 0.55 * Math.hypot(width, frame.height);
  eachPixel(work, (x, y, at) => {
    const near = Math.max(0, 1 - Math.hypot(x - sourceX, y - sourceY) / reach);
    for (let k = 0 as 0 | 1 | 2; k < 3; k++) {
      const colour = lerp(burn[k], glow[k], 1 - near);
      result[at + k] = 255 - ((255 - data[at + k]!) * (255 - colour * near * near)) / 255;
    }
  });
}

interface Speck {
  readonly x: number;
  readonly y: number;
  readonly radius: number;
}

/** Light specks and hairlines. Dark specks would read as dirt on the print, so only light ones show. */
export function dustAndScratches(work: FilterWork): void {
  const { picture, result, scale } = work;
  const density = work.size / 100;
  const side = Math.max(4, 22 * scale);
  const specks = new Map<number, Speck | null>();
  const hair = Float32Array.from({ length: picture.width }, (_, x) =>
    cellHash(Math.floor(x / Math.max(1, scale)), 0, 31) > 1 - 0.03 * density ? 0.35 : 0,
  );
  eachPixel(work, (x, y, at) => {
    const [cellX, cellY] = [Math.floor(x / side), Math.floor(y / side)];
    let light = hair[x]!;
    let brightest = 0;
    for (let j = cellY - 1; j <= cellY + 1; j++)
      for (let i = cellX - 1; i <= cellX + 1; i++) {
        const speck = speckOf(i, j);
        if (!speck) continue;
        const [dx, dy] = [x - speck.x, y - speck.y];
        const square = dx * dx + dy * dy;
        if (square >= speck.radius * speck.radius) continue;
        brightest = Math.max(brightest, 1 - Math.sqrt(square) / speck.radius);
      }
    light = (light + brightest) * 120;
    if (light) for (let k = at; k < at + 3; k++) result[k] = picture.data[k]! + light;
  });

  function speckOf(i: number, j: number): Speck | null {
    const key = (j + 1) * 65536 + i + 1;
    let speck = specks.get(key);
    if (speck === undefined) {
      const shown = cellHash(i, j, 21) <= 0.5 * density && cellHash(i, j, 25) > 0.5;
      speck = shown
        ? {
            x: (i + cellHash(i, j, 22)) * side,
            y: (j + cellHash(i, j, 23)) * side,
            radius: (0.6 + 2 * cellHash(i, j, 24)) * Math.max(1.2, 1.4 * scale),
          }
        : null;
      specks.set(key, speck);
    }
    return speck;
  }
}

/** Copies all four channels, so that a cut-out is mirrored with its outline. */
export function mirror(work: FilterWork): void {
  const { picture, frame, result, mode = "left" } = work;
  const { data, width } = picture;
  eachPixel(work, (x, y, at) => {
    const fromX = mode !== "top" && x >= width / 2 ? width - 1 - x : x;
    const fromY = mode !== "left" && y >= frame.height / 2 ? frame.height - 1 - y : y;
    const from = placeOf(work, fromX, fromY);
    for (let k = 0; k < 4; k++) result[at + k] = data[from + k]!;
  });
}
