import { Color, Group, Mesh, MeshBasicMaterial, MeshLambertMaterial, MeshStandardMaterial } from "three";
import type { Sample } from "../../../../tests/sheet/sample.ts";
import { starterModels } from "../../model/catalogs/models.ts";
import { modelMeshes } from "../../model/models/part-geometry.ts";
import type { ModelPart, SceneModel } from "../../model/records/index.ts";
import { frameAll } from "./frame-all.ts";
import { geometryOf } from "./studio.ts";

/** Every model as a stranger meets it, and its black outline at 64 pixels: both have to be named at once. */
const samples: Sample[] = starterModels.map((model) => ({
  name: `${model.name} (${model.category})`,
  width: 300,
  height: 260,
  draw: (canvas) => draw(model, canvas),
}));

export default samples;

const surfaceOf = (part: ModelPart): string => {
  const name = part.name.toLowerCase();
  if (/flame|gem|crystal|orb|glow/.test(name) && !name.includes("frame")) return `glow ${part.colorHex}`;
  if (name.includes("glass") || part.colorHex === "BFD8E6") return `glass ${part.colorHex}`;
  return `plain ${part.colorHex}`;
};

function materialOf(surface: string) {
  const [finish, hex] = surface.split(" ");
  const color = new Color(`#${hex}`);
  if (finish === "glow")
    return new MeshBasicMaterial({ color: color.multiplyScalar(1.6), vertexColors: true });
  if (finish === "glass")
    return new MeshStandardMaterial({ color, transparent: true, opacity: 0.4, roughness: 0.1 });
  return new MeshLambertMaterial({ color, vertexColors: true });
}

export function modelGroup(model: SceneModel, detail = 1): Group {
  const group = new Group();
  for (const [surface, mesh] of modelMeshes(model, surfaceOf, detail)) {
    const shown = new Mesh(geometryOf(mesh), materialOf(surface));
    shown.castShadow = shown.receiveShadow = !surface.startsWith("gl");
    group.add(shown);
  }
  return group;
}

function draw(model: SceneModel, canvas: HTMLCanvasElement): void {
  frameAll(canvas, modelGroup(model), modelMeshes(model, surfaceOf).values());
}
