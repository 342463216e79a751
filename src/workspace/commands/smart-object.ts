import { patchRecord } from "../../base/patch-record.ts";
import type { Editor } from "../../canvas/editor/editor.ts";
import { unlocked } from "../../canvas/editor/unlocked.ts";
import { originsOnPage } from "../../design/art-origins.ts";
import { layerDisplayName } from "../../design/design-summary.ts";
import { updateArtboard } from "../../design/document.ts";
import { artboardRect, layerRectPx, rectToPercent, turnedRect } from "../../design/geometry.ts";
import { quadIn, quadSize } from "../../design/homography.ts";
import { createLayer } from "../../design/layer-factory.ts";
import { lookOnBox } from "../../design/layer-look.ts";
import { fitGroupsToChildren, layerTreeIndex } from "../../design/layer-tree.ts";
import { addArtboard } from "../../design/operations/artboards.ts";
import { withDescendants } from "../../design/operations/find.ts";
import { copyLayers, insertLayers, updateLayers } from "../../design/operations/layers.ts";
import { contentsName } from "../../design/own-pages.ts";
import type { Artboard, Design, Layer, Rect } from "../../design/records/index.ts";
import { smartPart } from "../../design/smart-part.ts";
import { paintedArea } from "../../render/artboard/ink-bounds.ts";
import { layerBox } from "../../render/artboard/layer-box.ts";
import { smartObjectBoard } from "../../render/artboard/layer-picture.ts";
import { renderArtboard } from "../../render/artboard/render-artboard.ts";
import type { Workspace } from "../workspace.ts";
import { changeLater } from "./late.ts";
import { paintedAsset, withAsset } from "./pixels/pixel-layer.ts";
import { selectBoard, selectionOf, selectLayers } from "./selection.ts";

/** Shows what a smart object holds; any other layer becomes one first. */
export function editContents(editor: Editor, layerID?: string): void {
  const { doc, board, ids } = selectionOf(editor);
  const layer = layerTreeIndex(board.layers).byID.get(layerID ?? ids[0] ?? "");
  if (!layer || layer.kind === "adjust") return;
  if (layer.smart) {
    const contents = smartObjectBoard(layer, doc);
    if (contents) show(editor, { boardID: board.id, layerID: layer.id, contents: contents.id });
    return;
  }
  if (!unlocked(editor, [layer.id], "convert it").length) return;
  const made = convertToSmartObject(doc, board, layer);
  editor.commit(made.doc);
  show(editor, { boardID: board.id, layerID: made.layerID, contents: made.contents });
  editor.notify(
    "Smart object — edit it here; the original updates everywhere it's used. Press Done to go back.",
  );
}

function show(
  editor: Editor,
  smartEdit: { readonly boardID: string; readonly layerID: string; readonly contents: string },
): void {
  editor.patch({ smartEdit });
  selectBoard(editor, smartEdit.contents);
  editor.fitTo(artboardRect(editor.history.doc.artboards.find(({ id }) => id === smartEdit.contents)!));
}

/** Back to the layer whose contents were edited. */
export function finishSmartObject(editor: Editor): void {
  const { smartEdit, doc } = editor.state.get();
  editor.patch({ smartEdit: null });
  const board = doc.artboards.find(({ id }) => id === smartEdit?.boardID);
  if (!smartEdit || !board) return;
  selectLayers(editor, board.id, [smartEdit.layerID]);
  editor.fitTo(artboardRect(board));
}

/** The layer moves to an artboard of its own, and a picture of that artboard takes its place. */
export function convertToSmartObject(
  design: Design,
  board: Artboard,
  layer: Layer,
): { doc: Design; layerID: string; contents: string } {
  const name = layer.name || layerDisplayName(layer, design.assets);
  const box = contentsBox(board, layer, design);
  const added = addArtboard(design, design.artboards.at(-1), {
    width: box.w,
    height: box.h,
    name: contentsName(name),
  });
  const page = { x: board.x + box.x, y: board.y + box.y, width: box.w, height: box.h };
  const { copies, newIDs } = copyLayers(board.layers, [layer.id], board, page);
  const { rotation, quad, mask, radius } = layer;
  // How the whole looks among its neighbours is the smart layer's business, and how a picture lies in perspective.
  const contents = copies.map((copy) =>
    copy.id === newIDs.get(layer.id)
      ? patchRecord(copy, {
          rotation: 0,
          ...withoutManner,
          ...(quad && { x: 0, y: 0, w: 100, h: 100, quad: undefined, mask: undefined, radius: undefined }),
        })
      : copy,
  );
  const before = layerRectPx(board, layer);
  const place = quad ? before : turnedRect({ ...box, x: page.x, y: page.y }, rotation);
  const smart = createLayer("image", {
    ...lookOnBox(layer, before, place),
    ...rectToPercent(board, place),
    ...{ name, rotation },
    ...(quad && { quad, mask, radius }),
    fit: "fill",
    position: "center",
    smart: { boardID: added.id },
  });
  const gone = withDescendants(board.layers, [layer.id]);
  const filled = insertLayers(
    updateArtboard(added.doc, added.id, (old) => ({ ...old, transparent: true })),
    added.id,
    contents,
  );
  const doc = updateArtboard(filled, board.id, (old) => ({
    ...old,
    layers: fitGroupsToChildren(
      old.layers.flatMap((other) => (other.id === layer.id ? smart : gone.has(other.id) ? [] : other)),
    ),
  }));
  // What is marked for export still is: the whole as the smart layer, the rest where it lies now.
  const exportAssets = doc.exportAssets?.map((mark) => {
    if (mark.layerID === layer.id) return { ...mark, layerID: smart.id };
    const moved = newIDs.get(mark.layerID);
    return moved ? { ...mark, layerID: moved, boardID: added.id } : mark;
  });
  return { doc: patchRecord(doc, { exportAssets }), layerID: smart.id, contents: added.id };
}

const withoutManner = {
  ...{ opacity: 1, blendMode: undefined, blendIf: undefined, fillOpacity: undefined, effects: undefined },
  ...{ clip: undefined, maskOnly: undefined, hidden: undefined, locked: false },
};

/** Whole pixels around all that the layer paints before it is turned; its middle stays where it is. */
function contentsBox(board: Artboard, layer: Layer, design: Design): Rect {
  if (layer.quad) {
    const { cx, cy, w, h } = layerBox(layer, board);
    const size = quadSize(quadIn(layer.quad, w, h));
    const [width, height] = [Math.max(1, Math.round(size.width)), Math.max(1, Math.round(size.height))];
    return { x: cx - width / 2, y: cy - height / 2, w: width, h: height };
  }
  const { x, y, w, h } = paintedArea(layer, board, design);
  const size = { w: Math.max(1, Math.round(w)), h: Math.max(1, Math.round(h)) };
  return { x: x + (w - size.w) / 2, y: y + (h - size.h) / 2, ...size };
}

/** How much of the page a placed artboard takes */
const placedShare = 0.6;

export function placeArtboardAsSmartLayer(editor: Editor, sourceID: string): void {
  const { doc, board } = selectionOf(editor);
  const source = doc.artboards.find(({ id }) => id === sourceID);
  if (!source || source.id === board.id) {
    editor.notify("Pick a different artboard to place.");
    return;
  }
  const factor = placedShare * Math.min(board.width / source.width, board.height / source.height);
  const w = ((source.width * factor) / board.width) * 100;
  const h = ((source.height * factor) / board.height) * 100;
  const layer = createLayer("image", {
    name: `${source.name} (smart)`,
    ...{ x: 50 - w / 2, y: 50 - h / 2, w, h },
    fit: "contain",
    position: "center",
    smart: { boardID: source.id },
  });
  editor.commit(insertLayers(doc, board.id, [layer]));
  selectLayers(editor, board.id, [layer.id]);
  editor.notify("Smart layer placed — edit the original artboard and this updates. Press A for perspective.");
}

/** Longest side of the plain picture of a smart object */
const flatSide = 4096;

/** What the layer shows of another artboard as a picture of its own, and the design's layers with it in place */
async function flatten({ images }: Editor, design: Design, layer: Layer) {
  const contents = smartObjectBoard(layer, design);
  if (!contents) return null;
  const shown = smartPart(contents, layer.smart?.part);
  const scale = Math.min(2, flatSide / Math.max(shown.w, shown.h));
  const [x, y, w, h] = [shown.x, shown.y, shown.w, shown.h].map((length) => Math.round(length * scale));
  const part = { x: x!, y: y!, w: Math.max(1, w!), h: Math.max(1, h!) };
  const canvas = await renderArtboard(design, contents, images, { scale, part, pageNumbers: false });
  const asset = paintedAsset(canvas, contents.name, originsOnPage(design, contents.id), "smart-flat");
  return (newest: Design, boardID: string): Design =>
    updateLayers(withAsset(newest, asset), boardID, [layer.id], ({ name }) => ({
      smart: undefined,
      assetID: asset.id,
      name: name?.replace(/ \(smart\)$/, ""),
    }));
}

export async function rasterizeSmartLayer(workspace: Workspace, layer: Layer): Promise<void> {
  const { editor } = workspace;
  const done = await changeLater(workspace, {
    ids: [layer.id],
    failure: "That smart object couldn't be drawn.",
    make: async (design, board) => {
      const change = await flatten(editor, design, layer);
      return change && ((newest) => ({ doc: change(newest, board.id) }));
    },
  });
  if (done) editor.notify("Turned into a plain picture.");
}

/** The smart objects on other artboards that show this one, each with its artboard's id */
export const smartObjectsOf = ({ artboards }: Design, boardID: string) =>
  artboards.flatMap(({ id, layers }) =>
    id === boardID ? [] : layers.flatMap((layer) => (layer.smart?.boardID === boardID ? { id, layer } : [])),
  );

/** Plain pictures of what they show take the place of smart objects, in the newest design. */
export async function flattenAll(
  editor: Editor,
  objects: ReturnType<typeof smartObjectsOf>,
): Promise<(newest: Design) => Design> {
  const changes: ((newest: Design) => Design)[] = [];
  for (const { id, layer } of objects) {
    const change = await flatten(editor, editor.history.doc, layer);
    if (change) changes.push((newest) => change(newest, id));
  }
  return (newest) => changes.reduce((doc, change) => change(doc), newest);
}
