interface Switched {
  readonly on: boolean;
}

/** Frequencies in Hz, gains in dB; 0 switches a cut off. */
export interface EqSettings extends Switched {
  readonly hp: number;
  readonly lp: number;
  readonly lowF: number;
  readonly lowG: number;
  readonly midF: number;
  readonly midG: number;
  readonly midQ: number;
  readonly highF: number;
  readonly highG: number;
  /** Hz of the mains hum to take out: 0, 50 or 60 */
  readonly hum: number;
}

/** Threshold, knee and makeup in dB, times in milliseconds */
export interface CompressorSettings extends Switched {
  readonly threshold: number;
  readonly ratio: number;
  readonly attack: number;
  readonly release: number;
  readonly knee: number;
  readonly makeup: number;
}

export type ModulationType = "chorus" | "flanger" | "phaser" | "tremolo" | "autopan";

/** The effects of a clip, a track or the master; a group counts only while it is `on`. */
export interface AudioFx {
  readonly eq: EqSettings;
  readonly comp: CompressorSettings;
  /** dB and milliseconds */
  readonly gate: Switched & { readonly threshold: number; readonly release: number };
  readonly sat: Switched & { readonly drive: number };
  /** Seconds */
  readonly delay: Switched & { readonly time: number; readonly feedback: number; readonly mix: number };
  /** `decay` and `preDelay` in seconds */
  readonly reverb: Switched & {
    readonly mix: number;
    readonly size: number;
    readonly decay: number;
    readonly tone: number;
    readonly preDelay: number;
  };
  readonly pitch: Switched & { readonly semitones: number; readonly mix: number };
  /** Hz */
  readonly robot: Switched & { readonly freq: number; readonly mix: number };
  readonly lofi: Switched & { readonly bits: number; readonly rate: number };
  /** `rate` in Hz */
  readonly mod: Switched & {
    readonly type: ModulationType;
    readonly rate: number;
    readonly depth: number;
    readonly mix: number;
  };
  readonly deess: Switched & { readonly amount: number };
  /** 1 leaves the stereo width as it is. */
  readonly width: Switched & { readonly amount: number };
}

export function createAudioFx(): AudioFx {
  return {
    eq: {
      on: false,
      hp: 0,
      lp: 0,
      lowF: 120,
      lowG: 0,
      midF: 1200,
      midG: 0,
      midQ: 1,
      highF: 8000,
      highG: 0,
      hum: 0,
    },
    comp: { on: false, threshold: -18, ratio: 3, attack: 10, release: 160, knee: 6, makeup: 0 },
    gate: { on: false, threshold: -50, release: 120 },
    sat: { on: false, drive: 0.3 },
    delay: { on: false, time: 0.32, feedback: 0.3, mix: 0.2 },
    reverb: { on: false, mix: 0.18, size: 0.5, decay: 2.2, tone: 0.6, preDelay: 0.02 },
    pitch: { on: false, semitones: 0, mix: 1 },
    robot: { on: false, freq: 60, mix: 1 },
    lofi: { on: false, bits: 8, rate: 0.5 },
    mod: { on: false, type: "chorus", rate: 0.8, depth: 0.5, mix: 0.5 },
    deess: { on: false, amount: 0.5 },
    width: { on: false, amount: 1.4 },
  };
}
