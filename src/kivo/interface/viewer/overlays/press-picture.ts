/*
 * Turns a press on the picture into a selection or a move of a clip. The press settles which clip
 * is meant, and followHand then reports either a drag, which edits that clip, or a click, which
 * only selects. Project, frame and starting point stay those of the press, so each move replaces
 * the clip with one worked out afresh and the steps don't add up.
 */
import type { PointerEvent } from "react";
import type { Size } from "../../../engine/geometry/layer-geometry.ts";
import { updateClip, withFreePartners } from "../../../model/operations/changes.ts";
import type { KivoClip } from "../../../model/records/clip.ts";
import { isOpen } from "../../commands/reach.ts";
import type { KivoEditor } from "../../editor/context.ts";
import { clipInHand } from "../../editor/selection.ts";
import { areaOf, clipsUnder, isHeldAt, placeNow } from "./clips-under.ts";
import { followHand, placeOnPicture } from "./follow-hand.ts";
import { screenToFrame } from "./layer-place.ts";
import type { Centred } from "./overlay-props.ts";
import { moveByHand } from "./transform-drags.ts";

/** Pixels of the page within which a clip snaps to the middle of the frame */
const reach = 8;

/**
 * A click selects what is seen there, a drag moves it. The selected clip is held fast wherever its box is taken, but
 * for smaller ones that are seen there.
 */
export function pressPicture(
  editor: KivoEditor,
  event: PointerEvent,
  box: Size,
  showCentred: (centred: Centred) => void,
): void {
  const project = editor.history.doc;
  const frame = Math.floor(editor.player.playhead.frame);
  const press = placeOnPicture(event);
  const from = screenToFrame(project, box, press);
  const [front] = clipsUnder(editor, frame, press, box);
  const selected = clipInHand(project, editor.state.get().selection);
  const held =
    selected && isMovable(selected) && isOpen(project, selected) && placeNow(editor, selected, frame, box);
  const isHeld = held && isHeldAt(held, press);
  // A front clip of 40 by 30 inside a selected one of 400 by 300 wins, 1200 against 120000. If the
  // front clip is the selected one, the areas are equal and it stays the target.
  const isSmaller = held && front && areaOf(placeNow(editor, front, frame, box)) < areaOf(held);
  const target = isHeld && !isSmaller ? selected : front;

  followHand(editor, event, {
    move(now, moving) {
      if (!target) return;
      if (target !== selected) select(editor, target);
      const [x, y] = screenToFrame(project, box, now);
      const moved = moveByHand(
        { project, clip: target, frame },
        [x - from[0], y - from[1]],
        moving.shiftKey,
        (reach * project.width) / box.w,
      );
      // The reach grows with the scale: a project 1920 wide in a box of 960 snaps within 8 × 1920
      // / 960 = 16 of its pixels.
      showCentred(moved.centred);
      editor.change((film) => updateClip(film, target.id, () => moved.clip), "Transform");
    },
    end(moved) {
      showCentred([false, false]);
      if (moved) return;
      // A click takes the front clip even where a drag would have moved the selected one. With
      // nothing seen there, the selection is cleared only outside the selected clip's box.
      if (front) select(editor, front);
      else if (!isHeld) editor.select([]);
    },
  });
}

/** A double click on words is for writing others. */
export function writeWords({ history, state }: KivoEditor): void {
  const clip = clipInHand(history.doc, state.get().selection);
  if (clip?.text || clip?.title3d) state.patch({ inspectorTab: "content", typesInto: clip.id });
}

const isMovable = ({ kind }: KivoClip): boolean =>
  kind !== "audio" && kind !== "camera" && kind !== "adjustment";

function select({ history, state, select: choose }: KivoEditor, clip: KivoClip): void {
  // Asks for the present selection, as a drag that began on another clip calls this at every move.
  if (clipInHand(history.doc, state.get().selection)?.id !== clip.id)
    choose(withFreePartners(history.doc, new Set([clip.id])));
}
