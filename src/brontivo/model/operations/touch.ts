import type { SceneDocument } from "../records/index.ts";

/** Changed just now */
export const touchScene = (scene: SceneDocument): SceneDocument => ({
  ...scene,
  updatedAt: new Date().toISOString(),
});
