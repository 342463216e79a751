import { childLayers } from "../design/layer-tree.ts";
import type { Artboard, BlendMode, Design, Layer } from "../design/records/index.ts";
import { contentBounds, cutOut } from "../render/artboard/ready-renders.ts";
import { renderArtboard } from "../render/artboard/render-artboard.ts";
import type { ImageCache } from "../render/image-cache.ts";

interface FlatEntry {
  readonly name: string;
  readonly opacity: number;
  readonly blend?: BlendMode;
  readonly hidden?: boolean;
  readonly clip?: boolean;
  /** Artboard pixels */
  readonly left: number;
  readonly top: number;
}

/** What programs of pixels and groups know of a layer. Lists run from the lowest up. */
export type FlatLayer =
  | (FlatEntry & { readonly canvas: HTMLCanvasElement | null })
  | (FlatEntry & { readonly collapsed?: boolean; readonly children: readonly FlatLayer[] });

/**
 * Every layer of an artboard drawn alone, with its effects, masks, filters and adjustments; opacity, blend mode and
 * visibility stay changeable beside it.
 */
export async function flattenArtboardLayers(
  design: Design,
  artboard: Artboard,
  images: ImageCache,
): Promise<FlatLayer[]> {
  const board: Artboard = {
    ...artboard,
    x: 0,
    y: 0,
    layers: artboard.layers.map((layer) => (layer.hidden ? { ...layer, hidden: false } : layer)),
  };
  const alone = { spill: false, transparent: true } as const;

  async function flatten(layer: Layer): Promise<FlatLayer> {
    const { hidden, clip, collapsed, blendMode: blend, opacity = 1 } = layer;
    const common = {
      name: layer.name || layer.kind,
      opacity,
      ...(blend && { blend }),
      ...(hidden && { hidden }),
      ...(clip && { clip }),
    };
    if (layer.kind === "group") {
      const children = await walk(layer.id);
      return { ...common, left: 0, top: 0, ...(collapsed && { collapsed }), children };
    }
    const plain = { ...layer, hidden: false, opacity: 1, blendMode: "normal" } as const;
    const layers = board.layers.map((other) => (other.id === layer.id ? plain : other));
    const only = new Set([layer.id]);
    const canvas = await renderArtboard(design, { ...board, layers }, images, { ...alone, only });
    return { ...common, ...trimLayerCanvas(canvas) };
  }

  async function walk(parent: string | null): Promise<FlatLayer[]> {
    const flat: FlatLayer[] = [];
    for (const layer of childLayers(artboard.layers, parent)) flat.push(await flatten(layer));
    return flat;
  }

  const layers = await walk(null);
  if (artboard.transparent) return layers;
  const empty = { ...board, layers: [] };
  const canvas = await renderArtboard(design, empty, images, { spill: false });
  return [{ name: "Background", opacity: 1, left: 0, top: 0, canvas }, ...layers];
}

/** Without the empty edges, down to the faintest pixel; nothing is left of an empty one. */
export function trimLayerCanvas(canvas: HTMLCanvasElement): {
  canvas: HTMLCanvasElement | null;
  left: number;
  top: number;
} {
  const bounds = contentBounds(canvas, 0);
  if (!bounds) return { canvas: null, left: 0, top: 0 };
  return { canvas: cutOut(canvas, bounds), left: bounds.x, top: bounds.y };
}
