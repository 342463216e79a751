import { expect, test } from "vitest";
import { filmUrl } from "../../../tests/media/page.ts";
import { decodeAudioTrack, openSound } from "./open-sound.ts";
import { readSound } from "./pcm.ts";
import { readWaveform, waveformPeaks } from "./waveform.ts";

test.each([
  ["plain.mp4", 2],
  ["film.mkv", 2],
  ["lost.mp4", 2],
  ["lost.mkv", 2],
  ["mp3.mp4", 2],
  ["opus.mp4", 2],
  ["mono.m4a", 1],
  ["around.m4a", 2],
  ["click.mp3", 2],
  ["click.wav", 2],
  ["click.aiff", 2],
  ["click.caf", 2],
] as const)("%s clicks at each full second", async (name, channels) => {
  const sound = (await decodeAudioTrack(await filmUrl(name)))!;
  expect(sound.channels.length).toBe(channels);
  const [left] = sound.channels;
  for (const second of [0, 1, 2]) {
    // The first sample that is clearly heard
    const from = Math.max(0, Math.round((second - 0.3) * sound.sampleRate));
    const heard = left.subarray(from).findIndex((sample) => Math.abs(sample) > 0.25);
    expect(Math.abs((from + heard) / sound.sampleRate - second)).toBeLessThan(0.002);
  }
});

test.each(["tone.m4a", "tone.opus", "tone.webm"] as const)(
  "a section of %s is what a longer one has there",
  async (name) => {
    const reader = (await openSound(await filmUrl(name)))!;
    const longer = (await readSound(reader, 2, 12))!;
    const section = (await readSound(reader, 7.3, 8))!;
    const start = Math.round(5.3 * longer.sampleRate);
    expect(section.channels[1].length).toBe(Math.round(0.7 * longer.sampleRate));
    const furthest = section.channels[1].reduce(
      (most, sample, index) => Math.max(most, Math.abs(sample - longer.channels[1][start + index])),
      0,
    );
    expect(furthest).toBeLessThan(0.01);
  },
);

test("the outline of a file is that of its samples", async () => {
  const reader = (await openSound(await filmUrl("click.wav")))!;
  const outline = (await readWaveform(reader))!;
  expect(outline).toEqual(waveformPeaks((await readSound(reader, 0, 3))!));
  expect([outline.rate, outline.data.length]).toEqual([200, 1200]);
  expect([...outline.data.slice(0, 4), outline.data[401]].map((value) => value.toFixed(1))).toEqual([
    ...["0.0", "0.8", "0.0", "0.0"],
    "0.8",
  ]);
});
