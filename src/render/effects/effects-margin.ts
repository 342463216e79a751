import type { LayerEffects } from "../../design/records/index.ts";

/** How far, in artboard pixels, the effects of a layer may reach beyond it. */
export function effectsMargin(effects: LayerEffects | undefined): number {
  const { dropShadow, outerGlow, stroke, bevel } = effects ?? {};
  let margin = 2;
  if (dropShadow?.enabled) margin = Math.max(margin, dropShadow.distance + 1.6 * dropShadow.blur + 4);
  if (outerGlow?.enabled) margin = Math.max(margin, 1.8 * outerGlow.size + 4);
  if (stroke?.enabled && stroke.position !== "inside") margin = Math.max(margin, stroke.size + 4);
  if (bevel?.enabled && bevel.style !== "inner") {
    const size = bevel.style === "stroke" && stroke?.enabled && stroke.size ? stroke.size : bevel.size;
    margin = Math.max(margin, size + 2 * bevel.soften + 4);
  }
  // A damaged effect that lacks a number must not hide its layer.
  return margin || 2;
}

/** How far around a pixel, in artboard pixels, the layer decides what the effects make of it. */
export function effectsReach(effects: LayerEffects | undefined): number {
  const { innerShadow, innerGlow, stroke, bevel, halftone } = effects ?? {};
  const reach = Math.max(
    effectsMargin(effects),
    innerShadow?.enabled ? innerShadow.distance + 1.6 * innerShadow.blur + 4 : 0,
    innerGlow?.enabled ? 1.8 * innerGlow.size + 4 : 0,
    stroke?.enabled ? stroke.size + 4 : 0,
    bevel?.enabled ? 2.2 * Math.max(bevel.size, stroke?.size ?? 0) + 2 * bevel.soften + 4 : 0,
    halftone?.enabled ? (halftone.mode === "edges" ? (halftone.reach ?? 60) : 0) + halftone.size + 4 : 0,
  );
  return reach || effectsMargin(effects);
}
