/*
 * Lets the user refine a mask's edge with sliders and a brush, and watch the result before it is
 * applied. A change of settings or a finished stroke asks `refineMask` for a preview, whose result
 * `drawEdge` puts on the canvas; view, overlay and band only redraw the result that is there. The
 * strokes live in an `EdgeMarks` that changes in place, outside React's state, so the counter
 * `painted` has to go up after each change to them. OK hands the same marks and settings to
 * `onApply`, then closes.
 */
import { type CSSProperties, useEffect, useMemo, useRef, useState } from "react";
import { errorText } from "../../base/error-text.ts";
import { altKey } from "../../base/platform.ts";
import { createNewestOnly } from "../../base/queue.ts";
import { Button, CheckBox, notify, ProSlider, ProViewSwitch } from "../../kit/index.ts";
import { type EdgeSettings, edgeDefaults } from "../../photo/cut-out/refine-edge.ts";
import type { RefinedEdge } from "../../photo/cut-out/refine-edge.worker.ts";
import { type EdgeSource, type EdgeWork, refineMask } from "../../photo/cut-out/refine-mask.ts";
import { BrushStage, Sheet } from "../large-tool/brush-stage.tsx";
import { LargeTool } from "../large-tool/large-tool.tsx";
import { useToolKeys } from "../large-tool/tool-keys.ts";
import { drawEdge, EdgeMarks, type EdgeView } from "./edge-view.ts";

const views: readonly { readonly value: EdgeView; readonly label: string }[] = [
  { value: "overlay", label: "Overlay" },
  { value: "black", label: "On black" },
  { value: "white", label: "On white" },
  { value: "layers", label: "Transparent" },
  { value: "mask", label: "Mask" },
  { value: "original", label: "Original" },
];

/** Longest sides of the preview while something changes, and once it rests for so many milliseconds */
const quick = 760;
const sharp = 1600;
const rest = 250;

interface SelectMaskDialogProps {
  readonly name: string;
  /** The colour that see-through parts stand on */
  readonly page: string;
  /** Null while it is being made ready */
  readonly source: EdgeSource | null;
  /** Settles when the mask is there, or the user knows why not. */
  readonly onApply: (work: EdgeWork) => Promise<void>;
  readonly onClose: () => void;
}

export function SelectMaskDialog({ name, page, source, onApply, onClose }: SelectMaskDialogProps) {
  // Starts as the `edgeDefaults` object itself, because `changed` compares by identity. A slider
  // that is moved and put back still counts as a change; Reset brings back the very same object.
  const [settings, setSettings] = useState(edgeDefaults);
  const [view, setView] = useState<EdgeView>("overlay");
  const [overlay, setOverlay] = useState(55);
  const [band, setBand] = useState(false);
  const [size, setSize] = useState(40);
  // Its number means nothing to the dialog beyond being new: that rerenders it and runs the
  // preview's effect.
  const [painted, setPainted] = useState(0);
  const [applying, setApplying] = useState(false);
  // Null until the first preview is there. Until then OK is disabled and the source's masked
  // picture lies over the canvas.
  const [result, setResult] = useState<RefinedEdge | null>(null);
  const canvas = useRef<HTMLCanvasElement>(null);
  // Tied to the source, as the grid takes its proportions from the picture. Another source starts
  // with no marks.
  const marks = useMemo(() => (source ? new EdgeMarks(source.colour) : null), [source]);
  // In grid cells, like `size`: a grid of 760 × 380 allows a brush of up to 253, and the effect
  // below starts it at 42.
  const largest = marks ? Math.round(Math.max(marks.w, marks.h) / 3) : size;

  useEffect(() => {
    if (marks) setSize(Math.round(Math.max(marks.w, marks.h) / 18));
  }, [marks]);

  // The state's initialiser makes one queue for the dialog's whole life. One made in each render
  // would know nothing of the requests before it, and would also set off the effect that depends
  // on `refine`.
  const [refine] = useState(() =>
    createNewestOnly(async ([from, work, longest]: [EdgeSource, EdgeWork, number]) => {
      try {
        setResult(await refineMask(from, work, longest));
      } catch (error) {
        // After a failure the last good result stays on the canvas.
        notify(errorText(error, "The edge couldn't be worked out. Please try again."));
      }
    }),
  );
  useEffect(() => {
    if (!source || !marks) return undefined;
    const work = { marks, painted, settings };
    // The small preview is asked for at once, the large one after 250 ms without a change. While a
    // slider is dragged, each new value clears the timer of the one before, so the large one is
    // worked out only when the hand rests.
    void refine([source, work, quick]);
    const timer = setTimeout(() => void refine([source, work, sharp]), rest);
    return () => clearTimeout(timer);
  }, [source, marks, painted, settings, refine]);
  useEffect(() => {
    // The canvas is rendered under the same condition that lets a preview start, source and marks
    // both there, so the ref is set when the first result comes.
    if (result) drawEdge(canvas.current!, result, { view, overlay, band });
  }, [result, view, overlay, band]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: what was painted shows until its result does
  useEffect(() => marks?.hideStroke(), [result]);

  // The same range as the brush slider, so keys and slider can't disagree about the limits.
  useToolKeys({ size: { value: size, min: 4, max: largest, set: setSize } });

  // Builds on the latest settings, not on those of this render, so that two patches in a row both
  // count.
  const set = (patch: Partial<EdgeSettings>) => setSettings((old) => ({ ...old, ...patch }));
  const changed = (marks !== null && !marks.isEmpty) || settings !== edgeDefaults;
  // `marks` can't be null here, since OK waits for a result and a result needs marks. `applying`
  // stays on until the dialog closes, which keeps a second click from starting the work again.
  const apply = async () => {
    setApplying(true);
    await onApply({ marks: marks!, painted, settings });
    onClose();
  };
  // `smart` is left out because it is a boolean with a check box of its own. Only a range that
  // goes below zero, such as -100 to 100, is centred on 0.
  const slider = (
    label: string,
    key: Exclude<keyof EdgeSettings, "smart">,
    [min, max]: readonly [number, number],
    suffix = "",
  ) => (
    <ProSlider
      label={label}
      value={settings[key]}
      min={min}
      max={max}
      suffix={suffix}
      reset={edgeDefaults[key]}
      {...(min < 0 && { centre: 0 })}
      {...(key === "decontaminate" && {
        title: "Replace the old background's colour in see-through edges",
      })}
      onChange={(value) => set({ [key]: value })}
    />
  );

  return (
    <LargeTool
      title="Select & Mask"
      eyebrow="Refine the edge — hair, fur, soft edges"
      icon="refine"
      changed={changed}
      onClose={onClose}
      busy={applying ? "Refining at full size…" : result ? null : "Getting the picture ready…"}
      subject={<b>{name}</b>}
      end={
        <Button kind="primary" disabled={!result || applying} onClick={() => void apply()}>
          OK
        </Button>
      }
      bar={
        <>
          <ProViewSwitch label="View" value={view} options={views} onChange={setView} />
          <ProSlider label="Brush size" value={size} min={4} max={largest} onChange={setSize} />
          {view === "overlay" && (
            <ProSlider label="Overlay" value={overlay} min={10} max={100} suffix="%" onChange={setOverlay} />
          )}
          <div className="back">
            <Button
              kind="quiet"
              disabled={!changed}
              onClick={() => {
                // The marks are emptied before the state changes, so the next render sees
                // `isEmpty`. If only strokes were made, the settings are the defaults already and
                // setting them changes nothing; the counter is what brings the new preview.
                marks?.clear();
                setSettings(edgeDefaults);
                setPainted((changes) => changes + 1);
              }}
            >
              Reset
            </Button>
          </div>
        </>
      }
      how={
        <>
          <section>
            <h3>Edge detection</h3>
            {slider("Radius", "radius", [0, 80], " px")}
            <CheckBox
              label="Smart radius (reach further into busy detail)"
              checked={settings.smart}
              onChange={(smart) => set({ smart })}
            />
            <CheckBox label="Show the edge being refined" checked={band} onChange={setBand} />
          </section>
          <section>
            <h3>Global refinements</h3>
            {slider("Smooth", "smooth", [0, 100])}
            {slider("Feather", "feather", [0, 60], " px")}
            {slider("Contrast", "contrast", [0, 100], "%")}
            {slider("Shift edge", "shift", [-100, 100], "%")}
          </section>
          <section>
            <h3>Output</h3>
            {slider("Decontaminate", "decontaminate", [0, 100], "%")}
          </section>
        </>
      }
      hint={
        <>
          <b>Refine brush:</b> paint over hair or fuzzy edges so they're worked out from colour · {altKey}
          -paint keeps an area exactly as it is.
        </>
      }
    >
      {source && marks && (
        <BrushStage
          label="Picture"
          ratio={source.colour.width / source.colour.height}
          size={size / marks.w}
          onStart={(at, event) => marks.press(at, size, event.altKey)}
          onMove={(at) => marks.move(at, size)}
          onEnd={() => setPainted((changes) => changes + 1)}
        >
          <canvas ref={canvas} style={{ background: page } as CSSProperties} />
          {!result && <Sheet canvas={source.masked} />}
          <Sheet canvas={marks.canvas} faint />
        </BrushStage>
      )}
    </LargeTool>
  );
}
