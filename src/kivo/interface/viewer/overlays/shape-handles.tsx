import type { PointerEvent } from "react";
import { radians } from "../../../../base/maths.ts";
import type { FramePoint } from "../../../engine/geometry/layer-geometry.ts";
import { useKivo } from "../../editor/context.ts";
import { followHand, placeOnPicture } from "./follow-hand.ts";
import type { LayerPlace } from "./layer-place.ts";
import { pointsOf, Square } from "./parts.tsx";

/** Place and size are fractions of the picture. */
export interface PictureShape {
  readonly x: number;
  readonly y: number;
  readonly w: number;
  readonly h: number;
  /** Degrees, clockwise */
  readonly rot: number;
}

interface ShapeHandlesProps {
  readonly place: LayerPlace;
  readonly shape: PictureShape;
  readonly round: boolean;
  readonly dashed?: boolean;
  /** In which shape of picture it turns without being bent: width ÷ height */
  readonly aspect: number;
  /** Fractions */
  readonly least: number;
  /** Within a press; all changes of one are one undo step. */
  readonly onChange: (patch: Partial<PictureShape>) => void;
}

const around = 48;

/** An ellipse or rectangle on a clip's picture, to be moved and sized. The picture turns below, so does the shape. */
export function ShapeHandles(props: ShapeHandlesProps) {
  const { place, shape, round, dashed, aspect, least, onChange } = props;
  const editor = useKivo();
  const { x, y, w, h, rot } = shape;
  const [cos, sin] = [Math.cos(radians(rot)), Math.sin(radians(rot))];
  /** From a place in the upright shape, -1 to 1 each way, to the screen */
  const at = (across: number, down: number): FramePoint => {
    const [right, low] = [(across * w * aspect) / 2, (down * h) / 2];
    return place.pictureToScreen([x + (right * cos - low * sin) / aspect, y + right * sin + low * cos]);
  };
  const outline = round
    ? Array.from({ length: around }, (_, index) => {
        const angle = (index / around) * 2 * Math.PI;
        return at(Math.cos(angle), Math.sin(angle));
      })
    : [at(-1, -1), at(1, -1), at(1, 1), at(-1, 1)];

  const move = (event: PointerEvent) => {
    const from = place.screenToPicture(placeOnPicture(event));
    followHand(editor, event, {
      move(now) {
        const [u, v] = place.screenToPicture(now);
        onChange({ x: x + u - from[0], y: y + v - from[1] });
      },
    });
  };
  const size = (event: PointerEvent) =>
    followHand(editor, event, {
      move(now) {
        const [u, v] = place.screenToPicture(now);
        const [right, low] = [(u - x) * aspect, v - y];
        onChange({
          w: Math.max(least, (2 * Math.abs(right * cos + low * sin)) / aspect),
          h: Math.max(least, 2 * Math.abs(low * cos - right * sin)),
        });
      },
    });
  const [middleX, middleY] = at(0, 0);
  return (
    <>
      <polygon className="outline under" points={pointsOf(outline)} />
      <polygon
        className={`outline shape ${dashed ? "dashed" : ""}`}
        points={pointsOf(outline)}
        onPointerDown={move}
      />
      <circle className="handle move" cx={middleX} cy={middleY} r={4} onPointerDown={move} />
      <Square at={at(1, 1)} className="nwse" onPointerDown={size} />
    </>
  );
}
