export type Listener = () => void;

export interface ReadableStore<State> {
  get(): State;
  subscribe(listener: Listener): () => void;
}

export interface Store<State> extends ReadableStore<State> {
  set(next: State | ((old: State) => State)): void;
  /** Lays the patch over the state; nothing is told when no value changed. */
  patch(patch: Partial<State>): void;
}

/** A cell of state outside the component tree; listeners hear every change of identity. */
export function createStore<State>(initial: State): Store<State> {
  let state = initial;
  const listeners = new Set<Listener>();
  const set: Store<State>["set"] = (next) => {
    const value = typeof next === "function" ? (next as (old: State) => State)(state) : next;
    if (Object.is(value, state)) return;
    state = value;
    for (const listener of [...listeners]) listener();
  };
  return {
    get: () => state,
    set,
    patch: (patch) => {
      const changed = (Object.keys(patch) as (keyof State)[]).some(
        (key) => !Object.is(patch[key], state[key]),
      );
      if (changed) set({ ...state, ...patch });
    },
    subscribe: (listener) => {
      listeners.add(listener);
      return () => listeners.delete(listener);
    },
  };
}
