// The photo engine's inner loops, four pixels at a time. AssemblyScript: compiled to WebAssembly, not to
// JavaScript. `plain-grade.ts` and `plain-blur.ts` say in plain words what must come out.

import { add, all, least, most, mul, pick, sub } from "../../base/lanes.wasm";

/** Adding this leaves a number, rounded with ties to even, in the low bits of the float. */
const ROUND: f32 = 8388608;
/** Steps of the table of tones */
const TONES: f32 = 512;

/** Memory from here on belongs to the caller. */
export const heapBase: usize = __heap_base;

@inline function within(value: v128, high: f32): v128 { return least(most(value, all(0)), all(high)); }
/** a + (b - a) * t */
@inline function mix(a: v128, b: v128, t: v128): v128 { return add(a, mul(sub(b, a), t)); }

@inline function luminance(r: v128, g: v128, b: v128): v128 {
  return add(add(mul(r, all(0.2126)), mul(g, all(0.7152))), mul(b, all(0.0722)));
}

@inline function red(pixels: v128): v128 {
  return f32x4.convert_i32x4_s(v128.and(pixels, i32x4.splat(255)));
}
@inline function green(pixels: v128): v128 {
  return f32x4.convert_i32x4_s(v128.and(i32x4.shr_u(pixels, 8), i32x4.splat(255)));
}
@inline function blue(pixels: v128): v128 {
  return f32x4.convert_i32x4_s(v128.and(i32x4.shr_u(pixels, 16), i32x4.splat(255)));
}
@inline function byte(value: v128): v128 {
  return v128.and(add(within(value, 255), all(ROUND)), i32x4.splat(255));
}
/** Clamped and rounded, with the alpha of the old pixels; wholly transparent ones stay. */
@inline function pack(r: v128, g: v128, b: v128, old: v128): v128 {
  const alpha = v128.and(old, i32x4.splat(0xff000000));
  const colour = v128.or(byte(r), v128.or(i32x4.shl(byte(g), 8), i32x4.shl(byte(b), 16)));
  return pick(old, v128.or(colour, alpha), i32x4.eq(alpha, i32x4.splat(0)));
}

// A row is opened into three planes of floats (red, green and blue, `size` bytes each), goes through the steps
// that a grade asks for, each a loop of its own that keeps its numbers in registers, and is closed to bytes again.

export function openRow(source: usize, planes: usize, size: usize): void {
  for (let at: usize = 0; at < size; at += 16) {
    const pixels = v128.load(source + at);
    const to = planes + at;
    v128.store(to, red(pixels));
    v128.store(to + size, green(pixels));
    v128.store(to + 2 * size, blue(pixels));
  }
}

/** Adds noise, a float a pixel, where there is some. */
export function closeRow(planes: usize, size: usize, noise: usize, source: usize, target: usize): void {
  for (let at: usize = 0; at < size; at += 16) {
    const from = planes + at;
    let r = v128.load(from);
    let g = v128.load(from + size);
    let b = v128.load(from + 2 * size);
    if (noise) {
      const grain = v128.load(noise + at);
      r = add(r, grain);
      g = add(g, grain);
      b = add(b, grain);
    }
    v128.store(target + at, pack(r, g, b, v128.load(source + at)));
  }
}

/** Towards the blurred copy, the less the more they differ */
export function denoiseRow(planes: usize, size: usize, copy: usize, amount: f32): void {
  const strength = all(amount);
  for (let at: usize = 0; at < size; at += 16) {
    const to = planes + at;
    const r = v128.load(to);
    const g = v128.load(to + size);
    const b = v128.load(to + 2 * size);
    const near = v128.load(copy + at);
    const dr = sub(red(near), r);
    const dg = sub(green(near), g);
    const db = sub(blue(near), b);
    const apart = add(add(f32x4.abs(dr), f32x4.abs(dg)), f32x4.abs(db));
    const weight = mul(strength, most(sub(all(1), mul(apart, all(1.0 / 70.0))), all(0)));
    v128.store(to, add(r, mul(dr, weight)));
    v128.store(to + size, add(g, mul(dg, weight)));
    v128.store(to + 2 * size, add(b, mul(db, weight)));
  }
}

/** Away from the blurred copy */
export function detailRow(planes: usize, size: usize, copy: usize, amount: f32): void {
  const strength = all(amount);
  for (let at: usize = 0; at < size; at += 16) {
    const to = planes + at;
    const near = v128.load(copy + at);
    const r = v128.load(to);
    const g = v128.load(to + size);
    const b = v128.load(to + 2 * size);
    v128.store(to, add(r, mul(sub(r, red(near)), strength)));
    v128.store(to + size, add(g, mul(sub(g, green(near)), strength)));
    v128.store(to + 2 * size, add(b, mul(sub(b, blue(near)), strength)));
  }
}

/** Three rows of four: what each new channel takes of red, green, blue and 1. */
export function matrixRow(planes: usize, size: usize, matrix: usize): void {
  const rr = v128.load32_splat(matrix);
  const rg = v128.load32_splat(matrix, 4);
  const rb = v128.load32_splat(matrix, 8);
  const r1 = v128.load32_splat(matrix, 12);
  const gr = v128.load32_splat(matrix, 16);
  const gg = v128.load32_splat(matrix, 20);
  const gb = v128.load32_splat(matrix, 24);
  const g1 = v128.load32_splat(matrix, 28);
  const br = v128.load32_splat(matrix, 32);
  const bg = v128.load32_splat(matrix, 36);
  const bb = v128.load32_splat(matrix, 40);
  const b1 = v128.load32_splat(matrix, 44);
  for (let at: usize = 0; at < size; at += 16) {
    const to = planes + at;
    const r = v128.load(to);
    const g = v128.load(to + size);
    const b = v128.load(to + 2 * size);
    v128.store(to, add(add(mul(r, rr), mul(g, rg)), add(mul(b, rb), r1)));
    v128.store(to + size, add(add(mul(r, gr), mul(g, gg)), add(mul(b, gb), g1)));
    v128.store(to + 2 * size, add(add(mul(r, br), mul(g, bg)), add(mul(b, bb), b1)));
  }
}

/** Lifts or lowers dark and bright tones; both strengths are in steps of 255. */
export function liftRow(planes: usize, size: usize, shadows: f32, highlights: f32): void {
  const darks = all(shadows);
  const lights = all(highlights);
  for (let at: usize = 0; at < size; at += 16) {
    const to = planes + at;
    const r = v128.load(to);
    const g = v128.load(to + size);
    const b = v128.load(to + 2 * size);
    const light = mul(luminance(r, g, b), all(1.0 / 255.0));
    const dark = sub(all(1), light);
    const lift = add(mul(darks, mul(dark, dark)), mul(lights, mul(light, light)));
    v128.store(to, add(r, lift));
    v128.store(to + size, add(g, lift));
    v128.store(to + 2 * size, add(b, lift));
  }
}

/** Adds what a table of `TONES` steps, four floats each, holds for the pixel's light. */
export function toneRow(planes: usize, size: usize, table: usize, balance: f32): void {
  const shift = all(balance);
  for (let at: usize = 0; at < size; at += 16) {
    const to = planes + at;
    const r = v128.load(to);
    const g = v128.load(to + size);
    const b = v128.load(to + 2 * size);
    const place = mul(within(add(mul(luminance(r, g, b), all(1.0 / 255.0)), shift), 1), all(TONES));
    const step = add(most(sub(place, all(0.5)), all(0)), all(ROUND));
    const share = sub(place, sub(step, all(ROUND)));
    const t0 = tone(table, i32x4.extract_lane(step, 0), f32x4.extract_lane(share, 0));
    const t1 = tone(table, i32x4.extract_lane(step, 1), f32x4.extract_lane(share, 1));
    const t2 = tone(table, i32x4.extract_lane(step, 2), f32x4.extract_lane(share, 2));
    const t3 = tone(table, i32x4.extract_lane(step, 3), f32x4.extract_lane(share, 3));
    const low01 = v128.shuffle<f32>(t0, t1, 0, 4, 1, 5);
    const low23 = v128.shuffle<f32>(t2, t3, 0, 4, 1, 5);
    const high01 = v128.shuffle<f32>(t0, t1, 2, 6, 3, 7);
    const high23 = v128.shuffle<f32>(t2, t3, 2, 6, 3, 7);
    v128.store(to, add(r, v128.shuffle<f32>(low01, low23, 0, 1, 4, 5)));
    v128.store(to + size, add(g, v128.shuffle<f32>(low01, low23, 2, 3, 6, 7)));
    v128.store(to + 2 * size, add(b, v128.shuffle<f32>(high01, high23, 0, 1, 4, 5)));
  }
}

@inline function tone(table: usize, step: i32, share: f32): v128 {
  const entry = table + (<usize>(step & 1023) << 4);
  return mix(v128.load(entry), v128.load(entry, 16), all(share));
}

/** Saturation that favours dull colours */
export function vibranceRow(planes: usize, size: usize, saturation: f32, vibrance: f32): void {
  const even = all(saturation);
  const dull = all(saturation * vibrance * 1.2);
  for (let at: usize = 0; at < size; at += 16) {
    const to = planes + at;
    const r = v128.load(to);
    const g = v128.load(to + size);
    const b = v128.load(to + 2 * size);
    const light = luminance(r, g, b);
    const high = most(most(r, g), b);
    const low = least(least(r, g), b);
    const dullness = v128.and(most(f32x4.div(low, high), all(0)), f32x4.gt(high, all(0)));
    const factor = add(even, mul(dull, dullness));
    v128.store(to, add(light, mul(sub(r, light), factor)));
    v128.store(to + size, add(light, mul(sub(g, light), factor)));
    v128.store(to + 2 * size, add(light, mul(sub(b, light), factor)));
  }
}

/** Turns the hue, then lets each band (centre, hue, saturation, lightness) act on the hues around its centre. */
export function hueRow(planes: usize, size: usize, degrees: f32, bands: usize, count: i32): void {
  const end = bands + (<usize>count << 4);
  for (let at: usize = 0; at < size; at += 16) {
    const to = planes + at;
    const r = mul(within(v128.load(to), 255), all(1.0 / 255.0));
    const g = mul(within(v128.load(to + size), 255), all(1.0 / 255.0));
    const b = mul(within(v128.load(to + 2 * size), 255), all(1.0 / 255.0));
    const high = most(most(r, g), b);
    const low = least(least(r, g), b);
    const spread = sub(high, low);
    const sum = add(high, low);
    const coloured = f32x4.gt(spread, all(0));
    let lightness = mul(sum, all(0.5));
    let strength = v128.and(f32x4.div(spread, least(sum, sub(all(2), sum))), coloured);
    const sector = f32x4.div(all(60), spread);
    const fromRed = add(mul(sub(g, b), sector), v128.and(f32x4.lt(g, b), all(360)));
    const fromGreen = add(mul(sub(b, r), sector), all(120));
    const fromBlue = add(mul(sub(r, g), sector), all(240));
    let turn = pick(fromRed, pick(fromGreen, fromBlue, f32x4.eq(high, g)), f32x4.eq(high, r));
    turn = wrapped(add(v128.and(turn, coloured), all(degrees)));
    let changed = degrees != 0;
    for (let band = bands; band < end; band += 16) {
      const away = f32x4.abs(sub(turn, v128.load32_splat(band)));
      const apart = least(away, f32x4.abs(sub(all(360), away)));
      const near = most(sub(all(1), mul(apart, all(1.0 / 45.0))), all(0));
      const weight = mul(near, least(mul(strength, all(3)), all(1)));
      if (!v128.any_true(weight)) continue;
      changed = true;
      turn = add(turn, mul(v128.load32_splat(band, 4), weight));
      strength = within(mul(strength, add(all(1), mul(v128.load32_splat(band, 8), weight))), 1);
      lightness = within(add(lightness, mul(v128.load32_splat(band, 12), weight)), 1);
    }
    if (!changed) {
      v128.store(to, mul(r, all(255)));
      v128.store(to + size, mul(g, all(255)));
      v128.store(to + 2 * size, mul(b, all(255)));
      continue;
    }
    const place = mul(wrapped(turn), all(1.0 / 60.0));
    const reach = mul(mul(strength, least(lightness, sub(all(1), lightness))), all(255));
    const floor = sub(mul(lightness, all(255)), reach);
    const chroma = add(reach, reach);
    v128.store(to, add(floor, mul(chroma, within(sub(f32x4.abs(sub(place, all(3))), all(1)), 1))));
    v128.store(to + size, add(floor, mul(chroma, within(sub(all(2), f32x4.abs(sub(place, all(2)))), 1))));
    v128.store(to + 2 * size, add(floor, mul(chroma, within(sub(all(2), f32x4.abs(sub(place, all(4)))), 1))));
  }
}

/** Degrees brought into 0..360 */
@inline function wrapped(turn: v128): v128 {
  return sub(turn, mul(f32x4.floor(mul(turn, all(1.0 / 360.0))), all(360)));
}

/** 256 floats for each plane; values that are whole but for rounding look up their own entry. */
export function curveRow(planes: usize, size: usize, tables: usize): void {
  for (let plane = 0; plane < 3; plane++) {
    const table = tables + (<usize>plane << 10);
    const end = planes + size * <usize>(plane + 1);
    for (let at = end - size; at < end; at += 16) {
      const place = i32x4.trunc_sat_f32x4_s(within(add(v128.load(at), all(1.0 / 1024.0)), 255));
      store<f32>(at, load<f32>(table + (<usize>i32x4.extract_lane(place, 0) << 2)));
      store<f32>(at, load<f32>(table + (<usize>i32x4.extract_lane(place, 1) << 2)), 4);
      store<f32>(at, load<f32>(table + (<usize>i32x4.extract_lane(place, 2) << 2)), 8);
      store<f32>(at, load<f32>(table + (<usize>i32x4.extract_lane(place, 3) << 2)), 12);
    }
  }
}

/** Darkens by the distance from the centre; `down` is the row's own and `corner` that of a corner. */
export function vignetteRow(planes: usize, size: usize, amount: f32, centre: f32, down: f32, corner: f32): void {
  const strength = all(amount / 0.65);
  const square = all(down * down);
  const share = all(1.0 / corner);
  let across = sub(f32x4(0, 1, 2, 3), all(centre));
  for (let at: usize = 0; at < size; at += 16) {
    const to = planes + at;
    const distance = mul(f32x4.sqrt(add(mul(across, across), square)), share);
    const shade = sub(all(1), mul(most(sub(distance, all(0.35)), all(0)), strength));
    v128.store(to, mul(v128.load(to), shade));
    v128.store(to + size, mul(v128.load(to + size), shade));
    v128.store(to + 2 * size, mul(v128.load(to + 2 * size), shade));
    across = add(across, all(4));
  }
}

/** Noise of one row of cells; `columns` holds the cell of every pixel. */
export function fillGrain(target: usize, columns: usize, width: i32, row: i32, amount: f32): void {
  const start = i32x4.splat(row * 668265263);
  const strength = all(amount / 4294967295.0);
  const middle = all(amount * 0.5);
  for (let x = 0; x < width; x += 4) {
    const at = <usize>x << 2;
    let hash = i32x4.add(i32x4.mul(v128.load(columns + at), i32x4.splat(374761393)), start);
    hash = v128.xor(hash, i32x4.shr_u(hash, 13));
    const low = wrappedProduct(hash);
    const high = wrappedProduct(i8x16.shuffle(hash, hash, 8, 9, 10, 11, 12, 13, 14, 15, 0, 1, 2, 3, 4, 5, 6, 7));
    hash = v128.shuffle<i32>(low, high, 0, 2, 4, 6);
    hash = v128.xor(hash, i32x4.shr_u(hash, 16));
    v128.store(target + at, sub(mul(f32x4.convert_i32x4_u(hash), strength), middle));
  }
}

/**
 * Two products as doubles, as `cellHash` rounds them, modulo 2^32 in the low half of each lane. Adding 1.5 * 2^52
 * rounds to whole numbers and leaves them in the low bits.
 */
@inline function wrappedProduct(hash: v128): v128 {
  const whole = f64x2.splat(6755399441055744);
  const product = f64x2.mul(f64x2.convert_low_i32x4_s(hash), f64x2.splat(1274126177));
  const wraps = f64x2.sub(f64x2.add(f64x2.mul(product, f64x2.splat(1.0 / 4294967296.0)), whole), whole);
  return f64x2.add(f64x2.sub(product, f64x2.mul(wraps, f64x2.splat(4294967296.0))), whole);
}

/** Moves the row's pixels towards the target's by a weight of one float a pixel; the target takes the result. */
export function mixRow(source: usize, target: usize, weights: usize, width: i32): void {
  for (let x = 0; x < width; x += 4) {
    const at = <usize>x << 2;
    const from = v128.load(source + at);
    const to = v128.load(target + at);
    const weight = v128.load(weights + at);
    const r = mix(red(from), red(to), weight);
    const g = mix(green(from), green(to), weight);
    const b = mix(blue(from), blue(to), weight);
    v128.store(target + at, pack(r, g, b, from));
  }
}

/** A colour table of `size` points a side and four floats a point, red fastest, mixed in by `strength`. */
export function lutRow(source: usize, target: usize, width: i32, table: usize, size: i32, strength: f32): void {
  const last = <f32>(size - 1);
  const scale = last / 255;
  const top = size - 2;
  const green = <usize>size << 4;
  const blue = <usize>(size * size) << 4;
  for (let x = 0; x < width; x++) {
    const at = <usize>x << 2;
    const pixel = load<u32>(source + at);
    if (pixel >>> 24 == 0) {
      store<u32>(target + at, pixel);
      continue;
    }
    const r = <f32>(pixel & 255) * scale;
    const g = <f32>((pixel >>> 8) & 255) * scale;
    const b = <f32>((pixel >>> 16) & 255) * scale;
    const r0 = min(<i32>r, top);
    const g0 = min(<i32>g, top);
    const b0 = min(<i32>b, top);
    const fr = all(r - <f32>r0);
    const fg = all(g - <f32>g0);
    const fb = all(b - <f32>b0);
    const corner = table + (<usize>((b0 * size + g0) * size + r0) << 4);
    const c00 = mix(v128.load(corner), v128.load(corner, 16), fr);
    const c10 = mix(v128.load(corner + green), v128.load(corner + green, 16), fr);
    const c01 = mix(v128.load(corner + blue), v128.load(corner + blue, 16), fr);
    const c11 = mix(v128.load(corner + blue + green), v128.load(corner + blue + green, 16), fr);
    const colour = mix(mix(c00, c10, fg), mix(c01, c11, fg), fb);
    const old = f32x4.convert_i32x4_s(i32x4.extend_low_i16x8_u(i16x8.extend_low_i8x16_u(i32x4.splat(pixel))));
    const bytes = byte(mix(old, mul(colour, all(255)), all(strength)));
    const narrow = i16x8.narrow_i32x4_s(bytes, bytes);
    const packed = i32x4.extract_lane(i8x16.narrow_i16x8_u(narrow, narrow), 0);
    store<u32>(target + at, (packed & 0xffffff) | (pixel & 0xff000000));
  }
}

/** Adds a row, moved left by `shift` pixels with its ends repeated, to sums of 16 bits. */
export function addRow(sums: usize, row: usize, shift: i32, width: i32): void {
  const from = min(width, max(0, -shift));
  const to = max(from, min(width, width - shift));
  let x = 0;
  for (; x < from; x++) addPixel(sums, x, row);
  for (; x + 4 <= to; x += 4) {
    const pixels = v128.load(row + (<isize>(x + shift) << 2));
    const at = sums + (<usize>x << 3);
    v128.store(at, i16x8.add(v128.load(at), i16x8.extend_low_i8x16_u(pixels)));
    v128.store(at, i16x8.add(v128.load(at, 16), i16x8.extend_high_i8x16_u(pixels)), 16);
  }
  for (; x < to; x++) addPixel(sums, x, row + (<isize>(x + shift) << 2));
  for (; x < width; x++) addPixel(sums, x, row + (<usize>(width - 1) << 2));
}

@inline function addPixel(sums: usize, x: i32, pixel: usize): void {
  const at = sums + (<usize>x << 3);
  store<u64>(at, load<u64>(at) + i64x2.extract_lane(i16x8.extend_low_i8x16_u(v128.load32_zero(pixel)), 0));
}

/** The sums divided by their count, with the source's alpha. */
export function shareRow(sums: usize, count: f32, source: usize, target: usize, width: i32): void {
  const parts = all(count);
  for (let x = 0; x < width; x++) {
    const pixel = load<u32>(source + (<usize>x << 2));
    const sum = f32x4.convert_i32x4_s(v128.load_ext<u16>(sums + (<usize>x << 3)));
    const bytes = v128.and(add(f32x4.div(sum, parts), all(ROUND)), i32x4.splat(255));
    const narrow = i16x8.narrow_i32x4_s(bytes, bytes);
    const mean = i32x4.extract_lane(i8x16.narrow_i16x8_u(narrow, narrow), 0);
    const mixed = (mean & 0xffffff) | (pixel & 0xff000000);
    store<u32>(target + (<usize>x << 2), pixel >>> 24 ? mixed : pixel);
  }
}

// Blurs. A row of column sums, four whole numbers a pixel with `reach` repeats before the first and after the
// last, moves down the picture; a running sum goes along it. All sums are exact: of 16 bits while all pixels are
// opaque, else of 32.

/** 1 when every pixel of the row is opaque. */
export function isOpaque(row: usize, width: i32): i32 {
  let seen = i32x4.splat(-1);
  let x = 0;
  for (; x + 4 <= width; x += 4) seen = v128.and(seen, v128.load(row + (<usize>x << 2)));
  for (; x < width; x++) seen = v128.and(seen, v128.load32_splat(row + (<usize>x << 2)));
  return <i32>i32x4.all_true(i32x4.eq(v128.and(seen, i32x4.splat(0xff000000)), i32x4.splat(0xff000000)));
}

/** Adds one row of opaque pixels to the sums and takes another away. */
export function slideSums(sums: usize, entering: usize, leaving: usize, width: i32): void {
  for (let x = 0; x < width; x += 4) {
    const on = v128.load(entering + (<usize>x << 2));
    const off = v128.load(leaving + (<usize>x << 2));
    const low = i16x8.sub(i16x8.extend_low_i8x16_u(on), i16x8.extend_low_i8x16_u(off));
    const high = i16x8.sub(i16x8.extend_high_i8x16_u(on), i16x8.extend_high_i8x16_u(off));
    const at = sums + (<usize>x << 3);
    v128.store(at, i16x8.add(v128.load(at), low));
    v128.store(at, i16x8.add(v128.load(at, 16), high), 16);
  }
}

/** The same with colours that count by their alpha. */
export function slideWeightedSums(sums: usize, entering: usize, leaving: usize, width: i32): void {
  for (let x = 0; x < width; x++) {
    const at = sums + (<usize>x << 4);
    const on = weighted(load<u32>(entering + (<usize>x << 2)));
    const off = weighted(load<u32>(leaving + (<usize>x << 2)));
    v128.store(at, i32x4.add(v128.load(at), i32x4.sub(on, off)));
  }
}

@inline function weighted(pixel: u32): v128 {
  const channels = i32x4.extend_low_i16x8_u(i16x8.extend_low_i8x16_u(i32x4.splat(pixel)));
  return i32x4.mul(channels, i32x4.replace_lane(i32x4.splat(pixel >>> 24), 3, 1));
}

/** Turns the sums of opaque pixels into those of colours that count by their alpha. */
export function weightSums(sums: usize, width: i32): void {
  for (let x = width - 1; x >= 0; x--) {
    const sum = v128.load_ext<u16>(sums + (<usize>x << 3));
    v128.store(sums + (<usize>x << 4), i32x4.mul(sum, i32x4(255, 255, 255, 1)));
  }
}

/**
 * Means of opaque pixels. The running sum starts below zero by half the range, which halves the rounding error:
 * up to a reach of 90 it then is too small to tip any byte.
 */
export function meanRow(sums: usize, target: usize, width: i32, reach: i32): void {
  const first = load<u64>(sums);
  const last = load<u64>(sums + (<usize>(width - 1) << 3));
  for (let i = 1; i <= reach + 1; i++) {
    store<u64>(sums - (<usize>i << 3), first);
    store<u64>(sums + (<usize>(width - 1 + i) << 3), last);
  }
  const side = 2 * reach + 1;
  const share = all(<f32>(1.0 / <f64>(side * side)));
  let sum = i32x4.splat(-128 * side * side);
  for (let i = -reach; i <= reach; i++) sum = i32x4.add(sum, v128.load_ext<u16>(sums + (<isize>i << 3)));
  let leaving = sums - (<usize>reach << 3);
  let entering = sums + (<usize>(reach + 1) << 3);
  for (let x = 0; x < width; x += 4) {
    const p0 = mean(sum, share);
    sum = i32x4.add(sum, i32x4.sub(v128.load_ext<u16>(entering), v128.load_ext<u16>(leaving)));
    const p1 = mean(sum, share);
    sum = i32x4.add(sum, i32x4.sub(v128.load_ext<u16>(entering, 8), v128.load_ext<u16>(leaving, 8)));
    const p2 = mean(sum, share);
    sum = i32x4.add(sum, i32x4.sub(v128.load_ext<u16>(entering, 16), v128.load_ext<u16>(leaving, 16)));
    const p3 = mean(sum, share);
    sum = i32x4.add(sum, i32x4.sub(v128.load_ext<u16>(entering, 24), v128.load_ext<u16>(leaving, 24)));
    const low = i16x8.narrow_i32x4_s(p0, p1);
    const high = i16x8.narrow_i32x4_s(p2, p3);
    v128.store(target + (<usize>x << 2), i8x16.narrow_i16x8_u(low, high));
    leaving += 32;
    entering += 32;
  }
}

@inline function mean(sum: v128, share: v128): v128 {
  return v128.and(add(mul(f32x4.convert_i32x4_s(sum), share), all(ROUND + 128)), i32x4.splat(255));
}

/** Means of colours that count by their alpha, exact for any reach. */
export function weightedMeanRow(sums: usize, target: usize, width: i32, reach: i32): void {
  const first = v128.load(sums);
  const last = v128.load(sums + (<usize>(width - 1) << 4));
  for (let i = 1; i <= reach + 1; i++) {
    v128.store(sums - (<usize>i << 4), first);
    v128.store(sums + (<usize>(width - 1 + i) << 4), last);
  }
  const side = 2 * reach + 1;
  const share = 1.0 / (<f64>side * <f64>side);
  let colour = f64x2.splat(0);
  let rest = f64x2.splat(0);
  for (let i = -reach; i <= reach; i++) {
    const entry = v128.load(sums + (<isize>i << 4));
    colour = f64x2.add(colour, f64x2.convert_low_i32x4_u(entry));
    rest = f64x2.add(rest, f64x2.convert_low_i32x4_u(i8x16.shuffle(entry, entry, 8, 9, 10, 11, 12, 13, 14, 15, 0, 1, 2, 3, 4, 5, 6, 7)));
  }
  for (let x = 0; x < width; x++) {
    const alpha = f64x2.extract_lane(rest, 1);
    let pixel: u32 = 0;
    if (alpha > 0) {
      const r = <u32>nearest(f64x2.extract_lane(colour, 0) / alpha);
      const g = <u32>nearest(f64x2.extract_lane(colour, 1) / alpha);
      const b = <u32>nearest(f64x2.extract_lane(rest, 0) / alpha);
      pixel = r | (g << 8) | (b << 16) | (<u32>nearest(alpha * share) << 24);
    }
    store<u32>(target + (<usize>x << 2), pixel);
    const on = v128.load(sums + (<usize>(x + reach + 1) << 4));
    const off = v128.load(sums + (<isize>(x - reach) << 4));
    colour = f64x2.add(colour, f64x2.sub(f64x2.convert_low_i32x4_u(on), f64x2.convert_low_i32x4_u(off)));
    const onRest = i8x16.shuffle(on, on, 8, 9, 10, 11, 12, 13, 14, 15, 0, 1, 2, 3, 4, 5, 6, 7);
    const offRest = i8x16.shuffle(off, off, 8, 9, 10, 11, 12, 13, 14, 15, 0, 1, 2, 3, 4, 5, 6, 7);
    rest = f64x2.add(rest, f64x2.sub(f64x2.convert_low_i32x4_u(onRest), f64x2.convert_low_i32x4_u(offRest)));
  }
}
