import { newID } from "../../base/id.ts";
import type { Artboard, Design, Layer } from "../records/index.ts";
import { withSharedArt } from "./shared-art.ts";
import { artboardsShownBy, bringContents } from "./smart-contents.ts";

/** What layers need of their design, to be brought into another one with them */
export interface Belongings {
  /** The pictures that they show */
  readonly assets: Design["assets"];
  /** Those that bound texts and covers tell of */
  readonly books?: Design["books"] | undefined;
  /** What smart objects among the layers show */
  readonly contents?: readonly Artboard[];
  /** Spot inks and global colours that they are painted with */
  readonly swatches?: Design["colorSwatches"] | undefined;
}

export function belongingsOf(layers: readonly Layer[], design: Design): Belongings {
  const contents = artboardsShownBy(layers, design.artboards).map((board) =>
    withSharedArt(board, design.artboards),
  );
  const shown = [...layers, ...contents.flatMap((artboard) => artboard.layers)];
  const pictures = new Set(shown.map(({ assetID }) => assetID));
  const told = new Set(shown.map(({ bind }) => bind?.bookID));
  const marked = design.colorSwatches?.filter(({ spot, global }) => spot || global) ?? [];
  const look = marked.length ? JSON.stringify([shown, contents]).toLowerCase() : "";
  return {
    assets: partOf(design.assets, pictures),
    books: partOf(design.books ?? {}, told),
    contents,
    swatches: marked.filter(({ color }) => look.includes(color.toLowerCase())),
  };
}

const partOf = <Value>(
  record: Readonly<Record<string, Value>>,
  ids: ReadonlySet<string | undefined>,
): Readonly<Record<string, Value>> =>
  Object.fromEntries(Object.entries(record).filter(([id]) => ids.has(id)));

/** The design with all that the layers from elsewhere need, and the layers as they have to be there; not yet inserted. */
export function bringBelongings(
  design: Design,
  given: readonly Layer[],
  belongings: Belongings,
): { doc: Design; layers: readonly Layer[] } {
  const { layers, assets, contents = [] } = withOwnPictures(given, belongings, design);
  const { books = {}, swatches = [] } = belongings;
  const { colorSwatches = [] } = design;
  const [ids, colours] = [new Set<string>(), new Set<string>()];
  for (const { id, color } of colorSwatches) {
    ids.add(id);
    colours.add(color.toLowerCase());
  }
  const added = swatches
    .filter(({ color }) => !colours.has(color.toLowerCase()))
    .map((swatch) => (ids.has(swatch.id) ? { ...swatch, id: newID() } : swatch));
  const next: Design = {
    ...design,
    assets: { ...design.assets, ...assets },
    // What the design tells of a book itself stays.
    ...(Object.keys(books).length && { books: { ...books, ...design.books } }),
    ...(added.length && {
      colorSwatches: [...colorSwatches, ...added],
    }),
  };
  return bringContents(next, layers, contents);
}

/** Pictures whose ids stand for others in that design get new ones, or it would show something else afterwards. */
function withOwnPictures(layers: readonly Layer[], { assets, contents }: Belongings, design: Design) {
  const taken = Object.entries(assets).filter(
    ([id, { src }]) => design.assets[id] && design.assets[id].src !== src,
  );
  if (!taken.length) return { layers, assets, contents };
  const ids = new Map(taken.map(([id]) => [id, `${id}:${newID()}`]));
  const own = <Id extends string | undefined>(id: Id) => (id && ids.get(id)) ?? id;
  const renamed = (list: readonly Layer[]) =>
    list.map((layer) => (ids.has(layer.assetID ?? "") ? { ...layer, assetID: own(layer.assetID) } : layer));
  return {
    layers: renamed(layers),
    contents: contents?.map((artboard) => ({ ...artboard, layers: renamed(artboard.layers) })),
    assets: Object.fromEntries(
      Object.entries(assets).map(([id, asset]) => [own(id), { ...asset, id: own(asset.id) }]),
    ),
  };
}
