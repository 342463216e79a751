import { unlocked } from "../../canvas/editor/unlocked.ts";
import { updateArtboardLayers } from "../../design/document.ts";
import { hasActiveEffects } from "../../design/layer-effects.ts";
import { withoutLook } from "../../design/layer-look.ts";
import { fitGroupsToChildren, layerTreeIndex } from "../../design/layer-tree.ts";
import { type EffectPictures, expandLayers, holdsOthers } from "../../design/operations/expand.ts";
import { findArtboard, findLayers, withoutNested } from "../../design/operations/find.ts";
import type { Artboard, Asset, Design, Layer, LayerEffects } from "../../design/records/index.ts";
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
      const effects = appearance ? await effectPictures(workspace, design, board, ids) : [];
      for (const { id } of effects) {
        const [first, ...words] = outlines.get(id) ?? [];
        // The words alone are faint, not what their effects drew.
        if (first && words.length)
          outlines.set(id, [
            { ...first, fillOpacity: undefined } as Layer,
            ...words.map((word) => ({ ...word, opacity: word.opacity * (first.fillOpacity ?? 1) })),
          ]);
      }
      return (newest) => {
        // Words of several colours are a group of paths.
        const paths = ids.flatMap((id) => [
          ...(outlines
            .get(id)
            ?.slice(1)
            .map((part) => part.id) ?? []),
          id,
        ]);
        const outlined = withOutlines(newest, board.id, outlines);
        const drawn = effects.reduce((next, { assets }) => assets.reduce(withAsset, next), outlined);
        const { doc, ids: made } = expandLayers(
          drawn,
          board.id,
          paths,
          appearance,
          new Map(effects.map(({ id, pictures }) => [id, pictures])),
        );
        return { doc, ids: withoutNested(findArtboard(doc, board.id)!.layers, made) };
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

interface DrawnEffects {
  readonly id: string;
  readonly pictures: EffectPictures;
  readonly assets: readonly (Asset & { id: string })[];
}

/** What the layers' effects draw beneath and above their own paint, as pictures */
async function effectPictures(
  { editor }: Workspace,
  design: Design,
  board: Artboard,
  ids: readonly string[],
): Promise<DrawnEffects[]> {
  const found: DrawnEffects[] = [];
  for (const source of findLayers(board.layers, ids)) {
    if (!["text", "shape", "vector"].includes(source.kind) || !hasActiveEffects(source)) continue;
    if (holdsOthers(board, source)) continue;
    const assets: (Asset & { id: string })[] = [];
    const draw = async (effects: LayerEffects) => {
      const active = Object.values(effects).filter((effect) => effect?.enabled);
      if (!active.length) return null;
      // Paper hides the layer's own paint, and is as faint.
      const isPrinted = effects.halftone?.enabled && effects.halftone.paper;
      const fillOpacity = isPrinted ? (source.fillOpacity ?? 1) : 0;
      const bare: Layer = { ...withoutLook(source), mask: source.mask, fillOpacity, effects };
      const alone = updateArtboardLayers(design, board.id, (layers) =>
        layers.map((layer) => (layer === source ? bare : layer)),
      );
      const page = findArtboard(alone, board.id)!;
      const { canvas, box } = await renderLayers(alone, page, [source.id], editor.images, "layers");
      const name = `${source.name || "Layer"} effects`;
      const asset = paintedAsset(canvas, name);
      assets.push(asset);
      const [only] = active;
      const isOne = active.length === 1 && !isPrinted;
      const blendMode = isOne && "blend" in only! ? only.blend : undefined;
      return pixelLayer(asset, box, board, { name, parent: source.parent, blendMode });
    };
    const { dropShadow, outerGlow, stroke, ...inner } = source.effects!;
    const outside = stroke?.position === "outside";
    const below = await draw({ dropShadow, outerGlow, ...(outside && { stroke }) });
    const above = await draw({ ...inner, ...(!outside && { stroke }) });
    found.push({ id: source.id, pictures: { below, above }, assets });
  }
  return found;
}
