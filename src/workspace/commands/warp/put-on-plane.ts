import { unlocked } from "../../../canvas/editor/unlocked.ts";
import type { Quad } from "../../../design/homography.ts";
import { layersBounds } from "../../../design/operations/transform.ts";
import { defaultPerspective, type Plane, planeQuad } from "../../../design/warp/perspective-grid.ts";
import type { Workspace } from "../../workspace.ts";
import { selectionOf } from "../selection.ts";
import { warpLayers } from "./warp-layers.ts";

const names: Readonly<Record<Plane, string>> = { left: "left wall", right: "right wall", floor: "floor" };

/** Lays the selected art onto a plane of the page's perspective grid. */
export async function putOnPlane(workspace: Workspace, plane: Plane): Promise<void> {
  const { editor } = workspace;
  const { board, boardID, ids } = selectionOf(editor);
  if (!ids.length) return editor.notify("Select artwork to put in perspective.");
  if (unlocked(editor, ids, "put it in perspective").length < ids.length) return;
  const box = layersBounds(board, ids);
  if (!box || box.w < 1 || box.h < 1) return;
  const quad = planeQuad(board, board.perspective ?? defaultPerspective(board), box, plane);
  if (!quad) return editor.notify("Move the artwork below the horizon to lay it on the floor.");
  const corners = quad.map(({ x, y }) => ({ x: (x - box.x) / box.w, y: (y - box.y) / box.h }));
  await warpLayers(
    workspace,
    boardID,
    ids,
    box,
    { mode: "corners", corners: corners as unknown as Quad },
    {
      keepsCorners: true,
      notice: `On the ${names[plane]} — pictures keep four draggable corners (Edit points).`,
    },
  );
}
