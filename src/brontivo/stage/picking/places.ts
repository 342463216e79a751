import { add, mul, sub } from "../../model/mesh/vectors.ts";
import type { SceneDocument, Vector } from "../../model/records/index.ts";

/** Where lights, cameras, magic, paths and notes are: they aren't among the things that take up room */
export function placesOf(
  { lights, cameras, effects, paths, notes }: SceneDocument,
  ids: readonly string[],
  anchorOf: (effectID: string) => Vector,
): readonly Vector[] {
  const isWanted = ({ id }: { readonly id: string }): boolean => ids.includes(id);
  return [
    ...[...lights, ...cameras].filter(isWanted).map(({ transform }) => transform.position),
    ...effects.filter(isWanted).flatMap(({ id, effect, transform }) => {
      const place = add(transform.position, anchorOf(id));
      const corner = mul(transform.scale, effect.size / 2);
      return [sub(place, corner), add(place, corner)];
    }),
    ...paths.filter(isWanted).flatMap(({ points }) => points),
    ...notes.filter(isWanted).flatMap(({ anchor }) => anchor ?? []),
  ];
}
