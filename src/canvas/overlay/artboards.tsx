/*
 * Draws what belongs to the artboards themselves: names, outline, seams, safe area and print
 * guides in one component, resize handles and add buttons in the other. Both read the editor's
 * state while they render and subscribe to nothing, so a parent has to render them again when it
 * changes. Positions go from board pixels through `worldToScreen`, while the offsets and sizes of
 * handles, buttons and text are screen pixels and stay the same at every zoom. The names go
 * through a memoised component, which is why the state is split into small values before it is
 * handed down.
 */
import { memo } from "react";
import { artboardRect, rectsOverlap, worldToScreen } from "../../design/geometry.ts";
import type { Artboard, Rect, View } from "../../design/records/index.ts";
import { printGuides } from "../../design/sizes/print-geometry.ts";
import { resizeCursor } from "../board/cursors.ts";
import { boardInSight } from "../board/in-sight.ts";
import type { Board } from "../board/types.ts";
import { getCanvasPrefs } from "../editor/canvas-preferences.ts";
import { Label } from "./label.tsx";
import { handlePosition } from "./selection-frame.ts";

/** Screen pixels around an artboard that its marks may take */
const nameRoom = 30;

export function ArtboardNames({ board }: { readonly board: Board }) {
  const { doc, sel, view, options } = board.editor.state.get();
  // Read without a subscription: the overlay calls `useCanvasPrefs` and renders this again with
  // it.
  const names = getCanvasPrefs().boardNames;
  // Laying out text is slow, and at a high zoom hardly any name can be seen.
  const seen = boardInSight(view, board.state.get().size, nameRoom);
  const inSight = doc.artboards.filter((artboard) => rectsOverlap(artboardRect(artboard), seen));
  // Flags go down as booleans, and the seams are spread into two more, because `memo` compares
  // prop by prop: an object made here would be new at every render and defeat it. With guides
  // switched off, `false` is spread, which adds nothing and leaves both seams undefined.
  return inSight.map((artboard) => (
    <ArtboardName
      key={artboard.id}
      artboard={artboard}
      view={view}
      active={artboard.id === sel.boardID}
      picked={artboard.id === sel.boardID && sel.board}
      named={names}
      safeArea={options.safeArea}
      printMarks={options.printGuides && !!artboard.print}
      {...(options.showGuides !== false && seamsOf(artboard, inSight))}
    />
  ));
}

/** On which sides another artboard begins without a gap, as the slides of a carousel do */
function seamsOf(artboard: Artboard, all: readonly Artboard[]): { leftSeam: boolean; topSeam: boolean } {
  const { x, y, w, h } = artboardRect(artboard);
  // Less than half a board pixel counts as touching, so fractions in a position do not hide a
  // seam.
  const meets = (one: number, other: number) => Math.abs(one - other) < 0.5;
  const others = all.map(artboardRect);
  // The seam belongs to the board that begins there: with boards 1080 wide at x 0 and x 1080, the
  // first ends where the second starts, so the second gets `leftSeam` and the first gets nothing.
  // The strict comparisons on the other axis ask for a shared stretch, so boards that touch at a
  // corner have no seam.
  return {
    leftSeam: others.some((other) => meets(other.x + other.w, x) && other.y < y + h && y < other.y + other.h),
    topSeam: others.some((other) => meets(other.y + other.h, y) && other.x < x + w && x < other.x + other.w),
  };
}

interface ArtboardNameProps {
  /**
   * Compared by identity, as is `view`: a record changed in place would leave the old drawing
   * standing.
   */
  readonly artboard: Artboard;
  readonly view: View;
  readonly active: boolean;
  readonly picked: boolean;
  readonly named: boolean;
  readonly safeArea: boolean;
  readonly printMarks: boolean;
  readonly leftSeam?: boolean;
  readonly topSeam?: boolean;
}

/** Only the artboard that changed is drawn again. */
const ArtboardName = memo(function ArtboardName(props: ArtboardNameProps) {
  const { artboard, view, active, picked, named, safeArea, printMarks, leftSeam, topSeam } = props;
  const at = worldToScreen(view, artboard);
  const width = artboard.width * view.zoom;
  const height = artboard.height * view.zoom;
  // The half pixel centres a thin line on a row of pixels; on a whole number it would blur over
  // two.
  const corner = { x: Math.round(at.x) + 0.5, y: Math.round(at.y) + 0.5 };
  const size = `${artboard.width} × ${artboard.height}${artboard.print ? " · print" : ""}`;
  // The picked outline starts half a pixel outside the art and is one pixel larger, so it runs
  // around the edge. The safe area leaves 6% free on each side: 0.06 + 0.88 + 0.06 = 1.
  return (
    <g>
      {leftSeam && <path className="vm3-board-seam" d={`M${corner.x} ${at.y}v${height}`} />}
      {topSeam && <path className="vm3-board-seam" d={`M${at.x} ${corner.y}h${width}`} />}
      {picked && (
        <rect
          className="vm3-board-outline"
          x={Math.round(at.x) - 0.5}
          y={Math.round(at.y) - 0.5}
          width={Math.round(width) + 1}
          height={Math.round(height) + 1}
        />
      )}
      {named && width >= 70 && (
        <text
          className={`vm3-board-label${active ? " active" : ""}`}
          data-board-label={artboard.id}
          x={Math.round(at.x)}
          y={Math.round(at.y) - 8}
        >
          {shortName(artboard.name, width, size)}
          {width >= 170 && (
            <tspan className="vm3-board-size" dx={8}>
              {size}
            </tspan>
          )}
        </text>
      )}
      {safeArea && (
        <rect
          className="vm3-guide-safe"
          x={at.x + width * 0.06}
          y={at.y + height * 0.06}
          width={width * 0.88}
          height={height * 0.88}
        />
      )}
      {printMarks && <PrintMarks view={view} artboard={artboard} />}
    </g>
  );
});

/** As much as has room above the artboard, beside its size where that shows: the next name may begin right behind. */
function shortName(name: string, width: number, size: string): string {
  // Without the size a letter is reckoned at 7 pixels, with it at 6, less the size's own letters
  // and 2 for the gap. A board 240 pixels wide with the size "1080 × 1080" has room for 40 − 11 −
  // 2 = 27 letters.
  const room = Math.floor(width < 170 ? width / 7 : width / letter - size.length - 2);
  // The ellipsis takes one place, hence `room - 1`. The least of 3 also keeps a negative number
  // from `slice`, which would count it from the end of the name.
  return name.length > room ? `${name.slice(0, Math.max(3, room - 1)).trimEnd()}…` : name;
}

/** About as wide as a letter of these names, in screen pixels */
const letter = 6;

/** Names of the page's parts stand below it, where they cover no art; the barcode's in its box. */
function PrintMarks({ view, artboard }: { readonly view: View; readonly artboard: Artboard }) {
  const foot = worldToScreen(view, { x: 0, y: artboard.y + artboard.height }).y + 13;
  // Filled while the guides are mapped, so their order decides: an earlier name keeps its place
  // and a later one that would overlap it is left out.
  const named: Rect[] = [];
  return printGuides(artboard).map((guide, index) => {
    const at = worldToScreen(view, { x: artboard.x + guide.x, y: artboard.y + guide.y });
    const width = guide.w * view.zoom;
    const length = letter * (guide.label?.length ?? 0);
    // Starts at the left edge for `trim`, ends at the right edge for `wrap`, and is centred
    // otherwise. For a guide 300 pixels wide and a label of 10 letters that gives 0, 240 and 120.
    // It has to be `??`, since the 0 of `trim` is a real answer.
    const start = { trim: 0, wrap: width - length }[guide.kind as string] ?? (width - length) / 2;
    const isInside = guide.kind === "barcode";
    const place = { x: at.x + start, y: isInside ? at.y + 14 : foot };
    const box = { x: place.x - letter, y: place.y - 10, w: length + 2 * letter, h: 12 };
    // A guide without a label has length 0 and gets no text, which is what the `!` on the label
    // below relies on.
    const hasRoom = length > 0 && view.zoom > 0.08 && !named.some((other) => rectsOverlap(other, box));
    if (hasRoom) named.push(box);
    return (
      <g key={`${guide.kind}${index}`} className={`vm3-print-guide ${guide.kind}`}>
        <rect x={at.x} y={at.y} width={width} height={guide.h * view.zoom} />
        {hasRoom && !isInside && <text {...place}>{guide.label}</text>}
        {hasRoom && isInside && <Label x={at.x + width / 2} y={place.y} text={guide.label!} />}
      </g>
    );
  });
}

/** Where the buttons lie, in screen pixels from the middle of an edge; the artboard's name stands above it. */
const sides = [
  ["right", "e", 26, 0],
  ["below", "s", 0, 26],
  ["left", "w", -26, 0],
  ["above", "n", 0, -34],
] as const;

/** Handles of the picked artboard and the buttons that put another one beside it. */
export function ArtboardMarks({ board }: { readonly board: Board }) {
  const { sel, tool, view } = board.editor.state.get();
  // Handles need the artboard itself picked with no layer selected; the add buttons also show
  // without that, as long as the artboard tool is on.
  const picked = sel.board && !sel.ids.length && (tool === "artboard" || tool === "select");
  if (!picked && tool !== "artboard") return null;
  const { x, y, w, h } = artboardRect(board.activeBoard());
  // `handlePosition` wants a rect that can turn; at rotation 0 the centre changes nothing.
  const rect = { x, y, w, h, rotation: 0, cx: x + w / 2, cy: y + h / 2 };
  return (
    <g className="vm3-board-handles">
      {picked &&
        ["nw", "n", "ne", "e", "se", "s", "sw", "w"].map((handle) => {
          const at = worldToScreen(view, handlePosition(handle, rect));
          return (
            <rect
              key={handle}
              className="vm3-handle"
              data-board-handle={handle}
              x={at.x - 5}
              y={at.y - 5}
              width={10}
              height={10}
              rx={2}
              style={{ cursor: resizeCursor(handle) }}
            />
          );
        })}
      {sides.map(([side, edge, dx, dy]) => {
        // The middle of the edge, moved outwards by the offset from `sides`: the right button's
        // centre lies 26 pixels out, so with a radius of 12 it leaves 14 pixels free for the
        // handle.
        const at = worldToScreen(view, handlePosition(edge, rect));
        return (
          <g
            key={side}
            className="vm3-add-board"
            data-add-board={side}
            transform={`translate(${at.x + dx} ${at.y + dy})`}
          >
            <title>Add an artboard here (Alt to duplicate)</title>
            <circle r={12} />
            <path d="M-5 0H5M0 -5V5" />
          </g>
        );
      })}
    </g>
  );
}
