import { findStarterModel } from "../../../model/catalogs/models.ts";
import { builtPose, characterPieces } from "../../../model/living/people/figure.ts";
import { characterSkeleton } from "../../../model/living/skeleton.ts";
import { AffineFrame } from "../../../model/mesh/frame.ts";
import { vec3 } from "../../../model/mesh/vectors.ts";
import type { Character, SceneDocument } from "../../../model/records/index.ts";
import { personSurface } from "../../surface/choose.ts";
import { figureThing } from "../figure.ts";
import { piecesOf } from "../pieces.ts";
import type { Part } from "../shape.ts";
import type { Kind } from "../thing.ts";
import { modelParts } from "./model.ts";

/** All that changes the looks of a person; poses only move the joints. */
const looksOf = ({ name: _, pose, poseAdjust, codexEntryID, gaitPhase, ...looks }: Character) => looks;

export const characterKind: Kind<"character"> = {
  key: (character) => JSON.stringify(looksOf(character)),
  build(character, _object, scene, workshop) {
    const looks = looksOf(character);
    const { heldAssetID, ...body } = looks;
    const detail = workshop.quality.segmentScale;
    return figureThing(workshop, {
      key: `character ${detail} ${JSON.stringify(looks)}`,
      built: characterSkeleton(builtPose(character)),
      pieces: () => piecesOf("character", body, detail, () => characterPieces(character, detail)),
      surfaceOf: (role) => personSurface(character, role),
      held: () => heldParts(character, scene, detail),
      posed: ({ character: now }) => characterSkeleton(now ?? character),
      girth: 0.12 * (character.heightCm / 100),
    });
  },
};

/** Upright in the right hand, a little tipped forwards */
function heldParts({ heldAssetID, heightCm }: Character, scene: SceneDocument, detail: number): Part[] {
  const model = heldAssetID === undefined ? undefined : findStarterModel(heldAssetID);
  if (!model) return [];
  const size = heightCm / 100;
  const frame = AffineFrame.make(vec3(0, -0.055 * size, 0.012 * size), vec3(90 - 14, 0, 0));
  return modelParts(model, scene, { physical: false, detail }).map((part) => ({ ...part, frame }));
}
