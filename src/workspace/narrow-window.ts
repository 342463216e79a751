import { useSyncExternalStore } from "react";

const query = matchMedia("(max-width: 1239px)");

function subscribe(listener: () => void): () => void {
  query.addEventListener("change", listener);
  return () => query.removeEventListener("change", listener);
}

/** Too narrow for ten menus side by side, or for all options of a tool beside what the selection offers. */
export const useNarrowWindow = (): boolean => useSyncExternalStore(subscribe, () => query.matches);
