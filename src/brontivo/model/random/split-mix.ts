/**
 * The one source of chance for everything that grows or is built from a seed: stored scenes hang on its row, so it
 * may never change. 64 bits in two halves, since BigInt is many times slower.
 */
export class SplitMix64 {
  private hi: number;
  private lo: number;

  constructor(seed: number) {
    this.hi = seed < 0 ? 0xffffffff : 0;
    this.lo = modulo32(seed);
    this.step();
  }

  /** The next 64 bits, as two whole numbers below 2³² */
  next(): { hi: number; lo: number } {
    this.step();
    let { hi, lo } = this;
    [hi, lo] = times(hi ^ (hi >>> 30), lo ^ ((lo >>> 30) | (hi << 2)), 0xbf58476d, 0x1ce4e5b9);
    [hi, lo] = times(hi ^ (hi >>> 27), lo ^ ((lo >>> 27) | (hi << 5)), 0x94d049bb, 0x133111eb);
    return { hi: (hi ^ (hi >>> 31)) >>> 0, lo: (lo ^ ((lo >>> 31) | (hi << 1))) >>> 0 };
  }

  /** From 0 to below 1, with all 53 bits that a number has */
  unit(): number {
    const { hi, lo } = this.next();
    return (hi * 2 ** 21 + Math.floor(lo / 2 ** 11)) / 2 ** 53;
  }

  range(a: number, b: number): number {
    return a + (b - a) * this.unit();
  }

  /** Adds 0x9E3779B97F4A7C15. */
  private step(): void {
    const low = this.lo + 0x7f4a7c15;
    this.lo = low >>> 0;
    this.hi = (this.hi + 0x9e3779b9 + (low > 0xffffffff ? 1 : 0)) >>> 0;
  }
}

function modulo32(value: number): number {
  const rest = Math.trunc(value) % 2 ** 32;
  return rest < 0 ? rest + 2 ** 32 : rest;
}

/** The lower 64 bits of a product of two 64-bit numbers, each given in halves */
function times(aHi: number, aLo: number, bHi: number, bLo: number): [hi: number, lo: number] {
  const a0 = aLo & 0xffff;
  const a1 = aLo >>> 16;
  const b0 = bLo & 0xffff;
  const b1 = bLo >>> 16;
  const middle = a1 * b0 + ((a0 * b0) >>> 16);
  const second = a0 * b1 + (middle & 0xffff);
  const carried = a1 * b1 + Math.floor(middle / 0x10000) + Math.floor(second / 0x10000);
  const hi = (carried + Math.imul(aHi, bLo) + Math.imul(aLo, bHi)) >>> 0;
  return [hi, Math.imul(aLo, bLo) >>> 0];
}
