/**
 * A speed that is promised. `NAME.speed.ts` in any room or in tests/journeys exports a list of figures as its
 * default and runs in Node; `NAME.page.speed.ts` runs in a page. `npm run bench -- WORD` measures those whose file
 * or name holds the word.
 */
export interface Figure {
  readonly name: string;
  /** "ms" when absent */
  readonly unit?: string;
  /** What it may be at most; a function measures the rival in the same run */
  readonly limit: number | (() => number | Promise<number>);
  measure(): number | Promise<number>;
}

/** The median time of several runs in milliseconds; a first one warms up. */
export async function medianTime(work: () => unknown, runs = 5): Promise<number> {
  await work();
  const times: number[] = [];
  for (let run = 0; run < runs; run++) {
    const start = performance.now();
    await work();
    times.push(performance.now() - start);
  }
  return times.sort((a, b) => a - b)[runs >> 1];
}

/** One line a figure: its value, its limit, and the ratio of both. */
export async function measureAll(figures: readonly Figure[], word: string): Promise<string[]> {
  const lines: string[] = [];
  for (const { name, unit = "ms", limit, measure } of figures) {
    if (word && !name.toLowerCase().includes(word.toLowerCase())) continue;
    let value: number;
    let most: number;
    try {
      value = await measure();
      most = typeof limit === "number" ? limit : await limit();
    } catch (error) {
      lines.push(`! ${name.padEnd(60)} not measured: ${String(error).split("\n")[0]}`);
      continue;
    }
    lines.push(
      `${value <= most ? "  " : "! "}${name.padEnd(60)} ${value.toFixed(1)} ${unit} of ${most.toFixed(1)}${most ? ` (${(value / most).toFixed(2)})` : ""}`,
    );
  }
  return lines;
}
