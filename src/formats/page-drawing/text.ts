/*
 * Turns a text layer into recorded shapes, painted from back to front: highlight bars, letter
 * strokes, letter fills, decoration bars. Outlining is awaited before the recorder is touched;
 * from save to restore nothing pauses, so other drawing can't slip in between.
 */
import type { Layer } from "../../design/records/index.ts";
import { decorationBars, highlightBars, scaledStroke, textColor } from "../../render/text/draw.ts";
import type { ShownIn } from "../../render/text/layout.ts";
import { outlineLetters, outlineLettersOnPath } from "../../render/text/outline/outline-text.ts";
import type { PathCommand } from "../../render/text/outline/path-command.ts";
import { type DrawingRecorder, RecordedPath } from "./recorder.ts";

/** Letters as shapes, with all that lies behind and around them; no reader of the file needs the font. */
export async function recordText(
  recorder: DrawingRecorder,
  layer: Layer,
  w: number,
  h: number,
  shownIn: ShownIn,
  gradient: CanvasGradient | null,
): Promise<void> {
  const box = { w, h };
  // Text on a path has no layout, and so gets neither highlight nor decoration bars.
  const { letters, layout } = layer.textPath
    ? { letters: await outlineLettersOnPath(layer, box, shownIn), layout: null }
    : await outlineLetters(layer, box, shownIn);
  const own = gradient ?? textColor(layer);
  const { context } = recorder;
  const drawn = letters.map(({ commands, color }) => ({ path: pathOf(commands), color }));
  context.save();
  for (const bar of layout ? highlightBars(layout) : []) {
    context.fillStyle = bar.color;
    context.fillRect(bar.x, bar.y, bar.w, bar.h);
  }
  // Raised after the highlights, which thus don't count as fine. Restore doesn't cover this flag,
  // so it is lowered by hand at the end.
  recorder.fine = true;
  const stroke = scaledStroke(layer, layout?.scale);
  if (stroke) {
    context.strokeStyle = stroke.color;
    // A stroke straddles the edge, and the fill painted later covers the inner half: for a width
    // of 3 it is drawn 6 wide and 3 stay visible outside.
    context.lineWidth = 2 * stroke.width;
    context.lineJoin = "round";
    for (const { path } of drawn) recorder.stroke(path);
  }
  // Words of one colour are one path: far fewer to write and to read.
  const colours = new Map<string | undefined, RecordedPath>();
  for (const { path, color } of drawn) {
    const joined = colours.get(color) ?? new RecordedPath();
    joined.addPath(path);
    colours.set(color, joined);
  }
  // The map keeps the order in which colours first appeared; letters without a colour share the
  // undefined key and take the layer's paint.
  for (const [color, path] of colours) {
    context.fillStyle = color ?? own;
    recorder.fill(path);
  }
  for (const bar of layout ? decorationBars(layout) : []) {
    context.fillStyle = bar.color ?? own;
    context.fillRect(bar.x, bar.y, bar.w, bar.h);
  }
  recorder.fine = false;
  context.restore();
}

function pathOf(commands: readonly PathCommand[]): RecordedPath {
  const path = new RecordedPath();
  for (const command of commands) {
    if (command.type === "M") path.moveTo(command.x, command.y);
    else if (command.type === "L") path.lineTo(command.x, command.y);
    else if (command.type === "Q") path.quadraticCurveTo(command.x1, command.y1, command.x, command.y);
    else if (command.type === "C") {
      const { x1, y1, x2, y2, x, y } = command;
      path.bezierCurveTo(x1, y1, x2, y2, x, y);
    } else path.closePath();
  }
  return path;
}
