import type { CanvasTool } from "../board/types.ts";
import { artboardTool } from "./artboard/artboard.ts";
import { cropTool } from "./crop/crop.ts";
import { cropCanvasTool } from "./crop-canvas/crop-canvas.tsx";
import { directTool } from "./direct/direct.tsx";
import { eyedropperTool } from "./eyedropper/eyedropper.ts";
import { bucketTool, fillTool } from "./fill/fill.ts";
import { gradientTool } from "./gradient/gradient.tsx";
import { halftoneTool } from "./halftone/halftone.tsx";
import { localTool } from "./local/local.tsx";
import { selectTool } from "./select/select.ts";
import { shapeTool } from "./shape/shape.ts";
import { textTool } from "./text/text.ts";
import { zoomTool } from "./zoom/zoom.ts";

/** Every tool of the board, a line each. A tool id without an entry selects and moves. */
export const canvasTools: readonly CanvasTool[] = [
  selectTool,
  directTool,
  artboardTool,
  cropTool,
  cropCanvasTool,
  shapeTool,
  textTool,
  zoomTool,
  gradientTool,
  halftoneTool,
  fillTool,
  bucketTool,
  localTool,
  eyedropperTool,
];
