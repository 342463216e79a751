// The inner loops of bevels and grown shapes, on planes of one float a pixel. AssemblyScript: compiled to
// WebAssembly, not to JavaScript. All positions are addresses. Rows are written up to three pixels past their end,
// which the next row then covers: planes need that much room behind them.

/** Memory from here on belongs to the caller. */
export const heapBase: usize = __heap_base;

/** Distance in a plane without any seed */
const NOWHERE: f32 = 1e10;

@inline function at(plane: usize, place: i32): usize { return plane + (<usize>place << 2); }
@inline function read(plane: usize, place: i32): f32 { return load<f32>(at(plane, place)); }

/**
 * How far the edge of a shape lies from the middle of each pixel that the shape touches, outwards counting up: from
 * how much of the pixel is covered, and the direction in which the cover falls off.
 */
export function edgeOffsets(alpha: usize, offsets: usize, w: i32, h: i32): void {
  for (let y = 0; y < h; y++) {
    const above = max(y - 1, 0) * w;
    const row = y * w;
    const below = min(y + 1, h - 1) * w;
    for (let x = 0; x < w; x++) {
      const a = read(alpha, row + x);
      let offset: f32 = -0.5;
      if (a > 0 && a < 1) {
        const l = max(x - 1, 0);
        const r = min(x + 1, w - 1);
        const gx = read(alpha, above + r) + 2 * read(alpha, row + r) + read(alpha, below + r)
          - read(alpha, above + l) - 2 * read(alpha, row + l) - read(alpha, below + l);
        const gy = read(alpha, below + l) + 2 * read(alpha, below + x) + read(alpha, below + r)
          - read(alpha, above + l) - 2 * read(alpha, above + x) - read(alpha, above + r);
        offset = offsetInPixel(a, abs<f32>(gx), abs<f32>(gy));
      }
      store<f32>(at(offsets, row + x), offset);
    }
  }
}

/** Where a straight edge cuts off that much of a pixel. */
function offsetInPixel(a: f32, gx: f32, gy: f32): f32 {
  const steep = max<f32>(gx, gy);
  const length = sqrt<f32>(gx * gx + gy * gy);
  if (length == 0) return <f32>0.5 - a;
  const p = steep / length;
  const q = min<f32>(gx, gy) / length;
  // Beyond this cover the edge no longer cuts off just a corner.
  const corner = <f32>0.5 * q / p;
  if (a < corner) return <f32>0.5 * (p + q) - sqrt<f32>(2 * p * q * a);
  if (a < 1 - corner) return (<f32>0.5 - a) * p;
  return sqrt<f32>(2 * p * q * (1 - a)) - <f32>0.5 * (p + q);
}

/** The same seen from the shape's surroundings. */
export function turnOffsets(alpha: usize, offsets: usize, size: i32): void {
  for (let i = 0; i < size; i++) {
    const a = read(alpha, i);
    store<f32>(at(offsets, i), a > 0 && a < 1 ? -read(offsets, i) : <f32>-0.5);
  }
}

/**
 * For each pixel the nearest row of its column that holds a piece of the shape, or of its surroundings when `around`
 * is set; far outside the plane when there is none.
 */
export function nearestRows(alpha: usize, rows: usize, w: i32, h: i32, around: i32): void {
  const none = -(1 << 24);
  for (let y = 0; y < h; y++) {
    for (let x = 0; x < w; x++) {
      const i = y * w + x;
      const a = read(alpha, i);
      const set = around ? a < 1 : a > 0;
      store<i32>(at(rows, i), set ? y : y ? load<i32>(at(rows, i - w)) : none);
    }
  }
  for (let y = h - 2; y >= 0; y--) {
    for (let x = 0; x < w; x++) {
      const i = y * w + x;
      const below = load<i32>(at(rows, i + w));
      if (abs<i32>(below - y) < abs<i32>(load<i32>(at(rows, i)) - y)) store<i32>(at(rows, i), below);
    }
  }
}

/**
 * Distances from the middle of each pixel to the nearest piece, plus that piece's offset: along each row the lower
 * envelope of the parabolas that the columns stand for. Farther than `limit` nothing is measured. `room` holds three
 * doubles for each pixel of a row, and one more.
 */
export function measureRows(
  rows: usize, offsets: usize, distances: usize, w: i32, h: i32, limit: f32, room: usize,
): void {
  const most = min<f32>(limit, 8388608);
  const squares = room;
  const centres = room + (<usize>w << 3);
  const starts = centres + (<usize>w << 3);
  for (let y = 0; y < h; y++) {
    const row = y * w;
    let last: isize = -1;
    for (let x = 0; x < w; x++) {
      store<f32>(at(distances, row + x), NOWHERE);
      const g = <f64>abs<i32>(load<i32>(at(rows, row + x)) - y);
      if (g > <f64>most) continue;
      const square = g * g + <f64>x * <f64>x;
      let start: f64 = -Infinity;
      while (last >= 0) {
        const other = load<f64>(centres + (last << 3));
        start = (square - load<f64>(squares + (last << 3))) / (2 * (<f64>x - other));
        if (start > load<f64>(starts + (last << 3))) break;
        last -= 1;
        start = -Infinity;
      }
      last += 1;
      store<f64>(centres + (last << 3), <f64>x);
      store<f64>(squares + (last << 3), square);
      store<f64>(starts + (last << 3), start);
    }
    store<f64>(starts + ((last + 1) << 3), Infinity);
    for (let k: isize = 0; k <= last; k++) {
      const centre = load<f64>(centres + (k << 3));
      const down = <f32>(load<f64>(squares + (k << 3)) - centre * centre);
      const from = <i32>Math.max(0, Math.ceil(Math.max(load<f64>(starts + (k << 3)), centre - <f64>most)));
      const next = load<f64>(starts + ((k + 1) << 3));
      const to = <i32>Math.min(<f64>w, Math.min(Math.ceil(next), Math.floor(centre + <f64>most) + 1));
      const column = <i32>centre;
      const offset = read(offsets, load<i32>(at(rows, row + column)) * w + column);
      for (let x = from; x < to; x++) {
        const dx = <f32>(x - column);
        store<f32>(at(distances, row + x), sqrt<f32>(dx * dx + down) + offset);
      }
    }
  }
}

/** Means over 2 reach + 1 pixels across, the border standing for what lies beyond; four rows at a time. */
export function blurRows(source: usize, target: usize, w: i32, h: i32, reach: i32): void {
  const share = f32x4.splat(<f32>(1.0 / <f64>(2 * reach + 1)));
  for (let y = 0; y < h; y += 4) {
    const r0 = y * w;
    const r1 = min(y + 1, h - 1) * w;
    const r2 = min(y + 2, h - 1) * w;
    const r3 = min(y + 3, h - 1) * w;
    let sum = f32x4.mul(four(source, r0, r1, r2, r3, 0), f32x4.splat(<f32>(reach + 1)));
    for (let i = 1; i <= reach; i++) sum = f32x4.add(sum, four(source, r0, r1, r2, r3, min(i, w - 1)));
    for (let x = 0; x < w; x++) {
      const mean = f32x4.mul(sum, share);
      store<f32>(at(target, r0 + x), f32x4.extract_lane(mean, 0));
      store<f32>(at(target, r1 + x), f32x4.extract_lane(mean, 1));
      store<f32>(at(target, r2 + x), f32x4.extract_lane(mean, 2));
      store<f32>(at(target, r3 + x), f32x4.extract_lane(mean, 3));
      const entering = four(source, r0, r1, r2, r3, min(x + reach + 1, w - 1));
      sum = f32x4.add(sum, f32x4.sub(entering, four(source, r0, r1, r2, r3, max(x - reach, 0))));
    }
  }
}

@inline function four(plane: usize, r0: i32, r1: i32, r2: i32, r3: i32, x: i32): v128 {
  const first = f32x4.splat(read(plane, r0 + x));
  const second = f32x4.replace_lane(first, 1, read(plane, r1 + x));
  return f32x4.replace_lane(f32x4.replace_lane(second, 2, read(plane, r2 + x)), 3, read(plane, r3 + x));
}

/** The same downwards; `sums` holds one float for each column, and three more. */
export function blurColumns(source: usize, target: usize, w: i32, h: i32, reach: i32, sums: usize): void {
  const share = f32x4.splat(<f32>(1.0 / <f64>(2 * reach + 1)));
  const first = f32x4.splat(<f32>(reach + 1));
  for (let x = 0; x < w; x += 4) {
    let sum = f32x4.mul(v128.load(at(source, x)), first);
    for (let i = 1; i <= reach; i++) sum = f32x4.add(sum, v128.load(at(source, min(i, h - 1) * w + x)));
    v128.store(at(sums, x), sum);
  }
  for (let y = 0; y < h; y++) {
    const row = at(target, y * w);
    const entering = at(source, min(y + reach + 1, h - 1) * w);
    const leaving = at(source, max(y - reach, 0) * w);
    for (let x = 0; x < w; x += 4) {
      const sum = v128.load(at(sums, x));
      v128.store(at(row, x), f32x4.mul(sum, share));
      const change = f32x4.sub(v128.load(at(entering, x)), v128.load(at(leaving, x)));
      v128.store(at(sums, x), f32x4.add(sum, change));
    }
  }
}

/**
 * A bevel's profile and how much of each pixel its light covers, from the distances to the shape's edge. Styles:
 * 0 inner, 1 emboss, 2 pillow, 3 outer. `profile`: a table of heights. With `fades` the light runs out softly,
 * otherwise it ends at the slope's foot.
 */
export function raiseSlopes(
  alpha: usize, toEdge: usize, toShape: usize, height: usize, cover: usize, size: i32,
  style: i32, slope: f32, profile: usize, fades: i32,
): void {
  const foot = style == 3 ? slope : slope / 2;
  const end = style == 3 ? slope + 1 : slope;
  const fall: f32 = <f32>1 / (end - <f32>0.6 * foot);
  for (let i = 0; i < size; i++) {
    const a = read(alpha, i);
    // Signed distance from the edge, positive inside
    const r = a < 1 ? -read(toShape, i) : read(toEdge, i);
    let t: f32 = 0;
    let m = a;
    if (style == 0) t = r / slope;
    else {
      let ground: f32 = 0;
      if (fades) {
        const near = min<f32>(max<f32>((r + end) * fall, 0), 1);
        ground = near * near * (3 - 2 * near);
      } else if (r > -foot - 1) ground = 1;
      if (style == 3) {
        t = 1 + min<f32>(0, r / slope);
        m = (1 - a) * ground;
      } else {
        t = style == 1 ? r / slope + <f32>0.5 : abs<f32>(r) * 2 / slope;
        m = max<f32>(a, ground);
      }
    }
    store<f32>(at(height, i), lookUp(profile, t));
    store<f32>(at(cover, i), m);
  }
}

/** A value of 0..1 looked up in a table of 1025 floats. */
@inline function lookUp(table: usize, value: f32): f32 {
  const place = min<f32>(max<f32>(value, 0), 1) * 1024;
  const low = min(<i32>place, 1023);
  const from = read(table, low);
  return from + (read(table, low + 1) - from) * (place - <f32>low);
}

/**
 * How strongly the slopes of a surface are lit and shaded. `gloss`: the shade for a cosine of -1..1; `steepness`
 * multiplies the slope; the last three are the light's direction.
 */
export function lightSlopes(
  height: usize, cover: usize, highlight: usize, shadow: usize, w: i32, h: i32,
  gloss: usize, steepness: f32, lx: f32, ly: f32, lz: f32,
): void {
  const flat = lookUp(gloss, (lz + 1) / 2);
  const brighter: f32 = 1 / max<f32>(0.05, 1 - flat);
  const darker: f32 = 1.6 / max<f32>(0.05, flat + 1);
  for (let y = 0; y < h; y++) {
    const row = y * w;
    const up = y ? row - w : row;
    const down = y < h - 1 ? row + w : row;
    for (let x = 0; x < w; x++) {
      const m = read(cover, row + x);
      let light: f32 = 0;
      let shade: f32 = 0;
      if (m > 0) {
        const gx = (read(height, row + min(x + 1, w - 1)) - read(height, row + max(x - 1, 0))) * steepness;
        const gy = (read(height, down + x) - read(height, up + x)) * steepness;
        if (gx != 0 || gy != 0) {
          const cosine = (lz - gx * lx - gy * ly) / sqrt<f32>(gx * gx + gy * gy + 1);
          const lit = lookUp(gloss, (cosine + 1) / 2);
          if (lit > flat) light = min<f32>(1, (lit - flat) * brighter) * m;
          else shade = min<f32>(1.6, (flat - lit) * darker) * m;
        }
      }
      store<f32>(at(highlight, row + x), light);
      store<f32>(at(shadow, row + x), shade);
    }
  }
}

/** 0..1 for a point of the lattice. The second product is made in doubles and cut to 32 bits afterwards. */
export function latticeHash(x: i32, y: i32): f64 {
  const n = x * 374761393 + y * 668265263;
  const mixed = <i32>(<i64>(<f64>(n ^ (n >>> 13)) * 1274126177));
  return <f64>(<u32>(mixed ^ (mixed >>> 16))) / 4294967295;
}

/** The lattice smoothed to hills, 0..1 */
export function valueNoise(x: f64, y: f64): f64 {
  const i = <i32>Math.floor(x);
  const j = <i32>Math.floor(y);
  const f = x - <f64>i;
  const g = y - <f64>j;
  const sx = f * f * (3 - 2 * f);
  const sy = g * g * (3 - 2 * g);
  const a = latticeHash(i, j);
  const b = latticeHash(i + 1, j);
  const c = latticeHash(i, j + 1);
  const d = latticeHash(i + 1, j + 1);
  return a + (b - a) * sx + (c - a) * sy + (a - b - c + d) * sx * sy;
}

/** The points of the nine cells around the last one asked for: neighbouring pixels mostly share them. */
const points: usize = memory.data(18 * 8);
let cellLeft: i32 = i32.MIN_VALUE;
let cellTop: i32 = i32.MIN_VALUE;

/** Distance to the nearest of the points scattered one a cell: the creases between them are the grain. */
function leatherGrain(s: f64, t: f64): f64 {
  const left = <i32>Math.floor(s);
  const top = <i32>Math.floor(t);
  if (left != cellLeft || top != cellTop) {
    cellLeft = left;
    cellTop = top;
    let place = points;
    for (let j = top - 1; j <= top + 1; j++) {
      for (let i = left - 1; i <= left + 1; i++) {
        store<f64>(place, <f64>i + latticeHash(i, j));
        store<f64>(place + 8, <f64>j + latticeHash(j, i + 7));
        place += 16;
      }
    }
  }
  let nearest: f64 = 81;
  for (let place = points; place < points + 18 * 8; place += 16) {
    const dx = load<f64>(place) - s;
    const dy = load<f64>(place + 8) - t;
    const distance = dx * dx + dy * dy;
    if (distance < nearest) nearest = distance;
  }
  return Math.sqrt(nearest);
}

/** The height of a surface at a pixel. Kinds: 1 paper, 2 linen, 3 leather, 4 canvas, 5 grain. */
export function surfaceHeight(kind: i32, x: i32, y: i32, cell: f64): f64 {
  const u = <f64>x / Math.max(1, cell);
  const v = <f64>y / Math.max(1, cell);
  switch (kind) {
    case 1:
      return 0.6 * valueNoise(2 * u, 2 * v) + 0.4 * valueNoise(7 * u, 7 * v);
    case 2: {
      const warp = 0.5 + 0.5 * Math.sin(6.3 * u + 2 * valueNoise(u, 3 * v));
      const weft = 0.5 + 0.5 * Math.sin(6.3 * v + 2 * valueNoise(3 * u, v));
      return (warp + weft) / 2;
    }
    case 3:
      return 0.85 * Math.min(1, 1.3 * leatherGrain(0.55 * u, 0.55 * v)) + 0.15 * valueNoise(3 * u, 3 * v);
    case 4: {
      const over = <i32>Math.floor(0.7 * u + Math.floor(0.7 * v)) & 1;
      return 0.5 + 0.5 * Math.sin(4.4 * (over ? u : v));
    }
    case 5:
      return 0.5 * valueNoise(u, v) + 0.3 * valueNoise(3.1 * u, 3.1 * v) + 0.2 * latticeHash(x, y);
    default:
      return 0;
  }
}

/** Adds the relief to a plane wherever `alpha`, 0..1, is more than a trace; `left`, `top`: where it begins. */
export function addSurface(
  plane: usize, alpha: usize, w: i32, h: i32, kind: i32, left: i32, top: i32, cell: f64, amount: f64,
): void {
  for (let y = 0; y < h; y++) {
    for (let x = 0; x < w; x++) {
      const i = y * w + x;
      if (read(alpha, i) <= 0.02) continue;
      store<f32>(at(plane, i), read(plane, i) + <f32>(amount * surfaceHeight(kind, x - left, y - top, cell)));
    }
  }
}
