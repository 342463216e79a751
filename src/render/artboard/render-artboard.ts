import type { Artboard, Design, Rect } from "../../design/records/index.ts";
import { canvasLimit, context2D, createCanvas, cutOut } from "../canvas.ts";
import type { ImageCache } from "../image-cache.ts";
import { gradeWorkersReady, loadGradeWorkerSource } from "../photo/grade-pool.ts";
import { needsGrade, runGradeJobs } from "../photo/graded-picture.ts";
import type { DrawProblem, RenderState } from "../state.ts";
import { fontUsesOf } from "../text/fonts/font-uses.ts";
import { adjustReach } from "./adjust-layer.ts";
import { drawArtboard, drawInSteps, type PlacedUnits, paintedUnits } from "./draw-artboard.ts";
import { layerBox } from "./layer-box.ts";
import { developing } from "./page-changes.ts";
import { boardsShown, picturesOf, preloadPictures, reportCoarseArt } from "./preload.ts";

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
  /** Also what hangs over the page's edges, in a `part` that reaches there */
  readonly beyond?: boolean;
  /** Layers left out, with what is clipped to them */
  readonly skip?: ReadonlySet<string>;
  /** In place of the carousel's own setting */
  readonly pageNumbers?: boolean;
  /** Filled under the layers, also when the artboard is transparent */
  readonly background?: string;
  /** Milliseconds: what countdowns say then; now without it */
  readonly now?: number;
  /** Awaited between the layers of a drawing that nobody waits for */
  readonly pause?: (() => Promise<void> | undefined) | undefined;
  /** Told of layers that could not be drawn as they should */
  readonly onProblem?: (problem: DrawProblem) => void;
}

/** White under a page without a background, for what can't be seen through. */
export const onPaper = ({ transparent }: Artboard): Pick<RenderOptions, "background"> =>
  transparent ? { background: "#ffffff" } : {};

/** A picture of an artboard with everything in it loaded and at full quality, on a new canvas. */
export async function renderArtboard(
  design: Design,
  artboard: Artboard,
  images: ImageCache,
  { part, canvas, ...options }: RenderOptions = {},
): Promise<HTMLCanvasElement> {
  const parts = (whole: Rect) => [part ?? whole];
  let drawn!: HTMLCanvasElement;
  for await (drawn of renderParts(design, artboard, images, { ...options, parts, canvases: [canvas] }));
  return drawn;
}

/** Pixels that are drawn before anybody notices */
const quickPixels = 1_000_000;

/**
 * The same in bands from top to bottom, each on a canvas of its own, for whoever lets the page answer in between.
 * `canvases`: those of an earlier drawing, whose memory is at hand
 */
export const renderBands = (
  design: Design,
  artboard: Artboard,
  images: ImageCache,
  options: Omit<PartOptions, "parts">,
): AsyncGenerator<HTMLCanvasElement, void> =>
  renderParts(design, artboard, images, {
    ...options,
    parts: ({ w, h }, reach) => {
      // What adjustment layers look at around a band is drawn once more for each.
      const high = Math.max(1, Math.floor(quickPixels / w), 4 * reach);
      return Array.from({ length: Math.ceil(h / high) }, (_, band) => {
        const y = band * high;
        return { x: 0, y, w, h: Math.min(high, h - y) };
      });
    },
  });

interface PartOptions extends Omit<RenderOptions, "part" | "canvas"> {
  readonly canvases?: readonly (HTMLCanvasElement | undefined)[];
  /** Of the whole picture, in its device pixels; `reach`: so many rows around a part are drawn with it. */
  readonly parts: (whole: Rect, reach: number) => readonly Rect[];
}

async function* renderParts(
  design: Design,
  artboard: Artboard,
  images: ImageCache,
  {
    size,
    scale = size ? size.width / artboard.width : 1,
    parts,
    background,
    canvases = [],
    pause,
    ...asked
  }: PartOptions,
): AsyncGenerator<HTMLCanvasElement, void> {
  const width = size?.width ?? Math.max(1, Math.ceil(artboard.width * scale));
  const height = size?.height ?? Math.max(1, Math.ceil(artboard.height * scale));
  const state: RenderState = { ...asked, doc: design, images };
  const placed = paintedUnits(artboard, state);
  const reach = adjustmentReach(placed, state, scale);
  const wanted = parts({ x: 0, y: 0, w: width, h: height }, reach.rows);
  // Nothing lies beyond the page, however far a mirror looks.
  const margins = wanted.map(({ x, y, w, h }) => ({
    x: Math.min(reach.columns, Math.max(0, x, width - x - w)),
    y: Math.min(reach.rows, Math.max(0, y, height - y - h)),
  }));
  for (const [place, { x, y }] of margins.entries())
    if (!fitsCanvas(wanted[place]!.w + 2 * x, wanted[place]!.h + 2 * y)) refuse(artboard, scale);
  // Neighbours count when anything of them hangs over.
  const boards = placed.map(({ board }) => board);
  const release = images.pin(picturesOf(design, boardsShown(design, boards)));
  try {
    const standIns = await preloadPictures(design, images, boards, scale, true);
    reportFonts(placed, standIns, state);
    reportCoarseArt(boards, state, scale);
    const [across, down] = [width / artboard.width, height / artboard.height];
    // Without anything to grade, the empty answer still says that this is no drawing for the screen.
    let pregraded: NonNullable<RenderState["pregraded"]> = new Map();
    for (const [place, { x, y, w, h }] of wanted.entries()) {
      const margin = margins[place]!;
      const [wide, high] = [w + 2 * margin.x, h + 2 * margin.y];
      const old = canvases[place];
      const canvas = old?.width === wide && old.height === high ? old : createCanvas(wide, high);
      const context = context2D(canvas);
      if (canvas === old) context.reset();
      context.setTransform(across, 0, 0, down, margin.x - x, margin.y - y);
      context.imageSmoothingQuality = "high";
      pregraded = await gradeFirst(context, artboard, boards, { ...state, pregraded });
      if (background) {
        context.fillStyle = background;
        context.fillRect(0, 0, artboard.width, artboard.height);
      }
      for (const _ of drawInSteps(context, artboard, { ...state, pregraded })) if (pause) await pause();
      yield margin.x || margin.y ? cutOut(canvas, { ...margin, w, h }) : canvas;
    }
  } finally {
    release();
  }
}

/**
 * A first drawing finds out which pictures need grading at which size; the workers then grade all of them at once, but
 * for those that the state has.
 */
async function gradeFirst(
  context: CanvasRenderingContext2D,
  artboard: Artboard,
  boards: readonly Artboard[],
  state: RenderState & Required<Pick<RenderState, "pregraded">>,
): Promise<NonNullable<RenderState["pregraded"]>> {
  const known = state.pregraded;
  if (!boardsShown(state.doc, boards).some((board) => board.layers.some(needsGrade))) return known;
  await loadGradeWorkerSource();
  if (!gradeWorkersReady()) return known;
  const collect: NonNullable<RenderState["collect"]> = new Map();
  drawArtboard(context, artboard, { ...state, collect, onProblem: undefined });
  const { canvas } = context;
  context.save();
  context.resetTransform();
  context.clearRect(0, 0, canvas.width, canvas.height);
  context.restore();
  return collect.size ? new Map([...known, ...(await runGradeJobs(collect))]) : known;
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
function adjustmentReach(placed: readonly PlacedUnits[], state: RenderState, scale: number) {
  const sum = { rows: 0, columns: 0 };
  for (const unit of placed.flatMap(({ units }) => units)) {
    for (const each of developing(unit, state)) {
      const { rows, columns } = adjustReach(each, layerBox(each, unit.board), scale);
      sum.rows += rows;
      sum.columns += columns;
    }
  }
  return sum;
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

/** Pixels that are drawn at a time of a picture that is larger than a canvas */
const bandPixels = 24_000_000;
/** Bands begin on such rows, so that encoders find whole blocks. */
const bandStep = 16;

/**
 * The parts in which a picture has to be drawn, in its own pixels: bands from top to bottom, each of parts side by
 * side. One part in one band, unless it is larger than a canvas.
 */
export function partsToDraw({
  width,
  height,
}: {
  readonly width: number;
  readonly height: number;
}): Rect[][] {
  if (fitsCanvas(width, height)) return [[{ x: 0, y: 0, w: width, h: height }]];
  const high = Math.max(1, Math.floor(bandPixels / width / bandStep)) * bandStep;
  // Parts of the whole width are best: some filters need all of it. Others leave room for what lies around them.
  const columns = width <= canvasLimit.side ? 1 : Math.ceil(width / (0.75 * canvasLimit.side));
  const wide = Math.ceil(width / columns);
  const steps = (length: number, step: number) =>
    Array.from({ length: Math.ceil(length / step) }, (_, index) => index * step);
  return steps(height, high).map((y) =>
    steps(width, wide).map((x) => ({ x, y, w: Math.min(wide, width - x), h: Math.min(high, height - y) })),
  );
}
