import type { HalftoneShading } from "../../design/records/index.ts";
import { Button, CheckBox, ColourField, SegmentedControl, Select, Slider } from "../../kit/index.ts";
import { fieldsOf } from "../../pickers/parts/fields-of.ts";
import { type Look, LookGrid } from "../../pickers/parts/look-grid.tsx";
import { Part } from "../../pickers/parts/part.tsx";
import { ShareSlider } from "../../pickers/parts/share-slider.tsx";
import { blendOptions, degreesText, optionsOf, percentText, pixelsText } from "../../pickers/parts/texts.ts";
import {
  defaultHalftoneShading,
  halftoneRangeLabels,
  halftoneShadingModes,
  halftoneShadingPreset,
  halftoneShadingPresets,
  halftoneShapes,
} from "../../render/effects/halftone-options.ts";
import { type EffectsProps, withEffect, withLook } from "./effect-edits.ts";
import { halftonePicture } from "./halftone-picture.ts";

const modes = optionsOf(halftoneShadingModes);
const shapes = optionsOf(halftoneShapes);

const blends = blendOptions(
  "normal",
  "multiply",
  "screen",
  "overlay",
  "soft-light",
  "hard-light",
  "color-burn",
  "darken",
  "lighten",
);

const hints: Readonly<Record<HalftoneShading["mode"], string>> = {
  linear: "Dots grow from the start to the end. Pick the Halftone tool and drag across the layer to aim it.",
  radial:
    "Dots change from the centre out to the rim. Pick the Halftone tool and drag from the centre outward.",
  edges: "Shading hugs the shape's outline — comic-book rim light or shadow.",
  tone: "Reads the layer's own light and dark: a true halftone of a photo or painting.",
  flat: "One even screentone over the whole layer.",
};

const firstPaper = "#f2ede1";

const looks: readonly Look[] = halftoneShadingPresets.map(({ name, hint }) => ({
  id: name,
  name,
  title: hint,
  draw: () => halftonePicture(halftoneShadingPreset(name)),
}));

/** Ready-made halftones; one takes the place of all settings. */
export const HalftoneLooks = ({ onEdit }: Pick<EffectsProps, "onEdit">) => (
  <LookGrid
    label="Halftone looks"
    looks={looks}
    onPick={(name) => onEdit(withLook({ halftone: halftoneShadingPreset(name) }))}
  />
);

/** A screen of dots or lines over the layer */
export function HalftoneEditor({ effects, onEdit, onHalftoneTool, onStart, onEnd }: EffectsProps) {
  const shading = { ...defaultHalftoneShading, ...effects?.halftone };
  const { mode, start, end, paper } = shading;
  const [startLabel, endLabel] = halftoneRangeLabels[mode];
  const set = (patch: Partial<HalftoneShading>) => onEdit(withEffect("halftone", patch));
  const gesture = { onStart, onEnd };
  const field = fieldsOf<HalftoneShading>(shading, set, gesture);
  const range = (
    key: "size" | "angle" | "start" | "end" | "reach" | "soft",
    label: string,
    min: number,
    max: number,
    format = percentText,
  ) => (
    <Slider
      label={label}
      min={min}
      max={max}
      format={format}
      {...field(key)}
      value={shading[key] ?? defaultHalftoneShading[key]!}
    />
  );
  return (
    <div className="vm3-effect-editor">
      <HalftoneLooks onEdit={onEdit} />
      {onHalftoneTool && (mode === "linear" || mode === "radial") && (
        <div className="vm3-chips">
          <Button kind="quiet" icon="halftone" onClick={onHalftoneTool}>
            Drag on the canvas to aim the shading
          </Button>
        </div>
      )}
      <Part title="Screen">
        <SegmentedControl label="Shading" options={modes} {...field("mode")} />
        <SegmentedControl label="Shape" options={shapes} {...field("shape")} />
        <div className="vm3-two">
          {range("size", "Dot size", 2, 80, pixelsText)}
          {range("angle", "Screen angle", -90, 90, degreesText)}
        </div>
      </Part>
      <Part title="Tone">
        <div className="vm3-two">
          {range("start", startLabel, 0, 100)}
          {mode !== "flat" && range("end", endLabel, 0, 100)}
          {mode === "edges" && range("reach", "Reach", 4, 400, pixelsText)}
          {range("soft", "Soft dots", 0, 100)}
          {mode !== "flat" && (
            <div className="vm3-chips">
              <Button kind="quiet" onClick={() => set({ start: end, end: start })}>
                Swap ends
              </Button>
            </div>
          )}
        </div>
      </Part>
      <Part title="Ink">
        <div className="vm3-two">
          <ColourField label="Ink colour" {...field("color")} />
          <ShareSlider label="Opacity" {...field("opacity")} />
          <Select label="Blend" showLabel options={blends} {...field("blend")} />
          {paper && (
            <ColourField
              label="Paper"
              value={paper}
              onChange={(colour) => set({ paper: colour })}
              {...gesture}
            />
          )}
        </div>
        <CheckBox
          label="Print on paper (ink and paper only)"
          checked={!!paper}
          onChange={(on) => set({ paper: on ? firstPaper : null })}
        />
      </Part>
      <p className="vm3-hint">{hints[mode]}</p>
    </div>
  );
}
