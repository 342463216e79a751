import { hexToRgbBytes } from "../../base/colour.ts";
import type { HalftoneShading } from "../../design/records/index.ts";
import { lookSize } from "../../pickers/parts/look-grid.tsx";
import { blendToComposite, context2D, createCanvas } from "../../render/canvas.ts";
import { drawHalftoneShading } from "../../render/effects/halftone-shading.ts";

/** The picture's pixels for each of the screen's */
const sharpness = 2;

/** A small card shaded with the halftone, or a lit ball where the layer's own tones steer it. */
export function halftonePicture(shading: HalftoneShading): HTMLCanvasElement {
  const { width, height } = lookSize;
  const context = context2D(createCanvas(width, height));
  context.fillStyle = shading.mode === "tone" ? litBall(context) : "#f3c5d3";
  context.beginPath();
  context.roundRect(0, 0, width, height, 4 * sharpness);
  context.fill();
  const { data } = context.getImageData(0, 0, width, height);
  const coverage = drawHalftoneShading(
    data,
    width,
    height,
    { ...shading, size: Math.max(3, shading.size * 0.42) },
    sharpness,
    { cx: width / 2, cy: height / 2, w: width, h: height, rotation: 0 },
  );
  if (shading.paper) {
    context.globalCompositeOperation = "source-atop";
    context.fillStyle = shading.paper;
    context.fillRect(0, 0, width, height);
  }
  context.globalCompositeOperation = blendToComposite(shading.blend);
  context.drawImage(inkOf(shading, coverage), 0, 0);
  return context.canvas;
}

function litBall(context: CanvasRenderingContext2D): CanvasGradient {
  const { width, height } = lookSize;
  const gradient = context.createRadialGradient(
    0.38 * width,
    0.32 * height,
    2 * sharpness,
    0.5 * width,
    0.5 * height,
    0.62 * width,
  );
  gradient.addColorStop(0, "#ffffff");
  gradient.addColorStop(0.55, "#b9a7b8");
  gradient.addColorStop(1, "#2d2430");
  return gradient;
}

function inkOf({ color, opacity }: HalftoneShading, coverage: Float32Array): HTMLCanvasElement {
  const { width, height } = lookSize;
  const context = context2D(createCanvas(width, height));
  const ink = context.createImageData(width, height);
  const colour = hexToRgbBytes(color);
  for (let i = 0; i < coverage.length; i++) {
    ink.data.set(colour, 4 * i);
    ink.data[4 * i + 3] = Math.round(coverage[i] * opacity * 255);
  }
  context.putImageData(ink, 0, 0);
  return context.canvas;
}
