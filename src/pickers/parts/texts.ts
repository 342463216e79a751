import { blendModeLabel } from "../../design/blend-modes.ts";
import type { BlendMode } from "../../design/records/index.ts";

/** Some blend modes as the options of a select */
export const blendOptions = (...modes: readonly BlendMode[]) =>
  modes.map((value) => ({ value, label: blendModeLabel(value) }));

export const percentText = (value: number): string => `${value}%`;
export const degreesText = (value: number): string => `${value}°`;
/** Of values that go both ways: "+12" */
export const signedText = (value: number): string => `${value > 0 ? "+" : ""}${Math.round(value)}`;
export const pixelsText = (value: number): string => `${value} px`;

/** The engine's tables as the options of a control */
export const optionsOf = <Key extends string>(
  table: readonly { readonly key: Key; readonly label: string }[],
) => table.map(({ key, label }) => ({ value: key, label }));

/** Where a stroke lies on its outline */
export const strokeAligns = [
  { value: "inside", label: "Inside" },
  { value: "center", label: "Centre" },
  { value: "outside", label: "Outside" },
] as const;
