import { roundTo } from "../../../base/maths.ts";
import { tracksOf } from "../../model/operations/changes.ts";
import type { Placed } from "../../model/operations/placing.ts";
import { newClip } from "../../model/records/clip.ts";
import type { MediaItem } from "../../model/records/media.ts";
import { createTrack, type KivoProject } from "../../model/records/project.ts";
import { createTransform } from "../../model/records/transform.ts";
import type { Size } from "../geometry/layer-geometry.ts";
import type { DesignLayer, DesignLayers } from "./draw-design.ts";

/** A drawn layer and the file that it was written to */
export interface WrittenLayer extends Omit<DesignLayer, "png"> {
  readonly media: MediaItem;
}

const seconds = 5;
const longestName = 18;

/** Puts the layers into the film, each on a track of its own above all others, so that the frame shows the artboard. */
export function layDesign(
  project: KivoProject,
  { layers, scale }: DesignLayers<WrittenLayer>,
  artboard: Size,
  frame: number,
): Placed {
  const fit = Math.min(project.width / artboard.w, project.height / artboard.h);
  /** From the middle of the artboard to that of the layer, in pixels of the film */
  const way = (start: number, size: number, whole: number) =>
    roundTo(((start + size / 2) / scale - whole / 2) * fit, 2);
  const length = Math.round(project.fps * seconds);
  const before = tracksOf(project, "video").length;
  const laid = layers.map(({ name, blend, media, x, y, w, h }, index) => {
    const track = { ...createTrack("video", before + index + 1), name: name.slice(0, longestName) };
    const transform = {
      ...createTransform(),
      x: way(x, w, artboard.w),
      y: way(y, h, artboard.h),
      scale: fit / scale,
    };
    const clip = newClip("image", track.id, frame, length, {
      name,
      blend,
      media: media.id,
      fit: "none",
      transform,
    });
    return { track, clip };
  });
  return {
    project: {
      ...project,
      media: [...project.media, ...layers.map(({ media }) => media)],
      tracks: [...laid.map(({ track }) => track).reverse(), ...project.tracks],
      clips: [...project.clips, ...laid.map(({ clip }) => clip)],
    },
    ids: laid.map(({ clip }) => clip.id),
  };
}
