import { clamp } from "../../base/maths.ts";
import type { PixelPicture } from "../../design/records/index.ts";
import { createPatches, marks, type Patches, type Planes } from "./patches.ts";

/** What each pixel is to the filling: to be kept and copied from, to be rebuilt, or neither of both */
export const pixelKinds = { known: 0, hole: 1, closed: 2 } as const;
const { known, hole, closed } = pixelKinds;

/** The picture at one of its sizes, each half as large as the one before */
interface Level {
  readonly w: number;
  readonly h: number;
  /** Red, green, blue (0..255) and 1 for each pixel */
  readonly colours: Float32Array;
  readonly kinds: Uint8Array;
}

const mostLevels = 7;
/** A level this small on its shorter side, or with so few pixels to fill, is the last one. */
const smallestSide = 28;
const fewestPixels = 40;
/** A guessed colour says little about which patch fits. */
const guessedShare = 0.2;

/**
 * Rebuilds the hole from patches of 7 by 7 pixels that continue what is around it, from the coarsest size of the
 * picture to its own. Alpha stays as it is. False when there was nothing to copy, and colours flowed in from the edge.
 */
export function fillHole(picture: PixelPicture, kinds: Uint8Array, patches = createPatches()): boolean {
  const levels = [levelOf(picture, kinds)];
  while (levels.length < mostLevels) {
    const last = levels.at(-1)!;
    const few = levels.length > 1 && count(last.kinds, hole) < fewestPixels;
    if (few || Math.min(last.w, last.h) < smallestSide) break;
    levels.push(halved(last));
  }
  let copied = false;
  let coarser: Filled | null = null;
  for (const [place, level] of [...levels.entries()].reverse()) {
    const steps = place === 0 ? 3 : place === levels.length - 1 ? 6 : 4;
    coarser = fillLevel(level, coarser, patches, steps, place === 0);
    copied ||= coarser !== null;
  }
  const { colours } = levels[0];
  for (let i = 0; i < kinds.length; i++) {
    if (kinds[i] !== hole) continue;
    for (let at = 4 * i; at < 4 * i + 3; at++) picture.data[at] = colours[at];
  }
  return copied;
}

/** A level with the matches that were found on it */
interface Filled extends Level {
  readonly field: Int32Array;
}

function fillLevel(
  level: Level,
  coarser: Filled | null,
  patches: Patches,
  steps: number,
  finest: boolean,
): Filled | null {
  const { w, h, colours, kinds } = level;
  const centres = wholePatches(level);
  const targets = around(level);
  if (!targets.length) return null;
  if (!centres.length || !coarser) flowIn(level);
  if (!centres.length) return null;

  const planes = patches.open(w, h, centres.length, targets.length);
  planes.centres.set(centres);
  planes.targets.set(targets);
  planes.field.fill(0);
  for (let i = 0; i < kinds.length; i++) {
    planes.shares[i] = kinds[i] === known ? 1 : kinds[i] === hole ? guessedShare : 0;
    planes.marks[i] = kinds[i] === hole ? marks.hole : 0;
  }
  for (const centre of centres) planes.marks[centre] |= marks.centre;
  for (const target of targets) planes.marks[target] |= marks.target;
  if (coarser) startFrom(coarser, level, planes.field);
  planes.colours.set(colours);
  if (coarser) {
    patches.repair();
    vote(patches, planes);
  }
  for (let step = 0; step < steps; step++) {
    patches.search(finest ? 4 : 5);
    vote(patches, planes);
  }
  // Means are soft: in the end each pixel is one that the picture has.
  if (finest) patches.search(2);
  colours.set(planes.colours);
  if (finest) {
    const { field } = planes;
    for (let i = 0; i < kinds.length; i++)
      if (kinds[i] === hole)
        for (let channel = 0; channel < 3; channel++)
          colours[4 * i + channel] = planes.colours[4 * field[i] + channel];
  }
  return { ...level, field: planes.field.slice() };
}

/** Patches that fit well count most. */
function vote(patches: Patches, { distances, weights }: Planes): void {
  const means = distances.map((distance) => distance / 49);
  const spread = Math.max(8, means.toSorted()[Math.floor(0.3 * means.length)] ?? 8);
  for (const [place, mean] of means.entries()) weights[place] = Math.exp(-mean / (2 * spread));
  patches.vote();
}

function levelOf({ data, width: w, height: h }: PixelPicture, kinds: Uint8Array): Level {
  const colours = Float32Array.from(data);
  for (let at = 3; at < colours.length; at += 4) colours[at] = 1;
  return { w, h, colours, kinds };
}

/** Each pixel is the mean of the known ones among four. */
function halved({ w: wide, h: high, colours: from, kinds: before }: Level): Level {
  const w = Math.max(1, wide >> 1);
  const h = Math.max(1, high >> 1);
  const colours = new Float32Array(4 * w * h);
  const kinds = new Uint8Array(w * h);
  for (let y = 0, i = 0; y < h; y++) {
    for (let x = 0; x < w; x++, i++) {
      let [red, green, blue, some, open] = [0, 0, 0, 0, 0];
      for (let part = 0; part < 4; part++) {
        const at = Math.min(high - 1, 2 * y + (part >> 1)) * wide + Math.min(wide - 1, 2 * x + (part & 1));
        if (before[at] === hole) open++;
        if (before[at] !== known) continue;
        red += from[4 * at];
        green += from[4 * at + 1];
        blue += from[4 * at + 2];
        some++;
      }
      kinds[i] = some ? known : open ? hole : closed;
      if (some) colours.set([red / some, green / some, blue / some], 4 * i);
      colours[4 * i + 3] = 1;
    }
  }
  return { w, h, colours, kinds };
}

/** The hole begins with the coarser colours, and each pixel with the match of the one that it was part of. */
function startFrom(coarser: Filled, { w, h, colours, kinds }: Level, field: Int32Array): void {
  const { w: pw, h: ph, colours: from } = coarser;
  for (let y = 0, i = 0; y < h; y++) {
    const down = clamp((y + 0.5) / 2 - 0.5, 0, Math.max(0, ph - 1.001));
    const top = Math.floor(down);
    const bottom = Math.min(ph - 1, top + 1);
    for (let x = 0; x < w; x++, i++) {
      const match = coarser.field[Math.min(ph - 1, y >> 1) * pw + Math.min(pw - 1, x >> 1)];
      const column = clamp(2 * (match % pw) + (x & 1), 3, w - 4);
      field[i] = clamp(2 * Math.floor(match / pw) + (y & 1), 3, h - 4) * w + column;
      if (kinds[i] !== hole) continue;
      const across = clamp((x + 0.5) / 2 - 0.5, 0, Math.max(0, pw - 1.001));
      const left = Math.floor(across);
      const right = Math.min(pw - 1, left + 1);
      for (let channel = 0; channel < 3; channel++) {
        const at = (row: number, place: number) => from[4 * (row * pw + place) + channel];
        const above = at(top, left) + (at(top, right) - at(top, left)) * (across - left);
        const below = at(bottom, left) + (at(bottom, right) - at(bottom, left)) * (across - left);
        colours[4 * i + channel] = above + (below - above) * (down - top);
      }
    }
  }
}

/** Colours grow into the hole from its edge, a pixel further each time. */
function flowIn({ w, h, colours, kinds }: Level): void {
  const reached = Uint8Array.from(kinds, (kind) => (kind === known ? 1 : 0));
  let waiting = places(kinds, (kind) => kind === hole);
  while (waiting.length) {
    const now: number[] = [];
    const later: number[] = [];
    for (const place of waiting) {
      const x = place % w;
      const y = Math.floor(place / w);
      const sum = [0, 0, 0];
      let some = 0;
      for (let row = Math.max(0, y - 1); row <= Math.min(h - 1, y + 1); row++)
        for (let column = Math.max(0, x - 1); column <= Math.min(w - 1, x + 1); column++) {
          const at = row * w + column;
          if (!reached[at]) continue;
          some++;
          for (let channel = 0; channel < 3; channel++) sum[channel] += colours[4 * at + channel];
        }
      if (some)
        for (let channel = 0; channel < 3; channel++) colours[4 * place + channel] = sum[channel] / some;
      (some ? now : later).push(place);
    }
    if (!now.length) return;
    for (const place of now) reached[place] = 1;
    waiting = later;
  }
}

/** The pixels whose patch lies within the picture and is known as a whole */
function wholePatches({ w, h, kinds }: Level): number[] {
  const unknown = windows(w, h, (i) => kinds[i] !== known);
  const found: number[] = [];
  for (let y = 3; y <= h - 4; y++) for (let x = 3; x <= w - 4; x++) if (!unknown(x, y)) found.push(y * w + x);
  return found;
}

/** The pixels whose patch reaches into the hole */
function around({ w, h, kinds }: Level): number[] {
  const open = windows(w, h, (i) => kinds[i] === hole);
  const found: number[] = [];
  for (let y = 0; y < h; y++) for (let x = 0; x < w; x++) if (open(x, y)) found.push(y * w + x);
  return found;
}

/** How many pixels of the patch around a place are such ones */
function windows(w: number, h: number, counts: (place: number) => boolean) {
  const sums = new Int32Array((w + 1) * (h + 1));
  for (let y = 0; y < h; y++) {
    let line = 0;
    for (let x = 0; x < w; x++) {
      if (counts(y * w + x)) line++;
      sums[(y + 1) * (w + 1) + x + 1] = sums[y * (w + 1) + x + 1] + line;
    }
  }
  return (x: number, y: number): number => {
    const [left, right] = [Math.max(0, x - 3), Math.min(w, x + 4)];
    const [top, bottom] = [Math.max(0, y - 3) * (w + 1), Math.min(h, y + 4) * (w + 1)];
    return sums[bottom + right] - sums[bottom + left] - sums[top + right] + sums[top + left];
  };
}

function places(kinds: Uint8Array, fits: (kind: number) => boolean): number[] {
  const found: number[] = [];
  for (let i = 0; i < kinds.length; i++) if (fits(kinds[i])) found.push(i);
  return found;
}

const count = (kinds: Uint8Array, kind: number): number => places(kinds, (each) => each === kind).length;
