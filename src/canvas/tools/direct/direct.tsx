import type { CanvasTool } from "../../board/types.ts";
import { hoverLayer, openUnderPointer } from "../select/select.ts";
import { addPathNode, nudgePathNode, PathNodes, removePathNode } from "./path-nodes.tsx";
import { PerspectiveCorners } from "./perspective.tsx";

/** Edits a layer from the inside: the corners of a picture, the points of a path. */
export const directTool: CanvasTool = {
  id: "direct",
  hint: "Drag points and handles · click a line to add a point · Alt-click to switch curve/corner",
  press: addPathNode,
  hover: hoverLayer,
  doubleClick: openUnderPointer,
  key: (board, event) => removePathNode(board, event) || nudgePathNode(board, event),
  Overlay: ({ board }) => (
    <>
      <PerspectiveCorners board={board} />
      <PathNodes board={board} />
    </>
  ),
};
