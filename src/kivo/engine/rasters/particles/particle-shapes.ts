/**
 * Fills shapes in the context's current style. Each begins a path of its own, or earlier shapes
 * would be filled again.
 */
type Context = OffscreenCanvasRenderingContext2D;

export function fillDisc(context: Context, radius: number, x = 0, y = 0): void {
  context.beginPath();
  context.arc(x, y, radius, 0, 2 * Math.PI);
  context.fill();
}

/** A star of light: four long points and four hollows */
export function fillSparkle(context: Context, outer: number, inner: number): void {
  context.beginPath();
  for (let point = 0; point < 8; point += 1) {
    // Even points are the long ones, starting on the right; fill closes the outline.
    const radius = point % 2 ? inner : outer;
    const angle = (point * Math.PI) / 4;
    context.lineTo(radius * Math.cos(angle), radius * Math.sin(angle));
  }
  context.fill();
}

/**
 * Runs from the tip, 0.3 s below the origin, to the notch 0.35 s above it and back.
 */
export function fillHeart(context: Context, s: number): void {
  context.beginPath();
  context.moveTo(0, 0.3 * s);
  context.bezierCurveTo(-s, -0.4 * s, -0.3 * s, -s, 0, -0.35 * s);
  context.bezierCurveTo(0.3 * s, -s, s, -0.4 * s, 0, 0.3 * s);
  context.fill();
}
