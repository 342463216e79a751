import type { UnitValues } from "../../kit/index.ts";
import { pixelsPerUnit, type Unit, useCanvasPrefs } from "./canvas-preferences.ts";
import { activeBoard } from "./selectors.ts";
import { useEditorState } from "./use-editor.ts";

const typed: readonly Unit[] = ["pt", "in", "mm", "cm"];

/** For fields that count in pixels of the artboard at work: what is typed in other units, as its rulers measure it */
export function useLengthUnits(): UnitValues {
  const { dpi } = useCanvasPrefs();
  const printed = useEditorState((state) => activeBoard(state).print?.dpi);
  return Object.fromEntries(typed.map((unit) => [unit, pixelsPerUnit(unit, printed ?? dpi)]));
}
