import { newID } from "../../base/id.ts";
import {
  artboardGap,
  layoutArtboardsFeed,
  layoutArtboardsInRows,
  placeArtboardBeside,
  placeInOrder,
} from "../artboard-layout.ts";
import { artboardOrFirst, setActiveArtboard, syncActiveArtboard, updateArtboard } from "../document.ts";
import { artboardRect, unionBounds } from "../geometry.ts";
import { syncLiveObjects } from "../live/sync-live-objects.ts";
import type { Artboard, Design, SizeSpec } from "../records/index.ts";
import { addArtboard, makeRoom } from "./artboards.ts";
import { cloneLayers } from "./layers.ts";
import { withSharedArt } from "./shared-art.ts";
import { withFittedObjects } from "./smart-contents.ts";
import { type PaintedPlaces, resizeArtboardContent } from "./smart-resize.ts";
import { withFrontAlone } from "./wrap-front.ts";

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
): Design => {
  const before = artboardOrFirst(design, boardID);
  const scale = Math.min(size.width / before.width, size.height / before.height);
  return makeRoom(withFittedObjects(laidOutAnew(design, boardID, size, strokes), before, scale), before);
};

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

/**
 * A copy of the artboard laid out anew for each size, in a row to its right. It stays the active one. Of a print wrap the
 * copies show the front.
 */
export function copyToFormats(
  design: Design,
  boardID: string,
  sizes: readonly NamedSize[],
  strokes?: PaintedPlaces,
): Design {
  const source = artboardOrFirst(design, boardID);
  const shared = updateArtboard(design, source.id, (page) => withSharedArt(page, design.artboards));
  const alone = withFrontAlone(shared, artboardOrFirst(shared, source.id), strokes);
  let doc = design;
  let previous = source;
  for (const size of sizes) {
    const resized = artboardOrFirst(laidOutAnew(alone.doc, source.id, size, alone.strokes), source.id);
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
