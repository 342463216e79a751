/*
 * Turns x values into upright lines and y values into level ones, each as long as the view.
 * Everything is read at render time, and the screen position is the value times the zoom plus the
 * view's offset.
 */
import type { Board } from "../board/types.ts";

/** The user's guides and the lines that a running drag snapped to, across the whole view. */
export function Guides({ board }: { readonly board: Board }) {
  const { doc, options, view } = board.editor.state.get();
  const { snapLines, size } = board.state.get();
  // Only an explicit `false` hides the guides; snap lines show regardless.
  const guides = options.showGuides === false ? undefined : doc.rulerGuides;
  const upright = (x: number) => ({ x1: x, x2: x, y1: 0, y2: size.h });
  const level = (y: number) => ({ x1: 0, x2: size.w, y1: y, y2: y });
  // A guide at 100 with zoom 2 and an offset of 30 lands on 230 and is drawn at 230.5, which keeps
  // it crisp.
  const sharp = (value: number) => Math.round(value) + 0.5;
  return (
    <>
      <g className={`vm3-ruler-guides${options.lockGuides ? " locked" : ""}`}>
        {guides?.x.map((x, index) => (
          <line key={`x${index}`} {...upright(sharp(x * view.zoom + view.x))} />
        ))}
        {guides?.y.map((y, index) => (
          <line key={`y${index}`} {...level(sharp(y * view.zoom + view.y))} />
        ))}
      </g>
      <g className="vm3-snap">
        {snapLines?.x !== undefined && <line {...upright(sharp(snapLines.x * view.zoom + view.x))} />}
        {snapLines?.y !== undefined && <line {...level(sharp(snapLines.y * view.zoom + view.y))} />}
      </g>
    </>
  );
}
