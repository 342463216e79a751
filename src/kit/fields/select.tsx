import type { ReactNode } from "react";
import { mixedTitle } from "./mixed.ts";
import "./field.css";
import "./select.css";

export interface SelectOption<Value extends string> {
  readonly value: Value;
  readonly label: string;
  readonly disabled?: boolean;
}

interface SelectProps<Value extends string> {
  readonly label: string;
  readonly value: Value;
  /** A group is a list of options under a name. */
  readonly options: readonly (
    | SelectOption<Value>
    | { readonly group: string; readonly options: readonly SelectOption<Value>[] }
  )[];
  readonly onChange: (value: Value) => void;
  /** Show the label at the left of the line; else it is only the accessible name. */
  readonly showLabel?: boolean;
  readonly disabled?: boolean;
  readonly mixed?: boolean;
  readonly title?: string;
}

/** It only holds the value: no rule for the buttons around it is meant for it. */
const unseen = { all: "unset", display: "contents" } as const;

/** One of a list. The platform's own list with our look, so keys, typing ahead and placing are its own. */
export function Select<Value extends string>(props: SelectProps<Value>) {
  const { label, value, options, onChange, showLabel, disabled, mixed, title } = props;
  const option = (entry: SelectOption<Value>): ReactNode => (
    <option key={entry.value} value={entry.value} disabled={entry.disabled}>
      {entry.label}
    </option>
  );
  const all = options.flatMap((entry) => ("group" in entry ? entry.options : entry));
  const offered = all.find((entry) => entry.value === value);
  return (
    <label
      className={`vm3-select vm3-field ${disabled ? "off" : ""} ${mixed ? "mixed" : ""}`}
      title={mixed ? mixedTitle(label) : title}
    >
      {showLabel && <span>{label}</span>}
      <select
        aria-label={label}
        // The one that all shall have can be chosen though it is shown already.
        value={mixed ? "" : value}
        disabled={disabled}
        onChange={(event) => onChange(event.currentTarget.value as Value)}
        onKeyDown={(event) => {
          // Closes only the list.
          if (event.key === "Escape" && event.currentTarget.matches(":open")) event.stopPropagation();
        }}
      >
        {/* What the closed field shows; without an element of its own a long value would push the arrow out. */}
        <button type="button" aria-hidden style={unseen}>
          <span>{offered?.label ?? value}</span>
        </button>
        {mixed && (
          <option value="" hidden>
            {offered?.label ?? value}
          </option>
        )}
        {/* What came with a file is named as it is, not as the first of the list. */}
        {!offered && !mixed && (
          <option value={value} hidden>
            {value}
          </option>
        )}
        {options.map((entry) =>
          "group" in entry ? (
            <optgroup key={entry.group} label={entry.group}>
              {entry.options.map(option)}
            </optgroup>
          ) : (
            option(entry)
          ),
        )}
      </select>
    </label>
  );
}
