import type { Object3D, Ray, Vector3 } from "three";
import type { EffectiveQuality } from "../../model/quality.ts";
import type { ImportedAsset, SceneDocument, SceneObject } from "../../model/records/index.ts";
import type { Materials } from "../surface/materials.ts";
import type { Shapes } from "./shapes.ts";

/** What a kind of object is built with */
export interface Workshop {
  readonly materials: Materials;
  readonly shapes: Shapes;
  readonly quality: EffectiveQuality;
  /** Where a picture of that file name is read from */
  assetURL(fileName: string): string;
  /** The picture has to be drawn anew: something came late. */
  changed(): void;
  /** Something is still being made, and captures wait for it. */
  late(work: Promise<unknown>): void;
}

/** Where a ray meets a thing, in the scene */
export interface Meeting {
  readonly point: Vector3;
  readonly normal: Vector3;
}

/** An object of the scene as it stands on the stage */
export interface Thing {
  readonly root: Object3D;
  /** Shows the pose of the record; absent for what has no joints. */
  pose?(object: SceneObject): void;
  /** Joints by name, to hang effects and handles on */
  readonly joints?: ReadonlyMap<string, Object3D>;
  /** Shows as many details as can be seen in a moving picture, where it has a radius of so many pixels; true when that changes it */
  showFor?(pixels: number): boolean;
  /** Tells where a ray meets it first, for what has too many triangles to ask each; absent where all are asked. */
  meet?(ray: Ray): Meeting | undefined;
  /** Moves by itself: is called for each frame, with the time in seconds */
  tick?(time: number): void;
  /** Still water, which shows the world above it */
  readonly mirrors?: boolean;
  /** Turns to the camera about the vertical */
  readonly facesCamera?: boolean;
  dispose(): void;
}

export interface Kind<Name extends keyof SceneObject> {
  /** Says when the thing must be built anew; all that it leaves out is only placed or posed. */
  key(record: NonNullable<SceneObject[Name]>, object: SceneObject, scene: SceneDocument): string;
  build(
    record: NonNullable<SceneObject[Name]>,
    object: SceneObject,
    scene: SceneDocument,
    workshop: Workshop,
  ): Thing;
}

export const pictureOf = (scene: SceneDocument, id: string): ImportedAsset | undefined =>
  scene.importedAssets.find((asset) => asset.id === id);
