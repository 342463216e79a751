/** 4 × 4, column after column, for column vectors */
export type Matrix = readonly number[];

// biome-ignore format: columns stand as lines
export const mat4Translate = (x: number, y: number, z: number): Matrix => [
  1, 0, 0, 0,
  0, 1, 0, 0,
  0, 0, 1, 0,
  x, y, z, 1,
];

// biome-ignore format: columns stand as lines
export const mat4Scale = (x: number, y: number, z = 1): Matrix => [
  x, 0, 0, 0,
  0, y, 0, 0,
  0, 0, z, 0,
  0, 0, 0, 1,
];

export function mat4RotateX(radians: number): Matrix {
  const c = Math.cos(radians);
  const s = Math.sin(radians);
  return [1, 0, 0, 0, 0, c, s, 0, 0, -s, c, 0, 0, 0, 0, 1];
}

export function mat4RotateY(radians: number): Matrix {
  const c = Math.cos(radians);
  const s = Math.sin(radians);
  return [c, 0, -s, 0, 0, 1, 0, 0, s, 0, c, 0, 0, 0, 0, 1];
}

export function mat4RotateZ(radians: number): Matrix {
  const c = Math.cos(radians);
  const s = Math.sin(radians);
  return [c, s, 0, 0, -s, c, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1];
}

/** A × B: B acts first. */
export function mat4Multiply(a: Matrix, b: Matrix): Matrix {
  const product = new Array<number>(16);
  for (let column = 0; column < 16; column += 4) {
    for (let row = 0; row < 4; row++) {
      let sum = 0;
      for (let i = 0; i < 4; i++) sum += a[i * 4 + row] * b[column + i];
      product[column + row] = sum;
    }
  }
  return product;
}

/** The product of all, the last one acting first */
export const mat4Chain = (...matrices: readonly Matrix[]): Matrix => matrices.reduce(mat4Multiply);
