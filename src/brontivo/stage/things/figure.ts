import { Bone, Box3, Group, Matrix4, Skeleton, SkinnedMesh, Sphere } from "three";
import { radians } from "../../../base/maths.ts";
import { AffineFrame } from "../../model/mesh/frame.ts";
import type { Vector } from "../../model/mesh/vectors.ts";
import type { MeshPiece } from "../../model/mesh-piece.ts";
import type { SceneObject } from "../../model/records/index.ts";
import { layers } from "../layers.ts";
import { boundSkin, meetSkins } from "../picking/joint-boxes.ts";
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
  pieces(detail: number): readonly MeshPiece[];
  surfaceOf(role: string): Surface;
  /** What the joint `handR` carries, in its space */
  held?(detail: number): readonly Part[];
  posed(object: SceneObject): readonly Joint[];
}

/** How much of its detail a figure keeps where its radius is below so many pixels */
const sizes = [
  { below: 36, detail: 0.3 },
  { below: 150, detail: 0.45 },
] as const;

/** People and animals: one skin each over all their joints, however many pieces they are made of */
export function figureThing({ shapes, materials, quality }: Workshop, figure: Figure): Thing {
  const { built } = figure;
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
  const bounds = { box: new Box3(), ball: new Sphere() };

  const build = (detail: number) => {
    const key = `${figure.key} ${detail}`;
    const skins = shapes
      .take(key, () => partsOf(figure, detail))
      .map(({ geometry, surface, closed }) => {
        const material = materials.take(surface, closed);
        const mesh = new SkinnedMesh(geometry, material);
        mesh.bind(skeleton, bindMatrix);
        // The engine keeps the bounds of a skin's first pose; these follow the joints.
        mesh.boundingBox = bounds.box;
        mesh.boundingSphere = bounds.ball;
        if (!material.transparent) mesh.layers.enable(layers.casts);
        root.add(mesh);
        return mesh;
      });
    const give = () => {
      shapes.release(key);
      for (const { material } of skins) materials.release(material);
    };
    return { skins, give };
  };
  const near = build(quality.segmentScale);
  const made = new Map([[quality.segmentScale, near]]);
  let shown = quality.segmentScale;
  return {
    root,
    joints,
    pose(object) {
      pose(joints, figure.posed(object));
      root.updateMatrixWorld(true);
      const { box, ball } = bounds;
      box.makeEmpty();
      const inward = root.matrixWorld.clone().invert();
      for (const skin of near.skins) boundSkin(skin, inward, box);
      box.getBoundingSphere(ball);
    },
    showFor(pixels) {
      const detail = sizes.find(({ below }) => pixels < below)?.detail ?? quality.segmentScale;
      if (shown === detail) return false;
      shown = detail;
      if (!made.has(detail)) {
        made.set(detail, build(detail));
        // The scene updates no places by itself while it is drawn.
        root.updateMatrixWorld(true);
      }
      for (const [its, { skins }] of made) for (const skin of skins) skin.visible = its === detail;
      return true;
    },
    meet: (ray) => meetSkins(ray, near.skins),
    dispose() {
      for (const { give } of made.values()) give();
      skeleton.dispose();
    },
  };
}

const bindMatrix = new Matrix4();

function pose(nodes: ReadonlyMap<string, Bone>, joints: readonly Joint[]): void {
  for (const { name, offset, rotation } of joints) {
    const node = nodes.get(name);
    node?.position.set(offset.x, offset.y, offset.z);
    node?.rotation.set(radians(rotation.x), radians(rotation.y), radians(rotation.z), "YXZ");
  }
}

/** Pieces on one joint are made in its own space; those on several already stand in the pose. */
function partsOf({ built, pieces, surfaceOf, held }: Figure, detail: number): Part[] {
  const frames = new Map<string, AffineFrame>();
  for (const { name, parent, offset, rotation } of built) {
    const own = AffineFrame.make(offset, rotation);
    frames.set(name, frames.get(parent ?? "")?.concat(own) ?? own);
  }
  const places = new Map(built.map(({ name }, index) => [name, index]));
  const body = pieces(detail).map(({ role, mesh, over, joints = [], weights }): Part => {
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
  const carried = (hand && held?.(detail)) ?? [];
  return [
    ...body,
    ...carried.map((part) => ({
      ...part,
      frame: part.frame ? hand!.concat(part.frame) : hand!,
      riding: { joints: [places.get("handR")!] },
    })),
  ];
}
