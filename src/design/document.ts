/*
 * Builds designs from artboard drafts and replaces artboards in them without changing the design
 * passed in. A design repeats the size, background and layers of its active artboard in its own
 * fields, so every update here ends in `syncActiveArtboard`. Where nothing changed, the same
 * objects come back, from the layer list up to the design, so callers can compare by identity.
 */
import { newID } from "../base/id.ts";
import { artboardGap, layoutArtboardsFeed, layoutArtboardsInRows } from "./artboard-layout.ts";
import type { Artboard, Carousel, Design, Layer } from "./records/index.ts";

export const plainCarousel: Carousel = {
  enabled: false,
  continuity: false,
  pageNumbers: false,
  sharedBackground: false,
};

export const plainGuides: Design["guides"] = { safeArea: false, rulers: false };

/** What an artboard may leave open when a design is built from it. */
export type ArtboardDraft = Partial<Artboard> & Pick<Artboard, "name" | "width" | "height" | "background">;

/**
 * `seamless` overrides `gap`, but an explicit `columns` still counts with it.
 */
export interface DesignLayout {
  readonly columns?: number;
  readonly gap?: number;
  readonly seamless?: boolean;
  readonly feed?: boolean;
  readonly carousel?: boolean;
}

/** A new design with copies of the artboards laid out on the board; needs at least one. */
export function designFromArtboards(drafts: readonly ArtboardDraft[], layout: DesignLayout = {}): Design {
  const ids = new Map<string, string>();
  const copies = drafts.map((draft): Artboard => {
    const id = newID();
    // Remembers which new id replaced the draft's own, for the links between artboards.
    if (draft.id) ids.set(draft.id, id);
    return {
      ...draft,
      id,
      x: 0,
      y: 0,
      backgroundAlt: draft.backgroundAlt ?? draft.background,
      gradient: draft.gradient ?? false,
      gradientType: draft.gradientType ?? "linear",
      gradientAngle: draft.gradientAngle ?? 145,
      layers: draft.layers ?? [],
    };
  });
  // A second pass, because a layer may show an artboard that comes later in the list and had no
  // new id yet.
  const linked = copies.map((artboard) => withSmartLinks(artboard, ids));
  // Six artboards stand in one row, seven make rows of five and two. Seamless ones stay in one row
  // however many there are.
  const columns = layout.columns ?? (layout.seamless ? linked.length : linked.length > 6 ? 5 : linked.length);
  const gap = layout.seamless ? 0 : (layout.gap ?? artboardGap);
  const artboards = (layout.feed ? layoutArtboardsFeed : layoutArtboardsInRows)(linked, columns, gap);
  const [first] = artboards;
  return {
    version: 2,
    engine: 3,
    ...mirrorOf(first),
    assets: {},
    activeArtboardID: first.id,
    artboards,
    carousel: {
      ...plainCarousel,
      enabled: Boolean(layout.carousel),
      continuity: Boolean(layout.seamless),
    },
    guides: plainGuides,
  };
}

/** Layers that show another artboard follow it to its new id. */
function withSmartLinks(artboard: Artboard, ids: ReadonlyMap<string, string>): Artboard {
  const linked = (layer: Layer): boolean => Boolean(layer.smart && ids.has(layer.smart.boardID));
  // Keeps the artboard as it is when no link needs changing. Links to artboards outside the drafts
  // stay untouched.
  if (!artboard.layers.some(linked)) return artboard;
  const layers = artboard.layers.map((layer) =>
    linked(layer) ? { ...layer, smart: { ...layer.smart, boardID: ids.get(layer.smart!.boardID)! } } : layer,
  );
  return { ...artboard, layers };
}

type Mirror = Pick<
  Design,
  | "width"
  | "height"
  | "background"
  | "backgroundAlt"
  | "gradient"
  | "gradientType"
  | "gradientAngle"
  | "layers"
>;

export const mirrorOf = (artboard: Artboard): Mirror => ({
  width: artboard.width,
  height: artboard.height,
  background: artboard.background,
  backgroundAlt: artboard.backgroundAlt,
  gradient: artboard.gradient,
  gradientType: artboard.gradientType,
  gradientAngle: artboard.gradientAngle,
  layers: artboard.layers,
});

/**
 * An unknown or absent id gives the first artboard. With an empty list the result is undefined in
 * spite of the type.
 */
export function artboardOrFirst(design: Pick<Design, "artboards">, id?: string | null): Artboard {
  return design.artboards.find((artboard) => artboard.id === id) ?? design.artboards[0];
}

export function activeArtboard(design: Pick<Design, "artboards" | "activeArtboardID">): Artboard {
  return artboardOrFirst(design, design.activeArtboardID);
}

/**
 * Copies the active artboard into the mirror fields. Code that replaces artboards by hand must end with it. A design
 * that is in step already comes back as it is.
 */
export function syncActiveArtboard(design: Design): Design {
  const active = activeArtboard(design);
  if (!active) return design;
  // The id is among the fields, so one that names no artboard is replaced by that of the first.
  const fields: Partial<Design> = { activeArtboardID: active.id, ...mirrorOf(active) };
  // Layers are compared by identity: an equal but new list counts as a change.
  const inStep = (Object.keys(fields) as (keyof Design)[]).every((key) =>
    Object.is(design[key], fields[key]),
  );
  return inStep ? design : { ...design, ...fields };
}

export function setActiveArtboard(design: Design, id: string): Design {
  // Syncs even when the id is already the active one, so fields that fell out of step are put
  // right.
  return syncActiveArtboard(design.activeArtboardID === id ? design : { ...design, activeArtboardID: id });
}

/** Gives the same design when the change gives the same artboard. */
export function updateArtboard(design: Design, id: string, change: (artboard: Artboard) => Artboard): Design {
  const place = design.artboards.findIndex((artboard) => artboard.id === id);
  const artboard = place < 0 ? undefined : change(design.artboards[place]);
  // For an unknown id `change` is never called. The mirror is still brought into step, so the same
  // design comes back only if it was in step before.
  if (!artboard || artboard === design.artboards[place]) return syncActiveArtboard(design);
  return syncActiveArtboard({ ...design, artboards: design.artboards.with(place, artboard) });
}

export function updateArtboardLayers(
  design: Design,
  id: string,
  change: (layers: readonly Layer[]) => readonly Layer[],
): Design {
  return updateArtboard(design, id, (artboard) => {
    const layers = change(artboard.layers);
    // Handing back the same artboard lets `updateArtboard` see that nothing changed.
    return layers === artboard.layers ? artboard : { ...artboard, layers };
  });
}

/** For designs built by hand, such as templates. */
export function markEngine3(design: Design): Design {
  return syncActiveArtboard(design.engine === 3 ? design : { ...design, engine: 3 });
}
