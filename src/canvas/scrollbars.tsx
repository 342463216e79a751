import { type PointerEvent, useRef } from "react";
import { interfaceScale } from "../bridge/interface-scale.ts";
import { artboardRect, screenToWorld, unionBounds } from "../design/geometry.ts";
import type { View } from "../design/records/index.ts";
import { useCanvasPrefs } from "./editor/canvas-preferences.ts";
import type { Editor } from "./editor/editor.ts";
import { useEditorState } from "./editor/use-editor.ts";

const axes = {
  x: { length: "w", side: "left", extent: "width", title: "Drag to move left and right (or Shift + scroll)" },
  y: { length: "h", side: "top", extent: "height", title: "Drag to move up and down" },
} as const;

type Axis = keyof typeof axes;

/** Screen pixels */
const shortestThumb = 28;
const cornerSize = 14;

/** Along the edges of what can be seen: other bars lie over the board's own. */
export function Scrollbars({ setView }: { readonly setView: Editor["setView"] }) {
  const { scrollbars } = useCanvasPrefs();
  const view = useEditorState((state) => state.view);
  const artboards = useEditorState((state) => state.doc.artboards);
  const stage = useEditorState((state) => state.stage);
  if (scrollbars === "hidden") return null;
  const seen = { ...screenToWorld(view, stage), w: stage.w / view.zoom, h: stage.h / view.zoom };
  const content = unionBounds(artboards.map(artboardRect)) ?? seen;
  const bars = (["x", "y"] as const).flatMap((axis) => {
    const { length } = axes[axis];
    const start = Math.min(content[axis] - 0.6 * seen[length], seen[axis]);
    const end = Math.max(content[axis] + content[length] + 0.6 * seen[length], seen[axis] + seen[length]);
    const span = end - start;
    if (scrollbars !== "always" && span <= seen[length] + 1) return [];
    const track = Math.max(1, stage[length] - cornerSize);
    const thumb = Math.max(shortestThumb, (seen[length] / span) * track);
    const rest = Math.max(1e-6, span - seen[length]);
    return [
      {
        axis,
        thumb,
        at: ((seen[axis] - start) / rest) * (track - thumb),
        ratio: rest / Math.max(1, track - thumb),
        page: stage[length] * 0.85,
      },
    ];
  });
  return (
    <div
      className="vm3-scrollbars vm3-canvas-ui"
      aria-hidden="true"
      style={{ left: stage.x, top: stage.y, width: stage.w, height: stage.h }}
    >
      {bars.map((bar) => (
        <Scrollbar key={bar.axis} {...bar} setView={setView} />
      ))}
      {bars.length === 2 && <div className="vm3-scroll-corner" />}
    </div>
  );
}

interface ScrollbarProps {
  readonly axis: Axis;
  readonly thumb: number;
  readonly at: number;
  /** Board pixels for each pixel of the track */
  readonly ratio: number;
  readonly page: number;
  setView(update: (view: View) => View): void;
}

function Scrollbar({ axis, thumb, at, ratio, page, setView }: ScrollbarProps) {
  const drag = useRef<{ from: number; offset: number; ratio: number } | null>(null);
  const { side, extent, title } = axes[axis];
  const position = (event: PointerEvent) => (axis === "x" ? event.clientX : event.clientY) / interfaceScale();
  const press = (event: PointerEvent<HTMLDivElement>) => {
    event.stopPropagation();
    event.preventDefault();
    if (event.target === event.currentTarget) {
      const box = event.currentTarget.getBoundingClientRect();
      const before = position(event) - (axis === "x" ? box.left : box.top) / interfaceScale() < at;
      setView((view) => ({ ...view, [axis]: view[axis] + (before ? page : -page) }));
      return;
    }
    event.currentTarget.setPointerCapture(event.pointerId);
    setView((view) => {
      drag.current = { from: position(event), offset: view[axis], ratio };
      return view;
    });
  };
  const move = (event: PointerEvent) => {
    const start = drag.current;
    if (!start) return;
    const moved = position(event) - start.from;
    setView((view) => ({ ...view, [axis]: start.offset - moved * start.ratio * view.zoom }));
  };
  const release = () => {
    drag.current = null;
  };
  return (
    <div
      className={`vm3-scrollbar ${axis}`}
      title={title}
      onPointerDown={press}
      onPointerMove={move}
      onPointerUp={release}
      onPointerCancel={release}
    >
      <div className="vm3-scroll-thumb" style={{ [side]: at, [extent]: thumb }} />
    </div>
  );
}
