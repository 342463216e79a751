import type { Layer } from "../../design/records/index.ts";
import { hasStyledRuns, layerRuns } from "../../design/text/runs.ts";

/** Whether a layer asks for more than lines in one style; its long words may then be cut anywhere. */
export function isRichText(layer: Layer): boolean {
  if (layer.kind !== "text" || layer.textPath) return false;
  const { kerning, ligatures, caps, smartQuotes, fractions } = layer.typography ?? {};
  return Boolean(
    layer.textFit ||
      hasStyledRuns(layerRuns(layer)) ||
      (layer.dropCap?.lines ?? 0) > 1 ||
      (layer.columns ?? 1) > 1 ||
      layer.paragraphSpacing ||
      layer.firstIndent ||
      layer.textAlign === "justify" ||
      kerning === false ||
      ligatures === false ||
      caps ||
      smartQuotes ||
      fractions,
  );
}
