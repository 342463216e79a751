import { unlocked } from "../../../canvas/editor/unlocked.ts";
import {
  type PerspectiveMode,
  type Plane,
  setPerspectiveMode,
  togglePerspective,
} from "../../../design/warp/perspective-grid.ts";
import type { WarpSpec } from "../../../design/warp/warp-map.ts";
import type { Command, Submenu } from "../command.ts";
import { selectionOf, some } from "../selection.ts";
import { putOnPlane } from "../warp/put-on-plane.ts";

const warping = (label: string, mode: WarpSpec["mode"]): Command => ({
  label,
  run: ({ editor }) => {
    const { ids } = selectionOf(editor);
    if (unlocked(editor, ids, "warp it").length === ids.length) editor.openDialog("warp", mode);
  },
});

export const envelopeMenu: Submenu = {
  label: "Envelope distort",
  enabled: some,
  items: [warping("Warp…", "style"), warping("Mesh warp…", "mesh"), warping("Free distort…", "corners")],
};

const laying = (label: string, plane: Plane): Command => ({
  label,
  enabled: some,
  run: (workspace) => putOnPlane(workspace, plane),
});

/** It stands in two menus, by two names. */
export const perspectiveGrid = (label: string): Command => ({
  label,
  checked: ({ editor }) => selectionOf(editor).board.perspective?.show === true,
  run: ({ editor }) => editor.commit(togglePerspective(editor.history.doc, selectionOf(editor).boardID)),
});

/** Two points are what every grid begins with; one point was chosen, and stays ticked while the grid is hidden. */
const gridOf = (label: string, mode: PerspectiveMode): Command => ({
  label,
  checked: ({ editor }) => {
    const { perspective } = selectionOf(editor).board;
    return perspective?.mode === mode && (mode === "one" || perspective.show);
  },
  run: ({ editor }) =>
    editor.commit(setPerspectiveMode(editor.history.doc, selectionOf(editor).boardID, mode)),
});

export const perspectiveMenu: Submenu = {
  label: "Perspective",
  items: [
    laying("Put on left wall", "left"),
    laying("Put on right wall", "right"),
    laying("Put on floor", "floor"),
    "divider",
    perspectiveGrid("Show perspective grid"),
    gridOf("One-point grid", "one"),
    gridOf("Two-point grid", "two"),
  ],
};
