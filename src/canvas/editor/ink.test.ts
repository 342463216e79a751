/*
 * Checks that new words keep a chosen colour that shows on the ground; the default fill counts as
 * none chosen.
 */
import { expect, test } from "vitest";
import { inkOn } from "./ink.ts";
import { toolOptionDefaults } from "./tool-options.ts";

test.each([
  ["#ffffff", "#ffffff", "#2a222d"],
  ["#101018", "#111111", "#fffaf1"],
  ["#101018", "none", "#fffaf1"],
  ["#ffffff", toolOptionDefaults.fill, "#2a222d"],
  ["#ffffff", "#c03030", "#c03030"],
])("on %s words in %s are written in %s", (ground, fill, ink) => {
  expect(inkOn(ground, fill)).toBe(ink);
});
