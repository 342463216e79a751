import type { CanvasTool } from "../board/types.ts";
import { artboardTool } from "./artboard/artboard.ts";
import { blobTool } from "./blob/blob.tsx";
import { cropTool } from "./crop/crop.ts";
import { cropCanvasTool } from "./crop-canvas/crop-canvas.tsx";
import { curvatureTool } from "./curvature/curvature.tsx";
import { directTool } from "./direct/direct.tsx";
import { eyedropperTool } from "./eyedropper/eyedropper.ts";
import { bucketTool, fillTool } from "./fill/fill.ts";
import { gradientTool } from "./gradient/gradient.tsx";
import { gridTool } from "./grid/grid.tsx";
import { halftoneTool } from "./halftone/halftone.tsx";
import { localTool } from "./local/local.tsx";
import { lassoTool, marqueeTool } from "./marquee/marquee.ts";
import { maskEraseTool, maskRestoreTool, smartEraseTool } from "./mask-brush/mask-brush.ts";
import { brushTool, eraserTool } from "./paint/paint.ts";
import { penTool } from "./pen/pen.tsx";
import { pencilTool } from "./pencil/pencil.tsx";
import { removeTool } from "./remove/remove.tsx";
import { cloneTool, healTool } from "./retouch/retouch.tsx";
import { selectTool } from "./select/select.ts";
import { shadeTool } from "./shade/shade.tsx";
import { shapeTool } from "./shape/shape.ts";
import { shapeBuilderTool } from "./shape-builder/shape-builder.tsx";
import { smoothTool } from "./smooth/smooth.ts";
import { textTool } from "./text/text.ts";
import { wandTool } from "./wand/wand.ts";
import { widthTool } from "./width/width.tsx";
import { zoomTool } from "./zoom/zoom.ts";

/** Moving around is the board's own part, for the space bar and the middle button too. */
const handTool: CanvasTool = {
  id: "hand",
  hint: "Drag to move around · Shift + scroll moves sideways · or drag the scrollbars",
};

/** Every tool of the board, a line each. A tool id without an entry selects and moves. */
export const canvasTools: readonly CanvasTool[] = [
  selectTool,
  handTool,
  directTool,
  artboardTool,
  cropTool,
  cropCanvasTool,
  penTool,
  curvatureTool,
  pencilTool,
  smoothTool,
  widthTool,
  blobTool,
  shadeTool,
  shapeTool,
  shapeBuilderTool,
  gridTool,
  textTool,
  zoomTool,
  gradientTool,
  halftoneTool,
  fillTool,
  bucketTool,
  localTool,
  eyedropperTool,
  brushTool,
  eraserTool,
  marqueeTool,
  lassoTool,
  wandTool,
  maskEraseTool,
  maskRestoreTool,
  smartEraseTool,
  cloneTool,
  healTool,
  removeTool,
];
