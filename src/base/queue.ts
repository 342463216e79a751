/** Runs the tasks of one key one after another, different keys side by side. */
export function createKeyedQueue() {
  const tails = new Map<string, Promise<unknown>>();
  return function run<Result>(key: string, task: () => Promise<Result>): Promise<Result> {
    const result = (tails.get(key) ?? Promise.resolve()).then(task, task);
    const tail = result.catch(() => undefined);
    tails.set(key, tail);
    void tail.then(() => {
      if (tails.get(key) === tail) tails.delete(key);
    });
    return result;
  };
}

/** Runs at most so many tasks at a time; the others wait in order. */
export function createTurns(most: number) {
  const waiting: (() => void)[] = [];
  let running = 0;
  return async function run<Result>(task: () => Promise<Result>): Promise<Result> {
    if (running >= most) await new Promise<void>((resolve) => waiting.push(resolve));
    else running += 1;
    try {
      return await task();
    } finally {
      const next = waiting.shift();
      if (next) next();
      else running -= 1;
    }
  };
}

/** Keeps only the newest waiting request: while one runs, later calls replace each other. */
export function createNewestOnly<Input>(work: (input: Input) => Promise<void>) {
  let running = false;
  let waiting: { input: Input } | null = null;
  return async function request(input: Input): Promise<void> {
    waiting = { input };
    if (running) return;
    running = true;
    try {
      while (waiting) {
        const next: { input: Input } = waiting;
        waiting = null;
        await work(next.input);
      }
    } finally {
      running = false;
    }
  };
}

/**
 * Bounds what lies in memory while it waits for workers: ask for room before making the next piece, and hold it for as
 * long as its work takes. A piece that weighs more than `most` has its turn alone.
 */
export function createAllowance(most: number) {
  const held = new Map<Promise<unknown>, number>();
  const weight = (): number => [...held.values()].reduce((sum, each) => sum + each, 0);
  return {
    async room(wanted: number): Promise<void> {
      while (held.size && weight() + wanted > most) await Promise.race(held.keys());
    },
    hold<Result>(taken: number, work: Promise<Result>): Promise<Result> {
      const ended: Promise<unknown> = work.then(
        () => held.delete(ended),
        () => held.delete(ended),
      );
      held.set(ended, taken);
      return work;
    },
  };
}

/**
 * What `make` gives for 0, 1, 2 and so on, in order, while up to `most` of them are under way. Whoever stops early calls
 * `return`, which waits for those.
 */
export async function* madeAhead<Made>(
  count: number,
  most: number,
  make: (index: number) => Promise<Made>,
): AsyncGenerator<Made, void> {
  const coming: Promise<Made>[] = [];
  try {
    for (let begun = 0; begun < count || coming.length; ) {
      while (begun < count && coming.length < most) coming.push(make(begun++));
      // One that fails while an earlier one is waited for is told in its turn.
      for (const each of coming) each.catch(() => undefined);
      yield await (coming.shift() as Promise<Made>);
    }
  } finally {
    await Promise.allSettled(coming);
  }
}
