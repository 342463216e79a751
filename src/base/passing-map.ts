export interface PassingMap<Value> {
  get(key: string): Value | undefined;
  set(key: string, value: Value): void;
  delete(key: string): void;
}

/**
 * For what can be made again: holds the `most` last used, and forgets them all once nobody has asked for any of them
 * for `patience` milliseconds, or up to twice as long.
 */
export function createPassingMap<Value>(most: number, patience: number): PassingMap<Value> {
  const kept = new Map<string, Value>();
  let asked = false;
  let timer: ReturnType<typeof setInterval> | undefined;

  // Setting a timer anew at each call would cost more than the look into the map.
  const look = () => {
    if (!asked) {
      kept.clear();
      clearInterval(timer);
      timer = undefined;
    }
    asked = false;
  };
  const set = (key: string, value: Value) => {
    asked = true;
    timer ??= setInterval(look, patience);
    kept.delete(key);
    kept.set(key, value);
    if (kept.size > most) kept.delete(kept.keys().next().value!);
  };

  return {
    get(key) {
      const value = kept.get(key);
      if (value !== undefined) set(key, value);
      return value;
    },
    set,
    delete: (key) => void kept.delete(key),
  };
}
