/*
 * Checks ducking, speech finding, loudness and WAV encoding on small made-up inputs whose results
 * can be worked out by hand. The last test holds the loudness meter against ffmpeg, which must be
 * installed for it to pass.
 */
import { spawnSync } from "node:child_process";
import { expect, test } from "vitest";
import { clipValueAt } from "../../../model/evaluation/keyframes.ts";
import { clipEnd } from "../../../model/records/clip.ts";
import { sampleFilm } from "../../../model/sample-film.ts";
import type { SoundStore } from "../../media/sound-store.ts";
import { defaultSoundControls } from "../designer/presets.ts";
import { synthesizeSound } from "../designer/synthesize-sound.ts";
import { duckMusic, findSpeech } from "./auto-duck.ts";
import { measureLoudness } from "./loudness.ts";
import { encodeWav } from "./wav.ts";

// The sample film runs at 30 frames a second, so music falls over round(7.5) = 8 frames before a
// word and rises over 18 after it: words from 100 to 200 give 92, 100, 200 and 218. In the short
// pause the rise would end at 168, after the next word starts at 166, so it is dropped.
test.each([
  { name: "a word in the middle", words: [[100, 200]], keys: ["92 0", "100 -12", "200 -12", "218 0"] },
  { name: "a word with the first note", words: [[0, 50]], keys: ["0 -12", "50 -12", "68 0"] },
  {
    name: "a pause too short to rise",
    words: [
      [100, 150],
      [166, 200],
    ],
    keys: ["92 0", "100 -12", "150 -12", "166 -12", "200 -12", "218 0"],
  },
  { name: "a word beyond the end", words: [[290, 400]], keys: ["282 0", "290 -12"] },
  { name: "nobody speaks", words: [], keys: undefined },
])("music under $name", ({ words, keys }) => {
  // The old keyframe of -3 dB must not show up in any result, since ducking replaces the volume
  // keys.
  const film = sampleFilm([["music", "A2", 0, 300, { keys: { volume: [{ f: 0, v: -3, ease: "linear" }] } }]]);
  const speech = new Uint8Array(400);
  for (const [from, to] of words) speech.fill(1, from, to);
  const [clip] = duckMusic(film, speech, new Set([film.clips[0].track])).clips;
  expect(clip.keys["volume"]?.map(({ f, v }) => `${f} ${v}`)).toEqual(keys);
});

// The cuts are placed at the hard spots: 100 lies within the rise from 95 to 113, 200 within the
// fall from 195 to 203, and the clip from 250 to 300 has no turn near it and needs a single low
// key.
test("music that was cut sounds as if it were whole", () => {
  const speech = new Uint8Array(400).fill(1, 40, 95).fill(1, 203, 330);
  const heard = (...cuts: number[]) => {
    const edges = [0, ...cuts, 400];
    const film = sampleFilm(cuts.concat(400).map((end, at) => ["music", "A2", edges[at]!, end]));
    const { clips } = duckMusic(film, speech, new Set([film.clips[0]!.track]));
    return Array.from({ length: 400 }, (_, frame) => {
      const clip = clips.find((each) => frame < clipEnd(each))!;
      return clipValueAt(clip, "volume", clip.volume, frame).toFixed(3);
    });
  };
  expect(heard(100, 200, 250, 300)).toEqual(heard());
});

test("a voice is found on whichever side its microphone was", async () => {
  const [silent, loud] = [new Float32Array(48_000), new Float32Array(48_000).fill(0.5)];
  const film = sampleFilm([["talk", "A1", 0, 20]]);
  const tracks = new Set([film.clips[0]!.track]);
  for (const channels of [[loud], [loud, silent], [silent, loud]]) {
    const ensure = async () => ({ sampleRate: 48_000, channels });
    const speech = await findSpeech(film, { ensure } as unknown as SoundStore, tracks);
    expect([...speech.subarray(0, 20)]).not.toContain(0);
  }
});

test("loudness ignores what is quiet", () => {
  const tone = (seconds: number, gain: number) =>
    Float32Array.from(
      { length: seconds * 48_000 },
      (_, i) => gain * Math.sin((i * 2 * Math.PI * 997) / 48_000),
    );
  const loudness = (...channels: Float32Array<ArrayBuffer>[]) =>
    measureLoudness({ sampleRate: 48_000, channels });
  const loud = tone(4, 1);
  // A full-scale sine near 1 kHz measures -3.01 on one channel; a second one doubles the power and
  // adds 3.01.
  expect(loudness(loud, loud).integrated).toBeCloseTo(0, 1);
  expect(loudness(loud, tone(4, 0)).integrated).toBeCloseTo(-3.01, 1);
  // The quiet part lies near -63, above the fixed limit of -70. Only the second limit, 10 below
  // the mean of about -28, removes it and leaves -23.
  const withPause = new Float32Array([...tone(4, 0.1), ...tone(10, 0.001)]);
  expect(loudness(withPause).integrated).toBeCloseTo(-23, 0);
  expect(loudness(tone(1, 0))).toEqual({ integrated: -70, peak: 0 });
});

test("a WAV file holds samples of 16 bits", () => {
  const samples = (...values: number[]) => new Float32Array(values);
  const bytes = encodeWav({
    sampleRate: 48_000,
    channels: [samples(-1, 0.5, 7), samples(1, -0.5, Number.NaN)],
  });
  const text = new TextDecoder("latin1").decode(bytes);
  expect([text.slice(0, 4), text.slice(8, 16), text.slice(36, 40)]).toEqual(["RIFF", "WAVEfmt ", "data"]);
  // Samples alternate between left and right. 0.5 * 32767 = 16383.5 is cut to 16383, 7 is limited
  // to full scale, and NaN ends as 0.
  expect([...new Int16Array(bytes.buffer, 44)]).toEqual([-32768, 32767, 16383, -16384, 32767, 0]);
  expect(new DataView(bytes.buffer).getUint32(28, true)).toBe(192_000);
});

test.each(["typing", "cinehit", "ocean", "applause", "heartbeat"] as const)(
  "%s is as loud as another meter says",
  (kind) => {
    const audio = synthesizeSound(kind, { ...defaultSoundControls(kind), length: 12, seed: 5 });
    const command = ["-hide_banner", "-i", "-", "-af", "ebur128", "-f", "null", "-"];
    const { stderr } = spawnSync("ffmpeg", command, { input: encodeWav(audio) });
    // The filter also reports running values while it works, so the last match is the one for the
    // whole sound.
    const said = [...stderr.toString().matchAll(/I: +(-[\d.]+) LUFS/g)].at(-1)!;
    expect(Math.abs(measureLoudness(audio).integrated - Number(said[1]))).toBeLessThan(0.1);
  },
);
