import { expect, test } from "vitest";
import { bitRate, exportName, pictureCount, usualSize } from "./sizes.ts";

test("a shot is exported in its own shape, under its title, with as many pictures as it lasts", () => {
  expect(usualSize("video", "landscape").label).toBe("1080p");
  expect(usualSize("video", "portrait").label).toBe("Vertical 1080 × 1920");
  expect(usualSize("picture", "square").label).toBe("Square 2048");
  expect([1080, 1920, 3840].map(bitRate)).toEqual([8, 16, 45]);
  expect(["A/B: C?", ""].map(exportName)).toEqual(["A-B- C-", "Scene"]);
  expect([pictureCount(10, 30), pictureCount(0, 30)]).toEqual([300, 1]);
});
