/*
 * Builds an animal as a jointed figure. The record as builtPetPose returns it gives the key, the
 * name of the pieces and the joints they are built around. Later poses come from the current
 * record, so whatever builtPetPose evens out moves the joints without a new key.
 */
import { builtPetPose, petPieces } from "../../../model/living/animals/body.ts";
import { petSkeleton } from "../../../model/living/animals/skeleton.ts";
import type { Pet } from "../../../model/records/index.ts";
import { petSurface } from "../../surface/choose.ts";
import { figureThing } from "../figure.ts";
import { piecesOf } from "../pieces.ts";
import type { Kind } from "../thing.ts";

/** All that changes the looks of an animal; of its poses only flying does. */
const looksOf = (pet: Pet): Pet => builtPetPose(pet);

export const petKind: Kind<"pet"> = {
  key: (pet) => JSON.stringify(looksOf(pet)),
  build(pet, _object, _scene, workshop) {
    const looks = looksOf(pet);
    return figureThing(workshop, {
      key: `pet ${JSON.stringify(looks)}`,
      built: petSkeleton(looks).joints,
      pieces: (detail) => piecesOf("pet", looks, detail, () => petPieces(pet, detail)),
      surfaceOf: (role) => petSurface(pet, role),
      posed: ({ pet: now }) => petSkeleton(now ?? pet).joints,
    });
  },
};
