/*
 * Edits colour, size and brush of the selected strokes, and shows only when all of them are brush
 * strokes. A stroke either carries a whole brush preset or just a simple kind, and that decides
 * which of two menus appears. Presets are looked up among the built-in ones and the user's own
 * library, and the chosen record is written onto the layer.
 */
import { brushPresetById, brushPresets } from "../../../design/brushes/brush-presets.ts";
import type { BrushPreset } from "../../../design/records/index.ts";
import { ColourField, Select, Slider } from "../../../kit/index.ts";
import { useMyBrushes } from "../../../store/brush-library.ts";
import { allAre, type InspectorSection, isBrushStroke } from "../section.ts";
import { useLayers } from "../use-layers.ts";

export const brushStrokeSection: InspectorSection = {
  id: "brush",
  title: "Brush stroke",
  shows: (seen) => allAre(seen, isBrushStroke),
  Body: BrushStroke,
};

/**
 * Offered only for strokes without a preset; once a brush is set, the menu of presets takes its
 * place.
 */
const kinds = [
  { value: "round", label: "Round" },
  { value: "ink", label: "Ink" },
  { value: "pencil", label: "Pencil" },
  { value: "marker", label: "Marker" },
  { value: "highlighter", label: "Highlighter" },
  { value: "soft", label: "Soft airbrush" },
] as const;

/**
 * Handed to the layer hook along with the predicate; its keys are the properties this section
 * reads and edits.
 */
const usual = { stroke: "#302435", strokeWidth: 6, brush: undefined, brushKind: "round" } as const;

const optionOf = ({ id, name }: BrushPreset) => ({ value: id, label: name });

function BrushStroke() {
  const { values, mixed, set, field } = useLayers(isBrushStroke, usual);
  const { brush } = values;
  const mine = useMyBrushes();
  // Built-in presets win over the user's own if an id occurs in both. When neither has it, the
  // menu adds the brush stored on the layer as an extra first option, so its name can still be
  // shown.
  const presetOf = (id: string) => brushPresetById(id) ?? mine.find((preset) => preset.id === id);
  return (
    <>
      <div className="vm3-two">
        <ColourField label="Colour" {...field("stroke")} />
        <Slider label="Size" min={1} max={200} {...field("strokeWidth")} />
      </div>
      {brush ? (
        <Select
          label="Brush"
          showLabel
          value={brush.id}
          mixed={mixed("brush")}
          options={[
            ...(presetOf(brush.id) ? [] : [optionOf(brush)]),
            { group: "Vemble", options: brushPresets.map(optionOf) },
            ...(mine.length ? [{ group: "My brushes", options: mine.map(optionOf) }] : []),
          ]}
          onChange={(id) => {
            // That extra option finds no preset here, so picking it changes nothing. A real preset
            // also renames the layer after the brush.
            const preset = presetOf(id);
            if (preset) set({ brush: preset, name: preset.name });
          }}
        />
      ) : (
        <Select label="Brush" showLabel options={kinds} {...field("brushKind")} />
      )}
      {brush?.credit && (
        <p className="vm3-hint">{`Painted with “${brush.credit.title}” by @${brush.credit.handle}.`}</p>
      )}
    </>
  );
}
