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

/** Entries of a list that become text at once */
const together = 8;

const inFile = (scene: SceneDocument) =>
  sceneRecord.inOrder({
    ...scene,
    schemaVersion,
    generator: scene.generator.app ? scene.generator : ownGenerator,
  });

/** The text of a scene as a file has it */
export const writeScene = (scene: SceneDocument): string => JSON.stringify(inFile(scene), null, 2);

/** The same in parts that follow one another: whoever has a page to care for pauses in between. */
export function* sceneText(scene: SceneDocument): Generator<string> {
  let before = "{";
  for (const [key, value] of Object.entries(inFile(scene))) {
    const isLong = Array.isArray(value) && value.length > together;
    const first = JSON.stringify({ [key]: isLong ? value.slice(0, together) : value }, null, 2);
    if (first === "{}") continue;
    yield before + first.slice(1, -(isLong ? listEnd : end).length);
    before = ",";
    if (!isLong) continue;
    const start = `{\n  "${key}": [`.length;
    for (let at = together; at < value.length; at += together) {
      const next = JSON.stringify({ [key]: value.slice(at, at + together) }, null, 2);
      yield `,${next.slice(start, -listEnd.length)}`;
    }
    yield "\n  ]";
  }
  yield end;
}

const end = "\n}";
const listEnd = `\n  ]${end}`;
