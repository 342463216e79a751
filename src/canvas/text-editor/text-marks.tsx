import { useEffect, useRef } from "react";
import { worldToScreen } from "../../design/geometry.ts";
import type { Rect, View } from "../../design/records/index.ts";
import { caretAt, selectionBars } from "../../render/text/caret.ts";
import type { EditedText, TextSelection } from "./text-session.ts";

/** Caret, selection and what is being composed, turned and mirrored with the text. */
export function TextMarks(props: {
  readonly text: EditedText;
  readonly selection: TextSelection;
  readonly view: View;
}) {
  const { text, selection, view } = props;
  const { layer, layout, space } = text;
  const { w, h } = space.box;
  const corners = (rect: Rect) =>
    [
      [rect.x, rect.y],
      [rect.x + rect.w, rect.y],
      [rect.x + rect.w, rect.y + rect.h],
      [rect.x, rect.y + rect.h],
    ]
      .map(([x, y]) => worldToScreen(view, space.toWorld({ x: (x! / w) * 100, y: (y! / h) * 100 })))
      .map((point) => `${point.x},${point.y}`)
      .join(" ");
  const { anchor, focus, line, composed } = selection;
  const caret = caretAt(layer, layout, focus, line);
  const [top, foot] = corners({ x: caret.x, y: caret.top, w: 0, h: caret.height }).split(" ").slice(1, 3);
  return (
    <>
      <polygon className="vm3-text-frame" points={corners({ x: 0, y: 0, w, h })} />
      {selectionBars(layer, layout, Math.min(anchor, focus), Math.max(anchor, focus)).map((bar) => (
        <polygon key={`${bar.x} ${bar.y}`} className="vm3-text-selection" points={corners(bar)} />
      ))}
      {composed &&
        selectionBars(layer, layout, ...composed).map((bar) => {
          const foot = corners({ ...bar, y: bar.y + bar.h, h: 0 }).split(" ");
          return (
            <polyline
              key={`${bar.x} ${bar.y}`}
              className="vm3-text-composed"
              points={foot.slice(0, 2).join(" ")}
            />
          );
        })}
      {anchor === focus && <Caret key={`${focus} ${caret.line}`} points={`${top} ${foot}`} />}
    </>
  );
}

/** Milliseconds */
const blink = 530;

/** Blinks by a clock: a running animation would draw the page anew all the time. */
function Caret({ points }: { readonly points: string }) {
  const caret = useRef<SVGGElement>(null);
  useEffect(() => {
    const clock = setInterval(() => caret.current?.classList.toggle("hidden"), blink);
    return () => clearInterval(clock);
  }, []);
  return (
    <g ref={caret} className="vm3-text-caret">
      <polyline className="halo" points={points} />
      <polyline points={points} />
    </g>
  );
}
