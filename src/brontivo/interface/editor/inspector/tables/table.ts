import type { ChoiceRow, ColourRow, NumberRow, Row, SwitchRow } from "../../../../../pickers/rows/row.ts";
import type { Option } from "../../../../model/records/index.ts";

/* Short ways to write the rows that most tables hold */

type More<Kind> = Partial<Omit<Kind, "kind" | "label" | "field">>;

/** From 0 to 1 */
export const share = (label: string, field: string, reset?: number, more?: More<NumberRow>): NumberRow => ({
  label,
  field,
  min: 0,
  max: 1,
  reset,
  ...more,
});

/** Whole degrees that go back to 0 */
export const angle = (label: string, field: string, min: number, max: number): NumberRow => ({
  label,
  field,
  min,
  max,
  step: 1,
  unit: "°",
  reset: 0,
});

export const metres = (
  label: string,
  field: string,
  min: number,
  max: number,
  step = 0.05,
  more?: More<NumberRow>,
): NumberRow => ({ label, field, min, max, step, unit: " m", ...more });

export const colour = (label: string, field: string, palette?: readonly string[]): ColourRow => ({
  kind: "colour",
  label,
  field,
  ...(palette && { palette }),
});

export const choice = (
  label: string,
  field: string,
  options: readonly Option[],
  more?: More<ChoiceRow>,
): ChoiceRow => ({ kind: "choice", label, field, options, ...more });

export const flag = (label: string, field: string, more?: More<SwitchRow>): SwitchRow => ({
  kind: "switch",
  label,
  field,
  ...more,
});

/** Left out unless the field has one of these values */
export const only = (field: string, ...values: readonly unknown[]): Pick<Row, "when"> => ({
  when: (read) => values.includes(read(field)),
});

export const above0 = (field: string): Pick<Row, "when"> => ({ when: (read) => Number(read(field)) > 0 });

/** Colours as controls have them */
export const palette = (...colours: readonly string[]): readonly string[] =>
  colours.map((hex) => `#${hex.toLowerCase()}`);
