import { expect, onTestFinished, test, vi } from "vitest";
import type { ImageCache } from "../image-cache.ts";
import { preloadPictures } from "./preload.ts";
import { sampleDesign } from "./sample-design.ts";

test("fine copies of art are waited for as long as one comes after another", async () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const seconds: Readonly<Record<string, number>> = { moth: 150, moon: 300, star: 600 };
  const images = {
    get: () => ({ width: 100, height: 100 }),
    sharp: () => null,
    load(source: string) {
      // Only paths with "hd/" count as fine copies; other loads arrive after a timeout of 0.
      const name = /hd\/(.*)\.webp/.exec(source)?.[1];
      return new Promise<void>((arrive) => setTimeout(arrive, name ? seconds[name]! * 1000 : 0));
    },
  } as unknown as ImageCache;
  const box = { kind: "image", x: 0, y: 0, w: 100, h: 100 } as const;
  const design = sampleDesign(
    Object.keys(seconds).map((name) => ({ ...box, src: `/vemble-art/${name}.webp` })),
    { width: 1000, height: 1000 },
  );
  let isDone = false;
  void preloadPictures(design, images).then(() => {
    isDone = true;
  });
  await vi.advanceTimersByTimeAsync(299_000);
  expect(isDone).toBe(false);
  // Nothing comes for three minutes after the second.
  await vi.advanceTimersByTimeAsync(190_000);
  // At 489 seconds the last arrival, moon, is 189 seconds old, so waiting has ended although star
  // comes only at 600.
  expect(isDone).toBe(true);
});
