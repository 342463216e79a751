/*
 * Runs typedValue on what a user may type and a scale with its read-out: units, sums, percentages,
 * signs, powers and words.
 */
import { expect, test } from "vitest";
import { typedValue } from "./typed-value.ts";

/**
 * Prints a typographic minus where "-35" has a hyphen; without its sign −100 would read as 100,
 * equal the top and give null.
 */
const signed = (value: number) => (value > 0 ? `+${value}` : value < 0 ? `−${-value}` : "0");

test.each([
  ["24", 24, { min: 1, max: 1000, step: 1, format: (value: number) => `${value} px` }],
  ["300/2", 150, { min: 1, max: 1000, step: 1, format: (value: number) => `${value} px` }],
  ["45", 0.45, { min: 0, max: 1, step: 0.01, format: (value: number) => `${Math.round(value * 100)}%` }],
  ["400%", 1, { min: 0, max: 1, step: 0.01, format: (value: number) => `${Math.round(value * 100)}%` }],
  ["-35", -35, { min: -100, max: 100, step: 1, format: signed }],
  ["64", 6, { min: 0, max: 10, step: 1, format: (value: number) => `${2 ** value} px` }],
  ["wide", null, { min: 0, max: 10, step: 1, format: String }],
  ["5", null, { min: 0, max: 1, step: 1, format: (value: number) => (value ? "Hard" : "Soft") }],
])("%s typed at a slider", (text, value, scale) => {
  expect(typedValue(text, scale)).toBe(value);
});
