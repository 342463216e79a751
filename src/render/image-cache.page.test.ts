/*
 * Drives `ImageCache` with a hand-operated picture store and fake timers, so that each load
 * glimpses, arrives or fails exactly when a test says so. A `get` that finds nothing starts a
 * decode, which the fake store queues in `loads`; the test settles that entry and then looks at
 * what the cache returns, whom it tells and when it tries again. The last two tests need no loads:
 * they cover which derived canvases are kept and how the address of a finer picture is formed.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { PartDrawn } from "../store/part-drawn.ts";
import type { PictureStore } from "../store/pictures.ts";
import { createCanvas } from "./canvas.ts";
import { ImageCache, sharpArtURL } from "./image-cache.ts";

/** A picture store whose loads the test ends itself. */
function fakeStore() {
  const decoded = new Map<string, HTMLCanvasElement>();
  const loads: { source: string; glimpse(): void; arrive(): void; fail(): void }[] = [];
  const small = new Map<string, HTMLCanvasElement>();
  const store = {
    // The full picture wins at any size. The small one is 2 of 8 pixels wide, so it serves only up
    // to a scale of 0.25: 0.1 gets it, 1 does not.
    peek: (source: string, drawn?: PartDrawn) =>
      decoded.get(source) ?? (drawn && drawn({ w: 8, h: 8 }) <= 0.25 ? small.get(source) : null) ?? null,
    decode: (source: string, _drawn: unknown, glimpsed: () => void) =>
      new Promise((resolve, reject) => {
        const arrive = () => {
          // Stored before the promise resolves, so whoever waits for it already finds the picture
          // through `peek`.
          decoded.set(source, createCanvas(8, 8));
          resolve(decoded.get(source));
        };
        const glimpse = () => {
          small.set(source, createCanvas(2, 2));
          glimpsed();
        };
        loads.push({ source, glimpse, arrive, fail: () => reject(new Error("gone")) });
      }),
    pin: () => () => undefined,
  };
  return { store: store as unknown as PictureStore, decoded, loads };
}

/**
 * Advancing by nothing still lets pending promise callbacks run, so the cache has reacted to a
 * load before the next check.
 */
const settle = () => vi.advanceTimersByTimeAsync(0);

beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  vi.useRealTimers();
  // Storage outlives a test, and the budget set in one would carry over to the next.
  localStorage.removeItem("vemble-cache-mp");
});

test("a picture that keeps failing is tried three times, then when it was forgotten", async () => {
  const { store, loads } = fakeStore();
  const images = new ImageCache(store);
  const heard = vi.fn();
  images.listen(heard);
  expect(images.get("")).toBeNull();
  expect(images.get("picture:a")).toBeNull();
  // The step of one millisecond pins each delay exactly: no new load at 1499, one at 1500, and
  // likewise at 2999 and 3000. With the first load that makes three.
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
  // Only the store loses the picture; the cache is not told and has to notice at the next `get`,
  // which queues the second load.
  decoded.clear();
  expect(images.get("picture:a")).toBeNull();
  loads[1]!.arrive();
  await settle();
  expect(images.get("picture:a")).not.toBeNull();
  expect(images.version).toBeGreaterThan(version);
});

test("what shows small already is drawn again only for whoever has come closer", async () => {
  const { store, loads } = fakeStore();
  const images = new ImageCache(store);
  const heard = vi.fn();
  images.listen(heard);
  const far = () => 0.1;
  for (const [source, comesCloser] of [
    ["picture:a", false],
    ["picture:b", true],
  ] as const) {
    expect(images.get(source, far)).toBeNull();
    const load = loads.at(-1)!;
    load.glimpse();
    expect(images.get(source, far)?.width).toBe(2);
    const arrival = images.arrival(source);
    const written = images.load(source, far);
    // The fake store has nothing small for a scale of 1, yet the glimpse must stay visible until
    // the full picture arrives.
    if (comesCloser) expect(images.get(source, () => 1)?.width).toBe(2);
    // Forgets the calls made for the glimpse, so that the count below covers the arrival alone.
    heard.mockClear();
    load.arrive();
    await written;
    expect(heard).toHaveBeenCalledTimes(comesCloser ? 1 : 0);
    expect(images.arrival(source) === arrival).toBe(!comesCloser);
    expect(images.get(source, far)?.width).toBe(8);
  }
});

test("derived pictures stay within the budget, the longest unused go first", () => {
  localStorage.setItem("vemble-cache-mp", "10");
  const images = new ImageCache(fakeStore().store);
  for (const key of ["a", "b", "c"]) images.memo(key, () => createCanvas(3000, 2000));
  // Looking counts as use: the oldest canvas outlasts b and c because it was touched just before d
  // came.
  images.peek("a");
  images.memo("d", () => createCanvas(3000, 2000));
  expect(["a", "b", "c", "d"].filter((key) => images.peek(key))).toEqual(["a", "d"]);
  const kept = images.peek("a");
  // A key that is still held keeps its first canvas; the new one is not taken up.
  images.put("a", createCanvas(1, 1));
  expect(images.peek("a")).toBe(kept);
});

test.each([
  [`vemble:moon-2 picture:${"a1".repeat(16)}`, `/vemble-art/hd/moon-2.webp?of=${"a1".repeat(16)}`],
  [`vemble:moon:copy-1 picture:${"a1".repeat(16)}`, `/vemble-art/hd/moon.webp?of=${"a1".repeat(16)}`],
  ["/vemble-art/moon-2.webp", "/vemble-art/hd/moon-2.webp"],
  ["/vemble-art/moon-t.webp", null],
  ["/vemble-art/Moon.webp", null],
  ["vemble:moon data:image/png;base64,AAAA", null],
  ["picture:moon", null],
])("the finer version of %s", (source, address) => {
  expect(sharpArtURL(source)).toBe(address);
});
