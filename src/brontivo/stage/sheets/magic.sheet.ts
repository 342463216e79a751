/*
 * Draws each starter effect in the same evening scene between an archway, a crate and a barrel.
 * The three pictures of an effect differ only in their time, and each gets a scene document of its
 * own from placed. All take the quick frame, so no frames are averaged.
 */
import { starterEffects } from "../../model/catalogs/effects.ts";
import { newScene, placedEffectRecord, type SceneDocument, vec3 } from "../../model/records/index.ts";
import { shot, thing } from "./sample-scene.ts";

function placed(effect: (typeof starterEffects)[number]): SceneDocument {
  const made = newScene();
  // These four kinds are placed a metre up, near the height of 1.05 that the camera aims at; the
  // others start at the ground.
  const height = ["orb", "beam", "trail", "sparks"].includes(effect.kind) ? 1 : 0;
  return {
    ...made,
    environment: { ...made.environment, timeOfDay: 19.3, ground: "stone", groundHex: "6E6A64" },
    objects: [thing("archway", 0, -2.2), thing("crate", -1.5, -0.9, 20), thing("barrel", 1.5, -0.8)],
    effects: [
      placedEffectRecord.make({
        id: effect.id,
        name: effect.name,
        effect,
        transform: { position: vec3(0, height, 0), rotation: vec3(), scale: vec3(1, 1, 1) },
      }),
    ],
  };
}

/** Each effect at three moments */
export default starterEffects.flatMap((effect) =>
  [0.6, 1.3, 2.45].map((time) =>
    shot(`${effect.name} ${time} s`, {
      scene: placed(effect),
      time,
      quick: true,
      width: 360,
      height: 270,
      eye: [0.6, 1.5, 4.6],
      target: [0, 1.05, 0],
    }),
  ),
);
