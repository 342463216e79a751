import { useLengthUnits } from "../../../canvas/editor/length-units.ts";
import type { DropCap } from "../../../design/records/index.ts";
import { Button, ColourField, NumberField, Select } from "../../../kit/index.ts";
import { FontPicker } from "../../../pickers/font-picker/font-picker.tsx";
import type { InspectorSection } from "../section.ts";
import { isText } from "../section.ts";
import { useLayers } from "../use-layers.ts";
import { useUsedFonts } from "./type.tsx";

export const paragraphSection: InspectorSection = {
  id: "paragraph",
  title: "Paragraph",
  shows: ({ single, asIs }) => single?.kind === "text" && !asIs && !single.textPath,
  opens: ({ lead }) =>
    (lead?.columns ?? 1) > 1 || !!lead?.dropCap || !!lead?.paragraphSpacing || !!lead?.firstIndent,
  Body: Paragraph,
};

const columnCounts = ["1", "2", "3", "4", "5", "6"].map((value) => ({
  value,
  label: value === "1" ? "One" : value,
}));

const dropCaps = [0, 2, 3, 4, 5].map((lines) => ({
  value: String(lines),
  label: lines ? `${lines} lines tall` : "None",
}));

const usual = {
  paragraphSpacing: 0,
  firstIndent: 0,
  columns: 1,
  columnGap: undefined,
  dropCap: undefined,
  fontSize: 48,
  textSizing: "fixed",
  runs: undefined,
} as const;

/** What is as usual isn't stored. */
function Paragraph() {
  const { values, set, gesture } = useLayers(isText, usual);
  const { columns, dropCap, textSizing } = values;
  const units = useLengthUnits();
  const auto = textSizing === "auto";
  const length = (key: "paragraphSpacing" | "firstIndent") => ({
    value: values[key],
    min: 0,
    max: 1000,
    suffix: "px",
    units,
    onChange: (value: number) => set({ [key]: value || undefined }),
    ...gesture,
  });
  return (
    <>
      <div className="vm3-two">
        <NumberField label="Space after ¶" {...length("paragraphSpacing")} />
        <NumberField label="First indent" title="First-line indent" {...length("firstIndent")} />
      </div>
      <div className="vm3-two">
        <Select
          label="Columns"
          showLabel
          value={String(columns)}
          options={columnCounts}
          disabled={auto}
          title={auto ? "Columns need a wrapping text box" : undefined}
          onChange={(count) => set({ columns: count === "1" ? undefined : Number(count) })}
        />
        {columns > 1 && (
          <NumberField
            label="Column gap"
            value={values.columnGap ?? Math.round(values.fontSize * 1.2)}
            min={0}
            max={1000}
            suffix="px"
            units={units}
            onChange={(columnGap) => set({ columnGap })}
            {...gesture}
          />
        )}
      </div>
      <Select
        label="Drop cap"
        showLabel
        value={String(dropCap?.lines ?? 0)}
        options={dropCaps}
        disabled={auto}
        onChange={(lines) =>
          set((layer) => ({
            dropCap: lines === "0" ? undefined : { ...layer.dropCap, lines: Number(lines) },
          }))
        }
      />
      {dropCap && <DropCapLook dropCap={dropCap} />}
      <p className="vm3-hint">
        Double-click the text, select some words, and use the bar above the box to give just those words their
        own font, size, colour or highlight.
      </p>
      {values.runs && (
        <div className="vm3-chips">
          <Button kind="quiet" onClick={() => set({ runs: undefined })}>
            Clear word styling (keep the words)
          </Button>
        </div>
      )}
    </>
  );
}

function DropCapLook({ dropCap }: { readonly dropCap: DropCap }) {
  const { values, set, gesture } = useLayers(isText, { fontFamily: "Inter", color: "#ffffff" });
  const change = (patch: Partial<DropCap>) =>
    set((layer) => (layer.dropCap ? { dropCap: { ...layer.dropCap, ...patch } } : {}));
  return (
    <>
      <FontPicker
        value={dropCap.fontFamily ?? values.fontFamily}
        used={useUsedFonts()}
        onChange={(family) => change({ fontFamily: family === values.fontFamily ? undefined : family })}
      />
      <ColourField
        label="Drop cap colour"
        value={dropCap.color ?? values.color}
        onChange={(color) => change({ color })}
        {...gesture}
      />
    </>
  );
}
