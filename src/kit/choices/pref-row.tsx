import type { ReactNode } from "react";
import { SegmentedControl, type SegmentedOption } from "./segments.tsx";
import "./pref-row.css";

interface PrefRowProps {
  readonly title: string;
  readonly note?: ReactNode;
  /** One control */
  readonly children: ReactNode;
}

/** One setting: what it is at the left, its control at the right. */
export const PrefRow = ({ title, note, children }: PrefRowProps) => (
  <div className="vm3-pref">
    <div>
      <b>{title}</b>
      {note && <small>{note}</small>}
    </div>
    {children}
  </div>
);

interface PrefChoiceProps<Value extends string | number> extends Omit<PrefRowProps, "children"> {
  /** One that isn't offered marks none */
  readonly value: unknown;
  readonly options: readonly (readonly [Value, string])[];
  readonly onChange: (value: Value) => void;
}

/** A setting with a few values, texts or numbers. */
export function PrefChoice<Value extends string | number>(props: PrefChoiceProps<Value>) {
  const { value, options, onChange, ...row } = props;
  const offered = options.map(
    ([option, label]): SegmentedOption<string> => ({ value: String(option), label }),
  );
  return (
    <PrefRow {...row}>
      <SegmentedControl
        radio
        label={row.title}
        value={String(value)}
        options={offered}
        onChange={(text) => onChange(options.find(([option]) => String(option) === text)![0])}
      />
    </PrefRow>
  );
}
