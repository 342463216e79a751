import { updateArtboardLayers } from "./document.ts";
import { hitTestLayer, layerRectPx } from "./geometry.ts";
import { isEffectivelyHidden, isEffectivelyLocked, layersInPaintOrder } from "./layer-tree.ts";
import type { Artboard, Design, Layer, Point } from "./records/index.ts";

/* Generated designs have places for the user's own pictures: shapes that are known by their names, with words on them. */

const invitation = " (drop a picture here)";
const numbered = /^Photo frame \d+$/;

export const frameFor = (label: string): string => `${label}${invitation}`;
export const numberedFrame = (number: number): string => `Photo frame ${number}`;
export const frameWords = "Your photo";

const isFrame = ({ kind, name = "" }: Layer): boolean =>
  kind === "shape" && (name.endsWith(invitation) || numbered.test(name));

/** The empty frame at that point of the board */
export const frameAt = (board: Artboard, point: Point): Layer | undefined =>
  layersInPaintOrder(board.layers).findLast(
    (layer) =>
      isFrame(layer) &&
      !isEffectivelyHidden(board.layers, layer) &&
      !isEffectivelyLocked(board.layers, layer) &&
      hitTestLayer(layerRectPx(board, layer), point),
  );

/** The picture takes the place of the frame, and the words that stood there for it go. */
export function fillFrame(design: Design, boardID: string, frame: Layer, picture: Layer): Design {
  const { x, y, w, h, rotation, radius, z, parent, name = "" } = frame;
  const words = name.endsWith(invitation) ? name.slice(0, -invitation.length) : frameWords;
  const isLabel = (layer: Layer): boolean =>
    layer.kind === "text" &&
    layer.text === words &&
    layer.parent === parent &&
    Math.abs(layer.x - x) < 1 &&
    layer.y >= y &&
    layer.y + layer.h <= y + h;
  return updateArtboardLayers(design, boardID, (layers) =>
    layers.flatMap((layer) => {
      if (isLabel(layer)) return [];
      return layer.id === frame.id
        ? { ...picture, x, y, w, h, rotation, radius: radius ?? 0, z, parent: parent ?? null, fit: "cover" }
        : layer;
    }),
  );
}
