// Lays pictures over an opaque one, each by its blend mode. AssemblyScript: compiled to WebAssembly, not to
// JavaScript. Its memory is shared by all who work on the same ground. Pixels come as red, green, blue and alpha, a
// byte each. The modes are those of the 2D canvas, and colours are rounded after each picture as they are there.

import { add, all, least, most, mul, pick, sub } from "../../base/lanes.wasm";

/** Memory from here on belongs to the caller. */
export const heapBase: usize = __heap_base;

// The job, in words: turn, whether it is open, who works on it, the next band, bands, rows of a band, then the
// ground's address, width and height, and the address and number of its pictures. Without any, each band is a
// stretch of memory to be fetched: its address and bytes lie where those of a picture would.
// A picture, in words: mode, address of its first pixel, bytes from row to row, its place on the ground, and its
// opacity in parts of 255.
const PICTURE: usize = 32;

/** Pixels that are taken through all pictures at a time, so that they stay close to the processor */
const PIECE: i32 = 512;

/** Adding this to a float leaves the nearest whole number in its lowest bits. */
const ROUND: f32 = 8388608;
const SHARE: f32 = 1.0 / 255;
const OPAQUE: i32 = 0xff000000;

// Most modes work on bytes, sixteen at a time; what divides or looks at all three colours does so on floats.

/** Both as parts of 255, rounded as the canvas does it */
@inline function times(a: v128, b: v128): v128 {
  return shrunk(i16x8.extmul_low_i8x16_u(a, b), i16x8.extmul_high_i8x16_u(a, b));
}
@inline function shrunk(low: v128, high: v128): v128 {
  const more = i16x8.splat(255);
  return i8x16.narrow_i16x8_u(i16x8.shr_u(i16x8.add(low, more), 8), i16x8.shr_u(i16x8.add(high, more), 8));
}

/** Multiplied where `by` is dark, screened where it is light */
@inline function contrast(by: v128, other: v128): v128 {
  const light = i8x16.lt_s(by, i8x16.splat(0));
  const part = v128.xor(by, light);
  return v128.xor(times(i8x16.add(part, part), v128.xor(other, light)), light);
}

@inline function channel(pixels: v128, shift: i32): v128 {
  return f32x4.convert_i32x4_s(v128.and(i32x4.shr_u(pixels, shift), i32x4.splat(255)));
}
@inline function join(r: v128, g: v128, b: v128): v128 {
  return v128.or(whole(r), v128.or(i32x4.shl(whole(g), 8), i32x4.shl(whole(b), 16)));
}
@inline function whole(value: v128): v128 { return v128.and(add(value, all(ROUND)), i32x4.splat(255)); }

/** `dark`: what the picture lacks of white. Nothing is divided by nothing. */
@inline function dodge(below: v128, dark: v128): v128 {
  return join(
    lit(channel(below, 0), channel(dark, 0)),
    lit(channel(below, 8), channel(dark, 8)),
    lit(channel(below, 16), channel(dark, 16)),
  );
}
@inline function lit(below: v128, dark: v128): v128 {
  return least(f32x4.div(mul(below, all(255)), most(dark, all(0.001))), all(255));
}

@inline function softLight(below: v128, over: v128): v128 {
  const share = mul(below, all(SHARE));
  const curve = mul(add(mul(sub(mul(all(16), share), all(12)), share), all(4)), below);
  const lifted = pick(curve, f32x4.sqrt(mul(below, all(255))), f32x4.le(below, all(63.75)));
  const towards = pick(sub(below, mul(below, share)), sub(lifted, below), f32x4.lt(over, all(127.5)));
  return add(below, mul(sub(mul(over, all(2 * SHARE)), all(1)), towards));
}

@inline function light(r: v128, g: v128, b: v128): v128 {
  return add(add(mul(r, all(0.3)), mul(g, all(0.59))), mul(b, all(0.11)));
}
@inline function lowest(r: v128, g: v128, b: v128): v128 { return least(least(r, g), b); }
@inline function highest(r: v128, g: v128, b: v128): v128 { return most(most(r, g), b); }

/** The colour of one with the light of the other, its channels drawn in where they leave the range */
@inline function withLight(r: v128, g: v128, b: v128, wanted: v128): v128 {
  const more = sub(wanted, light(r, g, b));
  let lr = add(r, more);
  let lg = add(g, more);
  let lb = add(b, more);
  const low = lowest(lr, lg, lb);
  const high = highest(lr, lg, lb);
  const under = f32x4.lt(low, all(0));
  const outside = v128.or(under, f32x4.gt(high, all(255)));
  if (v128.any_true(outside)) {
    // No colour is wide enough to leave it on both sides.
    const room = pick(wanted, sub(all(255), wanted), under);
    const part = pick(f32x4.div(room, pick(sub(wanted, low), sub(high, wanted), under)), all(1), outside);
    lr = add(wanted, mul(sub(lr, wanted), part));
    lg = add(wanted, mul(sub(lg, wanted), part));
    lb = add(wanted, mul(sub(lb, wanted), part));
  }
  return join(lr, lg, lb);
}

/** The modes that look at all three colours together */
@inline function component(mode: i32, below: v128, over: v128): v128 {
  const r = channel(over, 0);
  const g = channel(over, 8);
  const b = channel(over, 16);
  const r0 = channel(below, 0);
  const g0 = channel(below, 8);
  const b0 = channel(below, 16);
  if (mode == 14) return withLight(r, g, b, light(r0, g0, b0));
  if (mode == 15) return withLight(r0, g0, b0, light(r, g, b));
  // The hue of one with the saturation of the other
  const hr = mode == 12 ? r : r0;
  const hg = mode == 12 ? g : g0;
  const hb = mode == 12 ? b : b0;
  const low = lowest(hr, hg, hb);
  const range = sub(highest(hr, hg, hb), low);
  const wanted = mode == 12 ? sub(highest(r0, g0, b0), lowest(r0, g0, b0)) : sub(highest(r, g, b), lowest(r, g, b));
  const part = v128.and(f32x4.div(wanted, range), f32x4.gt(range, all(0)));
  return withLight(mul(sub(hr, low), part), mul(sub(hg, low), part), mul(sub(hb, low), part), light(r0, g0, b0));
}

/** What four pixels of a picture make of the ground's where nothing shines through. Their alpha is anything. */
@inline function blended(mode: i32, below: v128, over: v128): v128 {
  if (mode == 1) return times(below, over);
  if (mode == 2) return i8x16.sub(i8x16.add(below, over), times(below, over));
  if (mode == 3) return contrast(below, over);
  if (mode == 4) return i8x16.min_u(below, over);
  if (mode == 5) return i8x16.max_u(below, over);
  if (mode == 6) return dodge(below, v128.not(over));
  if (mode == 7) return v128.not(dodge(v128.not(below), over));
  if (mode == 8) return contrast(over, below);
  if (mode == 9)
    return join(
      softLight(channel(below, 0), channel(over, 0)),
      softLight(channel(below, 8), channel(over, 8)),
      softLight(channel(below, 16), channel(over, 16)),
    );
  if (mode == 10) return i8x16.sub(i8x16.max_u(below, over), i8x16.min_u(below, over));
  if (mode == 11) {
    const both = times(below, over);
    return i8x16.sub(i8x16.add(below, over), i8x16.add(both, both));
  }
  if (mode >= 12 && mode <= 15) return component(mode, below, over);
  if (mode == 16) return i8x16.add_sat_u(below, over);
  return over;
}

/**
 * Lays a row of pixels on as many of the ground, without the first `lead` of four. `opacity`: in parts of 255
 */
@inline function lay(mode: i32, at: usize, source: usize, lead: i32, count: i32, opacity: i32): void {
  const opaque = i32x4.splat(OPAQUE);
  const strength = i8x16.splat(<i8>opacity);
  // None that is half transparent as a whole is solid anywhere.
  const solidFrom = opacity == 255 ? 4 : i32.MAX_VALUE;
  for (; count > 0; count -= 4, at += 16, source += 16, lead = 0) {
    const over = v128.load(source);
    const below = v128.load(at);
    if (!lead && count >= solidFrom && !v128.any_true(v128.andnot(opaque, over))) {
      v128.store(at, v128.or(blended(mode, below, over), opaque));
      continue;
    }
    let alpha = v128.shuffle<u8>(over, over, 3, 3, 3, 3, 7, 7, 7, 7, 11, 11, 11, 11, 15, 15, 15, 15);
    if (opacity < 255) alpha = times(alpha, strength);
    if (lead || count < 4) {
      const place = i32x4(0, 1, 2, 3);
      const seen = v128.and(i32x4.gt_s(i32x4.splat(count), place), i32x4.ge_s(place, i32x4.splat(lead)));
      alpha = v128.and(alpha, seen);
    }
    const rest = v128.not(alpha);
    // What adds light adds only so much of its own; all others go so far from the ground to what they make of it.
    const made =
      mode == 16
        ? i8x16.add_sat_u(below, times(over, alpha))
        : mixed(below, rest, blended(mode, below, over), alpha);
    v128.store(at, v128.or(made, opaque));
  }
}
@inline function mixed(a: v128, partOfA: v128, b: v128, partOfB: v128): v128 {
  return shrunk(
    i16x8.add(i16x8.extmul_low_i8x16_u(a, partOfA), i16x8.extmul_low_i8x16_u(b, partOfB)),
    i16x8.add(i16x8.extmul_high_i8x16_u(a, partOfA), i16x8.extmul_high_i8x16_u(b, partOfB)),
  );
}

function layPicture(mode: i32, at: usize, source: usize, lead: i32, count: i32, opacity: i32): void {
  switch (mode) {
    case 1: lay(1, at, source, lead, count, opacity); break;
    case 2: lay(2, at, source, lead, count, opacity); break;
    case 3: lay(3, at, source, lead, count, opacity); break;
    case 4: lay(4, at, source, lead, count, opacity); break;
    case 5: lay(5, at, source, lead, count, opacity); break;
    case 6: lay(6, at, source, lead, count, opacity); break;
    case 7: lay(7, at, source, lead, count, opacity); break;
    case 8: lay(8, at, source, lead, count, opacity); break;
    case 9: lay(9, at, source, lead, count, opacity); break;
    case 10: lay(10, at, source, lead, count, opacity); break;
    case 11: lay(11, at, source, lead, count, opacity); break;
    case 12: lay(12, at, source, lead, count, opacity); break;
    case 13: lay(13, at, source, lead, count, opacity); break;
    case 14: lay(14, at, source, lead, count, opacity); break;
    case 15: lay(15, at, source, lead, count, opacity); break;
    case 16: lay(16, at, source, lead, count, opacity); break;
    default: lay(0, at, source, lead, count, opacity);
  }
}

/** Whether a picture hides all that lies below it between `x` and `end` */
function hides(picture: usize, x: i32, end: i32, y: i32): bool {
  const start = load<i32>(picture, 12);
  const down = y - load<i32>(picture, 16);
  if (load<i32>(picture) || load<i32>(picture, 28) < 255 || x < start || end > start + load<i32>(picture, 20))
    return false;
  if (down < 0 || down >= load<i32>(picture, 24)) return false;
  const opaque = i32x4.splat(OPAQUE);
  let source = pixelsAt(picture, x, down);
  for (; x + 4 <= end; x += 4, source += 16)
    if (!i32x4.all_true(i32x4.eq(v128.and(v128.load(source), opaque), opaque))) return false;
  for (; x < end; x++, source += 4) if (load<u8>(source, 3) < 255) return false;
  return true;
}

@inline function pixelsAt(picture: usize, x: i32, down: i32): usize {
  const across = <usize>(x - load<i32>(picture, 12)) << 2;
  return load<usize>(picture, 4) + <usize>down * load<usize>(picture, 8) + across;
}

/** Takes pixels of one row through all pictures that show there. The lowest one covers everything. */
function blendPiece(job: usize, ground: usize, x: i32, y: i32, count: i32): void {
  const lowest = load<usize>(job, 36);
  const highest = lowest + <usize>load<i32>(job, 40) * PICTURE;
  let picture = highest - PICTURE;
  while (picture > lowest && !hides(picture, x, x + count, y)) picture -= PICTURE;
  for (; picture < highest; picture += PICTURE) {
    const down = y - load<i32>(picture, 16);
    if (down < 0 || down >= load<i32>(picture, 24)) continue;
    const start = load<i32>(picture, 12);
    const first = max(x, start);
    const wide = min(x + count, start + load<i32>(picture, 20)) - first;
    if (wide <= 0) continue;
    // From fours to fours: what lies beside the row may be in someone else's hands.
    const lead = (first - x) & 3;
    const at = ground + (<usize>(first - x - lead) << 2);
    const source = pixelsAt(picture, first - lead, down);
    layPicture(load<i32>(picture), at, source, lead, wide + lead, load<i32>(picture, 28));
  }
}

/**
 * Makes plain colours of those that were copied multiplied by alpha, and takes away what lies at `less`, unless that is 0.
 * Both have rows of so many bytes.
 */
export function mend(start: usize, less: usize, rowBytes: usize, width: i32, height: i32): void {
  const opaque = i32x4.splat(OPAQUE);
  for (let y = 0; y < height; y++) {
    const row = <usize>y * rowBytes;
    const end = start + row + (<usize>width << 2);
    let at = start + row;
    let other = less ? less + row : 0;
    while (at < end) {
      if (at + 16 <= end && i32x4.all_true(i32x4.eq(v128.and(v128.load(at), opaque), opaque))) {
        if (less) v128.store(at, i8x16.sub_sat_u(v128.load(at), v128.andnot(v128.load(other), opaque)));
        at += 16;
        other += 16;
        continue;
      }
      const alpha = <f32>load<u8>(at, 3);
      for (let channel: usize = 0; channel < 3; channel++) {
        let value = <i32>load<u8>(at + channel);
        if (alpha) value = min(255, <i32>(<f32>value * 255 / alpha + 0.5));
        if (less) value = max(0, value - <i32>load<u8>(other + channel));
        store<u8>(at + channel, <u8>value);
      }
      at += 4;
      other += 4;
    }
  }
}

/** The first touch of a page of memory takes longer than all work done there. Nothing in it changes. */
function fetch(stretch: usize): void {
  let at = load<usize>(stretch, 4);
  for (const end = at + load<usize>(stretch, 8); at < end; at += 4096) atomic.add<i32>(at, 0);
}

/**
 * Takes bands of the open job until none is left. Who comes late finds the job closed, and leaves: the next one may be
 * in the middle of being written.
 */
export function work(job: usize): void {
  atomic.add<i32>(job + 8, 1);
  while (atomic.load<i32>(job + 4)) {
    const band = atomic.add<i32>(job + 12, 1);
    if (band >= load<i32>(job, 16)) break;
    if (!load<i32>(job, 40)) {
      fetch(load<usize>(job, 36) + <usize>band * PICTURE);
      continue;
    }
    const rows = load<i32>(job, 20);
    const width = load<i32>(job, 28);
    const end = min(load<i32>(job, 32), (band + 1) * rows);
    for (let y = band * rows; y < end; y++) {
      const row = load<usize>(job, 24) + <usize>y * (<usize>width << 2);
      for (let x = 0; x < width; x += PIECE)
        blendPiece(job, row + (<usize>x << 2), x, y, min(PIECE, width - x));
    }
  }
  atomic.sub<i32>(job + 8, 1);
}
