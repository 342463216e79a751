export type SelectionKind = "object" | "effect" | "light" | "camera" | "path" | "note";

/** One selected item. A selection is a list of them; the last one is the primary one. */
export interface SelectionRef {
  readonly kind: SelectionKind;
  readonly id: string;
}
