import { usePageNarrowerThan } from "../kit/index.ts";

/** Too narrow for ten menus side by side, or for all options of a tool beside what the selection offers. */
export const useNarrowWindow = (): boolean => usePageNarrowerThan(1240);
