import type { Editor } from "../../canvas/editor/editor.ts";
import { activeBoard, selectedLayers } from "../../canvas/editor/selectors.ts";
import { applyBrandKit, type BrandKitParts, dressStyles } from "../../design/brand-kit.ts";
import { updateArtboard } from "../../design/document.ts";
import { updateLayers } from "../../design/operations/layers.ts";
import type { BrandKit, BrandLogo, TextStyle } from "../../design/records/index.ts";
import { stylePatch } from "../../panels/inspector/sections/text-styles.tsx";

/** Recolours the artboard, or all of them, and gives their texts the kit's fonts: one step. */
export function dress(
  editor: Editor,
  kit: BrandKit,
  parts: BrandKitParts & { readonly all?: boolean },
): void {
  const state = editor.state.get();
  let { doc } = state;
  for (const board of parts.all ? doc.artboards : [activeBoard(state)])
    doc = updateArtboard(doc, board.id, (artboard) => applyBrandKit(artboard, kit, parts, doc));
  const isWhole = parts.all || doc.artboards.length === 1;
  editor.commit(isWhole ? dressStyles(state.doc, doc) : doc);
  editor.notify(`Dressed in ${kit.name}`);
}

/** The style comes into the design with it. */
export function takeStyle(editor: Editor, style: TextStyle): void {
  const state = editor.state.get();
  const texts = selectedLayers(state).filter(({ kind }) => kind === "text");
  const styles = state.doc.textStyles ?? [];
  const known = styles.some(({ id }) => id === style.id);
  const doc = known ? state.doc : { ...state.doc, textStyles: [...styles, style] };
  const ids = texts.map(({ id }) => id);
  editor.commit(updateLayers(doc, activeBoard(state).id, ids, stylePatch(style)));
}

export function placeLogo(editor: Editor, { name, src }: BrandLogo): void {
  const id = `brand:${crypto.randomUUID()}`;
  editor.requests.placeAsset?.({ id, src, metadata: { provider: "upload", assetID: id, name } });
}
