import {
  type KeyboardEvent,
  memo,
  type PointerEvent,
  type ReactNode,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from "react";
import { type GestureCalls, useGesture } from "../feel/gesture.ts";
import { useHold } from "../feel/hold.ts";
import {
  curvePath,
  leftOf,
  type Margins,
  noMargins,
  type PlotScale,
  type Range,
  topOf,
  valuesAt,
} from "./plot-scale.ts";
import "./plot.css";

export interface PlotCurve {
  readonly id: string;
  /** The height at a place along the axis. Keep the function while the curve is the same: it is drawn anew with another. */
  readonly at: (x: number) => number;
  readonly colour?: string;
  /** Behind the others, or a reference that isn't the curve itself */
  readonly look?: "faint" | "dashed";
  /** Fills the room between the curve and this height */
  readonly fillTo?: number;
  /** Which of the `ranges` it is drawn in */
  readonly range?: string;
}

/** Drawn anew only when it is another record */
export interface PlotPoint {
  readonly id: string;
  readonly x: number;
  readonly y: number;
  readonly label: string;
  readonly shape?: "ring" | "diamond";
  readonly colour?: string;
  /** Where points can be selected, Tab reaches the selected ones. */
  readonly selected?: boolean;
  readonly range?: string;
  /** A line leads from here to the point that it belongs to. */
  readonly arm?: { readonly x: number; readonly y: number };
}

export interface PlotPlace {
  readonly x: number;
  readonly y: number;
}

/** What a press has begun */
export interface PlotDrag {
  move?(to: PlotPlace, event: globalThis.PointerEvent): void;
  /** Escape: all is as it was at the press. */
  back?(): void;
  end?(): void;
  /** Draws a frame, and gives the points in it at the release: none when the hand hardly moved. */
  frame?(points: readonly string[] | null): void;
}

interface PlotProps extends GestureCalls {
  readonly label: string;
  readonly x: Range;
  readonly y: Range;
  /** For curves of different units, by name. All scales hold still from a press to its release. */
  readonly ranges?: Readonly<Record<string, Range>>;
  readonly margins?: Margins;
  /** How many fields the grid has, or the values where its lines stand */
  readonly columns?: number | readonly number[];
  readonly rows?: number | readonly number[];
  readonly curves: readonly PlotCurve[];
  readonly points?: readonly PlotPoint[];
  /** A playhead */
  readonly needle?: number | undefined;
  /** More SVG, drawn over the grid and under the curves */
  readonly children?: (scale: PlotScale) => ReactNode;
  /** `point` is the id of what was pressed. `event.shiftKey` and the like tell how. */
  readonly onPress?: (at: PlotPlace, point: string | undefined, event: PointerEvent) => PlotDrag | undefined;
  readonly onDoubleClick?: (at: PlotPlace, point: string | undefined, time: number) => void;
  /** Arrow keys on a point, in steps: 1, with Shift 10 */
  readonly onNudge?: (point: string, x: number, y: number) => void;
  readonly onRemove?: (point: string) => void;
}

/** Pixels that the hand may tremble in a click */
const tremble = 3;

interface Pixel {
  readonly left: number;
  readonly top: number;
}

interface OpenDrag {
  readonly does: PlotDrag;
  /** Of the pressed point */
  readonly range: string | undefined;
  readonly from: Pixel;
  box: Box | null;
}

interface Box {
  readonly left: number;
  readonly top: number;
  readonly right: number;
  readonly bottom: number;
}

/** Curves in a well, with points to pull; whoever uses it says what a press means. */
export function Plot(props: PlotProps) {
  const { label, x, y, ranges, margins = noMargins, columns = 4, rows = 4, curves, points = [] } = props;
  const { needle, children, onPress, onDoubleClick, onNudge, onRemove } = props;
  const surface = useRef<SVGSVGElement>(null);
  const [size, setSize] = useState({ width: 0, height: 0 });
  const [held, setHeld] = useState<{ x: Range; y: Range; ranges: PlotProps["ranges"] } | null>(null);
  const [box, setBox] = useState<Box | null>(null);
  const drag = useRef<OpenDrag | null>(null);
  const gesture = useGesture(props);

  useLayoutEffect(() => {
    const element = surface.current!;
    const measure = () => setSize({ width: element.clientWidth, height: element.clientHeight });
    measure();
    const watcher = new ResizeObserver(measure);
    watcher.observe(element);
    return () => watcher.disconnect();
  }, []);

  const shown = held ?? { x, y, ranges };
  const scales = useMemo(() => {
    const made = new Map<string | undefined, PlotScale>();
    return (range: string | undefined): PlotScale => {
      const known = made.get(range);
      if (known) return known;
      const scale = { ...size, margins, x: shown.x, y: (range && shown.ranges?.[range]) || shown.y };
      made.set(range, scale);
      return scale;
    };
  }, [size, margins, shown.x, shown.y, shown.ranges]);
  const scale = scales(undefined);

  /** Pixels of the well */
  const pixelOf = ({ clientX, clientY }: { clientX: number; clientY: number }) => {
    const { left, top, width, height } = surface.current!.getBoundingClientRect();
    return {
      left: ((clientX - left) / width) * size.width,
      top: ((clientY - top) / height) * size.height,
    };
  };
  const placeOf = (event: { clientX: number; clientY: number }, range: string | undefined): PlotPlace => {
    const { left, top } = pixelOf(event);
    return valuesAt(scales(range), left, top);
  };
  const pointUnder = (target: EventTarget | null) => {
    const mark = target instanceof Element ? target.closest<SVGElement>("[data-point]") : null;
    return mark ? points.find((point) => point.id === mark.dataset["point"]) : undefined;
  };

  const release = () => {
    const ended = drag.current;
    drag.current = null;
    setHeld(null);
    setBox(null);
    if (ended && hold.state !== "dropped") ended.does.frame?.(pointsIn(ended.box));
    ended?.does.end?.();
    gesture.end();
  };
  const hold = useHold({ onBack: () => drag.current?.does.back?.(), onEnd: release });

  const press = (event: PointerEvent<SVGSVGElement>) => {
    if (event.button || !onPress) return;
    const point = pointUnder(event.target);
    gesture.begin();
    const does = onPress(placeOf(event, point?.range), point?.id, event);
    if (!does) return gesture.end();
    event.currentTarget.setPointerCapture(event.pointerId);
    hold.begin();
    drag.current = { does, range: point?.range, from: pixelOf(event), box: null };
    setHeld({ x, y, ranges });
  };
  const move = (event: PointerEvent<SVGSVGElement>) => {
    const now = drag.current;
    if (!now || hold.state !== "held") return;
    now.does.move?.(placeOf(event, now.range), event.nativeEvent);
    if (!now.does.frame) return;
    now.box = boxBetween(now.from, pixelOf(event));
    setBox(now.box);
  };
  const pointsIn = (drawn: Box | null) =>
    drawn && Math.max(drawn.right - drawn.left, drawn.bottom - drawn.top) >= tremble
      ? points.filter((point) => isInside(drawn, scales(point.range), point)).map(({ id }) => id)
      : null;

  const type = (event: KeyboardEvent) => {
    const point = pointUnder(event.target);
    if (!point) return;
    const step = event.shiftKey ? 10 : 1;
    const way = { ArrowLeft: [-1, 0], ArrowRight: [1, 0], ArrowUp: [0, 1], ArrowDown: [0, -1] }[event.key];
    if (way && onNudge) onNudge(point.id, way[0]! * step, way[1]! * step);
    else if (onRemove && (event.key === "Delete" || event.key === "Backspace")) onRemove(point.id);
    else return;
    event.preventDefault();
    event.stopPropagation();
  };

  const reached = reachedPoints(points);
  return (
    <svg
      ref={surface}
      className={`vm3-plot ${onPress ? "" : "still"}`}
      role="group"
      aria-label={label}
      onPointerDown={press}
      onPointerMove={move}
      onDoubleClick={(event) => {
        const point = pointUnder(document.elementFromPoint(event.clientX, event.clientY));
        onDoubleClick?.(placeOf(event, point?.range), point?.id, event.timeStamp);
      }}
      onKeyDown={type}
    >
      {size.width > 0 && (
        <>
          <Grid scale={scale} columns={columns} rows={rows} />
          {children?.(scale)}
          {curves.map((curve) => (
            <Curve key={curve.id} curve={curve} scale={scales(curve.range)} />
          ))}
          {needle !== undefined && (
            <path className="needle" d={`M${leftOf(scale, needle)} 0V${size.height}`} />
          )}
          {points.map((point) => (
            <Point key={point.id} point={point} scale={scales(point.range)} reached={reached.has(point.id)} />
          ))}
          {box && (
            <rect
              className="frame"
              x={box.left}
              y={box.top}
              width={box.right - box.left}
              height={box.bottom - box.top}
            />
          )}
        </>
      )}
    </svg>
  );
}

/** Where points can be selected, Tab reaches the selected ones, else the first. */
function reachedPoints(points: readonly PlotPoint[]): ReadonlySet<string> {
  const selected = points.filter((point) => point.selected ?? true);
  return new Set((selected.length ? selected : points.slice(0, 1)).map(({ id }) => id));
}

const boxBetween = (a: Pixel, b: Pixel): Box => ({
  left: Math.min(a.left, b.left),
  top: Math.min(a.top, b.top),
  right: Math.max(a.left, b.left),
  bottom: Math.max(a.top, b.top),
});

function isInside(box: Box, scale: PlotScale, point: PlotPoint): boolean {
  const [left, top] = [leftOf(scale, point.x), topOf(scale, point.y)];
  return left >= box.left && left <= box.right && top >= box.top && top <= box.bottom;
}

interface GridProps {
  readonly scale: PlotScale;
  readonly columns: number | readonly number[];
  readonly rows: number | readonly number[];
}

const Grid = memo(({ scale, columns, rows }: GridProps) => {
  const { width, height, margins } = scale;
  const places = (lines: number | readonly number[], [from, to]: Range) =>
    typeof lines === "number"
      ? Array.from({ length: lines + 1 }, (_, at) => from + (at / lines) * (to - from))
      : lines;
  const across = places(columns, scale.x).map(
    (value) => `M${leftOf(scale, value)} ${margins.top}V${height - margins.bottom}`,
  );
  const up = places(rows, scale.y).map(
    (value) => `M${margins.left} ${topOf(scale, value)}H${width - margins.right}`,
  );
  return <path className="grid" d={[...across, ...up].join("")} />;
});

const Curve = memo(({ curve, scale }: { readonly curve: PlotCurve; readonly scale: PlotScale }) => {
  const { at, colour, look = "", fillTo } = curve;
  const path = useMemo(() => curvePath(scale, at), [scale, at]);
  const { left } = scale.margins;
  return (
    <>
      {fillTo !== undefined && <path className="area" d={`${path}V${topOf(scale, fillTo)}H${left}Z`} />}
      <path className={`curve ${look}`} d={path} style={colour ? { stroke: colour } : undefined} />
    </>
  );
});

interface PointProps {
  readonly point: PlotPoint;
  readonly scale: PlotScale;
  readonly reached: boolean;
}

const Point = memo(({ point, scale, reached }: PointProps) => {
  const { id, label, shape = "ring", colour, selected, arm } = point;
  const [left, top] = [leftOf(scale, point.x), topOf(scale, point.y)];
  return (
    <>
      {arm && <path className="arm" d={`M${leftOf(scale, arm.x)} ${topOf(scale, arm.y)}L${left} ${top}`} />}
      <g
        className={`point ${selected ? "selected" : ""}`}
        data-point={id}
        role="slider"
        aria-label={label}
        aria-valuenow={0}
        aria-valuetext={label}
        tabIndex={reached ? 0 : -1}
        style={colour ? { stroke: colour } : undefined}
      >
        <title>{label}</title>
        <path className="grip" d={ring(left, top, 9)} />
        <path className={shape} d={shape === "ring" ? ring(left, top, 4.5) : diamond(left, top)} />
      </g>
    </>
  );
});

const ring = (left: number, top: number, radius: number): string =>
  `M${left - radius} ${top}a${radius} ${radius} 0 1 0 ${2 * radius} 0a${radius} ${radius} 0 1 0 ${-2 * radius} 0`;

const diamond = (left: number, top: number): string => `M${left - 6} ${top}l6 -6l6 6l-6 6z`;
