import { isRecord } from "./records/fields.ts";
import {
  ownGenerator,
  type SceneDocument,
  sceneFormat,
  sceneRecord,
  schemaVersion,
} from "./records/index.ts";

export interface ReadScene {
  readonly scene: SceneDocument;
  /** Entries that couldn't be read and were left out: saved over the file, they would be lost. */
  readonly dropped: number;
}

/** Takes a parsed file, whatever it holds, and gives a scene that all the rest can trust. */
export function readScene(value: unknown): ReadScene {
  const reading = { dropped: 0 };
  const scene = isRecord(value) && value["format"] === sceneFormat && sceneRecord.read(value, reading);
  if (!scene) throw new Error("That isn't a Brontivo scene.");
  return { scene, dropped: reading.dropped };
}

export function readSceneText(text: string): ReadScene {
  let value: unknown;
  try {
    value = JSON.parse(text);
  } catch {
    throw new Error("That scene couldn't be opened.");
  }
  return readScene(value);
}

/** Made by a later version: this one can't know all that the file holds. */
export const isNewerSchema = (scene: SceneDocument): boolean => scene.schemaVersion > schemaVersion;

export function writeScene(scene: SceneDocument): string {
  const generator = scene.generator.app ? scene.generator : ownGenerator;
  return JSON.stringify(sceneRecord.inOrder({ ...scene, schemaVersion, generator }), null, 2);
}
