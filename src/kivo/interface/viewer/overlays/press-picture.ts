import type { PointerEvent } from "react";
import {
  type FramePoint,
  layerCorners,
  layerSize,
  layerToFrame,
  type Size,
} from "../../../engine/geometry/layer-geometry.ts";
import { updateClip, withFreePartners } from "../../../model/operations/changes.ts";
import { type ClipKind, clipEnd, type KivoClip } from "../../../model/records/clip.ts";
import type { KivoProject } from "../../../model/records/project.ts";
import type { KivoEditor } from "../../editor/context.ts";
import { clipInHand } from "../../editor/selection.ts";
import { followHand, placeOnPicture } from "./follow-hand.ts";
import { screenToFrame } from "./layer-place.ts";
import type { Centred } from "./overlay-props.ts";
import { moveByHand } from "./transform-drags.ts";

/** Pixels of the page within which a clip snaps to the middle of the frame */
const reach = 8;

/** These lie over the whole frame, or can't be seen. */
const untouchable: ReadonlySet<ClipKind> = new Set(["audio", "camera", "adjustment", "null", "particles"]);

/**
 * A click selects what is seen there, a drag moves it. The selected clip is held fast wherever it lies, but for smaller
 * ones in front of it.
 */
export function pressPicture(
  editor: KivoEditor,
  event: PointerEvent,
  box: Size,
  showCentred: (centred: Centred) => void,
): void {
  const project = editor.history.doc;
  const frame = Math.floor(editor.player.playhead.frame);
  const sizeOf = (clip: KivoClip) => layerSize(project, clip, editor.player.sources.rasterSize(clip.id));
  const press = placeOnPicture(event);
  const from = screenToFrame(project, box, press);
  const under = clipsSeenAt(project, frame, from, sizeOf);
  const held = clipInHand(project, editor.state.get().selection);
  const isHeld =
    held &&
    (under.includes(held) || held.kind === "null") &&
    isUnder(project, held, frame, from, sizeOf(held));
  const area = (clip: KivoClip) => areaOf(layerToFrame(project, clip, frame, layerCorners(sizeOf(clip))));
  const [front] = under;
  const target = isHeld && !(front && front !== held && area(front) < area(held)) ? held : front;

  followHand(editor, event, {
    move(now, moving) {
      if (!target) return;
      if (target !== held) select(editor, target);
      const [x, y] = screenToFrame(project, box, now);
      const moved = moveByHand(
        { project, clip: target, frame },
        [x - from[0], y - from[1]],
        moving.shiftKey,
        (reach * project.width) / box.w,
      );
      showCentred(moved.centred);
      editor.change((film) => updateClip(film, target.id, () => moved.clip), "Transform");
    },
    end(moved) {
      showCentred([false, false]);
      if (moved) return;
      if (front) select(editor, front);
      else if (!isHeld) editor.select([]);
    },
  });
}

function select({ history, state, select: choose }: KivoEditor, clip: KivoClip): void {
  if (!state.get().selection.has(clip.id)) choose(withFreePartners(history.doc, new Set([clip.id])));
}

/** The clips whose layers lie under a point of the frame, the front one first */
function clipsSeenAt(
  project: KivoProject,
  frame: number,
  point: FramePoint,
  sizeOf: (clip: KivoClip) => Size,
): readonly KivoClip[] {
  const open = project.tracks.filter(({ hidden, locked }) => !hidden && !locked);
  const height = new Map(open.map(({ id }, index) => [id, index]));
  return project.clips
    .filter(
      (clip) =>
        clip.enabled &&
        height.has(clip.track) &&
        clip.start <= frame &&
        frame < clipEnd(clip) &&
        !untouchable.has(clip.kind) &&
        isUnder(project, clip, frame, point, sizeOf(clip)),
    )
    .sort((a, b) => height.get(a.track)! - height.get(b.track)!);
}

function isUnder(
  project: KivoProject,
  clip: KivoClip,
  frame: number,
  [x, y]: FramePoint,
  size: Size,
): boolean {
  const corners = layerToFrame(project, clip, frame, layerCorners(size));
  // Inside, it lies on the same side of all four edges.
  const sides = corners.map(([ax, ay], index) => {
    const [bx, by] = corners[(index + 1) % 4];
    return (bx - ax) * (y - ay) - (by - ay) * (x - ax);
  });
  return sides.every((side) => side >= 0) || sides.every((side) => side <= 0);
}

function areaOf(corners: readonly FramePoint[]): number {
  const twice = corners.reduce((sum, [ax, ay], index) => {
    const [bx, by] = corners[(index + 1) % corners.length];
    return sum + ax * by - bx * ay;
  }, 0);
  return Math.abs(twice) / 2;
}
