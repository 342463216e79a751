import { layerBox } from "../../../canvas/overlay/selection-frame.ts";
import { nudgePixels } from "../../../canvas/tools/select/lift-pixels.ts";
import { turnedRect } from "../../../design/geometry.ts";
import { createLayer } from "../../../design/layer-factory.ts";
import { layerTreeIndex } from "../../../design/layer-tree.ts";
import { expandRepeat, makeRepeat } from "../../../design/live/repeats.ts";
import { createSymbol } from "../../../design/live/symbols.ts";
import { applyArtboardCrop, duplicateArtboard } from "../../../design/operations/artboards.ts";
import { makeClipGroup } from "../../../design/operations/grouping.ts";
import { duplicateLayers, insertAbove, removeLayers } from "../../../design/operations/layers.ts";
import { combineShapes, convertShapeToPath } from "../../../design/operations/shapes.ts";
import { changeFormat } from "../../../design/operations/sized-artboards.ts";
import { moveLayersToArtboard } from "../../../design/operations/stacking.ts";
import {
  flipLayers,
  layersBounds,
  rotateLayers,
  scaleLayers,
  transformLayerTo,
} from "../../../design/operations/transform.ts";
import { insertPathNode } from "../../../design/path-editing.ts";
import { shapeBuilderPieces } from "../../../design/vector-tools/pieces.ts";
import { replaceVectorPath } from "../../../design/vector-tools/replace-path.ts";
import { buildShapePieces } from "../../../design/vector-tools/shape-builder.ts";
import { layerActions } from "../../../panels/layers/layer-actions.ts";
import type { Workspace } from "../../workspace.ts";
import { align, arrange, changeUnlocked, nudge } from "../layer-operations.ts";
import { outlineStrokes } from "../live-objects.ts";
import { convertTextToOutlines, expandSelected } from "../outlines.ts";
import { commitFloatingSelection, floatPixelSelection } from "../pixels/floating-selection.ts";
import { mergeToPixelLayer, mergeVisible, rasterizeSelected } from "../pixels/merge.ts";
import { layerViaCopy } from "../pixels/pixel-commands.ts";
import { selectionOf, selectLayers } from "../selection.ts";
import { editContents, finishSmartObject, rasterizeSmartLayer } from "../smart-object.ts";
import { warpLayers } from "../warp/warp-layers.ts";

export interface Act {
  /** What of the picture it leaves as it is: the whole page, or only what "it" looks like, wherever that is now */
  readonly keeps: "page" | "look";
  /** How the picture after it differs from the one before: that transform, in artboard pixels about the middle */
  readonly as?: DOMMatrix;
  /** Situations and kinds for which something else is wanted */
  readonly except?: readonly string[];
  run(workspace: Workspace): unknown;
}

const page = (run: Act["run"]): Act => ({ keeps: "page", run });
const look = (run: Act["run"], as?: DOMMatrix): Act => ({ keeps: "look", run, ...(as && { as }) });
const except = (act: Act, ...situations: readonly string[]): Act => ({ ...act, except: situations });

/** Selects pixels up to the middle of the layer. */
const selectLeft = ({ editor }: Pick<Workspace, "editor">): void =>
  editor.setPixelSel({
    boardID: "page",
    shapes: [{ op: "add", kind: "rect", x: 0, y: 0, w: 100, h: 100 }],
  });

const at = (x: number, y: number) => ({ x, y });

/** A small shape within the selected one, which goes up in it */
function withSpeck(editor: Workspace["editor"]) {
  const {
    doc,
    board,
    boardID,
    layers: [it],
  } = selectionOf(editor);
  const speck = createLayer("shape", { id: "speck", x: 47, y: 52, w: 2, h: 4, background: "#000000" });
  return { doc: insertAbove(doc, board.id, [speck], it!), boardID, ids: ["it", "speck"] };
}

/** What can be done to a layer, and what of its look has to outlast that. */
export const acts: Readonly<Record<string, Act>> = {
  group: page(({ editor }) => layerActions(editor).group()),
  "group and ungroup": page(({ editor }) => {
    layerActions(editor).group();
    layerActions(editor).ungroup();
  }),
  // What the layers of a group can't take over is said, and where they overlap it shows.
  ungroup: except(
    page(({ editor }) => layerActions(editor).ungroup()),
    "with something clipped to it",
    "framing something with an outline",
    "with effects",
    "printed on paper",
    "with a faint fill",
    "with Blend-if",
    "multiplied",
  ),
  "bring forward": page(({ editor }) => arrange(editor, "forward")),
  "send backward": page(({ editor }) => arrange(editor, "backward")),
  "bring to front": page(({ editor }) => arrange(editor, "front")),
  "send to back": page(({ editor }) => arrange(editor, "back")),
  "new layer": page(({ editor }) => layerActions(editor).newLayer()),
  rasterize: page((workspace) => rasterizeSelected(workspace)),
  "merge visible": page((workspace) => mergeVisible(workspace)),
  // Blend-if and blending look at what lies below, and the other layer has neither.
  "merge with another": except(
    page((workspace) => mergeToPixelLayer(workspace, ["other", "it"])),
    "framing something with an outline",
    "with Blend-if",
    "multiplied",
    "highlighter",
  ),
  // Effects run around both parts, and the new layer covers what is clipped to the old one.
  "layer via cut": except(
    page((workspace) => {
      selectLeft(workspace);
      return layerViaCopy(workspace, true);
    }),
    "with something clipped to it",
    "framing something with an outline",
    "with effects",
    "with a faint fill",
  ),
  "transform selected pixels": page(async (workspace) => {
    selectLeft(workspace);
    await floatPixelSelection(workspace);
    await commitFloatingSelection(workspace);
  }),
  "move selected pixels and back": page(({ editor }) => {
    selectLeft({ editor });
    if (nudgePixels(editor, 40, 0)) nudgePixels(editor, -40, 0);
  }),
  "smart object": page(({ editor }) => {
    if (layerTreeIndex(selectionOf(editor).board.layers).byID.get("it")!.smart) return;
    editContents(editor);
    finishSmartObject(editor);
  }),
  "smart object and back": page(async (workspace) => {
    const { editor } = workspace;
    if (!selectionOf(editor).layers[0]!.smart) {
      editContents(editor);
      finishSmartObject(editor);
    }
    await rasterizeSmartLayer(workspace, selectionOf(editor).layers[0]!);
  }),
  "convert to path": page(({ editor }) =>
    changeUnlocked(editor, "convert it", (doc, boardID, [id]) => convertShapeToPath(doc, boardID, id!)),
  ),
  "text to outlines": page((workspace) => convertTextToOutlines(workspace)),
  expand: page((workspace) => expandSelected(workspace, false)),
  "expand appearance": page((workspace) => expandSelected(workspace, true)),
  "outline stroke": page((workspace) => outlineStrokes(workspace)),
  "make a symbol": page(({ editor }) => {
    const { doc, boardID, ids } = selectionOf(editor);
    editor.commit(createSymbol(doc, boardID, ids, "Badge").doc);
  }),
  "repeat and release": page(({ editor }) => {
    const { doc, boardID, ids } = selectionOf(editor);
    const made = makeRepeat(doc, boardID, ids, { type: "grid", cols: 1, rows: 1 });
    editor.commit(made.doc);
    editor.commit(expandRepeat(editor.history.doc, boardID, made.id!));
  }),
  "add a point": page(({ editor }) => {
    const {
      doc,
      board,
      layers: [it],
    } = selectionOf(editor);
    if (it?.kind === "vector")
      editor.commit(replaceVectorPath(doc, board, it, insertPathNode(it.path!, 0, 0, 0.3)));
  }),
  "unite with a speck inside": page(({ editor }) => {
    const { doc, boardID, ids } = withSpeck(editor);
    const { doc: united, id } = combineShapes(doc, boardID, ids, "unite");
    if (!id) return;
    editor.commit(united);
    selectLayers(editor, boardID, [id]);
  }),
  "build with a speck inside": page(({ editor }) => {
    const { doc, boardID, ids } = withSpeck(editor);
    const board = doc.artboards[0]!;
    const pieces = shapeBuilderPieces(board, ids);
    if (pieces.length < 2) return;
    // The first one picked gives the look.
    const first = pieces.findIndex((piece) => piece.owner.id === "it");
    const others = [...pieces.keys()].filter((place) => place !== first);
    const built = buildShapePieces(doc, board, ids, pieces, [first, ...others]);
    editor.commit(built.doc);
    selectLayers(editor, boardID, built.ids);
  }),
  "resize and back": page(({ editor }) => {
    for (const by of [1.5, 1 / 1.5]) {
      const {
        doc,
        board,
        layers: [it],
      } = selectionOf(editor);
      const rect = layerBox(board, it!)!;
      const next = turnedRect({ x: rect.x, y: rect.y, w: rect.w * by, h: rect.h * by }, rect.rotation);
      editor.commit(transformLayerTo(doc, board.id, it!.id, next, board.layers, true));
    }
  }),
  // Pictures lie in four corners then: what runs around them is drawn otherwise at round ones.
  "warp by nothing": except(
    page((workspace) => {
      const { board, boardID, ids } = selectionOf(workspace.editor);
      const corners = [at(0, 0), at(1, 0), at(1, 1), at(0, 1)] as const;
      const spec = { mode: "corners", corners } as const;
      return warpLayers(workspace, boardID, ids, layersBounds(board, ids)!, spec, { keepsCorners: true });
    }),
    "framing something with an outline",
    "with effects",
  ),
  // Clipped anew, a layer leaves its old frame; what is clipped to a brush stroke no longer blends through it.
  "clip to the whole page": except(
    page(({ editor }) => {
      const { doc, boardID, layers } = selectionOf(editor);
      const cover = createLayer("shape", { id: "cover", x: 0, y: 0, w: 100, h: 100 });
      const { doc: clipped } = makeClipGroup(insertAbove(doc, boardID, [cover], layers[0]!), boardID, [
        "it",
        "cover",
      ]);
      editor.commit(clipped);
    }),
    "clipped to a frame",
    "framing something with an outline",
    "with something clipped to it",
  ),
  "crop the page": look(({ editor }) =>
    editor.commit(applyArtboardCrop(editor.history.doc, { boardID: "page", x: -10, y: -20, w: 260, h: 150 })),
  ),
  "double the page": page(({ editor }) =>
    editor.commit(changeFormat(editor.history.doc, "page", { name: "Large", width: 400, height: 200 })),
  ),
  "duplicate the page": page(({ editor }) => {
    const { doc, id } = duplicateArtboard(editor.history.doc, "page");
    editor.commit(doc);
    selectLayers(editor, id, []);
  }),
  nudge: look(({ editor }) => nudge(editor, 1, 0, true)),
  align: look(({ editor }) => align(editor, "left")),
  duplicate: look(({ editor }) => {
    const { doc, boardID, ids } = selectionOf(editor);
    const copies = duplicateLayers(doc, boardID, ids, 0);
    editor.commit(removeLayers(copies.doc, boardID, ids, true));
    selectLayers(editor, boardID, copies.ids);
  }),
  "move to another page": look(({ editor }) => {
    const { doc, boardID, ids } = selectionOf(editor);
    const moved = moveLayersToArtboard(doc, boardID, "other", ids);
    editor.commit(moved.doc);
    selectLayers(editor, "other", moved.ids.slice(0, 1));
  }),
  "flip across": look(
    ({ editor }) =>
      changeUnlocked(editor, "flip it", (doc, boardID, ids) => flipLayers(doc, boardID, ids, "x")),
    new DOMMatrix([-1, 0, 0, 1, 0, 0]),
  ),
  "flip down": look(
    ({ editor }) =>
      changeUnlocked(editor, "flip it", (doc, boardID, ids) => flipLayers(doc, boardID, ids, "y")),
    new DOMMatrix([1, 0, 0, -1, 0, 0]),
  ),
  turn: look(
    ({ editor }) => {
      const { doc, board, ids } = selectionOf(editor);
      editor.commit(rotateLayers(doc, board.id, ids, { x: 100, y: 50 }, 90, board.layers));
    },
    new DOMMatrix([0, 1, -1, 0, 0, 0]),
  ),
  // Effects keep their size.
  "scale with another": except(
    look(
      ({ editor }) => {
        const { doc, board, ids } = selectionOf(editor);
        const all = [...ids, "other"];
        const from = layersBounds(board, all)!;
        const to = { ...from, w: 0.75 * from.w, h: 0.75 * from.h };
        editor.commit(scaleLayers(doc, board.id, all, from, to, board.layers));
      },
      new DOMMatrix([0.75, 0, 0, 0.75, 0, 0]),
    ),
    "framing something with an outline",
    "with effects",
    "with a faint fill",
  ),
};
