import type { Artboard, Design } from "../../design/records/index.ts";
import { canvasLimit, context2D, createCanvas } from "../canvas.ts";
import type { ImageCache } from "../image-cache.ts";
import { gradeWorkersReady, loadGradeWorkerSource } from "../photo/grade-pool.ts";
import { needsGrade, runGradeJobs } from "../photo/graded-picture.ts";
import type { DrawProblem, RenderState } from "../state.ts";
import { drawArtboard, paintedUnits } from "./draw-artboard.ts";
import { boardsShown, picturesOf, preloadPictures } from "./preload.ts";

export interface RenderOptions {
  /** Device pixels per artboard pixel */
  readonly scale?: number;
  /** Device pixels of the canvas in place of `scale`, where a file must have exactly these */
  readonly size?: { readonly width: number; readonly height: number };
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
  options: RenderOptions = {},
): Promise<HTMLCanvasElement> {
  const { size, scale = size ? size.width / artboard.width : 1, background, ...asked } = options;
  refuseTooLarge(artboard, scale);
  const state: RenderState = { ...asked, doc: design, images };
  // Neighbours count when anything of them hangs over.
  const boards = paintedUnits(artboard, state).map(({ board }) => board);
  const release = images.pin(picturesOf(design, boardsShown(design, boards)));
  try {
    await preloadPictures(design, images, boards, scale);
    const canvas = createCanvas(
      size?.width ?? artboard.width * scale,
      size?.height ?? artboard.height * scale,
    );
    const context = context2D(canvas);
    context.scale(canvas.width / artboard.width, canvas.height / artboard.height);
    context.imageSmoothingQuality = "high";
    const pregraded = await gradeFirst(context, artboard, boards, state);
    if (background) {
      context.fillStyle = background;
      context.fillRect(0, 0, artboard.width, artboard.height);
    }
    drawArtboard(context, artboard, pregraded ? { ...state, pregraded } : state);
    return canvas;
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
): Promise<RenderState["pregraded"]> {
  const graded = boardsShown(state.doc, boards).some((board) => board.layers.some(needsGrade));
  if (!graded) return undefined;
  await loadGradeWorkerSource();
  if (!gradeWorkersReady()) return undefined;
  const collect: NonNullable<RenderState["collect"]> = new Map();
  drawArtboard(context, artboard, { ...state, collect, onProblem: undefined });
  const { canvas } = context;
  context.save();
  context.resetTransform();
  context.clearRect(0, 0, canvas.width, canvas.height);
  context.restore();
  return collect.size ? runGradeJobs(collect) : undefined;
}

/** A canvas beyond the limit would stay blank without an error. */
function refuseTooLarge({ width, height }: Artboard, scale: number): void {
  const largest = largestScale(width, height);
  if (scale <= largest) return;
  const percent = Math.floor(largest * 100);
  throw new Error(
    `This page is too large to draw at ${Math.round(scale * 100)} %. The largest possible is ${percent} %.`,
  );
}

export function largestScale(width: number, height: number): number {
  const side = canvasLimit.side / Math.max(width, height);
  return Math.min(side, Math.sqrt(canvasLimit.area / (width * height)));
}
