/** Callbacks by registration; `on` returns the call that removes exactly that one. */
export function createEmitter<Arguments extends unknown[] = []>() {
  const listeners = new Set<{ call: (...values: Arguments) => void }>();
  return {
    on(call: (...values: Arguments) => void): () => void {
      const entry = { call };
      listeners.add(entry);
      return () => void listeners.delete(entry);
    },
    emit(...values: Arguments): void {
      for (const entry of [...listeners]) entry.call(...values);
    },
    get size() {
      return listeners.size;
    },
  };
}
