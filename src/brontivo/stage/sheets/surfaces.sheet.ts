import { starterMaterials } from "../../model/catalogs/materials.ts";
import {
  modelPartRecord,
  modelRecord,
  newScene,
  type PartShape,
  type SceneMaterial,
  type SceneObject,
  sceneObjectRecord,
  vec3,
} from "../../model/records/index.ts";
import { shot } from "./sample-scene.ts";

const part = (shape: PartShape, size: number[], at: number[]) =>
  modelPartRecord.make({
    name: shape,
    shape,
    size: vec3(...size),
    transform: { position: vec3(...at), rotation: vec3(), scale: vec3(1, 1, 1) },
  });

/** A ball before a wall of three metres */
const bodies = modelRecord.make({
  assetID: "user.trial",
  parts: [part("box", [3, 2.4, 0.2], [0, 1.2, -1.1]), part("sphere", [1.2, 1.2, 1.2], [-0.2, 0.6, 0.3])],
});

function scene(material: SceneMaterial) {
  const made = newScene();
  const objects: SceneObject[] = [
    sceneObjectRecord.make({
      name: "Trial",
      assetID: "user.trial",
      category: "prop",
      materialID: material.id,
    }),
  ];
  return {
    ...made,
    environment: { ...made.environment, timeOfDay: 10 },
    materials: [material],
    models: [bodies],
    objects,
  };
}

export default starterMaterials.map((material) =>
  shot(material.name, {
    scene: scene(material),
    width: 380,
    height: 300,
    eye: [1.5, 1.5, 3.9],
    target: [0, 1, 0],
    tier: "high",
  }),
);
