/**
 * Lists the sounds on offer and gives each its starting controls. The type parameter keeps every
 * id a literal, so the union of kinds follows from the list itself and a new row widens it. The
 * recipes are a record over that union and no longer compile until the new kind has one.
 */
const preset = <ID extends string>(id: ID, name: string, group: string, length: number) => ({
  id,
  name,
  group,
  /** Seconds */
  length,
});

/** All sounds that can be made, in the order in which they are offered */
export const soundDesignerPresets = [
  preset("whoosh", "Whoosh", "Transitions", 1.1),
  preset("swoosh", "Quick swoosh", "Transitions", 0.45),
  preset("swipe", "Swipe", "Transitions", 0.3),
  preset("glitch", "Glitch burst", "Transitions", 0.7),
  preset("scratch", "Record scratch", "Transitions", 0.6),
  preset("laser", "Zap", "Transitions", 0.5),
  preset("hit", "Hit", "Impacts", 1.2),
  preset("boom", "Sub boom", "Impacts", 2.4),
  preset("cinehit", "Cinematic hit", "Impacts", 3.5),
  preset("braam", "Braam", "Impacts", 3.2),
  preset("riser", "Riser", "Builds", 4),
  preset("downer", "Downlifter", "Builds", 3),
  preset("heartbeat", "Heartbeat", "Builds", 4),
  preset("tick", "Clock tick", "Builds", 4),
  preset("pop", "Pop", "UI & foley", 0.25),
  preset("click", "Click", "UI & foley", 0.12),
  preset("typing", "Typing", "UI & foley", 2.5),
  preset("ding", "Ding", "UI & foley", 1.6),
  preset("sparkle", "Sparkle", "UI & foley", 1.4),
  preset("shutter", "Camera shutter", "UI & foley", 0.5),
  preset("pageturn", "Page turn", "UI & foley", 0.8),
  preset("wind", "Wind", "Ambience", 20),
  preset("rain", "Rain", "Ambience", 20),
  preset("ocean", "Ocean waves", "Ambience", 24),
  preset("roomtone", "Room tone", "Ambience", 20),
  preset("applause", "Applause", "Ambience", 6),
] as const;

export type SoundKind = (typeof soundDesignerPresets)[number]["id"];

export interface SoundControls {
  /** Seconds, without the room's echo */
  readonly length: number;
  /** Semitones up or down */
  readonly pitch: number;
  /** These are 0 to 1. */
  readonly tone: number;
  /**
   * Recipes use it in their own ways: drive and decay in hit, speed in typing and heartbeat. Some,
   * such as whoosh, ignore it.
   */
  readonly punch: number;
  /**
   * Scales the difference between left and right at the end; 0 makes both sides equal.
   */
  readonly width: number;
  /**
   * Sets the amount of echo and the size of the room, and lengthens the sound for the echo to die
   * away.
   */
  readonly space: number;
  /** Another number gives another sound of the same kind. */
  readonly seed: number;
}

export const newSeed = (): number => Math.floor(Math.random() * 1_000_000);

/**
 * Draws a new seed at each call, so keep the result if the same sound is to be made again.
 */
export function defaultSoundControls(kind: SoundKind): SoundControls {
  return {
    length: soundDesignerPresets.find(({ id }) => id === kind)?.length ?? 1,
    pitch: 0,
    tone: 0.5,
    punch: 0.5,
    width: 0.6,
    space: kind === "cinehit" || kind === "braam" ? 0.5 : 0.15,
    seed: newSeed(),
  };
}
