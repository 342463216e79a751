import { layersOnPage } from "./joined-pages.ts";
import { isEffectivelyHidden } from "./layer-tree.ts";
import { licenceFor } from "./licences.ts";
import { artboardsShownBy } from "./operations/smart-contents.ts";
import type { Artboard, Asset, AssetOrigin, BrushPreset, Design, Layer } from "./records/index.ts";

type Works = Pick<Design, "artboards" | "assets">;

const seen = new WeakMap<readonly Artboard[], readonly Artboard[]>();

/** The artboards without their hidden layers */
export function seenArtboards(artboards: readonly Artboard[]): readonly Artboard[] {
  const known = seen.get(artboards);
  if (known) return known;
  const found = artboards.map((board) => ({
    ...board,
    layers: board.layers.filter((layer) => !isEffectivelyHidden(board.layers, layer)),
  }));
  seen.set(artboards, found);
  return found;
}

/** Whose works are seen on a page */
export function originsOnPage(design: Works, boardID: string): AssetOrigin[] {
  const artboards = seenArtboards(design.artboards);
  const page = artboards.find(({ id }) => id === boardID);
  return page ? originsOf(design, layersOnPage(page, artboards)) : [];
}

/**
 * Whose works these layers show, also in what is seen of smart objects and in pixels that were merged or painted on;
 * each once.
 */
export function originsOf(design: Works, layers: readonly Layer[]): AssetOrigin[] {
  const found = new Map<string, AssetOrigin>();
  const works = { ...design, artboards: seenArtboards(design.artboards) };
  for (const layer of withContents(works, layers)) {
    for (const origin of [...assetOrigins(layer.assetID, design), ...brushOrigin(layer)])
      if (!found.has(origin.id)) found.set(origin.id, origin);
  }
  return [...found.values()];
}

/** The layers and all that smart objects among them show, at any depth */
function withContents({ artboards }: Works, layers: readonly Layer[]): ReadonlySet<Layer> {
  const shown = artboardsShownBy(layers, artboards).flatMap((board) => layersOnPage(board, artboards));
  return new Set([...layers, ...shown]);
}

function assetOrigins(assetID: string | undefined, { assets }: Works): readonly AssetOrigin[] {
  const about = assetID ? assets[assetID]?.metadata : undefined;
  if (!assetID || !about) return [];
  const { provider, name, photographer, sourceURL, licence, creator, creatorHandle, origins = [] } = about;
  if (provider !== "pexels" && provider !== "commons") return origins;
  const own = { id: assetID, provider, name, photographer, sourceURL, licence, creator, creatorHandle };
  return [own, ...origins];
}

const brushPrefix = "brush:";

/** Strokes of a shared brush; the brush itself isn't in them, so they may always be passed on. */
const brushOrigin = ({ kind, brush }: Layer): AssetOrigin[] => (kind === "brush" ? originOfBrush(brush) : []);

export function originOfBrush(brush: BrushPreset | undefined): AssetOrigin[] {
  const credit = brush?.credit;
  if (!credit?.licence) return [];
  const { commonsID, title: name, handle: creatorHandle, licence } = credit;
  return [{ id: `${brushPrefix}${commonsID}`, provider: "commons", name, creatorHandle, licence }];
}

export const isBrushOrigin = ({ id }: AssetOrigin): boolean => id.startsWith(brushPrefix);

/** The asset of a picture that was made of these works */
export const withOrigins = <Made extends Asset>(asset: Made, origins: readonly AssetOrigin[]): Made =>
  origins.length ? { ...asset, metadata: { ...asset.metadata, origins } } : asset;

/** A licensed picture on an artboard. */
export interface ArtSource {
  readonly assetID: string;
  readonly name: string;
  readonly provider: "pexels" | "commons";
  /** May be passed on to others */
  readonly redistribute: boolean;
}

/** One entry for each layer that shows licensed art, in the order of the design. */
export const listArtboardSources = (design: Works, artboardIDs: readonly string[]): ArtSource[] =>
  listArtSources(
    design,
    design.artboards.filter(({ id }) => artboardIDs.includes(id)).flatMap((board) => board.layers),
  );

export function listArtSources(design: Works, layers: readonly Layer[]): ArtSource[] {
  return [...withContents(design, layers)].flatMap(({ assetID = "" }): ArtSource[] => {
    const sources = assetOrigins(assetID, design)
      .filter((origin) => !isBrushOrigin(origin))
      .map(({ provider, name, licence }) => ({
        assetID,
        name: name || (provider === "pexels" ? "Pexels photo" : "Shared art"),
        provider,
        redistribute: provider === "commons" && licenceFor(licence).redistribute,
      }));
    // Of several works in one picture, the strictest speaks for it.
    return sources.sort((a, b) => Number(a.redistribute) - Number(b.redistribute)).slice(0, 1);
  });
}
