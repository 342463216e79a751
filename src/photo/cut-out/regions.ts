/** Regions along the long side of a picture */
const across = 20;
const rounds = 5;
/** Difference in colour, 0..255, that counts as much as lying a region's width away */
const compactness = 25;

export interface Regions {
  /** The region of each pixel */
  readonly of: Uint16Array;
  readonly count: number;
  /** Six a region: the sums of red, green, blue, x and y over its pixels, and how many they are */
  readonly sums: Float64Array;
}

/** Divides a small picture (RGBA) into a few hundred regions, each of about one colour. */
export function regionsOf(data: Uint8ClampedArray, w: number, h: number): Regions {
  const step = Math.max(w, h) / across;
  const columns = Math.max(1, Math.round(w / step));
  const rows = Math.max(1, Math.round(h / step));
  const columnOf = Int32Array.from({ length: w }, (_, x) => Math.floor((x * columns) / w));
  const rowOf = Int32Array.from({ length: h }, (_, y) => Math.floor((y * rows) / h));
  const count = columns * rows;
  const of = new Uint16Array(w * h);
  const sums = new Float64Array(count * 6);
  const centres = new Float64Array(count * 5);
  const collect = () => {
    sums.fill(0);
    for (let y = 0, i = 0; y < h; y++)
      for (let x = 0; x < w; x++, i++) {
        const at = 6 * of[i];
        sums[at] += data[4 * i];
        sums[at + 1] += data[4 * i + 1];
        sums[at + 2] += data[4 * i + 2];
        sums[at + 3] += x;
        sums[at + 4] += y;
        sums[at + 5]++;
      }
    for (let region = 0; region < count; region++)
      for (let part = 0; part < 5 && sums[6 * region + 5]; part++)
        centres[5 * region + part] = sums[6 * region + part] / sums[6 * region + 5];
  };

  for (let i = 0; i < of.length; i++) of[i] = rowOf[Math.floor(i / w)] * columns + columnOf[i % w];
  collect();
  const spread = (compactness / step) ** 2;
  for (let round = 0; round < rounds; round++) {
    for (let y = 0, i = 0; y < h; y++) {
      const top = Math.max(0, rowOf[y] - 1);
      const bottom = Math.min(rows - 1, rowOf[y] + 1);
      for (let x = 0; x < w; x++, i++) {
        const left = Math.max(0, columnOf[x] - 1);
        const right = Math.min(columns - 1, columnOf[x] + 1);
        let least = Infinity;
        for (let row = top; row <= bottom; row++)
          for (let region = row * columns + left; region <= row * columns + right; region++) {
            const red = data[4 * i] - centres[5 * region];
            const green = data[4 * i + 1] - centres[5 * region + 1];
            const blue = data[4 * i + 2] - centres[5 * region + 2];
            const dx = x - centres[5 * region + 3];
            const dy = y - centres[5 * region + 4];
            const distance = red * red + green * green + blue * blue + spread * (dx * dx + dy * dy);
            if (distance >= least) continue;
            least = distance;
            of[i] = region;
          }
      }
    }
    collect();
  }
  return { of, count, sums };
}
