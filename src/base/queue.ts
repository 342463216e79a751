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
