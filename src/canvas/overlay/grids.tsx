/*
 * Draws two kinds of grid: the pixel grid over the active artboard, and the layout grid of each
 * artboard that shows one. The pixel grid gathers its lines into two path strings, so that
 * hundreds of lines cost two elements. The layout grid takes its rects from `layoutGridRects` and
 * places them with `ScreenBox`.
 */
import { worldToScreen } from "../../design/geometry.ts";
import { layoutGridRects } from "../../design/layout-grid.ts";
import type { Artboard } from "../../design/records/index.ts";
import type { Board } from "../board/types.ts";
import { ScreenBox } from "./screen-box.tsx";

export function Grids({ board }: { readonly board: Board }) {
  const { doc, options } = board.editor.state.get();
  return (
    <>
      {options.grid && <PixelGrid board={board} artboard={board.activeBoard()} />}
      {doc.artboards
        .filter((artboard) => artboard.layoutGrid?.show)
        .map((artboard) => (
          <LayoutGridMarks key={artboard.id} board={board} artboard={artboard} />
        ))}
    </>
  );
}

/** Screen pixels between two major lines */
const leastSpace = 24;

function PixelGrid({ board, artboard }: { readonly board: Board; readonly artboard: Artboard }) {
  const { options, view } = board.editor.state.get();
  // An unset size or 0 becomes 20, and a smaller fraction is raised to 1, so the loops below
  // cannot stand still.
  const cell = Math.max(1, options.gridSize || 20);
  const every = Math.max(1, options.gridEvery || 4);
  // From afar fewer of the major lines are drawn, or they would lie like a veil over the art.
  let major = every;
  // The factor is at least 2, or an `every` of 1 would loop for ever. With cells of 20, every 4th
  // major and zoom 0.1, major lines would lie 8 pixels apart; one turn makes `major` 16 and the
  // distance 32.
  while (cell * major * view.zoom < leastSpace) major *= Math.max(2, every);
  const { width, height } = artboard;
  const minor = cell * view.zoom >= 10;
  // Keeps the path strings bounded: past 600 cells along either side nothing is drawn.
  if (width / cell > 600 || height / cell > 600) return null;
  const at = worldToScreen(view, artboard);
  const right = at.x + width * view.zoom;
  const bottom = at.y + height * view.zoom;
  const sharp = (value: number) => Math.round(value) + 0.5;
  const paths = { minor: "", major: "" };
  const kindOf = (line: number) => (line % major === 0 ? "major" : minor ? "minor" : null);
  // The 0.01 keeps the line on the far edge when a fractional cell size rounds slightly past it.
  for (let line = 0; line * cell <= width + 0.01; line++) {
    const kind = kindOf(line);
    if (kind) paths[kind] += `M${sharp(at.x + line * cell * view.zoom)} ${at.y}V${bottom}`;
  }
  for (let line = 0; line * cell <= height + 0.01; line++) {
    const kind = kindOf(line);
    if (kind) paths[kind] += `M${at.x} ${sharp(at.y + line * cell * view.zoom)}H${right}`;
  }
  return (
    <g className="vm3-grid">
      <path className="minor" d={paths.minor} />
      <path className="major" d={paths.major} />
      <path
        className="centre"
        d={`M${(at.x + right) / 2} ${at.y}V${bottom}M${at.x} ${(at.y + bottom) / 2}H${right}`}
      />
    </g>
  );
}

function LayoutGridMarks({ board, artboard }: { readonly board: Board; readonly artboard: Artboard }) {
  // `Grids` passes on only artboards whose layout grid is shown, so it is there.
  const grid = artboard.layoutGrid!;
  const { columns, rows, margin } = layoutGridRects(artboard, grid);
  // Without a gutter the tints of the columns would run together, and two tints would colour the art.
  const tinted = grid.gutter > 0 && !(columns.length && rows.length);
  return (
    <g className={`vm3-layout-grid ${tinted ? "" : "lines"}`}>
      {grid.margin > 0 && <ScreenBox board={board} rect={margin} className="margin" />}
      {columns.map((rect, index) => (
        <ScreenBox key={`column${index}`} board={board} rect={rect} className="col" />
      ))}
      {rows.map((rect, index) => (
        <ScreenBox key={`row${index}`} board={board} rect={rect} className="row" />
      ))}
    </g>
  );
}
