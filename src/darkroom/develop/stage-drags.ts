import { clamp } from "../../base/maths.ts";
import { handlesOf, type MaskHandle } from "../../canvas/tools/local/mask-marks.tsx";
import { pointDistance } from "../../design/points.ts";
import type { LocalAdjustment, Point } from "../../design/records/index.ts";
import { aspectRatioFor, cropPlace, draggedCrop, frameOnStage, gripAt } from "./crop-frame.ts";
import { type Desk, paintedMask } from "./desk.ts";
import type { PhotoMapping, StagePlace } from "./stage-place.ts";

export interface StagePoint extends Point {
  readonly alt: boolean;
  readonly shift: boolean;
}

/** What runs from a press on the stage to its release */
export interface StageDrag {
  move(at: StagePoint): void;
  end?(): void;
}

export interface StageSight {
  readonly size: { readonly width: number; readonly height: number };
  readonly place: StagePlace;
  readonly mapping: PhotoMapping;
}

/** A press belongs to the crop first, then to a mask, then to the divider, then to moving around. */
export const pressStage = (desk: Desk, sight: StageSight, at: StagePoint): StageDrag | null =>
  dragCrop(desk, sight, at) ??
  dragMask(desk, sight, at) ??
  dragSplit(desk, sight, at) ??
  pan(desk, sight, at);

function dragCrop({ view, photo }: Desk, { size }: StageSight, at: Point): StageDrag | null {
  const work = view.get().crop;
  if (!work) return null;
  const { crop, aspect } = work;
  const place = cropPlace(crop, photo, size);
  const grip = gripAt(at, frameOnStage(crop, photo, place));
  const press = { grip, at, crop, place, ratio: aspectRatioFor(aspect, crop, photo) };
  return {
    move: (to) => {
      const next = draggedCrop(press, to, photo);
      if (next) view.patch({ crop: { crop: next, aspect } });
    },
  };
}

/** Screen pixels around a point that changes a mask */
const reach = 10;
const smallestRadius = 0.01;

function maskHandleAt(
  mask: LocalAdjustment | undefined,
  { toStage }: PhotoMapping,
  at: Point,
): MaskHandle | undefined {
  return mask && handlesOf(mask).find((handle) => pointDistance(toStage(handle.at), at) < reach);
}

function dragMask(desk: Desk, { mapping }: StageSight, at: StagePoint): StageDrag | null {
  const { view, photo, development, saveMask } = desk;
  const state = view.get();
  const { active, isPainting } = paintedMask(state, desk.edits());
  const handle = state.maskTool ? undefined : maskHandleAt(active, mapping, at);
  if (!handle && !state.maskTool && !isPainting) return null;
  development.gesture.onStart?.();
  const end = () => {
    development.gesture.onEnd?.();
    view.patch({ maskTool: null });
  };
  const from = mapping.toPhoto(at);
  if (handle && active) {
    return { move: (to) => saveMask({ ...active, ...definedOnly(handle.moved(mapping.toPhoto(to))) }), end };
  }
  const kind = state.maskTool ?? "brush";
  const mask = kind === "brush" && active?.kind === "brush" ? active : desk.newMask(kind);
  const save = (next: LocalAdjustment) => {
    saveMask(next);
    view.patch({ activeMask: next.id });
  };
  if (kind === "brush") {
    const size = state.brush / 100;
    let points: readonly Point[] = [from];
    const paint = () => {
      const stroke = { points, size, ...(at.alt && { erase: true }) };
      save({ ...mask, strokes: [...(mask.strokes ?? []), stroke] });
    };
    paint();
    return {
      move: (to) => {
        points = [...points, mapping.toPhoto(to)];
        paint();
      },
      end,
    };
  }
  const draw = (to: Point, round: boolean) => {
    if (kind === "linear") return save({ ...mask, from, to });
    const x = Math.max(smallestRadius, Math.abs(to.x - from.x));
    const y = Math.max(smallestRadius, Math.abs(to.y - from.y));
    const shape = photo.height / photo.width;
    const radius = round ? { x: Math.max(x, y * shape), y: Math.max(y, x / shape) } : { x, y };
    save({ ...mask, centre: from, radius });
  };
  draw({ x: from.x, y: from.y + 0.001 }, false);
  return { move: (to) => draw(mapping.toPhoto(to), to.shift), end };
}

const definedOnly = (shape: object): Partial<LocalAdjustment> =>
  Object.fromEntries(Object.entries(shape).filter(([, value]) => value !== undefined));

function dragSplit({ view }: Desk, { place }: StageSight, at: Point): StageDrag | null {
  if (view.get().split === null) return null;
  const move = ({ x }: Point) => view.patch({ split: clamp((x - place.x) / (place.w * place.scale), 0, 1) });
  move(at);
  return { move };
}

/** Pixels that a hand moves in a click */
const still = 3;

/** Moves the photo at 1:1; a click goes close to where it was, or back. */
function pan({ view }: Desk, { place }: StageSight, at: Point): StageDrag {
  const { zoom, middle } = view.get();
  const [wide, high] = [place.w * place.scale, place.h * place.scale];
  let moved = false;
  return {
    move: ({ x, y }) => {
      moved ||= Math.abs(x - at.x) + Math.abs(y - at.y) > still;
      if (!moved || zoom === "fit") return;
      const next = { x: middle.x - (x - at.x) / wide, y: middle.y - (y - at.y) / high };
      view.patch({ middle: { x: clamp(next.x, 0, 1), y: clamp(next.y, 0, 1) } });
    },
    end: () => {
      if (moved) return;
      if (zoom === "1:1") return view.patch({ zoom: "fit" });
      const spot = { x: clamp((at.x - place.x) / wide, 0, 1), y: clamp((at.y - place.y) / high, 0, 1) };
      view.patch({ zoom: "1:1", middle: spot });
    },
  };
}
