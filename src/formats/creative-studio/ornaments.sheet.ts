import type { Sample } from "../../../tests/sheet/sample.ts";
import { context2D } from "../../render/canvas.ts";
import { ornaments } from "./ornaments.ts";

const samples: readonly Sample[] = Object.entries(ornaments).map(([name, { width, height, pen, path }]) => ({
  name,
  width,
  height,
  draw: (canvas) => {
    const context = context2D(canvas);
    context.fillStyle = "#fffaf2";
    context.fillRect(0, 0, width, height);
    context.fillStyle = context.strokeStyle = "#4d244b";
    context.lineWidth = pen;
    context.lineCap = context.lineJoin = "round";
    if (pen) context.stroke(new Path2D(path));
    else context.fill(new Path2D(path));
  },
}));

export default samples;
