/*
 * Joins the five lists of models into one and indexes it by assetID, so that a lookup need not
 * walk the list.
 */
import type { SceneModel } from "../records/index.ts";
import { decorationModels } from "./models/decorations.ts";
import { furnitureModels } from "./models/furniture.ts";
import { natureModels } from "./models/nature.ts";
import { propModels } from "./models/props.ts";
import { structureModels } from "./models/structures.ts";

/** In the order in which they are offered */
export const starterModels: readonly SceneModel[] = [
  ...structureModels,
  ...furnitureModels,
  ...propModels,
  ...natureModels,
  ...decorationModels,
];

const byAsset = new Map(starterModels.map((model) => [model.assetID, model]));

/**
 * The whole assetID is needed: "bv.starter.wall" finds the wall, a bare "wall" gives undefined.
 */
export const findStarterModel = (assetID: string): SceneModel | undefined => byAsset.get(assetID);
