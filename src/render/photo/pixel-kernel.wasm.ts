// The photo engine's inner loops, four pixels at a time. AssemblyScript: compiled to WebAssembly, not to
// JavaScript. `plain-grade.ts` and `plain-blur.ts` say in plain words what must come out.
// pmin and pmax are used throughout: min and max cost several times as much on common processors.

/** Adding this leaves a number, rounded with ties to even, in the low bits of the float. */
const ROUND: f32 = 8388608;

/** Memory from here on belongs to the caller. */
export const heapBase: usize = __heap_base;

export let gain: f32 = 1;
export let contrast: f32 = 1;
export let highlights: f32 = 0;
export let shadows: f32 = 0;
export let black: f32 = 0;
export let span: f32 = 0;
export let warmth: f32 = 0;
export let tint: f32 = 0;
export let dehaze: f32 = 0;
export let globalRed: f32 = 0;
export let globalGreen: f32 = 0;
export let globalBlue: f32 = 0;
export let balance: f32 = 0;
export let saturation: f32 = 1;
export let vibrance: f32 = 0;
export let hue: f32 = 0;
export let washRed: f32 = 0;
export let washGreen: f32 = 0;
export let washBlue: f32 = 0;
export let wash: f32 = 0;
export let grayscale: f32 = 0;
export let sepia: f32 = 0;
export let fade: f32 = 0;
export let vignette: f32 = 0;
export let centreX: f32 = 0;
export let centreY: f32 = 0;
/** Distance of a corner from the centre */
export let corner: f32 = 1;
export let denoise: f32 = 0;
export let texture: f32 = 0;
export let clarity: f32 = 0;
export let sharpen: f32 = 0;

/** Addresses; 0 for none. Blurred copies of the row, and what the steps look up. */
export let denoised: usize = 0;
export let textured: usize = 0;
export let cleared: usize = 0;
export let sharpened: usize = 0;
/** 513 offsets of four floats, from dark to light */
export let tones: usize = 0;
/** Centre, hue, saturation and lightness of each active band */
export let bands: usize = 0;
export let bandCount: i32 = 0;
/** 256 floats for red, then green, then blue */
export let curves: usize = 0;
/** One float a pixel of the row */
export let grain: usize = 0;

@inline function all(value: f32): v128 { return f32x4.splat(value); }
@inline function add(a: v128, b: v128): v128 { return f32x4.add(a, b); }
@inline function sub(a: v128, b: v128): v128 { return f32x4.sub(a, b); }
@inline function mul(a: v128, b: v128): v128 { return f32x4.mul(a, b); }
@inline function least(a: v128, b: v128): v128 { return f32x4.pmin(a, b); }
@inline function most(a: v128, b: v128): v128 { return f32x4.pmax(a, b); }
@inline function within(value: v128, high: f32): v128 { return least(most(value, all(0)), all(high)); }
/** a + (b - a) * t */
@inline function mix(a: v128, b: v128, t: v128): v128 { return add(a, mul(sub(b, a), t)); }
@inline function pick(yes: v128, no: v128, mask: v128): v128 { return v128.bitselect(yes, no, mask); }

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

/** Develops one row; `y` counts from the top of the whole picture. */
export function gradeRow(source: usize, target: usize, width: i32, y: f32): void {
  const down = (y - centreY) * (y - centreY);
  for (let x = 0; x < width; x += 4) {
    const at = <usize>x << 2;
    const pixels = v128.load(source + at);
    let r = red(pixels);
    let g = green(pixels);
    let b = blue(pixels);

    if (denoised) {
      const near = v128.load(denoised + at);
      const nr = red(near);
      const ng = green(near);
      const nb = blue(near);
      const apart = add(add(f32x4.abs(sub(r, nr)), f32x4.abs(sub(g, ng))), f32x4.abs(sub(b, nb)));
      const weight = mul(all(denoise), most(sub(all(1), mul(apart, all(1.0 / 70.0))), all(0)));
      r = mix(r, nr, weight);
      g = mix(g, ng, weight);
      b = mix(b, nb, weight);
    }
    if (textured) {
      const near = v128.load(textured + at);
      r = add(r, mul(sub(r, red(near)), all(texture)));
      g = add(g, mul(sub(g, green(near)), all(texture)));
      b = add(b, mul(sub(b, blue(near)), all(texture)));
    }
    if (cleared) {
      const near = v128.load(cleared + at);
      r = add(r, mul(sub(r, red(near)), all(clarity)));
      g = add(g, mul(sub(g, green(near)), all(clarity)));
      b = add(b, mul(sub(b, blue(near)), all(clarity)));
    }
    if (sharpened) {
      const near = v128.load(sharpened + at);
      r = add(r, mul(sub(r, red(near)), all(sharpen)));
      g = add(g, mul(sub(g, green(near)), all(sharpen)));
      b = add(b, mul(sub(b, blue(near)), all(sharpen)));
    }

    r = mul(r, all(gain));
    g = mul(g, all(gain));
    b = mul(b, all(gain));
    if (span != 0) {
      r = f32x4.div(mul(sub(r, all(black)), all(255)), all(span));
      g = f32x4.div(mul(sub(g, all(black)), all(255)), all(span));
      b = f32x4.div(mul(sub(b, all(black)), all(255)), all(span));
    }
    if (highlights != 0 || shadows != 0) {
      const light = mul(luminance(r, g, b), all(1.0 / 255.0));
      const dark = sub(all(1), light);
      const lift = mul(
        add(mul(all(shadows), mul(dark, dark)), mul(all(highlights), mul(light, light))),
        all(0.45 * 255.0),
      );
      r = add(r, lift);
      g = add(g, lift);
      b = add(b, lift);
    }
    r = add(add(mul(sub(r, all(127.5)), all(contrast)), all(127.5)), all(warmth));
    g = sub(add(mul(sub(g, all(127.5)), all(contrast)), all(127.5)), all(tint));
    b = sub(add(mul(sub(b, all(127.5)), all(contrast)), all(127.5)), all(warmth));

    if (dehaze > 0) {
      const stretch = all(1.0 / (1.0 - dehaze * 0.2));
      const floor = all(dehaze * 46.0);
      r = mul(sub(r, floor), stretch);
      g = mul(sub(g, floor), stretch);
      b = mul(sub(b, floor), stretch);
      const light = luminance(r, g, b);
      const spread = all(1.0 + dehaze * 0.3);
      r = add(light, mul(sub(r, light), spread));
      g = add(light, mul(sub(g, light), spread));
      b = add(light, mul(sub(b, light), spread));
    } else if (dehaze < 0) {
      const veil = all(-dehaze * 0.45);
      r = mix(r, all(215), veil);
      g = mix(g, all(218), veil);
      b = mix(b, all(224), veil);
    }

    r = add(r, all(globalRed));
    g = add(g, all(globalGreen));
    b = add(b, all(globalBlue));
    if (tones) {
      const place = mul(within(add(mul(luminance(r, g, b), all(1.0 / 255.0)), all(balance)), 1), all(512));
      const step = add(most(sub(place, all(0.5)), all(0)), all(ROUND));
      const share = sub(place, sub(step, all(ROUND)));
      const t0 = tone(i32x4.extract_lane(step, 0), f32x4.extract_lane(share, 0));
      const t1 = tone(i32x4.extract_lane(step, 1), f32x4.extract_lane(share, 1));
      const t2 = tone(i32x4.extract_lane(step, 2), f32x4.extract_lane(share, 2));
      const t3 = tone(i32x4.extract_lane(step, 3), f32x4.extract_lane(share, 3));
      const low01 = v128.shuffle<f32>(t0, t1, 0, 4, 1, 5);
      const low23 = v128.shuffle<f32>(t2, t3, 0, 4, 1, 5);
      r = add(r, v128.shuffle<f32>(low01, low23, 0, 1, 4, 5));
      g = add(g, v128.shuffle<f32>(low01, low23, 2, 3, 6, 7));
      const high01 = v128.shuffle<f32>(t0, t1, 2, 6, 2, 6);
      const high23 = v128.shuffle<f32>(t2, t3, 2, 6, 2, 6);
      b = add(b, v128.shuffle<f32>(high01, high23, 0, 1, 4, 5));
    }

    if (saturation != 1 || vibrance != 0) {
      const light = luminance(r, g, b);
      let factor = all(saturation);
      if (vibrance != 0) {
        const high = most(most(r, g), b);
        const low = least(least(r, g), b);
        const vivid = v128.andnot(f32x4.div(sub(high, low), high), f32x4.eq(high, all(0)));
        factor = mul(factor, add(all(1), mul(sub(all(1), vivid), all(vibrance * 1.2))));
      }
      r = add(light, mul(sub(r, light), factor));
      g = add(light, mul(sub(g, light), factor));
      b = add(light, mul(sub(b, light), factor));
    }

    if (hue != 0 || bandCount) {
      const cr = mul(within(r, 255), all(1.0 / 255.0));
      const cg = mul(within(g, 255), all(1.0 / 255.0));
      const cb = mul(within(b, 255), all(1.0 / 255.0));
      const high = most(most(cr, cg), cb);
      const low = least(least(cr, cg), cb);
      const spread = sub(high, low);
      const sum = add(high, low);
      const coloured = f32x4.gt(spread, all(0));
      let lightness = mul(sum, all(0.5));
      const room = pick(sub(all(2), sum), sum, f32x4.gt(lightness, all(0.5)));
      let strength = v128.and(f32x4.div(spread, room), coloured);
      const sector = f32x4.div(all(60), spread);
      const fromRed = add(mul(sub(cg, cb), sector), v128.and(f32x4.lt(cg, cb), all(360)));
      const fromGreen = add(mul(sub(cb, cr), sector), all(120));
      const fromBlue = add(mul(sub(cr, cg), sector), all(240));
      let turn = pick(fromRed, pick(fromGreen, fromBlue, f32x4.eq(high, cg)), f32x4.eq(high, cr));
      turn = add(v128.and(turn, coloured), all(hue));
      for (let band = bands, end = bands + (<usize>bandCount << 4); band < end; band += 16) {
        const away = f32x4.abs(sub(wrapped(turn), v128.load32_splat(band)));
        const apart = least(away, sub(all(360), away));
        const near = most(sub(all(1), mul(apart, all(1.0 / 45.0))), all(0));
        const weight = mul(near, least(mul(strength, all(3)), all(1)));
        if (!v128.any_true(weight)) continue;
        turn = add(turn, mul(v128.load32_splat(band, 4), weight));
        strength = within(mul(strength, add(all(1), mul(v128.load32_splat(band, 8), weight))), 1);
        lightness = within(add(lightness, mul(v128.load32_splat(band, 12), weight)), 1);
      }
      const place = mul(wrapped(turn), all(1.0 / 30.0));
      const reach = mul(strength, least(lightness, sub(all(1), lightness)));
      r = hslChannel(place, reach, lightness);
      g = hslChannel(add(place, all(8)), reach, lightness);
      b = hslChannel(add(place, all(4)), reach, lightness);
    }

    if (curves) {
      r = curved(r, curves);
      g = curved(g, curves + 1024);
      b = curved(b, curves + 2048);
    }
    if (wash != 0) {
      r = mix(r, all(washRed), all(wash));
      g = mix(g, all(washGreen), all(wash));
      b = mix(b, all(washBlue), all(wash));
    }
    if (grayscale != 0) {
      const light = luminance(r, g, b);
      r = mix(r, light, all(grayscale));
      g = mix(g, light, all(grayscale));
      b = mix(b, light, all(grayscale));
    }
    if (sepia != 0) {
      const br = add(add(mul(r, all(0.393)), mul(g, all(0.769))), mul(b, all(0.189)));
      const bg = add(add(mul(r, all(0.349)), mul(g, all(0.686))), mul(b, all(0.168)));
      const bb = add(add(mul(r, all(0.272)), mul(g, all(0.534))), mul(b, all(0.131)));
      r = mix(r, br, all(sepia));
      g = mix(g, bg, all(sepia));
      b = mix(b, bb, all(sepia));
    }
    if (fade != 0) {
      const keep = all(1.0 - fade);
      const veil = all(255.0 * 0.55 * fade);
      r = add(mul(r, keep), veil);
      g = add(mul(g, keep), veil);
      b = add(mul(b, keep), veil);
    }
    if (vignette != 0) {
      const across = sub(add(all(<f32>x), f32x4(0, 1, 2, 3)), all(centreX));
      const distance = mul(f32x4.sqrt(add(mul(across, across), all(down))), all(1.0 / corner));
      const shade = sub(all(1), mul(most(sub(distance, all(0.35)), all(0)), all(vignette / 0.65)));
      r = mul(r, shade);
      g = mul(g, shade);
      b = mul(b, shade);
    }
    if (grain) {
      const noise = v128.load(grain + at);
      r = add(r, noise);
      g = add(g, noise);
      b = add(b, noise);
    }
    v128.store(target + at, pack(r, g, b, pixels));
  }
}

/** The wheels' offset between two steps of the table. */
@inline function tone(step: i32, share: f32): v128 {
  const entry = tones + (<usize>(step & 1023) << 4);
  return mix(v128.load(entry), v128.load(entry, 16), all(share));
}

/** Degrees brought into 0..360 */
@inline function wrapped(turn: v128): v128 {
  return sub(turn, mul(f32x4.floor(mul(turn, all(1.0 / 360.0))), all(360)));
}

@inline function hslChannel(turn: v128, reach: v128, lightness: v128): v128 {
  const place = sub(turn, v128.and(f32x4.ge(turn, all(12)), all(12)));
  const ramp = least(least(sub(place, all(3)), sub(all(9), place)), all(1));
  return mul(sub(lightness, mul(reach, most(ramp, all(-1)))), all(255));
}

@inline function curved(value: v128, table: usize): v128 {
  const place = i32x4.trunc_sat_f32x4_s(within(add(value, all(1.0 / 1024.0)), 255));
  let result = v128.load32_splat(table + (<usize>i32x4.extract_lane(place, 0) << 2));
  result = f32x4.replace_lane(result, 1, load<f32>(table + (<usize>i32x4.extract_lane(place, 1) << 2)));
  result = f32x4.replace_lane(result, 2, load<f32>(table + (<usize>i32x4.extract_lane(place, 2) << 2)));
  return f32x4.replace_lane(result, 3, load<f32>(table + (<usize>i32x4.extract_lane(place, 3) << 2)));
}

/** Noise of one row, the same within each cell. The product is a double's, as in `cellHash`. */
export function fillGrain(target: usize, width: i32, row: i32, cell: f64, amount: f64): void {
  let last = -1;
  let noise: f32 = 0;
  for (let x = 0; x < width; x++) {
    const column = cell == 1 ? x : <i32>Math.floor(<f64>x / cell);
    if (column != last) {
      last = column;
      let hash = column * 374761393 + row * 668265263;
      hash = <i32><i64>(<f64>(hash ^ <i32>(<u32>hash >> 13)) * 1274126177.0);
      noise = <f32>((<f64><u32>(hash ^ <i32>(<u32>hash >> 16)) / 4294967295.0 - 0.5) * amount);
    }
    store<f32>(target + (<usize>x << 2), noise);
  }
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

// Blurs. A row of column sums, four whole numbers a pixel with `reach` repeats before the first and reach + 1
// after the last, moves down the picture; a running sum goes along it. All sums are exact.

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
    const at = sums + (<usize>x << 4);
    v128.store(at, i32x4.add(v128.load(at), i32x4.extend_low_i16x8_s(low)));
    v128.store(at, i32x4.add(v128.load(at, 16), i32x4.extend_high_i16x8_s(low)), 16);
    v128.store(at, i32x4.add(v128.load(at, 32), i32x4.extend_low_i16x8_s(high)), 32);
    v128.store(at, i32x4.add(v128.load(at, 48), i32x4.extend_high_i16x8_s(high)), 48);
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
  for (let x = 0; x < width; x++) {
    const at = sums + (<usize>x << 4);
    v128.store(at, i32x4.mul(v128.load(at), i32x4(255, 255, 255, 1)));
  }
}

function repeatEdges(sums: usize, width: i32, reach: i32): void {
  const first = v128.load(sums);
  const last = v128.load(sums + (<usize>(width - 1) << 4));
  for (let i = 1; i <= reach + 1; i++) {
    v128.store(sums - (<usize>i << 4), first);
    v128.store(sums + (<usize>(width - 1 + i) << 4), last);
  }
}

/**
 * Means of opaque pixels. The running sum starts below zero by half the range, which halves the rounding error:
 * up to a reach of 90 it then is too small to tip any byte.
 */
export function meanRow(sums: usize, target: usize, width: i32, reach: i32): void {
  repeatEdges(sums, width, reach);
  const side = 2 * reach + 1;
  const share = all(<f32>(1.0 / <f64>(side * side)));
  let sum = i32x4.splat(-128 * side * side);
  for (let i = -reach; i <= reach; i++) sum = i32x4.add(sum, v128.load(sums + (<isize>i << 4)));
  let leaving = sums - (<usize>reach << 4);
  let entering = sums + (<usize>(reach + 1) << 4);
  for (let x = 0; x < width; x += 4) {
    const p0 = mean(sum, share);
    sum = i32x4.add(sum, i32x4.sub(v128.load(entering), v128.load(leaving)));
    const p1 = mean(sum, share);
    sum = i32x4.add(sum, i32x4.sub(v128.load(entering, 16), v128.load(leaving, 16)));
    const p2 = mean(sum, share);
    sum = i32x4.add(sum, i32x4.sub(v128.load(entering, 32), v128.load(leaving, 32)));
    const p3 = mean(sum, share);
    sum = i32x4.add(sum, i32x4.sub(v128.load(entering, 48), v128.load(leaving, 48)));
    const low = i16x8.narrow_i32x4_s(p0, p1);
    const high = i16x8.narrow_i32x4_s(p2, p3);
    v128.store(target + (<usize>x << 2), i8x16.narrow_i16x8_u(low, high));
    leaving += 64;
    entering += 64;
  }
}

@inline function mean(sum: v128, share: v128): v128 {
  return v128.and(add(mul(f32x4.convert_i32x4_s(sum), share), all(ROUND + 128)), i32x4.splat(255));
}

/** Means of colours that count by their alpha, exact for any reach. */
export function weightedMeanRow(sums: usize, target: usize, width: i32, reach: i32): void {
  repeatEdges(sums, width, reach);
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
