import { soundDesign } from "../../../design/fields/design-fields.ts";
import { normalizeDesign } from "../../../design/normalize-design.ts";
import { takeInForeignData, withPicturesInside } from "../../../formats/vemble/foreign-data.ts";
import { picturesIn } from "../../../store/picture-references.ts";
import { pictures } from "../../../store/pictures.ts";
import type { LayerClip } from "./layer-clip.ts";

/** Other programs see it as text; other windows of the studio make layers of it. */
const prefix = "vemble-layers:";

export const isLayersText = (text: string): boolean => text.startsWith(prefix);

/** Written inside the copy event, where there is no time to wait for pictures. */
export const shortLayersText = ({ layers, board: { width, height } }: LayerClip, mark: string): string =>
  prefix + JSON.stringify({ mark, layers, assets: {}, width, height });

/** Bytes of pictures that a clipboard can be burdened with */
const mostBytes = 64 * 2 ** 20;

/** With the pictures inside, for other windows; without them when they are too large for that */
export async function fullLayersText(clip: LayerClip, mark: string): Promise<string> {
  const { layers, assets, board } = clip;
  const bytes = picturesIn({ layers, assets }).reduce((sum, source) => sum + pictures.sizeOf(source), 0);
  if (bytes > mostBytes) return shortLayersText(clip, mark);
  const record = (await withPicturesInside({ layers, assets })) as object;
  return prefix + JSON.stringify({ mark, ...record, width: board.width, height: board.height });
}

/** Which copy the text comes from, found without reading all of it */
export const markOfText = (text: string): string | undefined =>
  /^vemble-layers:\{"mark":"([^"]+)"/.exec(text.slice(0, 100))?.[1];

/** Fails with a sentence when the text holds anything that a design may not. */
export async function readLayersText(text: string): Promise<LayerClip> {
  const { layers, assets, width, height } = (await takeInForeignData(
    JSON.parse(text.slice(prefix.length)),
  )) as Record<string, unknown>;
  const page = { id: "page", name: "Page", x: 0, y: 0, width, height, layers };
  const design = normalizeDesign(soundDesign({ version: 2, engine: 3, artboards: [page], assets }));
  const [board] = design.artboards;
  return {
    layers: board!.layers,
    assets: design.assets,
    board: { width: board!.width, height: board!.height },
  };
}
