import { Bone, Box3, Group, Skeleton, SkinnedMesh, Sphere, Vector3 } from "three";
import { radians } from "../../../base/maths.ts";
import { AffineFrame } from "../../model/mesh/frame.ts";
import type { Vector } from "../../model/mesh/vectors.ts";
import type { MeshPiece } from "../../model/mesh-piece.ts";
import type { SceneObject } from "../../model/records/index.ts";
import { layers } from "../layers.ts";
import { meetSkins } from "../picking/joint-boxes.ts";
import type { Surface } from "../surface/surface.ts";
import type { Part } from "./shape.ts";
import type { Thing, Workshop } from "./thing.ts";

/** Parents come before their children. */
export interface Joint {
  readonly name: string;
  readonly parent?: string | undefined;
  /** In the parent's frame */
  readonly offset: Vector;
  /** Degrees */
  readonly rotation: Vector;
}

export interface Figure {
  /** Equal keys share their shapes. */
  readonly key: string;
  /** The pose in which the pieces were made */
  readonly built: readonly Joint[];
  pieces(): readonly MeshPiece[];
  surfaceOf(role: string): Surface;
  /** What the joint `handR` carries, in its space */
  held?(): readonly Part[];
  posed(object: SceneObject): readonly Joint[];
  /** How far the body reaches beyond its joints, in metres */
  readonly girth: number;
}

/** People and animals: one skin each over all their joints, however many pieces they are made of */
export function figureThing({ shapes, materials }: Workshop, figure: Figure): Thing {
  const { key, built, girth } = figure;
  const root = new Group();
  const joints = new Map<string, Bone>();
  const bones = built.map(({ name, parent }) => {
    const bone = new Bone();
    bone.name = name;
    (joints.get(parent ?? "") ?? root).add(bone);
    joints.set(name, bone);
    return bone;
  });
  pose(joints, built);
  root.updateMatrixWorld(true);
  const skeleton = new Skeleton(bones);
  const taken = shapes
    .take(key, () => partsOf(figure))
    .map(({ geometry, surface }) => {
      const material = materials.take(surface);
      const mesh = new SkinnedMesh(geometry, material);
      mesh.bind(skeleton, root.matrixWorld);
      // The engine keeps the bounds of a skin's first pose; these follow the joints.
      mesh.boundingBox = new Box3();
      mesh.boundingSphere = new Sphere();
      if (!material.transparent) mesh.layers.enable(layers.casts);
      root.add(mesh);
      return { mesh, material };
    });
  const skins = taken.map(({ mesh }) => mesh);
  return {
    root,
    joints,
    pose(object) {
      pose(joints, figure.posed(object));
      root.updateMatrixWorld(true);
      const box = new Box3();
      const at = new Vector3();
      for (const bone of bones) box.expandByPoint(root.worldToLocal(bone.getWorldPosition(at)));
      box.expandByScalar(girth);
      for (const { mesh } of taken) {
        mesh.boundingBox?.copy(box);
        box.getBoundingSphere(mesh.boundingSphere!);
      }
    },
    meet: (ray) => meetSkins(ray, skins),
    dispose() {
      shapes.release(key);
      skeleton.dispose();
      for (const { material } of taken) materials.release(material);
    },
  };
}

function pose(nodes: ReadonlyMap<string, Bone>, joints: readonly Joint[]): void {
  for (const { name, offset, rotation } of joints) {
    const node = nodes.get(name);
    node?.position.set(offset.x, offset.y, offset.z);
    node?.rotation.set(radians(rotation.x), radians(rotation.y), radians(rotation.z), "YXZ");
  }
}

/** Pieces on one joint are made in its own space; those on several already stand in the pose. */
function partsOf({ built, pieces, surfaceOf, held }: Figure): Part[] {
  const frames = new Map<string, AffineFrame>();
  for (const { name, parent, offset, rotation } of built) {
    const own = AffineFrame.make(offset, rotation);
    frames.set(name, frames.get(parent ?? "")?.concat(own) ?? own);
  }
  const places = new Map(built.map(({ name }, index) => [name, index]));
  const body = pieces().map(({ role, mesh, over, joints = [], weights }): Part => {
    const [first] = joints;
    const frame = weights || first === undefined ? undefined : frames.get(first);
    return {
      mesh,
      surface: surfaceOf(role),
      ...(over && { over: { colour: surfaceOf(over.role).colour, shares: over.shares } }),
      riding: { joints: joints.map((name) => places.get(name) ?? 0), ...(weights && { weights }) },
      ...(frame && { frame }),
    };
  });
  const hand = frames.get("handR");
  const carried = (hand && held?.()) ?? [];
  return [
    ...body,
    ...carried.map((part) => ({
      ...part,
      frame: part.frame ? hand!.concat(part.frame) : hand!,
      riding: { joints: [places.get("handR")!] },
    })),
  ];
}
