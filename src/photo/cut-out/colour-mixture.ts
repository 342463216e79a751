/** Red, green and blue of each pixel, 0..255 */
export type Colours = Float32Array;

/** A cloud of colours: `mean`, the inverse of its covariance row by row, and the log of its height in the middle */
export interface ColourComponent {
  /** Share of all pixels that the mixture was made of */
  readonly w: number;
  readonly mean: readonly number[];
  readonly inv: readonly number[];
  readonly logNorm: number;
}

export type ColourMixture = readonly ColourComponent[];

const clusters = 5;
const rounds = 6;

function fitGaussian(colours: Colours, members: Int32Array, w: number): ColourComponent {
  const n = members.length || 1;
  let [red, green, blue] = [0, 0, 0];
  for (const pixel of members) {
    red += colours[3 * pixel];
    green += colours[3 * pixel + 1];
    blue += colours[3 * pixel + 2];
  }
  const mean = [red / n, green / n, blue / n] as const;
  let [rr, rg, rb, gg, gb, bb] = [0, 0, 0, 0, 0, 0];
  for (const pixel of members) {
    const r = colours[3 * pixel] - mean[0];
    const g = colours[3 * pixel + 1] - mean[1];
    const b = colours[3 * pixel + 2] - mean[2];
    rr += r * r;
    rg += r * g;
    rb += r * b;
    gg += g * g;
    gb += g * b;
    bb += b * b;
  }
  // A little width, so that one flat colour is a cloud too.
  [rr, rg, rb, gg, gb, bb] = [rr / n + 0.01, rg / n, rb / n, gg / n + 0.01, gb / n, bb / n + 0.01];
  const cofactors = [gg * bb - gb * gb, rb * gb - rg * bb, rg * gb - rb * gg] as const;
  const determinant = rr * cofactors[0] + rg * cofactors[1] + rb * cofactors[2] || 1e-9;
  const inv = [
    ...cofactors,
    cofactors[1],
    rr * bb - rb * rb,
    rg * rb - rr * gb,
    cofactors[2],
    rg * rb - rr * gb,
    rr * gg - rg * rg,
  ].map((value) => value / determinant);
  return { w, mean, inv, logNorm: -0.5 * Math.log(Math.max(1e-12, determinant)) };
}

/** Up to five clouds for the colours of those pixels, which are given in the order of the picture. */
export function fitColourMixture(colours: Colours, members: Int32Array): ColourMixture {
  const n = members.length;
  if (!n) return [];
  const seeds = Float64Array.from({ length: clusters * 3 }, (_, i) => {
    const member = members[Math.floor(((Math.floor(i / 3) + 0.5) / clusters) * n)];
    return colours[3 * member + (i % 3)];
  });
  const nearest = new Uint8Array(n);
  const sums = new Float64Array(clusters * 4);
  for (let round = 0; round < rounds; round++) {
    sums.fill(0);
    for (let i = 0; i < n; i++) {
      const at = 3 * members[i];
      const [r, g, b] = [colours[at], colours[at + 1], colours[at + 2]];
      let best = 0;
      let least = Infinity;
      for (let cluster = 0; cluster < clusters; cluster++) {
        const dr = r - seeds[3 * cluster];
        const dg = g - seeds[3 * cluster + 1];
        const db = b - seeds[3 * cluster + 2];
        const distance = dr * dr + dg * dg + db * db;
        if (distance < least) {
          least = distance;
          best = cluster;
        }
      }
      nearest[i] = best;
      sums[4 * best] += r;
      sums[4 * best + 1] += g;
      sums[4 * best + 2] += b;
      sums[4 * best + 3] += 1;
    }
    for (let cluster = 0; cluster < clusters; cluster++) {
      const count = sums[4 * cluster + 3];
      for (let part = 0; part < 3 && count; part++)
        seeds[3 * cluster + part] = sums[4 * cluster + part] / count;
    }
  }
  return Array.from({ length: clusters }, (_, cluster) =>
    members.filter((_member, i) => nearest[i] === cluster),
  )
    .filter(({ length }) => length > 4)
    .map((own) => fitGaussian(colours, own, own.length / n));
}

/** How badly a colour fits the mixture; never more than about 69 */
export function mixtureNegLogLikelihood(mixture: ColourMixture, r: number, g: number, b: number): number {
  let likelihood = 0;
  for (const { w, mean, inv, logNorm } of mixture) {
    const dr = r - mean[0];
    const dg = g - mean[1];
    const db = b - mean[2];
    const distance =
      dr * (inv[0] * dr + inv[1] * dg + inv[2] * db) +
      dg * (inv[3] * dr + inv[4] * dg + inv[5] * db) +
      db * (inv[6] * dr + inv[7] * dg + inv[8] * db);
    const exponent = logNorm - 0.5 * distance;
    // Less than this is lost beside the floor below, and most clouds are that far away.
    if (exponent > -80) likelihood += w * Math.exp(exponent);
  }
  return -Math.log(Math.max(likelihood, 1e-30));
}
