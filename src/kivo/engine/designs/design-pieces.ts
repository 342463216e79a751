import { clippingSets } from "../../../design/clipping-sets.ts";
import { layerDisplayName } from "../../../design/design-summary.ts";
import { layerBlend } from "../../../design/layer-look.ts";
import { childLayers, descendantLayers } from "../../../design/layer-tree.ts";
import type { Artboard, BlendMode, Layer } from "../../../design/records/index.ts";
import { groupNeedsIsolation } from "../../../render/artboard/layer-units.ts";
import type { ClipBlendMode } from "../../model/records/clip.ts";

/** What becomes one clip: a layer or group of the top level with all that is clipped to it, or the background */
export interface DesignPiece {
  readonly name: string;
  readonly blend: ClipBlendMode;
  readonly isBackground: boolean;
  /** Ids of all that is drawn for it, with the adjustment layers that lie above it and would change it */
  readonly layers: ReadonlySet<string>;
}

/** Those that films have, too */
const blendModes: Readonly<Partial<Record<BlendMode, ClipBlendMode>>> = {
  multiply: "multiply",
  screen: "screen",
  overlay: "overlay",
  "soft-light": "softlight",
  "hard-light": "hardlight",
  lighten: "lighten",
  darken: "darken",
  difference: "difference",
  color: "color",
  luminosity: "luminosity",
};

/** From the lowest up. Adjustment layers and what is hidden are no pieces. */
export function piecesOf({ layers, transparent }: Artboard): readonly DesignPiece[] {
  const pieces: DesignPiece[] = [];
  /** From the topmost down, since each piece needs the adjustments above it. */
  const above = new Set<string>();
  for (const [base, ...clips] of clippingSets(childLayers(layers, null)).reverse()) {
    if (base.hidden) continue;
    const own = [base, ...clips].flatMap((layer) => [layer, ...descendantLayers(layers, layer.id)]);
    if (base.kind !== "adjust")
      pieces.push({
        name:
          base.kind === "text"
            ? layerDisplayName(base)
            : base.name || `${base.kind} ${layers.indexOf(base) + 1}`,
        blend: blendModes[layerBlend(base)] ?? "normal",
        isBackground: false,
        layers: new Set([...own.map(({ id }) => id), ...above]),
      });
    for (const id of adjustmentsOf(layers, base)) above.add(id);
  }
  if (!transparent) pieces.push({ name: "Background", blend: "normal", isBackground: true, layers: above });
  return pieces.reverse();
}

/** The layers in it that change what lies below it: a group that is put together on its own keeps them to itself. */
function adjustmentsOf(layers: readonly Layer[], layer: Layer): readonly string[] {
  if (layer.hidden) return [];
  if (layer.kind === "adjust") return [layer.id];
  if (layer.kind !== "group" || groupNeedsIsolation(layer)) return [];
  return childLayers(layers, layer.id).flatMap((child) => (child.clip ? [] : adjustmentsOf(layers, child)));
}
