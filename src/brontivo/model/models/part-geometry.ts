import { seedFromString } from "../../../base/random.ts";
import { darkenFoot } from "../mesh/changes.ts";
import { isCoarse, isFine, isRough, isSpeck } from "../mesh/detail.ts";
import { AffineFrame } from "../mesh/frame.ts";
import { MeshBuilder } from "../mesh/mesh-builder.ts";
import {
  archMesh,
  capsuleMesh,
  coneMesh,
  cylinderMesh,
  discMesh,
  ellipsoidMesh,
  planeMesh,
  torusMesh,
  tubeMesh,
} from "../mesh/round-shapes.ts";
import { boxMesh, pyramidMesh, roundedBoxMesh, wedgeMesh } from "../mesh/solids.ts";
import { add, dot, mul, sub } from "../mesh/vectors.ts";
import type { MeshData } from "../mesh-piece.ts";
import type { ModelPart, SceneModel } from "../records/index.ts";
import {
  areaVector,
  boundsOf,
  centroid,
  type EditMesh,
  facesOf,
  removingDegenerate,
  triangulated,
  weld,
} from "./edit-mesh.ts";
import { fromPart } from "./edit-shapes.ts";
import { applyPartModifiers } from "./modifiers.ts";

/** The shape of one part about its own origin. With less detail it has fewer sides, and its edges are sharp. */
export function partGeometry(part: ModelPart, detail = 1): MeshBuilder {
  if (!part.editMesh && !part.modifiers.some((modifier) => modifier.enabled))
    return isRough(detail) ? hint(part) : primitive(part, detail);
  const worked = applyPartModifiers(part.modifiers, part.editMesh ?? fromPart(part));
  // A bent board or a hewn beam is a plain one from afar.
  if (isRough(detail) && part.shape === "box" && worked.faceSizes.length > 6) return boxAround(worked);
  const mesh = simplified(worked, detail);
  // Every cut face is a little lighter or darker than the next; what is smooth is one.
  return triangulated(mesh, mesh.smooth ? undefined : (face) => 1 + 0.12 * (luck(face) - 0.5));
}

/** Draws the points of large meshes together until their outline is left. The two sides of a cloth would become one. */
function simplified(mesh: EditMesh, detail: number): EditMesh {
  // Round vessels would get dents.
  if (isFine(detail) || mesh.faceSizes.length < 60 || (mesh.smooth && !isCoarse(detail))) return mesh;
  const { min, max } = boundsOf(mesh);
  const sides = [max.x - min.x, max.y - min.y, max.z - min.z];
  const size = Math.max(...sides);
  if (Math.min(...sides) < 0.15 * size) return mesh;
  // What would lose its body is drawn together less.
  for (const step of isCoarse(detail) ? [0.34, 0.22, 0.12] : [0.22]) {
    const simple = removingDegenerate(weld(mesh, size * step));
    if (bodyOf(simple) > 0.6 * bodyOf(mesh)) return simple;
  }
  return mesh;
}

/** Six times its volume */
const bodyOf = (mesh: EditMesh): number =>
  facesOf(mesh).reduce((sum, face) => sum + dot(areaVector(mesh, face), centroid(mesh, face)), 0);

function boxAround(mesh: EditMesh): MeshBuilder {
  const { min, max } = boundsOf(mesh);
  const frame = AffineFrame.make(mul(add(min, max), 0.5));
  return boxMesh(sub(max, min), 0, 0).transformed(frame);
}

/** The fewest triangles that still have its outline */
function hint(part: ModelPart): MeshBuilder {
  const { size, taper, roundness, shape } = part;
  switch (shape) {
    case "box":
      return boxMesh(size, taper, 0);
    case "sphere":
      return ellipsoidMesh(size, 5);
    case "cylinder":
    case "capsule":
      return cylinderMesh(size, taper, 5);
    case "torus":
      return torusMesh(size, roundness, 6);
    default:
      return primitive(part, 0);
  }
}

function primitive(part: ModelPart, detail: number): MeshBuilder {
  const { size, roundness, taper } = part;
  const n = Math.max(6, Math.round(part.segments * detail));
  const edge = isFine(detail) ? cutEdge(part) : 0;
  switch (part.shape) {
    case "sphere":
      return ellipsoidMesh(size, n);
    case "cylinder":
      return cylinderMesh(size, taper, n, edge);
    case "cone":
      return coneMesh(size, n);
    case "capsule":
      return capsuleMesh(size, taper, n);
    case "torus":
      return torusMesh(size, roundness, Math.max(isFine(detail) ? 12 : 8, n));
    case "tube":
      return tubeMesh(size, roundness, n);
    case "wedge":
      return wedgeMesh(size, edge);
    case "pyramid":
      return pyramidMesh(size, edge);
    case "arch":
      return archMesh(size, roundness, n);
    case "plane":
      return planeMesh(size);
    case "disc":
      return discMesh(size, n);
    default: {
      const radius = (Math.min(size.x, size.y, size.z) / 2) * roundness;
      return roundness > 0.01 && radius > edge
        ? roundedBoxMesh(size, roundness, isFine(detail) ? 16 : 8)
        : boxMesh(size, taper, edge);
    }
  }
}

/** What a hand has touched is worn round by some millimetres: a little on a book, more on a beam. */
function cutEdge({ size }: ModelPart): number {
  const edge = Math.min(0.012, 0.12 * Math.min(size.x, size.y, size.z));
  return edge < 0.0012 ? 0 : edge;
}

/** From 0 to 1, spread evenly over whole numbers */
const luck = (number: number): number => (Math.imul(number + 1, 0x9e3779b1) >>> 0) / 2 ** 32;

/** Parts with a number at the end are one of many, such as boards: each is a little lighter or darker than the next. */
function partShade({ name }: ModelPart): number {
  return /\d$/.test(name) ? 0.88 + 0.24 * luck(seedFromString(name)) : 1;
}

/**
 * One mesh for each surface: parts for which `surfaceOf` gives the same value are joined. With less `detail` (0 to 1)
 * parts too small to be seen are left out.
 */
export function modelMeshes<Surface>(
  model: Pick<SceneModel, "parts">,
  surfaceOf: (part: ModelPart) => Surface,
  detail = 1,
): Map<Surface, MeshData> {
  const shown = model.parts.filter((part) => !part.hidden);
  const least = isFine(detail) ? 0 : isSpeck(detail) ? 0.3 : 0.085 * (1 - detail);
  const smallest = least * Math.max(...shown.map(longestSide));
  const meshes = new Map<Surface, MeshBuilder>();
  for (const part of shown) {
    if (longestSide(part) < smallest) continue;
    const surface = surfaceOf(part);
    const mesh = meshes.get(surface) ?? new MeshBuilder();
    meshes.set(surface, mesh);
    mesh.shade = partShade(part);
    mesh.append(partGeometry(part, detail), AffineFrame.of(part.transform));
  }
  for (const mesh of meshes.values()) darkenFoot(mesh);
  return new Map(Array.from(meshes, ([surface, mesh]) => [surface, mesh.data()]));
}

const longestSide = ({ size }: ModelPart): number => Math.max(size.x, size.y, size.z);
