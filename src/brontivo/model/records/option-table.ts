export interface Option<Value extends string = string> {
  readonly value: Value;
  readonly label: string;
}

/** The values of a field with their labels, in the order in which they are offered */
export type OptionTable<Value extends string = string> = readonly Option<Value>[];

export type OptionOf<Table> = Table extends OptionTable<infer Value> ? Value : never;

const capitalized = (value: string): string => value.charAt(0).toUpperCase() + value.slice(1);

export function labelled<Value extends string>(labels: Readonly<Record<Value, string>>): OptionTable<Value> {
  return Object.entries<string>(labels).map(([value, label]) => ({ value: value as Value, label }));
}

/** Options whose label is the value with a capital letter */
export function named<const Value extends string>(...values: readonly Value[]): OptionTable<Value> {
  return values.map((value) => ({ value, label: capitalized(value) }));
}

export function optionLabel(table: OptionTable, value: string): string {
  return table.find((option) => option.value === value)?.label ?? capitalized(value);
}

export function optionValues<Value extends string>(table: OptionTable<Value>): ReadonlySet<Value> {
  return new Set(table.map((option) => option.value));
}
