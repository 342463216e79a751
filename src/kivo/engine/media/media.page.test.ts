import { expect, onTestFinished, test, vi } from "vitest";
import { filmRecord } from "../../../../tests/media/page.ts";
import type { MediaItem } from "../../model/records/media.ts";
import type { PixelBytes } from "../pictures.ts";
import { probeMediaFile, renewMediaItem } from "./probe-media-file.ts";
import { createSoundStore, reversed } from "./sound-store.ts";
import { createStillCache } from "./still-cache.ts";
import { createThumbnailCache, thumbnailTime } from "./thumbnail-cache.ts";
import { createVideoPool } from "./video-pool.ts";

const item = async (name: Parameters<typeof filmRecord>[0]) =>
  (await probeMediaFile(await filmRecord(name))) as MediaItem;

/** What the stripes of our films spell */
function numberOf({ data, width, height }: PixelBytes): number {
  let number = 0;
  for (let bit = 0; bit < 12; bit++) {
    const place = (height >> 1) * width + Math.round((width * (bit + 0.5)) / 12);
    if (data[place * 4 + 1] > 128) number += 2 ** bit;
  }
  return number;
}

test("a file tells what a project has to know of it", async () => {
  expect(await item("plain.mp4")).toMatchObject({
    id: expect.stringMatching(/^m[0-9a-f]{12}$/),
    kind: "video",
    ...{ duration: expect.closeTo(3, 1), width: 384, height: 216, fps: 30, hasAudio: true },
  });
  expect(await item("upright.mp4")).toMatchObject({ width: 216, height: 384, hasAudio: false });
  for (const name of ["recording.webm", "pages.mkv"] as const)
    expect((await item(name)).duration).toBeCloseTo(3, 1);
  expect(await item("plain-sound.mov")).toMatchObject({ duration: expect.closeTo(23, 1), hasAudio: true });
  const sound = await item("click.aiff");
  expect(sound).toMatchObject({ kind: "audio", duration: 3, width: 0, hasAudio: true });
  expect("fps" in sound).toBe(false);
  expect(await item("opus.mp4")).toMatchObject({ kind: "audio", duration: expect.closeTo(3, 1), width: 0 });
  expect(await item("film.hevc.mp4")).toBe(null);
  expect(await probeMediaFile({ path: "/notes.txt", name: "notes.txt", size: 1, modified: 1 })).toBe(null);
});

test("a file that was written anew under its name is read again, and one that is gone is missing", async () => {
  const old = { ...(await item("mono.m4a")), path: "/old", size: 7, duration: 60, missing: true };
  const record = await filmRecord("plain.mp4");
  const renewed = await renewMediaItem(old, record);
  expect(renewed).toMatchObject({ id: old.id, path: record.path, size: record.size, width: 384 });
  expect(renewed.missing).toBeUndefined();
  expect(await renewMediaItem(renewed, record)).toBe(renewed);
  expect((await renewMediaItem(old, null)).missing).toBe(true);
});

test("what a file couldn't show while its disk was out is read once it is back", async () => {
  const record = await filmRecord("plain.mp4");
  const gone = { ...(await item("plain.mp4")), missing: true };
  const picture = { data: new Uint8Array(4), width: 1, height: 1 };
  const cache = createStillCache(vi.fn().mockRejectedValueOnce(new Error("Gone")).mockResolvedValue(picture));
  expect(await cache.get(gone, 9)).toBe(null);
  expect(await cache.get(await renewMediaItem(gone, record), 9)).toBe(picture);
});

test("the second half of a cut film shows its picture at once, and after Undo the whole one does", async () => {
  const media = await item("plain.mp4");
  const pool = createVideoPool();
  const shownBy = (id: string, frame = 40) => {
    pool.show(new Set([id]));
    const shown = pool.frame({ id }, media, frame / 30);
    pool.keepOnly(new Set([id]));
    return shown && numberOf(shown.image as PixelBytes);
  };
  expect(shownBy("whole")).toBe(null);
  await expect.poll(() => pool.ready("whole")).toBe(true);
  expect([shownBy("half"), shownBy("whole")]).toEqual([40, 40]);
  // It may be playing: what comes next isn't decoded yet.
  expect(shownBy("next half", 52)).toBe(40);
  await expect.poll(() => pool.ready("next half")).toBe(true);
  expect(shownBy("whole", 52)).toBe(52);
  // The cut may lie just before the playhead: the second half was opened ahead, and has nothing yet.
  expect(pool.frame({ id: "last half" }, media, 53 / 30)).toBe(null);
  expect(shownBy("last half", 53)).toBe(52);
  await expect.poll(() => pool.ready("last half")).toBe(true);
  expect(shownBy("whole", 53)).toBe(53);
  // Another one that is seen itself gives nothing away.
  pool.show(new Set(["whole", "beside"]));
  expect(pool.frame({ id: "beside" }, media, 53 / 30)).toBe(null);
  pool.dispose();
});

test("of a film so large that few pictures find room, none is fetched twice", async () => {
  const media = await item("large.mp4");
  const asked = vi.spyOn(Worker.prototype, "postMessage");
  onTestFinished(() => asked.mockRestore());
  const pool = createVideoPool();
  const clip = { id: "c1" };
  for (let frame = 20; frame < 50; frame++) {
    pool.frame(
      clip,
      media,
      frame / 30,
      [1, 2, 3, 4, 5, 6].map((next) => (frame + next) / 30),
    );
    await expect.poll(() => pool.ready("c1"), { timeout: 5000 }).toBe(true);
  }
  expect(asked.mock.calls.length).toBeLessThan(40);
  pool.dispose();
});

test("of many quick requests the last one's picture stays, and playing on never waits", async () => {
  const media = await item("plain.mp4");
  const pool = createVideoPool();
  const clip = { id: "c1" };
  for (const frame of [50, 7, 70, 12, 33]) pool.frame(clip, media, frame / 30);
  await expect.poll(() => pool.ready("c1")).toBe(true);
  const shown = pool.frame(clip, media, 33 / 30)!;
  expect([numberOf(shown.image as PixelBytes), shown.w, shown.h]).toEqual([33, 384, 216]);

  let waited = 0;
  for (let frame = 34; frame < 60; frame++) {
    pool.frame(clip, media, frame / 30, [(frame + 1) / 30, (frame + 2) / 30]);
    if (!pool.ready("c1")) waited++;
    await expect.poll(() => pool.ready("c1")).toBe(true);
    expect(numberOf(pool.frame(clip, media, frame / 30)!.image as PixelBytes)).toBe(frame);
    await new Promise((resolve) => setTimeout(resolve, 30));
  }
  expect(waited).toBeLessThan(5);

  // The file was made anew: its old pictures count no more.
  const again = { ...media, modified: 2 };
  pool.frame(clip, again, 2);
  await expect.poll(() => pool.ready("c1")).toBe(true);
  expect(numberOf(pool.frame(clip, again, 2)!.image as PixelBytes)).toBe(60);
  // Past the end the last picture stays.
  pool.frame(clip, again, 9);
  await expect.poll(() => pool.ready("c1")).toBe(true);
  expect(numberOf(pool.frame(clip, again, 9)!.image as PixelBytes)).toBe(89);
  pool.keepOnly(new Set());
  expect(pool.ready("c1")).toBe(false);
  pool.dispose();
});

test("after a long jump a near picture comes first, then the right one", async () => {
  const media = await item("plain.mp4");
  const pool = createVideoPool();
  const look = (frame: number) => pool.frame({ id: "c1" }, media, frame / 30);
  look(0);
  await expect.poll(() => pool.ready("c1")).toBe(true);
  const shown: number[] = [];
  pool.onFrame(() => shown.push(numberOf(look(88)!.image as PixelBytes)));
  look(88);
  await expect.poll(() => pool.ready("c1")).toBe(true);
  // Each second begins with a picture that needs no others.
  expect(shown).toEqual([60, 88]);
  pool.dispose();
});

test("thumbnails are shared by neighbouring times and come by themselves", async () => {
  const cases = [
    [300, 61.3, 62],
    [30, 3, 3],
    [10, 10, 9.95],
    [4000, 13, 15],
  ];
  for (const [duration, seconds, time] of cases) expect(thumbnailTime(duration, seconds)).toBeCloseTo(time);
  const media = await item("film.mkv");
  const cache = createThumbnailCache();
  let told = 0;
  const stop = cache.onReady(() => told++);
  expect(cache.get(media, 1)).toBe(null);
  await expect.poll(() => cache.get(media, 1.1)).not.toBe(null);
  expect([cache.get(media, 0.9)!.width, told]).toEqual([128, 1]);
  stop();
  cache.dispose();
});

test("sound comes in one piece from where it is asked for, also across sections", async () => {
  const media = await item("tone.m4a");
  const store = createSoundStore();
  expect(store.get(media, 9.5, 11)).toBe(null);
  const heard = (await store.ensure(media, 9.5, 11))!;
  expect(store.get(media, 9.5, 11)).toEqual(heard);
  expect(heard.channels.map(({ length }) => length)).toEqual([72_000, 72_000]);
  const tone = (index: number) => 0.5 * Math.sin(440 * 2 * Math.PI * (9.5 + index / 48_000));
  const furthest = heard.channels[0].reduce(
    (most, sample, at) => Math.max(most, Math.abs(sample - tone(at))),
    0,
  );
  expect(furthest).toBeLessThan(0.02);
  expect(reversed(heard).channels[0][0]).toBe(heard.channels[0].at(-1));

  await expect.poll(() => store.status(media)).toBe("ready");
  expect(Math.abs(store.peaksOf(media)!.data.length - 12 * 400)).toBeLessThan(20);
  expect(store.status(await item("upright.mp4"))).toBe("none");
});

test("sound that a disk didn't give is asked for again when it is needed", async () => {
  const media = await item("tone.m4a");
  const store = createSoundStore();
  const asked = vi.spyOn(Worker.prototype, "postMessage").mockImplementationOnce(function (
    this: Worker,
    { id }: { id: number },
  ) {
    this.onmessage!(new MessageEvent("message", { data: { id, error: { name: "Error", message: "" } } }));
  });
  onTestFinished(() => asked.mockRestore());
  expect(await store.ensure(media, 0, 1)).toBe(null);
  expect(store.get(media, 0, 1)).toBe(null);
  expect((await store.ensure(media, 0, 1))?.channels[0].length).toBe(48_000);
});

test("stills are weighed by their alpha for the graphics card, and drawings show as well", async () => {
  const svg =
    '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 200 100"><rect width="200" height="50" fill="#f00" fill-opacity="0.5"/></svg>';
  const media = { id: "m", path: "/a.svg", name: "a.svg", size: 1, modified: 1 } as MediaItem;
  const { fetch } = globalThis;
  globalThis.fetch = async () => new Response(new Blob([svg], { type: "image/svg+xml" }));
  const { data, width, height } = (await createStillCache().get(media, 1000))!;
  globalThis.fetch = fetch;
  expect([width, height]).toEqual([1000, 500]);
  const colourAt = (y: number) => data.subarray(4 * (y * width + 500)).slice(0, 4);
  expect([100, 400].map((y) => colourAt(y).join(" "))).toEqual(["128 0 0 128", "0 0 0 0"]);
});
