import { patchRecord } from "../../base/patch-record.ts";
import { hasActiveEffects, hasActiveMask } from "../../design/layer-effects.ts";
import { layerTreeIndex } from "../../design/layer-tree.ts";
import type { Artboard, Layer, Rect } from "../../design/records/index.ts";
import { boundText } from "../../design/text/bound-text.ts";
import { effectsMargin } from "../effects/effects-margin.ts";
import type { RenderState } from "../state.ts";
import { fontGeneration } from "../text/fonts/font-changes.ts";
import { blendIfActive } from "./blending.ts";
import { layerInkBounds } from "./ink-bounds.ts";
import { layerBox } from "./layer-box.ts";

/**
 * What is painted in one go: a layer, a layer with what is clipped to it, or a group that has to be put together
 * on its own. Pass-through groups are dissolved into theirs.
 */
export interface LayerUnit {
  readonly board: Artboard;
  readonly layer: Layer;
  /** Clipped to the layer, lowest first */
  readonly clips: readonly Layer[];
  /** The layer only gives its shape: `only` asks for what is clipped to it, not for itself */
  readonly shapeOnly: boolean;
  /** Levels of groups above */
  readonly depth: number;
  /** Everything that it may paint, in pixels of its artboard */
  readonly bounds: Rect;
}

const deepestLevel = 24;

/** Opacity, blending, mask and effects of a group act on all of its contents together. */
export function groupNeedsIsolation(group: Layer): boolean {
  return (
    !!group.isolated ||
    hasActiveMask(group) ||
    group.opacity < 1 ||
    (group.blendMode ?? "normal") !== "normal" ||
    blendIfActive(group.blendIf) ||
    hasActiveEffects(group) ||
    (group.fillOpacity ?? 1) < 1
  );
}

/**
 * Whether a group is faded or masked though its layers blend with what lies below it: that shows through what they
 * make of it.
 */
export const fadesThrough = (group: Layer): boolean =>
  group.isolated === false &&
  (hasActiveMask(group) || group.opacity < 1 || (group.fillOpacity ?? 1) < 1) &&
  (group.blendMode ?? "normal") === "normal" &&
  !blendIfActive(group.blendIf) &&
  !hasActiveEffects(group);

/** The children of a group, or the top level, in the order in which they are painted. */
export function layerUnits(
  board: Artboard,
  parent: string | null,
  state: RenderState,
  depth = 0,
  units: LayerUnit[] = [],
): LayerUnit[] {
  if (depth > deepestLevel) return units;
  const { only, skip, overrides } = state;
  const shown = (layer: Layer) => !layer.hidden && !skip?.has(layer.id);
  const children = layerTreeIndex(board.layers).kids.get(parent) ?? [];
  for (let place = 0; place < children.length; place++) {
    const layer = withOverrides(children[place], overrides);
    const clips: Layer[] = [];
    while (layer.kind !== "adjust" && place + 1 < children.length) {
      const next = withOverrides(children[place + 1], overrides);
      if (!next.clip) break;
      place += 1;
      if (shown(next) && (!only || only.has(next.id))) clips.push(next);
    }
    if (!shown(layer)) continue;
    const chosen = !only || only.has(layer.id);
    if (chosen && layer.maskOnly && !clips.length) continue;
    const dissolved = layer.kind === "group" && !clips.length && (!chosen || !groupNeedsIsolation(layer));
    if (dissolved) layerUnits(board, layer.id, state, depth + 1, units);
    else if (clips.length || chosen) {
      units.push({ board, layer, clips, shapeOnly: !chosen, depth, bounds: unitBounds(layer, board, state) });
    }
  }
  return units;
}

const patched = new WeakMap<Layer, { patch: object; layer: Layer }>();

/** The same patch over the same layer gives the same record, so what hangs on its identity holds. */
export function withOverrides(layer: Layer, overrides: RenderState["overrides"]): Layer {
  const patch = overrides?.get(layer.id);
  if (!patch) return layer;
  const known = patched.get(layer);
  if (known?.patch === patch) return known.layer;
  const result = patchRecord(layer, patch) as Layer;
  patched.set(layer, { patch, layer: result });
  return result;
}

const leafBounds = new WeakMap<Layer, { width: number; height: number; text: string; bounds: Rect }>();

/** Everything that a layer or group may paint, in pixels of its artboard */
export function unitBounds(layer: Layer, board: Artboard, state: RenderState): Rect {
  if (layer.kind === "adjust") return layerBox(layer, board);
  if (layer.kind !== "group") {
    const shownIn = { design: state.doc, now: state.now };
    const text = layer.kind === "text" ? fontGeneration() + boundText(layer, state.doc, state.now) : "";
    const known = leafBounds.get(layer);
    if (known?.width === board.width && known.height === board.height && known.text === text)
      return known.bounds;
    const bounds = layerInkBounds(layer, board, shownIn);
    leafBounds.set(layer, { width: board.width, height: board.height, text, bounds });
    return bounds;
  }
  const { only: _only, ...all } = state;
  const inner = layerUnits(board, layer.id, all, 1).map((unit) => unit.bounds);
  if (!inner.length) return layerInkBounds(layer, board, { design: state.doc, now: state.now });
  const margin = effectsMargin(layer.effects);
  const left = Math.min(...inner.map((rect) => rect.x)) - margin;
  const top = Math.min(...inner.map((rect) => rect.y)) - margin;
  const right = Math.max(...inner.map((rect) => rect.x + rect.w)) + margin;
  const bottom = Math.max(...inner.map((rect) => rect.y + rect.h)) + margin;
  return { x: left, y: top, w: right - left, h: bottom - top };
}
