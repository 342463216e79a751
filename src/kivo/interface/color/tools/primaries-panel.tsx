/*
 * Shows the basic corrections of the selected node: four colour wheels, then a slider for each row
 * of a table. A slider reads one number from the node and writes it back as a patch with that
 * single field, so the others stay as they are. A new numeric setting needs only a row, provided
 * that the node has the field.
 */
import { Slider } from "../../../../kit/index.ts";
import type { GradeNode } from "../../../model/records/grade.ts";
import { useGraded, useGrading } from "../grading.ts";
import { Wheel } from "./wheel.tsx";

/**
 * Names of the node's fields that hold a plain number. `contrast` qualifies, `lift` doesn't, as it
 * holds a list of four; `-?` keeps undefined out of the union when fields are optional.
 */
type NumberField = {
  [Field in keyof GradeNode]-?: GradeNode[Field] extends number ? Field : never;
}[keyof GradeNode];

interface Setting {
  readonly field: NumberField;
  readonly label: string;
  readonly min: number;
  readonly max: number;
  /**
   * Serves also as the centre from which the slider is lit, except for the node mix.
   */
  readonly reset: number;
  readonly step?: number;
  /**
   * Has to suit the step: the pivot moves by 0.005, and with two digits its 0.435 would lose the
   * last one.
   */
  readonly digits?: number;
}

// biome-ignore format: a table
const settings: readonly Setting[] = [
  { field: "contrast", label: "Contrast", min: 0, max: 2.5, reset: 1 },
  { field: "pivot", label: "Pivot", min: 0.05, max: 0.95, reset: 0.435, step: 0.005, digits: 3 },
  { field: "saturation", label: "Saturation", min: 0, max: 3, reset: 1 },
  { field: "hue", label: "Hue", min: -180, max: 180, reset: 0, step: 0.5, digits: 1 },
  { field: "temperature", label: "Temp", min: -1, max: 1, reset: 0 },
  { field: "tint", label: "Tint", min: -1, max: 1, reset: 0 },
  { field: "exposure", label: "Exposure", min: -4, max: 4, reset: 0 },
  { field: "vibrance", label: "Colour boost", min: -1, max: 1, reset: 0 },
  { field: "shadows", label: "Shadows", min: -1, max: 1, reset: 0 },
  { field: "highlights", label: "Highlights", min: -1, max: 1, reset: 0 },
  { field: "midDetail", label: "Mid detail", min: -1, max: 1, reset: 0 },
  { field: "keyGain", label: "Node mix", min: 0, max: 1, reset: 1 },
];

/**
 * The scale is how much colour the rim adds, so the same pull changes the offset far less than the
 * gain.
 */
export const PrimariesPanel = () => (
  <div className="primaries vm3-scroller">
    <Wheel label="Lift" field="lift" scale={0.5} />
    <Wheel label="Gamma" field="gamma" scale={0.45} />
    <Wheel label="Gain" field="gain" scale={0.6} />
    <Wheel label="Offset" field="offset" scale={0.2} />
    {settings.map((setting) => (
      <Line key={setting.field} setting={setting} />
    ))}
  </div>
);

function Line({ setting }: { readonly setting: Setting }) {
  const { field, label, min, max, reset, step = 0.01, digits = 2 } = setting;
  const { setNode, gesture } = useGrading();
  const value = useGraded(({ node }) => node[field]);
  return (
    <Slider
      label={label}
      min={min}
      max={max}
      step={step}
      // The mix is lit from its beginning: it has no other side.
      centre={field === "keyGain" ? undefined : reset}
      reset={reset}
      value={value}
      format={(shown) => shown.toFixed(digits)}
      onChange={(next) => setNode({ [field]: next }, label)}
      {...gesture}
    />
  );
}
