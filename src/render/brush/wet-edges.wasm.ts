// Lets paint dry from its rims inwards. AssemblyScript: compiled to WebAssembly, not to JavaScript.

/** Memory from here on belongs to the caller. */
export const heapBase: usize = __heap_base;

@inline function at(plane: usize, place: i32): usize { return plane + (<usize>place << 2); }

/**
 * Changes the alpha of pixels (red, green, blue and alpha, a byte each). `washes`: what each alpha becomes as an even
 * wash. `own` and `across` are planes of a float a pixel, `sums` is a row of them; rows are read and written up to
 * three pixels past their end, so all need that much room behind them.
 */
export function wetEdges(
  pixels: usize, width: i32, height: i32, reach: i32, washes: usize,
  own: usize, across: usize, sums: usize, thinned: f32, pooled: f32,
): void {
  for (let i = 0; i < width * height; i++) {
    const alpha = load<u8>(at(pixels, i), 3);
    store<f32>(at(own, i), load<f32>(at(washes, alpha)));
  }
  for (let y = 0; y < height; y++) blurRow(at(own, y * width), at(across, y * width), width, reach);

  const last = height - 1;
  memory.fill(sums, 0, (<usize>width << 2) + 16);
  for (let y = -reach; y <= reach; y++) {
    const row = at(across, min(last, max(0, y)) * width);
    for (let x = 0; x < width; x += 4)
      v128.store(at(sums, x), f32x4.add(v128.load(at(sums, x)), v128.load(at(row, x))));
  }
  const count = 2 * reach + 1;
  const share = f32x4.splat(1 / <f32>count);
  const alphas = i32x4.splat(0xff000000);
  for (let y = 0; y < height; y++) {
    const entering = at(across, min(last, y + reach + 1) * width);
    const leaving = at(across, max(0, y - reach) * width);
    for (let x = 0; x < width; x += 4) {
      const place = y * width + x;
      const alpha = v128.load(at(own, place));
      const sum = v128.load(at(sums, x));
      const over = f32x4.pmax(f32x4.sub(alpha, f32x4.mul(sum, share)), f32x4.splat(0));
      const left = f32x4.add(f32x4.mul(alpha, f32x4.splat(thinned)), f32x4.mul(over, f32x4.splat(pooled)));
      const dried = i32x4.trunc_sat_f32x4_u(f32x4.nearest(f32x4.pmin(left, f32x4.splat(255))));
      const painted = v128.and(alphas, f32x4.gt(alpha, f32x4.splat(0)));
      const before = v128.load(at(pixels, place));
      v128.store(at(pixels, place), v128.bitselect(i32x4.shl(dried, 24), before, painted));
      const change = f32x4.sub(v128.load(at(entering, x)), v128.load(at(leaving, x)));
      v128.store(at(sums, x), f32x4.add(sum, change));
    }
  }
}

/**
 * Makes pixels of one colour from alphas that lie three to a pixel: in its red those of the first third, in its green of
 * the second, in its blue of the last.
 */
export function unfold(folded: usize, pixels: usize, third: i32, colour: i32): void {
  const paint = i32x4.splat(colour);
  for (let part = 0; part < 3; part++) {
    const to = at(pixels, part * third);
    for (let i = 0; i < third; i += 4) {
      const alpha = i32x4.shl(i32x4.shr_u(v128.load(at(folded, i)), 8 * part), 24);
      v128.store(at(to, i), v128.or(alpha, paint));
    }
  }
}

/** The mean of so many pixels on either side */
function blurRow(from: usize, to: usize, width: i32, reach: i32): void {
  const count = 2 * reach + 1;
  const share = 1 / <f64>count;
  const end = width - 1;
  const before = reach + 1;
  let sum = <f64>before * load<f32>(from);
  for (let step = 1; step <= reach; step++) sum += load<f32>(at(from, min(end, step)));
  for (let x = 0; x < width; x++) {
    store<f32>(at(to, x), <f32>(sum * share));
    sum += <f64>load<f32>(at(from, min(end, x + reach + 1))) - <f64>load<f32>(at(from, max(0, x - reach)));
  }
}
