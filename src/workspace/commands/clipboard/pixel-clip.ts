import { newID } from "../../../base/id.ts";
import type { Editor } from "../../../canvas/editor/editor.ts";
import { withOrigins } from "../../../design/art-origins.ts";
import { rectsOverlap } from "../../../design/geometry.ts";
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
  /** There is art among them that is to be used as it is. */
  readonly licenceLocked: boolean;
}

export const clipOfPixels = (
  { canvas, box }: RenderedLayers,
  origins: readonly AssetOrigin[],
  licenceLocked: boolean,
): PixelClip => {
  const { width, height } = canvas;
  return { src: pictures.addCanvas(canvas), box, width, height, origins, licenceLocked };
};

/** Back to the same place of the page, directly above what is selected; what would lie beside it comes into its middle. */
export function pastePixels(editor: Editor, clip: PixelClip): void {
  const { src, box, width, height, origins } = clip;
  const { doc, board, layers } = selectionOf(editor);
  const [below] = layers;
  const name = "Pasted pixels";
  const id = `paint:${newID()}`;
  const metadata = { provider: "upload", assetID: id, name, assetType: "image", width, height } as const;
  const asset = withOrigins({ id, src, metadata }, origins);
  const isSeen = rectsOverlap(box, { x: 0, y: 0, w: board.width, h: board.height });
  const middle = { x: (board.width - box.w) / 2, y: (board.height - box.h) / 2 };
  const layer = pixelLayer(asset, isSeen ? box : { ...box, ...middle }, board, {
    name,
    licenceLocked: clip.licenceLocked || undefined,
  });
  editor.commit(placedAbove(withAsset(doc, asset), board.id, layer, below));
  selectLayers(editor, board.id, [layer.id]);
}
