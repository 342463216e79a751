import type { CanvasTool } from "../../board/types.ts";
import { hoverLayer, openUnderPointer } from "../select/select.ts";
import { PerspectiveCorners } from "./perspective.tsx";

/** Edits a layer from the inside: the corners of a picture, the points of a path. */
export const directTool: CanvasTool = {
  id: "direct",
  hover: hoverLayer,
  doubleClick: openUnderPointer,
  Overlay: PerspectiveCorners,
};
