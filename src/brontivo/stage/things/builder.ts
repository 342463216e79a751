/*
 * Turns a record of the scene into a thing for the stage, and works out the text that tells
 * whether a standing thing still fits its record. `keyOf` and `buildThing` choose the kind by the
 * same lookup, so the key speaks of what would be built. Whatever a kind's `build` reads must show
 * in its `key`, or the old thing stays standing after a change. Position, rotation and scale are
 * set by the caller afterwards.
 */
import { AffineFrame } from "../../model/mesh/frame.ts";
import { boxMesh } from "../../model/mesh/solids.ts";
import { vec3 } from "../../model/mesh/vectors.ts";
import type { SceneDocument, SceneObject } from "../../model/records/index.ts";
import { colourSurface } from "../surface/surface.ts";
import { structureKind, walkwayKind } from "./kinds/built.ts";
import { cardKind } from "./kinds/card.ts";
import { characterKind } from "./kinds/character.ts";
import { grassKind } from "./kinds/grass.ts";
import { buildModel, findModel, modelKey } from "./kinds/model.ts";
import { petKind } from "./kinds/pet.ts";
import { plantKind } from "./kinds/plant.ts";
import { terrainKind } from "./kinds/terrain.ts";
import { waterKind } from "./kinds/water.ts";
import { waterfallKind } from "./kinds/waterfall.ts";
import { solidThing } from "./solid.ts";
import type { Kind, Thing, Workshop } from "./thing.ts";

type KindName = keyof SceneObject;

/** The first record that an object carries says what it is; without one it is a model. */
const kinds: { readonly [Name in KindName]?: Kind<Name> } = {
  character: characterKind,
  pet: petKind,
  greenery: plantKind,
  grassPatch: grassKind,
  structure: structureKind,
  walkway: walkwayKind,
  waterfall: waterfallKind,
  terrain: terrainKind,
  water: waterKind,
  card: cardKind,
};

/**
 * Held weakly, so a key goes when its record does. The scene is kept beside it because a key may
 * also depend on what the scene holds, such as its models.
 */
const keys = new WeakMap<SceneObject, { readonly scene: SceneDocument; readonly key: string }>();

/**
 * The order of `kinds` decides: an object with both `structure` and `water` is a structure. Only
 * undefined counts as absent.
 */
const kindOf = (object: SceneObject): KindName | undefined =>
  (Object.keys(kinds) as KindName[]).find((name) => object[name] !== undefined);

/** When this text changes, the thing is built anew. It is worked out once for each record. */
export function keyOf(object: SceneObject, scene: SceneDocument): string {
  const known = keys.get(object);
  // Scenes are compared by identity, so the same object in a new scene has its key worked out
  // again, and that one replaces the old entry.
  if (known?.scene === scene) return known.key;
  const name = kindOf(object);
  // The compiler can't see that kind and record go together; they do, as both are looked up by the
  // same name.
  const kind = name && (kinds[name] as Kind<KindName>);
  // The name in front keeps two kinds apart whose own keys happen to be equal, so an object that
  // turns from one into the other is built anew.
  const key = kind
    ? `${name} ${kind.key(object[name!]!, object, scene)}`
    : `model ${modelKey(object, scene)}`;
  keys.set(object, { scene, key });
  return key;
}

export function buildThing(object: SceneObject, scene: SceneDocument, workshop: Workshop): Thing {
  const name = kindOf(object);
  const kind = name && (kinds[name] as Kind<KindName>);
  if (kind) return kind.build(object[name!]!, object, scene, workshop);
  const model = findModel(object.assetID, scene);
  return model ? buildModel(model, object, scene, workshop) : placeholder(workshop);
}

/** Stands for what can't be found: a violet block that one sees through */
function placeholder(workshop: Workshop): Thing {
  // The later fields win over the default finish: roughness 0.4 for 0.62, opacity 0.55 for 1.
  const surface = { ...colourSurface("9A8CC4"), roughness: 0.4, opacity: 0.55 };
  // The box is 0.6 high about its centre, so raising it by 0.3 stands it on the ground.
  const frame = AffineFrame.make(vec3(0, 0.3, 0));
  return solidThing(workshop, "placeholder", () => [
    { mesh: boxMesh(vec3(0.6, 0.6, 0.6)).data(), surface, frame },
  ]);
}
