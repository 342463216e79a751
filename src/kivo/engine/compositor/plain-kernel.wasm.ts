// Lays pictures over each other. AssemblyScript: compiled to WebAssembly, not to JavaScript.
// Pixels come as red, green, blue and alpha, a byte each, colours multiplied by alpha.

/** Memory from here on belongs to the caller. */
export const heapBase: usize = __heap_base;

export { weigh } from "../../../base/weigh.wasm";

/** Divided by 255, rounded */
@inline function shared(product: v128): v128 {
  const more = i16x8.add(product, i16x8.splat(128));
  return i16x8.shr_u(i16x8.add(more, i16x8.shr_u(more, 8)), 8);
}

@inline function rest(alphas: v128, below: v128): v128 {
  return shared(i16x8.mul(i16x8.sub(i16x8.splat(255), alphas), below));
}

/** Pixel on pixel. Rows of both are so many bytes apart. */
export function lay(
  target: usize, targetRow: usize, source: usize, sourceRow: usize, wide: i32, high: i32,
): void {
  const alphaMask = i32x4.splat(0xff000000);
  for (let y = 0; y < high; y++, target += targetRow, source += sourceRow) {
    let at: usize = 0;
    const end = <usize>wide << 2;
    for (; at + 16 <= end; at += 16) {
      const over = v128.load(source + at);
      const seen = v128.and(over, alphaMask);
      if (i32x4.all_true(i32x4.eq(seen, alphaMask))) {
        v128.store(target + at, over);
        continue;
      }
      if (!v128.any_true(over)) continue;
      const below = v128.load(target + at);
      const alphas = i8x16.shuffle(over, over, 3, 3, 3, 3, 7, 7, 7, 7, 11, 11, 11, 11, 15, 15, 15, 15);
      const low = rest(i16x8.extend_low_i8x16_u(alphas), i16x8.extend_low_i8x16_u(below));
      const high = rest(i16x8.extend_high_i8x16_u(alphas), i16x8.extend_high_i8x16_u(below));
      v128.store(target + at, i8x16.add_sat_u(over, i8x16.narrow_i16x8_u(low, high)));
    }
    for (; at < end; at += 4) {
      const left = 255 - <u32>load<u8>(source + at, 3);
      for (let channel = at; channel < at + 4; channel++) {
        const sum = <u32>load<u8>(source + channel) + (<u32>load<u8>(target + channel) * left + 127) / 255;
        store<u8>(target + channel, min<u32>(255, sum));
      }
    }
  }
}

/** Four of both rows' values, each by its weight. Two weights and what is added are in 2¹⁴ to a step of colour. */
@inline function mixed(first: v128, second: v128, weights: v128, more: v128): v128 {
  const low = i32x4.dot_i16x8_s(v128.shuffle<i16>(first, second, 0, 8, 1, 9, 2, 10, 3, 11), weights);
  const high = i32x4.dot_i16x8_s(v128.shuffle<i16>(first, second, 4, 12, 5, 13, 6, 14, 7, 15), weights);
  return i16x8.narrow_i32x4_s(
    i32x4.shr_s(i32x4.add(low, more), 14),
    i32x4.shr_s(i32x4.add(high, more), 14),
  );
}

/** Puts a mixture of two pictures in place of the first: both by their weights, and some light or dark. */
export function mix(first: usize, second: usize, bytes: usize, weights: i32, colour: i32, alpha: i32): void {
  const both = i32x4.splat(weights);
  const half = 1 << 13;
  const more = i32x4.replace_lane(i32x4.splat(colour + half), 3, alpha + half);
  for (const end = first + bytes; first < end; first += 16, second += 16) {
    const a = v128.load(first);
    const b = v128.load(second);
    const low = mixed(i16x8.extend_low_i8x16_u(a), i16x8.extend_low_i8x16_u(b), both, more);
    const high = mixed(i16x8.extend_high_i8x16_u(a), i16x8.extend_high_i8x16_u(b), both, more);
    v128.store(first, i8x16.narrow_i16x8_u(low, high));
  }
}

/** What lies between four pixels, 2²¹ to a step of colour. Both weights are pairs that add up to 2¹⁴. */
@inline function between(upper: usize, lower: usize, down: v128, across: v128): v128 {
  const above = i16x8.extend_low_i8x16_u(v128.load64_zero(upper));
  const below = i16x8.extend_low_i8x16_u(v128.load64_zero(lower));
  const left = i32x4.dot_i16x8_s(v128.shuffle<i16>(above, below, 0, 8, 1, 9, 2, 10, 3, 11), down);
  const right = i32x4.dot_i16x8_s(v128.shuffle<i16>(above, below, 4, 12, 5, 13, 6, 14, 7, 15), down);
  const half = i32x4.splat(64);
  const both = i16x8.narrow_i32x4_s(
    i32x4.shr_u(i32x4.add(left, half), 7),
    i32x4.shr_u(i32x4.add(right, half), 7),
  );
  return i32x4.dot_i16x8_s(v128.shuffle<i16>(both, both, 0, 4, 1, 5, 2, 6, 3, 7), across);
}

/**
 * Lays a picture over the target, larger or smaller than it is. `columns` and `rows` say for each one of the target
 * where in the picture it lies: bytes from its start to the first of two neighbours, their weights, and how much of it
 * is covered. A second picture, a smaller copy of the first with tables of its own, is mixed in by `share`.
 */
export function place(
  target: usize, targetRow: usize, wide: i32, high: i32, opacity: f32,
  source: usize, sourceRow: usize, columns: usize, rows: usize,
  small: usize, smallRow: usize, smallColumns: usize, smallRows: usize, share: f32,
): void {
  const one = f32x4.splat(1);
  const half = f32x4.splat(0.5);
  const perAlpha = f32x4.splat(-1 / 255);
  for (let y = 0; y < high; y++, target += targetRow, rows += 12, smallRows += 12) {
    const upper = source + load<u32>(rows);
    const down = i32x4.splat(load<i32>(rows, 4));
    const covered = load<f32>(rows, 8) * opacity / 2097152;
    const smallUpper = small + (small ? load<u32>(smallRows) : 0);
    const smallDown = i32x4.splat(small ? load<i32>(smallRows, 4) : 0);
    let column = columns;
    let smallColumn = smallColumns;
    for (let x = 0; x < wide; x++, column += 12) {
      const at = upper + load<u32>(column);
      let colour = f32x4.convert_i32x4_s(
        between(at, at + sourceRow, down, i32x4.splat(load<i32>(column, 4))),
      );
      if (small) {
        const place = smallUpper + load<u32>(smallColumn);
        const other = f32x4.convert_i32x4_s(
          between(place, place + smallRow, smallDown, i32x4.splat(load<i32>(smallColumn, 4))),
        );
        colour = f32x4.add(colour, f32x4.mul(f32x4.sub(other, colour), f32x4.splat(share)));
        smallColumn += 12;
      }
      const over = f32x4.mul(colour, f32x4.splat(covered * load<f32>(column, 8)));
      const pixel = target + (<usize>x << 2);
      const below = f32x4.convert_i32x4_u(
        i32x4.extend_low_i16x8_u(i16x8.extend_low_i8x16_u(v128.load32_zero(pixel))),
      );
      const left = f32x4.add(one, f32x4.mul(v128.shuffle<i32>(over, over, 3, 3, 3, 3), perAlpha));
      const mixed = i32x4.trunc_sat_f32x4_u(f32x4.add(f32x4.add(over, f32x4.mul(below, left)), half));
      const short = i16x8.narrow_i32x4_u(mixed, mixed);
      v128.store32_lane(pixel, i8x16.narrow_i16x8_u(short, short), 0);
    }
  }
}
