import { rectsOverlap } from "../../design/geometry.ts";
import { hasActiveEffects, hasActiveMask } from "../../design/layer-effects.ts";
import { layerBlend } from "../../design/layer-look.ts";
import { descendantLayers } from "../../design/layer-tree.ts";
import type { Artboard, BlendMode, Design, Layer, Rect } from "../../design/records/index.ts";
import { blendIfActive } from "../../render/artboard/blending.ts";
import { drawBackground, paintedUnits } from "../../render/artboard/draw-artboard.ts";
import { drawLayerContent } from "../../render/artboard/draw-content.ts";
import { needsSheet } from "../../render/artboard/draw-layer.ts";
import type { Drawing } from "../../render/artboard/drawing.ts";
import { enterLayerBox, layerBox, layerBoxMatrix } from "../../render/artboard/layer-box.ts";
import {
  imageDrawRect,
  layerArtSource,
  layerPictureSource,
  partDrawn,
  pictureRadius,
} from "../../render/artboard/layer-picture.ts";
import {
  fadesThrough,
  groupNeedsIsolation,
  type LayerUnit,
  layerUnits,
} from "../../render/artboard/layer-units.ts";
import { boardsShown, picturesOf, preloadPictures } from "../../render/artboard/preload.ts";
import { partsToDraw, type RenderOptions, renderArtboard } from "../../render/artboard/render-artboard.ts";
import { context2D, createCanvas, pictureSize } from "../../render/canvas.ts";
import { canvasGradient } from "../../render/gradient.ts";
import type { ImageCache } from "../../render/image-cache.ts";
import { needsGrade } from "../../render/photo/graded-picture.ts";
import type { RenderState } from "../../render/state.ts";
import { isInColour } from "../../render/text/fonts/faces.ts";
import { shownText } from "../../render/text/layout.ts";
import { pictures, sizeBeforeCopying } from "../../store/pictures.ts";
import { matrixFromDom, multiplyMatrix, transformPath } from "../shared/affine.ts";
import { isSolid } from "./is-solid.ts";
import {
  type ClosedPath,
  hasFadingRamp,
  isSeeThrough,
  lookAt,
  type PlacedPicture,
  type Primitive,
  plainLook,
  together,
} from "./primitives.ts";
import { DrawingRecorder, RecordedPath } from "./recorder.ts";
import { recordText } from "./text.ts";

export interface PageOptions extends Pick<RenderOptions, "onProblem"> {
  /** Pixels of pictures that have to be drawn, for one of the artboard's */
  readonly scale: number;
  /** Nothing may be see-through: all up to the topmost thing that is becomes one picture. */
  readonly opaque?: boolean;
  /** Draw no background */
  readonly transparent?: boolean;
  /** For formats whose gradients can't fade: what has one becomes a picture. */
  readonly solidPaints?: boolean;
  /** Those that would look otherwise in the format's colours: what has one becomes a picture with its ground. */
  readonly unlikeBlends?: ReadonlySet<BlendMode>;
}

export interface DrawnPage {
  readonly primitives: readonly Primitive[];
  /** The layers that had to become one picture with others, in whole or in part */
  readonly flattened: readonly Layer[];
  /** Those that became pictures of their own */
  readonly pictured?: readonly Layer[];
}

interface Placed {
  readonly unit: LayerUnit;
  readonly dx: number;
  readonly dy: number;
}

/**
 * Everything that an artboard paints, its neighbours' overhang included, as paths where paths can say it. From the
 * top down: whatever depends on what lies below it takes all of that into its picture.
 */
export async function drawPage(
  design: Design,
  artboard: Artboard,
  images: ImageCache,
  options: PageOptions,
): Promise<DrawnPage> {
  const now = Date.now();
  const state: RenderState = { doc: design, images, now, transparent: !!options.transparent };
  const boards = paintedUnits(artboard, state).map(({ board }) => board);
  const release = images.pin(picturesOf(design, boardsShown(design, boards)));
  try {
    await preloadPictures(design, images, boards, options.scale, true);
    const placed = paintedUnits(artboard, state).flatMap(({ units, dx, dy }) =>
      units.map((unit): Placed => ({ unit, dx, dy })),
    );
    const page: Page = { design, artboard, images, options, state, placed };
    const above: DrawnPage[] = [];
    if (design.carousel.pageNumbers) above.push({ primitives: await numberOf(page), flattened: [] });
    if (options.opaque && above.some(({ primitives }) => primitives.length))
      return flattenedPage(page, placed.length, []);
    for (let place = placed.length - 1; place >= 0; place--) {
      const drawn = await drawPlaced(page, place);
      if (!drawn || (options.opaque && (await anySeeThrough(drawn.primitives))))
        return flattenedPage(page, place + 1, above);
      above.push(drawn);
    }
    const recorder = new DrawingRecorder();
    drawBackground(recorder.context, artboard, state);
    return layTogether([...above, { primitives: recorder.primitives, flattened: [] }]);
  } finally {
    release();
  }
}

interface Page {
  readonly design: Design;
  readonly artboard: Artboard;
  readonly images: ImageCache;
  readonly options: PageOptions;
  readonly state: RenderState;
  readonly placed: readonly Placed[];
}

const layTogether = (fromTheTop: readonly DrawnPage[]): DrawnPage => ({
  primitives: fromTheTop.toReversed().flatMap(({ primitives }) => primitives),
  flattened: fromTheTop.flatMap(({ flattened }) => flattened),
  pictured: fromTheTop.flatMap(({ pictured = [] }) => pictured),
});

const dependsOnGround = ({ layer, clips }: LayerUnit): boolean =>
  layer.kind === "adjust" ||
  fadesThrough(layer) ||
  [layer, ...clips].some(({ blendIf }) => blendIfActive(blendIf));

const layerIDs = (placed: readonly Placed[]): Set<string> => new Set(placed.map(({ unit }) => unit.layer.id));

/** The lowest `count` units with the background as a picture, and the layers above it as they are. */
async function flattenedPage(page: Page, count: number, above: readonly DrawnPage[]): Promise<DrawnPage> {
  const { design, artboard, options, placed } = page;
  const primitives = await drawPicture(page, {
    skip: layerIDs(placed.slice(count)),
    transparent: !!options.transparent,
    pageNumbers: design.carousel.pageNumbers && count === placed.length && !above.length,
    ...(options.opaque && artboard.transparent && { background: "#ffffff" }),
  });
  return layTogether([...above, { primitives, flattened: layersOf(placed.slice(0, count)) }]);
}

const layersOf = (placed: readonly Placed[]): Layer[] =>
  placed.flatMap(({ unit }) => {
    const shown = [unit.layer, ...unit.clips];
    return [...shown, ...shown.flatMap(({ id }) => descendantLayers(unit.board.layers, id))];
  });

interface DrawnPicture extends PlacedPicture {
  readonly picture: HTMLCanvasElement;
}

/** Part of the page as the renderer draws it; several pictures where one canvas can't hold it */
async function drawPicture(
  { design, artboard, images, options }: Page,
  asked: RenderOptions,
  bounds: Rect = { x: 0, y: 0, w: artboard.width, h: artboard.height },
): Promise<DrawnPicture[]> {
  const { scale, onProblem } = options;
  const left = Math.max(0, Math.floor(bounds.x * scale));
  const top = Math.max(0, Math.floor(bounds.y * scale));
  const width = Math.min(Math.ceil(artboard.width * scale), Math.ceil((bounds.x + bounds.w) * scale)) - left;
  const height = Math.min(Math.ceil(artboard.height * scale), Math.ceil((bounds.y + bounds.h) * scale)) - top;
  if (width <= 0 || height <= 0) return [];
  const drawn: DrawnPicture[] = [];
  for (const { x, y, w, h } of partsToDraw({ width, height }).flat()) {
    const part = { x: left + x, y: top + y, w, h };
    const picture = await renderArtboard(design, artboard, images, {
      scale,
      ...asked,
      part,
      ...(onProblem && { onProblem }),
    });
    const matrix = [w / scale, 0, 0, h / scale, part.x / scale, part.y / scale] as const;
    drawn.push({ ...plainLook, kind: "picture", matrix, size: { w, h }, picture });
  }
  return drawn;
}

const numberOf = (page: Page): Promise<PlacedPicture[]> =>
  drawPicture(page, { skip: layerIDs(page.placed), transparent: true });

/** A unit and whatever has to be drawn with it; null when that is all that lies below. */
async function drawPlaced(page: Page, place: number): Promise<DrawnPage | null> {
  const placed = page.placed[place];
  if (dependsOnGround(placed.unit)) return null;
  if (blendsUnlike(page, placed.unit.layer)) return drawWithGround(page, place);
  return drawUnit(page, placed);
}

const blendsUnlike = ({ options }: Page, layer: Layer): boolean =>
  !!options.unlikeBlends?.has(layerBlend(layer));

/** A unit as it looks on what lies below it. The picture ends where the unit does: beside it, paths stay paths. */
async function drawWithGround(page: Page, place: number): Promise<DrawnPage> {
  const { placed, options } = page;
  const bounds = placedBounds(placed[place]);
  const primitives = await drawPicture(
    page,
    { skip: layerIDs(placed.slice(place + 1)), transparent: !!options.transparent, pageNumbers: false },
    bounds,
  );
  const shapes = await drawAlone(page, placed[place]);
  for (const [index, { picture }] of primitives.entries()) cutToShape(picture, shapes[index].picture);
  const below = placed.slice(0, place).filter((other) => rectsOverlap(placedBounds(other), bounds));
  return { primitives, flattened: layersOf([...below, placed[place]]) };
}

/** Keeps whole what the shape covers in part: its colours have the ground in them already. */
function cutToShape(picture: HTMLCanvasElement, shape: HTMLCanvasElement): void {
  const spare = createCanvas(shape.width, shape.height);
  let [from, to] = [shape, spare];
  // Laid over itself, what shows through is squared.
  for (let time = 0; time < 8; time++) {
    const context = context2D(to);
    context.reset();
    context.drawImage(from, 0, 0);
    context.drawImage(from, 0, 0);
    [from, to] = [to, from];
  }
  const cut = context2D(picture);
  cut.resetTransform();
  cut.globalCompositeOperation = "destination-in";
  cut.drawImage(from, 0, 0);
}

const placedBounds = ({ unit: { bounds }, dx, dy }: Placed): Rect => ({
  ...bounds,
  x: bounds.x + dx,
  y: bounds.y + dy,
});

function drawAlone(page: Page, placed: Placed): Promise<DrawnPicture[]> {
  const skip = layerIDs(page.placed);
  skip.delete(placed.unit.layer.id);
  return drawPicture(page, { skip, transparent: true, pageNumbers: false }, placedBounds(placed));
}

/** Null for what is see-through anyway where nothing may be */
async function drawUnit(page: Page, placed: Placed): Promise<DrawnPage | null> {
  const { unit, dx, dy } = placed;
  const drawn = await recordUnit(page, unit, dx, dy);
  if (drawn) return { primitives: drawn, flattened: [] };
  if (page.options.opaque && !mayBeSolid(unit)) return null;
  const pictures = await drawAlone(page, placed);
  const primitives = pictures.map((picture) => ({ ...picture, blend: layerBlend(unit.layer) }));
  return { primitives, flattened: [], pictured: layersOf([placed]) };
}

const mayBeSolid = ({ layer, clips }: LayerUnit): boolean =>
  layer.kind === "image" &&
  layer.opacity >= 1 &&
  !clips.length &&
  !needsSheet(layer) &&
  !hasActiveMask(layer);

/** A unit as paths and whole pictures, or null when they can't say it. */
async function recordUnit(
  page: Page,
  unit: LayerUnit,
  dx: number,
  dy: number,
): Promise<readonly Primitive[] | null> {
  const { layer, clips } = unit;
  if (dependsOnGround(unit) || [layer, ...clips].some((each) => blendsUnlike(page, each))) return null;
  const base = await recordLayer(page, unit, dx, dy);
  if (!base || !clips.length) return base && together(base, layer.opacity, layerBlend(layer));
  const [shape] = base;
  // What is clipped to a layer shows inside its one plain shape, and as strongly as that does.
  if (base.length !== 1 || shape.kind !== "path" || shape.stroke || isSeeThrough(shape)) return null;
  if (clips.some(({ kind }) => kind === "adjust")) return null;
  const frame: ClosedPath = { path: shape.path, rule: shape.rule };
  const inside: Primitive[] = [];
  for (const clip of clips) {
    const inner = await recordLayer(page, { ...unit, layer: clip, clips: [] }, dx, dy);
    if (!inner) return null;
    const laid = together(onTheirOwn(inner), clip.opacity, layerBlend(clip));
    inside.push(...laid.map((each) => ({ ...each, clips: [...shape.clips, frame, ...each.clips] })));
  }
  const hidden = unit.shapeOnly || layer.maskOnly;
  return together(hidden ? onTheirOwn(inside) : [shape, ...inside], layer.opacity, layerBlend(layer));
}

/** Blending ends with these: only a group of their own can say that. */
const onTheirOwn = (children: readonly Primitive[]): readonly Primitive[] =>
  children.some(({ blend }) => blend !== "normal") ? [{ ...plainLook, kind: "group", children }] : children;

/** Without the layer's own opacity and blending */
async function recordLayer(
  page: Page,
  unit: LayerUnit,
  dx: number,
  dy: number,
): Promise<readonly Primitive[] | null> {
  const { layer, board, depth } = unit;
  if (layer.kind === "group") {
    if (hasActiveMask(layer) || hasActiveEffects(layer) || (layer.fillOpacity ?? 1) < 1) return null;
    const children: Primitive[] = [];
    for (const child of layerUnits(board, layer.id, page.state, depth + 1)) {
      const drawn = await recordUnit(page, child, dx, dy);
      if (!drawn) return null;
      children.push(...drawn);
    }
    return groupNeedsIsolation(layer) ? onTheirOwn(children) : children;
  }
  if (needsSheet(layer) || layer.brush) return null;
  const box = layerBox(layer, board);
  if (layer.kind === "image") return recordPicture(page, layer, board, dx, dy);
  const recorder = new DrawingRecorder();
  recorder.translate(dx, dy);
  enterLayerBox(recorder.context, layer, box);
  try {
    if (layer.kind === "text") {
      const shownIn = { design: page.design, now: page.state.now };
      if (isInColour(shownText(layer, shownIn))) return null;
      const gradient =
        layer.fillGradient && canvasGradient(recorder.context, layer.fillGradient, 0, 0, box.w, box.h);
      await recordText(recorder, layer, box.w, box.h, shownIn, gradient ?? null);
    } else drawLayerContent(recorder.context, layer, box.w, box.h, page.state as Drawing);
    const fades = page.options.solidPaints && recorder.primitives.some(hasFadingRamp);
    return fades ? null : recorder.primitives;
  } catch {
    // Shadows, missing outlines and the like: the renderer draws it.
    return null;
  }
}

/** A picture that shows what its file holds, cut by its frame. */
async function recordPicture(
  { design, images, options }: Page,
  layer: Layer,
  board: Artboard,
  dx: number,
  dy: number,
): Promise<readonly Primitive[] | null> {
  if (layer.quad || layer.smart || layer.paint || needsGrade(layer) || hasActiveMask(layer)) return null;
  const source = layerPictureSource(layer, design);
  const { w, h } = layerBox(layer, board);
  // A small copy tells the size as well.
  const shown = images.get(source, partDrawn(w * options.scale, h * options.scale, layer));
  if (!source || !shown) return null;
  const size = sizeBeforeCopying(shown) ?? pictureSize(shown);
  const usual = imageDrawRect(size, w, h, layer);
  const sharp = images.sharp(layerArtSource(layer, design), (usual.w * options.scale) / size.w);
  const rect = sharp ? imageDrawRect(pictureSize(sharp), w, h, layer) : usual;
  const file = sharp ? undefined : await pictures.blob(source).catch(() => undefined);
  // Drawings have no pixels of their own.
  if (file?.type.includes("svg")) return null;
  const [a, b, c, d, e, f] = matrixFromDom(layerBoxMatrix(layer, layerBox(layer, board)));
  const place = [a, b, c, d, e + dx, f + dy] as const;
  const frame = new RecordedPath();
  const radius = pictureRadius(layer, w, h);
  if (radius) frame.roundRect(0, 0, w, h, radius);
  else frame.rect(0, 0, w, h);
  const inside = rect.x >= -0.01 && rect.y >= -0.01 && rect.w <= w + 0.02 && rect.h <= h + 0.02;
  return [
    {
      ...plainLook,
      kind: "picture",
      matrix: multiplyMatrix(place, [rect.w, 0, 0, rect.h, rect.x, rect.y]),
      size: sharp ? pictureSize(sharp) : size,
      picture: sharp ?? source,
      clips: inside && !radius ? [] : [{ path: transformPath(frame.segments, place), rule: "nonzero" }],
      ...(file && { file }),
    },
  ];
}

async function anySeeThrough(primitives: readonly Primitive[]): Promise<boolean> {
  if (primitives.some(isSeeThrough)) return true;
  for (const primitive of primitives)
    if (primitive.kind === "picture" && primitive.file?.type !== "image/jpeg")
      if (!(await lookAt(primitive, isSolid))) return true;
  return false;
}
