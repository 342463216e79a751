/*
 * Defines a group of drawings and, as a side effect of being imported, registers them where Icon
 * can find them.
 */
import { path, solid } from "./icon-paths.ts";
import { addIcons } from "./more-icons.ts";

/* The icons that only the large tools show: each tool that needs them imports this file. */
export const toolIcons = {
  mail: [path("M2.25 5.25h19.5v13.5H2.25zM3 6l9 7.5L21 6")],
  wifi: [
    path(
      "M2.25 9.75a14.25 14.25 0 0 1 19.5 0M5.625 13.5a9.25 9.25 0 0 1 12.75 0M8.85 16.95a4.65 4.65 0 0 1 6.3 0",
    ),
    path("M12 18.75a1.125 1.125 0 1 0 0 2.25a1.125 1.125 0 1 0 0-2.25", solid),
  ],
  call: [
    path(
      "M6.75 3.75h2.625l1.5 4.5-2.25 1.5a12 12 0 0 0 5.625 5.625l1.5-2.25 4.5 1.5v2.625a3 3 0 0 1-3 3A16.5 16.5 0 0 1 3.75 6.75a3 3 0 0 1 3-3z",
    ),
  ],
  contact: [
    path("M2.25 5.25h19.5v13.5H2.25zM14.25 9.75h4.5M14.25 14.25h4.5"),
    path(
      "M8.25 7.875a2.25 2.25 0 1 0 0 4.5a2.25 2.25 0 1 0 0-4.5M4.875 16.5c.4-2 1.6-3 3.375-3s2.975 1 3.375 3",
    ),
  ],
};

export type ToolIconName = keyof typeof toolIcons;

// Runs once, on first import. The type-only import in the name union doesn't trigger it, so a name
// from here can pass the type check and still show the sparkle until some module really imports
// this one.
addIcons(toolIcons);
