import { memo, useCallback, useMemo, useRef } from "react";
import { defaultAdjustments } from "../../design/adjustments.ts";
import type { Adjustments } from "../../design/records/index.ts";
import { PanelSection, Slider } from "../../kit/index.ts";
import { type Look, LookGrid } from "../../pickers/parts/look-grid.tsx";
import { percentText } from "../../pickers/parts/texts.ts";
import { photoLooks } from "../../render/photo/looks.ts";
import { type AdjustmentsEdit, type AdjustmentsProps, withAdjustments } from "./adjustment-edits.ts";
import { ColourMixerAndCurves } from "./colour-mixer.tsx";
import { gradedSample, usePhotoSample } from "./photo-sample.ts";

type Field = Exclude<
  keyof Adjustments,
  "look" | "lookAmount" | "curves" | "hsl" | "grade" | "locals" | "wash"
>;

type FieldRange = readonly [field: Field, label: string, min: number, max: number];

interface SliderGroup {
  readonly title: string;
  readonly sliders: readonly FieldRange[];
}

const groups: readonly SliderGroup[] = [
  {
    title: "Light",
    sliders: [
      ["exposure", "Exposure", -100, 100],
      ["brightness", "Brightness", 0, 200],
      ["contrast", "Contrast", 0, 200],
      ["highlights", "Highlights", -100, 100],
      ["shadows", "Shadows", -100, 100],
      ["whites", "Whites", -100, 100],
      ["blackPoint", "Blacks", 0, 100],
    ],
  },
  {
    title: "Colour",
    sliders: [
      ["temperature", "Warmth", -100, 100],
      ["tint", "Tint", -100, 100],
      ["saturation", "Saturation", 0, 200],
      ["vibrance", "Vibrance", -100, 100],
      ["hue", "Hue", -180, 180],
    ],
  },
  {
    title: "Detail & finish",
    sliders: [
      ["clarity", "Clarity", -100, 100],
      ["sharpen", "Sharpen", 0, 100],
      ["blur", "Blur", 0, 20],
      ["grain", "Grain", 0, 100],
      ["vignette", "Vignette", 0, 100],
      ["fade", "Fade", 0, 100],
      ["grayscale", "Black & white", 0, 100],
      ["sepia", "Sepia", 0, 100],
    ],
  },
];

const neutral = defaultAdjustments();

/** Develops a photo, or all that lies under an adjustment layer; the picture itself stays as it is. */
export function PhotoAdjustments({ adjustments, onEdit, onStart, onEnd }: AdjustmentsProps) {
  // While one slider is dragged the others rest.
  const latest = useRef(onEdit);
  latest.current = onEdit;
  const edit = useCallback((change: AdjustmentsEdit) => latest.current(change), []);
  const gesture = { onStart, onEnd };
  const shown = { ...neutral, ...adjustments };
  const look = shown.look ?? "none";
  const sample = usePhotoSample();
  const looks = useMemo<readonly Look[]>(
    () =>
      photoLooks.map(({ id, name }) => ({
        id,
        name,
        draw: () => gradedSample(sample, { adjustments: { look: id } }),
      })),
    [sample],
  );
  const pickLook = useCallback(
    (id: string) => edit(withAdjustments(({ lookAmount = 100 }) => ({ look: id, lookAmount }))),
    [edit],
  );
  return (
    <div className="vm3-photo-adjustments">
      <LookGrid strip label="Photo looks" looks={looks} active={look} onPick={pickLook} />
      {look !== "none" && (
        <Slider
          label="Look strength"
          min={0}
          max={100}
          value={shown.lookAmount ?? 100}
          format={percentText}
          onChange={(lookAmount) => edit(withAdjustments({ lookAmount }))}
          {...gesture}
        />
      )}
      {groups.map(({ title, sliders }) => (
        <PanelSection key={title} id={`photo-${title}`} title={title}>
          <div className="vm3-two">
            {sliders.map((slider) => (
              <FieldSlider
                key={slider[0]}
                slider={slider}
                value={shown[slider[0]] ?? 0}
                onEdit={edit}
                {...gesture}
              />
            ))}
          </div>
        </PanelSection>
      ))}
      <ColourMixerAndCurves hsl={shown.hsl} curves={shown.curves} onEdit={edit} {...gesture} />
    </div>
  );
}

interface FieldSliderProps extends Omit<AdjustmentsProps, "adjustments"> {
  readonly slider: FieldRange;
  readonly value: number;
}

const FieldSlider = memo(function FieldSlider({ slider, value, onEdit, ...gesture }: FieldSliderProps) {
  const [field, label, min, max] = slider;
  return (
    <Slider
      label={label}
      min={min}
      max={max}
      centre={neutral[field] ?? 0}
      value={value}
      onChange={(next) => onEdit(withAdjustments({ [field]: next }))}
      {...gesture}
    />
  );
});
