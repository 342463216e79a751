import { soundDesign } from "../../../design/fields/design-fields.ts";
import { normalizeDesign } from "../../../design/normalize-design.ts";
import type { Design } from "../../../design/records/index.ts";
import { boundText } from "../../../design/text/bound-text.ts";
import { takeInForeignData, withPicturesInside } from "../../../formats/vemble/foreign-data.ts";
import { picturesIn } from "../../../store/picture-references.ts";
import { pictures } from "../../../store/pictures.ts";
import type { LayerClip } from "./layer-clip.ts";

/** What a letter or a field gets of copied layers: their words, from the top of the page down */
export const wordsOf = ({ layers }: LayerClip, design: Design): string =>
  layers
    .filter(({ kind }) => kind === "text")
    .toSorted((a, b) => a.y - b.y || a.x - b.x)
    .map((layer) => boundText(layer, design))
    .join("\n");

/** Written inside the copy event, where there is no time to wait for pictures. */
export const shortLayersText = ({ layers, board: { width, height } }: LayerClip): string =>
  JSON.stringify({ layers, assets: {}, width, height });

/** Bytes of pictures that a clipboard can be burdened with */
const mostBytes = 64 * 2 ** 20;

/** With the pictures inside, for other windows; without them when they are too large for that */
export async function fullLayersText(clip: LayerClip): Promise<string> {
  const {
    board: { width, height },
    ...rest
  } = clip;
  const bytes = picturesIn(rest).reduce((sum, source) => sum + pictures.sizeOf(source), 0);
  if (bytes > mostBytes) return shortLayersText(clip);
  const record = (await withPicturesInside(rest)) as object;
  return JSON.stringify({ ...record, width, height });
}

/** Whether the copy had to leave its pictures behind */
export const lacksPictures = ({ layers, assets }: LayerClip): boolean =>
  layers.some(({ kind, assetID }) => kind === "image" && assetID && !assets[assetID]);

/** Fails with a sentence when the text holds anything that a design may not. */
export async function readLayersText(text: string): Promise<LayerClip> {
  const copied = (await takeInForeignData(JSON.parse(text))) as Readonly<Record<string, unknown>>;
  const { layers, assets, books, contents, swatches, width, height } = copied;
  const page = { id: "page", name: "Page", x: 0, y: 0, width, height, layers };
  const artboards = [page, ...(Array.isArray(contents) ? contents : [])];
  const whole = { version: 2, engine: 3, artboards, assets, books, colorSwatches: swatches };
  const design = normalizeDesign(soundDesign(whole));
  const [board, ...shown] = design.artboards;
  return {
    layers: board!.layers,
    assets: design.assets,
    books: design.books,
    contents: shown,
    swatches: design.colorSwatches,
    board: { width: board!.width, height: board!.height },
  };
}
