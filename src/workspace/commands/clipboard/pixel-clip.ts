import { newID } from "../../../base/id.ts";
import type { Editor } from "../../../canvas/editor/editor.ts";
import { withOrigins } from "../../../design/art-origins.ts";
import type { AssetOrigin, PictureRef, Rect } from "../../../design/records/index.ts";
import { pictures } from "../../../store/pictures.ts";
import { pixelLayer, placedAbove, withAsset } from "../pixels/pixel-layer.ts";
import type { RenderedLayers } from "../pixels/render-layers.ts";
import { selectionOf, selectLayers } from "../selection.ts";

export interface PixelClip {
  readonly src: PictureRef;
  /** Where it was, in pixels from the artboard's corner */
  readonly box: Rect;
  readonly width: number;
  readonly height: number;
  readonly origins: readonly AssetOrigin[];
}

export const clipOfPixels = ({ canvas, box }: RenderedLayers, origins: readonly AssetOrigin[]): PixelClip => {
  const { width, height } = canvas;
  return { src: pictures.addCanvas(canvas), box, width, height, origins };
};

/** Back to the same place of the page, directly above what is selected */
export function pastePixels(editor: Editor, { src, box, width, height, origins }: PixelClip): void {
  const { doc, board, layers } = selectionOf(editor);
  const [below] = layers;
  const name = "Pasted pixels";
  const id = `paint:${newID()}`;
  const metadata = { provider: "upload", assetID: id, name, assetType: "image", width, height } as const;
  const asset = withOrigins({ id, src, metadata }, origins);
  const layer = pixelLayer(asset, box, board, { name });
  editor.commit(placedAbove(withAsset(doc, asset), board.id, layer, below));
  selectLayers(editor, board.id, [layer.id]);
}
