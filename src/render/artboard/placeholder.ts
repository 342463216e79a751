const ground = "rgba(128,112,140,.18)";
const ink = "rgba(128,112,140,.75)";

/** Where a picture will be; a missing one shows that it is missing. */
export function drawPlaceholder(
  context: CanvasRenderingContext2D,
  w: number,
  h: number,
  missing: boolean,
): void {
  context.fillStyle = ground;
  context.fillRect(0, 0, w, h);
  if (!missing) return;
  // A framed landscape, struck through, on a grid of 24 units.
  const unit = Math.min(w, h, 480) / 72;
  context.save();
  context.translate(w / 2 - 12 * unit, h / 2 - 12 * unit);
  context.scale(unit, unit);
  context.strokeStyle = ink;
  context.lineWidth = 1.5;
  context.lineCap = "round";
  context.lineJoin = "round";
  context.beginPath();
  context.roundRect(3, 4.5, 18, 15, 2);
  context.moveTo(4, 17);
  context.lineTo(9, 11.5);
  context.lineTo(13, 16);
  context.lineTo(15.5, 13.5);
  context.lineTo(20, 17.5);
  context.moveTo(2, 22);
  context.lineTo(22, 2);
  context.stroke();
  context.restore();
}
