import { clamp } from "../../../../base/maths.ts";
import type { GradeQualifier } from "../../../model/records/grade.ts";
import type { PickedColour } from "../../editor/context.ts";

/** A range around a colour that was picked in the picture, shown at once so that its edges can be judged */
export function rangeAround([red, green, blue]: PickedColour): Partial<GradeQualifier> {
  const most = Math.max(red, green, blue);
  const span = most - Math.min(red, green, blue);
  const luma = 0.2126 * red + 0.7152 * green + 0.0722 * blue;
  const saturation = most ? span / most : 0;
  return {
    enabled: true,
    show: true,
    hue: hueOf([red, green, blue], most, span),
    hueWidth: 36,
    hueSoft: 18,
    satLo: clamp(saturation - 0.3, 0, 1),
    satHi: clamp(saturation + 0.4, 0, 1),
    lumLo: clamp(luma - 0.35, 0, 1),
    lumHi: clamp(luma + 0.35, 0, 1),
  };
}

/** Degrees; greys have none and count as red. */
function hueOf([red, green, blue]: PickedColour, most: number, span: number): number {
  if (span <= 0.00001) return 0;
  const sixth =
    most === red
      ? ((green - blue) / span) % 6
      : most === green
        ? (blue - red) / span + 2
        : (red - green) / span + 4;
  return (sixth * 60 + 360) % 360;
}
