import { type SceneDocument, type SceneLight, type Vector, vec3 } from "../../model/records/index.ts";

/** The chest of whom a light follows; nothing when it shines where it is turned */
export function lightTarget({ objects }: SceneDocument, { targetID }: SceneLight): Vector | undefined {
  const place = targetID && objects.find(({ id }) => id === targetID)?.transform.position;
  return place ? vec3(place.x, place.y + 1, place.z) : undefined;
}
