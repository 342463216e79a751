import { expect, test } from "vitest";
import { batch, elementsView, look, resultsOf } from "./view.ts";

test("a search in All goes past the open category, in Favourites through these alone", () => {
  look({ category: "Fantasy" });
  const names = (favourites: readonly string[] = []) =>
    resultsOf(elementsView.get(), favourites).map(({ id }) => id);
  const fantasy = names();
  elementsView.patch({ shown: 96 });
  look({ search: " Moth " });
  expect(elementsView.get().shown).toBe(batch);
  const moths = names();
  expect(moths.some((id) => !fantasy.includes(id))).toBe(true);
  look({ search: "" });
  expect(names()).toEqual(fantasy);
  look({ mode: "favourites", search: "moth" });
  expect(names([`vemble:${moths[2]}`, `vemble:${fantasy[0]}`])).toEqual([moths[2]]);
});
