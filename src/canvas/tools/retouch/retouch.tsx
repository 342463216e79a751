import { newID } from "../../../base/id.ts";
import { worldToScreen } from "../../../design/geometry.ts";
import { updateLayers } from "../../../design/operations/layers.ts";
import { placedSelection } from "../../../design/pixel-selection.ts";
import { vecScale } from "../../../design/points.ts";
import type { Design, PixelSelection, Point, RetouchStroke } from "../../../design/records/index.ts";
import { useSlice } from "../../../kit/index.ts";
import { expectLayerPixels } from "../../../render/paint/layer-painting.ts";
import { retouchPixels } from "../../../render/paint/retouch-pixels.ts";
import { pictureMapping } from "../../board/drawn-picture.ts";
import type { PickedLayer } from "../../board/hit-tests.ts";
import { type Board, type CanvasTool, memoryKey } from "../../board/types.ts";
import { BrushedLine, brushLine } from "../brushed-line.tsx";
import { refusesPaint, takePicture, tellUnreadable } from "../paint-target.ts";

/** The spot that is copied, in percent of the picture. */
const cloneSource = memoryKey<{ readonly id: string; readonly at: Point } | null>(null);

/** What healing takes when no spot was set: clear of the brush, towards the middle. In percent of the picture. */
function nearby({ x, y }: Point, brush: number): Point {
  const away = Math.max(4, 1.25 * brush);
  return { x: x > 50 ? x - away : x + away, y };
}

const retouchTool = (id: RetouchStroke["mode"], hint: string): CanvasTool => ({
  hint,
  id,
  press: (board, press) => {
    const picked = takePicture(board, press);
    if (!picked) return null;
    const { editor } = board;
    const { board: artboard, item } = picked;
    const drawn = pictureMapping(board, artboard, item);
    if (!drawn) {
      tellUnreadable(editor, item);
      return null;
    }
    if (refusesPaint(editor, artboard, item)) return null;
    const place = (point: Point) => vecScale(drawn.toPicture(point), 100);
    const source = board.memory(cloneSource);
    const from = place(press.point);
    if (press.alt) {
      source.set({ id: item.id, at: from });
      editor.notify("Source set. Now paint where you want to copy it.");
      return null;
    }
    const isSet = source.get()?.id === item.id;
    if (!isSet && id === "clone") {
      editor.notify("Alt-click (Option-click) the spot to copy from first.");
      return null;
    }
    const { brushSize, brushHardness } = editor.state.get().options;
    const brush = (brushSize / Math.max(1, drawn.width)) * 100;
    const at = isSet ? source.get()!.at : nearby(from, brush);
    const expect = ({ x, y }: Point) => {
      const [left, top] = [x - artboard.x - brushSize, y - artboard.y - brushSize];
      const area = { x: left, y: top, w: 2 * brushSize, h: 2 * brushSize };
      expectLayerPixels(artboard, item, board.doc(), editor.images, area).catch(() => undefined);
    };
    const make = (points: readonly Point[]) => {
      const stroke: RetouchStroke = {
        id: newID(),
        mode: id,
        points: points.map(place),
        // The circle that is shown has the brush's diameter.
        size: brush / 2,
        dx: at.x - from.x,
        dy: at.y - from.y,
        hardness: brushHardness / 100,
      };
      const { pixelSel } = editor.state.get();
      const selection = pixelSel?.boardID === artboard.id ? pixelSel : null;
      const within =
        selection &&
        placedSelection(selection, ({ x, y }) => place({ x: x + artboard.x, y: y + artboard.y }));
      editor.commit(
        item.paint
          ? withRetouchedPixels(board, picked, stroke, selection)
          : updateLayers(board.doc(), artboard.id, [item.id], ({ retouch }) => ({
              retouch: [...(retouch ?? []), { ...stroke, ...(within && { within }) }],
            })),
      );
    };
    return brushLine(board, press, make, item.paint ? expect : undefined);
  },
  Overlay: RetouchOverlay,
});

/** Strokes that were painted later have to stay on top, so a pixel layer takes it into its own pixels. */
function withRetouchedPixels(
  { editor, doc, redraw }: Board,
  { board, item }: PickedLayer,
  stroke: RetouchStroke,
  selection: PixelSelection | null,
): Design {
  redraw(board.id);
  return retouchPixels(board, item, doc(), editor.images, stroke, selection) ?? doc();
}

export const cloneTool = retouchTool("clone", "Alt-click a source, then paint");
export const healTool = retouchTool("heal", "Paint over blemishes");

function RetouchOverlay({ board }: { readonly board: Board }) {
  return (
    <>
      <CloneSource board={board} />
      <BrushedLine board={board} />
    </>
  );
}

/** Screen pixels */
const radius = 8;
const arm = 12;

function CloneSource({ board }: { readonly board: Board }) {
  const source = useSlice(board.memory(cloneSource), (state) => state);
  const layer = board.single();
  const artboard = board.activeBoard();
  const drawn = layer && source?.id === layer.id ? pictureMapping(board, artboard, layer) : null;
  if (!source || !layer || !drawn) return null;
  const { x, y } = worldToScreen(board.editor.state.get().view, drawn.toWorld(vecScale(source.at, 0.01)));
  const marks = (className: string) => (
    <g className={className}>
      <circle cx={x} cy={y} r={radius} />
      <line x1={x - arm} y1={y} x2={x + arm} y2={y} />
      <line x1={x} y1={y - arm} x2={x} y2={y + arm} />
    </g>
  );
  return (
    <g className="vm3-clone-source">
      {marks("halo")}
      {marks("")}
    </g>
  );
}
