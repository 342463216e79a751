import { clamp } from "../../base/maths.ts";
import type { BevelTexture } from "../../design/records/index.ts";

/** 0..1 for a point of the lattice. The products run in doubles and are cut to 32 bits afterwards. */
export function latticeHash(x: number, y: number): number {
  let n = (x * 374761393 + y * 668265263) | 0;
  n = ((n ^ (n >>> 13)) * 1274126177) | 0;
  return ((n ^ (n >>> 16)) >>> 0) / 4294967295;
}

/** The lattice smoothed to hills, 0..1 */
export function valueNoise(x: number, y: number): number {
  const i = Math.floor(x);
  const j = Math.floor(y);
  const f = x - i;
  const g = y - j;
  const sx = f * f * (3 - 2 * f);
  const sy = g * g * (3 - 2 * g);
  const a = latticeHash(i, j);
  const b = latticeHash(i + 1, j);
  const c = latticeHash(i, j + 1);
  const d = latticeHash(i + 1, j + 1);
  return a + (b - a) * sx + (c - a) * sy + (a - b - c + d) * sx * sy;
}

/** The height of a surface at a pixel; `cell` is the size of its pattern in pixels. */
export function surfaceTexture(kind: BevelTexture["kind"], x: number, y: number, cell: number): number {
  const u = x / Math.max(1, cell);
  const v = y / Math.max(1, cell);
  switch (kind) {
    case "paper":
      return 0.6 * valueNoise(2 * u, 2 * v) + 0.4 * valueNoise(7 * u, 7 * v);
    case "linen": {
      const warp = 0.5 + 0.5 * Math.sin(6.3 * u + 2 * valueNoise(u, 3 * v));
      const weft = 0.5 + 0.5 * Math.sin(6.3 * v + 2 * valueNoise(3 * u, v));
      return (warp + weft) / 2;
    }
    case "canvas": {
      const over = Math.floor(0.7 * u + Math.floor(0.7 * v)) % 2 !== 0;
      return 0.5 + 0.5 * Math.sin(4.4 * (over ? u : v));
    }
    case "leather":
      return 0.85 * clamp(1.3 * grain(0.55 * u, 0.55 * v), 0, 1) + 0.15 * valueNoise(3 * u, 3 * v);
    case "noise":
      return 0.5 * valueNoise(u, v) + 0.3 * valueNoise(3.1 * u, 3.1 * v) + 0.2 * latticeHash(x, y);
    default:
      return 0;
  }
}

/** Distance to the nearest of the points scattered one a cell: the creases between them are the grain. */
function grain(s: number, t: number): number {
  let nearest = 9;
  for (let j = Math.floor(t) - 1; j <= Math.floor(t) + 1; j++) {
    for (let i = Math.floor(s) - 1; i <= Math.floor(s) + 1; i++) {
      const dx = i + latticeHash(i, j) - s;
      const dy = j + latticeHash(j, i + 7) - t;
      nearest = Math.min(nearest, Math.hypot(dx, dy));
    }
  }
  return nearest;
}
