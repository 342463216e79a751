/*
 * Fills the stored presets up to their limit, then checks that one more name is refused while a
 * known name still replaces its entry. It counts on storage without presets at the start.
 */
import { expect, test } from "vitest";
import { loadPhotoPresets, mostPresets, savePhotoPreset } from "./photo-presets.ts";

test("a new preset takes the place of its namesake, and of no other when there is no more room", () => {
  const names = Array.from({ length: mostPresets }, (_, place) => `Look ${place}`);
  expect(names.every((name) => savePhotoPreset(name, {}))).toBe(true);
  expect(savePhotoPreset("One more", {})).toBe(false);
  expect(savePhotoPreset("Look 0", { adjustments: { exposure: 9 } })).toBe(true);
  const kept = loadPhotoPresets();
  expect(new Set(kept.map(({ name }) => name))).toEqual(new Set(names));
  expect(kept[0]).toMatchObject({ name: "Look 0", adjustments: { exposure: 9 } });
});
