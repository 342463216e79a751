import type { PointerEvent } from "react";
import { type FramePoint, layerCorners } from "../../../engine/geometry/layer-geometry.ts";
import { updateClip } from "../../../model/operations/changes.ts";
import type { KivoClip } from "../../../model/records/clip.ts";
import { useKivo, useProject } from "../../editor/context.ts";
import { followHand, placeOnPicture } from "./follow-hand.ts";
import type { Centred, OverlayProps } from "./overlay-props.ts";
import { pointsOf, Square } from "./parts.tsx";
import { pressPicture } from "./press-picture.ts";
import { type Held, movePivot, scaleByHand, stretchByHand, turnByHand } from "./transform-drags.ts";

/** Pixels of the page from the top edge to the handle that turns */
const stalk = 24;
/** Pixels of an edge that has room for a handle in its middle, and of a layer that isn't hidden by its pivot */
const [roomForSide, roomForPivot] = [40, 56] as const;
/** Pixels around the picture in which a handle can be taken hold of */
const margin = 4;

interface TransformOverlayProps extends OverlayProps {
  readonly showCentred: (centred: Centred) => void;
}

/** Moves, sizes and turns the selected clip on the picture itself. */
export function TransformOverlay({ clip, place, frame, box, showCentred }: TransformOverlayProps) {
  const editor = useKivo();
  const project = useProject((film) => film);
  const { anchorX, anchorY } = clip.transform;
  const pivot = place.layerToScreen([anchorX, anchorY]);
  const inLayer = layerCorners(place.held);
  const corners = inLayer.map(place.layerToScreen);
  const sides = inLayer.map(([x, y], index) => {
    const [nextX, nextY] = inLayer[(index + 1) % 4];
    return place.layerToScreen([(x + nextX) / 2, (y + nextY) / 2]);
  });
  /** Of the upper edge and of the right one */
  const lengths = [distance(corners[0], corners[1]), distance(corners[1], corners[2])];
  const top = sides[0];
  const outside = beyond(pivot, top, stalk);
  // Where the layer reaches the edge of the stage, the way out is the way in.
  const isSeen = outside.every((at, axis) => at > -margin && at < [box.w, box.h][axis] + margin);
  const knob = isSeen ? outside : beyond(pivot, top, -stalk);

  /** Every move is worked out from how the clip stood at the press. */
  const held: Held = { project, clip, frame };
  const drag = (
    event: PointerEvent,
    change: (now: FramePoint, held: Held, event: globalThis.PointerEvent) => KivoClip,
  ) =>
    followHand(editor, event, {
      move: (now, moving) =>
        editor.change((film) => updateClip(film, clip.id, () => change(now, held, moving)), "Transform"),
    });
  const pullPivot = (event: PointerEvent) =>
    followHand(editor, event, {
      move: (now) => editor.change((film) => movePivot(film, held, place.screenToLayer(now)), "Transform"),
    });
  const size = (event: PointerEvent) => {
    const from = Math.max(1, distance(pivot, placeOnPicture(event)));
    drag(event, (now, held) => scaleByHand(held, distance(pivot, now) / from));
  };
  const stretch = (event: PointerEvent, index: number) => {
    const axis = index % 2 ? 0 : 1;
    const anchor = [anchorX, anchorY][axis];
    const from = place.screenToLayer(placeOnPicture(event))[axis] - anchor;
    drag(event, (now, held) => {
      const by = (place.screenToLayer(now)[axis] - anchor) / (Math.abs(from) < 1 ? 1 : from);
      return stretchByHand(held, axis ? "scaleY" : "scaleX", by);
    });
  };
  const turn = (event: PointerEvent) => {
    let last = angle(pivot, placeOnPicture(event));
    let turned = 0;
    drag(event, (now, held, moving) => {
      const next = angle(pivot, now);
      // Over the left side the angle jumps by a whole turn.
      turned += Math.atan2(Math.sin(next - last), Math.cos(next - last));
      last = next;
      return turnByHand(held, turned, moving.shiftKey);
    });
  };

  return (
    <>
      <polygon
        className="body"
        points={pointsOf(corners)}
        onPointerDown={(event) => pressPicture(editor, event, box, showCentred)}
      />
      <polygon className="outline under" points={pointsOf(corners)} />
      <polygon className="outline" points={pointsOf(corners)} />
      <line className="outline" x1={top[0]} y1={top[1]} x2={knob[0]} y2={knob[1]} />
      <circle className="handle turn" cx={knob[0]} cy={knob[1]} r={5} onPointerDown={turn}>
        <title>Turn</title>
      </circle>
      {sides.map(
        (point, index) =>
          lengths[index % 2] >= roomForSide && (
            <Square
              key={index}
              at={point}
              className={`side ${cursorAlong(sides[(index + 2) % 4], point)}`}
              onPointerDown={(event) => stretch(event, index)}
            />
          ),
      )}
      {corners.map((point, index) => (
        <Square
          key={index}
          at={point}
          className={cursorAlong(corners[(index + 2) % 4], point)}
          onPointerDown={size}
        />
      ))}
      <g
        className={`pivot ${Math.min(...lengths) < roomForPivot ? "crowded" : ""}`}
        transform={`translate(${pivot[0]} ${pivot[1]})`}
        onPointerDown={pullPivot}
      >
        <title>Pivot — drag to move the point it turns and scales around</title>
        <circle className="grip" r={5} />
        <path className="under" d={cross} />
        <path d={cross} />
      </g>
    </>
  );
}

const distance = (a: FramePoint, b: FramePoint): number => Math.hypot(a[0] - b[0], a[1] - b[1]);

const angle = (from: FramePoint, to: FramePoint): number => Math.atan2(to[1] - from[1], to[0] - from[0]);

/** A ring with hairs through its middle */
const cross = "M-7 0A7 7 0 1 0 7 0A7 7 0 1 0 -7 0M-11 0H11M0-11V11";

/** So many pixels further on the way from one point to another */
function beyond(from: FramePoint, to: FramePoint, by: number): FramePoint {
  const length = distance(from, to) || 1;
  return [to[0] + ((to[0] - from[0]) / length) * by, to[1] + ((to[1] - from[1]) / length) * by];
}

/** The arrows that fit the way on which a handle goes */
function cursorAlong(from: FramePoint, to: FramePoint): string {
  const eighth = Math.round(angle(from, to) / (Math.PI / 4));
  return ["ew", "nwse", "ns", "nesw"][((eighth % 4) + 4) % 4];
}
