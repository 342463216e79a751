/** What new red, green and blue take of the old red, green, blue and of 1, row by row. */
export type ColourMatrix = readonly number[];

const light = [0.2126, 0.7152, 0.0722];

/** Every channel times `factor`, plus the same or an own amount. */
export function perChannel(factor: number, plus: number | readonly number[] = 0): ColourMatrix {
  const [r, g, b] = typeof plus === "number" ? [plus, plus, plus] : (plus as [number, number, number]);
  return [factor, 0, 0, r, 0, factor, 0, g, 0, 0, factor, b];
}

/** Moves the channels away from the pixel's light (above 1) or towards it. */
export function aroundLight(factor: number): ColourMatrix {
  return [0, 1, 2].flatMap((to) => [
    ...light.map((weight, from) => weight * (1 - factor) + (from === to ? factor : 0)),
    0,
  ]);
}

export function sepiaMatrix(strength: number): ColourMatrix {
  const brown = [0.393, 0.769, 0.189, 0, 0.349, 0.686, 0.168, 0, 0.272, 0.534, 0.131, 0];
  return perChannel(1).map((value, i) => value + (brown[i] - value) * strength);
}

/** Both in one: first `before`, then `matrix`. */
export function matrixAfter(matrix: ColourMatrix, before: ColourMatrix): ColourMatrix {
  return matrix.map((own, i) => {
    const [row, column] = [Math.floor(i / 4) * 4, i % 4];
    const mixed = [0, 1, 2].reduce((sum, k) => sum + matrix[row + k] * before[k * 4 + column], 0);
    return column === 3 ? mixed + own : mixed;
  });
}
