import { type PointerEvent, useEffect, useLayoutEffect, useMemo, useRef, useState } from "react";
import { clamp, roundTo } from "../../../base/maths.ts";
import { keysText } from "../../../base/platform.ts";
import type { Chord } from "../../../commands/keys/chord.ts";
import {
  IconButton,
  leftOf,
  type Margins,
  Plot,
  type PlotDrag,
  type PlotPlace,
  type PlotScale,
  type Range,
  Tabs,
} from "../../../kit/index.ts";
import { applyEasingToKeys, keyframeName } from "../../model/evaluation/keyframes.ts";
import { updateClip } from "../../model/operations/changes.ts";
import type { KivoClip } from "../../model/records/clip.ts";
import type { BezierHandles } from "../../model/records/keyframe.ts";
import { lastFrame } from "../../model/templates/motion.ts";
import { useEditorState, useKivo, useProject } from "../editor/context.ts";
import { propertyLabel } from "../inspector/property-labels.ts";
import {
  curveColours,
  curveOf,
  type Handle,
  handlesOf,
  type Keys,
  moveKey,
  pullHandle,
  withKeys,
} from "./curves.ts";
import "./graph-editor.css";
import { type Property, pointsOf, readPoint, useKept, useSame } from "./points.ts";

type View = "value" | "speed";

const margins: Margins = { left: 52, right: 18, top: 14, bottom: 22 };

const easyEase: Readonly<Record<Chord, BezierHandles>> = {
  F9: [0.33, 0, 0.67, 1],
  "Shift+F9": [0.42, 0, 1, 1],
  "Mod+Shift+F9": [0, 0, 0.58, 1],
};

/** What moves on a clip, as curves over its length: keyframes to pull, and handles that shape the way between them */
export function GraphEditor({ clip }: { readonly clip: KivoClip }) {
  const editor = useKivo();
  const { change, claimKeys, gesture, player, state } = editor;
  const fps = useProject((project) => project.fps);
  const selected = useEditorState(({ selectedKeys }) => selectedKeys);
  const [view, setView] = useState<View>("value");
  const [hidden, setHidden] = useState<ReadonlySet<string>>(new Set());
  const [chosen, choose] = useState<string | null>(null);
  const room = useRef<HTMLDivElement>(null);

  const last = lastFrame(clip.length);
  const properties = Object.entries(clip.keys).map(
    ([path, keys], index): Property => ({
      path,
      keys,
      label: propertyLabel(path),
      colour: curveColours[index % curveColours.length]!,
    }),
  );
  const seen = properties.filter(({ path }) => !hidden.has(path));
  const active = seen.find(({ path }) => path === chosen) ?? seen[0];
  // The one that is worked on lies over the others.
  const layers = active ? [...seen.filter((property) => property !== active), active] : [];
  const curve = ({ keys }: Property) => curveOf(keys, last, fps, view);
  const ranges = useSame(Object.fromEntries(seen.map((property) => [property.path, curve(property).range])));
  const across = useMemo((): Range => [0, Math.max(1, last)], [last]);

  const select = (names: Iterable<string>) => state.patch({ selectedKeys: new Set(names) });
  const edit = (work: (clip: KivoClip) => KivoClip, name: string, key?: string) =>
    change((project) => updateClip(project, clip.id, work), name, key);
  const editKeys = (path: string, work: (keys: Keys) => Keys, name: string, key?: string) =>
    edit((now) => withKeys(now, path, work), name, key);
  const seek = (frame: number) => player.seek(clip.start + frame);

  const removeKeys = (names: ReadonlySet<string>) => {
    edit(
      (now) =>
        Object.keys(now.keys).reduce(
          (left, path) =>
            withKeys(left, path, (keys) => {
              const kept = keys.filter(({ f }) => !names.has(keyframeName(path, f)));
              return kept.length < keys.length ? kept : keys;
            }),
          now,
        ),
      "Delete keyframes",
    );
    select([]);
    room.current?.focus({ preventScroll: true });
  };

  const press = (chord: Chord): boolean => {
    const easing = easyEase[chord];
    if (easing) edit((now) => applyEasingToKeys(now, easing, selected), "Easy ease");
    else if (chord === "Mod+A")
      select(seen.flatMap(({ path, keys }) => keys.map(({ f }) => keyframeName(path, f))));
    else if ((chord === "Backspace" || chord === "Delete") && selected.size) removeKeys(selected);
    else return false;
    return true;
  };
  useEffect(() => claimKeys((chord) => !!room.current?.contains(document.activeElement) && press(chord)));

  const pullKey = (path: string, index: number, at: PlotPlace, event: PointerEvent): PlotDrag => {
    const key = clip.keys[path]![index]!;
    const name = keyframeName(path, key.f);
    choose(path);
    if (!selected.has(name)) select(event.shiftKey ? [...selected, name] : [name]);
    const before = state.get().selectedKeys;
    let { f } = key;
    return {
      move(to, now) {
        const across = Math.abs(now.clientX - event.clientX);
        const up = Math.abs(now.clientY - event.clientY);
        const frame = now.altKey || (now.shiftKey && across < up) ? key.f : key.f + to.x - at.x;
        const value = now.shiftKey && across > up ? key.v : key.v + to.y - at.y;
        editKeys(path, (keys) => moveKey(keys, index, frame, value, last), "Move keyframe");
        const moved = moveKey(clip.keys[path]!, index, frame, value, last)[index]!.f;
        if (moved === f) return;
        f = moved;
        if (f === key.f) select(before);
        else select([keyframeName(path, f)]);
      },
      back() {
        editor.cancelGesture();
        select(before);
      },
    };
  };

  const pull = (path: string, index: number, handle: Handle, at: PlotPlace): PlotDrag => {
    // From where it stands, which may be far outside of what the plot shows
    const from = handlesOf(clip.keys[path]!, index)![handle];
    return {
      move: (to) =>
        editKeys(
          path,
          (keys) => pullHandle(keys, index, handle, from.x + to.x - at.x, from.y + to.y - at.y),
          "Shape curve",
        ),
      back: () => void editor.cancelGesture(),
    };
  };

  /** A click seeks, a frame selects. The speed has no keyframes to see: all of them lie on its middle line. */
  const begin = (at: PlotPlace): PlotDrag => {
    let end = at;
    return {
      move: (to) => {
        end = to;
      },
      frame(points) {
        if (!points) {
          seek(Math.round(clamp(at.x, 0, last)));
          select([]);
        } else if (view === "value") {
          const found = points.map(readPoint).filter(({ handle }) => handle === undefined);
          select(found.map(({ path, index }) => keyframeName(path, clip.keys[path]![index]!.f)));
        } else {
          const middle = active ? (ranges[active.path]![0] + ranges[active.path]![1]) / 2 : 0;
          const isBetween = (value: number, a: number, b: number) =>
            value >= Math.min(a, b) && value <= Math.max(a, b);
          const all = seen.flatMap(({ path, keys }) => keys.map(({ f }) => ({ f, path })));
          const found = isBetween(middle, at.y, end.y)
            ? all.filter(({ f }) => isBetween(f, at.x, end.x))
            : [];
          select(found.map(({ path, f }) => keyframeName(path, f)));
        }
      },
    };
  };

  const nudge = (id: string, x: number, y: number) => {
    const { path, index, handle } = readPoint(id);
    const [low, high] = ranges[path]!;
    const step = 10 ** Math.floor(Math.log10((high - low) / 50));
    const keys = clip.keys[path]!;
    if (handle === undefined) {
      const { f, v } = keys[index]!;
      const moved = moveKey(keys, index, f + x, v + y * step, last);
      editKeys(path, () => moved, "Move keyframe", `nudge ${id}`);
      if (selected.has(keyframeName(path, f))) select([keyframeName(path, moved[index]!.f)]);
      return;
    }
    const at = handlesOf(keys, index)![handle as Handle];
    const length = (keys[index + 1]!.f - keys[index]!.f) / 100;
    const pulled = pullHandle(keys, index, handle as Handle, at.x + x * length, at.y + y * step);
    editKeys(path, () => pulled, "Shape curve", `nudge ${id}`);
  };

  const points = useKept(
    view === "speed"
      ? []
      : layers.flatMap((property) => pointsOf(property, ranges[property.path]!, selected, last)),
  );

  return (
    <div
      className="kv-graph"
      role="group"
      aria-label="Graph editor"
      tabIndex={-1}
      ref={room}
      // What was pressed gives the focus back afterwards; here it is the editor that goes on hearing keys.
      onPointerUp={() =>
        setTimeout(
          () =>
            room.current?.contains(document.activeElement) || room.current?.focus({ preventScroll: true }),
        )
      }
    >
      <div className="properties vm3-scroller">
        <Tabs
          label="What the curves show"
          value={view}
          options={[
            { value: "value", label: "Value" },
            { value: "speed", label: "Speed" },
          ]}
          onChange={setView}
        >
          <IconButton
            small
            icon="close"
            label="Close the graph editor"
            onClick={() => state.patch({ graphOpen: false })}
          />
        </Tabs>
        {properties.map(({ path, label, colour, keys }) => (
          <div
            key={path}
            className={`${path === active?.path ? "active" : ""} ${hidden.has(path) ? "hidden" : ""}`}
            style={{ color: colour }}
          >
            <button
              type="button"
              className="swatch"
              title="Show / hide"
              aria-label={`Show ${label}`}
              aria-pressed={!hidden.has(path)}
              onClick={() =>
                setHidden(
                  new Set(hidden.has(path) ? [...hidden].filter((one) => one !== path) : [...hidden, path]),
                )
              }
            />
            <button type="button" aria-pressed={path === active?.path} onClick={() => choose(path)}>
              {label}
              <small>{keys.length}</small>
            </button>
          </div>
        ))}
        {!properties.length && (
          <p className="vm3-hint">
            No keyframes on this clip yet. Try a motion preset in the inspector's Motion tab.
          </p>
        )}
        <p className="vm3-hint">
          Drag keys ({keysText("⇧")} locks an axis). Drag the round handles to shape the curve. F9 easy ease ·{" "}
          {keysText("⌫")} delete.
        </p>
      </div>
      <div className="plot">
        <Plot
          label="Curves"
          x={across}
          y={active ? ranges[active.path]! : [0, 1]}
          ranges={ranges}
          margins={margins}
          columns={8}
          curves={layers.map((property) => ({
            id: property.path,
            at: curve(property).at,
            colour: property.colour,
            range: property.path,
            ...(property !== active && { look: "faint" as const }),
          }))}
          points={points}
          {...gesture}
          onPress={(at, point, event) => {
            if (point === undefined) return begin(at);
            const { path, index, handle } = readPoint(point);
            return handle === undefined
              ? pullKey(path, index, at, event)
              : pull(path, index, handle as Handle, at);
          }}
          onDoubleClick={(_, point) => {
            const { path, index, handle } = readPoint(point ?? "");
            if (point !== undefined && handle === undefined) seek(clip.keys[path]![index]!.f);
          }}
          onNudge={nudge}
          onRemove={(point) => {
            const { path, index, handle } = readPoint(point);
            if (handle === undefined)
              removeKeys(
                selected.size ? selected : new Set([keyframeName(path, clip.keys[path]![index]!.f)]),
              );
          }}
        >
          {(scale) => (
            <>
              <Labels scale={scale} last={last} hasValues={!!active} />
              <Needle scale={scale} start={clip.start} last={last} />
            </>
          )}
        </Plot>
      </div>
    </div>
  );
}

interface LabelsProps {
  readonly scale: PlotScale;
  readonly last: number;
  readonly hasValues: boolean;
}

/** The values of the active curve at the grid's lines, and the clip's first and last frame */
function Labels({ scale, last, hasValues }: LabelsProps) {
  const { width, height, y } = scale;
  const [low, high] = y;
  const inner = height - margins.top - margins.bottom;
  const digits = high - low < 5 ? 2 : 0;
  return (
    <>
      {hasValues &&
        [0, 0.25, 0.5, 0.75, 1].map((down) => (
          <text key={down} x={margins.left - 6} y={margins.top + down * inner + 3} textAnchor="end">
            {roundTo(high - down * (high - low), digits).toFixed(digits)}
          </text>
        ))}
      <text x={margins.left} y={height - 5}>
        0
      </text>
      <text x={width - margins.right} y={height - 5} textAnchor="end">
        {last} f
      </text>
    </>
  );
}

interface NeedleProps {
  readonly scale: PlotScale;
  /** The clip's first frame on the timeline */
  readonly start: number;
  readonly last: number;
}

/** Moves with every picture, so it is drawn past the component tree. */
function Needle({ scale, start, last }: NeedleProps) {
  const { playhead } = useKivo().player;
  const line = useRef<SVGPathElement>(null);
  useLayoutEffect(() => {
    const draw = () => {
      const frame = playhead.get() - start;
      const isSeen = frame >= 0 && frame <= last;
      line.current!.setAttribute(
        "d",
        isSeen ? `M${leftOf(scale, frame)} 0V${scale.height - margins.bottom}` : "",
      );
    };
    draw();
    return playhead.subscribe(draw);
  }, [playhead, scale, start, last]);
  return <path className="needle" ref={line} />;
}
