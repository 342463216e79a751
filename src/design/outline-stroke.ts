import { layerRectPx, turnedRect } from "./geometry.ts";
import { createLayer } from "./layer-factory.ts";
import { lookOnBox } from "./layer-look.ts";
import { layerRings } from "./layer-outline.ts";
import { layerPointMapping } from "./layer-space.ts";
import { refitMask } from "./mask-refit.ts";
import { inkWidth, plainPen, smoothLine, softEdge } from "./plain-brush.ts";
import { type LineEnds, polygonBooleanOps, ringsToArea, strokeToPolygons } from "./polygon-booleans.ts";
import { type BoxedPath, vectorLayerFromPath } from "./polygons.ts";
import { polygonsToPath } from "./polygons-to-path.ts";
import { hasWidthProfile, outlineProfileStroke } from "./profile-stroke.ts";
import type {
  AppearanceItem,
  Artboard,
  Layer,
  LayerEffects,
  LayerPatch,
  Point,
  PolygonSet,
  Ring,
} from "./records/index.ts";
import { shapePath } from "./shapes.ts";
import { plainStroke, vectorPaint } from "./vector-paint.ts";
import { flattenContour } from "./vector-path.ts";

export interface OutlinedStroke {
  readonly stroke: Layer | null;
  readonly fill: Layer | null;
}

/** The stroke of a path, shape or plain pen as a filled path, where it is drawn, and its fill as a path without a stroke. */
export function outlineStrokeLayers(artboard: Artboard, layer: Layer): OutlinedStroke {
  if (layer.kind === "brush") return { stroke: penStrokeLayer(artboard, layer), fill: null };
  const style = strokeOf(layer);
  const band = style && strokeArea(artboard, layer, style);
  if (!band?.length) return { stroke: null, fill: null };
  const name = layer.name || "Path";
  return {
    stroke: areaLayer(artboard, layer, band, { name: `${name} outline`, fill: style!.color }),
    fill: fillLayer(artboard, layer, `${name} fill`),
  };
}

/** Painted brushes have no edge: they stay as they are. */
function penStrokeLayer(artboard: Artboard, layer: Layer): Layer | null {
  const { points, brush, brushKind } = layer;
  if (!points?.length || brush) return null;
  const { toWorld } = layerPointMapping(artboard, layer);
  const { width, cap, opacity, colour } = plainPen(layer);
  const onBoard = points.map((point) => ({ ...toWorld(point), pressure: point.pressure }));
  const band = (line: readonly Point[], across: number) =>
    strokeToPolygons(line.map(pair), false, across / 2, { join: "round", cap });
  const area =
    brushKind === "ink" && onBoard.length > 1
      ? unite(
          onBoard.slice(1).map((end, place) => band([onBoard[place], end], inkWidth(width, end.pressure))),
        )
      : band(smoothLine(onBoard), brushKind === "ink" ? inkWidth(width, onBoard[0].pressure) : width);
  const name = `${layer.name || "Path"} outline`;
  return areaLayer(artboard, layer, area, {
    ...{ name, fill: colour, opacity: layer.opacity * opacity },
    ...(brushKind === "soft" && { effects: withSoftEdge(layer.effects, colour, width) }),
  });
}

/** The haze around a soft pen as a glow, or as a shadow when the layer glows by itself */
function withSoftEdge(effects: LayerEffects = {}, color: string, width: number): LayerEffects {
  const haze = { enabled: true, color, opacity: 1, spread: 0, blend: "normal" } as const;
  if (!effects.outerGlow?.enabled) return { ...effects, outerGlow: { ...haze, size: width } };
  if (effects.dropShadow?.enabled) return effects;
  return { ...effects, dropShadow: { ...haze, blur: softEdge * width, angle: 0, distance: 0 } };
}

/** One entry of the layer's appearance as a layer of its own. */
export function outlineAppearance(artboard: Artboard, layer: Layer, item: AppearanceItem): Layer | null {
  const name = layer.name || "Path";
  const paint = { fill: item.color, fillGradient: item.gradient, effects: undefined };
  const shifted = item.offset
    ? { ...artboard, x: artboard.x - item.offset.x, y: artboard.y - item.offset.y }
    : artboard;
  const opacity = layer.opacity * (item.opacity ?? 1);
  const blendMode = item.blend ?? layer.blendMode;
  const look = { ...paint, opacity, blendMode };
  if (item.kind === "fill") {
    const path = pathOf(artboard, layer);
    if (!path?.contours.some((contour) => contour.closed)) return null;
    const area = layerRings(artboard, layer);
    return area.length ? areaLayer(shifted, layer, area, { ...look, name: `${name} fill` }) : null;
  }
  const { width = 2, align = "center", dash } = item;
  const area = strokeArea(artboard, layer, { color: item.color ?? plainStroke, width, align, dash });
  return area.length ? areaLayer(shifted, layer, area, { ...look, name: `${name} outline` }) : null;
}

interface StrokeStyle {
  readonly color: string;
  readonly width: number;
  readonly align: "inside" | "center" | "outside";
  readonly dash?: readonly number[];
}

function strokeOf(layer: Layer): StrokeStyle | null {
  const { dash } = layer;
  if (layer.kind === "vector") {
    const { stroke, strokeWidth = 4, strokeAlign = "center" } = layer;
    if (!stroke || stroke === "none" || !(strokeWidth > 0)) return null;
    return { color: stroke, width: strokeWidth, align: strokeAlign, dash };
  }
  const { shape, background, borderColor, borderWidth } = layer;
  if (shape === "line") {
    return {
      color: borderColor || background || plainStroke,
      width: borderWidth || 4,
      align: "center",
      dash,
    };
  }
  // The border of a shape lies inside its edge.
  return borderWidth
    ? { color: borderColor || plainStroke, width: borderWidth, align: "inside", dash }
    : null;
}

/** The path of a path or shape, in percent of its box */
export function pathOf(artboard: Artboard, layer: Layer) {
  if (layer.kind === "vector") return layer.path;
  if (layer.kind !== "shape") return undefined;
  const { w, h } = layerRectPx(artboard, layer);
  const nodes = [
    { x: 0, y: 50 },
    { x: 100, y: 50 },
  ];
  return layer.shape === "line" ? { contours: [{ closed: false, nodes }] } : shapePath(layer, w, h);
}

export interface Line {
  readonly points: Ring;
  readonly closed: boolean;
}

/** The lines of a path, shape or pen stroke on the board, with so many pieces for each of their curves */
export function boardLines(artboard: Artboard, layer: Layer, steps?: number): Line[] {
  const { toWorld } = layerPointMapping(artboard, layer);
  if (layer.kind === "brush") {
    const points = (layer.points ?? []).map(toWorld);
    if (points.length < 2) return [];
    // Ink alone is drawn straight from point to point.
    return [{ closed: false, points: (layer.brushKind === "ink" ? points : smoothLine(points)).map(pair) }];
  }
  return (pathOf(artboard, layer)?.contours ?? [])
    .filter(({ nodes }) => nodes.length > 1)
    .map((contour) => ({
      closed: contour.closed,
      points: flattenContour(contour, steps).map((point) => pair(toWorld(point))),
    }));
}

/** The area on the board that the stroke covers */
function strokeArea(artboard: Artboard, layer: Layer, style: StrokeStyle): PolygonSet {
  const path = pathOf(artboard, layer);
  if (!path) return [];
  const { box, toWorld } = layerPointMapping(artboard, layer);
  if (hasWidthProfile(layer) && style.color === layer.stroke) {
    const rings = outlineProfileStroke(path, box.w, box.h, style.width, layer.widthProfile!, layer.lineCap);
    const onBoard = ({ x, y }: Point) => pair(toWorld({ x: (x / box.w) * 100, y: (y / box.h) * 100 }));
    return unite(rings.map((ring) => ringsToArea([ring.map(onBoard)])));
  }
  const filled = path.contours.some((contour) => contour.closed);
  const align = filled ? style.align : "center";
  const radius = align === "center" ? style.width / 2 : style.width;
  const { lineJoin: join = "round", lineCap: cap = "round", miterLimit } = layer;
  const ends: LineEnds = { join, cap, ...(miterLimit && { miterLimit }) };
  const bands = path.contours.flatMap((contour) => {
    const points = flattenContour(contour).map((point): [number, number] => pair(toWorld(point)));
    return dashed(points, contour.closed, style).map((part) =>
      strokeToPolygons(part.points, part.closed, radius, ends),
    );
  });
  const band = unite(bands);
  if (!band.length || align === "center") return band;
  const within = layerRings(artboard, layer);
  return align === "inside"
    ? polygonBooleanOps.intersection(band, within)
    : polygonBooleanOps.difference(band, within);
}

export function unite(areas: readonly PolygonSet[]): PolygonSet {
  const [first, ...further] = areas.filter((area) => area.length);
  return first ? polygonBooleanOps.union(first, ...further) : [];
}

const pair = ({ x, y }: Point): [number, number] => [x, y];

/** The drawn pieces of a dashed line. Dashes are given for a line 4 pixels wide and grow with it. */
function dashed(points: Ring, closed: boolean, { dash, width }: StrokeStyle): Line[] {
  const lengths = (dash ?? []).map((length) => (length * Math.max(1, width)) / 4);
  const round = lengths.reduce((sum, length) => sum + length, 0);
  if (!(round > 0)) return [{ points, closed }];
  const pattern = lengths.length % 2 ? [...lengths, ...lengths] : lengths;
  const line = closed ? [...points, points[0]] : points;
  const parts: [number, number][][] = [];
  let place = 0;
  let left = pattern[0];
  let part: [number, number][] | null = [[...line[0]] as [number, number]];
  for (let index = 1; index < line.length; index += 1) {
    let [x, y] = line[index - 1];
    const [toX, toY] = line[index];
    let rest = Math.hypot(toX - x, toY - y);
    while (rest > left) {
      const step = left / rest;
      x += (toX - x) * step;
      y += (toY - y) * step;
      rest -= left;
      if (part) parts.push([...part, [x, y]]);
      part = part ? null : [[x, y]];
      place = (place + 1) % pattern.length;
      left = Math.max(1e-6, pattern[place]);
    }
    left -= rest;
    part?.push([toX, toY]);
  }
  if (part && part.length > 1) parts.push(part);
  return parts.map((dash) => ({ points: dash, closed: false }));
}

/** An area as a path in place of the layer */
export function areaLayer(
  artboard: Artboard,
  layer: Layer,
  area: PolygonSet,
  fields: LayerPatch,
): Layer | null {
  const path = polygonsToPath(area);
  if (!path) return null;
  return vectorLayerFromPath(artboard, path, {
    ...keptFields(layer),
    effects: lookOnBox(layer, layerRectPx(artboard, layer), turnedRect(path.box)).effects,
    ...keptMask(artboard, layer, path),
    ...fields,
  });
}

/** The path itself, untouched */
function fillLayer(artboard: Artboard, layer: Layer, name: string): Layer | null {
  const path = pathOf(artboard, layer);
  const { fill, fillGradient } = vectorPaint(layer);
  if (fill === "none" || !path?.contours.some((contour) => contour.closed)) return null;
  const { x, y, w, h, rotation, flipX, flipY, mask } = layer;
  return createLayer("vector", {
    ...keptFields(layer),
    ...{ x, y, w, h, rotation, flipX, flipY, mask },
    name,
    path,
    fill,
    fillGradient: layer.fillGradient ?? fillGradient,
    stroke: "none",
    strokeWidth: 0,
  });
}

const keptFields = (layer: Layer): LayerPatch => {
  const { opacity, fillOpacity, blendMode, blendIf, effects, parent, z, hidden, clip } = layer;
  return { opacity, fillOpacity, blendMode, blendIf, effects, parent, z, hidden, clip };
};

const keptMask = (artboard: Artboard, layer: Layer, { box }: BoxedPath): LayerPatch =>
  refitMask(layer, layerRectPx(artboard, layer), turnedRect(box));
