import { useRef, useSyncExternalStore } from "react";
import type { ReadableStore } from "../../base/store.ts";

/** Draws the component again only when the picked value changes; lists are compared member by member. */
export function useSlice<State, Slice>(store: ReadableStore<State>, pick: (state: State) => Slice): Slice {
  const last = useRef<{ value: Slice } | null>(null);
  return useSyncExternalStore(store.subscribe, () => {
    const value = pick(store.get());
    if (last.current && same(last.current.value, value)) return last.current.value;
    last.current = { value };
    return value;
  });
}

function same(a: unknown, b: unknown): boolean {
  if (Object.is(a, b)) return true;
  if (!Array.isArray(a) || !Array.isArray(b) || a.length !== b.length) return false;
  return a.every((member, index) => Object.is(member, b[index]));
}
