import { randomUUID } from "node:crypto";
import { copyFile, mkdir, open, readdir, readFile, rename, rm, stat } from "node:fs/promises";
import { basename, extname, isAbsolute, join, relative, resolve } from "node:path";
import { crc32 } from "node:zlib";
import { createKeyedQueue } from "../../base/queue.ts";
import { decodedPath, mediaTypeOf } from "../../bridge/media-files.ts";
import type { SaveResult, SceneEntry } from "../../bridge/records.ts";
import { libraryFileURL, libraryPictureEndings, sceneFileRoute } from "../../bridge/scene-files.ts";
import { notFound, type Route } from "../answer.ts";
import type { Dialogs } from "../dialogs/dialogs.ts";
import { atomicWrite } from "../files/atomic-write.ts";
import type { ChosenFiles } from "../files/chosen-files.ts";
import { diskBlob } from "../files/disk-blob.ts";
import type { HomeFolder } from "../files/folders.ts";
import { plainError } from "../files/plain-error.ts";
import { safeName } from "../files/safe-name.ts";
import { cleanSceneId, sceneName } from "../files/scene-name.ts";
import { truePath } from "../files/true-path.ts";

interface Surroundings {
  /** The library's folder, which may still have to be made */
  readonly root: string;
  readonly dialogs: Dialogs;
  readonly chosen: ChosenFiles;
  homeFolder(name: HomeFolder): string;
  reveal(path: string): Promise<void>;
  openFolder(path: string): Promise<string>;
  moveToTrash(path: string): Promise<void>;
}

interface SceneText {
  readonly filePath?: string;
  readonly id: string;
  readonly title: string;
  readonly text: string;
  readonly thumb?: Uint8Array;
}

const sceneFilter = { name: "Brontivo scene", endings: ["bvscene"] };
const isScene = (path: unknown): path is string => typeof path === "string" && /\.bvscene$/i.test(path);
const isLibraryPicture = (name: string): boolean =>
  libraryPictureEndings.includes(extname(name).slice(1).toLowerCase());

const largest = 512 * 2 ** 20;
/** Files read at a time for the list; an open file each would be too many for some systems. */
const sideBySide = 32;

/** The 3D scenes: a library in the user's Documents, and scenes that lie elsewhere. */
export function sceneHandlers({ root, dialogs, chosen, homeFolder, ...system }: Surroundings) {
  const scenes = join(root, "Scenes");
  const thumbs = join(scenes, ".thumbs");
  const inOrder = createKeyedQueue();
  /** Names that files had before they followed their titles: the next save may still give the old one. */
  const renamed = new Map<string, string>();
  /** Sums of what each file held when the page last read or wrote it */
  const known = new Map<string, number>();

  function isInLibrary(path: string): boolean {
    const way = relative(root, resolve(path));
    return way !== "" && !way.startsWith("..") && !isAbsolute(way);
  }

  async function makeFolder(folder: string): Promise<void> {
    await mkdir(folder, { recursive: true }).catch((error) => {
      throw plainError(error, basename(folder));
    });
  }

  async function readText(path: string): Promise<string> {
    if (!isScene(path)) throw new Error("That isn't a Brontivo scene.");
    try {
      if ((await stat(path)).size > largest) throw new Error("That scene is too large.");
      const text = await readFile(path, "utf8");
      known.set(resolve(path), crc32(text));
      return text;
    } catch (error) {
      throw plainError(error, basename(path), true);
    }
  }

  /** What can't be read is left out. */
  async function entryOf(name: string): Promise<SceneEntry | null> {
    const path = join(scenes, name);
    try {
      const { mtimeMs: modified, size } = await stat(path);
      const { id = name, title = name.replace(/\.bvscene$/i, "") } = headOf(await startOf(path));
      const thumb = await stat(join(thumbs, `${id}.png`)).catch(() => null);
      const address = thumb && `${libraryFileURL(`Scenes/.thumbs/${id}.png`)}?v=${Math.round(thumb.mtimeMs)}`;
      return { id, path, title, modified, size, thumb: address };
    } catch {
      return null;
    }
  }

  /** Where the file of a scene lies now; a scene without one gets it there. */
  async function placeOf({ filePath, id, title }: SceneText): Promise<string> {
    if (!isScene(filePath)) return join(scenes, sceneName(title, id));
    const given = resolve(filePath);
    const next = renamed.get(given);
    return next && !(await stat(given).catch(() => null)) ? next : given;
  }

  /** Clouds keep the library in step with other computers: what was done there must not be overwritten unseen. */
  async function isSomebodyElses(scene: SceneText): Promise<boolean> {
    const path = await placeOf(scene);
    const now = await readFile(path, "utf8").catch(() => null);
    const last = known.get(path);
    return now !== null && (last === undefined ? !scene.filePath : last !== crc32(now));
  }

  /**
   * Where a scene is to be written. In the library files follow the titles of their scenes, but never take another
   * file's place; elsewhere a file keeps its name.
   */
  async function targetOf(scene: SceneText): Promise<string> {
    const named = join(scenes, sceneName(scene.title, scene.id));
    if (!isScene(scene.filePath)) return named;
    const path = await placeOf(scene);
    if (!isInLibrary(path) && !chosen.has(path))
      throw new Error(`Choose where to save “${basename(path)}” first.`);
    if (relative(scenes, path) !== basename(path) || path === named) return path;
    const [old, taken] = await Promise.all(
      [path, named].map((each) => stat(each, { bigint: true }).catch(() => null)),
    );
    if (!old) return named;
    // A system that takes capitals for small letters finds the file itself there. Its number may be larger than
    // plain numbers are exact.
    if (taken && taken.ino !== old.ino) return path;
    try {
      await rename(path, named);
    } catch {
      return path;
    }
    renamed.set(path, named);
    return named;
  }

  async function write(scene: SceneText): Promise<SaveResult | null> {
    if (typeof scene.text !== "string" || !scene.text) throw new Error("That scene is empty.");
    if (await isSomebodyElses(scene)) return null;
    const path = await targetOf(scene);
    await atomicWrite(path, scene.text, { makeFolder: isInLibrary(path) });
    known.set(path, crc32(scene.text));
    const id = cleanSceneId(scene.id);
    // The scene is safe without its picture.
    if (scene.thumb?.length && id && isInLibrary(path))
      await atomicWrite(join(thumbs, `${id}.png`), scene.thumb, { makeFolder: true }).catch(() => undefined);
    return { path, name: basename(path) };
  }

  return {
    async root(): Promise<string> {
      await makeFolder(scenes);
      return root;
    },

    async list(): Promise<readonly SceneEntry[]> {
      await makeFolder(thumbs);
      const names = (await readdir(scenes)).filter(isScene);
      const entries: (SceneEntry | null)[] = [];
      for (let start = 0; start < names.length; start += sideBySide)
        entries.push(...(await Promise.all(names.slice(start, start + sideBySide).map(entryOf))));
      return entries.filter((entry) => entry !== null).sort((one, other) => other.modified - one.modified);
    },

    read: readText,

    /**
     * One at a time, since each may give the file another name. Null when somebody else has written into it since it
     * was read: nothing is written then.
     */
    write: (scene: SceneText): Promise<SaveResult | null> =>
      inOrder(cleanSceneId(scene.id), () => write(scene)),

    async remove(path: string): Promise<boolean> {
      if (!isScene(path) || !isInLibrary(path))
        throw new Error("Only scenes in the Brontivo library can be removed here.");
      await system.moveToTrash(resolve(path));
      return true;
    },

    async openDialog(): Promise<{ path: string; text: string } | null> {
      const [picked] = await dialogs.open({
        title: "Open a Brontivo scene",
        multiple: false,
        folder: homeFolder("Documents"),
        filters: [sceneFilter],
      });
      if (!picked) return null;
      const path = await truePath(picked);
      chosen.add(path);
      return { path, text: await readText(path) };
    },

    async saveAs({ suggestedName = "Scene.bvscene", text }: { suggestedName?: string; text: string }) {
      const named = await dialogs.save({
        title: "Save a copy of this scene",
        folder: homeFolder("Documents"),
        name: safeName(suggestedName),
        filters: [sceneFilter],
      });
      if (!named) return null;
      const path = await truePath(named);
      await chosen.addFirst(path);
      await atomicWrite(path, text);
      return { path, name: basename(path) };
    },

    async importImage(): Promise<{ fileName: string; name: string }[]> {
      const picked = await dialogs.open({
        title: "Add a picture",
        multiple: true,
        folder: homeFolder("Pictures"),
        filters: [{ name: "Pictures", endings: libraryPictureEndings }],
      });
      const pictures = picked.filter(isLibraryPicture);
      if (pictures.length) await makeFolder(join(root, "Assets"));
      return Promise.all(
        pictures.map(async (path) => {
          const ending = extname(path).toLowerCase().replace(".jpeg", ".jpg");
          const fileName = `${randomUUID()}${ending}`;
          const target = join(root, "Assets", fileName);
          try {
            await copyFile(path, target);
          } catch (error) {
            await rm(target, { force: true }).catch(() => undefined);
            throw plainError(error, basename(path));
          }
          return { fileName, name: basename(path, extname(path)) };
        }),
      );
    },

    async writeAsset(folder: string, name: string, bytes: Uint8Array): Promise<string> {
      const clean = String(name)
        .replace(/[^\p{L}\p{N} ._-]+/gu, "-")
        .slice(0, 120);
      if (!isLibraryPicture(clean)) throw new Error("Unsupported file type.");
      const path = join(root, folder === "Frames" ? "Frames" : "Assets", clean);
      await atomicWrite(path, bytes, { makeFolder: true });
      return clean;
    },

    async reveal(path?: string): Promise<void> {
      if (path) {
        if (isInLibrary(path) || isScene(path)) await system.reveal(resolve(path));
        return;
      }
      await makeFolder(root);
      await system.openFolder(root);
    },
  };
}

/** The first 4,000 characters of a file, with some more bytes than they can have */
async function startOf(path: string): Promise<string> {
  const file = await open(path);
  try {
    const { buffer, bytesRead } = await file.read(Buffer.alloc(16_000), 0, 16_000, 0);
    return buffer.toString("utf8", 0, bytesRead).slice(0, 4000);
  } finally {
    await file.close();
  }
}

/** Id and title of a scene, which stand at the start of its file. Throws on a title that is no whole text. */
function headOf(start: string): { readonly id?: string; readonly title?: string } {
  const title = /"title"\s*:\s*("(?:[^"\\]|\\.)*")/.exec(start)?.[1];
  return {
    id: /"id"\s*:\s*"([0-9a-f-]{36})"/i.exec(start)?.[1],
    title: title && (JSON.parse(title) as string),
  };
}

/** Pictures of the library, and nothing else of it */
export function sceneFiles(root: string): Route {
  return async ({ pathname }) => {
    if (!pathname.startsWith(sceneFileRoute)) return null;
    const way = decodedPath(pathname.slice(sceneFileRoute.length));
    if (way === null) return { status: 400, headers: { "content-type": "text/plain" }, body: "Bad path" };
    const path = resolve(root, way);
    const inside = relative(root, path);
    if (!inside || inside.startsWith("..") || isAbsolute(inside) || !isLibraryPicture(path)) return notFound;
    const body = await diskBlob(path).catch(() => null);
    if (!body) return notFound;
    return { status: 200, headers: { "content-type": mediaTypeOf(path), "cache-control": "no-cache" }, body };
  };
}
