/*
 * Draws traced pictures for judging by eye. Each sample paints a source of 400 by 300 pixels on a
 * canvas of its own, traces it at twice the size and paints the shapes on an 800 by 600 canvas,
 * filled or as outlines with their nodes. A caption adds the number of shapes and nodes and the
 * time taken.
 */
import type { Sample } from "../../../tests/sheet/sample.ts";
import { tracePath } from "../../design/vector-path.ts";
import { type TraceOptions, traceDefaults, tracePresets } from "./options.ts";
import { traceImage } from "./trace-image.ts";

type Draw = (context: CanvasRenderingContext2D) => void;

/** A small logo with soft pixel edges: round and sharp, thick and thin. */
const logo: Draw = (context) => {
  context.fillStyle = "#fffaf1";
  context.fillRect(0, 0, 400, 300);
  context.fillStyle = "#c94a70";
  context.beginPath();
  // 7 radians is more than a full turn, so the circle closes.
  context.arc(120, 120, 80, 0, 7);
  context.fill();
  context.fillStyle = "#2a1530";
  context.beginPath();
  context.moveTo(210, 40);
  context.lineTo(350, 80);
  context.lineTo(260, 190);
  context.closePath();
  context.fill();
  context.fillStyle = "#efb14e";
  context.beginPath();
  context.roundRect(90, 90, 150, 60, 18);
  context.fill();
  context.fillStyle = "#2a1530";
  context.font = "700 64px Georgia, serif";
  context.fillText("Bookish", 60, 260);
  context.lineWidth = 2;
  context.strokeStyle = "#2a1530";
  context.strokeRect(30, 20, 340, 265);
};

/** No flat colour anywhere: hills in haze under an evening sky. */
const evening: Draw = (context) => {
  const sky = context.createLinearGradient(0, 0, 0, 300);
  sky.addColorStop(0, "#2a1530");
  sky.addColorStop(0.6, "#c94a70");
  sky.addColorStop(1, "#ffd7a8");
  context.fillStyle = sky;
  context.fillRect(0, 0, 400, 300);
  const sun = context.createRadialGradient(270, 150, 10, 270, 150, 90);
  sun.addColorStop(0, "#fff4d6");
  sun.addColorStop(1, "rgba(255, 180, 120, 0)");
  context.fillStyle = sun;
  context.fillRect(0, 0, 400, 300);
  // Painted from the highest ridge to the lowest, each half covering what is behind it, so that
  // the colours mix.
  for (const [height, colour] of [
    [170, "rgba(111, 45, 114, 0.5)"],
    [205, "rgba(70, 30, 90, 0.7)"],
    [245, "rgba(30, 15, 45, 0.95)"],
  ] as const) {
    context.fillStyle = colour;
    context.beginPath();
    context.moveTo(0, 300);
    for (let x = 0; x <= 400; x += 2) {
      // The height also shifts the phase of both waves, which gives each ridge its own line.
      context.lineTo(x, height + 18 * Math.sin(x / 31 + height) + 6 * Math.sin(x / 7 + height));
    }
    context.lineTo(400, 300);
    context.fill();
  }
};

const trace = (name: string, source: Draw, options: Partial<TraceOptions>, outlines = false): Sample => ({
  name,
  width: 800,
  height: 600,
  draw(canvas) {
    const context = canvas.getContext("2d")!;
    const picture = document.createElement("canvas");
    picture.width = 400;
    picture.height = 300;
    const drawn = picture.getContext("2d", { willReadFrequently: true })!;
    source(drawn);
    const start = performance.now();
    // Reading the pixels falls within the measured time too, as it happens between the two clock
    // readings.
    const shapes = traceImage(
      drawn.getImageData(0, 0, 400, 300),
      { ...traceDefaults, ...options },
      { x: 2, y: 2 },
    );
    const time = performance.now() - start;
    context.fillStyle = outlines ? "#1f1d1c" : "#ffffff";
    context.fillRect(0, 0, 800, 600);
    let nodes = 0;
    // The order matters: lighter shapes run on beneath the darker ones and would hide them if
    // painted later.
    for (const { color, path, box } of shapes) {
      context.beginPath();
      // Nodes are in hundredths of the shape's box, so the box gives both size and place.
      tracePath(context, path, box.w, box.h, box.x, box.y);
      context.fillStyle = color;
      context.strokeStyle = "#7c5cff";
      if (outlines) context.stroke();
      else context.fill("evenodd");
      for (const contour of path.contours) {
        nodes += contour.nodes.length;
        // Nodes are counted in both views but marked only in the outlines: violet where the line
        // runs on smoothly, red at corners.
        for (const node of outlines ? contour.nodes : []) {
          context.fillStyle = node.smooth ? "#7c5cff" : "#ff4f6d";
          context.fillRect(box.x + (node.x / 100) * box.w - 2, box.y + (node.y / 100) * box.h - 2, 4, 4);
        }
      }
    }
    context.fillStyle = "#888888";
    context.fillText(`${shapes.length} colours, ${nodes} nodes, ${time.toFixed(0)} ms`, 8, 594);
  },
});

/**
 * Presets are picked by their place in the list, so a new order there changes these pictures but
 * not their names.
 */
const samples: Sample[] = [
  trace("logo in 6 colours", logo, {}),
  trace("its outlines", logo, {}, true),
  trace("logo in black and white", logo, tracePresets[0].options),
  trace("evening in 6 colours", evening, {}),
  trace("evening in 16 colours", evening, tracePresets[4].options),
  trace("evening as a photo", evening, tracePresets[5].options),
];

export default samples;
