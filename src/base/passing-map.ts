export interface PassingMap<Value> {
  get(key: string): Value | undefined;
  set(key: string, value: Value): void;
  delete(key: string): void;
}

/**
 * For what can be made again: keeps at least the `count` entries last used and at most twice as many, and each no
 * longer than nobody asks for it for `patience` milliseconds, or up to twice as long.
 */
export function createPassingMap<Value>(count: number, patience: number): PassingMap<Value> {
  let recent = new Map<string, Value>();
  let older = new Map<string, Value>();
  let timer: ReturnType<typeof setInterval> | undefined;

  const turn = () => {
    older = recent;
    recent = new Map();
    if (older.size) return;
    clearInterval(timer);
    timer = undefined;
  };
  const set = (key: string, value: Value) => {
    if (recent.size >= count) turn();
    recent.set(key, value);
    timer ??= setInterval(turn, patience);
  };

  return {
    get(key) {
      const value = recent.get(key);
      if (value !== undefined) return value;
      const old = older.get(key);
      if (old !== undefined) set(key, old);
      return old;
    },
    set,
    delete(key) {
      recent.delete(key);
      older.delete(key);
    },
  };
}
