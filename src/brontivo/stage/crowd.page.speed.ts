import { type Figure, medianTime } from "../../../tests/bench/figure.ts";
import { characterPresets } from "../model/catalogs/characters.ts";
import { newScene, newSceneObject, type SceneDocument, vec3 } from "../model/records/index.ts";
import { qualityForStep, qualityTiers } from "./quality/tiers.ts";
import { Stage } from "./stage.ts";

/** Twenty people who walk across a square */
function crowd(phase: number): SceneDocument {
  const objects = people.map((object, index) => ({
    ...object,
    transform: {
      ...object.transform,
      position: vec3(((index % 5) - 2) * 1.4, 0, -Math.floor(index / 5) * 1.6),
    },
    character: { ...object.character!, pose: "walk" as const, gaitPhase: (phase + index / 20) % 1 },
  }));
  return { ...square, objects };
}

const square = newScene();
const people = Array.from({ length: 20 }, (_, index) => {
  const character = characterPresets[index % characterPresets.length]!;
  return newSceneObject(character.name, "bv.character", "character", { character });
});

let stage: Stage | null = null;

export default [
  {
    // What the script does for a frame; the graphics card draws meanwhile.
    name: "Brontivo: twenty people take their next step",
    limit: 8,
    measure() {
      if (!stage) {
        stage = new Stage({
          canvas: new OffscreenCanvas(4, 4),
          tier: "balanced",
          assetURL: () => "",
          changed: () => {},
        });
        stage.setQuality(qualityForStep(qualityTiers.balanced, 0, 1));
        stage.resize(64, 48);
        stage.show(crowd(0));
        stage.camera.position.set(0, 2, 9);
        stage.camera.lookAt(0, 1, 0);
      }
      const shown = stage;
      let step = 0;
      return medianTime(() => {
        step += 0.02;
        shown.show(crowd(step % 1));
        shown.drawQuick(step);
      }, 40);
    },
  },
] satisfies readonly Figure[];
