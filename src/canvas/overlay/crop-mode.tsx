/*
 * Draws two polygons, the whole picture and the frame that crops it, for the layer named by
 * `cropID` on the active artboard.
 */
import { layerRectPx, rectCorners, rotatePoint } from "../../design/geometry.ts";
import { drawnPicture } from "../board/drawn-picture.ts";
import type { Board } from "../board/types.ts";
import { screenPoints } from "./screen-box.tsx";

/** While a picture is moved in its frame: the frame, and how far the picture reaches beyond it. */
export function CropMode({ board }: { readonly board: Board }) {
  const { cropID } = board.editor.state.get();
  const artboard = board.activeBoard();
  const layer = cropID && artboard.layers.find(({ id }) => id === cropID);
  const drawn = layer && drawnPicture(board, artboard, layer);
  if (!layer || !drawn) return null;
  const box = layerRectPx(artboard, layer);
  const centre = { x: box.cx, y: box.cy };
  // `drawn` is measured from the frame's left edge, so a flip mirrors it: in a frame 100 wide, a
  // picture 150 wide at −20 begins at 100 + 20 − 150 = −30.
  const x = box.x + (layer.flipX ? box.w - drawn.x - drawn.w : drawn.x);
  const y = box.y + (layer.flipY ? box.h - drawn.y - drawn.h : drawn.y);
  // Left unturned here, because the corners are turned below around the frame's centre, not the
  // picture's.
  const corners = rectCorners({ x, y, w: drawn.w, h: drawn.h, rotation: 0, cx: 0, cy: 0 });
  return (
    <g className="vm3-crop">
      <polygon
        points={screenPoints(
          board,
          corners.map((corner) => rotatePoint(corner, centre, box.rotation)),
        )}
      />
      <polygon className="frame" points={screenPoints(board, rectCorners(box))} />
    </g>
  );
}
