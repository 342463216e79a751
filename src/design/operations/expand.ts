import { clippingSetOf } from "../clipping-sets.ts";
import { updateArtboardLayers } from "../document.ts";
import { layerRectPx, rotatedBounds, turnedRect, unionBounds } from "../geometry.ts";
import { createLayer } from "../layer-factory.ts";
import { lookAsWhole, lookOnBox, needsGroup, withoutLook } from "../layer-look.ts";
import { childLayers, fitGroupsToChildren } from "../layer-tree.ts";
import { maskOnLayer } from "../mask-refit.ts";
import { outlineAppearance, outlineStrokeLayers } from "../outline-stroke.ts";
import type { Artboard, Design, Layer, LayerPatch } from "../records/index.ts";
import { findArtboard, findLayers } from "./find.ts";
import { withMarkOn, withoutExportMarks } from "./layers.ts";
import { convertShapeToPath } from "./shapes.ts";

/** Pictures of what a layer's effects draw beneath and above its own paint */
export interface EffectPictures {
  readonly below: Layer | null;
  readonly above: Layer | null;
}

/**
 * Strokes become paths of their own; with `appearance` also every extra fill and stroke, and pictures take the place of
 * effects. Layers that are no paths stay. Gives the ids that stand where the layers stood.
 */
export function expandLayers(
  design: Design,
  boardID: string,
  ids: readonly string[],
  appearance: boolean,
  effects: ReadonlyMap<string, EffectPictures> = new Map(),
): { doc: Design; ids: string[] } {
  let doc = design;
  const results: string[] = [];
  for (const id of ids) {
    const artboard = findArtboard(doc, boardID);
    const [layer] = findLayers(artboard?.layers ?? [], [id]);
    if (!artboard || !layer) continue;
    const parts = expand(artboard, layer, appearance, effects.get(id));
    const own = new Set(parts.map((part) => part.id));
    const tops = parts.flatMap((part) => (own.has(part.parent ?? "") ? [] : part.id));
    results.push(...(tops.length ? tops : [id]));
    if (tops.length) {
      const expanded = updateArtboardLayers(doc, boardID, (layers) =>
        fitGroupsToChildren(layers.flatMap((other) => (other.id === id ? parts : other))),
      );
      doc =
        tops.length === 1
          ? withMarkOn(expanded, id, tops[0]!)
          : withoutExportMarks(expanded, ({ layerID }) => layerID === id && !own.has(id));
    }
    // A shape becomes a path even when it has no stroke.
    doc = convertShapeToPath(doc, boardID, id);
  }
  return { doc, ids: results };
}

/** Whether others are clipped to the layer. Such a frame keeps its effects: what is in it would run over their pictures. */
export const holdsOthers = ({ layers }: Artboard, layer: Layer): boolean =>
  !layer.clip && clippingSetOf(layers, layer).length > 1;

/** How far apart in height the parts of one layer lie */
const step = 0.01;

function expand(artboard: Artboard, layer: Layer, appearance: boolean, effects?: EffectPictures): Layer[] {
  if (layer.kind === "group") return effects ? aroundWords(artboard, layer, effects) : [];
  if (layer.kind !== "shape" && layer.kind !== "vector") return [];
  const { appearance: entries = [], ...paint } = withoutLook(layer);
  const { stroke, fill } = outlineStrokeLayers(artboard, paint);
  const extras = (position: "below" | "above") =>
    entries
      .filter((item) => item.on !== false && item.position === position)
      .flatMap((item) => outlineAppearance(artboard, paint, item) ?? []);
  const [below, above] = [extras("below"), extras("above")];
  const extra = below.length + above.length + (layer.effects ? 1 : 0);
  if (!stroke && !(appearance && extra)) return [];
  const own = stroke ? [fill, stroke].flatMap((part) => part ?? []) : [paint as Layer];

  const holds = holdsOthers(artboard, layer);
  const bare = appearance && !holds ? { ...layer, effects: undefined } : layer;
  const parts = [...below, ...own, ...above];
  if (!effects) {
    if (parts.length === 1) return [dressed(artboard, bare, parts[0]!)];
    if (holds || needsGroup(bare)) {
      const around = unionBounds(parts.map((part) => rotatedBounds(layerRectPx(artboard, part))))!;
      return grouped(
        artboard,
        bare,
        parts,
        lookOnBox(bare, layerRectPx(artboard, layer), turnedRect(around)),
      );
    }
  }
  const pictures = [effects?.below, effects?.above].flatMap((picture) => picture ?? []);
  if (!holds && !needsGroup(bare)) {
    const at = (part: Layer, z: number) => ({ ...part, z, clip: layer.clip, hidden: layer.hidden });
    return [
      ...own.map((part, place) => at(part, layer.z + (place * step) / 10)),
      ...below.map((part, place) => at(part, layer.z + step * ((place + 1) / (below.length + 1) - 1))),
      ...above.map((part, place) => at(part, layer.z + (step * (place + 1)) / (above.length + 1))),
      ...pictures.map((part) => at(part, layer.z + (part === effects?.below ? -2 : 2) * step)),
    ];
  }
  // The paint alone is masked and faint; what the effects drew is neither.
  const { mask, fillOpacity = 1 } = layer;
  const painted = { ...withoutLook(layer), mask, opacity: fillOpacity };
  const inner =
    parts.length > 1 && needsGroup(painted)
      ? grouped(artboard, painted, parts, { opacity: fillOpacity })
      : null;
  const middle = inner ?? (parts.length > 1 ? parts : [dressed(artboard, painted, parts[0]!)]);
  const whole = [
    ...(effects?.below ? [effects.below] : []),
    ...middle,
    ...(effects?.above ? [effects.above] : []),
  ];
  const look = { ...lookAsWhole(bare), fillOpacity: undefined, isolated: true };
  return grouped(artboard, { ...bare, mask: undefined }, whole, look);
}

/** A single part takes over how the layer looked as a whole. */
const dressed = (artboard: Artboard, layer: Layer, part: Layer): Layer =>
  createLayer("vector", {
    ...part,
    ...lookOnBox(layer, layerRectPx(artboard, layer), layerRectPx(artboard, part)),
    mask: layer.mask && maskOnLayer(artboard, layer.mask, layer, part),
  });

/** The parts, lowest first, in a group that looks as the layer did */
function grouped(artboard: Artboard, layer: Layer, parts: readonly Layer[], look: LayerPatch): Layer[] {
  const { x, y, w, h, name = "Path", mask } = layer;
  const group = createLayer("group", { name, x, y, w, h, ...look });
  const tops = parts.filter(({ parent }) => !parts.some(({ id }) => id === parent));
  return [
    mask ? { ...group, mask: maskOnLayer(artboard, mask, layer, group) } : group,
    ...parts.map((part) =>
      tops.includes(part) ? { ...part, parent: group.id, z: 10 * (tops.indexOf(part) + 1) } : part,
    ),
  ];
}

/** Words of several colours are a group already: the pictures of their effects join it. */
function aroundWords({ layers }: Artboard, group: Layer, { below, above }: EffectPictures): Layer[] {
  const heights = childLayers(layers, group.id).map(({ z }) => z);
  const placed = (picture: Layer | null, z: number) => (picture ? [{ ...picture, parent: group.id, z }] : []);
  return [
    { ...group, effects: undefined, isolated: true },
    ...placed(below, Math.min(...heights) - 1),
    ...placed(above, Math.max(...heights) + 1),
  ];
}
