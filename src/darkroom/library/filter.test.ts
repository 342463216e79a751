/*
 * Checks two orders of visiblePhotos: bursts under "taken", and numbers inside names under "name".
 */
import { expect, test } from "vitest";
import { samplePhoto } from "../../photo/library/sample-photo.ts";
import { usualFilter, visiblePhotos } from "./filter.ts";

test("a burst keeps its order by capture date, and numbers in names count as numbers", () => {
  const names = ["Shot 9.jpg", "Shot 10.jpg", "Shot 11.jpg"];
  const burst = names.map((name, index) =>
    samplePhoto({ id: "bca"[index], name, taken: 5000, added: -index }),
  );
  const later = samplePhoto({ id: "d", name: "Later.jpg", taken: 6000, added: 2 });
  const sorted = (sort: "taken" | "name") =>
    visiblePhotos([later, ...burst].reverse(), { ...usualFilter, sort }).map(({ name }) => name);
  // The burst shares one capture time, so the lowest added comes first: Shot 11 (-2), Shot 10
  // (-1), Shot 9 (0).
  expect(sorted("taken")).toEqual(["Later.jpg", ...names.toReversed()]);
  expect(sorted("name")).toEqual(["Later.jpg", ...names]);
});
