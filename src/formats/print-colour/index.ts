import { hexToRgbBytes } from "../../base/colour.ts";
import { type PrintCondition, printConditionById } from "./conditions.ts";
import type { Inks } from "./print-model.ts";
import { type Separation, separateRgb } from "./separate.ts";

export { type PrintCondition, printConditionById, printConditions } from "./conditions.ts";
export { preparePrintTables, printTables, rgbaToCmykBytes, softProofPixels } from "./convert-pixels.ts";
export { cmykToRgb, type Inks } from "./print-model.ts";
export { type Separation, separateRgb } from "./separate.ts";

export const hexToCmyk = (colour: string, condition: PrintCondition = printConditionById()): Separation =>
  separateRgb(hexToRgbBytes(colour), condition);

/** "0 / 45 / 100 / 0", in percent */
export const formatCmyk = (cmyk: Readonly<Inks>): string =>
  cmyk.map((ink) => Math.round(ink * 100)).join(" / ");
