import { type Object3D, Vector3 } from "three";
import type { AttachmentPoint, SceneObject } from "../../model/records/index.ts";
import type { Thing } from "../things/thing.ts";

type Spot = readonly [joint: string, x: number, y: number, z: number];

/** Places on joints, in shares of the bearer's height; two of them mean the middle. */
const spots: Readonly<Record<Exclude<AttachmentPoint, "world">, readonly Spot[]>> = {
  hands: [
    ["handL", 0, -0.05, 0],
    ["handR", 0, -0.05, 0],
  ],
  leftHand: [["handL", 0, -0.06, 0.02]],
  rightHand: [["handR", 0, -0.06, 0.02]],
  weapon: [["handR", 0, -0.06, 0.35]],
  eyes: [["head", 0, 0.065, 0.07]],
  feet: [
    ["ankleL", 0, 0, 0],
    ["ankleR", 0, 0, 0],
  ],
  body: [["spine", 0, 0.18, 0]],
};

/** Heads and bodies of animals are larger beside their height, and lie about their joints. */
const petSpots: Partial<Record<AttachmentPoint, readonly Spot[]>> = {
  eyes: [["head", 0, 0.03, 0.14]],
  body: [["body", 0, 0, 0]],
};

/** What animals have in place of a joint: those on two legs come last. */
const others: Readonly<Record<string, readonly string[]>> = {
  ankleL: ["ankleL", "frontLFoot", "legLFoot"],
  ankleR: ["ankleR", "frontRFoot", "legRFoot"],
  handL: ["handL", "frontLFoot", "legLFoot"],
  handR: ["handR", "frontRFoot", "legRFoot"],
};

/** Where an effect hangs on somebody, in the scene; a joint that he lacks counts as the place where he stands. */
export function attachmentPlace(
  thing: Thing,
  { character, pet }: SceneObject,
  point: AttachmentPoint,
): Vector3 {
  const height = character ? character.heightCm / 100 : (pet?.height ?? 1);
  const at = point === "world" ? "body" : point;
  const places = (pet && petSpots[at]) ?? spots[at];
  const found = places.map(([joint, x, y, z]) =>
    jointOf(thing, joint).localToWorld(new Vector3(x, y, z).multiplyScalar(height)),
  );
  return found.reduce((sum, each) => sum.add(each), new Vector3()).divideScalar(found.length);
}

function jointOf({ joints, root }: Thing, name: string): Object3D {
  for (const each of others[name] ?? [name]) {
    const joint = joints?.get(each);
    if (joint) return joint;
  }
  return root;
}
