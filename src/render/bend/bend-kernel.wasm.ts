// Draws a bent picture. AssemblyScript: compiled to WebAssembly, not to JavaScript.

/** Memory from here on belongs to the caller. */
export const heapBase: usize = __heap_base;

@inline function colourAt(pixel: usize): v128 {
  const bytes = v128.load32_zero(pixel);
  return f32x4.convert_i32x4_u(i32x4.extend_low_i16x8_u(i16x8.extend_low_i8x16_u(bytes)));
}

/** A colour counts as much as it can be seen; the last lane adds up how much that is. */
@inline function weighed(pixel: usize, weight: f32): v128 {
  const colour = colourAt(pixel);
  const seen = f32x4.splat(f32x4.extract_lane(colour, 3) * weight);
  return f32x4.mul(f32x4.replace_lane(colour, 3, 1), seen);
}

@inline function mixed(plane: usize, a: i32, b: i32, c: i32, d: i32, across: f32, down: f32): f32 {
  const above = load<f32>(plane + (<usize>a << 2)) * (1 - across) + load<f32>(plane + (<usize>b << 2)) * across;
  const below = load<f32>(plane + (<usize>c << 2)) * (1 - across) + load<f32>(plane + (<usize>d << 2)) * across;
  return above * (1 - down) + below * down;
}

/**
 * Draws a rectangle of the picture: each pixel shows the place that the field (cells wide, high) points to from it, in
 * its own cells. Pixels are red, green, blue and alpha, a byte each. `open`: beyond the picture there is nothing, else
 * its edge goes on.
 */
export function bend(
  source: usize, width: i32, height: i32, target: usize, left: i32, top: i32, wide: i32, high: i32,
  fieldX: usize, fieldY: usize, cells: i32, rows: i32, open: bool,
): void {
  const perX = <f32>cells / <f32>width;
  const perY = <f32>rows / <f32>height;
  const lastX = max<f32>(0, <f32>width - 1.001);
  const lastY = max<f32>(0, <f32>height - 1.001);
  const lastCell = max<f32>(0, <f32>cells - 1.001);
  for (let y = 0; y < high; y++) {
    const atY = min<f32>(<f32>(top + y) * perY, max<f32>(0, <f32>rows - 1.001));
    const row = <i32>atY;
    const line = row * cells;
    const next = min(rows - 1, row + 1) * cells;
    const down = atY - <f32>row;
    for (let x = 0; x < wide; x++, target += 4) {
      const atX = min<f32>(<f32>(left + x) * perX, lastCell);
      const cell = <i32>atX;
      const beside = min(cells - 1, cell + 1);
      const across = atX - <f32>cell;
      const awayX = mixed(fieldX, line + cell, line + beside, next + cell, next + beside, across, down);
      const awayY = mixed(fieldY, line + cell, line + beside, next + cell, next + beside, across, down);
      if (awayX == 0 && awayY == 0) {
        store<u32>(target, load<u32>(source + (<usize>((top + y) * width + left + x) << 2)));
        continue;
      }
      let fromX = <f32>(left + x) + awayX / perX;
      let fromY = <f32>(top + y) + awayY / perY;
      if (!open) {
        fromX = max<f32>(0, min<f32>(fromX, lastX));
        fromY = max<f32>(0, min<f32>(fromY, lastY));
      } else if (fromX <= -1 || fromY <= -1 || fromX >= <f32>width || fromY >= <f32>height) {
        store<u32>(target, 0);
        continue;
      }
      const column = <i32>floor<f32>(fromX);
      const start = <i32>floor<f32>(fromY);
      const u = fromX - <f32>column;
      const v = fromY - <f32>start;
      let sum = f32x4.splat(0);
      for (let lower = 0; lower < 2; lower++) {
        if (start + lower < 0 || start + lower >= height) continue;
        const share = lower ? v : 1 - v;
        const at = source + (<usize>((start + lower) * width) << 2);
        if (column >= 0) sum = f32x4.add(sum, weighed(at + (<usize>column << 2), (1 - u) * share));
        if (column + 1 < width) sum = f32x4.add(sum, weighed(at + (<usize>(column + 1) << 2), u * share));
      }
      const seen = f32x4.extract_lane(sum, 3);
      if (seen <= 0) {
        store<u32>(target, 0);
        continue;
      }
      const colour = f32x4.replace_lane(f32x4.div(sum, f32x4.splat(seen)), 3, seen);
      const whole = i32x4.trunc_sat_f32x4_u(f32x4.add(colour, f32x4.splat(0.5)));
      const short = i16x8.narrow_i32x4_u(whole, whole);
      store<i32>(target, i32x4.extract_lane(i8x16.narrow_i16x8_u(short, short), 0));
    }
  }
}
