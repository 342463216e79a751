import { add, mul, sub, vec3 } from "../../model/mesh/vectors.ts";
import type { SceneDocument, SceneNote, Vector } from "../../model/records/index.ts";

/** Over whom or what a note belongs to, unless it has a place of its own */
export function notePlace({ objects }: SceneDocument, { anchor, objectID }: SceneNote): Vector | undefined {
  const owner = objectID ? objects.find(({ id }) => id === objectID) : undefined;
  const place = anchor ?? owner?.transform.position;
  return place && add(place, vec3(0, owner ? 2.1 : 0.6));
}

/** Where lights, cameras, magic, paths and notes are: they aren't among the things that take up room */
export function placesOf(
  scene: SceneDocument,
  ids: readonly string[],
  anchorOf: (effectID: string) => Vector,
): readonly Vector[] {
  const { lights, cameras, effects, paths, notes } = scene;
  const isWanted = ({ id }: { readonly id: string }): boolean => ids.includes(id);
  return [
    ...[...lights, ...cameras].filter(isWanted).map(({ transform }) => transform.position),
    ...effects.filter(isWanted).flatMap(({ id, effect, transform }) => {
      const place = add(transform.position, anchorOf(id));
      const corner = mul(transform.scale, effect.size / 2);
      return [sub(place, corner), add(place, corner)];
    }),
    ...paths.filter(isWanted).flatMap(({ points }) => points),
    ...notes.filter(isWanted).flatMap((note) => notePlace(scene, note) ?? []),
  ];
}
