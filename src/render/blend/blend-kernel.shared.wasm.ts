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
// opacity in parts of 65,536.
const PICTURE: usize = 32;

/** Pixels that are taken through all pictures at a time, so that they stay close to the processor */
const PIECE: i32 = 512;
const PLANE: usize = 4 * PIECE;

/** Adding this and taking it away rounds a float. */
const ROUND: f32 = 8388608;
const SHARE: f32 = 1.0 / 255;

@inline function channel(pixels: v128, shift: i32): v128 {
  return f32x4.convert_i32x4_s(v128.and(i32x4.shr_u(pixels, shift), i32x4.splat(255)));
}
/** Both as parts of 255 */
@inline function times(a: v128, b: v128): v128 { return mul(mul(a, b), all(SHARE)); }

@inline function screen(a: v128, b: v128): v128 { return sub(add(a, b), times(a, b)); }
/** Dark where `by` is dark, light where it is light */
@inline function contrast(a: v128, b: v128, by: v128): v128 {
  const dark = times(a, b);
  const light = sub(sub(add(a, b), dark), all(127.5));
  return mul(all(2), pick(dark, light, f32x4.le(by, all(127.5))));
}

@inline function softLight(below: v128, over: v128): v128 {
  const b = mul(below, all(SHARE));
  const s = sub(mul(over, all(2 * SHARE)), all(1));
  const curve = mul(add(mul(sub(mul(all(16), b), all(12)), b), all(4)), b);
  const lifted = pick(curve, f32x4.sqrt(b), f32x4.le(b, all(0.25)));
  const towards = pick(sub(b, mul(b, b)), sub(lifted, b), f32x4.le(s, all(0)));
  return mul(all(255), add(b, mul(s, towards)));
}

/** What a channel of the picture makes of the ground's */
@inline function blended(mode: i32, below: v128, over: v128): v128 {
  if (mode == 1) return times(below, over);
  if (mode == 2) return screen(below, over);
  if (mode == 3) return contrast(below, over, below);
  if (mode == 4) return least(below, over);
  if (mode == 5) return most(below, over);
  if (mode == 6) {
    const lit = least(f32x4.div(mul(below, all(255)), sub(all(255), over)), all(255));
    return pick(all(0), lit, f32x4.le(below, all(0)));
  }
  if (mode == 7) {
    const burnt = least(f32x4.div(mul(sub(all(255), below), all(255)), over), all(255));
    return pick(all(255), sub(all(255), burnt), f32x4.ge(below, all(255)));
  }
  if (mode == 8) return contrast(below, over, over);
  if (mode == 9) return softLight(below, over);
  if (mode == 10) return f32x4.abs(sub(below, over));
  if (mode == 11) return sub(add(below, over), mul(all(2), times(below, over)));
  return over;
}

@inline function light(r: v128, g: v128, b: v128): v128 {
  return add(add(mul(r, all(0.3)), mul(g, all(0.59))), mul(b, all(0.11)));
}
@inline function lowest(r: v128, g: v128, b: v128): v128 { return least(least(r, g), b); }
@inline function highest(r: v128, g: v128, b: v128): v128 { return most(most(r, g), b); }

@inline function settle(solid: bool, at: usize, below: v128, made: v128, alpha: v128): void {
  const mixed = solid ? made : add(below, mul(sub(made, below), alpha));
  v128.store(at, sub(add(mixed, all(ROUND)), all(ROUND)));
}

/** The colour of one with the light of the other, its channels drawn in where they leave the range */
@inline function settleLit(
  solid: bool, at: usize, r: v128, g: v128, b: v128, r0: v128, g0: v128, b0: v128, wanted: v128, alpha: v128,
): void {
  const more = sub(wanted, light(r, g, b));
  let lr = add(r, more);
  let lg = add(g, more);
  let lb = add(b, more);
  const low = lowest(lr, lg, lb);
  const high = highest(lr, lg, lb);
  const under = f32x4.lt(low, all(0));
  const over = f32x4.gt(high, all(255));
  if (v128.any_true(v128.or(under, over))) {
    const up = pick(f32x4.div(wanted, sub(wanted, low)), all(1), under);
    const down = pick(f32x4.div(sub(all(255), wanted), sub(high, wanted)), all(1), over);
    const part = mul(up, down);
    lr = add(wanted, mul(sub(lr, wanted), part));
    lg = add(wanted, mul(sub(lg, wanted), part));
    lb = add(wanted, mul(sub(lb, wanted), part));
  }
  settle(solid, at, r0, lr, alpha);
  settle(solid, at + PLANE, g0, lg, alpha);
  settle(solid, at + 2 * PLANE, b0, lb, alpha);
}

/** Lays four pixels on four of the ground. `solid`: nothing of that shines through. */
@inline function layFour(mode: i32, solid: bool, at: usize, pixels: v128, alpha: v128): void {
  const r = channel(pixels, 0);
  const g = channel(pixels, 8);
  const b = channel(pixels, 16);
  const r0 = v128.load(at);
  const g0 = v128.load(at + PLANE);
  const b0 = v128.load(at + 2 * PLANE);
  if (mode == 16) {
    const whole = all(255);
    v128.store(at, least(add(r0, mul(r, alpha)), whole));
    v128.store(at + PLANE, least(add(g0, mul(g, alpha)), whole));
    v128.store(at + 2 * PLANE, least(add(b0, mul(b, alpha)), whole));
  } else if (mode == 12 || mode == 13) {
    // The hue of one with the saturation of the other
    const hr = mode == 12 ? r : r0;
    const hg = mode == 12 ? g : g0;
    const hb = mode == 12 ? b : b0;
    const low = lowest(hr, hg, hb);
    const range = sub(highest(hr, hg, hb), low);
    const wanted =
      mode == 12 ? sub(highest(r0, g0, b0), lowest(r0, g0, b0)) : sub(highest(r, g, b), lowest(r, g, b));
    const part = v128.and(f32x4.div(wanted, range), f32x4.gt(range, all(0)));
    const sr = mul(sub(hr, low), part);
    const sg = mul(sub(hg, low), part);
    const sb = mul(sub(hb, low), part);
    settleLit(solid, at, sr, sg, sb, r0, g0, b0, light(r0, g0, b0), alpha);
  } else if (mode == 14) settleLit(solid, at, r, g, b, r0, g0, b0, light(r0, g0, b0), alpha);
  else if (mode == 15) settleLit(solid, at, r0, g0, b0, r0, g0, b0, light(r, g, b), alpha);
  else {
    settle(solid, at, r0, blended(mode, r0, r), alpha);
    settle(solid, at + PLANE, g0, blended(mode, g0, g), alpha);
    settle(solid, at + 2 * PLANE, b0, blended(mode, b0, b), alpha);
  }
}

@inline function lay(mode: i32, at: usize, source: usize, count: i32, opacity: f32): void {
  const strength = all(opacity);
  const opaque = i32x4.splat(0xff000000);
  // None that is half transparent as a whole is solid anywhere.
  const solidFrom = mode != 16 && opacity >= SHARE ? 4 : i32.MAX_VALUE;
  for (; count > 0; count -= 4, at += 16, source += 16) {
    const pixels = v128.load(source);
    if (count >= solidFrom && i32x4.all_true(i32x4.eq(v128.and(pixels, opaque), opaque))) {
      layFour(mode, true, at, pixels, strength);
      continue;
    }
    const seen = i32x4.gt_s(i32x4.splat(count), i32x4(0, 1, 2, 3));
    const alpha = v128.and(mul(f32x4.convert_i32x4_s(i32x4.shr_u(pixels, 24)), strength), seen);
    layFour(mode, false, at, pixels, alpha);
  }
}

function layPicture(mode: i32, at: usize, source: usize, count: i32, opacity: f32): void {
  switch (mode) {
    case 1: lay(1, at, source, count, opacity); break;
    case 2: lay(2, at, source, count, opacity); break;
    case 3: lay(3, at, source, count, opacity); break;
    case 4: lay(4, at, source, count, opacity); break;
    case 5: lay(5, at, source, count, opacity); break;
    case 6: lay(6, at, source, count, opacity); break;
    case 7: lay(7, at, source, count, opacity); break;
    case 8: lay(8, at, source, count, opacity); break;
    case 9: lay(9, at, source, count, opacity); break;
    case 10: lay(10, at, source, count, opacity); break;
    case 11: lay(11, at, source, count, opacity); break;
    case 12: lay(12, at, source, count, opacity); break;
    case 13: lay(13, at, source, count, opacity); break;
    case 14: lay(14, at, source, count, opacity); break;
    case 15: lay(15, at, source, count, opacity); break;
    case 16: lay(16, at, source, count, opacity); break;
    default: lay(0, at, source, count, opacity);
  }
}

/** Whether a picture hides all that lies below it between `x` and `end` */
function hides(picture: usize, x: i32, end: i32, y: i32): bool {
  const start = load<i32>(picture, 12);
  const down = y - load<i32>(picture, 16);
  if (load<i32>(picture) || load<i32>(picture, 28) < 65536 || x < start || end > start + load<i32>(picture, 20))
    return false;
  if (down < 0 || down >= load<i32>(picture, 24)) return false;
  const opaque = i32x4.splat(0xff000000);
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
function blendPiece(job: usize, planes: usize, ground: usize, x: i32, y: i32, count: i32): void {
  const end = ground + (<usize>count << 2);
  const lowest = load<usize>(job, 36);
  const highest = lowest + <usize>load<i32>(job, 40) * PICTURE;
  let picture = highest - PICTURE;
  while (picture > lowest && !hides(picture, x, x + count, y)) picture -= PICTURE;
  let at = planes;
  for (; picture < highest; picture += PICTURE) {
    const down = y - load<i32>(picture, 16);
    if (down < 0 || down >= load<i32>(picture, 24)) continue;
    const start = load<i32>(picture, 12);
    const first = max(x, start);
    const wide = min(x + count, start + load<i32>(picture, 20)) - first;
    if (wide <= 0) continue;
    const to = planes + (<usize>(first - x) << 2);
    const opacity = <f32>load<i32>(picture, 28) * (SHARE / 65536);
    layPicture(load<i32>(picture), to, pixelsAt(picture, first, down), wide, opacity);
  }
  at = planes;
  const low = i32x4.splat(255);
  for (let to = ground; to < end; to += 16, at += 16) {
    const r = v128.and(add(v128.load(at), all(ROUND)), low);
    const g = i32x4.shl(v128.and(add(v128.load(at + PLANE), all(ROUND)), low), 8);
    const b = i32x4.shl(v128.and(add(v128.load(at + 2 * PLANE), all(ROUND)), low), 16);
    v128.store(to, v128.or(v128.or(r, g), v128.or(b, i32x4.splat(0xff000000))));
  }
}

/**
 * Makes plain colours of those that were copied multiplied by alpha, and takes away what lies at `less`, unless that is 0.
 * Both have rows of so many bytes.
 */
export function mend(start: usize, less: usize, rowBytes: usize, width: i32, height: i32): void {
  const opaque = i32x4.splat(0xff000000);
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
 * Takes bands of the open job until none is left. `planes`: room of its own for whoever works. Who comes late finds
 * the job closed, and leaves: the next one may be in the middle of being written.
 */
export function work(job: usize, planes: usize): void {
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
        blendPiece(job, planes, row + (<usize>x << 2), x, y, min(PIECE, width - x));
    }
  }
  atomic.sub<i32>(job + 8, 1);
}
