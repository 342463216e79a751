export type ParticleShape = "soft" | "dot" | "square" | "star" | "heart" | "streak" | "ring" | "spark";

/** How an emitter sends its particles out. Places are fractions of the frame. */
export interface EmitterSettings {
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
  /** Degrees, -90 straight up */
  readonly angle: number;
  /** Degrees around the angle */
  readonly cone: number;
  readonly velocity: number;
  /** Negative lets them rise. */
  readonly gravity: number;
  /** Seconds */
  readonly life: number;
  readonly turbulence: number;
  readonly spin: number;
  readonly grow: number;
  readonly sizeVar: number;
  /** Fractions of the life */
  readonly fadeIn: number;
  readonly fadeOut: number;
  readonly shape: ParticleShape;
  /** 0 streams, 1 bursts */
  readonly burst: number;
  readonly bursts: number;
  readonly glow: number;
}

export interface ParticleContent {
  readonly preset: string;
  readonly count: number;
  readonly speed: number;
  readonly size: number;
  readonly color: string;
  readonly color2: string;
  readonly seed: number;
  readonly spread: number;
  /** Only emitter presets have one; the others follow rules of their own. */
  readonly emitter?: EmitterSettings;
}

export const classicParticles = [
  "confetti",
  "snow",
  "sparkles",
  "embers",
  "bokeh",
  "dust",
  "hearts",
  "rain",
  "stars",
] as const;

export function createEmitter(): EmitterSettings {
  return {
    x: 0.5,
    y: 0.9,
    width: 0.3,
    height: 0,
    angle: -90,
    cone: 40,
    velocity: 1,
    gravity: 0.4,
    life: 2.5,
    turbulence: 0.2,
    spin: 0.5,
    grow: 0,
    sizeVar: 0.5,
    fadeIn: 0.1,
    fadeOut: 0.4,
    shape: "soft",
    burst: 0,
    bursts: 1,
    glow: 0.3,
  };
}

interface EmitterPreset {
  readonly emitter: Partial<EmitterSettings>;
  readonly count: number;
  /** 1 when absent: particles of a few pixels */
  readonly size?: number;
  readonly color?: string;
  readonly color2?: string;
}

/** What each preset lays over the defaults of an emitter */
export const emitterPresets = {
  fireworks: {
    emitter: {
      x: 0.5,
      y: 0.45,
      width: 0.6,
      height: 0.3,
      angle: 0,
      cone: 360,
      velocity: 1.6,
      gravity: 0.9,
      life: 1.8,
      turbulence: 0,
      spin: 0,
      shape: "spark",
      burst: 1,
      bursts: 4,
      fadeOut: 0.7,
      glow: 0.8,
      sizeVar: 0.3,
    },
    count: 320,
    color: "#ffd98a",
    color2: "#ff6fae",
  },
  bubbles: {
    emitter: {
      x: 0.5,
      y: 1.05,
      width: 1,
      angle: -90,
      cone: 12,
      velocity: 0.6,
      gravity: -0.05,
      life: 6,
      turbulence: 0.6,
      spin: 0,
      grow: 0.4,
      shape: "ring",
      sizeVar: 0.8,
      fadeOut: 0.2,
      glow: 0,
    },
    count: 60,
    size: 3,
    color: "#cfefff",
    color2: "#ffffff",
  },
  smoke: {
    emitter: {
      x: 0.5,
      y: 0.95,
      width: 0.15,
      angle: -90,
      cone: 25,
      velocity: 0.45,
      gravity: -0.1,
      life: 5,
      turbulence: 0.9,
      spin: 0.2,
      grow: 2.5,
      shape: "soft",
      sizeVar: 0.6,
      fadeIn: 0.2,
      fadeOut: 0.8,
      glow: 0,
    },
    count: 70,
    size: 4,
    color: "#a9a2b8",
    color2: "#5d5868",
  },
  fireflies: {
    emitter: {
      x: 0.5,
      y: 0.6,
      width: 1,
      height: 0.7,
      angle: 0,
      cone: 360,
      velocity: 0.12,
      gravity: 0,
      life: 5,
      turbulence: 1,
      spin: 0,
      shape: "soft",
      sizeVar: 0.5,
      fadeIn: 0.3,
      fadeOut: 0.5,
      glow: 1,
    },
    count: 50,
    size: 2,
    color: "#e9ff8a",
    color2: "#ffd98a",
  },
  leaves: {
    emitter: {
      x: 0.5,
      y: -0.08,
      width: 1.1,
      angle: 90,
      cone: 20,
      velocity: 0.35,
      gravity: 0.15,
      life: 7,
      turbulence: 0.8,
      spin: 1.2,
      shape: "heart",
      sizeVar: 0.6,
      fadeOut: 0.2,
      glow: 0,
    },
    count: 40,
    size: 2.5,
    color: "#e58a3a",
    color2: "#b8452a",
  },
  glitter: {
    emitter: {
      x: 0.5,
      y: 0.5,
      width: 0.05,
      angle: -90,
      cone: 360,
      velocity: 1.1,
      gravity: 0.6,
      life: 2.4,
      turbulence: 0.3,
      spin: 2,
      shape: "star",
      burst: 1,
      bursts: 1,
      sizeVar: 0.7,
      fadeOut: 0.6,
      glow: 0.6,
    },
    count: 220,
    color: "#ffe7a3",
    color2: "#ffffff",
  },
  magic: {
    emitter: {
      x: 0.5,
      y: 0.75,
      width: 0.1,
      angle: -90,
      cone: 70,
      velocity: 0.7,
      gravity: -0.2,
      life: 2.2,
      turbulence: 1.1,
      spin: 1,
      shape: "star",
      sizeVar: 0.7,
      fadeOut: 0.7,
      glow: 0.9,
    },
    count: 140,
    color: "#c8b2ff",
    color2: "#8ef0d2",
  },
  custom: { emitter: {}, count: 150 },
} as const satisfies { readonly [preset: string]: EmitterPreset };

export type ParticlePreset = (typeof classicParticles)[number] | keyof typeof emitterPresets;

export function defaultParticles(preset: ParticlePreset = "confetti"): ParticleContent {
  const found: EmitterPreset | undefined = Object.hasOwn(emitterPresets, preset)
    ? emitterPresets[preset as keyof typeof emitterPresets]
    : undefined;
  const classicCount = preset === "snow" || preset === "dust" ? 160 : 90;
  return {
    preset,
    count: found?.count ?? classicCount,
    speed: 1,
    size: found?.size ?? 1,
    color: found?.color ?? "#ff9ec7",
    color2: found?.color2 ?? "#b9a2ff",
    seed: Math.floor(Math.random() * 9999),
    spread: 1,
    ...(found && { emitter: { ...createEmitter(), ...found.emitter } }),
  };
}
