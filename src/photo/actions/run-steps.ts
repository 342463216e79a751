/*
 * Carries out an action's steps one after another on a design's active artboard. Each step type
 * has a runner that takes the design left by the previous step and returns the next one, so later
 * steps see earlier results, such as a page already cropped. Files leave by another path: the
 * export runner appends them to a list shared through the run and returns the design as it was.
 * Layer places and sizes are percentages of the page, whereas page sides, margins and font sizes
 * are pixels, hence the conversions in several runners.
 */
import { newID } from "../../base/id.ts";
import { defaultAdjustments } from "../../design/adjustments.ts";
import { activeArtboard, updateArtboard, updateArtboardLayers } from "../../design/document.ts";
import { createLayer } from "../../design/layer-factory.ts";
import { childLayers, fitGroupsToChildren } from "../../design/layer-tree.ts";
import { applyArtboardCrop, makeRoom } from "../../design/operations/artboards.ts";
import { insertLayers, moveLayersBy, updateLayers } from "../../design/operations/layers.ts";
import { scaleLayerStyle } from "../../design/operations/style-scale.ts";
import { reflowTextLayer } from "../../design/operations/text-reflow.ts";
import { flipLayers, layersBounds } from "../../design/operations/transform.ts";
import { pageSide } from "../../design/page-side.ts";
import type { Adjustments, Artboard, Design, Layer } from "../../design/records/index.ts";
import { refuseTooLarge } from "../../formats/export/export-artboards.ts";
import { exportJobs } from "../../formats/export/plan.ts";
import { exportFormat, newExportRow } from "../../formats/export/rows.ts";
import type { ImageCache } from "../../render/image-cache.ts";
import { waitForFonts } from "../../render/text/fonts/faces.ts";
import { startText } from "../../render/text/start.ts";
import { withBackgroundRemovalMask } from "../cut-out/background-mask.ts";
import { computeBackgroundMask } from "../cut-out/cut-out.ts";
import { type Action, type StepOf, type StepType, stepKinds } from "./steps.ts";

/** A file made by an export step. It is drawn already; encoding may go on while the next one is drawn. */
export interface StepOutput {
  readonly suffix: string;
  readonly ext: string;
  readonly width: number;
  readonly height: number;
  readonly blob: Promise<Blob>;
}

/**
 * What runners get besides the design and the step. The same `outputs` array goes to each step, so
 * exported files gather in step order.
 */
interface Run {
  readonly images: ImageCache;
  readonly signal?: AbortSignal | undefined;
  readonly outputs: StepOutput[];
  readonly spare?: HTMLCanvasElement[] | undefined;
}

type Runner<Type extends StepType> = (
  design: Design,
  step: StepOf<Type>,
  run: Run,
) => Design | Promise<Design>;

export interface ActionEvents {
  /** Before each step, with its display name */
  onStep?(name: string): void;
  readonly signal?: AbortSignal;
  /** Canvases that one run leaves to the next */
  readonly spare?: HTMLCanvasElement[];
}

/** Does to the active artboard what the steps say. A step that fails ends the run with a sentence. */
export async function runActionSteps(
  design: Design,
  { steps }: Pick<Action, "steps">,
  images: ImageCache,
  { onStep, signal, spare }: ActionEvents = {},
): Promise<{ readonly doc: Design; readonly outputs: readonly StepOutput[] }> {
  const outputs: StepOutput[] = [];
  let doc = design;
  for (const step of steps) {
    // Cancelling is noticed between steps, and background removal also gets the signal. It rejects
    // the whole run, so neither the changed design nor earlier outputs are returned.
    signal?.throwIfAborted();
    onStep?.(stepKinds[step.type].name);
    // The cast is needed because TypeScript cannot tie the runner looked up to the type of this
    // step. Awaiting lets plain and asynchronous runners be mixed.
    doc = await (runners[step.type] as Runner<StepType>)(doc, step, { images, signal, outputs, spare });
  }
  const { id } = activeArtboard(doc);
  return {
    doc: makeRoom(updateArtboardLayers(doc, id, fitGroupsToChildren), activeArtboard(design)),
    outputs,
  };
}

/** Asked anew before each step: an earlier one may have brought layers. */
const photosOf = ({ layers }: Artboard): readonly Layer[] =>
  layers.filter(({ kind, smart, licenceLocked }) => kind === "image" && !smart && !licenceLocked);

const adjustPhotos = (
  design: Design,
  change: (own: Adjustments, layer: Layer) => Pick<Layer, "adjustments" | "filters">,
): Design => {
  const board = activeArtboard(design);
  const ids = photosOf(board).map(({ id }) => id);
  // Defaults go beneath the photo's own values, so `change` starts from a full set even for a
  // photo that was never adjusted.
  return updateLayers(design, board.id, ids, (layer) =>
    change({ ...defaultAdjustments(), ...layer.adjustments }, layer),
  );
};

const runners: { readonly [Type in StepType]: Runner<Type> } = {
  "photo-edits": (design, { adjustments, filters }) =>
    adjustPhotos(design, ({ locals, ...own }) => {
      // The step's local adjustments are dropped and the photo's own are put back. A `filters`
      // list in the step takes effect even when empty; new ids keep the copies on several photos
      // apart.
      const { locals: _, ...edits } = adjustments;
      return {
        adjustments: { ...own, ...edits, ...(locals && { locals }) },
        ...(filters && { filters: filters.map((filter) => ({ ...filter, id: newID() })) }),
      };
    }),

  look: (design, { look, amount }) =>
    adjustPhotos(design, (own) => ({ adjustments: { ...own, look, lookAmount: amount } })),

  grayscale: (design) => adjustPhotos(design, (own) => ({ adjustments: { ...own, grayscale: 100 } })),

  async "remove-bg"(design, _step, { signal }) {
    const board = activeArtboard(design);
    let cut = design;
    for (const photo of photosOf(board)) {
      // Each mask is computed from the design as the step found it, while the results gather in
      // `cut`. A failure midway throws, and the partial result is dropped with it.
      const mask = await computeBackgroundMask(board, photo, design, undefined, signal);
      cut = updateLayers(cut, board.id, [photo.id], (layer) => withBackgroundRemovalMask(layer, mask));
    }
    return updateArtboard(cut, board.id, (artboard) => ({ ...artboard, transparent: true }));
  },

  "crop-ratio"(design, { ratio }) {
    const { id: boardID, width, height } = activeArtboard(design);
    // Finds the largest rectangle of this ratio within the page. 1000×800 at ratio 1 gives
    // 800×800, moved in by 100 from the left; at ratio 2 it gives 1000×500, moved down by 150.
    const w = Math.round(Math.min(width, height * ratio));
    const h = Math.round(Math.min(height, width / ratio));
    const [x, y] = [Math.round((width - w) / 2), Math.round((height - h) / 2)];
    return applyArtboardCrop(design, { boardID, x, y, w, h });
  },

  resize(design, { mode, size }) {
    const { id, width, height } = activeArtboard(design);
    // The side that `size` stands for. Both sides are then scaled by `size / side`, so proportions
    // stay: 1000×800 with a width of 500 becomes 500×400.
    const side = { "long-edge": Math.max(width, height), width, height }[mode];
    return resizeArtboardScaled(design, id, (width * size) / side, (height * size) / side);
  },

  border(design, { size, color }) {
    const board = activeArtboard(design);
    const margin = Math.round((Math.min(board.width, board.height) * size) / 100);
    // A crop with a negative origin enlarges the page. For 1000×800 and 4% the margin is 32, which
    // gives 1064×864 starting at −32.
    const page = { x: -margin, y: -margin, w: board.width + 2 * margin, h: board.height + 2 * margin };
    const grown = applyArtboardCrop(design, { boardID: board.id, ...page });
    const painted = updateArtboard(grown, board.id, (artboard) => ({
      ...artboard,
      background: color,
      backgroundAlt: color,
      gradient: false,
      transparent: false,
    }));
    // `board` is the page before it grew. Measured against the grown page, a layer hanging over by
    // less than the margin would go unnoticed. With a margin of 0 there is nothing to frame.
    return margin && hangsOver(board)
      ? insertLayers(painted, board.id, [frameLayer(activeArtboard(painted), margin, color)])
      : painted;
  },

  async watermark(design, { text, position, size, opacity, color, font }) {
    const board = activeArtboard(design);
    const fontSize = Math.max(8, (board.width * size) / 100);
    // Text engine and font must be ready before the layer is measured below, since its measured
    // width and height decide where it is placed.
    await startText();
    await waitForFonts([{ fontFamily: font, text }]);
    const layer = createLayer("text", {
      name: "Watermark",
      text,
      color,
      opacity,
      fontSize,
      fontFamily: font,
      textSizing: "auto",
      textAlign: position.endsWith("r") ? "right" : position === "c" ? "center" : "left",
      x: 0,
      y: 0,
      w: 30,
      h: 5,
      effects: {
        dropShadow: {
          enabled: true,
          color: "#000000",
          opacity: 0.35,
          angle: 90,
          distance: Math.max(1, 0.04 * fontSize),
          blur: Math.max(2, 0.2 * fontSize),
          spread: 0,
        },
      },
    });
    const { w, h } = reflowTextLayer(layer, board, design);
    // The same distance from both edges, in percent of either side
    const across = 3;
    // On a 1000×800 page, 3% across is 30 px, and the same 30 px are 3.75% of the height.
    const down = (3 * board.width) / board.height;
    const x = position === "c" ? 50 - w / 2 : position.endsWith("r") ? 100 - across - w : across;
    const y = position === "c" ? 50 - h / 2 : position.startsWith("b") ? 100 - down - h : down;
    return insertLayers(design, board.id, [{ ...layer, x, y, w, h }]);
  },

  flip(design, { axis }) {
    const board = activeArtboard(design);
    const ids = childLayers(board.layers, null).map(({ id }) => id);
    const bounds = layersBounds(board, ids);
    if (!bounds) return design;
    // Layers are mirrored about their own middle; what a crop hides would come into view.
    const aside = 2 * (board.x + board.width / 2 - (bounds.x + bounds.w / 2));
    const down = 2 * (board.y + board.height / 2 - (bounds.y + bounds.h / 2));
    // Mirroring in place and then moving by twice the distance between the two middles amounts to
    // mirroring about the page's middle. On a page 1000 wide at x 0, content centred at 600 moves
    // by −200 to 400.
    const flipped = flipLayers(design, board.id, ids, axis);
    return moveLayersBy(flipped, board.id, ids, axis === "x" ? aside : 0, axis === "y" ? down : 0);
  },

  async export(design, { format, quality, longEdge, suffix }, { images, outputs, spare }) {
    const board = activeArtboard(design);
    // A `longEdge` of 0 keeps the page's size. Otherwise the page may also be enlarged, at most
    // eightfold: 500 px with a long edge of 8000 stops at 4000.
    const scale = longEdge ? Math.min(8, longEdge / Math.max(board.width, board.height)) : 1;
    const options = {
      boards: [board.id],
      assets: [],
      rows: [{ ...newExportRow(format), scale, quality }],
      prefix: "",
      numbered: false,
      pdf: { onePDF: false, cropMarks: false },
      credits: false,
    };
    const [job] = exportJobs(design, options);
    refuseTooLarge(job);
    let missing = "";
    const writing = await exportFormat(format).write({
      design,
      job,
      options,
      images,
      spare,
      scaleOf: () => scale,
      onProgress: () => {},
      onProblem: ({ kind, message }) => {
        // Keeps the first message and lets missing fonts pass. The error is thrown once drawing is
        // over and before the file joins the outputs, so a picture with gaps is not delivered.
        if (kind !== "missing-font") missing ||= message;
      },
    });
    const blob = writing.file.then((file) => file.blob);
    // Whoever asks for the file hears of its failure; until then nobody may be listening.
    blob.catch(() => undefined);
    if (missing) throw new Error(missing);
    const { width, height } = job;
    outputs.push({ suffix, ext: format, width, height, blob });
    return design;
  },
};

/** The whole page in another size, with everything on it */
export function resizeArtboardScaled(design: Design, id: string, width: number, height: number): Design {
  return updateArtboard(design, id, ({ print: _, ...board }) => {
    // Styles have one scale for both directions, so the geometric mean is taken: doubling both
    // sides gives 2, while doubling one and halving the other gives 1. Layer places need no
    // change, being percentages.
    const factor = Math.sqrt((width / board.width) * (height / board.height));
    return {
      ...board,
      width: pageSide(width),
      height: pageSide(height),
      layers: board.layers.map((layer) => ({ ...layer, ...scaleLayerStyle(layer, factor) })),
    };
  });
}

/** Whether something lies beyond the page's edges, by more than a rounding */
function hangsOver(board: Artboard): boolean {
  const bounds = layersBounds(
    board,
    board.layers.map(({ id }) => id),
  );
  if (!bounds) return false;
  // Bounds count from the same origin as the artboard, so its position is subtracted first. The
  // smallest of the four gaps to the edges decides, and a negative gap means that something sticks
  // out.
  const [left, top] = [bounds.x - board.x, bounds.y - board.y];
  return Math.min(left, top, board.width - left - bounds.w, board.height - top - bounds.h) < -0.5;
}

/** The border as a layer over all others, where the page's own colour would show what had been cropped away. */
function frameLayer({ width, height }: Artboard, margin: number, color: string): Layer {
  const box = (x: number, y: number) => ({
    closed: true,
    nodes: [
      { x, y },
      { x: 100 - x, y },
      { x: 100 - x, y: 100 - y },
      { x, y: 100 - y },
    ],
  });
  // The hole is inset by the margin in percent of each side of the grown page: 32 px are about 3%
  // of 1064 but 3.7% of 864. Both outlines run the same way round, so the even-odd rule is what
  // leaves the middle open.
  const inner = box((100 * margin) / width, (100 * margin) / height);
  return createLayer("vector", {
    name: "Border",
    x: 0,
    y: 0,
    w: 100,
    h: 100,
    fill: color,
    stroke: "none",
    strokeWidth: 0,
    path: { contours: [box(0, 0), inner], fillRule: "evenodd" },
  });
}
