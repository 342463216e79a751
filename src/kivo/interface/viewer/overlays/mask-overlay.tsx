/*
 * Lets the hand edit a mask over the picture: a bezier mask by its points, any other by the
 * handles of its shape. Presses come in page pixels, are turned into fractions of the clip's
 * picture by the given place, and are written into the clip. The changed clip comes back through
 * the props and is drawn from there, as neither component keeps a state of its own.
 */
import type { PointerEvent } from "react";
import { clamp } from "../../../../base/maths.ts";
import type { FramePoint } from "../../../engine/geometry/layer-geometry.ts";
import { clipValueAt } from "../../../model/evaluation/keyframes.ts";
import { setValueAt } from "../../../model/evaluation/still-values.ts";
import { updateClip } from "../../../model/operations/changes.ts";
import type { KivoClip } from "../../../model/records/clip.ts";
import { maskPath } from "../../../model/records/keyframe.ts";
import type { ClipMask } from "../../../model/records/look.ts";
import { type KivoEditor, useKivo } from "../../editor/context.ts";
import { followHand, placeOnPicture } from "./follow-hand.ts";
import type { OverlayProps } from "./overlay-props.ts";
import { pointsOf } from "./parts.tsx";
import { type PictureShape, ShapeHandles } from "./shape-handles.tsx";

interface MaskOverlayProps extends OverlayProps {
  readonly mask: ClipMask;
}

const changeClip = (editor: KivoEditor, id: string, change: (clip: KivoClip) => KivoClip) =>
  editor.change((project) => updateClip(project, id, change), "Edit mask");

/** The mask that is being drawn or fitted, on the picture itself */
export function MaskOverlay(props: MaskOverlayProps) {
  const { clip, mask, place, frame } = props;
  // Stands before the early return, as React needs the same hooks in the same order even when the
  // mask's type changes.
  const editor = useKivo();
  if (mask.type === "bezier") return <PenMask {...props} />;
  const now = (field: keyof PictureShape) => clipValueAt(clip, maskPath(mask.id, field), mask[field], frame);
  // A patch may hold two fields, such as x and y; they are folded onto the same clip, so both land
  // in one change.
  return (
    <ShapeHandles
      place={place}
      shape={{ x: now("x"), y: now("y"), w: now("w"), h: now("h"), rot: now("rot") }}
      round={mask.type === "ellipse"}
      dashed={clipValueAt(clip, maskPath(mask.id, "feather"), mask.feather, frame) > 0}
      aspect={place.size.w / place.size.h}
      least={0.01}
      onChange={(patch) =>
        changeClip(editor, clip.id, (old) =>
          Object.entries(patch).reduce(
            (next, [field, value]) => setValueAt(next, maskPath(mask.id, field), frame, value),
            old,
          ),
        )
      }
    />
  );
}

/** Each press beside the points adds one; a double-click on a point takes it away. */
function PenMask({ clip, mask, place, box }: MaskOverlayProps) {
  // Points are written straight into the mask, without a frame, unlike the fields of other shapes,
  // which go through setValueAt.
  const editor = useKivo();
  const setPoints = (next: (points: ClipMask["points"]) => ClipMask["points"]) =>
    changeClip(editor, clip.id, (old) => ({
      ...old,
      masks: old.masks.map((other) =>
        other.id === mask.id ? { ...other, points: next(other.points) } : other,
      ),
    }));
  const add = (event: PointerEvent) => {
    if (event.button !== 0) return;
    event.stopPropagation();
    const [u, v] = place.screenToPicture(placeOnPicture(event));
    // A point may lie up to one picture size outside: a press at 2.4 across is kept as 2.
    setPoints((points) => [...points, [clamp(u, -1, 2), clamp(v, -1, 2)]]);
  };
  const move = (event: PointerEvent, index: number) =>
    followHand(editor, event, {
      // Works on the points as they are now, but by the index from the press, so their order must
      // hold during a drag.
      move: (now) =>
        setPoints((points) => points.with(index, place.screenToPicture(now) as [number, number])),
    });
  const seen: readonly FramePoint[] = mask.points.map((point) => place.pictureToScreen(point));
  return (
    <>
      <rect className="draw" width={box.w} height={box.h} onPointerDown={add} />
      {seen.length > 1 && (
        <>
          <polygon className="outline under" points={pointsOf(seen)} />
          <polygon className="outline filled" points={pointsOf(seen)} />
        </>
      )}
      {seen.map(([x, y], index) => (
        <circle
          key={index}
          className="handle move"
          cx={x}
          cy={y}
          r={5}
          onPointerDown={(event) => move(event, index)}
          onDoubleClick={(event) => {
            // The two presses before this shift nothing unless the hand moves by 3 pixels, so the
            // point goes from where it stood.
            event.stopPropagation();
            setPoints((points) => points.toSpliced(index, 1));
          }}
        />
      ))}
    </>
  );
}
