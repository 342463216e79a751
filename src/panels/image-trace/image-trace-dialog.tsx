import { useEffect, useRef, useState } from "react";
import { counted } from "../../base/counted.ts";
import { errorText, wasStopped } from "../../base/error-text.ts";
import { pathToSvgData } from "../../design/vector-path.ts";
import { Button, CheckBox, Modal, notify, ProFooter, ProSlider, ProViewSwitch } from "../../kit/index.ts";
import { context2D } from "../../render/canvas.ts";
import { type TraceOptions, traceDefaults, tracePresets } from "../../render/trace/options.ts";
import type { TracedShape } from "../../render/trace/trace-image.ts";
import type { Tracer } from "../../render/trace/tracer.ts";
import "./image-trace.css";

interface ImageTraceDialogProps {
  /** Null while the picture is being drawn */
  readonly source: HTMLCanvasElement | null;
  readonly tracer: Tracer;
  readonly onClose: () => void;
  /** Settles when the traced shapes are in the design, or there were none */
  readonly onTrace: (options: TraceOptions) => Promise<unknown>;
}

type View = "result" | "outlines" | "original";

const views = [
  { value: "result", label: "Result" },
  { value: "outlines", label: "Outlines" },
  { value: "original", label: "Original" },
] as const;

const previewSide = 520;
/** Milliseconds that the options must have been still */
const previewPause = 180;

/** Shows what a picture becomes in vector shapes, and how it can be changed. */
export function ImageTraceDialog({ source, tracer, onClose, onTrace }: ImageTraceDialogProps) {
  const [preset, setPreset] = useState("c6");
  const [options, setOptions] = useState(() => optionsOf("c6"));
  const [view, setView] = useState<View>("result");
  const [applying, setApplying] = useState(false);
  const { shapes, busy } = usePreview(source, tracer, options);
  const colours = options.mode === "color";
  const set = (patch: Partial<TraceOptions>) => {
    setPreset("custom");
    setOptions((old) => ({ ...old, ...patch }));
  };
  const trace = async () => {
    setApplying(true);
    await onTrace(options);
    setApplying(false);
  };
  const total = (key: "rings" | "merged") => shapes?.reduce((sum, shape) => sum + shape[key], 0) ?? 0;
  const merged = total("merged");
  return (
    <Modal
      title="Image trace"
      eyebrow="Turn a picture into vector shapes"
      wide
      onClose={onClose}
      className="vm3-trace"
    >
      <div className="body">
        <figure>
          <ProViewSwitch label="View" value={view} options={views} onChange={setView} />
          <Stage source={source} shapes={shapes} view={view} />
          <figcaption>
            {shapes ? `${counted(shapes.length, "colour")} · ${counted(total("rings"), "shape")}` : "…"}
            {merged > 0 && ` · ${counted(merged, "tiny area")} merged`}
          </figcaption>
        </figure>
        <section>
          <div className="presets" role="group" aria-label="Presets" data-arrows>
            {tracePresets.map(({ id, label, note }) => (
              <button
                type="button"
                key={id}
                aria-pressed={id === preset}
                onClick={() => {
                  setPreset(id);
                  setOptions(optionsOf(id));
                }}
              >
                <b>{label}</b>
                <small>{note}</small>
              </button>
            ))}
          </div>
          {colours ? (
            <ProSlider
              label="Colours"
              min={2}
              max={32}
              value={options.colors}
              onChange={(colors) => set({ colors })}
            />
          ) : (
            <ProSlider
              label="Threshold"
              min={10}
              max={250}
              value={options.threshold}
              onChange={(threshold) => set({ threshold })}
            />
          )}
          <ProSlider
            label="Detail"
            min={0}
            max={100}
            value={options.detail}
            onChange={(detail) => set({ detail })}
          />
          <ProSlider
            label="Ignore specks under"
            suffix=" px²"
            min={0}
            max={200}
            value={options.noise}
            onChange={(noise) => set({ noise })}
          />
          <ProSlider
            label="Smoothness"
            min={0}
            max={100}
            value={options.smooth}
            onChange={(smooth) => set({ smooth })}
          />
          {colours && (
            <CheckBox
              label="Leave the lightest colour (paper) out"
              checked={options.ignoreWhite}
              onChange={(ignoreWhite) => set({ ignoreWhite })}
            />
          )}
          <p className="vm3-hint">
            Each colour becomes one editable compound path, stacked so no gaps show. The original picture is
            kept, hidden, underneath.
          </p>
        </section>
      </div>
      <ProFooter busy={busy || applying ? "Tracing…" : null}>
        <Button onClick={onClose}>Cancel</Button>
        <Button kind="primary" disabled={!shapes?.length || applying} onClick={() => void trace()}>
          Trace
        </Button>
      </ProFooter>
    </Modal>
  );
}

const optionsOf = (id: string): TraceOptions => ({
  ...traceDefaults,
  ...tracePresets.find((preset) => preset.id === id)?.options,
});

/** A trace of a small copy, once the options have been still for a moment. */
function usePreview(source: HTMLCanvasElement | null, tracer: Tracer, options: TraceOptions) {
  const [shapes, setShapes] = useState<readonly TracedShape[] | null>(null);
  const [busy, setBusy] = useState(true);
  useEffect(() => {
    if (!source) return;
    let current = true;
    setBusy(true);
    const wait = setTimeout(async () => {
      try {
        const traced = await tracer.trace(source, options, source, previewSide);
        if (current) setShapes(traced);
      } catch (error) {
        if (current && !wasStopped(error)) notify(errorText(error, "That picture couldn't be traced."));
      }
      if (current) setBusy(false);
    }, previewPause);
    return () => {
      current = false;
      clearTimeout(wait);
    };
  }, [source, tracer, options]);
  return { shapes, busy };
}

interface StageProps {
  readonly source: HTMLCanvasElement | null;
  readonly shapes: readonly TracedShape[] | null;
  readonly view: View;
}

function Stage({ source, shapes, view }: StageProps) {
  if (!source) return <span className="picture">…</span>;
  // Until the first trace is there, it shows what is traced.
  if (view === "original" || !shapes) return <Original source={source} />;
  const line = Math.max(1, source.width / 600);
  return (
    <svg
      className={`picture ${view}`}
      viewBox={`0 0 ${source.width} ${source.height}`}
      role="img"
      aria-label={view === "result" ? "Traced" : "Outlines"}
      strokeWidth={line}
    >
      {shapes.map(({ color, path, box }) => (
        <path
          key={color}
          d={pathToSvgData(path, box.w, box.h, box.x, box.y)}
          fill={view === "result" ? color : undefined}
          fillRule="evenodd"
        />
      ))}
    </svg>
  );
}

function Original({ source }: { readonly source: HTMLCanvasElement }) {
  const place = useRef<HTMLCanvasElement>(null);
  useEffect(() => {
    const canvas = place.current!;
    const scale = Math.min(1, (2 * previewSide) / Math.max(source.width, source.height));
    canvas.width = Math.max(1, Math.round(source.width * scale));
    canvas.height = Math.max(1, Math.round(source.height * scale));
    const context = context2D(canvas);
    context.imageSmoothingQuality = "high";
    context.drawImage(source, 0, 0, canvas.width, canvas.height);
  }, [source]);
  return <canvas ref={place} className="picture" role="img" aria-label="Original" />;
}
