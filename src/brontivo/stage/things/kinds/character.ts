/*
 * Builds a person as a jointed figure, with whatever the right hand holds. The record is split in
 * three: looks decide the key, the body without the held thing names the pieces, and the pose only
 * feeds the skeleton. A new pose therefore leaves the key as it was and comes in through `posed`.
 */
import { findStarterModel } from "../../../model/catalogs/models.ts";
import { builtPose, characterPieces, dressedSkeleton } from "../../../model/living/people/figure.ts";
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
const looksOf = ({ name: _, pose, poseAdjust, codexEntryID, gaitPhase, gaitRise, ...looks }: Character) =>
  looks;

export const characterKind: Kind<"character"> = {
  key: (character) => JSON.stringify(looksOf(character)),
  build(character, _object, scene, workshop) {
    const looks = looksOf(character);
    // Without heldAssetID, two people who differ only in what they hold ask piecesOf for the same
    // body.
    const { heldAssetID, ...body } = looks;
    return figureThing(workshop, {
      key: `character ${JSON.stringify(looks)}`,
      built: dressedSkeleton(builtPose(character)),
      pieces: (detail) => piecesOf("character", body, detail, () => characterPieces(character, detail)),
      surfaceOf: (role) => personSurface(character, role),
      held: (detail) => heldParts(character, scene, detail),
      // The record of the moment counts here, not the one from the build, since the key doesn't
      // tell of new poses.
      posed: ({ character: now }) => dressedSkeleton(now ?? character),
    });
  },
};

/** Where a hand takes hold of things, as a part of their length; all others stand on the palm. */
const grips: Readonly<Record<string, readonly [part: number, length: number]>> = {
  staff: [0.56, 1.89],
  bow: [0.5, 1.12],
  shield: [0.5, 0.66],
  lantern: [1, 0.33],
  mug: [0.5, 0.15],
  sword: [0.06, 1],
  dagger: [0.14, 0.37],
  potion: [0.7, 0.2],
};

/** Upright in the right hand, a little tipped forwards */
function heldParts({ heldAssetID, heightCm }: Character, scene: SceneDocument, detail: number): Part[] {
  const model = heldAssetID === undefined ? undefined : findStarterModel(heldAssetID);
  if (!model) return [];
  const size = heightCm / 100;
  // The model is shifted down its own length until the grip meets the palm: a staff by 0.56 *
  // 1.89, about 1.06. Things without a grip get [0, 0] and keep their origin on the palm. The
  // palm's offset grows with the person, but these lengths don't.
  const [part, length] = grips[model.assetID.slice("bv.starter.".length)] ?? [0, 0];
  const palm = AffineFrame.make(vec3(0, -0.034 * size, 0.008 * size), vec3(90 - 14, 0, 0));
  const frame = palm.concat(AffineFrame.make(vec3(0, -part * length, 0)));
  return modelParts(model, scene, { physical: false, detail }).map((part) => ({ ...part, frame }));
}
