/*
 * Takes pieces cut from overlapping closed shapes and puts new vector layers in the place of those
 * shapes. The merged piece, if there is one, is made first and the remaining pieces after it, each
 * dressed with the paint, effects and mask of the layer it came from. The finished list then goes
 * to a single step that removes the old shapes, inserts the new layers and sets the order among
 * the siblings. The numbers in `picked` are positions in `pieces`, so the two must come from the
 * same cutting.
 */
import { refitToBox } from "../box-refit.ts";
import { clippingSetOf, withClipped } from "../clipping-sets.ts";
import { updateArtboardLayers } from "../document.ts";
import { gradientEnds } from "../fill-gradient.ts";
import { layerRectPx, turnedRect } from "../geometry.ts";
import { childLayers, reorderChildren } from "../layer-tree.ts";
import { refitMask } from "../mask-refit.ts";
import { insertLayers, removeLayers } from "../operations/layers.ts";
import { vectorLayerFromPath } from "../polygons.ts";
import { polygonsToPath } from "../polygons-to-path.ts";
import type { Artboard, Design, Layer, LayerPatch, PolygonSet } from "../records/index.ts";
import { vectorPaint } from "../vector-paint.ts";
import { closedShapes, type ShapeBuilderPiece, unionPieces } from "./pieces.ts";

/**
 * Merges the picked pieces into one shape, or with `erase` drops them; every other piece becomes a layer of its own.
 * The result takes the place of the top-most shape that it replaces.
 */
export function buildShapePieces(
  design: Design,
  artboard: Artboard,
  ids: readonly string[],
  pieces: readonly ShapeBuilderPiece[],
  picked: readonly number[],
  erase = false,
  colour?: string | null,
): { doc: Design; ids: string[] } {
  const replaced = closedShapes(artboard, ids);
  const topMost = replaced.at(-1);
  // This also guards what follows: `pieces[picked[0]]` needs a first pick, and `replaceShapes`
  // reads the parent of the top-most shape.
  if (picked.length === 0 || !topMost) return { doc: design, ids: [...ids] };

  // Without its frame, a piece would be clipped to whatever lies below.
  const clipped = (owner: Layer) =>
    owner.clip && !replaced.includes(clippingSetOf(artboard.layers, owner)[0]);
  // The order of pushing matters: the merged shape comes first, so it gets z 0 and can become the
  // holder below.
  const made: (Layer | null)[] = [];
  const first = pieces[picked[0]].owner;
  if (!erase) {
    // A given colour has to clear the gradient too, or the owner's gradient would be carried over
    // beside it. Without one, the owner of the first picked piece lends its paint.
    const fill = colour ? { fill: colour, fillGradient: undefined } : {};
    const name = picked.length > 1 ? "Built shape" : first.name || "Shape";
    made.push(
      pieceLayer(artboard, first, unionPieces(pieces, picked), { name, clip: clipped(first), ...fill }),
    );
  }
  pieces.forEach(({ poly, owner }, index) => {
    if (picked.includes(index)) return;
    // The old ending is cut off first, so that "Leaf piece", divided again, gives "Leaf piece" and
    // not "Leaf piece piece".
    const name = owner.name ? `${owner.name.replace(/ piece$/, "")} piece` : "Piece";
    const fields = { name, clip: clipped(owner), ...steadyGradient(artboard, owner) };
    made.push(pieceLayer(artboard, owner, [poly], fields));
  });
  const layers = made.filter((layer) => layer !== null).map((layer, index) => ({ ...layer, z: index }));
  // The holder takes over what was clipped to the replaced shapes. After erasing, only a single
  // remaining layer can do so; with several there is no telling which, so none does.
  const holder = erase && layers.length > 1 ? undefined : layers[0]?.id;
  return {
    doc: replaceShapes(design, artboard, replaced, layers, holder),
    ids: layers.map((layer) => layer.id),
  };
}

function pieceLayer(
  artboard: Artboard,
  owner: Layer,
  polygons: PolygonSet,
  fields: LayerPatch,
): Layer | null {
  const shape = polygonsToPath(polygons);
  if (!shape) return null;
  // Later spreads win: `fields` over the vector paint, and that over the owner's own values.
  const dressed = { ...owner, ...vectorPaint(owner), ...fields };
  const { fill, fillGradient, stroke, strokeWidth, strokeAlign } = dressed;
  const { dash, lineCap, lineJoin, miterLimit } = dressed;
  const { opacity, fillOpacity, blendMode, blendIf, effects, appearance, clip } = dressed;
  const [before, after] = [layerRectPx(artboard, owner), turnedRect(shape.box)];
  // The refitted values are spread last, so they replace any field of the same name listed before
  // them.
  return vectorLayerFromPath(artboard, shape, {
    ...{ name: fields.name, fill, fillGradient, stroke, strokeWidth, strokeAlign },
    ...{ dash, lineCap, lineJoin, miterLimit },
    ...{ opacity, fillOpacity, blendMode, blendIf, effects, appearance, clip },
    ...refitToBox(dressed, before, after),
    ...refitMask(owner, before, after),
  });
}

/** A gradient that follows its box would change in every piece: its ends are kept where they lie on the owner. */
function steadyGradient(artboard: Artboard, owner: Layer): LayerPatch {
  // An empty patch, not an undefined gradient, so that spreading it leaves the owner's fields
  // alone.
  if (!owner.fillGradient) return {};
  const { w, h } = layerRectPx(artboard, owner);
  return { fillGradient: { ...owner.fillGradient, ...gradientEnds(owner.fillGradient, w, h) } };
}

/** What was clipped to any of the replaced shapes is clipped to the holder then. */
function replaceShapes(
  design: Design,
  artboard: Artboard,
  replaced: readonly Layer[],
  layers: readonly Layer[],
  holder?: string,
): Design {
  const topMost = replaced[replaced.length - 1];
  const parent = topMost.parent ?? null;
  const gone = new Set(replaced.map((layer) => layer.id));
  const siblings = childLayers(artboard.layers, parent).map(({ id }) => id);
  const led = withClipped(artboard.layers, [...gone]).filter((id) => !gone.has(id));
  // The clipped layers move along only if they are all siblings of the top-most shape, since
  // `order` can place nothing from another parent.
  const inside = holder && led.every((id) => siblings.includes(id)) ? led : [];
  // With siblings A, B, C, D, where A and C are replaced by P and Q, P is the holder and D was
  // clipped to C, the order becomes B, P, D, Q.
  const order = siblings.flatMap((id) => {
    if (id === topMost.id)
      return layers.flatMap((layer) => [layer.id, ...(layer.id === holder ? inside : [])]);
    return gone.has(id) || inside.includes(id) ? [] : id;
  });
  // Removing and inserting come before the reordering, because `order` names the new ids and no
  // longer the removed ones.
  const without = removeLayers(design, artboard.id, [...gone], inside.length > 0);
  const inserted = insertLayers(without, artboard.id, layers, parent);
  return updateArtboardLayers(inserted, artboard.id, (all) => reorderChildren(all, parent, order));
}
