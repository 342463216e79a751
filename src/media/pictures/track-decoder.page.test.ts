import { expect, test } from "vitest";
import { filmUrl, served } from "../../../tests/media/page.ts";
import { pixelsOf } from "../worker/upright-pixels.ts";
import { VideoTrackDecoder } from "./track-decoder.ts";

/** The number that a frame of our films spells in stripes, its lowest bit at the left */
function numberOf(frame: VideoFrame | null, turned = false): number | null {
  if (!frame) return null;
  const canvas = new OffscreenCanvas(frame.displayWidth, frame.displayHeight);
  const context = canvas.getContext("2d", { willReadFrequently: true })!;
  context.drawImage(frame, 0, 0);
  frame.close();
  let number = 0;
  for (let bit = 0; bit < 12; bit++) {
    const along = (bit + 0.5) / 12;
    const [x, y] = turned
      ? [canvas.width / 2, canvas.height * along]
      : [canvas.width * along, canvas.height / 2];
    if (context.getImageData(x, y, 1, 1).data[1] > 128) number += 2 ** bit;
  }
  return number;
}

const open = async (name: Parameters<typeof filmUrl>[0]) =>
  (await VideoTrackDecoder.open(await filmUrl(name)))!;

test.each([
  ["plain.mp4", 30],
  ["open.mp4", 30],
  ["ntsc.mp4", 29.97],
  ["fragments.mp4", 30],
  ["film.mkv", 30],
  ["recording.webm", 30],
] as const)("%s shows each frame at its time, wherever one jumps", async (name, fps) => {
  const film = await open(name);
  expect(film.source.fps).toBeCloseTo(fps, 1);
  expect(await film.source.duration()).toBeCloseTo(90 / fps, 1);
  const rate = fps === 30 ? 30 : 30000 / 1001;
  // In order, back one by one, across key pictures, and past the end
  const wanted = [0, 1, 2, 3, 10, 50, 5, 4, 3, 2, 89, 88, 30, 29, 31, 61, 0, 89];
  const shown: (number | null)[] = [];
  for (const frame of wanted) shown.push(numberOf(await film.frameAt(frame / rate)));
  expect(shown).toEqual(wanted);
  expect(numberOf(await film.frameAt(20))).toBe(89);
  // In the midst of a frame
  expect(numberOf(await film.frameAt(41.9 / rate))).toBe(41);
  film.close();
  expect(await film.frameAt(0)).toBe(null);
});

test("a recording that was broken off ends with the last picture that came", async () => {
  const whole = new Uint8Array(await (await fetch(await filmUrl("fragments.mp4"))).arrayBuffer());
  // Amid the pictures of its last fragment, whose tables tell of all
  const last = new TextDecoder("latin1").decode(whole).lastIndexOf("mdat");
  await served(whole.slice(0, last + 1500), async (url) => {
    const film = (await VideoTrackDecoder.open(url))!;
    const shown = numberOf(await film.frameAt(20))!;
    expect(shown).toBeGreaterThan(60);
    expect(shown).toBeLessThan(89);
    expect(await film.source.duration()).toBeCloseTo((shown + 1) / 30, 1);
    film.close();
  });
});

test("a large film goes on, however many pictures its decoder takes before it gives one", async () => {
  const film = await open("large.mp4");
  const shown: (number | undefined)[] = [];
  const wanted = [20, 21, 45, 5, 62, 70, 30];
  for (const frame of wanted) {
    const picture = await film.frameAt(frame / 30);
    shown.push(picture ? Math.round((picture.timestamp * 30) / 1_000_000) : undefined);
    picture?.close();
  }
  film.close();
  expect(shown).toEqual(wanted);
});

test("one sees through what is transparent, wherever one jumps", async () => {
  const film = await open("overlay.webm");
  for (const number of [0, 1, 50, 5, 89]) {
    const frame = (await film.frameAt(number / 30))!;
    const { data, width, opaque } = await pixelsOf(frame.clone());
    expect([data[3], ...data.slice(-4), opaque, width]).toEqual([255, 0, 0, 0, 0, false, 384]);
    expect(numberOf(frame)).toBe(number);
  }
  film.close();
});

test("a phone's clip stands upright", async () => {
  const film = await open("upright.mp4");
  expect([film.source.width, film.source.height]).toEqual([216, 384]);
  const frame = await film.frameAt(5 / 30);
  expect([frame!.displayWidth, frame!.displayHeight]).toEqual([216, 384]);
  expect(numberOf(frame, true)).toBe(5);
});

test("small films without colour tags look as the browser's own player shows them", async () => {
  const url = await filmUrl("red.mp4");
  const player = document.createElement("video");
  player.src = url;
  await new Promise((resolve) => player.requestVideoFrameCallback(resolve));
  const frame = await (await VideoTrackDecoder.open(url))!.frameAt(0);
  const [played, decoded] = [player, frame!].map((picture) => {
    const context = new OffscreenCanvas(8, 8).getContext("2d")!;
    context.drawImage(picture, 0, 0, 8, 8);
    return [...context.getImageData(4, 4, 1, 1).data];
  });
  for (const [index, value] of decoded.entries())
    expect(Math.abs(value - played[index])).toBeLessThanOrEqual(1);
});

test("a film that this computer can't decode is refused", async () => {
  expect(await VideoTrackDecoder.open(await filmUrl("film.hevc.mp4"))).toBe(null);
  expect(await VideoTrackDecoder.open("/gone.mp4")).toBe(null);
});
