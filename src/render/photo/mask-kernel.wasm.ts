// Paints the dabs of mask brushes, four pixels at a time. AssemblyScript: compiled to WebAssembly, not to JavaScript.

import { all } from "../../base/lanes.wasm";

/** Memory from here on belongs to the caller. */
export const heapBase: usize = __heap_base;

/**
 * Lays a stroke into a field of weights, a float a pixel, whose first row is row `top` of the picture. A dab is a pair
 * of floats, the pixel of its middle. `near` has room for a row of floats and one block more.
 */
export function paintDabs(
  field: usize, width: i32, top: i32, rows: i32,
  dabs: usize, count: i32, radius: f32, core: f32, erase: bool, near: usize,
): void {
  const far = radius * radius;
  const end = dabs + (<usize>count << 3);
  for (let at = near; at < near + (<usize>width << 2) + 16; at += 16) v128.store(at, all(far));
  for (let row = 0; row < rows; row++) {
    const y = <f32>(top + row);
    let first = width;
    let last = -1;
    for (let dab = dabs; dab < end; dab += 8) {
      const down = y - load<f32>(dab, 4);
      const left = far - down * down;
      if (left < 0) continue;
      const middle = load<f32>(dab);
      const half = sqrt<f32>(left);
      const from = max<i32>(0, <i32>ceil<f32>(middle - half));
      const to = min<i32>(width - 1, <i32>floor<f32>(middle + half));
      if (from > to) continue;
      first = min(first, from);
      last = max(last, to);
      const away = all(down * down);
      let across = f32x4.sub(f32x4.add(all(<f32>from), f32x4(0, 1, 2, 3)), all(middle));
      for (let x = from; x <= to; x += 4) {
        const at = near + (<usize>x << 2);
        const distance = f32x4.add(f32x4.mul(across, across), away);
        v128.store(at, f32x4.pmin(v128.load(at), distance));
        across = f32x4.add(across, all(4));
      }
    }
    if (last < 0) continue;
    // What was measured past the row's end would be painted into the next one.
    v128.store(near + (<usize>width << 2), all(far));
    const line = field + (<usize>(row * width) << 2);
    for (let x = first; x <= last; x += 4) {
      const at = near + (<usize>x << 2);
      const way = f32x4.div(f32x4.sub(f32x4.sqrt(v128.load(at)), all(core)), all(radius - core));
      const t = f32x4.pmin(f32x4.pmax(way, all(0)), all(1));
      const gone = f32x4.mul(f32x4.mul(t, t), f32x4.sub(all(3), f32x4.add(t, t)));
      const to = line + (<usize>x << 2);
      const before = v128.load(to);
      v128.store(to, erase ? f32x4.pmin(before, gone) : f32x4.pmax(before, f32x4.sub(all(1), gone)));
      v128.store(at, all(far));
    }
  }
}
