import { memo, useMemo } from "react";
import {
  ColourField,
  chipStyle,
  KeyframedSlider,
  SegmentedControl,
  Select,
  Slider,
  Switch,
  TextField,
  useSlice,
} from "../../kit/index.ts";
import type { ChoiceRow, ColourRow, NumberRow, Row, RowSource, RowValue, SwitchRow, TextRow } from "./row.ts";
import "./rows.css";

interface RowsProps<Field extends string> {
  readonly rows: readonly Row<Field>[];
  readonly source: RowSource<Field>;
  /** Numbers stand two to a line, each over its own scale; they have no keyframes then. */
  readonly pairs?: boolean;
}

/**
 * Draws a table of settings: labels, lines, numbers and keyframes stand in line, whatever the rows are. Each row reads
 * its own value, so that a drag draws one of them anew.
 */
export const Rows = memo(<Field extends string>({ rows, source, pairs }: RowsProps<Field>) => (
  <div className={`vm3-rows ${pairs ? "pairs" : ""}`}>
    {rows.map((row) => (
      <OneRow key={`${row.field} ${row.label}`} row={row} source={source} pairs={pairs} />
    ))}
  </div>
)) as <Field extends string>(props: RowsProps<Field>) => React.JSX.Element;

interface RowProps<Field extends string, Kind = Row<Field>> {
  readonly row: Kind;
  readonly source: RowSource<Field>;
}

function OneRow<Field extends string>({
  row,
  source,
  pairs,
}: RowProps<Field> & { readonly pairs?: boolean }) {
  const isThere = useSource(source, () => row.when?.(source.read) ?? true);
  if (!isThere) return null;
  if (!pairs) return <Line row={row} source={source} />;
  const isNumber = row.kind === undefined || row.kind === "number";
  return (
    <div className={(row.wide ?? !isNumber) ? "wide" : ""}>
      {isNumber ? <ShortNumber row={row} source={source} /> : <Line row={row} source={source} />}
    </div>
  );
}

function Line<Field extends string>({ row, source }: RowProps<Field>) {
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

/** The name and the number over a scale */
function ShortNumber<Field extends string>({ row, source }: RowProps<Field, NumberRow<Field>>) {
  const { label, field, name = label, min, max, step = 0.01, reset, unit = "", times = 1 } = row;
  const digits = row.digits ?? (step >= 1 ? 0 : step >= 0.1 ? 1 : 2);
  const value = useSource(source, () => source.read(field));
  return (
    <Slider
      label={label}
      value={typeof value === "number" ? withoutNoise(value * times) : (reset ?? min)}
      onChange={(shown) => source.write(field, withoutNoise(shown / times), name)}
      min={min}
      max={max}
      step={step}
      centre={reset !== undefined && reset > min && reset < max ? reset : min < 0 ? 0 : undefined}
      reset={reset}
      format={(shown) => `${shown.toFixed(digits)}${unit}`}
      gradient={row.gradient}
      title={row.title}
      {...source.gesture}
    />
  );
}

/** 0.29 × 100 is 28.999999999999996. */
const withoutNoise = (value: number): number => Number(value.toPrecision(12));

function ChoiceLine<Field extends string>({ row, source }: RowProps<Field, ChoiceRow<Field>>) {
  const { label, field, name = label, options, title } = row;
  const value = useSource(source, () => source.read(field));
  if (row.inSight) {
    return (
      <div className="in-sight" title={title}>
        <span>{label}</span>
        <SegmentedControl
          label={label}
          value={String(value ?? "")}
          options={options.map((option) => ({ ...option, value: String(option.value) }))}
          onChange={(chosen) =>
            source.write(field, options.find((option) => String(option.value) === chosen)!.value, name)
          }
        />
      </div>
    );
  }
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
  if (kind === "switch")
    return <Switch label={label} title={title} checked={value === true} onChange={write} />;
  if (kind === "colour") {
    const colour = String(value ?? "");
    return (
      <>
        <ColourField
          label={label}
          value={colour}
          allowNone={row.allowNone}
          onChange={write}
          {...source.gesture}
        />
        {row.palette && <Palette label={label} colours={row.palette} value={colour} onPick={write} />}
      </>
    );
  }
  return <TextField label={label} whenLeft value={String(value ?? "")} onChange={write} title={title} />;
}

interface PaletteProps {
  readonly label: string;
  readonly colours: readonly string[];
  readonly value: string;
  readonly onPick: (colour: string) => void;
}

const Palette = ({ label, colours, value, onPick }: PaletteProps) => (
  <div className="palette">
    {colours.map((colour) => (
      <button
        type="button"
        key={colour}
        style={chipStyle(colour)}
        aria-label={`${label} ${colour}`}
        aria-pressed={colour.toLowerCase() === value.toLowerCase()}
        onClick={() => onPick(colour)}
      />
    ))}
  </div>
);
