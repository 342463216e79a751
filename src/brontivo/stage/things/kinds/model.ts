/*
 * Finds the model that an object refers to and turns its parts into meshes with surfaces. A
 * material set on the object covers the whole model; otherwise each part looks up its own, and
 * falls back on its colour. The key gathers what these choices depend on, so that an edit to a
 * material shows. modelParts also serves callers that need the parts without a thing around them.
 */
import { findStarterModel } from "../../../model/catalogs/models.ts";
import type { MeshData } from "../../../model/mesh-piece.ts";
import { modelMeshes } from "../../../model/models/part-geometry.ts";
import type {
  ModelPart,
  SceneDocument,
  SceneMaterial,
  SceneModel,
  SceneObject,
} from "../../../model/records/index.ts";
import { partFinish } from "../../surface/choose.ts";
import { colourSurface, isRich, materialSurface, type Surface } from "../../surface/surface.ts";
import type { Part } from "../shape.ts";
import { solidThing } from "../solid.ts";
import type { Thing, Workshop } from "../thing.ts";

/** The scene's own models come before those of the studio. */
export const findModel = (assetID: string, scene: SceneDocument): SceneModel | undefined =>
  scene.models.find((model) => model.assetID === assetID) ?? findStarterModel(assetID);

const ownMaterial = ({ materialID }: SceneObject, scene: SceneDocument): SceneMaterial | undefined =>
  materialID === undefined ? undefined : scene.materials.find(({ id }) => id === materialID);

export function modelKey(object: SceneObject, scene: SceneDocument): string {
  const model = findModel(object.assetID, scene);
  const material = ownMaterial(object, scene);
  // Once any part names a material, all of the scene's materials join the key, so a change to one
  // of them gives a new key even if this model doesn't use it. The model itself is only
  // represented by its ID and updatedAt.
  const materials = model?.parts.some((part) => part.materialID) ? scene.materials : [];
  return JSON.stringify([object.assetID, model?.updatedAt ?? "?", material, materials]);
}

export function buildModel(
  model: SceneModel,
  object: SceneObject,
  scene: SceneDocument,
  workshop: Workshop,
): Thing {
  const over = ownMaterial(object, scene);
  return solidThing(workshop, `model ${modelKey(object, scene)}`, (detail) =>
    modelParts(model, scene, { physical: workshop.quality.physical, detail, over }),
  );
}

export function modelParts(
  model: SceneModel,
  scene: SceneDocument,
  { physical, detail, over }: { physical: boolean; detail: number; over?: SceneMaterial | undefined },
): Part[] {
  // The model's own materials come first and win when an ID is in both lists.
  const materials = [...model.materials, ...scene.materials];
  const surfaces = new Map<string, Surface>();
  const surfaceOf = (part: ModelPart): Surface => {
    const material = over ?? materials.find(({ id }) => id === part.materialID);
    const finish = partFinish(part.name, part.colorHex);
    // Parts with the same material, or with the same finish and colour, must get the very same
    // Surface object, since modelMeshes hands its meshes back paired with these objects.
    const key = material ? material.id : `${finish} ${part.colorHex}`;
    let surface = surfaces.get(key);
    if (!surface) {
      surface = material ? materialSurface(material, physical) : colourSurface(part.colorHex, finish);
      surfaces.set(key, surface);
    }
    return surface;
  };
  // Only rich surfaces have their uvs replaced; the others keep the mesh as it came.
  return Array.from(modelMeshes(model, surfaceOf, detail), ([surface, mesh]) => ({
    mesh: isRich(surface) ? { ...mesh, uvs: metresOf(mesh) } : mesh,
    surface,
  }));
}

/** Where each point lies on the wall that it belongs to, so that patterns have one size on all parts */
function metresOf({ positions, normals }: MeshData): Float32Array {
  const uvs = new Float32Array((positions.length / 3) * 2);
  for (let i = 0; i < positions.length / 3; i++) {
    const [x, y, z] = [positions[i * 3]!, positions[i * 3 + 1]!, positions[i * 3 + 2]!];
    const [nx, ny, nz] = [0, 1, 2].map((axis) => Math.abs(normals[i * 3 + axis]!)) as [
      number,
      number,
      number,
    ];
    // The axis that the normal follows most is left out. A normal of (0.1, 0.9, 0.3) lies flat and
    // takes x and z, (0.9, 0.1, 0.2) takes z and y, and (0.2, 0.1, 0.9) takes x and y. Signs don't
    // matter, and a tie with y counts as flat.
    const lies = ny >= nx && ny >= nz;
    uvs[i * 2] = lies || nx < nz ? x : z;
    uvs[i * 2 + 1] = lies ? z : y;
  }
  return uvs;
}
