import { expect, test, vi } from "vitest";
import { deleteSavedCurve, loadSavedCurves, saveCurve } from "./easing-library.ts";

test("the user's curves are kept by name, the newest last", () => {
  const stored = new Map<string, string>();
  vi.stubGlobal("localStorage", {
    getItem: (key: string) => stored.get(key) ?? null,
    setItem: (key: string, text: string) => void stored.set(key, text),
  });
  vi.spyOn(Date, "now").mockReturnValueOnce(1).mockReturnValueOnce(2).mockReturnValueOnce(3);
  saveCurve("Soft", [0, 0, 1, 1]);
  saveCurve("Hard", [0.5, 0, 0.5, 1]);
  saveCurve("Soft", [0.1, 0, 0.9, 1]);
  expect(loadSavedCurves().map(({ id, name, bz }) => [id, name, bz[0]])).toEqual([
    ["u2", "Hard", 0.5],
    ["u3", "Soft", 0.1],
  ]);
  expect(deleteSavedCurve("u2")).toEqual(loadSavedCurves());
  stored.set("kivo-flow-curves-v1", "{broken");
  expect(loadSavedCurves()).toEqual([]);
  vi.unstubAllGlobals();
});
