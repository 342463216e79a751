import { expect, onTestFinished, test, vi } from "vitest";
import { createLutStore } from "./lut-store.ts";

test("a table comes a moment later, and a file that failed is read again only when asked", async () => {
  const files: { [path: string]: string } = { "/bad.cube": "LUT_3D_SIZE 2\n0 0 0" };
  const readText = vi.fn(async (path: string) => files[path]);
  vi.stubGlobal("vembleDesktop", { kivo: { readText } });
  onTestFinished(() => {
    vi.unstubAllGlobals();
  });
  const onChange = vi.fn();
  const luts = createLutStore(onChange);

  expect(luts.get("/bad.cube")).toBeNull();
  await expect.poll(() => luts.failed("/bad.cube")).toBe(true);
  expect(luts.get("/bad.cube")).toBeNull();
  expect([readText.mock.calls.length, onChange.mock.calls.length]).toEqual([1, 1]);
  await expect(luts.load("/bad.cube")).rejects.toThrow("That .cube file doesn't look complete.");

  files["/bad.cube"] = `TITLE "Mended"\nLUT_3D_SIZE 2\n${"0.5 0.5 0.5\n".repeat(8)}`;
  luts.retry();
  await expect.poll(() => luts.get("/bad.cube")?.size).toBe(2);
  expect((await luts.load("/bad.cube")).title).toBe("Mended");
  expect(luts.failed("/bad.cube")).toBe(false);
});
