import { memo, type ReactNode } from "react";
import { defaultAdjustments } from "../../design/adjustments.ts";
import type { Adjustments } from "../../design/records/index.ts";
import { Button, PanelSection, Slider } from "../../kit/index.ts";
import { signedText } from "../../pickers/parts/texts.ts";
import { adjusting, type StudioHost } from "./studio-photo.ts";

type Field = Exclude<
  keyof Adjustments,
  "look" | "lookAmount" | "curves" | "hsl" | "grade" | "locals" | "wash"
>;

export interface SliderGroup {
  readonly id: string;
  readonly title: string;
  readonly folded?: true;
  readonly sliders: readonly (readonly [field: Field, label: string, least: -100 | 0])[];
}

export const light: SliderGroup = {
  id: "light",
  title: "Light",
  sliders: [
    ["exposure", "Exposure", -100],
    ["contrast", "Contrast", -100],
    ["highlights", "Highlights", -100],
    ["shadows", "Shadows", -100],
    ["whites", "Whites", -100],
    ["blackPoint", "Blacks (deepen)", 0],
  ],
};

export const colour: SliderGroup = {
  id: "colour",
  title: "Colour",
  sliders: [
    ["temperature", "Temperature", -100],
    ["tint", "Tint", -100],
    ["vibrance", "Vibrance", -100],
    ["saturation", "Saturation", -100],
  ],
};

export const presence: SliderGroup = {
  id: "presence",
  title: "Presence",
  sliders: [
    ["texture", "Texture", -100],
    ["clarity", "Clarity", -100],
    ["dehaze", "Dehaze", -100],
  ],
};

export const detail: SliderGroup = {
  id: "detail",
  title: "Detail",
  folded: true,
  sliders: [
    ["sharpen", "Sharpening", 0],
    ["denoise", "Noise reduction", 0],
  ],
};

export const finish: SliderGroup = {
  id: "effects",
  title: "Effects",
  folded: true,
  sliders: [
    ["vignette", "Vignette", -100],
    ["grain", "Grain", 0],
    ["fade", "Fade", 0],
  ],
};

const neutral = defaultAdjustments();

interface AdjustmentGroupProps {
  readonly group: SliderGroup;
  readonly adjustments: Adjustments | undefined;
  readonly host: StudioHost;
  readonly children?: ReactNode;
}

/** Every value is shown around 0, whatever its neutral value is stored as. */
export function AdjustmentGroup({ group, adjustments, host, children }: AdjustmentGroupProps) {
  const { id, title, sliders, folded } = group;
  const reset = () =>
    host.edit(adjusting(Object.fromEntries(sliders.map(([field]) => [field, neutral[field] ?? 0]))));
  return (
    <PanelSection
      id={`photo-studio-${id}`}
      title={title}
      defaultOpen={!folded}
      actions={
        <Button kind="quiet" className="vm3-reset" title={`Reset ${title}`} onClick={reset}>
          Reset
        </Button>
      }
    >
      {sliders.map(([field, label, least]) => (
        <FieldSlider
          key={field}
          field={field}
          label={label}
          least={least}
          value={adjustments?.[field] ?? neutral[field] ?? 0}
          host={host}
        />
      ))}
      {children}
    </PanelSection>
  );
}

interface FieldSliderProps {
  readonly field: Field;
  readonly label: string;
  readonly least: number;
  readonly value: number;
  readonly host: StudioHost;
}

/** While one is dragged the others rest. */
const FieldSlider = memo(function FieldSlider({ field, label, least, value, host }: FieldSliderProps) {
  const middle = neutral[field] ?? 0;
  return (
    <Slider
      label={label}
      min={least}
      max={100}
      centre={0}
      value={value - middle}
      {...(least < 0 && { format: signedText })}
      onChange={(next) => host.edit(adjusting({ [field]: next + middle }))}
      {...host.gesture}
    />
  );
});
