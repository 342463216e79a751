import { needing } from "../../commands/command.ts";
import { canBeBrushed } from "../../design/art-brushes/brush-layers.ts";
import { updateArtboardLayers } from "../../design/document.ts";
import { fitGroupsToChildren, isEffectivelyLocked } from "../../design/layer-tree.ts";
import { blendAround, expandBlend, makeBlend } from "../../design/live/blends.ts";
import { expandRepeat, makeRepeat, repeatAround } from "../../design/live/repeats.ts";
import { expandLayers } from "../../design/operations/expand.ts";
import { layersBounds } from "../../design/operations/transform.ts";
import { outlineStrokeLayers } from "../../design/outline-stroke.ts";
import type { Layer, Rect, RepeatSpec } from "../../design/records/index.ts";
import type { Workspace } from "../workspace.ts";
import type { Command, Submenu } from "./command.ts";
import { selectionOf, selectLayers, some, someLayer } from "./selection.ts";

const selectedRepeat = ({ editor }: Workspace): Layer | undefined => {
  const { board, layers } = selectionOf(editor);
  return layers.length === 1 ? repeatAround(board.layers, layers[0]) : undefined;
};

const inRepeat = needing(
  "Select a repeat first.",
  (workspace: Workspace) => selectedRepeat(workspace) !== undefined,
);

function firstLayout(type: RepeatSpec["type"], { w, h }: Rect): Omit<RepeatSpec, "source"> {
  if (type === "radial") return { type, count: 8, radius: Math.round(0.6 * Math.max(w, h)) };
  if (type === "mirror") return { type, axis: "vertical", gap: Math.round(0.1 * w) };
  return { type, cols: 3, rows: 3, gapX: Math.round(0.15 * w), gapY: Math.round(0.15 * h) };
}

const repeating = (label: string, type: RepeatSpec["type"]): Command => ({
  label,
  enabled: some,
  run({ editor }) {
    const { doc, board, boardID, ids } = selectionOf(editor);
    const bounds = layersBounds(board, ids);
    const made = bounds && makeRepeat(doc, boardID, ids, firstLayout(type, bounds));
    if (!made?.id) return;
    editor.commit(made.doc);
    selectLayers(editor, boardID, [made.id]);
    editor.openDialog("repeat");
  },
});

export const repeatMenu: Submenu = {
  label: "Repeat",
  enabled: some,
  items: [
    repeating("Radial", "radial"),
    repeating("Grid", "grid"),
    repeating("Mirror", "mirror"),
    "divider",
    { label: "Repeat options…", enabled: inRepeat, run: ({ editor }) => editor.openDialog("repeat") },
    {
      label: "Release",
      enabled: inRepeat,
      run(workspace) {
        const { doc, boardID } = selectionOf(workspace.editor);
        const group = selectedRepeat(workspace);
        if (group) workspace.editor.commit(expandRepeat(doc, boardID, group.id));
      },
    },
  ],
};

const selectedBlend = ({ editor }: Workspace): Layer | undefined => {
  const { board, layers } = selectionOf(editor);
  return layers.length === 1 ? blendAround(board.layers, layers[0]) : undefined;
};

const inBlend = needing(
  "Select a blend first.",
  (workspace: Workspace) => selectedBlend(workspace) !== undefined,
);

const endingBlend = (label: string, expand: boolean): Command => ({
  label,
  enabled: inBlend,
  run(workspace) {
    const { doc, boardID } = selectionOf(workspace.editor);
    const group = selectedBlend(workspace);
    if (group) workspace.editor.commit(expandBlend(doc, boardID, group.id, expand));
  },
});

export const blendMenu: Submenu = {
  label: "Blend",
  items: [
    {
      label: "Make",
      shortcut: "⌥⌘B",
      enabled: needing(
        "Select exactly two shapes or paths to blend between.",
        (workspace) => selectionOf(workspace.editor).ids.length === 2,
      ),
      run({ editor }) {
        const { doc, boardID, ids } = selectionOf(editor);
        const made = makeBlend(doc, boardID, ids);
        if (made.error) editor.notify(made.error);
        if (!made.id) return;
        editor.commit(made.doc);
        selectLayers(editor, boardID, [made.id]);
        editor.notify(
          "Blended — edit either end shape and the steps follow. Object › Blend › Options to change the steps.",
        );
      },
    },
    { label: "Blend options…", enabled: inBlend, run: ({ editor }) => editor.openDialog("blend") },
    endingBlend("Release", false),
    endingBlend("Expand", true),
  ],
};

const isPath = someLayer(
  "Select a path, shape or pen stroke first.",
  ({ kind }) => kind === "vector" || kind === "shape" || kind === "brush",
);

/** Strokes become shapes of their own, in the place of their layers. */
export function outlineStrokes({ editor }: Workspace): void {
  const { doc, board, boardID, layers } = selectionOf(editor);
  const strokes = layers.flatMap((layer) => {
    const stroke = !isEffectivelyLocked(board.layers, layer) && outlineStrokeLayers(board, layer).stroke;
    return stroke ? [{ layer, stroke }] : [];
  });
  if (!strokes.length) {
    editor.notify("Nothing to outline — the selection has no stroke.");
    return;
  }
  // A pen's line is all stroke; paths and shapes may have more to them.
  const pens = new Map(
    strokes.flatMap((one) => (one.layer.kind === "brush" ? [[one.layer.id, one.stroke]] : [])),
  );
  const drawn = updateArtboardLayers(doc, boardID, (all) =>
    fitGroupsToChildren(all.map((layer) => pens.get(layer.id) ?? layer)),
  );
  const ids = strokes.map(({ layer }) => pens.get(layer.id)?.id ?? layer.id);
  const outlined = expandLayers(drawn, boardID, ids, false);
  editor.commit(outlined.doc);
  selectLayers(editor, boardID, outlined.ids);
  editor.notify("Stroke outlined — it's a shape now; edit its points with A.");
}

export const pathMenu: Submenu = {
  label: "Path",
  enabled: isPath,
  items: [
    { label: "Offset path…", enabled: isPath, run: ({ editor }) => editor.openDialog("offset") },
    {
      label: "Brush along path…",
      enabled: someLayer("Select a path, shape or pen stroke first.", canBeBrushed),
      run: ({ editor }) => editor.openDialog("artbrush"),
    },
    {
      label: "Outline stroke",
      enabled: isPath,
      run: outlineStrokes,
    },
  ],
};
