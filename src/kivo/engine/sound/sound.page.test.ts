/*
 * Tests the sound in a real browser, from files of test films to samples. One half renders a
 * project with mixdown and examines the left channel: where clicks lie, whether a tone stays pure,
 * how loud a stretch is. The other half plays through AudioEngine, with an analyser slipped in
 * before the speakers by listen, and edits the project meanwhile. Those tests run in real time, so
 * they poll or rest before they look.
 */
import { expect, onTestFinished, test, vi } from "vitest";
import type { FilmName } from "../../../../tests/media/films.ts";
import { filmRecord } from "../../../../tests/media/page.ts";
import { splitClips } from "../../model/operations/cutting.ts";
import { createAudioFx } from "../../model/records/audio-effects.ts";
import { type KivoClip, newClip } from "../../model/records/clip.ts";
import { createProject, type KivoProject } from "../../model/records/project.ts";
import { probeMediaFile } from "../media/probe-media-file.ts";
import { createSoundStore } from "../media/sound-store.ts";
import { AudioEngine } from "./audio-engine.ts";
import { ChannelStrip } from "./mix/channel-strip.ts";
import { mixdown } from "./mixdown.ts";
import { duckMusic, findSpeech } from "./tools/auto-duck.ts";

/**
 * The track is an index among the audio tracks alone; start and length are frames.
 */
type Row = readonly [
  file: FilmName,
  track: number,
  start: number,
  length: number,
  fields?: Partial<KivoClip>,
];

/** Clips of test films on the three audio tracks, at 30 frames a second */
async function film(rows: readonly Row[]): Promise<KivoProject> {
  const project = createProject("Sound");
  const tracks = project.tracks.filter(({ kind }) => kind === "audio");
  // Each file is probed once, and its clips share one media id. The order matters, as clips find
  // their media by the index of the name.
  const names = [...new Set(rows.map(([name]) => name))];
  const media = await Promise.all(names.map(async (name) => (await probeMediaFile(await filmRecord(name)))!));
  return {
    ...project,
    media,
    clips: rows.map(([name, track, start, length, fields]) =>
      newClip("audio", tracks[track].id, start, length, { media: media[names.indexOf(name)].id, ...fields }),
    ),
  };
}

/** Seconds at which it clicks, and how loud */
function clicks(samples: Float32Array): { time: number; peak: number }[] {
  const found: { time: number; peak: number }[] = [];
  for (const [index, value] of samples.entries()) {
    const time = index / 48_000;
    const last = found.at(-1);
    if (Math.abs(value) < 0.1) continue;
    // Counted from the first loud sample of a click, whose time stays while the peak may still
    // rise. A click rings through many samples, and would else be found many times.
    if (last && time - last.time < 0.1) last.peak = Math.max(last.peak, Math.abs(value));
    else found.push({ time, peak: Math.abs(value) });
  }
  return found;
}

const mixOf = async (project: KivoProject, to: number): Promise<Float32Array> =>
  (await mixdown(project, createSoundStore(), 0, to)).channels[0];

test("clicks stand where they are seen, whatever delays them, and the first is as loud as the last", async () => {
  const project = await film([
    ["click.wav", 0, 0, 90],
    ["click.wav", 0, 90, 90],
    ["plain.mp4", 1, 195, 45],
  ]);
  // Put on the master and on A1 only, so that the two tracks are delayed by different amounts.
  // Each ClipVoice has to begin earlier by the latency of its own path.
  const fx = { ...createAudioFx(), comp: { ...createAudioFx().comp, on: true, threshold: 0 } };
  const slow = {
    ...project,
    master: { ...project.master, fx },
    tracks: project.tracks.map((track) => (track.name === "A1" ? { ...track, fx } : track)),
  };
  for (const version of [project, slow]) {
    const heard = clicks(await mixOf(version, 260));
    // Frame 195 is second 6.5, where the clip on the second track begins; 90 is second 3, the seam
    // between the first two.
    const expected = [0, 1, 2, 3, 4, 5, 6.5, 7.5];
    // Rounded to steps of 2 ms, which is the precision asked for.
    expect(heard.map(({ time }) => Math.round(time * 500) / 500)).toEqual(expected);
    // The first six come from click.wav; the other file may be of another loudness.
    const peaks = heard.slice(0, 6).map(({ peak }) => peak);
    expect(Math.max(...peaks) / Math.min(...peaks)).toBeLessThan(1.02);
  }
});

/** By how much a sample misses what the two before it promise: a pure tone is told by any two of its samples. */
function furthestFromTone(mix: Float32Array, pitch: number): number {
  // The angle the tone turns by from one sample to the next. For any loudness and phase, a sine
  // follows x[n] = 2 cos(turn) x[n-1] - x[n-2], so a jump or a slip shows at once.
  const turn = (pitch * 2 * Math.PI) / 48_000;
  let furthest = 0;
  // Leaves out the first 0.42 seconds, where the tone sets in and isn't even yet.
  for (let index = 20_000; index < mix.length; index++)
    furthest = Math.max(
      furthest,
      Math.abs(mix[index] - 2 * Math.cos(turn) * mix[index - 1] + mix[index - 2]),
    );
  return furthest;
}

test.each([
  { name: "at an odd speed", fields: { speed: 1.37, in: 0.3 }, pitch: 1.37 },
  { name: "backwards", fields: { reverse: true, in: 0.123 } },
  { name: "far too loud before the master turns it down", fields: { volume: 12 }, volume: -14 },
])("a tone $name stays pure, also across sections of its file", async ({ fields, pitch = 1, volume = 0 }) => {
  // Two equal tones add up to twice the level, which the 6 dB taken off the master below bring
  // back. The mix ends at frame 235, before the clips do, as their end would count as a jump.
  const project = await film([0, 1].map((track) => ["tone.m4a", track, 0, 240, fields]));
  const mix = await mixOf(
    { ...project, master: { ...project.master, volume: volume - 6, limiter: false } },
    235,
  );
  // Silence follows the rule of a pure tone as well, so there has to be sound.
  expect(mix.some((sample) => sample > 0.45)).toBe(true);
  expect(furthestFromTone(mix, 440 * pitch)).toBeLessThan(0.004);
});

test.each([
  [29.97, {}],
  [23.976, { reverse: true }],
  [30, { speed: 1.5 }],
])("a tone at %d frames a second with %o stays pure where it is cut", async (fps, fields) => {
  const whole = await film([["tone.m4a", 0, 7, 200, { in: 0.123, ...fields }]]);
  // At 29.97 frames a second a frame is about 1601.6 samples, so cuts fall between samples and
  // both sides have to round alike. The limiter is off because it would bend the wave.
  let project: KivoProject = { ...whole, fps, master: { ...whole.master, volume: -6, limiter: false } };
  // Sixty cuts, from frame 20 to 197. All clips are passed each time, as the one under the frame
  // changes.
  for (let frame = 20; frame < 200; frame += 3)
    project = splitClips(project, new Set(project.clips.map(({ id }) => id)), frame);
  // The silence before frame 7 lies within the samples that furthestFromTone skips: 14,014 of
  // 20,000 at 23.976 frames a second.
  expect(furthestFromTone(await mixOf(project, 200), 440 * project.clips[0].speed)).toBeLessThan(0.004);
});

test("a mix leaves no samples in its context, which the browser may never let go", async () => {
  // Only watches: the real method still runs, and its promise leads to the buffer that mixdown
  // keeps to itself.
  const startRendering = vi.spyOn(OfflineAudioContext.prototype, "startRendering");
  onTestFinished(() => startRendering.mockRestore());
  const project = await film([["tone.m4a", 0, 0, 30]]);
  const gate = { ...createAudioFx().gate, on: true };
  const master = { ...project.master, fx: { ...createAudioFx(), gate } };
  const mix = await mixOf({ ...project, master }, 30);
  expect(mix.some((sample) => sample > 0.05)).toBe(true);
  // mixdown transfers the memory of each channel out, which leaves an array of length 0 behind.
  expect((await startRendering.mock.results[0].value).getChannelData(0)).toHaveLength(0);
});

test("a clip is heard up to its last echo, and gives its effects back after it", async () => {
  const ends: number[] = [];
  // Taken before the spy replaces it, so that the strips are still taken apart.
  const { disconnect } = ChannelStrip.prototype;
  const ending = vi.spyOn(ChannelStrip.prototype, "disconnect").mockImplementation(function (
    this: ChannelStrip,
  ) {
    ends.push(this.input.context.currentTime);
    disconnect.call(this);
  });
  onTestFinished(() => ending.mockRestore());
  const fx = createAudioFx();
  const reverb = { ...fx, reverb: { ...fx.reverb, on: true } };
  const delay = { ...fx, delay: { ...fx.delay, on: true, time: 2, feedback: 0.9, mix: 1 } };
  const project = await film([
    ["tone.m4a", 0, 0, 30, { audioFx: reverb }],
    ["tone.m4a", 1, 0, 30, { audioFx: delay }],
  ]);
  // Frame 1200 is second 40. The delay repeats the one-second tone every 2 seconds, so echo 16
  // sounds from 32 to 33, at 0.9 to the power of 16, about 0.19, of the first level.
  const mix = await mixOf(project, 1200);
  // Sixteen echoes later
  expect(mix.subarray(32.2 * 48_000, 32.8 * 48_000).some((sample) => sample > 0.01)).toBe(true);
  // mixdown looks for silent voices only where it pauses, every 10 seconds. The reverb has to be
  // gone by the second pause, while the delay must outlast the one at 30.
  expect(ends[0]).toBeLessThan(21);
  expect(ends[1]).toBeGreaterThan(39);
});

test("music dips where somebody speaks", async () => {
  const project = await film([
    ["tone.m4a", 0, 100, 100],
    ["tone.m4a", 1, 0, 300],
  ]);
  const [voice, music] = project.tracks.filter(({ kind }) => kind === "audio").map(({ id }) => id);
  const speech = await findSpeech(project, createSoundStore(), new Set([voice]));
  const ducked = duckMusic(project, speech, new Set([music]));
  // Muted only after the speech was found, so that the music is measured alone.
  const tracks = ducked.tracks.map((track) => ({ ...track, muted: track.id === voice }));
  const mix = await mixOf({ ...ducked, tracks }, 300);
  // A frame is 48,000 / 30 = 1600 samples. Three of them hold 44 turns of the tone, enough to meet
  // its peak.
  const loudest = (frame: number) =>
    mix.subarray(frame * 1600, (frame + 3) * 1600).reduce((most, value) => Math.max(most, value), 0);
  // Decibels against frame 50, before the speech. Speech lasts from 100 to 200, so the dip has to
  // be complete five frames inside either edge.
  const levels = [50, 105, 150, 195, 250].map((frame) =>
    Math.round(20 * Math.log10(loudest(frame) / loudest(50))),
  );
  expect(levels).toEqual([0, -12, -12, -12, 0]);
});

const rest = (ms: number): Promise<void> => new Promise((resolve) => setTimeout(resolve, ms));

/** An engine, and the highest sample that has left it since the last look */
function listen(): { engine: AudioEngine; loudest(): number; silence(): number } {
  const { AudioContext } = globalThis;
  let meter: AnalyserNode | undefined;
  // Stands in for the browser's class while the engine is built. Whatever the engine connects to
  // its destination runs through the ear and the meter on to the real one.
  globalThis.AudioContext = class extends AudioContext {
    private readonly ear = new GainNode(this);
    override get destination(): AudioDestinationNode {
      if (!meter) {
        meter = new AnalyserNode(this, { fftSize: 4096 });
        this.ear.connect(meter).connect(super.destination);
      }
      return this.ear as unknown as AudioDestinationNode;
    }
  };
  const engine = new AudioEngine(createSoundStore());
  // Put back at once, so the engine has to create its context in its constructor to be heard here.
  globalThis.AudioContext = AudioContext;
  onTestFinished(() => engine.dispose());
  const samples = new Float32Array(4096);
  return {
    engine,
    loudest() {
      // The analyser gives the latest 4096 samples, about 85 ms at 48 kHz, whatever was read
      // before. Looks 40 ms apart therefore overlap.
      meter?.getFloatTimeDomainData(samples);
      return samples.reduce((most, sample) => Math.max(most, Math.abs(sample)), 0);
    },
    /** Milliseconds of the longest stretch without any sound since the last look */
    silence() {
      meter?.getFloatTimeDomainData(samples);
      let [longest, now] = [0, 0];
      for (const sample of samples) {
        // Any louder sample starts the count anew, so the few near a zero crossing of a tone don't
        // add up.
        now = Math.abs(sample) < 0.001 ? now + 1 : 0;
        longest = Math.max(longest, now);
      }
      return longest / 48;
    },
  };
}

test("a clip gets effects of its own while it plays, and none of their knobs makes a gap", async () => {
  const project = await film([["tone.m4a", 0, 0, 360]]);
  const [clip] = project.clips;
  const { engine, loudest, silence } = listen();
  await engine.play(project, 0);
  await expect.poll(loudest).toBeGreaterThan(0.4);
  await rest(200);
  const usual = createAudioFx();
  const eq = { ...usual.eq, on: true, hp: 400, lp: 3400, midF: 1500, midG: 6 };
  const phone = { ...usual, eq, sat: { on: true, drive: 0.4 }, lofi: { on: true, bits: 10, rate: 0.5 } };
  // Goes from no effects to several, turns two knobs in four steps, swaps to a compressor and ends
  // without effects, so that stages come and go as well as change.
  const changes = [
    usual,
    phone,
    ...[1, 2, 3, 4].map((step) => ({ ...phone, eq: { ...eq, midG: 6 - step, hp: 400 - 50 * step } })),
    { ...usual, comp: { ...usual.comp, on: true } },
    usual,
  ];
  const gaps: number[] = [];
  for (const audioFx of changes) {
    // Effects aren't among the marks of a clip's sound, so Voices keeps such a voice and hands the
    // knobs to setEffects.
    engine.update({ ...project, clips: [{ ...clip, audioFx }] });
    for (let look = 0; look < 4; look++) {
      await rest(40);
      gaps.push(Math.round(silence()));
    }
  }
  expect(Math.max(...gaps)).toBeLessThan(12);
  engine.update({
    ...project,
    clips: [{ ...clip, audioFx: { ...usual, eq: { ...eq, lp: 60, hp: 0, midG: 0 } } }],
  });
  // A low-pass at 60 Hz takes nearly all of a 440 Hz tone, which proves that the effects are
  // really in the path.
  await expect.poll(loudest).toBeLessThan(0.1);
});

test("a cut at the playhead isn't heard while the film plays", async () => {
  let project = await film([["tone.m4a", 0, 0, 360, { volume: -12 }]]);
  const { engine, loudest, silence } = listen();
  await engine.play(project, 0);
  await expect.poll(loudest).toBeGreaterThan(0.1);
  await rest(500);
  const usual = loudest();
  silence();
  for (let cut = 0; cut < 4; cut++) {
    // Each half has other marks or a new id, so Voices lets the old voice go and begins both
    // halves anew at the same moment.
    project = splitClips(project, new Set(project.clips.map(({ id }) => id)), Math.round(engine.frame(30)));
    engine.update(project);
    for (let look = 0; look < 5; look++) {
      await rest(40);
      // Old and new voices sounding together would add up and rise above this; a late start would
      // show as silence below.
      expect(loudest()).toBeLessThan(1.1 * usual);
      expect(silence()).toBeLessThan(12);
    }
  }
  expect(project.clips).toHaveLength(5);
});

test("after quick presses one sound is left, edits are heard while it plays, and Stop ends all", async () => {
  const project = await film([["tone.m4a", 0, 0, 360]]);
  const { engine, loudest } = listen();
  // Encoders need half a second until a tone is even.
  await engine.play(project, 30);
  await expect.poll(loudest).toBeGreaterThan(0.4);
  await rest(200);
  const once = loudest();
  expect(engine.levels().master[0]).toBeCloseTo(once, 1);
  // Each number is the start frame and the wait in milliseconds at once. Odd ones play at double
  // speed, and those above 50 are stopped before the wait.
  for (const wait of [0, 0, 5, 60, 0, 130, 10, 0]) {
    // Not awaited, so that a press can come while the one before is still starting.
    void engine.play(project, wait, 1 + (wait % 2));
    if (wait > 50) engine.stop();
    await rest(wait);
  }
  void engine.play(project, 30);
  await expect.poll(() => engine.frame(30)).toBeGreaterThan(45);
  // A second voice left over from the presses would change the level.
  expect(loudest()).toBeCloseTo(once, 1);

  const [clip] = project.clips;
  engine.update({ ...project, clips: [{ ...clip, volume: -20 }] });
  await expect.poll(loudest).toBeLessThan(0.07);
  // -20 dB is a tenth, so a tone above 0.4 comes down to about 0.04: quieter, but not gone.
  expect(loudest()).toBeGreaterThan(0.03);
  engine.update({ ...project, clips: [{ ...clip, start: 3000 }] });
  await expect.poll(loudest).toBeLessThan(0.001);
  engine.update(project);
  await expect.poll(loudest).toBeCloseTo(once, 1);
  // At another rate it goes on from its frame.
  const last = engine.frame(30);
  engine.update({ ...project, fps: 60 });
  // Compares frame numbers, not seconds: the playhead keeps its frame when the rate changes, and
  // moves on only by what plays meanwhile.
  expect(engine.frame(60) - last).toBeLessThan(10);
  engine.update(project);
  await expect.poll(loudest).toBeCloseTo(once, 1);

  engine.stop();
  const frame = engine.frame(30);
  await rest(200);
  expect(loudest()).toBe(0);
  await rest(300);
  // Looked at twice, so that a start still under way when Stop came would be noticed, as would a
  // moving playhead.
  expect([loudest(), engine.frame(30)]).toEqual([0, frame]);

  engine.scrub(project, 60);
  // Scrubbing sounds only briefly, so it is polled every 5 ms to be caught.
  await expect.poll(loudest, { interval: 5 }).toBeGreaterThan(0.3);
  await rest(200);
  expect(loudest()).toBe(0);
});
