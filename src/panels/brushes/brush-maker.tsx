/*
 * Edits a private draft of a brush in a dialog and shows its effect at once. The draft lives in
 * one state object; each control merges a small patch into it, and the sample strip and test pad
 * redraw from the result. Pictures are loaded first and enter the draft only as a source string.
 * Save and Download both normalise a copy of the draft, and until one of them runs nothing outside
 * the dialog hears of the changes, except that the picture store is told which pictures the draft
 * holds.
 */
import { type ReactNode, useEffect, useRef, useState } from "react";
import { errorText } from "../../base/error-text.ts";
import { useEditor } from "../../canvas/editor/use-editor.ts";
import { brushPresetById, newBrushID, newBrushPreset } from "../../design/brushes/brush-presets.ts";
import { normalizeBrushPreset } from "../../design/brushes/normalize-brush.ts";
import type { BrushGrain, BrushPreset, BrushTip } from "../../design/records/index.ts";
import { brushPresetToFile } from "../../formats/brushes/brush-files.ts";
import { loadBrushTipImage } from "../../formats/brushes/tip-pictures.ts";
import { downloadBlob } from "../../formats/export/deliver.ts";
import {
  Button,
  CheckBox,
  ColourField,
  FileInput,
  Modal,
  notify,
  ProFooter,
  SegmentedControl,
  Slider,
  TextField,
} from "../../kit/index.ts";
import { fieldsOf } from "../../pickers/parts/fields-of.ts";
import { Part } from "../../pickers/parts/part.tsx";
import { degreesText, percentText, pixelsText } from "../../pickers/parts/texts.ts";
import { context2D } from "../../render/canvas.ts";
import { hasService } from "../../service/api/request.ts";
import { saveMyBrush } from "../../store/brush-library.ts";
import { pictures } from "../../store/pictures.ts";
import { drawBrushSample, inkOf } from "./brush-sample.ts";
import { BrushTestPad } from "./test-pad.tsx";
import "./brushes.css";

interface BrushMakerProps {
  /** The brush to change or to begin from */
  readonly detail?: unknown;
  readonly onClose: () => void;
}

/**
 * Maps each key to itself if its value is a number and to never otherwise, then indexes the result
 * to get a union of the keys that remain. The -? keeps undefined out of that union when the preset
 * has optional fields.
 */
type NumberKey = {
  [Key in keyof BrushPreset]-?: BrushPreset[Key] extends number ? Key : never;
}[keyof BrushPreset];

/**
 * One slider as a tuple. The key names both the preset field to change and the React key, so a key
 * may stand only once in a list. The version is a number too, but is excluded because it isn't a
 * setting. Rows without a format are shown with percentText.
 */
type Range = readonly [
  key: Exclude<NumberKey, "version">,
  label: string,
  min: number,
  max: number,
  format?: (value: number) => string,
];

const strokeRanges: readonly Range[] = [
  ["spacing", "Spacing", 1, 300],
  ["flow", "Flow", 1, 100],
  ["opacity", "Max opacity", 1, 100],
  ["smoothing", "Steady hand", 0, 100],
  ["taperStart", "Taper in", 0, 100],
  ["taperEnd", "Taper out", 0, 100],
];
const pressureRanges: readonly Range[] = [
  ["pressureSize", "Changes size", 0, 100],
  ["pressureOpacity", "Changes opacity", 0, 100],
];
/**
 * Count is a number of stamps from 1 to 8, so its row passes String and three stamps read "3"
 * instead of going through percentText.
 */
const jitterRanges: readonly Range[] = [
  ["sizeJitter", "Size jitter", 0, 100],
  ["angleJitter", "Angle jitter", 0, 100],
  ["roundnessJitter", "Roundness jitter", 0, 100],
  ["scatter", "Scatter", 0, 300],
  ["count", "Stamps per step", 1, 8, String],
  ["countJitter", "Count jitter", 0, 100],
  ["opacityJitter", "Opacity jitter", 0, 100],
  ["hueJitter", "Hue jitter", 0, 100],
  ["brightnessJitter", "Brightness jitter", 0, 100],
];

/**
 * The shape "image" is deliberately absent here: it needs a loaded picture, so it is reached
 * through the Picture button in Choices.
 */
const tips: readonly { readonly value: BrushTip["shape"]; readonly label: string }[] = [
  { value: "round", label: "Round" },
  { value: "square", label: "Square" },
  { value: "chalk", label: "Chalk" },
  { value: "bristle", label: "Bristles" },
  { value: "spatter", label: "Spatter" },
  { value: "star", label: "Star" },
  { value: "sparkle", label: "Sparkle" },
  { value: "heart", label: "Heart" },
  { value: "leaf", label: "Leaf" },
];

const grains: readonly { readonly value: BrushGrain["kind"]; readonly label: string }[] = [
  { value: "none", label: "None" },
  { value: "paper", label: "Paper" },
  { value: "canvas", label: "Canvas" },
  { value: "noise", label: "Grit" },
  { value: "pencil", label: "Pencil" },
];

const mixings = [
  { value: "normal", label: "Normal" },
  { value: "multiply", label: "Layers like ink (multiply)" },
] as const;

/** Changes a brush of its own until it is saved. */
export function BrushMaker({ detail, onClose }: BrushMakerProps) {
  const editor = useEditor();
  // The initialiser runs on the first render only. A remix therefore gets one new id for the
  // dialog's whole life, and a later change of detail doesn't replace the draft.
  const [preset, setPreset] = useState(() => firstState(detail as BrushPreset | undefined));
  const [size, setSize] = useState(28);
  // Read once from the editor's fill without subscribing, so changing the ink here leaves the
  // editor's fill alone and the other way round. A fill that can't be parsed as a colour gives the
  // usual brush colour.
  const [ink, setInk] = useState(() => inkOf(editor.state.get().options.fill));
  const { tip, grain } = preset;
  useKeptPictures(preset);

  // Merges into the state as it is when the update runs, not as it was at render. A picture that
  // finishes loading after a slider was moved thus keeps the slider's new value.
  const set = (patch: Partial<BrushPreset>) => setPreset((old) => ({ ...old, ...patch }));
  // The tip is a nested object, so it has to be copied as well; passing a partial tip to set would
  // drop its other fields.
  const setTip = (patch: Partial<BrushTip>) =>
    setPreset((old) => ({ ...old, tip: { ...old.tip, ...patch } }));
  // Callers send kind and depth together. Choosing "none" sets the depth to 0, and the next grain
  // replaces a 0 with 50, or 60 for a picture, so that it shows. Going from paper at 35 to canvas
  // keeps 35, but going through "none" ends at 50.
  const setGrain = (patch: Partial<BrushGrain>) =>
    setPreset((old) => ({ ...old, grain: { ...old.grain, ...patch } }));
  // The result for a key is spread into a control to bind it to that field. Mixing sets its value
  // again after the spread, because a preset may have no blend and then has to show as "normal".
  const field = fieldsOf(preset, set);
  const ofTip = fieldsOf(tip, setTip);
  const ofGrain = fieldsOf(grain, setGrain);
  // The callback runs only once the picture has loaded. If loading fails, the draft stays as it
  // was and the user gets a notice.
  const load = (file: File, use: (src: string) => void) =>
    attempt("That picture couldn't be used.", async () => use(await loadBrushTipImage(file)));
  const ranges = (list: readonly Range[]) => (
    <div className="vm3-two">
      {list.map(([key, label, min, max, format = percentText]) => (
        <Slider key={key} label={label} min={min} max={max} format={format} {...field(key)} />
      ))}
    </div>
  );

  /** Without what belongs to choices that were given up */
  const finished = () =>
    normalizeBrushPreset({ ...preset, name: preset.name.trim() || "My brush" }, preset.id)!;
  // The order matters: the brush is stored before the editor is pointed at its id, and the dialog
  // closes last. If storing fails, the brush in hand stays the same and the dialog remains open
  // with the draft intact.
  const save = () =>
    attempt("That brush couldn't be saved.", async () => {
      const brush = finished();
      await saveMyBrush(brush);
      editor.setOption("brushID", brush.id);
      editor.notify(`Saved “${brush.name}” — it's on your Brush tool now.`);
      onClose();
    });
  // Writes the file from the same finished copy that saving uses, but neither stores the brush nor
  // closes the dialog.
  const download = () =>
    attempt("That brush couldn't be saved.", async () => {
      const brush = finished();
      const file = new Blob([await brushPresetToFile(brush)], { type: "application/json" });
      // Turns each run of characters other than letters and digits into one hyphen and trims one
      // from either end. "Ink & Wash!" becomes "Ink-Wash-", then "Ink-Wash", and is saved as
      // ink-wash.vemblebrush. A name of symbols alone ends up empty and falls back to "brush".
      const name = brush.name.replace(/[^\p{L}\p{N}]+/gu, "-").replace(/^-|-$/g, "");
      await downloadBlob(file, `${name.toLowerCase() || "brush"}.vemblebrush`);
    });

  return (
    <Modal title="Brush Maker" eyebrow="MAKE YOUR OWN" className="vm3-brush-maker" onClose={onClose}>
      <div className="vm3-brush-maker-body">
        <div>
          <TextField label="Name" maxLength={60} {...field("name")} />
          <Part title="Tip">
            <Choices
              options={tips}
              value={tip.shape}
              onChange={(shape) => setTip({ shape })}
              picture={tip.shape === "image"}
              onPicture={tip.src ? () => setTip({ shape: "image" }) : null}
              onFile={(file) => void load(file, (src) => setTip({ shape: "image", src }))}
            />
            <p className="vm3-hint">
              A picture tip paints with its see-through shape (a transparent PNG) or with its dark parts (any
              other picture). Scan an ink blot, a leaf, a texture you made.
            </p>
            <div className="vm3-two">
              <Slider label="Hardness" min={0} max={100} format={percentText} {...ofTip("hardness")} />
              <Slider label="Roundness" min={5} max={100} format={percentText} {...ofTip("roundness")} />
              <Slider
                label="Angle"
                min={-180}
                max={180}
                centre={0}
                format={degreesText}
                {...ofTip("angle")}
              />
            </div>
            <CheckBox
              label="Turn the tip to follow the stroke"
              checked={preset.followStroke}
              onChange={(followStroke) => set({ followStroke })}
            />
          </Part>
          <Part title="Stroke">
            {ranges(strokeRanges)}
            <SegmentedControl
              label="Mixing"
              options={mixings}
              {...field("blend")}
              value={preset.blend ?? "normal"}
            />
          </Part>
          <Part title="Pen pressure">{ranges(pressureRanges)}</Part>
          <Part title="Shake it up">{ranges(jitterRanges)}</Part>
          <Part title="Texture">
            <Choices
              options={grains}
              value={grain.kind}
              onChange={(kind) => setGrain({ kind, depth: kind === "none" ? 0 : grain.depth || 50 })}
              picture={grain.kind === "image"}
              onPicture={grain.src ? () => setGrain({ kind: "image", depth: grain.depth || 60 }) : null}
              onFile={(file) =>
                void load(file, (src) => setGrain({ kind: "image", src, depth: grain.depth || 60 }))
              }
            />
            <div className="vm3-two">
              {grain.kind !== "none" && (
                <>
                  <Slider label="Grain size" min={10} max={400} format={percentText} {...ofGrain("scale")} />
                  <Slider label="Grain depth" min={0} max={100} format={percentText} {...ofGrain("depth")} />
                </>
              )}
              <Slider
                label="Watercolour edges"
                min={0}
                max={100}
                format={percentText}
                {...field("wetEdges")}
              />
            </div>
          </Part>
        </div>
        <aside className="vm3-scroller">
          <Sample preset={preset} ink={ink} />
          <div className="vm3-two">
            <Slider label="Test size" min={2} max={120} value={size} format={pixelsText} onChange={setSize} />
            <ColourField label="Ink" value={ink} onChange={setInk} />
          </div>
          <BrushTestPad preset={preset} ink={ink} size={size} />
          <p className="vm3-hint">
            Scribble here — a drawing tablet or Apple Pencil gives real pressure. With a mouse, tapers do the
            work.
          </p>
        </aside>
      </div>
      <ProFooter>
        <small>
          Saved to My brushes on this device.{" "}
          {hasService()
            ? "Download it as a file or share it in the Commons from the brush list."
            : "Download it as a file to share it."}
        </small>
        <Button icon="download" onClick={() => void download()}>
          Download
        </Button>
        <Button onClick={onClose}>Cancel</Button>
        <Button kind="primary" icon="check" onClick={() => void save()}>
          Save brush
        </Button>
      </ProFooter>
    </Modal>
  );
}

/**
 * Runs the work and turns a failure into an error notice. The failure goes no further, which is
 * why the click handlers can drop the promise with void.
 */
async function attempt(failure: string, work: () => Promise<void>): Promise<void> {
  try {
    // Without this await a rejected promise would leave the function before the catch could see
    // it.
    await work();
  } catch (error) {
    notify(errorText(error, failure), "error");
  }
}

/**
 * Gives the draft to start with: a new brush, a remix or the brush itself. Credit and the locked
 * mark are left out of the draft in both of the latter cases.
 */
function firstState(from: BrushPreset | undefined): BrushPreset {
  if (!from) return newBrushPreset();
  const { credit: _credit, locked: _locked, ...preset } = from;
  // The id decides between copying and editing. A preset that brushPresetById knows gets a new id
  // and a name such as "Ink remix"; another keeps its id, so that saving goes to the same brush.
  return brushPresetById(from.id) ? { ...preset, id: newBrushID(), name: `${from.name} remix` } : preset;
}

/** What isn't saved yet stands in no record that the picture store knows of. */
function useKeptPictures(preset: BrushPreset): void {
  // The holder below is registered once, so it can't close over a single render's preset. This ref
  // is refreshed at every render and lets it answer with the current draft.
  const latest = useRef(preset);
  latest.current = preset;
  // What addHolder returns is passed on to React as the effect's cleanup, which runs when the
  // dialog goes away.
  useEffect(() => pictures.addHolder(() => [latest.current]), []);
}

interface ChoicesProps<Value extends string> {
  readonly options: readonly { readonly value: Value; readonly label: string }[];
  /**
   * May be a value that matches no option, as with "image"; then none of the option buttons is
   * active and the picture flag marks the Picture button.
   */
  readonly value: Value;
  readonly onChange: (value: Value) => void;
  /** A picture of the user's is chosen */
  readonly picture: boolean;
  /** Goes back to the picture loaded before; null without one */
  readonly onPicture: (() => void) | null;
  readonly onFile: (file: File) => void;
}

/**
 * Shows the options as toggle buttons, followed by one for a picture. That last button has two
 * uses: when a picture was loaded earlier but another option is chosen, it goes back to that
 * picture; otherwise it opens the file chooser. Clicking it while the picture is active therefore
 * replaces the picture.
 */
function Choices<Value extends string>(props: ChoicesProps<Value>): ReactNode {
  const { options, value, onChange, picture, onPicture, onFile } = props;
  const chooser = useRef<HTMLInputElement>(null);
  return (
    <div className="vm3-chips wrap">
      {options.map((option) => (
        <Button
          kind="quiet"
          key={option.value}
          className={option.value === value ? "active" : ""}
          aria-pressed={option.value === value}
          onClick={() => onChange(option.value)}
        >
          {option.label}
        </Button>
      ))}
      <Button
        kind="quiet"
        className={picture ? "active" : ""}
        aria-pressed={picture}
        onClick={() => (onPicture && !picture ? onPicture() : chooser.current!.click())}
      >
        Picture…
      </Button>
      <FileInput
        ref={chooser}
        hidden
        accept="image/png,image/jpeg,image/webp"
        onFiles={([file]) => onFile(file)}
      />
    </div>
  );
}

/**
 * Used for both the canvas element and the drawn sample, so the sample can be copied to 0, 0
 * without scaling.
 */
const strip = { width: 1040, height: 240 } as const;

function Sample({ preset, ink }: { readonly preset: BrushPreset; readonly ink: string }) {
  const { images } = useEditor();
  const canvas = useRef<HTMLCanvasElement>(null);
  useEffect(() => {
    // Drawing waits for pictures, so an older sample may finish after a newer one. Each effect run
    // has its own flag, which the cleanup sets, so that a late result is dropped. This also covers
    // closing the dialog, after which the canvas ref is null.
    let over = false;
    void drawBrushSample(preset, ink, images, strip).then((drawn) => {
      if (!over) context2D(canvas.current!).drawImage(drawn, 0, 0);
    });
    return () => {
      over = true;
    };
  }, [preset, ink, images]);
  return <canvas ref={canvas} {...strip} className="vm3-brush-strip" role="img" aria-label="Sample stroke" />;
}
