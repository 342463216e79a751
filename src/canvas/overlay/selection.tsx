/*
 * Draws the outline under the pointer, the border of the entered group, and the selection with its
 * handles and size label. Boxes come from `selectionFrame` and `layerBox` in board pixels with
 * their rotation, and are turned into screen points just before drawing. The `data-handle`
 * attributes name the handle that each element stands for.
 */
import { radians } from "../../base/maths.ts";
import { rectCorners, worldToScreen } from "../../design/geometry.ts";
import { ancestorGroups, isEffectivelyLocked } from "../../design/layer-tree.ts";
import type { LayerRect } from "../../design/records/index.ts";
import { resizeCursor } from "../board/cursors.ts";
import type { Board } from "../board/types.ts";
import { getCanvasPrefs, handleSizes } from "../editor/canvas-preferences.ts";
import { givesHandles } from "../editor/selectors.ts";
import { Label } from "./label.tsx";
import { ScreenFrame, screenPoints } from "./screen-box.tsx";
import { handlePosition, handlesFor, layerBox, selectionFrame } from "./selection-frame.ts";

/**
 * Gives up to two outlines, which are independent of each other: the hovered layer and the group
 * in `scope`.
 */
export function HoverOutline({ board }: { readonly board: Board }) {
  const { doc, sel, scope, tool } = board.editor.state.get();
  const { hover } = board.state.get();
  const outlines = [];
  // A key may have entered or made a group under the resting pointer.
  if (hover && hover !== scope && !sel.ids.includes(hover)) {
    const current = board.activeBoard();
    // The active artboard is searched first, then all of them, as the pointer may rest on a layer
    // of another one.
    const artboard = [current, ...doc.artboards].find((page) =>
      page.layers.some((layer) => layer.id === hover),
    );
    const layer = artboard?.layers.find((candidate) => candidate.id === hover);
    // Inside a selected group a layer gets no outline of its own, except with the `direct` tool.
    const inSelected =
      tool !== "direct" &&
      layer &&
      ancestorGroups(artboard!.layers, layer).some(({ id }) => sel.ids.includes(id));
    const box = artboard && layer && layerBox(artboard, layer);
    if (box && !inSelected)
      outlines.push(
        <polygon key="hover" className="vm3-hover" points={screenPoints(board, rectCorners(box))} />,
      );
  }
  const group = scope && board.activeBoard().layers.find((layer) => layer.id === scope);
  const entered = group && layerBox(board.activeBoard(), group);
  if (entered) {
    // Divided by the zoom to stay 6 pixels on the screen: at zoom 0.5 that is 12 board pixels.
    const margin = 6 / board.editor.state.get().view.zoom;
    const { x, y, w, h } = entered;
    // Grows equally on all sides, so the centre taken over from `entered` still holds.
    const grown = { ...entered, x: x - margin, y: y - margin, w: w + 2 * margin, h: h + 2 * margin };
    outlines.push(
      <polygon key="scope" className="vm3-scope" points={screenPoints(board, rectCorners(grown))} />,
    );
  }
  return outlines;
}

export function SelectionMarks({ board }: { readonly board: Board }) {
  // Null when nothing is selected or while `editing` is set; the label goes away with the frame.
  const frame = selectionFrame(board);
  if (!frame) return null;
  const state = board.editor.state.get();
  const { tool, cropID, options, view } = state;
  // The crop lies over everything.
  if (tool === "crop-canvas") return null;
  const artboard = board.activeBoard();
  const layers = board.selected();
  const single = board.single();
  // One locked layer is enough to take the handles from the whole selection.
  const locked = layers.some((layer) => isEffectivelyLocked(artboard.layers, layer));
  const editsPath = tool === "direct" && single?.kind === "vector";
  // The frame and label remain when this is false; only the handles go.
  const hasHandles =
    givesHandles(state) && !locked && !editsPath && !cropID && options.showTransform !== false;
  // Below the lowest corner, so that it covers no handle of a turned layer.
  const foot = worldToScreen(view, { x: frame.rect.cx, y: Math.max(...frame.points.map(({ y }) => y)) });
  return (
    <g className={`vm3-selection${locked ? " locked" : ""}`}>
      <ScreenFrame board={board} points={frame.points} className="vm3-selection-frame" />
      {layers.length > 1 &&
        layers.map((layer) => {
          // A group can have no bounds, and then gets no outline.
          const box = layerBox(artboard, layer);
          return (
            box && (
              <polygon
                key={layer.id}
                className="vm3-selection-member"
                points={screenPoints(board, rectCorners(box))}
              />
            )
          );
        })}
      {hasHandles && <Handles board={board} rect={frame.rect} handles={handlesFor(single, frame.rect)} />}
      <Label x={foot.x} y={foot.y + 22} text={sizeLabel(board, frame.rect)} className="vm3-size-label" />
    </g>
  );
}

/**
 * A single text tells its type size, with 48 where none is set; everything else tells width and
 * height, and the angle if it is turned.
 */
function sizeLabel(board: Board, rect: LayerRect): string {
  const single = board.single();
  // Text that fills its box has the size that fits.
  if (single?.kind === "text" && !single.textFit) return `${Math.round(single.fontSize ?? 48)} px type`;
  const turn = rect.rotation ? ` · ${Math.round(rect.rotation)}°` : "";
  return `${Math.round(rect.w)} × ${Math.round(rect.h)}${turn}`;
}

function Handles({
  board,
  rect,
  handles,
}: {
  readonly board: Board;
  readonly rect: LayerRect;
  readonly handles: readonly string[];
}) {
  const { view } = board.editor.state.get();
  // Falls back to 9 pixels when the preference matches no known size.
  const side = handleSizes[getCanvasPrefs().handles] ?? 9;
  const top = worldToScreen(view, handlePosition("n", rect));
  // Screen y grows downwards, so −90° points up: an unturned box has its knob straight above, one
  // turned by 90° has it to the right.
  const up = radians(rect.rotation - 90);
  // Distances stand there while a layer moves.
  const turns = !board.state.get().measurements.length;
  // Added after the conversion, so the stem is 28 screen pixels long at every zoom.
  const knob = { x: top.x + 28 * Math.cos(up), y: top.y + 28 * Math.sin(up) };
  return (
    <>
      {turns && (
        <>
          <line className="vm3-rotate-stem" x1={top.x} y1={top.y} x2={knob.x} y2={knob.y} />
          <circle className="vm3-rotate" data-handle="rotate" cx={knob.x} cy={knob.y} r={6} />
        </>
      )}
      {handlesWithRoom(handles, rect.w * view.zoom, rect.h * view.zoom, side).map((handle) => {
        // The handle's centre; half of `side` is taken off below because a rect is placed by its
        // corner.
        const at = worldToScreen(view, handlePosition(handle, rect));
        return (
          <rect
            key={handle}
            className="vm3-handle"
            data-handle={handle}
            x={at.x - side / 2}
            y={at.y - side / 2}
            width={side}
            height={side}
            rx={handle.length === 1 ? 2 : 1.5}
            style={{ cursor: resizeCursor(handle, rect.rotation) }}
          />
        );
      })}
    </>
  );
}

/** On a box that is small on the screen the handles would cover what they belong to. */
function handlesWithRoom(
  handles: readonly string[],
  width: number,
  height: number,
  side: number,
): readonly string[] {
  // Two handles are the ends of a line, whose box is often almost flat; the tests below would take
  // them away.
  if (handles.length === 2) return handles;
  // With a `side` of 9, a box under 27 pixels both ways keeps one corner to resize by.
  if (Math.max(width, height) < 3 * side) return ["se"];
  const room = 4 * side;
  // Corners stay, while a handle on an edge needs that edge to be 4 sides long. With a `side` of 9
  // that is 36 pixels, so a box of 30 × 100 loses `n` and `s` but keeps `e` and `w`.
  return handles.filter((handle) => handle.length === 2 || ("ns".includes(handle) ? width : height) >= room);
}
