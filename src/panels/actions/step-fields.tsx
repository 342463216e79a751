import type { ReactNode } from "react";
import { ColourField, NumberField, Select, TextField } from "../../kit/index.ts";
import {
  type ActionStep,
  commonRatios,
  resizeModes,
  type StepOf,
  type StepType,
} from "../../photo/actions/steps.ts";
import { fieldsOf } from "../../pickers/parts/fields-of.ts";
import { photoLooks } from "../../render/photo/looks.ts";

type Change<Type extends StepType> = (patch: Partial<StepOf<Type>>) => void;
type Editor<Type extends StepType> = (step: StepOf<Type>, set: Change<Type>) => ReactNode;

const options = <Value extends string>(names: Readonly<Record<Value, string>>) =>
  Object.entries<string>(names).map(([value, label]) => ({ value: value as Value, label }));

const positions = options({
  br: "Bottom right",
  bl: "Bottom left",
  tr: "Top right",
  tl: "Top left",
  c: "Centre",
});
const formats = options({ jpg: "JPEG", png: "PNG", webp: "WebP" });
const axes = options({ x: "Horizontal", y: "Vertical" });
const fits = options(resizeModes);
const looks = photoLooks.map(({ id, name }) => ({ value: id, label: name }));

/** The kinds of steps that have something to set */
const editors: { readonly [Type in StepType]?: Editor<Type> } = {
  look(step, set) {
    const field = fieldsOf(step, set);
    return (
      <>
        <Select showLabel label="Look" options={looks} {...field("look")} />
        <NumberField label="Amount %" min={0} max={100} {...field("amount")} />
      </>
    );
  },
  "crop-ratio"({ label }, set) {
    const offered = [...new Set([...commonRatios.map(([common]) => common), label])];
    const choose = (chosen: string) => {
      const [width, height] = chosen.split(":").map(Number);
      set({ label: chosen, ratio: width / height });
    };
    return (
      <Select
        showLabel
        label="Ratio"
        value={label}
        options={offered.map((value) => ({ value, label: value }))}
        onChange={choose}
      />
    );
  },
  resize(step, set) {
    const field = fieldsOf(step, set);
    return (
      <>
        <Select showLabel label="Fit" options={fits} {...field("mode")} />
        <NumberField label="Pixels" min={16} max={20_000} {...field("size")} />
      </>
    );
  },
  border(step, set) {
    const field = fieldsOf(step, set);
    return (
      <>
        <NumberField label="Size %" min={0} max={40} step={0.5} precision={1} {...field("size")} />
        <ColourField label="Colour" {...field("color")} />
      </>
    );
  },
  watermark(step, set) {
    const field = fieldsOf(step, set);
    return (
      <>
        <TextField label="Text" {...field("text")} />
        <Select showLabel label="Where" options={positions} {...field("position")} />
        <NumberField label="Size %" min={0.5} max={30} step={0.1} precision={1} {...field("size")} />
        <ColourField label="Colour" {...field("color")} />
      </>
    );
  },
  flip: (step, set) => <Select showLabel label="Axis" options={axes} {...fieldsOf(step, set)("axis")} />,
  export(step, set) {
    const field = fieldsOf(step, set);
    return (
      <>
        <Select showLabel label="Format" options={formats} {...field("format")} />
        {step.format !== "png" && <NumberField label="Quality" min={10} max={100} {...field("quality")} />}
        <NumberField label="Long edge (0 = full)" min={0} max={20_000} {...field("longEdge")} />
        <TextField showLabel label="File name ending" placeholder="-web" {...field("suffix")} />
      </>
    );
  },
};

interface StepFieldsProps {
  readonly step: ActionStep;
  readonly onChange: (step: ActionStep) => void;
  readonly disabled: boolean;
}

export function ActionStepFields({ step, onChange, disabled }: StepFieldsProps) {
  const edit = editors[step.type] as Editor<StepType> | undefined;
  if (!edit) return null;
  return (
    <fieldset className="vm3-step-fields" disabled={disabled}>
      {edit(step, (patch) => onChange({ ...step, ...patch } as ActionStep))}
    </fieldset>
  );
}
