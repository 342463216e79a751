// Looks for patches that continue a picture, and mixes them. AssemblyScript: compiled to WebAssembly, not to JavaScript.

/** Memory from here on belongs to the caller. */
export const heapBase: usize = __heap_base;

let width: i32 = 0;
let height: i32 = 0;
let colours: usize = 0;
let shares: usize = 0;
let marks: usize = 0;
let centres: usize = 0;
let centreCount: i32 = 0;
let field: usize = 0;
let targets: usize = 0;
let targetCount: i32 = 0;
let distances: usize = 0;
let weights: usize = 0;
let sums: usize = 0;

let state: f64 = 0;

export function seed(value: f64): void {
  state = value;
}

@inline function draw(): f64 {
  state = <f64>(<i32>(<i64>(state * 1103515245.0 + 12345.0)) & 0x7fffffff);
  return state / 2147483647.0;
}

/** The planes of a level, as `Planes` describes them */
export function open(
  wide: i32, high: i32, colourPlane: usize, sharePlane: usize, markPlane: usize, centreList: usize, someCentres: i32,
  fieldPlane: usize, targetList: usize, someTargets: i32, distanceList: usize, weightList: usize, sumPlane: usize,
): void {
  width = wide;
  height = high;
  colours = colourPlane;
  shares = sharePlane;
  marks = markPlane;
  centres = centreList;
  centreCount = someCentres;
  field = fieldPlane;
  targets = targetList;
  targetCount = someTargets;
  distances = distanceList;
  weights = weightList;
  sums = sumPlane;
}

@inline function markOf(place: i32): i32 { return load<u8>(marks + <usize>place); }
@inline function matchOf(place: i32): i32 { return load<i32>(field + (<usize>place << 2)); }

/** Squared differences of the patches around two pixels; at least `bound` when it is no less than that. */
function distance(target: i32, x: i32, y: i32, centre: i32, bound: f64): f64 {
  const left = max(-3, -x);
  const right = min(3, width - 1 - x);
  const bottom = min(3, height - 1 - y);
  let total: f64 = 0;
  for (let row = max(-3, -y); row <= bottom; row++) {
    const start = target + row * width + left;
    let from = colours + (<usize>start << 4);
    let to = colours + (<usize>(centre + row * width + left) << 4);
    let share = shares + (<usize>start << 2);
    let line = f32x4.splat(0);
    for (let column = left; column <= right; column++) {
      const away = f32x4.sub(v128.load(from), v128.load(to));
      line = f32x4.add(line, f32x4.mul(f32x4.mul(away, away), f32x4.splat(load<f32>(share))));
      from += 16;
      to += 16;
      share += 4;
    }
    total +=
      <f64>f32x4.extract_lane(line, 0) + <f64>f32x4.extract_lane(line, 1) + <f64>f32x4.extract_lane(line, 2);
    if (total >= bound) return total;
  }
  return total;
}

/** Gives each target a match that can be copied, and measures all of them. */
export function repair(): void {
  for (let place = 0; place < targetCount; place++) {
    const target = load<i32>(targets + (<usize>place << 2));
    let match = matchOf(target);
    if (!(markOf(match) & 1)) {
      match = load<i32>(centres + (<usize>min(centreCount - 1, <i32>floor(draw() * <f64>centreCount)) << 2));
      store<i32>(field + (<usize>target << 2), match);
    }
    store<f64>(distances + (<usize>place << 3), distance(target, target % width, target / width, match, Infinity));
  }
}

export function search(rounds: i32): void {
  repair();
  for (let round = 0; round < rounds; round++) {
    const back = round & 1;
    for (let place = 0; place < targetCount; place++) improve(back ? targetCount - 1 - place : place, back ? 1 : -1);
  }
}

/** `side`: on which side the neighbours lie that have been improved already */
function improve(place: i32, side: i32): void {
  const target = load<i32>(targets + (<usize>place << 2));
  const x = target % width;
  const y = target / width;
  let best = matchOf(target);
  let least = load<f64>(distances + (<usize>place << 3));
  for (let down = 0; down < 2; down++) {
    const along = down ? y + side : x + side;
    if (along < 0 || along >= (down ? height : width)) continue;
    const step = down ? side * width : side;
    if (!(markOf(target + step) & 2)) continue;
    const match = matchOf(target + step) - step;
    if (match < 0 || match >= width * height || !(markOf(match) & 1)) continue;
    const found = distance(target, x, y, match, least);
    if (found >= least) continue;
    least = found;
    best = match;
  }
  const middleX = best % width;
  const middleY = best / width;
  for (let radius = max(width, height); radius >= 1; radius /= 2) {
    const across = <i32>floor((draw() * 2 - 1) * <f64>radius + 0.5);
    const down = <i32>floor((draw() * 2 - 1) * <f64>radius + 0.5);
    const match =
      max(3, min(height - 4, middleY + down)) * width + max(3, min(width - 4, middleX + across));
    if (!(markOf(match) & 1)) continue;
    const found = distance(target, x, y, match, least);
    if (found >= least) continue;
    least = found;
    best = match;
  }
  store<i32>(field + (<usize>target << 2), best);
  store<f64>(distances + (<usize>place << 3), least);
}

/** Every pixel of the hole becomes the mean of what the patches over it show there, by their weights. */
export function vote(): void {
  for (let place = 0; place < targetCount; place++) {
    const target = load<i32>(targets + (<usize>place << 2));
    const match = matchOf(target);
    const x = target % width;
    const y = target / width;
    const weight = f32x4.splat(load<f32>(weights + (<usize>place << 2)));
    const right = min(3, width - 1 - x);
    const bottom = min(3, height - 1 - y);
    for (let row = max(-3, -y); row <= bottom; row++) {
      for (let column = max(-3, -x); column <= right; column++) {
        const step = row * width + column;
        if (!(markOf(target + step) & 4)) continue;
        const sum = sums + (<usize>(target + step) << 4);
        const colour = v128.load(colours + (<usize>(match + step) << 4));
        v128.store(sum, f32x4.add(v128.load(sum), f32x4.mul(weight, colour)));
      }
    }
  }
  for (let place = 0; place < targetCount; place++) {
    const target = load<i32>(targets + (<usize>place << 2));
    const sum = sums + (<usize>target << 4);
    const whole = load<f32>(sum, 12);
    if (whole > 0) v128.store(colours + (<usize>target << 4), f32x4.div(v128.load(sum), f32x4.splat(whole)));
    v128.store(sum, f32x4.splat(0));
  }
}
