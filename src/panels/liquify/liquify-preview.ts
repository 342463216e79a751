/*
 * Keeps a reduced copy of a picture bent by a displacement field and repaints it while strokes
 * change that field. Places from 0 to 1 become cells, dabs alter the field, and the changed
 * rectangles are gathered until the next animation frame, which updates the bender and then paints
 * only what they reach. Sizes of the whole picture, the shown canvas and the field differ, so each
 * step has to convert between them. A stroke runs from press through moves to release, which ends
 * the field's step.
 */
import { idle } from "../../base/idle.ts";
import type { Point, Rect } from "../../design/records/index.ts";
import {
  type LiquifyBrush,
  LiquifyField,
  type LiquifyTool,
  worksStill,
} from "../../photo/liquify/liquify-field.ts";
import { createBender } from "../../render/bend/bend.ts";
import { context2D, createCanvas } from "../../render/canvas.ts";
import type { Pixels } from "../../render/paint/picture-versions.ts";
import { smallCopy } from "../large-tool/small-copy.ts";

/** Longest sides of the field, in cells, and of the picture that is shown, in pixels */
const longestField = 960;
const longestPicture = 1600;
/** Milliseconds between the touches of a brush that is held still */
const again = 30;

export interface LiquifyShown {
  readonly mesh: boolean;
  readonly frozen: boolean;
}

export type LiquifyPreview = Awaited<ReturnType<typeof loadLiquifyPreview>>;

/** Rows that the bender takes at a time: its memory is fresh, and that holds up the page. */
const bandRows = 128;

/** Bends a copy of the picture under the hand. Places are 0..1 of the picture. */
export async function loadLiquifyPreview(whole: Pixels) {
  const canvas = await smallCopy(whole, longestPicture);
  const { width, height } = canvas;
  // Never below 1, so a small picture gets no more cells than pixels. A picture of 4800 × 3200 has
  // 5 pixels to a cell and a field of 960 × 640.
  const perCell = Math.max(1, Math.max(whole.width, whole.height) / longestField);
  const w = Math.max(1, Math.round(whole.width / perCell));
  const h = Math.max(1, Math.round(whole.height / perCell));
  const field = new LiquifyField(w, h);
  const marks = createCanvas(w, h);
  await idle();
  const bender = createBender(canvas, field);
  // All unbent pixels must be read before the preview is handed out, because draw later writes
  // bent ones over the same canvas. A height of 300 is read as 128, 128 and 44 rows.
  for (let top = 0; top < height; top += bandRows) {
    await idle();
    const rows = Math.min(bandRows, height - top);
    bender.fill(context2D(canvas).getImageData(0, top, width, rows).data, top);
  }

  let shown: LiquifyShown = { mesh: false, frozen: true };
  // Cells changed since the last paint; null means that no frame has been asked for.
  let stale: Rect | null = null;
  // Here last is the place up to which dabs are laid, and now is where the pointer was last seen.
  let stroke: { tool: LiquifyTool; brush: LiquifyBrush; last: Point; now: Point } | null = null;
  let timer: ReturnType<typeof setInterval> | undefined;

  const refresh = (rect: Rect = { x: 0, y: 0, w, h }): void => {
    // Only the first change asks for a frame, so this test has to come before stale is set. Later
    // changes just widen the rectangle.
    if (!stale) requestAnimationFrame(draw);
    stale = stale ? around(stale, rect) : rect;
  };

  function draw(): void {
    const { x, y, w: wide, h: high } = stale!;
    stale = null;
    const top = Math.max(0, Math.floor(y) - 1);
    const bottom = Math.min(h, Math.ceil(y + high) + 1);
    bender.take(field, top, bottom);
    // A cell shows in all pixels up to its neighbours.
    const left = Math.max(0, Math.floor(((x - 1) * width) / w));
    const above = Math.max(0, Math.floor(((y - 1) * height) / h));
    // With 960 cells over 1600 pixels, a change 48 cells wide from cell 96 repaints pixels 158 up
    // to 242.
    const part = {
      x: left,
      y: above,
      w: Math.min(width, Math.ceil(((x + wide + 1) * width) / w)) - left,
      h: Math.min(height, Math.ceil(((y + high + 1) * height) / h)) - above,
    };
    if (part.w > 0 && part.h > 0) context2D(canvas).putImageData(bender.draw(part), part.x, part.y);
    const freezes = stroke?.tool === "freeze" || stroke?.tool === "thaw";
    // A stroke that only bends leaves the marks as they are while the mesh is off. Without a
    // stroke the change may come from undo or clear, so they are drawn again.
    if (!stroke || shown.mesh || freezes) {
      const from = Math.max(0, Math.floor(x) - 1);
      const to = Math.min(w, Math.ceil(x + wide) + 1);
      drawMarks(context2D(marks), field, shown, { x: from, y: top, w: to - from, h: bottom - top });
    }
  }

  const dab = (tool: LiquifyTool, at: Point, motion: Point, brush: LiquifyBrush): void => {
    const rect = field.dab(tool, at, motion, brush);
    if (rect.w) refresh(rect);
  };

  const inCells = ({ x, y }: Point): Point => ({ x: x * w, y: y * h });
  const still = { x: 0, y: 0 };

  return {
    canvas,
    marks,
    field,
    largest: Math.max(w, h),
    show(next: LiquifyShown): void {
      shown = next;
      drawMarks(context2D(marks), field, shown, { x: 0, y: 0, w, h });
    },
    press(tool: LiquifyTool, brush: LiquifyBrush, at: Point): void {
      const now = inCells(at);
      stroke = { tool, brush, last: now, now };
      dab(tool, now, still, brush);
      // Reads the stroke at each tick, so a held brush works where the pointer is now.
      if (worksStill(tool)) timer = setInterval(() => stroke && dab(tool, stroke.now, still, brush), again);
    },
    move(at: Point): void {
      if (!stroke) return;
      const { tool, brush, last } = stroke;
      const now = inCells(at);
      stroke.now = now;
      // The timer serves these tools at the place just stored; reconstruct is also laid along the
      // way.
      if (worksStill(tool) && tool !== "reconstruct") return;
      const way = { x: now.x - last.x, y: now.y - last.y };
      const far = Math.hypot(way.x, way.y);
      // Since last stays put, slow moves add up until they reach a whole cell.
      if (far < 1) return;
      // Dabs lie at most an eighth of the brush apart, or 2 cells for a small one: 30 cells with a
      // brush of 80 make 3 steps of 10.
      const steps = Math.ceil(far / Math.max(2, brush.size / 8));
      const motion = { x: way.x / steps, y: way.y / steps };
      for (let step = 1; step <= steps; step++)
        dab(tool, { x: last.x + motion.x * step, y: last.y + motion.y * step }, motion, brush);
      stroke.last = now;
    },
    release(): void {
      // A timer left running would lay dabs with the old tool in the next stroke.
      clearInterval(timer);
      stroke = null;
      field.endStep();
    },
    undo(): void {
      const rect = field.undo();
      if (rect) refresh(rect);
    },
    relax(): void {
      field.relax();
      refresh();
    },
    clear(): void {
      field.clear();
      refresh();
    },
  };
}

const frozenColour = [230, 40, 90, 110];
/**
 * Has no alpha of its own: that comes from the ink of the line, up to meshAlpha.
 */
const meshColour = [150, 120, 255];
const meshAlpha = 191;

/** The mesh are lines of equal x and y of what is shown: exact, however it was twirled. */
function drawMarks(
  context: CanvasRenderingContext2D,
  { w, h, dx, dy, frozen }: LiquifyField,
  shown: LiquifyShown,
  part: Rect,
): void {
  if (part.w < 1 || part.h < 1) return;
  // Starts out transparent and replaces what was there, so old marks in this part vanish.
  const image = new ImageData(part.w, part.h);
  const step = Math.max(12, Math.round(Math.max(w, h) / 36));
  for (let y = part.y, at = 0; y < part.y + part.h; y++)
    for (let x = part.x; x < part.x + part.w; x++, at += 4) {
      const i = y * w + x;
      if (shown.frozen && frozen[i]) image.data.set(frozenColour, at);
      if (!shown.mesh) continue;
      // At the last column or row the cell stands in for its missing neighbour, which makes the
      // difference in displacement 0.
      const right = x + 1 < w ? i + 1 : i;
      const below = y + 1 < h ? i + w : i;
      const ink = Math.max(
        lineInk(x + dx[i], 1 + dx[right] - dx[i], dx[below] - dx[i], step),
        lineInk(y + dy[i], dy[right] - dy[i], 1 + dy[below] - dy[i], step),
      );
      if (ink) image.data.set([...meshColour, ink * meshAlpha], at);
    }
  context.putImageData(image, part.x, part.y);
}

/** How much of a line a cell shows, by its distance from the nearest one; none where lines would run together */
function lineInk(place: number, across: number, down: number, step: number): number {
  // Dividing by the slope turns a distance in the picture into one in cells; the tiny value avoids
  // division by zero. At slope 1 and step 27, place 27.5 is half a cell off and gets 0.65. Lines
  // fade once they are less than nine cells apart.
  const slope = Math.hypot(across, down) || 1e-6;
  const far = Math.abs(place - Math.round(place / step) * step) / slope;
  return Math.min(1, Math.max(0, 1.15 - far)) * Math.min(1, step / slope / 9);
}

/**
 * The smallest rectangle around both, gap included: 2 to 5 and 10 to 12 give x 2 and w 10.
 */
function around(a: Rect, b: Rect): Rect {
  const [x, y] = [Math.min(a.x, b.x), Math.min(a.y, b.y)];
  return { x, y, w: Math.max(a.x + a.w, b.x + b.w) - x, h: Math.max(a.y + a.h, b.y + b.h) - y };
}
