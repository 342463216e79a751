import type { Studio } from "../hand/studio.ts";

/** The main screens and how to get to each from a fresh start; `npm run look` takes their pictures. */
export const screens: Readonly<Record<string, (studio: Studio) => Promise<void>>> = {
  home: async () => undefined,
};
