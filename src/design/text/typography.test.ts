/*
 * Checks how typed text turns into shown text and what a text bound to a book displays. The smart
 * signs are tested on plain strings, then on text that keeps track of its typed offsets, since one
 * shown sign may stand for three typed ones. Bound texts take the time as an argument, so a
 * countdown doesn't depend on the day of the run.
 */
import { expect, test, vi } from "vitest";
import { boundText, ratingStars } from "./bound-text.ts";
import { asTyped, typedOffset } from "./shown-text.ts";
import { applySmartTypography, smartenShown } from "./smart-typography.ts";

test.each([
  [`"Yes," she said.`, "“Yes,” she said."],
  [`He said ("no") -- "never"`, "He said (“no”) — “never”"],
  [`a - b, a-b, a---b...`, "a – b, a-b, a—b…"],
  [`"'Tis," he said, 'a "word" apart'`, "“’Tis,” he said, ‘a “word” apart’"],
  [`rock 'n' roll, summer of '98, the '90s`, "rock ’n’ roll, summer of ’98, the ’90s"],
  [`'Emma' and 'till' in '1984'`, "‘Emma’ and ‘till’ in ‘1984’"],
  [`it's ""`, "it’s “”"],
  ["1/2 cup, 11/2, 1/23, 1/7, 3/4/5", "½ cup, 11/2, 1/23, 1/7, 3/4/5"],
])("%s becomes %s", (typed, shown) => {
  expect(applySmartTypography(typed, "", { quotes: true, fractions: true })).toBe(shown);
});

test("a quote after a letter of the run before closes", () => {
  // The second argument is the letter that the run before ended with; it makes this leading mark a
  // closing one.
  expect(applySmartTypography(`" he`, "o", { quotes: true })).toBe("” he");
});

test("shown letters lead back to the typed ones", () => {
  const typed = `a... "b" -- 1/2 c`;
  const shown = smartenShown(asTyped(typed), "", { quotes: true, fractions: true });
  expect(shown.text).toBe("a… “b” — ½ c");
  for (const letter of ["a", "b", "c"]) {
    // c is at 11 in the shown text but at 16 in the typed one: the ellipsis, the dash and the
    // fraction swallow 2, 1 and 2 signs.
    expect(typed[typedOffset(shown, shown.text.indexOf(letter))]).toBe(letter);
  }
  expect(typedOffset(shown, shown.text.length)).toBe(typed.length);
});

/**
 * A page count of 0 leaves the layer its own words, while the missing author shows as empty.
 */
const book = { title: "Salt", pages: 0, rating: 3.5, quote: "Superb", release: "2027-03-02" };
/**
 * Without a zone the string is local time, and noon stays on the named day.
 */
const noon = (date: string) => new Date(`${date}T12:00:00`).getTime();

test.each([
  ["title", "2027-01-01", "Salt"],
  ["author", "2027-01-01", ""],
  ["pages", "2027-01-01", "own words"],
  ["rating", "2027-01-01", "★★★★☆"],
  ["quote", "2027-01-01", "“Superb”"],
  ["countdown", "2027-02-27", "3 days to go"],
  ["countdown", "2027-03-01", "1 day to go"],
  ["countdown", "2027-03-02", "Out today!"],
  ["countdown", "2027-03-03", "Out now"],
])("a text bound to the %s on %s shows %s", (field, today, shown) => {
  const layer = { text: "own words", bind: { bookID: "salt", field } };
  expect(boundText(layer, { books: { salt: book } }, noon(today))).toBe(shown);
  expect(boundText(layer, { books: {} }, noon(today))).toBe("own words");
});

test("a countdown counts days by the calendar, also where the clocks change", () => {
  vi.stubEnv("TZ", "Europe/Berlin");
  // The clocks go back on 25 October and forward on 28 March: days of 25 and of 23 hours.
  const shown = (date: string, now: string) =>
    boundText({ text: "", bind: { bookID: "", field: "countdown", date } }, {}, new Date(now).getTime());
  // In the first row midnight is 24.5 hours away, so rounding up to days would give 2; in the
  // last, 23.5 hours have passed, yet the day is over.
  expect([
    shown("2026-10-26", "2026-10-25T00:30:00"),
    shown("2026-10-31", "2026-10-24T00:30:00"),
    shown("2027-03-28", "2027-03-29T00:30:00"),
  ]).toEqual(["1 day to go", "7 days to go", "Out now"]);
  vi.unstubAllEnvs();
});

test("stars stay within five", () => {
  expect([ratingStars(-1), ratingStars(9)]).toEqual(["☆☆☆☆☆", "★★★★★"]);
});
