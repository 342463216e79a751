/*
 * Makes a strip of sample pictures for each preset, classic ones first, through the same
 * rasterizer that draws clips.
 */
import {
  classicParticles,
  defaultParticles,
  emitterPresets,
  type ParticlePreset,
} from "../../../model/records/particles.ts";
import { strip } from "../sample-strip.ts";
import { particleRasterizer } from "./particles.ts";

const presets = [...classicParticles, ...(Object.keys(emitterPresets) as ParticlePreset[])];

/** Each over a night and over a page */
export default presets.map((preset) => {
  // With a fixed seed the particles fall alike each time the sheet is made.
  const content = { ...defaultParticles(preset), seed: 5 };
  const rows = ["night", "#ffffff"].map((behind) => ({ behind, content }));
  return strip(preset, particleRasterizer, rows, [10, 30, 70], {
    width: 512,
    height: 288,
    scale: 512 / 1920,
  });
});
