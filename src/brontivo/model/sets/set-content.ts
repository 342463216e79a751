import type { SceneEnvironment, SceneLight, SceneObject } from "../records/index.ts";

/** Where somebody looks from when a set opens: angles in radians, lengths in metres */
export interface SetView {
  readonly target: readonly [x: number, y: number, z: number];
  readonly yaw: number;
  readonly pitch: number;
  readonly distance: number;
}

export interface SetContent {
  readonly environment: Partial<SceneEnvironment>;
  readonly view?: SetView;
  /** New records at each call */
  objects(): SceneObject[];
  lights(): SceneLight[];
}
