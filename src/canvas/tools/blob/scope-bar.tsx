import { altKey } from "../../../base/platform.ts";
import { BarHint, BrushSize, ColourChip, ToolTitle, useOption } from "../bar-parts.tsx";

export function BlobBar() {
  const [fill] = useOption("fill");
  return (
    <>
      <ToolTitle />
      <BrushSize />
      <ColourChip slot={fill === "none" ? "stroke" : "fill"} />
      <BarHint>{`Paints the fill colour · touching strokes merge · ${altKey} erases`}</BarHint>
    </>
  );
}
