import { descendantLayers } from "../../design/layer-tree.ts";
import type { Artboard, Layer } from "../../design/records/index.ts";
import type { PhotoSquares } from "../paint/photo-squares.ts";
import type { RenderState } from "../state.ts";
import { type LayerUnit, withOverrides } from "./layer-units.ts";
import { paintedChanges, shownSquares } from "./live-canvas.ts";
import { surroundingsOf } from "./surroundings.ts";

/** A unit where it is painted: its artboard's corner from that of the artboard being drawn. */
export interface PlacedUnit extends LayerUnit {
  readonly dx: number;
  readonly dy: number;
  /** Everything else that decides what it looks like; null when that is its records alone */
  readonly look: readonly unknown[] | null;
  /** The last change of the canvases that its layers are painted on */
  readonly painted: number;
  /** What lies over the photos of the layer and its clips; null when that is nothing */
  readonly squares: readonly (PhotoSquares | null)[] | null;
}

const passing = new WeakSet<PlacedUnit>();

/** Marks a unit that was shown with a stand-in, such as a reduced grade: the next drawing tries again. */
export const markPassing = (unit: PlacedUnit): void => void passing.add(unit);

/** Whether what is shown of `a` will do for `b`; records never change, so their identity tells. */
export const sameLook = (a: PlacedUnit, b: PlacedUnit): boolean =>
  a.painted === b.painted && sameSquares(a, b) && sameButPainted(a, b);

const sameSquares = ({ squares: a }: PlacedUnit, { squares: b }: PlacedUnit): boolean =>
  a === b || (a ?? b)!.every((_, place) => (a?.[place] ?? null) === (b?.[place] ?? null));

/** The same apart from what was painted on it. */
export function sameButPainted(a: PlacedUnit, b: PlacedUnit): boolean {
  return (
    !passing.has(a) &&
    sameLayer(a.layer, b.layer) &&
    a.dx === b.dx &&
    a.dy === b.dy &&
    a.shapeOnly === b.shapeOnly &&
    a.board.width === b.board.width &&
    a.board.height === b.board.height &&
    a.clips.length === b.clips.length &&
    a.clips.every((clip, place) => sameLayer(clip, b.clips[place])) &&
    (a.look === b.look || (!!a.look && !!b.look && sameItems(a.look, b.look)))
  );
}

/** They name the layer's picture, which is looked at apart from its record. */
const pictureFields: ReadonlySet<string> = new Set<keyof Layer>(["assetID", "src", "processedSrc"]);

/**
 * After a stroke the layer names another picture, which lies on the same canvas or shows the same photo: what has
 * changed there is known.
 */
function sameLayer(a: Layer, b: Layer): boolean {
  if (a === b) return true;
  if (a.kind !== "image" || a.id !== b.id) return false;
  const fields = Object.keys({ ...a, ...b }) as (keyof Layer)[];
  return fields.every((field) => pictureFields.has(field) || a[field] === b[field]);
}

const sameItems = (a: readonly unknown[], b: readonly unknown[]): boolean =>
  a.length === b.length && a.every((item, place) => item === b[place]);

export function placeUnit(unit: LayerUnit, dx: number, dy: number, state: RenderState): PlacedUnit {
  const { layer, clips } = unit;
  const look: unknown[] = [];
  const all = [layer, ...clips];
  const squares = all.map((each) => shownSquares(each, state));
  for (const each of all) addLook(look, each, unit.board, state);
  const painted = Math.max(...all.map((each) => paintedChanges(each, state)));
  return {
    ...unit,
    ...{ dx, dy, painted },
    look: look.length ? look : null,
    squares: squares.some(Boolean) ? squares : null,
  };
}

function addLook(look: unknown[], layer: Layer, board: Artboard, state: RenderState): void {
  look.push(...surroundingsOf(layer, state));
  if (layer.kind !== "group") return;
  if (state.skip?.size) look.push([...state.skip].join());
  for (const bare of descendantLayers(board.layers, layer.id)) {
    const inner = withOverrides(bare, state.overrides);
    look.push(inner, ...surroundingsOf(inner, state));
    // A canvas that is being painted on changes without a new record.
    const changes = paintedChanges(inner, state);
    if (changes) look.push(changes);
  }
}
