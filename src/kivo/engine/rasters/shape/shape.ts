import { clamp } from "../../../../base/maths.ts";
import { applyEase } from "../../../model/evaluation/easing.ts";
import type { ShapeContent } from "../../../model/records/contents.ts";
import type { Rasterizer } from "../../pictures.ts";
import { evenLength, openSurface } from "../raster-surface.ts";
import { shapeOutline, traceTrimmed, wobble } from "./shape-outline.ts";

/** The last part of an arrow's way, in which its head is drawn */
const headFrom = 0.92;

const unit = (value: number): number => clamp(value, 0, 1);

export const shapeRasterizer: Rasterizer<ShapeContent> = {
  moment: ({ content, frame, length }) =>
    frame < content.drawIn || (content.drawOut > 0 && frame > length - content.drawOut) ? frame : "still",

  draw(job) {
    const { content, frame, length, room, seed } = job;
    const { shape, fill, fill2, stroke, strokeWidth, drawIn, drawOut, trimStart, trimEnd, dash } = content;
    const beyond = shape === "scribble" ? (Math.max(content.w, content.h) * wobble) / 4 : 0;
    const close = strokeWidth + 8;
    const margin = Math.ceil(close + beyond + room);
    const [w, h] = [content.w, content.h].map((side) => evenLength(side + 2 * margin, job.scale));
    const { canvas, context } = openSurface(job, w, h);
    context.translate(w / 2, h / 2);

    const drawn = drawIn > 0 ? applyEase("inout", unit(frame / drawIn)) : 1;
    const gone = drawOut > 0 ? applyEase("inout", unit((frame - (length - drawOut)) / drawOut)) : 0;
    const from = trimStart + (trimEnd - trimStart) * gone;
    const to = trimStart + (trimEnd - trimStart) * drawn;
    const contours = shapeOutline(content, seed);

    if (fill) {
      context.fillStyle = fill;
      if (fill2) {
        const gradient = context.createLinearGradient(0, -content.h / 2, 0, content.h / 2);
        gradient.addColorStop(0, fill);
        gradient.addColorStop(1, fill2);
        context.fillStyle = gradient;
      }
      context.globalAlpha = drawn;
      context.beginPath();
      for (const contour of contours) {
        traceTrimmed(context, contour, 0, 1);
        context.closePath();
      }
      context.fill();
      context.globalAlpha = 1;
    }

    if (stroke && strokeWidth > 0) {
      context.strokeStyle = stroke;
      context.lineWidth = strokeWidth;
      context.lineCap = content.cap;
      context.lineJoin = "round";
      if (dash > 0) context.setLineDash([dash, 0.8 * dash]);
      const ofHead = (part: number) => unit((part - headFrom) / (1 - headFrom));
      context.beginPath();
      for (const [index, contour] of contours.entries()) {
        if (shape === "arrow" && index === 1) traceTrimmed(context, contour, ofHead(from), ofHead(to));
        else traceTrimmed(context, contour, from, to);
      }
      context.stroke();
    }
    const own = { w: content.w + 2 * close, h: content.h + 2 * close };
    return { canvas, w, h, own, held: { x: 0, y: 0, ...own } };
  },
};
