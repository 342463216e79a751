import { layerRectPx } from "../geometry.ts";
import { type Quad, quadIn, quadSize } from "../homography.ts";
import type { Artboard, AssetMetadata, Layer, LayerPatch, Point } from "../records/index.ts";
import { mockupBackdrop, slotFit } from "../smart-part.ts";

/**
 * The layers that change when these show another picture, and how it lies in each. The spine of a painted book goes with
 * its front, and what filled its place in a mockup is cropped rather than stretched.
 */
export function placesOfArtwork(
  page: Artboard,
  ids: readonly string[],
  { width, height }: Pick<AssetMetadata, "width" | "height">,
): ReadonlyMap<string, LayerPatch> {
  const places = new Map<string, LayerPatch>(ids.map((id) => [id, {}]));
  const inPerspective = page.layers.flatMap((layer) => {
    const corners = cornersOf(page, layer);
    return corners ? [{ layer, corners }] : [];
  });
  const isMockup = page.layers.some(({ assetID }) => assetID?.startsWith(`${mockupBackdrop}:`));
  for (const { layer, corners } of inPerspective) {
    if (!ids.includes(layer.id)) continue;
    if (layer.smart || layer.fit === "fill" || (isMockup && layer.fit === "cover")) {
      const isAlike = width && height && slotFit(quadSize(corners), { w: width, h: height }) === "fill";
      places.set(layer.id, { fit: isAlike ? "fill" : "cover" });
    }
    const [topLeft, , , bottomLeft] = corners;
    for (const { layer: spine, corners: sides } of inPerspective)
      if (meet(sides[1], topLeft) && meet(sides[2], bottomLeft))
        places.set(spine.id, { fit: "cover", position: "left" });
  }
  return places;
}

function cornersOf(page: Artboard, { quad, ...layer }: Layer): Quad | null {
  if (quad?.length !== 4) return null;
  const { x, y, w, h } = layerRectPx(page, layer);
  return quadIn(quad, w, h).map((corner) => ({ x: x + corner.x, y: y + corner.y })) as unknown as Quad;
}

/** Within a pixel */
const meet = (a: Point, b: Point): boolean => Math.hypot(a.x - b.x, a.y - b.y) < 1;
