import type { Editor } from "../../canvas/editor/editor.ts";
import type { PlaceOptions } from "../../design/placed-box.ts";
import type { PictureRef } from "../../design/records/index.ts";
import { type ArtAsset, assetCatalog } from "../../render/library-art/catalog/asset-catalog.ts";
import { pictures } from "../../store/pictures.ts";
import { remember } from "../kept.ts";

/** Lays a piece of the built-in art onto the page; the design keeps a copy of its own. */
export async function placeElement(editor: Editor, id: string, options: PlaceOptions = {}): Promise<void> {
  const art = assetCatalog.find((asset) => asset.id === id);
  if (!art) return;
  const { name, thumb: previewURL, category, license, width, height } = art;
  remember({ id, provider: "vemble", name, previewURL, category });
  const src = await readPicture(art).catch(() => null);
  if (!src) {
    editor.notify("That art couldn't be loaded. Check your connection.");
    return;
  }
  const assetType = art.src.endsWith(".svg") ? "svg" : "image";
  const metadata = { provider: "vemble", assetID: id, name, assetType, license, width, height } as const;
  editor.requests.placeAsset?.({ id: `vemble:${id}`, src, metadata }, { ...waysOf(art), ...options });
}

/** Patterns and backgrounds fill the page, frames go around it. */
export const waysOf = ({ category }: ArtAsset): PlaceOptions => ({
  background: category === "Patterns" || category === "Backgrounds",
  frame: category === "Frames",
});

async function readPicture(art: ArtAsset): Promise<PictureRef> {
  const answer = await fetch(art.src);
  if (!answer.ok) throw new Error(`${art.src}: ${answer.status}`);
  return pictures.add(await answer.blob());
}
