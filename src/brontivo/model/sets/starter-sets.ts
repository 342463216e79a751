import {
  defaultEnvironment,
  type SceneEnvironment,
  type SceneLight,
  type SceneObject,
  type StarterSet,
} from "../records/index.ts";
import { cave, courtyard, forest, shore } from "./outdoors.ts";
import { light } from "./placing.ts";
import { room, tavern, throneRoom } from "./rooms.ts";
import type { SetContent, SetView } from "./set-content.ts";

const blank: SetContent = {
  environment: {},
  objects: () => [],
  lights: () => [light("Sun", "sun", [3, 6, 4], "FFF1D6", 0.7, { pitch: -50, yaw: 35 })],
};

const sets: Readonly<Record<StarterSet, SetContent>> = {
  blank,
  room,
  tavern,
  forest,
  courtyard,
  throneRoom,
  cave,
  shore,
};

export interface BuiltSet {
  readonly objects: readonly SceneObject[];
  readonly lights: readonly SceneLight[];
  readonly environment: SceneEnvironment;
}

/** A furnished stage. Every record is new, so that a set can be laid into a scene twice. */
export function buildStarterSet(name: StarterSet): BuiltSet {
  const content: SetContent | undefined = sets[name];
  const environment = { ...defaultEnvironment(), preset: name, ...content?.environment };
  return { objects: content?.objects() ?? [], lights: content?.lights() ?? [], environment };
}

/** The view in which a set shows best; none for an empty stage */
export const starterSetView = (name: StarterSet): SetView | undefined => sets[name]?.view;
