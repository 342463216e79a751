import { newID } from "../../base/id.ts";
import {
  artboardGap,
  layoutArtboardsFeed,
  layoutArtboardsInRows,
  placeArtboardBeside,
  placeInOrder,
} from "../artboard-layout.ts";
import { clippingSets } from "../clipping-sets.ts";
import { artboardOrFirst, setActiveArtboard, syncActiveArtboard, updateArtboard } from "../document.ts";
import { artboardRect, rectsOverlap, unionBounds } from "../geometry.ts";
import { joinedPages } from "../joined-pages.ts";
import { childLayers, reorderChildren } from "../layer-tree.ts";
import { syncLiveObjects } from "../live/sync-live-objects.ts";
import type { Artboard, Design, Layer, SizeSpec } from "../records/index.ts";
import { addArtboard, makeRoom } from "./artboards.ts";
import { cloneLayers } from "./layers.ts";
import { type PaintedPlaces, resizeArtboardContent } from "./smart-resize.ts";
import { layersBounds } from "./transform.ts";

/** Adds the wanted artboards as one block to the right of the given one. The first of them becomes the active one. */
export function addSizedArtboards(
  design: Design,
  besideID: string,
  spec: SizeSpec,
): { doc: Design; ids: readonly string[] } {
  const { width, height, count, background, print, feed, carousel, seamless } = spec;
  const beside = artboardOrFirst(design, besideID);
  const page = feed ? "Post" : carousel ? "Slide" : spec.name;
  const ids: string[] = [];
  let doc = design;
  for (let number = 1; number <= count; number++) {
    const name = count > 1 ? `${page} ${number}` : spec.name;
    const size = { width, height, background, name };
    const added = addArtboard(doc, artboardOrFirst(doc, ids.at(-1) ?? beside.id), size, "right", beside);
    doc = added.doc;
    ids.push(added.id);
  }
  const isNew = new Set(ids);
  const layOut = feed ? layoutArtboardsFeed : layoutArtboardsInRows;
  const block = layOut(
    doc.artboards.filter(({ id }) => isNew.has(id)),
    spec.columns ?? (feed ? 3 : count),
    spec.gap ?? (feed || seamless ? 0 : artboardGap),
  );
  const { w, h } = unionBounds(block.map(artboardRect))!;
  const corner = placeArtboardBeside(design, beside, w, h);
  const placed = block.map(
    (artboard): Artboard => ({
      ...artboard,
      x: corner.x + artboard.x,
      y: corner.y + artboard.y,
      gradient: false,
      ...(print && { print }),
    }),
  );
  const place = placeInOrder(design.artboards, { ...corner, width: w, height: h });
  const joined = seamless && count > 1;
  doc = {
    ...doc,
    artboards: design.artboards.toSpliced(place, 0, ...placed),
    carousel: joined
      ? { ...doc.carousel, enabled: true, continuity: true, sharedBackground: false }
      : doc.carousel,
  };
  return { doc: syncActiveArtboard(setActiveArtboard(doc, ids[0])), ids };
}

export interface NamedSize {
  readonly name: string;
  readonly width: number;
  readonly height: number;
}

/** The artboard itself in another size, under the name of that size. */
export const changeFormat = (
  design: Design,
  boardID: string,
  size: NamedSize,
  strokes?: PaintedPlaces,
): Design => makeRoom(laidOutAnew(design, boardID, size, strokes), artboardOrFirst(design, boardID));

/** What is repeated in it remembers how it was scaled, or its copies would be laid out as on the old page. */
const laidOutAnew = (
  design: Design,
  boardID: string,
  { name, width, height }: NamedSize,
  strokes?: PaintedPlaces,
): Design =>
  syncLiveObjects(
    design,
    updateArtboard(design, boardID, (artboard) => ({
      ...resizeArtboardContent(artboard, width, height, design, strokes),
      name,
    })),
  );

/** The page with copies of what hangs over from those that it is joined to: alone it looks as it does among them. */
function withSharedArt(page: Artboard, artboards: readonly Artboard[]): Artboard {
  const joined = joinedPages(artboards);
  // Art of earlier pages lies under the page's own, that of later ones over it.
  const [below, above]: [Layer[], Layer[]] = [[], []];
  for (const [place, board] of artboards.entries()) {
    if (board.id === page.id || joined.get(board.id) !== joined.get(page.id)) continue;
    const hangingOver = clippingSets(childLayers(board.layers, null)).filter(([base]) => {
      const bounds = base.kind !== "adjust" && !base.hidden && layersBounds(board, [base.id]);
      return bounds && rectsOverlap(bounds, artboardRect(page));
    });
    const ids = hangingOver.flat().map(({ id }) => id);
    (place < artboards.indexOf(page) ? below : above).push(...cloneLayers(board.layers, ids, board, page));
  }
  if (!below.length && !above.length) return page;
  const order = [below, page.layers, above].flatMap((layers) => childLayers(layers, null));
  const layers = [...below, ...page.layers, ...above];
  return {
    ...page,
    layers: reorderChildren(
      layers,
      null,
      order.map(({ id }) => id),
    ),
  };
}

/** A copy of the artboard laid out anew for each size, in a row to its right. It stays the active one. */
export function copyToFormats(
  design: Design,
  boardID: string,
  sizes: readonly NamedSize[],
  strokes?: PaintedPlaces,
): Design {
  const source = artboardOrFirst(design, boardID);
  const alone = updateArtboard(design, source.id, (page) => withSharedArt(page, design.artboards));
  let doc = design;
  let previous = source;
  for (const size of sizes) {
    const resized = artboardOrFirst(laidOutAnew(alone, source.id, size, strokes), source.id);
    const everything = resized.layers.map(({ id }) => id);
    previous = {
      ...resized,
      ...placeArtboardBeside(doc, previous, size.width, size.height),
      id: newID(),
      layers: cloneLayers(resized.layers, everything, resized, resized),
    };
    const place = placeInOrder(doc.artboards, previous);
    doc = { ...doc, artboards: doc.artboards.toSpliced(place, 0, previous) };
  }
  return doc;
}
