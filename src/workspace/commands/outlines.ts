import { patchRecord } from "../../base/patch-record.ts";
import { unlocked } from "../../canvas/editor/unlocked.ts";
import { updateArtboard, updateArtboardLayers } from "../../design/document.ts";
import { hasActiveEffects } from "../../design/layer-effects.ts";
import { fitGroupsToChildren, layerTreeIndex } from "../../design/layer-tree.ts";
import { expandLayers } from "../../design/operations/expand.ts";
import type { Artboard, Design, Layer } from "../../design/records/index.ts";
import { outlineText } from "../../render/text/outline/outline-text.ts";
import type { Workspace } from "../workspace.ts";
import { changeLater } from "./late.ts";
import { paintedAsset, pixelLayer, withAsset } from "./pixels/pixel-layer.ts";
import { renderLayers } from "./pixels/render-layers.ts";
import { selectionOf } from "./selection.ts";

const failure = "Those letters couldn't be outlined.";

/** The selected texts become paths that look the same. */
export async function convertTextToOutlines(workspace: Workspace): Promise<void> {
  const { editor } = workspace;
  const texts = selectionOf(editor).layers.flatMap(({ id, kind }) => (kind === "text" ? id : []));
  const ids = unlocked(editor, texts, "convert it");
  if (!ids.length) return;
  editor.notify("Fetching the letter shapes…");
  const standIns: string[] = [];
  const done = await changeLater(workspace, {
    ids,
    failure,
    make: async (design, board) => {
      const outlines = await outlineAll(design, board, ids, standIns);
      return (newest) => ({ doc: withOutlines(newest, board.id, outlines) });
    },
  });
  if (!done) return;
  editor.notify(
    standIns.length
      ? `Converted to outlines. ${[...new Set(standIns)].join(", ")} (a look-alike open font, since system fonts can't be downloaded).`
      : "Converted to outlines — edit the letters with the Edit points tool (A).",
  );
}

/** By the id of the text */
export type Outlines = Map<string, readonly Layer[]>;

export async function outlineAll(
  design: Design,
  board: Artboard,
  ids: readonly string[],
  standIns: string[] = [],
): Promise<Outlines> {
  const { byID } = layerTreeIndex(board.layers);
  const texts = ids.flatMap((id) => byID.get(id) ?? []).filter(({ kind }) => kind === "text");
  const outlines: Outlines = new Map();
  for (const text of texts) {
    const { layers, standIn } = await outlineText(text, board, design);
    outlines.set(text.id, layers);
    if (standIn) standIns.push(`${text.fontFamily ?? "Inter"} → ${standIn}`);
  }
  return outlines;
}

/** The outlines in place of their texts */
export const withOutlines = (design: Design, boardID: string, outlines: Outlines): Design =>
  updateArtboardLayers(design, boardID, (old) =>
    fitGroupsToChildren(old.flatMap((layer) => outlines.get(layer.id) ?? layer)),
  );

/** Strokes, texts and with `appearance` effects too become objects of their own, in one step. */
export async function expandSelected(workspace: Workspace, appearance: boolean): Promise<void> {
  const { editor } = workspace;
  const ids = unlocked(editor, selectionOf(editor).ids, "expand it");
  if (!ids.length) return;
  const done = await changeLater(workspace, {
    ids,
    failure: "Those layers couldn't be expanded.",
    make: async (design, board) => {
      const outlines = await outlineAll(design, board, ids);
      const effects = appearance ? await effectLayers(workspace, design, board, ids) : [];
      for (const [id, [first, ...parts]] of appearance ? outlines : [])
        outlines.set(id, [patchRecord(first, { effects: undefined }), ...parts]);
      return (newest) => {
        const paths = ids.flatMap((id) => partsOf(outlines.get(id)) ?? id);
        const expanded = expandLayers(withOutlines(newest, board.id, outlines), board.id, paths, appearance);
        const doc = effects.reduce((next, { asset }) => withAsset(next, asset), expanded.doc);
        const layers = effects.map(({ layer }) => layer);
        return {
          doc: updateArtboard(doc, board.id, (old) => ({
            ...old,
            layers: fitGroupsToChildren([...old.layers, ...layers]),
          })),
          ids: [...expanded.ids, ...layers.map(({ id }) => id)],
        };
      };
    },
  });
  if (!done) return;
  editor.notify(
    appearance
      ? "Appearance expanded — fills, strokes and effects are separate objects now."
      : "Expanded to plain paths.",
  );
}

/** Words of several colours are a group of paths. */
const partsOf = (outline: readonly Layer[] = []): readonly string[] | null =>
  outline.length > 1 ? outline.slice(1).map(({ id }) => id) : null;

/** Pictures of the layers as their effects make them look. */
async function effectLayers({ editor }: Workspace, design: Design, board: Artboard, ids: readonly string[]) {
  const { byID } = layerTreeIndex(board.layers);
  const pictures = [];
  for (const id of ids) {
    const source = byID.get(id);
    if (!source || !["text", "shape", "vector"].includes(source.kind) || !hasActiveEffects(source)) continue;
    const { canvas, box } = await renderLayers(design, board, [id], editor.images);
    const name = `${source.name || "Layer"} effects`;
    const asset = paintedAsset(canvas, name);
    const { parent, z } = source;
    pictures.push({
      asset,
      layer: pixelLayer(asset, box, board, { name, parent, z: z + (hasInner(source) ? 0.02 : -0.02) }),
    });
  }
  return pictures;
}

/** Effects inside the edge would be hidden under the plain layer. */
const hasInner = ({ effects = {} }: Layer): boolean =>
  Object.entries(effects).some(
    ([key, effect]) => effect?.enabled && !["dropShadow", "outerGlow"].includes(key),
  );
