/** A number from 0 to below 1 that looks like chance and is always the same for the same `x` */
export function unitHash(x: number): number {
  const far = Math.sin(x * 12.9898 + 78.233) * 43_758.5453;
  return far - Math.floor(far);
}
