/*
 * Draws the strip of times above the tracks, with the marked range, the markers and the playhead's
 * needle on it. Range and flags are elements placed by React at frame times `ppf`, while ticks and
 * times are painted on a canvas that follows the view by subscription, without rendering anew. The
 * canvas covers a stretch wider than what is visible, so scrolling within that stretch costs no
 * drawing.
 */
import { type CSSProperties, useLayoutEffect, useRef } from "react";
import { timelineEnd } from "../../model/records/project.ts";
import { formatTimecode } from "../../model/timecode.ts";
import { useProject } from "../editor/context.ts";
import { useBoard, useView } from "./view/board.ts";
import { rulerSteps } from "./view/geometry.ts";
import { Needle } from "./view/needle.tsx";
import { covers, layCanvas, type Stretch, visibleStretch, widened } from "./view/strip.ts";

export function Ruler() {
  return (
    <div className="time" data-ruler="">
      <MarkedRange />
      <Scale />
      <Flags />
      <Needle />
    </div>
  );
}

/** From the in point to the out point, or to where the film ends */
export function MarkedRange() {
  const ppf = useView((view) => view.ppf);
  // With one point set, the other side is the start or the end of the film: an in point at 100 in
  // a film of 400 frames marks 100 to 400. Without either, the empty pair [0, 0] draws nothing.
  const [from, to] = useProject((project) => {
    const { inPoint, outPoint } = project;
    return inPoint === null && outPoint === null ? [0, 0] : [inPoint ?? 0, outPoint ?? timelineEnd(project)];
  });
  if (from >= to) return null;
  return <i className="range" style={{ left: from * ppf, width: (to - from) * ppf }} />;
}

function Flags() {
  const ppf = useView((view) => view.ppf);
  const markers = useProject((project) => project.markers);
  const fps = useProject((project) => project.fps);
  return markers.map(({ id, frame, name, color }) => (
    <i
      key={id}
      className="flag"
      data-marker={id}
      style={{ left: frame * ppf, "--flag": color } as CSSProperties}
      title={`${name} · ${formatTimecode(frame, fps)} (Alt-click to remove)`}
    />
  ));
}

function Scale() {
  const { view } = useBoard();
  const canvas = useRef<HTMLCanvasElement>(null);
  const fps = useProject((project) => project.fps);
  useLayoutEffect(() => {
    // Both start empty whenever the effect runs again, so a new frame rate forces a drawing though
    // zoom and stretch are the same.
    let drawn: { readonly stretch: Stretch; readonly ppf: number } | null = null;
    let look: ScaleLook | null = null;
    const update = () => {
      const { ppf, x, width } = view.get();
      const wanted = visibleStretch(0, Number.POSITIVE_INFINITY, { x, width });
      // Another zoom moves the ticks, so the old drawing is of use only at the same `ppf`.
      if (!wanted || (drawn?.ppf === ppf && covers(drawn.stretch, wanted))) return;
      drawn = { stretch: widened(wanted, Number.POSITIVE_INFINITY), ppf };
      look ??= lookOf(canvas.current!);
      drawScale(layCanvas(canvas.current!, drawn.stretch, high), look, drawn.stretch, ppf, fps);
    };
    update();
    return view.subscribe(update);
  }, [view, fps]);
  return <canvas ref={canvas} />;
}

/** Tops of the ticks, and where the times stand, in pixels from the top */
const [high, majorTop, minorTop, textTop] = [28, 12, 24, 3] as const;

interface ScaleLook {
  readonly text: string;
  readonly tick: string;
  readonly font: string;
}

/** Asked for once: each time, the page works out the styles of all that has changed. */
function lookOf(canvas: HTMLCanvasElement): ScaleLook {
  const { color, borderColor, fontSize, fontFamily } = getComputedStyle(canvas);
  return { text: color, tick: borderColor, font: `${fontSize} ${fontFamily}` };
}

function drawScale(
  context: CanvasRenderingContext2D,
  { text, tick, font }: ScaleLook,
  stretch: Stretch,
  ppf: number,
  fps: number,
): void {
  const { major, minor } = rulerSteps(ppf, fps);
  context.font = font;
  context.textBaseline = "top";
  // Ticks are counted from frame 0, not from the edge of the stretch, so they stay in place from
  // one drawing to the next.
  const first = Math.floor(stretch.from / ppf / minor);
  const last = Math.ceil(stretch.to / ppf / minor);
  for (let index = first; index <= last; index++) {
    const frame = index * minor;
    // The canvas begins at `stretch.from`: with a start of 500, a tick at pixel 620 is painted at
    // 120.
    const x = Math.round(frame * ppf) - stretch.from;
    const steps = frame / major;
    // Steps may be fractions, and dividing them can give 2.9999999 where 3 is meant; a plain test
    // for a whole number would lose that time.
    const isMajor = Math.abs(steps - Math.round(steps)) < 0.000001;
    context.fillStyle = tick;
    // The height reaches below the canvas, which cuts it off, so both kinds of tick end at the
    // bottom.
    context.fillRect(x, isMajor ? majorTop : minorTop, 1, high);
    if (!isMajor) continue;
    context.fillStyle = text;
    context.fillText(formatTimecode(frame, fps).replace(/^00:/, ""), x + 4, textTop);
  }
}
