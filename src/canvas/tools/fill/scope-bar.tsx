import { altKey } from "../../../base/platform.ts";
import { BarHint, ColourChip, ToolTitle } from "../bar-parts.tsx";

export function FillBar() {
  return (
    <>
      <ToolTitle>Fill</ToolTitle>
      <ColourChip />
      <BarHint>
        {`Click a shape to fill it · click where shapes overlap to paint just that piece · ${altKey}-click colours the outline`}
      </BarHint>
    </>
  );
}
