import type { Artboard, Design, Rect } from "../../design/records/index.ts";
import { canvasLimit, context2D, createCanvas } from "../canvas.ts";
import type { ImageCache } from "../image-cache.ts";
import { gradeWorkersReady, loadGradeWorkerSource } from "../photo/grade-pool.ts";
import { needsGrade, runGradeJobs } from "../photo/graded-picture.ts";
import type { DrawProblem, RenderState } from "../state.ts";
import { fontUsesOf } from "../text/fonts/font-uses.ts";
import { adjustReach } from "./adjust-layer.ts";
import { drawArtboard, type PlacedUnits, paintedUnits } from "./draw-artboard.ts";
import { boardsShown, picturesOf, preloadPictures } from "./preload.ts";

export interface RenderOptions {
  /** Device pixels per artboard pixel */
  readonly scale?: number;
  /** Device pixels of the canvas in place of `scale`, where a file must have exactly these */
  readonly size?: { readonly width: number; readonly height: number };
  /** Only this part of the whole picture, in its device pixels: see `partsToDraw` */
  readonly part?: Rect;
  /** Draw on this one where it has the right size; its memory is at hand. */
  readonly canvas?: HTMLCanvasElement | undefined;
  /** Draw no background */
  readonly transparent?: boolean;
  /** false: leave out what hangs over from neighbouring artboards */
  readonly spill?: boolean;
  /** Draw only these layers, without background and neighbours */
  readonly only?: ReadonlySet<string>;
  /** Filled under the layers, also when the artboard is transparent */
  readonly background?: string;
  /** Told of layers that could not be drawn as they should */
  readonly onProblem?: (problem: DrawProblem) => void;
}

/** A picture of an artboard with everything in it loaded and at full quality, on a new canvas. */
export async function renderArtboard(
  design: Design,
  artboard: Artboard,
  images: ImageCache,
  {
    size,
    scale = size ? size.width / artboard.width : 1,
    part,
    background,
    canvas: old,
    ...asked
  }: RenderOptions = {},
): Promise<HTMLCanvasElement> {
  const width = size?.width ?? Math.max(1, Math.ceil(artboard.width * scale));
  const height = size?.height ?? Math.max(1, Math.ceil(artboard.height * scale));
  const wanted = part ?? { x: 0, y: 0, w: width, h: height };
  if (!fitsCanvas(wanted.w, wanted.h)) refuse(artboard, scale);
  const state: RenderState = { ...asked, doc: design, images };
  const placed = paintedUnits(artboard, state);
  // Neighbours count when anything of them hangs over.
  const boards = placed.map(({ board }) => board);
  const release = images.pin(picturesOf(design, boardsShown(design, boards)));
  try {
    const standIns = await preloadPictures(design, images, boards, scale);
    reportFonts(placed, standIns, state);
    const cut = wanted.w < width || wanted.h < height;
    const margin = cut ? adjustmentMargin(placed, scale) : 0;
    if (!fitsCanvas(wanted.w + 2 * margin, wanted.h + 2 * margin)) refuse(artboard, scale);
    const [wide, high] = [wanted.w + 2 * margin, wanted.h + 2 * margin];
    const canvas = old?.width === wide && old.height === high ? old : createCanvas(wide, high);
    const context = context2D(canvas);
    if (canvas === old) context.reset();
    const [across, down] = [width / artboard.width, height / artboard.height];
    context.setTransform(across, 0, 0, down, margin - wanted.x, margin - wanted.y);
    context.imageSmoothingQuality = "high";
    const pregraded = await gradeFirst(context, artboard, boards, state);
    if (background) {
      context.fillStyle = background;
      context.fillRect(0, 0, artboard.width, artboard.height);
    }
    drawArtboard(context, artboard, { ...state, pregraded });
    return margin ? cutMargin(canvas, margin) : canvas;
  } finally {
    release();
  }
}

/** A first drawing finds out which pictures need grading at which size; the workers then grade all of them at once. */
async function gradeFirst(
  context: CanvasRenderingContext2D,
  artboard: Artboard,
  boards: readonly Artboard[],
  state: RenderState,
): Promise<NonNullable<RenderState["pregraded"]>> {
  // Without anything to grade, the empty answer still says that this is no drawing for the screen.
  const none = new Map<string, HTMLCanvasElement>();
  if (!boardsShown(state.doc, boards).some((board) => board.layers.some(needsGrade))) return none;
  await loadGradeWorkerSource();
  if (!gradeWorkersReady()) return none;
  const collect: NonNullable<RenderState["collect"]> = new Map();
  drawArtboard(context, artboard, { ...state, collect, onProblem: undefined });
  const { canvas } = context;
  context.save();
  context.resetTransform();
  context.clearRect(0, 0, canvas.width, canvas.height);
  context.restore();
  return collect.size ? runGradeJobs(collect) : none;
}

function reportFonts(placed: readonly PlacedUnits[], standIns: readonly string[], state: RenderState): void {
  if (!standIns.length || !state.onProblem) return;
  for (const layer of placed.flatMap(({ board }) => board.layers)) {
    const missing = fontUsesOf(layer, { design: state.doc }).find((use) =>
      standIns.includes(use.fontFamily ?? ""),
    );
    if (!missing || layer.hidden) continue;
    const message = `The font “${missing.fontFamily}” is missing: another one is drawn in its place.`;
    state.onProblem({ layerID: layer.id, kind: "missing-font", message });
  }
}

/** Adjustment layers look at their surroundings, also across the edge of a part. */
function adjustmentMargin(placed: readonly PlacedUnits[], scale: number): number {
  let margin = 0;
  for (const unit of placed.flatMap(({ units }) => units)) {
    for (const each of [unit.layer, ...unit.clips]) {
      if (each.kind === "adjust") margin += adjustReach(each, unit.board, scale);
    }
  }
  return margin;
}

function cutMargin(canvas: HTMLCanvasElement, margin: number): HTMLCanvasElement {
  const cut = createCanvas(canvas.width - 2 * margin, canvas.height - 2 * margin);
  context2D(cut).drawImage(canvas, -margin, -margin);
  return cut;
}

/** A canvas beyond the limit would stay blank without an error. */
const fitsCanvas = (width: number, height: number): boolean =>
  Math.max(width, height) <= canvasLimit.side && width * height <= canvasLimit.area;

function refuse({ width, height }: Artboard, scale: number): never {
  const percent = Math.floor(largestScale(width, height) * 100);
  throw new Error(
    `This page is too large to draw at ${Math.round(scale * 100)} %. The largest possible is ${percent} %.`,
  );
}

function largestScale(width: number, height: number): number {
  const side = canvasLimit.side / Math.max(width, height);
  return Math.min(side, Math.sqrt(canvasLimit.area / (width * height)));
}

const partSide = 8192;

/**
 * The parts in which a picture has to be drawn, in its device pixels: one, unless it is larger than a canvas. For
 * formats that can lay several pictures side by side.
 */
export function partsToDraw({ width, height }: Artboard, scale: number): Rect[] {
  const whole = { x: 0, y: 0, w: Math.ceil(width * scale), h: Math.ceil(height * scale) };
  if (fitsCanvas(whole.w, whole.h)) return [whole];
  const parts: Rect[] = [];
  for (let y = 0; y < whole.h; y += partSide) {
    for (let x = 0; x < whole.w; x += partSide) {
      parts.push({ x, y, w: Math.min(partSide, whole.w - x), h: Math.min(partSide, whole.h - y) });
    }
  }
  return parts;
}
