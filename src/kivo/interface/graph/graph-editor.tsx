/*
 * Shows the keyframes of one clip as curves that pointer and keys can edit. The clip's keyframes
 * become properties, and these the curves, ranges and points that the plot draws; what the plot
 * reports goes to graphHand, which changes the project, and the new clip comes back as a prop. The
 * view, the hidden curves and the chosen one are kept here, while selected keyframes live in the
 * editor's state. Labels and the playhead line are drawn inside the plot, on its scale.
 */
import { useEffect, useLayoutEffect, useMemo, useRef, useState } from "react";
import { roundTo } from "../../../base/maths.ts";
import { keysText } from "../../../base/platform.ts";
import {
  IconButton,
  leftOf,
  type Margins,
  Plot,
  type PlotScale,
  type Range,
  Tabs,
} from "../../../kit/index.ts";
import type { KivoClip } from "../../model/records/clip.ts";
import { lastFrame } from "../../model/templates/motion.ts";
import { useEditorState, useKivo, useProject } from "../editor/context.ts";
import { propertyLabel } from "../inspector/property-labels.ts";
import { curveColours, curveOf } from "./curves.ts";
import "./graph-editor.css";
import { graphHand } from "./graph-hand.ts";
import { type Property, pointsOf, useKept, useSame } from "./points.ts";

type View = "value" | "speed";

/**
 * Shared by the plot, the labels and the playhead line, which would no longer line up with
 * different ones.
 */
const margins: Margins = { left: 52, right: 18, top: 14, bottom: 22 };

/** What moves on a clip, as curves over its length: keyframes to pull, and handles that shape the way between them */
export function GraphEditor({ clip }: { readonly clip: KivoClip }) {
  const editor = useKivo();
  const { claimKeys, gesture, state } = editor;
  const fps = useProject((project) => project.fps);
  const selected = useEditorState(({ selectedKeys }) => selectedKeys);
  const [view, setView] = useState<View>("value");
  const [hidden, setHidden] = useState<ReadonlySet<string>>(new Set());
  const [chosen, choose] = useState<string | null>(null);
  const room = useRef<HTMLDivElement>(null);

  const last = lastFrame(clip.length);
  // The colour goes by the place among all properties, hidden ones too, so hiding one doesn't
  // recolour the rest. After the last colour the list starts again.
  const properties = Object.entries(clip.keys).map(
    ([path, keys], index): Property => ({
      path,
      keys,
      label: propertyLabel(path),
      colour: curveColours[index % curveColours.length]!,
    }),
  );
  const seen = properties.filter(({ path }) => !hidden.has(path));
  // Without a choice, or with one that is hidden, the first visible curve takes its place;
  // undefined only when none is visible.
  const active = seen.find(({ path }) => path === chosen) ?? seen[0];
  // The one that is worked on lies over the others.
  const layers = active ? [...seen.filter((property) => property !== active), active] : [];
  const curve = ({ keys }: Property) => curveOf(keys, last, fps, view);
  // Each curve fills the plot by a range of its own, or an opacity would lie flat beside a
  // position. Values from 0 to 1 get -0.12 to 1.12, those from 0 to 100 get -12 to 112.
  const ranges = useSame(Object.fromEntries(seen.map((property) => [property.path, curve(property).range])));
  // Where the last frame is 0, the axis would have no width, so it reaches at least to 1.
  const across = useMemo((): Range => [0, Math.max(1, last)], [last]);

  const focus = () => room.current?.focus({ preventScroll: true });
  // Made anew on each render from what that render shows; a drag keeps the clip and selection of
  // the render it began in.
  const hand = graphHand(editor, { clip, last, view, seen, active, ranges, selected, choose, focus });
  // Without a dependency list the claim is renewed after each render, since an old one would act
  // on an old clip and selection. It takes a key only while the focus is in the graph and
  // hand.press has a use for it.
  useEffect(() =>
    claimKeys((chord) => !!room.current?.contains(document.activeElement) && hand.press(chord)),
  );

  // In the order of the layers, so the active curve's points come last. The speed view gets none.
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
      onPointerUp={() => setTimeout(() => room.current?.contains(document.activeElement) || focus())}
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
          onPress={(at, point, event) => hand.pull(point, at, event)}
          onDoubleClick={(_, point) => hand.seekTo(point)}
          onNudge={hand.nudge}
          onRemove={hand.remove}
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
  // A span under 5 gets two decimals, as whole numbers tell its lines apart badly. Example: -0.12
  // to 1.12 reads 1.12, 0.81, 0.50, 0.19, -0.12 from the top; -12 to 112 reads 112, 81, 50, 19,
  // -12.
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
      // The playhead counts from the film's start, the plot from the clip's: with the clip at 30,
      // playhead 90 is frame 60. Outside the clip the path becomes empty.
      const frame = playhead.get() - start;
      const isSeen = frame >= 0 && frame <= last;
      line.current!.setAttribute(
        "d",
        isSeen ? `M${leftOf(scale, frame)} 0V${scale.height - margins.bottom}` : "",
      );
    };
    // A new scale, start or length moves the line while the playhead stands still, so it doesn't
    // wait for the next change.
    draw();
    return playhead.subscribe(draw);
  }, [playhead, scale, start, last]);
  // No d is given here, so a render doesn't undo what draw has set.
  return <path className="needle" ref={line} />;
}
