/**
 * Collects numbers in typed arrays that are longer than their content: `n` counts the places in
 * use, and what lies behind it is spare. Whoever calls `grow` first may write into `array`
 * directly, but has to raise `n` as well. Growing can replace `array`, so a reference fetched
 * earlier may be out of date.
 */
const firstCapacity = 96;

/** Numbers in a row that grows by doubling */
export class FloatBuffer {
  n = 0;
  array = new Float32Array(firstCapacity);

  push(a: number): void {
    if (this.n + 1 > this.array.length) this.grow(1);
    this.array[this.n++] = a;
  }

  push2(a: number, b: number): void {
    if (this.n + 2 > this.array.length) this.grow(2);
    this.array[this.n++] = a;
    this.array[this.n++] = b;
  }

  push3(a: number, b: number, c: number): void {
    if (this.n + 3 > this.array.length) this.grow(3);
    this.array[this.n++] = a;
    this.array[this.n++] = b;
    this.array[this.n++] = c;
  }

  /** Makes room for so many more. */
  grow(more: number): void {
    if (this.n + more <= this.array.length) return;
    // A full buffer of 96 becomes 192 for one push, but 396 when 300 more are asked for.
    const larger = new Float32Array(Math.max(2 * this.array.length, this.n + more));
    larger.set(this.view());
    this.array = larger;
  }

  /** What it holds, not copied: good until the next push */
  view(): Float32Array<ArrayBuffer> {
    return this.array.subarray(0, this.n);
  }
}

export class IndexBuffer {
  n = 0;
  array = new Uint32Array(firstCapacity);

  push(index: number): void {
    if (this.n + 1 > this.array.length) this.grow(1);
    this.array[this.n++] = index;
  }

  grow(more: number): void {
    if (this.n + more <= this.array.length) return;
    const larger = new Uint32Array(Math.max(2 * this.array.length, this.n + more));
    larger.set(this.view());
    this.array = larger;
  }

  view(): Uint32Array<ArrayBuffer> {
    return this.array.subarray(0, this.n);
  }
}
