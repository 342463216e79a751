import { ColourField, Select, Slider } from "../../../kit/index.ts";
import { allAre, type InspectorSection, isBrushStroke } from "../section.ts";
import { useLayers } from "../use-layers.ts";

export const brushStrokeSection: InspectorSection = {
  id: "brush",
  title: "Brush stroke",
  shows: (seen) => allAre(seen, isBrushStroke),
  Body: BrushStroke,
};

const kinds = [
  { value: "round", label: "Round" },
  { value: "ink", label: "Ink" },
  { value: "pencil", label: "Pencil" },
  { value: "marker", label: "Marker" },
  { value: "highlighter", label: "Highlighter" },
  { value: "soft", label: "Soft airbrush" },
] as const;

const usual = { stroke: "#302435", strokeWidth: 6, brush: undefined, brushKind: "round" } as const;

function BrushStroke() {
  const { values, field } = useLayers(isBrushStroke, usual);
  const credit = values.brush?.credit;
  return (
    <>
      <div className="vm3-two">
        <ColourField label="Colour" {...field("stroke")} />
        <Slider label="Size" min={1} max={200} {...field("strokeWidth")} />
      </div>
      {!values.brush && <Select label="Brush" showLabel options={kinds} {...field("brushKind")} />}
      {credit && <p className="vm3-hint">{`Painted with “${credit.title}” by @${credit.handle}.`}</p>}
    </>
  );
}
