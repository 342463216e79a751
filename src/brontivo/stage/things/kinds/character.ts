import { builtPose, characterPieces } from "../../../model/living/people/figure.ts";
import { characterSkeleton } from "../../../model/living/skeleton.ts";
import type { Character } from "../../../model/records/index.ts";
import { personSurface } from "../../surface/choose.ts";
import { figureThing } from "../figure.ts";
import { piecesOf } from "../pieces.ts";
import type { Kind } from "../thing.ts";

/** All that changes the looks of a person; poses only move the joints. */
const looksOf = ({ name: _, pose, poseAdjust, codexEntryID, gaitPhase, ...looks }: Character) => looks;

export const characterKind: Kind<"character"> = {
  key: (character) => JSON.stringify(looksOf(character)),
  build(character, _object, _scene, workshop) {
    const looks = looksOf(character);
    const detail = workshop.quality.segmentScale;
    return figureThing(workshop, {
      key: `character ${detail} ${JSON.stringify(looks)}`,
      built: characterSkeleton(builtPose(character)),
      pieces: () => piecesOf("character", looks, detail, () => characterPieces(character, detail)),
      surfaceOf: (role) => personSurface(character, role),
      posed: ({ character: now }) => characterSkeleton(now ?? character),
      girth: 0.12 * (character.heightCm / 100),
    });
  },
};
