import { useMemo } from "react";
import { ColourField, KeyframedSlider, Select, Switch, TextField, useSlice } from "../../kit/index.ts";
import type { ChoiceRow, ColourRow, NumberRow, Row, RowSource, RowValue, SwitchRow, TextRow } from "./row.ts";
import "./rows.css";

interface RowsProps<Field extends string> {
  readonly rows: readonly Row<Field>[];
  readonly source: RowSource<Field>;
}

/**
 * Draws a table of settings: labels, lines, numbers and keyframes stand in line, whatever the rows are. Each row reads
 * its own value, so that a drag draws one of them anew.
 */
export const Rows = <Field extends string>({ rows, source }: RowsProps<Field>) => (
  <div className="vm3-rows">
    {rows.map((row) => (
      <OneRow key={`${row.field} ${row.label}`} row={row} source={source} />
    ))}
  </div>
);

interface RowProps<Field extends string, Kind = Row<Field>> {
  readonly row: Kind;
  readonly source: RowSource<Field>;
}

function OneRow<Field extends string>({ row, source }: RowProps<Field>) {
  const isThere = useSource(source, () => row.when?.(source.read) ?? true);
  if (!isThere) return null;
  switch (row.kind) {
    case "choice":
      return <ChoiceLine row={row} source={source} />;
    case "switch":
    case "colour":
    case "text":
      return <PlainLine row={row} source={source} />;
    default:
      return <NumberLine row={row} source={source} />;
  }
}

function useSource<Field extends string, Slice>(source: RowSource<Field>, pick: () => Slice): Slice {
  const store = useMemo(() => ({ get: () => null, subscribe: source.changes.subscribe }), [source]);
  return useSlice(store, pick);
}

function NumberLine<Field extends string>({ row, source }: RowProps<Field, NumberRow<Field>>) {
  const { label, field, name = label, times = 1, keyed, title, min, max, step, reset, digits, unit } = row;
  const { keys, gesture } = source;
  const value = useSource(source, () => source.read(field));
  const state = useSource(source, () => (keyed ? keys?.state(field) : undefined));
  return (
    <KeyframedSlider
      label={label}
      value={typeof value === "number" ? withoutNoise(value * times) : (reset ?? min)}
      onChange={(shown) => source.write(field, withoutNoise(shown / times), name)}
      min={min}
      max={max}
      step={step}
      reset={reset}
      digits={digits}
      unit={unit}
      gradient={row.gradient}
      title={title}
      {...gesture}
      keys={
        state && {
          state,
          onClick: () => keys!.toggle(field),
          onPrevious: () => keys!.go(field, -1),
          onNext: () => keys!.go(field, 1),
        }
      }
    />
  );
}

/** 0.29 × 100 is 28.999999999999996. */
const withoutNoise = (value: number): number => Number(value.toPrecision(12));

function ChoiceLine<Field extends string>({ row, source }: RowProps<Field, ChoiceRow<Field>>) {
  const { label, field, name = label, options, title } = row;
  const value = useSource(source, () => source.read(field));
  return (
    <Select
      label={label}
      showLabel
      title={title}
      value={String(value ?? "")}
      options={options.map((option) => ({ ...option, value: String(option.value) }))}
      onChange={(chosen) =>
        source.write(field, options.find((option) => String(option.value) === chosen)!.value, name)
      }
    />
  );
}

type PlainRow<Field extends string> = SwitchRow<Field> | ColourRow<Field> | TextRow<Field>;

function PlainLine<Field extends string>({ row, source }: RowProps<Field, PlainRow<Field>>) {
  const { kind, label, field, name = label, title } = row;
  const value = useSource(source, () => source.read(field));
  const write = (next: RowValue) => source.write(field, next, name);
  if (kind === "switch") {
    return (
      <div className="switch" title={title}>
        <span>{label}</span>
        <Switch label={label} hideLabel checked={value === true} onChange={write} />
      </div>
    );
  }
  if (kind === "colour") {
    return (
      <ColourField
        label={label}
        value={String(value ?? "")}
        allowNone={row.allowNone}
        onChange={write}
        {...source.gesture}
      />
    );
  }
  return <TextField label={label} whenLeft value={String(value ?? "")} onChange={write} title={title} />;
}
