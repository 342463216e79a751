import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { PictureStore } from "../store/pictures.ts";
import { createCanvas } from "./canvas.ts";
import { ImageCache, sharpArtURL } from "./image-cache.ts";

/** A picture store whose loads the test ends itself. */
function fakeStore() {
  const decoded = new Map<string, HTMLCanvasElement>();
  const loads: { source: string; arrive(): void; fail(): void }[] = [];
  const store = {
    peek: (source: string) => decoded.get(source) ?? null,
    decode: (source: string) =>
      new Promise((resolve, reject) => {
        const arrive = () => {
          decoded.set(source, createCanvas(8, 8));
          resolve(decoded.get(source));
        };
        loads.push({ source, arrive, fail: () => reject(new Error("gone")) });
      }),
    pin: () => () => undefined,
  };
  return { store: store as unknown as PictureStore, decoded, loads };
}

const settle = () => vi.advanceTimersByTimeAsync(0);

beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  vi.useRealTimers();
  localStorage.removeItem("vemble-cache-mp");
});

test("a picture that keeps failing is tried three times, then when it was forgotten", async () => {
  const { store, loads } = fakeStore();
  const images = new ImageCache(store);
  const heard = vi.fn();
  images.listen(heard);
  expect(images.get("")).toBeNull();
  expect(images.get("picture:a")).toBeNull();
  for (const wait of [1500, 3000]) {
    loads.at(-1)!.fail();
    await settle();
    expect(images.isMissing("picture:a")).toBe(true);
    const before = loads.length;
    await vi.advanceTimersByTimeAsync(wait - 1);
    expect(loads.length).toBe(before);
    await vi.advanceTimersByTimeAsync(1);
    expect(loads.length).toBe(before + 1);
  }
  loads.at(-1)!.fail();
  await vi.advanceTimersByTimeAsync(60_000);
  expect(loads.length).toBe(3);
  expect(heard).toHaveBeenCalled();
  images.forget("picture:a");
  images.get("picture:a");
  expect(loads.length).toBe(4);
  loads.at(-1)!.arrive();
  await images.load("picture:a");
  expect(images.get("picture:a")).not.toBeNull();
});

test("a picture dropped from memory comes back by itself", async () => {
  const { store, decoded, loads } = fakeStore();
  const images = new ImageCache(store);
  images.get("picture:a");
  loads[0]!.arrive();
  await settle();
  const version = images.version;
  decoded.clear();
  expect(images.get("picture:a")).toBeNull();
  loads[1]!.arrive();
  await settle();
  expect(images.get("picture:a")).not.toBeNull();
  expect(images.version).toBeGreaterThan(version);
});

test("derived pictures stay within the budget, the longest unused go first", () => {
  localStorage.setItem("vemble-cache-mp", "10");
  const images = new ImageCache(fakeStore().store);
  for (const key of ["a", "b", "c"]) images.memo(key, () => createCanvas(3000, 2000));
  images.peek("a");
  images.memo("d", () => createCanvas(3000, 2000));
  expect(["a", "b", "c", "d"].filter((key) => images.peek(key))).toEqual(["a", "d"]);
  const kept = images.peek("a");
  images.put("a", createCanvas(1, 1));
  expect(images.peek("a")).toBe(kept);
});

test.each([
  ["vemble:moon-2", "/vemble-art/hd/moon-2.webp"],
  ["/vemble-art/moon-2.webp", "/vemble-art/hd/moon-2.webp"],
  ["/vemble-art/moon-t.webp", null],
  ["/vemble-art/Moon.webp", null],
  ["vemble:moon.webp", null],
  ["picture:moon", null],
])("the finer version of %s", (source, address) => {
  expect(sharpArtURL(source)).toBe(address);
});
