import { CanvasTexture } from "three";
import type { Sigil } from "../../model/records/index.ts";

const side = 512;

/** A drawn rune in white light, or the studio's own; whoever asks for it frees it. */
export function sigilTexture(sigil: Sigil | undefined): CanvasTexture<OffscreenCanvas> {
  const canvas = new OffscreenCanvas(side, side);
  const paint = canvas.getContext("2d")!;
  paint.translate(side / 2, side / 2);
  paint.strokeStyle = "white";
  paint.lineCap = paint.lineJoin = "round";
  paint.shadowColor = "white";
  paint.shadowBlur = 18;
  for (let ring = 0; ring < (sigil?.rings ?? 2); ring++) {
    paint.lineWidth = ring ? 5 : 10;
    circle(paint, side * (0.46 - 0.07 * ring));
  }
  paint.lineWidth = 7;
  if (sigil?.strokes.length) drawStrokes(paint, sigil);
  else drawUsual(paint);
  return new CanvasTexture(canvas);
}

function circle(paint: OffscreenCanvasRenderingContext2D, radius: number): void {
  paint.beginPath();
  paint.arc(0, 0, radius, 0, Math.PI * 2);
  paint.stroke();
}

function drawStrokes(paint: OffscreenCanvasRenderingContext2D, { strokes, symmetry }: Sigil): void {
  for (let copy = 0; copy < symmetry; copy++) {
    for (const { points } of strokes) {
      paint.beginPath();
      for (const { x, y } of points) paint.lineTo((x - 0.5) * 0.8 * side, (y - 0.5) * 0.8 * side);
      paint.stroke();
    }
    paint.rotate((Math.PI * 2) / symmetry);
  }
}

/** A star of five points, with marks round it */
function drawUsual(paint: OffscreenCanvasRenderingContext2D): void {
  paint.beginPath();
  for (let point = 0; point < 6; point++) {
    const angle = -Math.PI / 2 + (point * 4 * Math.PI) / 5;
    paint.lineTo(Math.cos(angle) * 0.32 * side, Math.sin(angle) * 0.32 * side);
  }
  paint.stroke();
  circle(paint, 0.12 * side);
  for (let mark = 0; mark < 24; mark++) {
    const angle = (mark / 24) * Math.PI * 2;
    const outer = mark % 3 ? 0.41 : 0.43;
    paint.beginPath();
    paint.moveTo(Math.cos(angle) * 0.39 * side, Math.sin(angle) * 0.39 * side);
    paint.lineTo(Math.cos(angle) * outer * side, Math.sin(angle) * outer * side);
    paint.stroke();
  }
}
