// Draws bent pictures. AssemblyScript: compiled to WebAssembly, not to JavaScript.

/** Memory from here on belongs to the caller. */
export const heapBase: usize = __heap_base;

export { weigh } from "../../base/weigh.wasm";

@inline function pixelAt(source: usize, width: i32, height: i32, column: i32, row: i32): v128 {
  if (column < 0 || row < 0 || column >= width || row >= height) return i16x8.splat(0);
  return i16x8.extend_low_i8x16_u(v128.load32_zero(source + (<usize>(row * width + column) << 2)));
}

/** From one to the other, in 128 steps */
@inline function mixed(from: v128, to: v128, step: i32): v128 {
  const way = i16x8.mul(i16x8.sub(to, from), i16x8.splat(<i16>step));
  return i16x8.add(from, i16x8.shr_s(i16x8.add(way, i16x8.splat(64)), 7));
}

/** What lies at a place between weighed pixels, in the first four lanes; beyond the picture there is nothing. */
@inline function between(source: usize, width: i32, height: i32, x: f32, y: f32): v128 {
  const column = <i32>floor<f32>(x);
  const row = <i32>floor<f32>(y);
  const across = <i32>((x - <f32>column) * 128 + 0.5);
  const down = <i32>((y - <f32>row) * 128 + 0.5);
  if (column >= 0 && row >= 0 && column + 1 < width && row + 1 < height) {
    const at = source + (<usize>(row * width + column) << 2);
    const upper = i16x8.extend_low_i8x16_u(v128.load64_zero(at));
    const lower = i16x8.extend_low_i8x16_u(v128.load64_zero(at + (<usize>width << 2)));
    const both = mixed(upper, lower, down);
    return mixed(both, v128.shuffle<i64>(both, both, 1, 1), across);
  }
  return mixed(
    mixed(pixelAt(source, width, height, column, row), pixelAt(source, width, height, column, row + 1), down),
    mixed(pixelAt(source, width, height, column + 1, row), pixelAt(source, width, height, column + 1, row + 1), down),
    across,
  );
}

/** Writes a pixel of such a place; `share`: how much of it is covered. */
@inline function put(target: usize, pixel: v128, share: f32): void {
  const alpha = i16x8.extract_lane_s(pixel, 3);
  if (alpha == 255 && share == 1) {
    v128.store32_lane(target, i8x16.narrow_i16x8_u(pixel, pixel), 0);
    return;
  }
  if (alpha <= 0) {
    store<u32>(target, 0);
    return;
  }
  const plain = f32x4.mul(f32x4.convert_i32x4_s(i32x4.extend_low_i16x8_s(pixel)), f32x4.splat(255 / <f32>alpha));
  const colour = f32x4.replace_lane(plain, 3, <f32>alpha * share);
  const whole = i32x4.trunc_sat_f32x4_u(f32x4.add(colour, f32x4.splat(0.5)));
  const short = i16x8.narrow_i32x4_u(whole, whole);
  v128.store32_lane(target, i8x16.narrow_i16x8_u(short, short), 0);
}

/** Further than any place that is shown: so far lead the cells that nothing has moved to. */
const nowhere: f32 = -5e5;

/** Two rows of the field become the one between them. On the way to nowhere no other part of the picture may show. */
function mixRows(line: usize, above: usize, below: usize, cells: i32, down: f32): void {
  for (let cell = 0; cell < cells; cell++) {
    const place = <usize>cell << 2;
    const from = load<f32>(above + place);
    const to = load<f32>(below + place);
    const lost = min<f32>(from, to) < nowhere;
    store<f32>(line + place, lost ? 2 * nowhere : from + (to - from) * down);
  }
}

/**
 * Draws a rectangle of the weighed picture: each pixel shows the place that the field (cells wide, rows high) points to
 * from it, in its own cells. `open`: beyond the picture there is nothing, else its edge goes on. `line`: room for two
 * rows of the field.
 */
export function bend(
  source: usize, width: i32, height: i32, target: usize, left: i32, top: i32, wide: i32, high: i32,
  fieldX: usize, fieldY: usize, cells: i32, rows: i32, open: bool, line: usize,
): void {
  const perX = <f32>cells / <f32>width;
  const perY = <f32>rows / <f32>height;
  const lastX = <f32>width - 1;
  const lastY = <f32>height - 1;
  const lastCell = max<f32>(0, <f32>cells - 1.001);
  const lineY = line + (<usize>cells << 2);
  for (let y = 0; y < high; y++) {
    const atY = min<f32>(<f32>(top + y) * perY, max<f32>(0, <f32>rows - 1.001));
    const row = <i32>atY;
    const above = <usize>(row * cells) << 2;
    const below = <usize>(min(rows - 1, row + 1) * cells) << 2;
    mixRows(line, fieldX + above, fieldX + below, cells, atY - <f32>row);
    mixRows(lineY, fieldY + above, fieldY + below, cells, atY - <f32>row);
    for (let x = 0; x < wide; x++, target += 4) {
      const atX = min<f32>(<f32>(left + x) * perX, lastCell);
      const cell = <i32>atX;
      const across = atX - <f32>cell;
      const here = <usize>cell << 2;
      const beside = <usize>min(cells - 1, cell + 1) << 2;
      if (open && min<f32>(load<f32>(line + here), load<f32>(line + beside)) < nowhere) {
        store<u32>(target, 0);
        continue;
      }
      const awayX = load<f32>(line + here) * (1 - across) + load<f32>(line + beside) * across;
      const awayY = load<f32>(lineY + here) * (1 - across) + load<f32>(lineY + beside) * across;
      let fromX = <f32>(left + x) + awayX / perX;
      let fromY = <f32>(top + y) + awayY / perY;
      if (!open) {
        fromX = max<f32>(0, min<f32>(fromX, lastX));
        fromY = max<f32>(0, min<f32>(fromY, lastY));
      } else if (!(fromX > -1 && fromY > -1 && fromX < <f32>width && fromY < <f32>height)) {
        store<u32>(target, 0);
        continue;
      }
      put(target, between(source, width, height, fromX, fromY), 1);
    }
  }
}

/** Of a place that lies within the picture, 128 to a pixel */
@inline function within(source: usize, stride: usize, x: i32, y: i32): v128 {
  const at = source + <usize>(y >> 7) * stride + (<usize>(x >> 7) << 2);
  const upper = i16x8.extend_low_i8x16_u(v128.load64_zero(at));
  const lower = i16x8.extend_low_i8x16_u(v128.load64_zero(at + stride));
  const both = mixed(upper, lower, y & 127);
  return mixed(both, v128.shuffle<i64>(both, both, 1, 1), x & 127);
}

@inline function meanOf(sum: v128, part: f32): v128 {
  if (part == 1) return sum;
  const mean = f32x4.mul(f32x4.convert_i32x4_s(i32x4.extend_low_i16x8_s(sum)), f32x4.splat(part));
  const whole = i32x4.trunc_sat_f32x4_u(f32x4.add(mean, f32x4.splat(0.5)));
  return i16x8.narrow_i32x4_u(whole, whole);
}

/** How much of four neighbours lies within a side of the picture */
@inline function covered(edges: usize, side: usize, x: v128, y: f32): v128 {
  const edge = edges + 12 * side;
  const start = load<f32>(edge, 4) * (y + 0.5) + load<f32>(edge, 8) + 0.5;
  const far = f32x4.add(f32x4.mul(f32x4.splat(load<f32>(edge)), f32x4.add(x, f32x4.splat(0.5))), f32x4.splat(start));
  return f32x4.min(f32x4.splat(1), f32x4.max(f32x4.splat(0), far));
}

/**
 * Draws a rectangle of the weighed picture as it lies in perspective, `wide` a multiple of four. `matrix`: nine numbers
 * that lead from the rectangle's corner into the picture. `edges`: for each of the picture's four sides how far a place
 * lies within it, as numbers for x, y and 1; none (0) where it covers all. `across` × `down` places are looked at for
 * each pixel, so that what is drawn smaller stays smooth.
 */
export function project(
  source: usize, width: i32, height: i32, target: usize, wide: i32, high: i32,
  matrix: usize, edges: usize, across: i32, down: i32,
): void {
  const stride = <usize>width << 2;
  const none = f32x4.splat(0);
  const half = f32x4.splat(0.5);
  const fine = f32x4.splat(128);
  // The last pixel is the neighbour of the one before it.
  const lastX = f32x4.splat(max<f32>(0, <f32>width - 1.004));
  const lastY = f32x4.splat(max<f32>(0, <f32>height - 1.004));
  const part = <f32>1 / <f32>(across * down);
  const perX = f32x4.splat(load<f32>(matrix));
  const perXDown = f32x4.splat(load<f32>(matrix, 12));
  const perXAway = f32x4.splat(load<f32>(matrix, 24));
  const perY = load<f32>(matrix, 4);
  const perYDown = load<f32>(matrix, 16);
  const perYAway = load<f32>(matrix, 28);
  const start = load<f32>(matrix, 8);
  const startDown = load<f32>(matrix, 20);
  const startAway = load<f32>(matrix, 32);
  for (let y = 0; y < high; y++) {
    for (let x = 0; x < wide; x += 4, target += 16) {
      const columns = f32x4.add(f32x4.splat(<f32>x), f32x4(0, 1, 2, 3));
      let shares = f32x4.splat(1);
      if (edges) {
        shares = f32x4.mul(
          f32x4.mul(covered(edges, 0, columns, <f32>y), covered(edges, 1, columns, <f32>y)),
          f32x4.mul(covered(edges, 2, columns, <f32>y), covered(edges, 3, columns, <f32>y)),
        );
        if (!v128.any_true(f32x4.gt(shares, none))) {
          v128.store(target, none);
          continue;
        }
      }
      let first = none;
      let second = none;
      let third = none;
      let fourth = none;
      for (let j = 0; j < down; j++) {
        const atY = <f32>y + (<f32>j + 0.5) / <f32>down;
        const rowX = f32x4.splat(perY * atY + start);
        const rowY = f32x4.splat(perYDown * atY + startDown);
        const rowAway = f32x4.splat(perYAway * atY + startAway);
        for (let i = 0; i < across; i++) {
          const atX = f32x4.add(columns, f32x4.splat((<f32>i + 0.5) / <f32>across));
          const away = f32x4.div(f32x4.splat(1), f32x4.add(f32x4.mul(perXAway, atX), rowAway));
          const fromX = f32x4.sub(f32x4.mul(f32x4.add(f32x4.mul(perX, atX), rowX), away), half);
          const fromY = f32x4.sub(f32x4.mul(f32x4.add(f32x4.mul(perXDown, atX), rowY), away), half);
          const insideX = f32x4.max(none, f32x4.min(lastX, fromX));
          const insideY = f32x4.max(none, f32x4.min(lastY, fromY));
          const px = i32x4.trunc_sat_f32x4_s(f32x4.add(f32x4.mul(insideX, fine), half));
          const py = i32x4.trunc_sat_f32x4_s(f32x4.add(f32x4.mul(insideY, fine), half));
          first = i16x8.add(first, within(source, stride, i32x4.extract_lane(px, 0), i32x4.extract_lane(py, 0)));
          second = i16x8.add(second, within(source, stride, i32x4.extract_lane(px, 1), i32x4.extract_lane(py, 1)));
          third = i16x8.add(third, within(source, stride, i32x4.extract_lane(px, 2), i32x4.extract_lane(py, 2)));
          fourth = i16x8.add(fourth, within(source, stride, i32x4.extract_lane(px, 3), i32x4.extract_lane(py, 3)));
        }
      }
      put(target, meanOf(first, part), f32x4.extract_lane(shares, 0));
      put(target + 4, meanOf(second, part), f32x4.extract_lane(shares, 1));
      put(target + 8, meanOf(third, part), f32x4.extract_lane(shares, 2));
      put(target + 12, meanOf(fourth, part), f32x4.extract_lane(shares, 3));
    }
  }
}
