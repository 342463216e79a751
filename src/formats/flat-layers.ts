import { clippingSets } from "../design/clipping-sets.ts";
import { rectContains, unionBounds } from "../design/geometry.ts";
import { hasActiveEffects, hasActiveMask } from "../design/layer-effects.ts";
import { layerBlend } from "../design/layer-look.ts";
import { childLayers, descendantLayers } from "../design/layer-tree.ts";
import { withSharedArt } from "../design/operations/shared-art.ts";
import type { Artboard, BlendIf, BlendMode, Design, Layer, Rect } from "../design/records/index.ts";
import { blendIfActive } from "../render/artboard/blending.ts";
import { paintedUnits } from "../render/artboard/draw-artboard.ts";
import { layerBox } from "../render/artboard/layer-box.ts";
import { layerPictureSource } from "../render/artboard/layer-picture.ts";
import { fadesThrough, type LayerUnit, layerUnits } from "../render/artboard/layer-units.ts";
import { preloadPictures } from "../render/artboard/preload.ts";
import { contentBounds } from "../render/artboard/ready-renders.ts";
import { type RenderOptions, renderArtboard } from "../render/artboard/render-artboard.ts";
import { canvasLimit, context2D, createCanvas, cutOut } from "../render/canvas.ts";
import type { ImageCache } from "../render/image-cache.ts";
import { needsGrade } from "../render/photo/graded-picture.ts";
import type { DecodedPicture } from "../store/pictures.ts";

interface FlatEntry {
  readonly name: string;
  readonly opacity: number;
  /** What of the opacity leaves the effects alone */
  readonly fillOpacity?: number;
  readonly blend?: BlendMode;
  readonly blendIf?: BlendIf;
  readonly hidden?: boolean;
  readonly clip?: boolean;
}

/** A drawn layer and where its corner lies on the page, in pixels of the file */
export interface DrawnLayer {
  readonly picture: DecodedPicture;
  readonly left: number;
  readonly top: number;
}

export interface FlatPicture extends FlatEntry {
  /** The layer at full strength, unless something around it changes how it looks */
  readonly layer?: Layer;
  /** Nothing but the page's own background */
  readonly isGround?: boolean;
  /** Draws it when the writer has room for it; null when it shows nothing. Its edges may be empty. */
  draw(): Promise<DrawnLayer | null>;
}

export interface FlatGroup extends FlatEntry {
  readonly collapsed?: boolean;
  /** Its layers blend with each other only */
  readonly isolated: boolean;
  readonly children: readonly FlatLayer[];
}

/** What programs of pixels and groups know of a layer. Lists run from the lowest up. */
export type FlatLayer = FlatPicture | FlatGroup;

export interface FlatPage {
  readonly width: number;
  readonly height: number;
  readonly layers: readonly FlatLayer[];
  /** Everything together, as the page looks */
  drawWhole(): Promise<HTMLCanvasElement>;
  /** A sentence for each kind of thing that the layers can't hold */
  readonly warnings: readonly string[];
}

/** How the warning about effects begins */
export const effectsDrawn = "Effects became part of the pictures";

/** What layers are drawn within: the groups around them, for their masks, and shapes that cut them */
interface Frame {
  readonly layers: readonly Layer[];
  readonly shown: readonly string[];
}

/**
 * An artboard as layers of pixels, each to be drawn alone and at full strength, with its effects, masks, filters and
 * adjustments. `clips`: the format knows layers that are clipped to the one below, groups that fade while their layers
 * blend with what lies below them, and Blend-if; else the first are cut, the second fade layer by layer, and the last
 * is left out.
 */
export async function flattenArtboardLayers(
  design: Design,
  page: Artboard,
  images: ImageCache,
  { clips, onProblem }: { readonly clips: boolean } & Pick<RenderOptions, "onProblem">,
): Promise<FlatPage> {
  // What runs across it from other pages blends with it layer by layer, too.
  const artboard = withSharedArt(page, design.artboards);
  const { width, height, transparent } = artboard;
  const heard = onProblem && { onProblem };
  const scale = Math.min(1, canvasLimit.side / Math.max(width, height));
  const lost = new Map<string, string[]>();
  const lose = (what: string, { name, kind }: Layer) =>
    lost.set(what, [...(lost.get(what) ?? []), name || kind]);
  const draw = (frame: Frame, layers: readonly Layer[]) => async (): Promise<DrawnLayer | null> => {
    const board = { ...artboard, layers: [...frame.layers, ...layers] };
    const only = new Set([...frame.shown, ...layers.map(({ id }) => id)]);
    const alone = { only, transparent: true, spill: false, beyond: true } as const;
    // Without its font a text has another size.
    await preloadPictures(design, images, [board], scale);
    const untouched = layers.length === 1 && pictureAsItIs(layers[0]!, frame);
    if (untouched) return untouched;
    const placed = paintedUnits(board, { ...alone, doc: design, images });
    const bounds = unionBounds(placed.flatMap(({ units }) => units.map((unit) => unit.bounds)));
    const part = bounds && wholePixels(bounds, scale);
    if (!part) return null;
    const picture = await renderArtboard(design, board, images, { ...alone, ...heard, scale, part });
    return { picture, left: part.x, top: part.y };
  };

  /** A picture that lies pixel on pixel, as those of painting programs do, needs no drawing. */
  function pictureAsItIs(layer: Layer, { shown }: Frame): DrawnLayer | null {
    const { rotation, flipX, flipY, quad, smart, crop, radius, paint, clip, fillOpacity = 1 } = layer;
    if (layer.kind !== "image" || shown.length || clip || scale < 1 || fillOpacity < 1) return null;
    if (rotation || flipX || flipY || quad || smart || crop || radius || paint) return null;
    if (hasActiveEffects(layer) || hasActiveMask(layer) || needsGrade(layer)) return null;
    const picture = images.get(layerPictureSource(layer, design));
    if (!picture || picture instanceof HTMLImageElement) return null;
    const box = layerBox(layer, artboard);
    const [left, top] = [Math.round(box.x), Math.round(box.y)];
    const differences = [box.x - left, box.y - top, box.w - picture.width, box.h - picture.height];
    return differences.every((pixels) => Math.abs(pixels) < 0.01) ? { picture, left, top } : null;
  }

  const entryOf = (layer: Layer): FlatEntry => {
    const { blendIf, hidden } = layer;
    const isFaded = blendIfActive(blendIf);
    if (isFaded && !clips && !hidden) lose("Blend-if was left out", layer);
    return { ...plainEntryOf(layer), ...(isFaded && clips && { blendIf }) };
  };

  function flatten(layer: Layer, frame: Frame, isCut: boolean): readonly FlatLayer[] {
    if (layer.kind === "adjust") {
      if (!layer.hidden) lose("Adjustment layers were left out", layer);
      return [];
    }
    const hasEffects = hasActiveEffects(layer) || blendIfActive(layer.blendIf);
    const fill = layer.fillOpacity ?? 1;
    const common = {
      ...entryOf(layer),
      ...(!hasEffects && fill < 1 && { fillOpacity: fill }),
      ...(layer.clip && !isCut && { clip: true }),
    };
    const bare = { ...alone(layer), clip: isCut };
    if (layer.kind !== "group") {
      if (hasActiveEffects(layer) && !layer.hidden) lose(effectsDrawn, layer);
      // Without effects both kinds of opacity do the same, and only one of them hides pixels for good.
      const drawn = hasEffects ? bare : { ...bare, fillOpacity: 1 };
      const isFree = !isCut && !frame.shown.length;
      return [{ ...common, ...(isFree && { layer: drawn }), draw: draw(frame, [drawn]) }];
    }
    const contents = descendantLayers(artboard.layers, layer.id);
    if (hasEffects) {
      if (!layer.hidden) lose("Groups with effects became pictures", layer);
      return [{ ...common, draw: draw(frame, [bare, ...contents]) }];
    }
    const inside = {
      layers: [...frame.layers, { ...bare, fillOpacity: 1 }],
      shown: isCut || hasActiveMask(layer) ? [...frame.shown, layer.id] : frame.shown,
    };
    const blends = contents.some((inner) => layerBlend(inner) !== "normal");
    const isolated = layer.isolated ?? (blends && (layer.opacity * fill < 1 || hasActiveMask(layer)));
    const { collapsed } = layer;
    const group = { ...common, ...(collapsed && { collapsed }), isolated, children: walk(layer.id, inside) };
    if (clips || !fadesThrough(layer)) return [group];
    const units = layerUnits(artboard, layer.id, { doc: design, images });
    return [blendsWithGround(units) ? fadedOneByOne(group) : group];
  }

  function walk(parent: string | null, frame: Frame): FlatLayer[] {
    return clippingSets(childLayers(artboard.layers, parent)).flatMap(([first, ...clipped]) => {
      const base = first.clip ? { ...first, clip: false } : first;
      if (!clipped.length) return base.maskOnly ? [] : flatten(base, frame, false);
      // Drawn effects belong to the base's pixels: what is clipped to these would show in its shadow, too.
      if (clips && !base.maskOnly && !hasActiveEffects(base))
        return [base, ...clipped].flatMap((layer) => flatten(layer, frame, false));
      const contents = descendantLayers(artboard.layers, base.id);
      if (!base.maskOnly && changesClipped(base) && clipped.some(({ hidden }) => !hidden)) {
        if (!base.hidden) lose("Layers became one picture with what is clipped to them", base);
        const inside = clipped.flatMap((layer) => [layer, ...descendantLayers(artboard.layers, layer.id)]);
        return [{ ...entryOf(base), draw: draw(frame, [alone(base), ...contents, ...inside]) }];
      }
      // Cut to the base's shape, and laid down together as the base would be: its Fill fades all of them.
      const fillOpacity = hasActiveEffects(base) ? 1 : (base.fillOpacity ?? 1);
      const solid = fillOpacity < 1 ? { ...base, fillOpacity: 1 } : base;
      const cut = {
        layers: [...frame.layers, alone(solid), ...contents],
        shown: [...frame.shown, ...contents.map(({ id }) => id)],
      };
      const children = [
        ...(base.maskOnly ? [] : flatten({ ...solid, ...plain }, frame, false)),
        ...clipped.flatMap((layer) => flatten(layer, cut, true)),
      ];
      return [{ ...entryOf(base), ...(fillOpacity < 1 && { fillOpacity }), isolated: true, children }];
    });
  }

  const number: FlatPicture = {
    name: "Page number",
    opacity: 1,
    draw: async () => {
      const board = { ...artboard, layers: [] };
      const picture = await renderArtboard(design, board, images, { scale, transparent: true, spill: false });
      return { picture, left: 0, top: 0 };
    },
  };
  await preloadPictures(design, images, [artboard], scale);
  const ground: FlatPicture = {
    name: "Background",
    opacity: 1,
    isGround: true,
    draw: async () => {
      const board = { ...artboard, layers: [] };
      const picture = await renderArtboard(design, board, images, {
        scale,
        spill: false,
        pageNumbers: false,
      });
      return { picture, left: 0, top: 0 };
    },
  };
  const layers = [
    ...(transparent ? [] : [ground]),
    ...walk(null, { layers: [], shown: [] }),
    ...(design.carousel.pageNumbers ? [number] : []),
  ];
  const size = { width: Math.ceil(width * scale), height: Math.ceil(height * scale) };
  const warnings = [...lost].map(([what, names]) => `${what}: ${listNames(names)}.`);
  if (scale < 1) warnings.push(`The copy was scaled down to ${size.width} × ${size.height} px.`);
  return {
    ...size,
    layers,
    warnings,
    drawWhole: () => renderArtboard(design, page, images, { ...heard, scale }),
  };
}

const plain = { opacity: 1, blendMode: "normal", hidden: false } as const;

/** As it looks by itself; how it lies on others stands beside its picture. */
function alone(layer: Layer): Layer {
  const { blendIf: _blendIf, ...rest } = layer;
  return { ...rest, ...plain, isolated: false, clip: false, maskOnly: false };
}

/** Whether a layer does more to what is clipped to it than to cut and fade it as a whole. */
function changesClipped({ effects = {}, fillOpacity = 1, fillGradient }: Layer): boolean {
  const { dropShadow, outerGlow, stroke, innerShadow, innerGlow, bevel } = effects;
  const around = [dropShadow, outerGlow, stroke];
  const within = [innerShadow, innerGlow, bevel, stroke?.position === "outside" ? undefined : stroke];
  // What lies around the layer keeps its strength when its Fill fades the rest.
  return (
    (fillOpacity < 1 ? [...around, ...within] : within).some((effect) => effect?.enabled) ||
    !!fillGradient?.stops.some(({ color }) => color.length > 7)
  );
}

/** Whether any of them blends with more than those below it. */
const blendsWithGround = (units: readonly LayerUnit[]): boolean =>
  units.some(
    ({ layer, bounds }, place) =>
      (layerBlend(layer) !== "normal" || fadesThrough(layer)) &&
      !units.slice(0, place).some((lower) => isSolidBox(lower.layer) && rectContains(lower.bounds, bounds)),
  );

const isSolidBox = (layer: Layer): boolean =>
  (layer.kind === "image" || layer.kind === "shape") &&
  layerBlend(layer) === "normal" &&
  layer.opacity * (layer.fillOpacity ?? 1) >= 1 &&
  !layer.rotation &&
  !hasActiveMask(layer);

/** As near as groups come that can't fade while they let their layers blend with the ground */
const fadedOneByOne = ({ opacity, fillOpacity = 1, ...group }: FlatGroup): FlatGroup => ({
  ...group,
  opacity: 1,
  children: group.children.map((child) => {
    const faded = { ...child, opacity: child.opacity * opacity * fillOpacity };
    return "children" in faded && blendsInside(faded) ? fadedOneByOne(faded) : faded;
  }),
});

const blendsInside = ({ isolated, children }: FlatGroup): boolean =>
  !isolated && children.some((child) => child.blend || ("children" in child && blendsInside(child)));

function plainEntryOf(layer: Layer): FlatEntry {
  const blend = layerBlend(layer);
  return {
    name: layer.name || layer.kind,
    opacity: layer.opacity ?? 1,
    ...(blend !== "normal" && { blend }),
    ...(layer.hidden && { hidden: true }),
  };
}

/** Whole pixels around the bounds; what is wider than a canvas loses what lies farthest from the page. */
function wholePixels({ x, y, w, h }: Rect, scale: number): Rect | null {
  const { side } = canvasLimit;
  const [left, top] = [x, y].map((start) => Math.floor(start * scale));
  const right = Math.ceil((x + w) * scale);
  const bottom = Math.ceil((y + h) * scale);
  const cut = (from: number, to: number) =>
    to - from > side ? Math.min(Math.max(from, 0), to - side) : from;
  const corner = { x: cut(left!, right), y: cut(top!, bottom) };
  const size = { w: Math.min(side, right - corner.x), h: Math.min(side, bottom - corner.y) };
  return size.w > 0 && size.h > 0 ? { ...corner, ...size } : null;
}

const mostNamed = 6;

/** "Sky, Moon and 3 more" */
export const listNames = (names: readonly string[]): string =>
  names.length > mostNamed
    ? `${names.slice(0, mostNamed).join(", ")} and ${names.length - mostNamed} more`
    : names.join(", ");

/** Without the empty edges, down to the faintest pixel; nothing is left of an empty one. */
export function trimLayerCanvas(picture: DecodedPicture): {
  canvas: HTMLCanvasElement | null;
  left: number;
  top: number;
} {
  const canvas = picture instanceof HTMLCanvasElement ? picture : createCanvas(picture.width, picture.height);
  if (canvas !== picture) context2D(canvas).drawImage(picture, 0, 0);
  const bounds = contentBounds(canvas, 0);
  if (!bounds) return { canvas: null, left: 0, top: 0 };
  return { canvas: cutOut(canvas, bounds), left: bounds.x, top: bounds.y };
}
