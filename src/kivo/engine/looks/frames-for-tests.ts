import { createEffect, effectById } from "../../model/catalogs/effects.ts";
import { type KivoClip, newClip } from "../../model/records/clip.ts";
import type { EffectInstance } from "../../model/records/look.ts";
import { createProject } from "../../model/records/project.ts";
import { Compositor } from "../compositor/compositor.ts";
import type { ContentProvider, LutTable } from "../pictures.ts";

export type Paint = (context: OffscreenCanvasRenderingContext2D) => void;

interface TestFilm {
  /** From the top track to the lowest; each shows the picture of its name. */
  readonly clips: readonly Partial<KivoClip>[];
  readonly pictures: { readonly [name: string]: Paint };
  readonly size?: { readonly w: number; readonly h: number };
  readonly scale?: number;
  readonly luts?: { readonly [path: string]: LutTable };
}

export const testSize = { w: 320, h: 180 };

/** One for all frames, as in the viewer: what one look leaves behind must not spoil the next. */
let compositor: Compositor | undefined;

/** The pixels of some frames, RGBA from the lowest row up */
export function drawFrames(
  { clips, pictures, size = testSize, scale = 1, luts = {} }: TestFilm,
  frames: readonly number[] = [0],
): Uint8Array[] {
  const film = createProject("Test", size.w, size.h, 30);
  const project = {
    ...film,
    clips: clips.map((clip, i) => newClip(clip.kind ?? "solid", film.tracks[i].id, 0, 1e6, clip)),
  };
  const sources: ContentProvider<KivoClip> = {
    frame: () => null,
    lut: (path) => luts[path] ?? null,
    raster: ({ name }) => {
      const canvas = new OffscreenCanvas(size.w * scale, size.h * scale);
      const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
      context.scale(scale, scale);
      pictures[name](context);
      return { image: canvas, ...size, version: name };
    },
  };
  compositor ??= new Compositor(new OffscreenCanvas(1, 1), true);
  const { gl } = compositor.context;
  return frames.map((frame) => {
    compositor?.redraw(project, frame, sources, { scale });
    const [w, h] = [size.w * scale, size.h * scale];
    const pixels = new Uint8Array(w * h * 4);
    gl.readPixels(0, 0, w, h, gl.RGBA, gl.UNSIGNED_BYTE, pixels);
    return pixels;
  });
}

/** Bytes of red, green and blue at fractions from the top left */
export function colourAt(pixels: Uint8Array, x: number, y: number, { w, h } = testSize): number[] {
  const at = (Math.floor((1 - y) * h) * w + Math.floor(x * w)) * 4;
  return [...pixels.subarray(at, at + 3)];
}

export function effect(id: string, params: { [key: string]: number } = {}): EffectInstance {
  const created = createEffect(effectById(id)!);
  return { ...created, params: { ...created.params, ...params } };
}

export const filled =
  (colour: string): Paint =>
  (context) => {
    context.fillStyle = colour;
    context.fillRect(0, 0, 10_000, 10_000);
  };
