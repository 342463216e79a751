/*
 * Turns a raster job into a particle scene and hands it to the emitter, if the content has one, or
 * else to the classic presets.
 */
import type { ParticleContent } from "../../../model/records/particles.ts";
import type { Rasterizer } from "../../pictures.ts";
import { openSurface } from "../raster-surface.ts";
import { drawClassic } from "./classic-particles.ts";
import { drawEmitter } from "./emitter.ts";
import type { ParticleScene } from "./particle-scene.ts";

/** Nothing is simulated: any moment can be drawn by itself. */
export const particleRasterizer: Rasterizer<ParticleContent> = {
  // At speed 0 the time is 0 in each frame, so one picture serves them all.
  moment: ({ content, frame }) => (content.speed === 0 ? "still" : frame),

  draw(job) {
    const { content, frame, length, fps, frameWidth, frameHeight } = job;
    // Covers the whole frame, at no more than one raster pixel for each project pixel.
    const { canvas, context } = openSurface(job, frameWidth, frameHeight, 1);
    const scene: ParticleScene = {
      context,
      content,
      width: frameWidth,
      height: frameHeight,
      time: (frame / fps) * content.speed,
      lasts: length / fps,
      unit: Math.min(frameWidth, frameHeight) / 1080,
    };
    if (content.emitter) drawEmitter(scene, content.emitter);
    else drawClassic(scene);
    return { canvas, w: frameWidth, h: frameHeight };
  },
};
