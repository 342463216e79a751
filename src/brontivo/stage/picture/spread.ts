/** Numbers from 0 to 1 that fill the range evenly, however many are taken */
export function spread(index: number, base: number): number {
  let part = 1;
  let result = 0;
  for (let rest = index + 1; rest > 0; rest = Math.floor(rest / base)) {
    part /= base;
    result += part * (rest % base);
  }
  return result;
}
