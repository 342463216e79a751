import { createPassingMap } from "../../../base/passing-map.ts";
import type { MeshPiece } from "../../model/mesh-piece.ts";

const made = createPassingMap<readonly MeshPiece[]>(60, 60_000);

/** The text of a record without its colours, which change no shape */
const shapeKey = (record: object): string =>
  JSON.stringify(record, (key, value) => (/Hex\d?$/.test(key) ? undefined : value));

/** The meshes of a record, kept for a while: a dragged colour makes none anew. */
export function piecesOf(
  kind: string,
  record: object,
  detail: number,
  make: () => readonly MeshPiece[],
): readonly MeshPiece[] {
  const key = `${kind} ${detail} ${shapeKey(record)}`;
  let pieces = made.get(key);
  if (!pieces) {
    pieces = make();
    made.set(key, pieces);
  }
  return pieces;
}
