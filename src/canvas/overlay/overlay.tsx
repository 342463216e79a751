/*
 * Stacks all marks in one SVG over the board and decides when they are drawn again. It subscribes
 * to the editor's state, the board's state and the canvas preferences, while the parts here mostly
 * read their state with `get()` during the render this causes. Wrapped in `memo` with an unchanged
 * `board`, such a part would go stale.
 */
import type { Point } from "../../design/records/index.ts";
import { useSlice } from "../../kit/index.ts";
import type { BoardEngine } from "../board/board.ts";
import { useCanvasPrefs } from "../editor/canvas-preferences.ts";
import { useEditorState } from "../editor/use-editor.ts";
import { ArtboardNameField } from "../tools/artboard/artboard-naming.tsx";
import { LiveCorners } from "../tools/live-corners/live-corners.tsx";
import { PerspectiveLines } from "../tools/perspective-grid/perspective-grid.tsx";
import { SpotsToFill } from "../tools/remove/remove.tsx";
import { ArtboardMarks, ArtboardNames } from "./artboards.tsx";
import { BrushCircle } from "./brush-circle.tsx";
import { Creation } from "./creation.tsx";
import { CropMode } from "./crop-mode.tsx";
import { Grids } from "./grids.tsx";
import { Guides } from "./guides.tsx";
import { MarchingAnts } from "./marching-ants.tsx";
import { MeasuredDistances, MeasuredLines } from "./measurements.tsx";
import { ScreenBox } from "./screen-box.tsx";
import { HoverOutline, SelectionMarks } from "./selection.tsx";

/** Everything that lies over the artboards and can be grabbed; sizes are screen pixels at every zoom. */
export function Overlay({ board }: { readonly board: BoardEngine }) {
  // Takes the whole state on purpose: the parts below read many different fields of it.
  useEditorState((state) => state);
  // What follows the pointer asks for it by itself: it moves all the time.
  useSlice(board.state, (state) => Object.values({ ...state, pointer: null }));
  useCanvasPrefs();
  const { size, marquee, preview } = board.state.get();
  // Tools may bring marks of their own; without a tool or an `Overlay` nothing is added.
  const ToolOverlay = board.tool()?.Overlay;
  // SVG paints in document order, so what comes later lies on top and gets the pointer first.
  // Measured lines therefore come before the selection and their labels after it.
  return (
    <svg className="vm3-overlay" width={size.w} height={size.h} role="presentation">
      <ArtboardNames board={board} />
      <Grids board={board} />
      <Guides board={board} />
      <PerspectiveLines board={board} />
      <HoverOutline board={board} />
      <MeasuredLines board={board} />
      <SelectionMarks board={board} />
      <LiveCorners board={board} />
      <ArtboardMarks board={board} />
      {marquee && <ScreenBox board={board} rect={marquee} className="vm3-marquee" />}
      {preview?.kind === "zoom-rect" && <ZoomRect from={preview.from as Point} to={preview.to as Point} />}
      <MarchingAnts board={board} />
      <Creation board={board} />
      <MeasuredDistances board={board} />
      <CropMode board={board} />
      {ToolOverlay && <ToolOverlay board={board} />}
      <SpotsToFill board={board} />
      <BrushCircle board={board} />
      <ArtboardNameField board={board} />
    </svg>
  );
}

/**
 * The points are used as screen pixels, without the view, unlike the marquee, which `ScreenBox`
 * converts. Least and absolute values let the drag run in any direction.
 */
const ZoomRect = ({ from, to }: { readonly from: Point; readonly to: Point }) => (
  <rect
    className="vm3-marquee"
    x={Math.min(from.x, to.x)}
    y={Math.min(from.y, to.y)}
    width={Math.abs(to.x - from.x)}
    height={Math.abs(to.y - from.y)}
  />
);
