/*
 * Converts layers of the older form into current ones, in two independent ways. One works layer by
 * layer: effect flags become effect records, then page-wide point strokes get a box of their own.
 * The other needs the whole list, since it gathers layers with the same group name under a new
 * group layer and has the groups' boxes fitted to their contents.
 */
import { defaultDropShadow, defaultInnerShadow, defaultOuterGlow } from "./layer-effects.ts";
import { createLayer } from "./layer-factory.ts";
import { fitGroupsToChildren } from "./layer-tree.ts";
import type { Artboard, BrushPoint, Layer, LayerEffects } from "./records/index.ts";

/** Layers as they were written before engine 3. */
export interface LegacyLayer extends Layer {
  /**
   * The three effect fields are only tested for being truthy; `group` counts only as a non-empty
   * string.
   */
  readonly shadow?: unknown;
  readonly glow?: unknown;
  readonly innerShadow?: unknown;
  readonly group?: unknown;
}

type Page = Pick<Artboard, "width">;

/**
 * Run it once per layer: a brush keeps its points, so a second run would scale its stroke width
 * again.
 */
export function upgradeLegacyLayer(legacy: LegacyLayer, artboard: Page): Layer {
  const layer = upgradeEffectFlags(legacy, artboard.width);
  const drawn = layer.kind === "vector" || layer.kind === "brush";
  return drawn && layer.points?.length ? upgradePointStroke(layer, artboard) : layer;
}

function upgradeEffectFlags(legacy: LegacyLayer, width: number): Layer {
  if (!legacy.shadow && !legacy.glow && !legacy.innerShadow) return legacy;
  // Taking the flags out keeps them from being converted again; `group` stays on the layer for
  // `groupsFromTags`.
  const { shadow, glow, innerShadow, ...layer } = legacy;
  // A flag's effect replaces one of the same name already in `effects`. Sizes follow the page
  // width down to a minimum: the shadow's blur is 12.96 at 1080 px, but 8 at 600, where the share
  // would be 7.2.
  const effects: LayerEffects = {
    ...layer.effects,
    ...(shadow
      ? {
          dropShadow: {
            ...defaultDropShadow,
            blur: Math.max(8, width * 0.012),
            distance: Math.max(4, width * 0.006),
            angle: 90,
          },
        }
      : {}),
    ...(glow
      ? {
          outerGlow: {
            ...defaultOuterGlow,
            color: layer.color || layer.background || "#ffffff",
            size: Math.max(8, width * 0.02),
          },
        }
      : {}),
    ...(innerShadow
      ? {
          innerShadow: { ...defaultInnerShadow, distance: 0, blur: Math.max(6, width * 0.016) },
        }
      : {}),
  };
  return { ...layer, effects };
}

/** Legacy strokes kept their points in a box as large as the artboard, and widths for a page 640 px wide. */
export function upgradePointStroke(layer: Layer, artboard: Page): Layer {
  const { points = [], ...rest } = refitPoints(layer);
  // A missing width counts as 3, which becomes 5.0625 on a page 1080 px wide.
  const strokeWidth = ((layer.strokeWidth ?? 3) * artboard.width) / 640;
  if (layer.kind !== "vector") return { ...rest, points, strokeWidth };
  // A vector trades its points for one contour of plain x and y nodes; a brush keeps the points
  // with their other fields.
  const nodes = points.map(({ x, y }) => ({ x, y }));
  return { ...rest, strokeWidth, path: { contours: [{ closed: Boolean(layer.closed), nodes }] } };
}

function refitPoints(layer: Layer): Layer {
  const near = (value: number, target: number) => Math.abs(value - target) < 0.01;
  const points = layer.points ?? [];
  // Only in a box that fills the page do point percentages equal page percentages, which the new
  // box relies on. Layers in other boxes come back unchanged.
  const wholePage = near(layer.x, 0) && near(layer.y, 0) && near(layer.w, 100) && near(layer.h, 100);
  if (!wholePage || !points.length) return layer;
  let [left, top, right, bottom] = [Infinity, Infinity, -Infinity, -Infinity];
  for (const point of points) {
    left = Math.min(left, point.x);
    top = Math.min(top, point.y);
    right = Math.max(right, point.x);
    bottom = Math.max(bottom, point.y);
  }
  const margin = 0.5;
  const x = left - margin;
  const y = top - margin;
  // The margin keeps the size above zero for a dot or a straight line, so the division below
  // works. Points from x 20 to 40 give a box at 19.5, 21 wide; a single point gives a width of 1
  // and lands at 50.
  const w = Math.max(1, right - left + 2 * margin);
  const h = Math.max(1, bottom - top + 2 * margin);
  const refitted = points.map(
    (point): BrushPoint => ({ ...point, x: ((point.x - x) / w) * 100, y: ((point.y - y) / h) * 100 }),
  );
  return { ...layer, x, y, w, h, points: refitted };
}

/** Layers once carried the name of their group; each name becomes a group layer that holds them. */
export function groupsFromTags(layers: readonly LegacyLayer[]): readonly Layer[] {
  const heights = new Map<string, number>();
  const tagOf = (layer: LegacyLayer) => (typeof layer.group === "string" ? layer.group : "");
  for (const layer of layers) {
    const tag = tagOf(layer);
    // The group takes the height of its highest member, so it stands where that one stood.
    if (tag) heights.set(tag, Math.max(heights.get(tag) ?? -Infinity, layer.z || 0));
  }
  if (!heights.size) return layers;
  const children = layers.map((legacy): Layer => {
    if (!tagOf(legacy)) return legacy;
    const { group, ...layer } = legacy;
    // The parent id must be built just like the group's id below, or the layer would fall to the
    // top level.
    return { ...layer, parent: `group-${group}` };
  });
  // The 1 by 1 box is provisional: the fitting step replaces it with the union of the leaves'
  // boxes. Groups go after the children, which keep their list positions and heights.
  const groups = [...heights].map(([tag, z]) =>
    createLayer("group", { id: `group-${tag}`, name: "Group", z, x: 0, y: 0, w: 1, h: 1 }),
  );
  return fitGroupsToChildren([...children, ...groups]);
}
