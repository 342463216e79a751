/*
 * Holds one recipe for each kind of sound, run once for each sample in order of time. A recipe
 * reads the controls, moves the phases, filters and random numbers of its bench on by one sample,
 * and leaves the result in left and right. As that state carries over, a bench serves one sound
 * alone, and no sample can be skipped or made out of turn. One more or one fewer random draw
 * changes all the noise after it.
 */
import { envelope as env, rate, SeededRandom, StateVariableFilter, scattered } from "./parts.ts";
import type { SoundControls, SoundKind } from "./presets.ts";

const { sin, exp, tanh, floor, min, max, PI } = Math;

/** What a sound is made with. Each sample draws random numbers and runs filters in a fixed order: it decides the sound. */
export class Bench {
  readonly a: SeededRandom;
  /**
   * A second row of numbers, so that the noise on the right isn't that on the left.
   */
  readonly b: SeededRandom;
  readonly f1 = new StateVariableFilter();
  readonly f2 = new StateVariableFilter();
  readonly f3 = new StateVariableFilter();
  /** Cycles of up to three oscillators, or levels that last */
  p1 = 0;
  p2 = 0;
  p3 = 0;
  left = 0;
  right = 0;
  readonly controls: SoundControls;
  /** Factors of frequencies: by pitch and by brightness */
  readonly u: number;
  readonly c: number;

  constructor(controls: SoundControls) {
    this.controls = controls;
    this.a = new SeededRandom(controls.seed);
    this.b = new SeededRandom(controls.seed + 999);
    // Twelve semitones are an octave: 12 gives 2, and -12 gives 0.5.
    this.u = 2 ** (controls.pitch / 12);
    // Tone 0 gives 0.3, 0.5 gives 1 and 1 gives 1.7.
    this.c = 0.3 + 1.4 * controls.tone;
  }

  both(value: number): void {
    this.left = value;
    this.right = value;
  }
}

/** Sets left and right for a moment: `t` in seconds, `x` from 0 to 1 within the length, `on` 0 once that is over. */
export type Recipe = (bench: Bench, t: number, x: number, on: number) => void;

const saw = (phase: number): number => 2 * (phase % 1) - 1;
const square = (phase: number): number => (phase % 1 < 0.5 ? 1 : -1);
const wave = (phase: number): number => sin(2 * PI * phase);

const whoosh =
  (swell: number, lift: number): Recipe =>
  (s, _, x, on) => {
    // An exponent below 1 brings the loudest moment forward: with 0.8 it comes at x = 0.42, with
    // 0.6 at about 0.31.
    const shape = sin(PI * x ** swell) * on;
    const f = (300 + 3200 * s.c * sin(PI * x)) * s.u * lift;
    const pan = (x - 0.5) * 2 * s.controls.width;
    s.left = s.f1.run(s.a.white(), f, 0.45).band * shape * (1 - pan) * 1.8;
    s.right = s.f2.run(s.b.white(), 1.05 * f, 0.45).band * shape * (1 + pan) * 1.8;
  };

const hit =
  (depth: number): Recipe =>
  (s, t) => {
    const { punch } = s.controls;
    // The frequency falls from 155 Hz towards 45, so its steps are summed up. Multiplying a
    // changing frequency by the time would bend the pitch wrongly.
    s.p1 += ((110 * exp(-8 * t) + 45) * s.u) / rate;
    const body = wave(s.p1) * env(t, 0.002, 0.35 + 0.4 * punch);
    const crack = s.f1.run(s.a.white(), 2600 * s.c, 0.8).band * env(t, 0.0005, 0.05 + 0.05 * punch);
    const sound = tanh(body * (1.2 + 2 * punch) + 1.5 * crack) * 0.9;
    const side = s.f2.run(s.b.white(), 2400 * s.c, 0.8).band * env(t, 0.0005, 0.04) * 0.4;
    // A depth of 0 skips the wave and adds 0. This pitch is constant, so the time alone gives its
    // phase.
    const deep = depth && wave(38 * s.u * t) * env(t, 0.01, 1.6) * depth;
    s.left = sound + deep;
    s.right = 0.96 * sound + side + deep;
  };

const sweep =
  (rises: boolean): Recipe =>
  (s, t, x, on) => {
    // One value from 0 to 1 drives noise, tone and gain together: it rises slowly and then fast,
    // or falls to 0.
    const v = rises ? x * x : (1 - x) ** 1.5;
    const f = (150 + 5000 * s.c * v) * s.u;
    const left = s.f1.run(s.a.white(), f, 0.35).band;
    const right = s.f2.run(s.b.white(), 1.04 * f, 0.35).band;
    s.p1 += ((80 + 600 * v) * s.u) / rate;
    const tone = 0.25 * saw(s.p1);
    const gain = (rises ? 0.2 + 0.8 * v : v) * on * (0.6 + 0.4 * wave(t * (2 + 14 * v)));
    s.left = (1.4 * left + tone) * gain;
    s.right = (1.4 * right + tone) * gain;
  };

const notes = [1568, 1976, 2349, 2637, 3136, 3520, 4186];

export const recipes: Readonly<Record<SoundKind, Recipe>> = {
  whoosh: whoosh(0.8, 1),
  swoosh: whoosh(0.8, 1),
  swipe: whoosh(0.6, 2),
  glitch(s, t, _, on) {
    const { seed } = s.controls;
    // Cuts time into 28 steps a second. Gate and pitch depend on seed and step alone, so they hold
    // still within a step; about 65 in 100 steps are heard.
    const step = floor(28 * t);
    const gate = scattered(seed + step) > 0.35 ? 1 : 0;
    s.p1 += ((200 + scattered(seed + 3 * step) * 1800) * s.u) / rate;
    // Rounding to sixths makes the sound coarse; 4 + 2 over 6 keeps it within 1 before the gain.
    s.both((Math.round(4 * square(s.p1) + 2 * s.a.white()) / 6) * gate * on * 0.5);
  },
  scratch(s, _, x, on) {
    // One and a half swings between 180 and 1080 Hz, like a hand that moves to and fro.
    s.p1 += ((180 + 900 * (0.5 * sin(3 * PI * x) + 0.5)) * s.u) / rate;
    const sound = s.f1.run(saw(s.p1) + 0.4 * s.a.white(), 1800 * s.c, 0.7).band;
    s.both(sound * sin(PI * x) * 1.4 * on);
  },
  laser(s, t, x) {
    const f = (2400 * exp(-4 * x) + 120) * s.u;
    s.p1 += f / rate;
    s.p2 += (1.5 * f) / rate;
    // The second oscillator shifts the phase of the first by up to 3 radians, which adds overtones
    // that fall along with the pitch.
    s.both(sin(2 * PI * s.p1 + 3 * wave(s.p2)) * env(t, 0.002, 0.4 * s.controls.length) * 0.6);
  },
  hit: hit(0),
  cinehit: hit(0.7),
  boom(s, t) {
    s.p1 += ((90 * exp(-2.2 * t) + 28) * s.u) / rate;
    const { punch, length } = s.controls;
    s.both(tanh(wave(s.p1) * (1.5 + 2 * punch)) * env(t, 0.005, 0.45 * length) * 0.9);
  },
  braam(s, t) {
    const f = 55 * s.u;
    // Rises for 0.15 s, holds until 0.3 s and then dies away. It also opens the filters below, so
    // the sound is brightest where it is loudest.
    const level = min(1, t / 0.15) * exp(-max(0, t - 0.3) / (0.5 * s.controls.length));
    s.p1 += f / rate;
    // Slightly out of tune with the first, so the two beat slowly against each other.
    s.p2 += (1.007 * f) / rate;
    s.p3 += (1.498 * f) / rate;
    const source = saw(s.p1) + saw(s.p2) + 0.6 * saw(s.p3);
    s.left = tanh(1.6 * s.f3.run(source, 120 + 1600 * s.c * level, 0.3).low) * level * 0.7;
    s.right = tanh(1.6 * s.f2.run(source, 140 + 1500 * s.c * level, 0.3).low) * level * 0.7;
  },
  riser: sweep(true),
  downer: sweep(false),
  pop(s, t) {
    s.p1 += ((900 * exp(-40 * t) + 260) * s.u) / rate;
    s.both(wave(s.p1) * env(t, 0.001, 0.04) * 0.8);
  },
  click(s, t) {
    const noise = s.f1.run(s.a.white(), 3000 * s.c, 0.4).band * env(t, 0.0003, 0.008) * 2;
    s.both(noise + wave(1800 * s.u * t) * env(t, 0.0005, 0.01) * 0.5);
  },
  typing(s, t) {
    const { punch, length, width, seed } = s.controls;
    const pace = 9 + 6 * punch;
    const key = floor(t * pace);
    // Seconds since this key was struck, below 0 until then. With punch 0.5 there are 12 keys a
    // second; key 6 has its turn at 0.5 s and strikes up to 0.05 s later, which keeps the rhythm
    // uneven.
    const since = t - key / pace - scattered(seed + key) * 0.05;
    let sound = 0;
    if (since >= 0 && since < 0.05 && t < length) {
      // Without the seed: the row of key pitches is the same in every typing sound, while timing
      // and pan differ.
      const f = (2200 + scattered(key) * 1500) * s.c * s.u;
      sound =
        s.f1.run(s.a.white(), f, 0.5).band * env(since, 0.0004, 0.01) * 2.4 +
        wave(160 * s.u * since) * env(since, 0.001, 0.015) * 0.5;
    }
    const pan = (scattered(seed + 7 * key) - 0.5) * width;
    s.left = sound * (1 - pan);
    s.right = sound * (1 + pan);
  },
  ding(s, t) {
    const f = 1320 * s.u;
    // The overtones fade with exp(-6t), so a metallic strike turns into a nearly pure wave.
    const bell = sin(2 * PI * f * t + 2.2 * wave(3.5 * f * t) * exp(-6 * t)) * env(t, 0.002, 0.55);
    s.both((bell + wave(2.76 * f * t) * env(t, 0.001, 0.18) * 0.3) * 0.5);
  },
  sparkle(s, t) {
    const { length, width } = s.controls;
    let sound = 0;
    for (let note = 0; note < notes.length; note++) {
      // The seven notes start a ninth of the length apart: at 1.4 s, the second comes at 0.16 s
      // and the last at 0.93 s, which leaves time to ring.
      const since = t - (note * length) / 9;
      if (since > 0) sound += wave(notes[note] * s.u * since) * env(since, 0.001, 0.25) * 0.25;
    }
    const sway = sin(9 * t) * width;
    s.left = sound * (1 - 0.5 * sway);
    s.right = sound * (1 + 0.5 * sway);
  },
  shutter(s, t) {
    const { punch } = s.controls;
    // The second click comes 0.09 s after the start with punch 1 and 0.15 s after it with punch 0.
    const since = t - 0.09 - 0.06 * (1 - punch);
    const opens = t < 0.03 ? s.f1.run(s.a.white(), 4000 * s.c, 0.5).band * env(t, 0.0003, 0.006) * 2.5 : 0;
    const closes =
      since > 0 && since < 0.05
        ? s.f2.run(s.b.white(), 3000 * s.c, 0.5).band * env(since, 0.0003, 0.01) * 2
        : 0;
    const whir = s.f1.run(s.a.white(), 900, 0.6).band * (t < 0.12 ? 0.15 : 0) * sin(PI * min(1, t / 0.12));
    s.both(opens + closes + whir);
  },
  pageturn(s, t, x, on) {
    const f = (1200 + 4000 * s.c * x) * s.u;
    // Changes 180 times a second; about 40 in 100 of these moments are loud, which gives the
    // rustle.
    const flutter = scattered(s.controls.seed + floor(180 * t)) > 0.6 ? 1.6 : 0.5;
    const gain = sin(PI * x) * on * flutter * 0.8;
    s.left = s.f1.run(s.a.white(), f, 0.6).band * gain;
    s.right = s.f2.run(s.b.white(), 1.1 * f, 0.6).band * gain;
  },
  heartbeat(s, t, _, on) {
    const phase = (t * (1.1 + 0.5 * s.controls.punch)) % 1;
    // Here x counts beats, not seconds. At punch 0.5 there are 1.35 beats a second, so the 55
    // sounds as about 74 Hz. The second, weaker thump follows 0.22 of a beat later.
    const thump = (x: number) => (x > 0 && x < 0.2 ? wave(55 * s.u * x) * env(x, 0.004, 0.06) : 0);
    s.both(tanh((thump(phase) + 0.7 * thump(phase - 0.22)) * 2.2) * 0.8 * on);
  },
  tick(s, t) {
    const phase = t % 1;
    if (phase < 0.03 && t < s.controls.length) {
      const f = (floor(t) % 2 ? 2600 : 3600) * s.c * s.u;
      // Silence goes in between the ticks, so the filter rings out instead of stopping dead.
      s.both(s.f1.run(s.a.white(), f, 0.3).band * env(phase, 0.0002, 0.006) * 3);
    } else s.both(s.f1.run(0, 3000, 0.3).band);
  },
  wind(s, t) {
    // A sine within a sine makes the gusts irregular; v stays between 0 and 1. The left side grows
    // louder with it and the right side softer.
    const v = 0.5 + 0.5 * sin(0.37 * t + 3 * sin(0.11 * t));
    const f = (300 + 900 * v * s.c) * s.u;
    s.left = s.f1.run(s.a.white(), f, 0.25).band * (0.3 + 0.7 * v) * 0.7;
    s.right = s.f2.run(s.b.white(), 1.1 * f, 0.25).band * (0.3 + 0.7 * (1 - 0.5 * v)) * 0.7;
  },
  rain(s, t) {
    const hiss = s.f1.run(s.a.white(), 5000 * s.c, 0.4).high * 0.12;
    // A level here, not a phase: a drop sets it to 1 and it dies away by 0.8% a sample. At 0.0007
    // for each sample, about 34 drops fall in a second.
    s.p1 = s.a.next() > 0.9993 ? 1 : s.p1 * 0.992;
    s.left = hiss + sin(9000 * s.u * t) * s.p1 * 0.25;
    s.right = s.f2.run(s.b.white(), 5200 * s.c, 0.4).high * 0.12 + (s.b.next() > 0.9993 ? 0.2 : 0);
  },
  ocean(s, t) {
    const near = (0.5 + 0.5 * sin((2 * PI * t) / 7.5 - 1.2)) ** 2.2;
    // Lags by 0.4 radians of a 7.5 s wave, about half a second, so each wave rolls from left to
    // right.
    const far = (0.5 + 0.5 * sin((2 * PI * t) / 7.5 - 1.6)) ** 2.2;
    const f = (400 + 2400 * near * s.c) * s.u;
    s.left = s.f1.run(s.a.white(), f, 0.5).low * near * 0.9;
    s.right = s.f2.run(s.b.white(), 0.95 * f, 0.5).low * far * 0.9;
  },
  roomtone(s) {
    s.left = s.f1.run(s.a.white(), 700 * s.c, 0.6).low * 0.06;
    s.right = s.f2.run(s.b.white(), 700 * s.c, 0.6).low * 0.06;
  },
  applause(s, t) {
    const { length } = s.controls;
    const crowd = min(1, t / 0.6) * (t < length - 1 ? 1 : max(0, length - t));
    // Three draws a sample whatever the crowd, so the row of random numbers stays in step. Each
    // one starts a clap with a chance of up to 1%.
    for (let clap = 0; clap < 3; clap++) if (s.a.next() > 1 - 0.01 * crowd) s.p2 = 1;
    s.p2 *= 0.9;
    const sound =
      s.f1.run(s.a.white() * s.p2, 2000 * s.c, 0.8).band * 2.5 +
      s.f2.run(s.b.white(), 1500, 0.6).band * 0.15 * crowd;
    s.left = sound;
    s.right = s.f2.run(s.a.white() * s.p2, 2300 * s.c, 0.8).band * 2.5 + 0.3 * sound;
  },
};
