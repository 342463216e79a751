/*
 * Keeps named voices as sparse patches and turns a patch into a complete set of audio effects. A
 * patch holds only what differs from the settings of createAudioFx; voiceOf fills in the rest and
 * switches on the groups that the patch names.
 */
import { type AudioFx, createAudioFx } from "../../model/records/audio-effects.ts";

/** The groups that sound, with what differs from their usual settings */
export type VoicePatch = { readonly [Group in keyof AudioFx]?: Partial<AudioFx[Group]> };

/**
 * What a preset leaves out comes from createAudioFx, so a new default there also changes how these
 * voices sound. Chipmunk, for one, sets only hp in its eq and takes the other bands as they are.
 */
export const voicePresets: Readonly<Record<string, VoicePatch>> = {
  Podcast: {
    eq: { hp: 80, lowF: 180, lowG: -2, midF: 3000, midG: 3, midQ: 1, highF: 10000, highG: 2 },
    comp: { threshold: -22, ratio: 4, attack: 5, release: 120, makeup: 5 },
    deess: { amount: 0.55 },
    gate: { threshold: -55, release: 160 },
  },
  "Radio host": {
    eq: { hp: 120, lp: 9000, midF: 2200, midG: 4, midQ: 0.9, lowF: 160, lowG: 2 },
    comp: { threshold: -24, ratio: 6, attack: 3, release: 90, makeup: 7 },
    sat: { drive: 0.2 },
    deess: { amount: 0.5 },
  },
  Telephone: {
    eq: { hp: 400, lp: 3400, midF: 1500, midG: 6, midQ: 1.2 },
    sat: { drive: 0.4 },
    lofi: { bits: 10, rate: 0.5 },
  },
  "Walkie-talkie": {
    eq: { hp: 600, lp: 3000, midF: 1800, midG: 8, midQ: 1.4 },
    sat: { drive: 0.7 },
    lofi: { bits: 6, rate: 0.35 },
    gate: { threshold: -45, release: 60 },
  },
  Megaphone: {
    eq: { hp: 700, lp: 4200, midF: 2000, midG: 9, midQ: 1.6 },
    sat: { drive: 0.85 },
    reverb: { mix: 0.12, size: 0.3, decay: 0.8, tone: 0.7, preDelay: 0.01 },
  },
  Robot: {
    robot: { freq: 70, mix: 1 },
    mod: { type: "flanger", rate: 0.3, depth: 0.4, mix: 0.35 },
    eq: { hp: 150, midF: 1500, midG: 3, midQ: 1 },
  },
  Chipmunk: { pitch: { semitones: 7, mix: 1 }, eq: { hp: 150 } },
  Monster: {
    pitch: { semitones: -7, mix: 1 },
    sat: { drive: 0.5 },
    reverb: { mix: 0.2, size: 0.6, decay: 1.8, tone: 0.4, preDelay: 0.02 },
  },
  Underwater: {
    eq: { lp: 700, lowF: 200, lowG: 4 },
    mod: { type: "chorus", rate: 0.25, depth: 0.9, mix: 0.6 },
    reverb: { mix: 0.3, size: 0.7, decay: 2.5, tone: 0.2, preDelay: 0.03 },
  },
  "Lo-fi tape": {
    lofi: { bits: 11, rate: 0.6 },
    mod: { type: "chorus", rate: 0.4, depth: 0.25, mix: 0.3 },
    sat: { drive: 0.35 },
    eq: { lp: 9000, highG: -3, highF: 6000 },
  },
  Dream: {
    mod: { type: "chorus", rate: 0.5, depth: 0.7, mix: 0.5 },
    reverb: { mix: 0.4, size: 0.9, decay: 4.5, tone: 0.6, preDelay: 0.04 },
    delay: { time: 0.38, feedback: 0.35, mix: 0.2 },
    width: { amount: 1.6 },
  },
  Stadium: {
    reverb: { mix: 0.32, size: 1, decay: 4, tone: 0.55, preDelay: 0.06 },
    delay: { time: 0.26, feedback: 0.25, mix: 0.12 },
    comp: { threshold: -20, ratio: 3, attack: 10, release: 200, makeup: 3 },
  },
};

/** What the patch names is on, all else off; nothing of earlier settings stays. */
export function voiceOf(patch: VoicePatch): AudioFx {
  const usual = createAudioFx();
  // The walk goes over the usual groups and not over those of the patch, so the result has every
  // group even where the patch names one or two.
  const groups = Object.entries(usual).map(([group, settings]) => {
    const own = patch[group as keyof AudioFx];
    // The order of the spreads matters: own values replace the usual ones, and on comes last so
    // that neither can switch the group off. Even an empty group in a patch counts as named and is
    // switched on.
    return [group, own ? { ...settings, ...own, on: true } : settings];
  });
  // Object.fromEntries forgets which settings belong to which key. The cast holds because the keys
  // are those of createAudioFx and each group starts from its own settings.
  return Object.fromEntries(groups) as unknown as AudioFx;
}
