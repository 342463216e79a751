import {
  type FramePoint,
  layerCorners,
  layerToPicture,
  type Size,
} from "../../../engine/geometry/layer-geometry.ts";
import type { FrameSource, PixelBytes } from "../../../engine/pictures.ts";
import { isThereAt } from "../../../model/operations/edges.ts";
import type { ClipKind, KivoClip } from "../../../model/records/clip.ts";
import { type KivoProject, mediaOf } from "../../../model/records/project.ts";
import type { KivoEditor } from "../../editor/context.ts";
import { type LayerPlace, placeLayer } from "./layer-place.ts";

/** These lie over the whole frame, or can't be seen. */
const untouchable: ReadonlySet<ClipKind> = new Set(["audio", "camera", "adjustment", "null", "particles"]);

/** Their pictures may be empty where the hand is. Films and grounds are full, and words are taken by their lines. */
const withHoles: ReadonlySet<ClipKind> = new Set(["image", "shape", "title3d"]);

export const placeNow = (editor: KivoEditor, clip: KivoClip, frame: number, box: Size): LayerPlace =>
  placeLayer(editor.history.doc, clip, frame, editor.player.sources.rasterSize(clip.id), box);

/** The clips that are seen at a point of the picture, the front one first */
export function clipsUnder(
  editor: KivoEditor,
  frame: number,
  point: FramePoint,
  box: Size,
): readonly KivoClip[] {
  const project = editor.history.doc;
  const open = project.tracks.filter(({ hidden, locked }) => !hidden && !locked);
  const height = new Map(open.map(({ id }, index) => [id, index]));
  return project.clips
    .filter(
      (clip) =>
        clip.enabled && height.has(clip.track) && isThereAt(clip, frame) && !untouchable.has(clip.kind),
    )
    .filter((clip) => {
      const place = placeNow(editor, clip, frame, box);
      if (!isHeldAt(place, point)) return false;
      const at = layerToPicture(clip, place.whole, place.screenToLayer(point));
      return !withHoles.has(clip.kind) || isPainted(pictureOf(editor, project, clip), at);
    })
    .sort((a, b) => height.get(a.track)! - height.get(b.track)!);
}

/** Whether a hand at this point of the screen takes hold of the clip */
export function isHeldAt({ held, screenToLayer }: LayerPlace, point: FramePoint): boolean {
  const [x, y] = screenToLayer(point);
  return Math.abs(x - held.x) <= held.w / 2 && Math.abs(y - held.y) <= held.h / 2;
}

function pictureOf({ player }: KivoEditor, project: KivoProject, clip: KivoClip): FrameSource | null {
  const { sources, scale } = player;
  const media = mediaOf(project, clip);
  const frame = Math.floor(player.playhead.frame) - clip.start;
  return media ? sources.frame(clip, media, 0) : sources.raster(clip, frame, scale);
}

/** The share of a picture's longer side around the hand in which something has to be: nobody hits a hair. */
const near = 0.01;
const probe = new OffscreenCanvas(5, 5);

function isPainted(source: FrameSource | null, [u, v]: FramePoint): boolean {
  const image = source?.image;
  if (!image || !("data" in image || image instanceof OffscreenCanvas)) return true;
  const { width, height } = image;
  const reach = Math.max(1, near * Math.max(width, height));
  const [left, top, size] = [u * width - reach, v * height - reach, 2 * reach];
  if ("data" in image) return isPaintedWithin(image, left, top, size);
  const context = probe.getContext("2d", { willReadFrequently: true }) as OffscreenCanvasRenderingContext2D;
  context.clearRect(0, 0, 5, 5);
  context.drawImage(image, left, top, size, size, 0, 0, 5, 5);
  return isPaintedWithin({ data: context.getImageData(0, 0, 5, 5).data, width: 5, height: 5 }, 0, 0, 5);
}

function isPaintedWithin(
  { data, width, height }: PixelBytes,
  left: number,
  top: number,
  size: number,
): boolean {
  const [right, bottom] = [Math.min(width, left + size), Math.min(height, top + size)];
  for (let y = Math.max(0, Math.floor(top)); y < bottom; y++)
    for (let x = Math.max(0, Math.floor(left)); x < right; x++)
      if (data[4 * (y * width + x) + 3] > 16) return true;
  return false;
}

/** Of a layer as it is seen, in pixels of the page */
export function areaOf({ held, layerToScreen }: LayerPlace): number {
  const corners = layerCorners(held).map(layerToScreen);
  const twice = corners.reduce((sum, [ax, ay], index) => {
    const [bx, by] = corners[(index + 1) % corners.length];
    return sum + ax * by - bx * ay;
  }, 0);
  return Math.abs(twice) / 2;
}
