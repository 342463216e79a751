/*
 * Walks the colour-bearing fields of a layer and hands each hex colour to a caller's function,
 * which may name a replacement. Nested records, lists and gradients all end in `changed`, the one
 * place where that function is called. A level where nothing differs gives back its old object, so
 * callers can tell by identity whether an edit happened. The same walk serves for counting, with a
 * function that returns null, and for replacing.
 */
import { parseHexColour } from "../../base/colour.ts";
import { patchRecord } from "../../base/patch-record.ts";
import type { Gradient, Layer, LayerEffects } from "../records/index.ts";

/** Gives the new colour for a "#rrggbb" key, or nothing to leave it. */
export type ColourChange = (key: string) => string | null | undefined;

const plainFields = ["color", "background", "borderColor", "stroke", "fill"] as const;

const plainEffects = [
  "dropShadow",
  "innerShadow",
  "outerGlow",
  "innerGlow",
  "stroke",
  "colorOverlay",
] as const;

/** Passes every colour that the layer paints with through the change; the same layer when none changed. */
export function mapLayerColours(layer: Layer, change: ColourChange): Layer {
  const patch: Record<string, unknown> = {};
  // Missing or empty fields are skipped, so the patch never adds a key that the layer lacked.
  for (const field of plainFields) if (layer[field]) patch[field] = changed(layer[field], change);
  if (layer.textStroke) patch["textStroke"] = withColours(layer.textStroke, ["color"], change);
  if (layer.fillGradient) patch["fillGradient"] = mapGradient(layer.fillGradient, change);
  if (layer.runs)
    patch["runs"] = mapList(layer.runs, (run) => withColours(run, ["color", "highlight"], change));
  if (layer.dropCap) patch["dropCap"] = withColours(layer.dropCap, ["color"], change);
  if (layer.appearance)
    patch["appearance"] = mapList(layer.appearance, (item) =>
      patchRecord(withColours(item, ["color"], change), {
        ...(item.gradient && { gradient: mapGradient(item.gradient, change) }),
      }),
    );
  if (layer.effects) patch["effects"] = mapEffects(layer.effects, change);
  return patchRecord(layer, patch);
}

function mapEffects(effects: LayerEffects, change: ColourChange): LayerEffects {
  const patch: Record<string, unknown> = {};
  // `enabled` is not looked at, so an effect that is switched off is counted and recoloured too.
  for (const name of plainEffects)
    if (effects[name]) patch[name] = withColours(effects[name], ["color"], change);
  if (effects.halftone) patch["halftone"] = withColours(effects.halftone, ["color", "paper"], change);
  const overlay = effects.gradientOverlay;
  if (overlay)
    patch["gradientOverlay"] = patchRecord(overlay, { gradient: mapGradient(overlay.gradient, change) });
  return patchRecord(effects, patch);
}

function mapGradient(gradient: Gradient, change: ColourChange): Gradient {
  return patchRecord(gradient, {
    stops: mapList(gradient.stops, (stop) => withColours(stop, ["color"], change)),
  });
}

export function withColours<Fields extends object>(
  record: Fields,
  fields: readonly (keyof Fields)[],
  change: ColourChange,
): Fields {
  const patch: Partial<Fields> = {};
  for (const field of fields)
    if (record[field]) patch[field] = changed(record[field], change) as Fields[keyof Fields];
  return patchRecord(record, patch);
}

function mapList<Item>(list: readonly Item[], change: (item: Item) => Item): readonly Item[] {
  const next = list.map(change);
  // Compared by identity: one new item is enough to keep the new list, while an empty list counts
  // as unchanged.
  return next.every((item, index) => item === list[index]) ? list : next;
}

/** What was see-through stays so. */
export function changed(value: unknown, change: ColourChange): unknown {
  const key = parseHexColour(value);
  const next = key && change(key);
  // Giving back `value` and not `key` keeps the old spelling, so "#ABC" does not turn into
  // "#aabbcc" when nothing changes.
  if (!next || next === key) return value;
  // "#" and six digits are seven characters: "#aabbccff" leaves "ff", so "#000080" becomes
  // "#000080ff", while the short "#abc" leaves nothing to add.
  const alpha = String(value).trim().slice(7);
  return next + alpha;
}
