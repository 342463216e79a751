/*
 * Describes the controls of every sound effect as data, from which the panel is drawn. A section
 * belongs to one group of `AudioFx`, and its knobs, choice and presets name fields of that group,
 * which the types check. Two kinds of numbers meet here: `min`, `max`, `reset` and `noneFrom` of a
 * knob are as shown, while presets are laid over the settings as they are and so hold stored
 * numbers. A pre-delay of 0.03 in a preset is 30 on its knob.
 */
import type { AudioFx } from "../../model/records/audio-effects.ts";

/**
 * One knob for one number of a group. A new one needs a range in shown units; the optional parts
 * change how the number is shown, stored or whether it wakes the effect.
 */
export interface EffectKnob<Field = string> {
  readonly label: string;
  readonly field: Field;
  readonly min: number;
  readonly max: number;
  /**
   * In shown units like the range: 320 for a delay that is stored as 0.32.
   */
  readonly reset: number;
  /**
   * Digits after the point, none if left out. This is for showing; what is stored gets rounded by
   * `whole` alone.
   */
  readonly digits?: number;
  /**
   * Brings its own space where one is wanted, as " dB" does and ":1" doesn't.
   */
  readonly unit?: string;
  readonly bipolar?: boolean;
  /** The shown number is the stored one times this, such as 1000 for seconds in milliseconds. */
  readonly times?: number;
  /**
   * Stores the rounded number as it is shown, without dividing by `times`, so the two don't go
   * together.
   */
  readonly whole?: boolean;
  /** Turning it also switches the effect on. */
  readonly wakes?: boolean;
  /** From this number on it stores 0, which means: none. */
  readonly noneFrom?: number;
}

/**
 * A field with a few fixed values. Picking one also switches the effect on.
 */
export interface EffectChoice<Field = string> {
  readonly label: string;
  readonly field: Field;
  /**
   * Values are compared as strings when one is picked, so 50 and "50" could not both be in a list.
   */
  readonly options: readonly { readonly value: string | number; readonly label: string }[];
}

/**
 * Leaves "on" out of the fields, as each section has a switch for it in its head.
 */
interface SectionOf<Group extends keyof AudioFx, Field = Exclude<keyof AudioFx[Group], "on">> {
  readonly group: Group;
  readonly title: string;
  readonly knobs: readonly EffectKnob<Field>[];
  readonly choice?: EffectChoice<Field>;
  /**
   * Fields that a preset doesn't name keep their value. So Flat of the EQ sets the gains to 0 but
   * leaves the frequencies where they were, and a preset has to name `on` if it should switch the
   * effect.
   */
  readonly presets?: Readonly<Record<string, Partial<AudioFx[Group]>>>;
  readonly hint?: string;
}

/**
 * A union with one member for each group, so a section for "gate" takes only fields of the gate.
 * `SectionOf<keyof AudioFx>` would not do: it would allow just the field names that all groups
 * share.
 */
export type EffectSection = { [Group in keyof AudioFx]: SectionOf<Group> }[keyof AudioFx];

const wakes = true;
/**
 * No `reset` in here, since each knob that spreads this has its own: 0.18 for the mix of the
 * reverb, 1 for that of the pitch.
 */
const share = { min: 0, max: 1, digits: 2 } as const;
/**
 * The gains of the EQ wake it, while its frequency knobs don't: with every gain at 0, moving a
 * band changes nothing to hear.
 */
const level = { min: -15, max: 15, reset: 0, digits: 1, bipolar: true, wakes } as const;

/**
 * Names every field that the compressor's knobs have, so nothing of an earlier preset is left.
 * Vocal, with (-22, 4, 5, 120, 5), has a threshold of -22 dB, a ratio of 4:1, 5 ms of attack, 120
 * ms of release and 5 dB of makeup.
 */
const compression = (threshold: number, ratio: number, attack: number, release: number, makeup: number) => ({
  on: true,
  threshold,
  ratio,
  attack,
  release,
  makeup,
});
/**
 * The order differs from that of the knobs, where the mix comes first. `preDelay` is in seconds:
 * the 0.008 of Room shows as 8 ms.
 */
const room = (size: number, decay: number, tone: number, mix: number, preDelay: number) => ({
  on: true,
  size,
  decay,
  tone,
  mix,
  preDelay,
});

/** Every effect with its knobs, in the order in which they are listed */
export const effectSections: readonly EffectSection[] = [
  {
    group: "eq",
    title: "EQ",
    knobs: [
      { label: "Low cut", field: "hp", min: 0, max: 400, reset: 0, whole: true, wakes },
      { label: "Low Hz", field: "lowF", min: 40, max: 500, reset: 120, whole: true },
      { label: "Low dB", field: "lowG", ...level },
      { label: "Mid Hz", field: "midF", min: 200, max: 8000, reset: 1200, whole: true },
      { label: "Mid dB", field: "midG", ...level },
      { label: "Mid Q", field: "midQ", min: 0.2, max: 8, reset: 1, digits: 1 },
      { label: "High Hz", field: "highF", min: 2000, max: 16_000, reset: 8000, whole: true },
      { label: "High dB", field: "highG", ...level },
      {
        label: "High cut",
        field: "lp",
        min: 2000,
        max: 20_000,
        reset: 20_000,
        whole: true,
        noneFrom: 19_900,
        wakes,
      },
    ],
    choice: {
      label: "Hum",
      field: "hum",
      options: [
        { value: 0, label: "No hum filter" },
        { value: 50, label: "50 Hz (EU, UK)" },
        { value: 60, label: "60 Hz (US)" },
      ],
    },
    presets: {
      Voice: {
        on: true,
        hp: 80,
        lowF: 180,
        lowG: -2,
        midF: 3000,
        midG: 3,
        midQ: 1,
        highF: 10_000,
        highG: 2,
      },
      Warm: {
        on: true,
        hp: 30,
        lowF: 150,
        lowG: 3,
        midF: 2500,
        midG: -1,
        midQ: 0.8,
        highF: 9000,
        highG: -2,
      },
      Phone: { on: true, hp: 400, lp: 3400, midF: 1500, midG: 6, midQ: 1.2, lowG: 0, highG: 0 },
      Radio: { on: true, hp: 250, lp: 6000, midF: 2200, midG: 4, midQ: 0.9, lowG: 0, highG: 0 },
      Flat: { on: false, hp: 0, lp: 0, lowG: 0, midG: 0, highG: 0, hum: 0 },
    },
  },
  {
    group: "gate",
    title: "Noise gate",
    knobs: [
      { label: "Threshold", field: "threshold", min: -80, max: -10, reset: -50, unit: " dB", wakes },
      { label: "Release", field: "release", min: 20, max: 800, reset: 120, unit: " ms" },
    ],
  },
  {
    group: "comp",
    title: "Compressor",
    knobs: [
      { label: "Threshold", field: "threshold", min: -60, max: 0, reset: -18, unit: " dB", wakes },
      { label: "Ratio", field: "ratio", min: 1, max: 20, reset: 3, digits: 1, unit: ":1", wakes },
      { label: "Attack", field: "attack", min: 0, max: 200, reset: 10, unit: " ms" },
      { label: "Release", field: "release", min: 10, max: 1000, reset: 160, unit: " ms" },
      { label: "Makeup", field: "makeup", min: 0, max: 24, reset: 0, digits: 1, unit: " dB" },
    ],
    presets: {
      Gentle: compression(-20, 2, 20, 200, 2),
      Vocal: compression(-22, 4, 5, 120, 5),
      Punch: compression(-16, 6, 25, 90, 4),
      Squash: compression(-30, 12, 2, 60, 10),
    },
  },
  {
    group: "sat",
    title: "Saturation",
    knobs: [{ label: "Drive", field: "drive", ...share, reset: 0.3, wakes }],
  },
  {
    group: "delay",
    title: "Delay",
    knobs: [
      { label: "Time", field: "time", min: 10, max: 1500, reset: 320, unit: " ms", times: 1000, wakes },
      { label: "Feedback", field: "feedback", min: 0, max: 0.92, reset: 0.3, digits: 2 },
      { label: "Mix", field: "mix", ...share, reset: 0.2 },
    ],
  },
  {
    group: "pitch",
    title: "Pitch",
    knobs: [
      {
        label: "Semitones",
        field: "semitones",
        min: -12,
        max: 12,
        reset: 0,
        whole: true,
        bipolar: true,
        wakes,
      },
      { label: "Mix", field: "mix", ...share, reset: 1 },
    ],
  },
  {
    group: "mod",
    title: "Modulation",
    choice: {
      label: "Type",
      field: "type",
      options: [
        { value: "chorus", label: "Chorus" },
        { value: "flanger", label: "Flanger" },
        { value: "phaser", label: "Phaser" },
        { value: "tremolo", label: "Tremolo" },
        { value: "autopan", label: "Auto-pan" },
      ],
    },
    knobs: [
      { label: "Rate", field: "rate", min: 0.05, max: 10, reset: 0.8, digits: 2, unit: " Hz", wakes },
      { label: "Depth", field: "depth", ...share, reset: 0.5 },
      { label: "Mix", field: "mix", ...share, reset: 0.5 },
    ],
  },
  {
    group: "robot",
    title: "Robot (ring mod)",
    knobs: [
      { label: "Tone", field: "freq", min: 20, max: 800, reset: 60, unit: " Hz", wakes },
      { label: "Mix", field: "mix", ...share, reset: 1 },
    ],
  },
  {
    group: "lofi",
    title: "Lo-fi",
    knobs: [
      { label: "Bits", field: "bits", min: 2, max: 16, reset: 8, whole: true, wakes },
      { label: "Rate", field: "rate", min: 0.05, max: 1, reset: 0.5, digits: 2 },
    ],
  },
  {
    group: "deess",
    title: "De-esser",
    knobs: [{ label: "Amount", field: "amount", ...share, reset: 0.5, wakes }],
    hint: "Tames harsh “s” and “t” sounds in speech and vocals.",
  },
  {
    group: "width",
    title: "Stereo width",
    knobs: [{ label: "Width", field: "amount", min: 0, max: 2.5, reset: 1, digits: 2, wakes }],
    hint: "0 = mono, 1 = as recorded, above 1 = wider.",
  },
  {
    group: "reverb",
    title: "Reverb",
    knobs: [
      { label: "Mix", field: "mix", ...share, reset: 0.18, wakes },
      { label: "Size", field: "size", ...share, reset: 0.5 },
      { label: "Decay", field: "decay", min: 0.2, max: 8, reset: 2.2, digits: 1, unit: " s" },
      { label: "Tone", field: "tone", ...share, reset: 0.6 },
      { label: "Pre", field: "preDelay", min: 0, max: 150, reset: 20, unit: " ms", times: 1000 },
    ],
    presets: {
      Room: room(0.3, 0.9, 0.5, 0.15, 0.008),
      Hall: room(0.8, 3.2, 0.55, 0.25, 0.03),
      Cathedral: room(1, 6.5, 0.45, 0.32, 0.05),
      Plate: room(0.5, 1.8, 0.85, 0.2, 0),
    },
  },
];
