/*
 * Keeps the studio's records in one browser database, with an object store for each kind and `id`
 * as the key. `save` has a record's pictures kept before it writes the record; `remove` deletes
 * only the record and leaves its pictures to a later sweep. Saves and sweeps take turns in one
 * queue, because a sweep gives the archive the full list of pictures still named. Successful
 * writes are also passed to `copies`, whose `ready` is awaited before a store is listed, saved to
 * or swept.
 */
import { newID } from "../base/id.ts";
import { createKeyedQueue } from "../base/queue.ts";
import type { BrandKit, BrushPreset, Design, PictureRef } from "../design/records/index.ts";
import { createDatabase, eachRecord } from "./database.ts";
import { picturesIn } from "./picture-references.ts";
import { pictures } from "./pictures.ts";
import { secondCopies } from "./second-copies.ts";

/** All times are ISO 8601 texts in universal time, so that they sort as texts. */
export interface LocalProjectRecord {
  readonly id: string;
  readonly title: string;
  readonly templateID: string;
  readonly canvas: Design;
  readonly thumbnailDataURL: string | null;
  readonly createdAt: string;
  readonly updatedAt: string;
}

export interface UploadRecord {
  readonly id: string;
  readonly name: string;
  readonly src: PictureRef;
  readonly mime: string;
  /** Bytes */
  readonly size: number;
  readonly createdAt: string;
}

export interface RecoveryRecord {
  /**
   * The fixed key means that each save replaces the one before.
   */
  readonly id: "active";
  readonly updatedAt: string;
  readonly [field: string]: unknown;
}

export interface VersionRecord {
  readonly id: string;
  /** The design's file path or its tab's id */
  readonly projectID: string;
  readonly name: string;
  /** Saved by the studio itself; only such versions are pruned */
  readonly auto: boolean;
  readonly title: string;
  readonly document: Design;
  readonly thumbnailDataURL: string | null;
  readonly createdAt: string;
}

export interface StoredBrandKit extends BrandKit {
  readonly updatedAt: string;
}

export interface TemplateRecord {
  readonly id: string;
  readonly name: string;
  readonly note: string;
  readonly series: boolean;
  readonly document: Design;
  readonly thumbnailDataURL: string | null;
  readonly createdAt: string;
}

export interface BrushRecord {
  readonly id: string;
  readonly preset: BrushPreset;
  readonly createdAt: string;
  readonly updatedAt: string;
}

export interface FontFileRecord {
  readonly id: string;
  readonly family: string;
  /** 100 to 900 */
  readonly weight: number;
  /** The lightest and the heaviest of a file that holds all between them */
  readonly weights?: readonly [number, number] | undefined;
  readonly style: "normal" | "italic";
  /** The file's name */
  readonly name: string;
  readonly data: ArrayBuffer | Uint8Array<ArrayBuffer>;
  readonly createdAt: string;
}

/**
 * Each name becomes an object store and is read by every sweep. A new kind that names pictures
 * must be listed here, or the sweep won't count them; it also needs a higher database version,
 * since IndexedDB creates stores only during an upgrade.
 */
const storeNames = [
  "projects",
  "assets",
  "recovery",
  "versions",
  "brandkits",
  "templates",
  "brushes",
  "fonts",
] as const;
type StoreName = (typeof storeNames)[number];

const database = createDatabase({
  name: "plimsa-vemble-local-v1",
  version: 5,
  upgrade(created, transaction) {
    // Goes by what exists and not by the old version number, so that one pass brings any earlier
    // state up to date.
    for (const name of storeNames) {
      const exists = created.objectStoreNames.contains(name);
      // During an upgrade, a store that already exists can be reached only through the upgrade's
      // own transaction.
      const store = exists
        ? transaction.objectStore(name)
        : created.createObjectStore(name, { keyPath: "id" });
      // Without it, each version saved would read the versions of all designs.
      if (name === "versions" && !store.indexNames.contains("projectID"))
        store.createIndex("projectID", "projectID");
    }
  },
});

const now = (): string => new Date().toISOString();
const newestFirst =
  <Key extends string>(key: Key) =>
  (a: Readonly<Record<Key, string>>, b: Readonly<Record<Key, string>>): number =>
    b[key].localeCompare(a[key]);
const alphabetical =
  <Key extends string>(key: Key) =>
  (a: Readonly<Record<Key, string>>, b: Readonly<Record<Key, string>>): number =>
    a[key].localeCompare(b[key]);

const copies = secondCopies(database, "records");

async function list<Item>(name: StoreName, order: (a: Item, b: Item) => number): Promise<Item[]> {
  await copies.ready(name);
  const found = await database.run(name, "readonly", "Local Vemble data could not be read.", (store) => {
    const records: Item[] = [];
    // The array fills while the cursor runs, so it is complete only once `run` has resolved;
    // sorting waits for that.
    eachRecord<Item>(store, (record) => records.push(record));
    return records;
  });
  return found.sort(order);
}

/** A record and its pictures go in together: no sweep may come between them. */
const withPictures = createKeyedQueue();

/** Builds the record from the stored one of the same id, within one transaction. */
function save<Item extends { readonly id: string }>(
  name: StoreName,
  id: string,
  build: (stored: Item | undefined) => Item,
): Promise<Item> {
  // The sweep uses the same key "pictures". Between keeping the pictures and writing the record,
  // nothing stored names them yet, and a sweep at that moment could take them away.
  return withPictures("pictures", async () => {
    await copies.ready(name);
    // `build` runs twice for each save, here without the stored record just to find the pictures.
    // It must therefore have no side effects, and the pictures it names must not depend on what
    // was stored. New ids are made before `save` for the same reason.
    await pictures.keep(build(undefined));
    const saved = await database.run(name, "readwrite", "Local Vemble data could not be saved.", (store) => {
      // Filled by the request's success handler, after this callback has returned.
      const outcome: { record?: Item } = {};
      const request = store.get(id) as IDBRequest<Item | undefined>;
      request.onsuccess = () => {
        outcome.record = build(request.result);
        // Put within the handler, so that reading and writing share one transaction and no other
        // write falls between them.
        store.put(outcome.record);
      };
      return outcome;
    });
    // Reached only when the transaction has succeeded, so that a failed write leaves no copy.
    // Nobody waits for it here.
    copies.keep(name, saved.record!);
    return saved.record!;
  });
}

async function remove(name: StoreName, id: string): Promise<void> {
  // The second copy goes first: if this fails, the record itself is still there.
  await copies.forget(name, id);
  await database.run(name, "readwrite", "Local Vemble data could not be deleted.", (store) => {
    store.delete(id);
  });
  sweepSoon();
}

export const listLocalVembleProjects = () => list<LocalProjectRecord>("projects", newestFirst("updatedAt"));

export function saveLocalVembleProject(
  project: Pick<LocalProjectRecord, "title" | "templateID" | "canvas"> & {
    readonly id?: string;
    readonly thumbnailDataURL?: string | null;
  },
): Promise<LocalProjectRecord> {
  const id = project.id?.startsWith("local_vmd_") ? project.id : `local_vmd_${newID()}`;
  const time = now();
  // The time of making comes from the stored record and not from the caller. A thumbnail that is
  // left out becomes null, even where the stored record had one.
  return save<LocalProjectRecord>("projects", id, (stored) => ({
    id,
    title: project.title.trim().slice(0, 160) || "Untitled design",
    templateID: project.templateID,
    canvas: project.canvas,
    thumbnailDataURL: project.thumbnailDataURL ?? null,
    createdAt: stored?.createdAt ?? time,
    updatedAt: time,
  }));
}

export const deleteLocalVembleProject = (id: string) => remove("projects", id);

export const listLocalVembleAssets = () => list<UploadRecord>("assets", newestFirst("createdAt"));
export const saveLocalVembleAsset = (asset: UploadRecord) =>
  save<UploadRecord>("assets", asset.id, () => asset);
export const deleteLocalVembleAsset = (id: string) => remove("assets", id);

export async function getVembleRecovery(): Promise<RecoveryRecord | null> {
  // There is at most one record, so the order doesn't matter.
  return (await list<RecoveryRecord>("recovery", () => 0))[0] ?? null;
}

export const saveVembleRecovery = (record: Readonly<Record<string, unknown>>) =>
  save<RecoveryRecord>("recovery", "active", () => ({ ...record, id: "active", updatedAt: now() }));
export const clearVembleRecovery = () => remove("recovery", "active");

/** Newest first. */
export async function listVembleVersions(projectID: string): Promise<VersionRecord[]> {
  await copies.ready("versions");
  const found = await database.run(
    "versions",
    "readonly",
    "Local Vemble data could not be read.",
    (store) => {
      const records: VersionRecord[] = [];
      // Walks only this design's entries in the index, so the documents of other designs aren't
      // loaded.
      eachRecord<VersionRecord>(store.index("projectID"), (record) => records.push(record), projectID);
      return records;
    },
  );
  return found.sort(newestFirst("createdAt"));
}

/** Beyond the limit the oldest automatic versions go; those saved by hand count but always stay. */
export async function saveVembleVersion(
  version: Omit<VersionRecord, "id" | "createdAt">,
  limit = 40,
): Promise<VersionRecord> {
  const record: VersionRecord = { ...version, id: `ver_${newID()}`, createdAt: now() };
  // The finished record is passed in, so both runs of `build` give the same id and time.
  await save<VersionRecord>("versions", record.id, () => record);
  const versions = await listVembleVersions(version.projectID);
  const automatic = versions.filter(({ auto }) => auto);
  // With a limit of 40 and 45 versions, 10 of them by hand, 30 automatic ones may stay and the 5
  // oldest of 35 go. With 50 by hand the result is 0, not -10, and all automatic ones go, even the
  // one just saved; a negative number would make `slice` count from the end.
  const kept = Math.max(0, limit - (versions.length - automatic.length));
  for (const { id } of automatic.slice(kept)) await deleteVembleVersion(id);
  return record;
}

/** A design takes its versions along to another file; with `copy` the old file keeps them too. */
export async function carryVembleVersions(from: string, to: string, copy: boolean): Promise<void> {
  await copies.ready("versions");
  const carried: VersionRecord[] = [];
  await database.run("versions", "readwrite", "Local Vemble data could not be saved.", (store) =>
    eachRecord<VersionRecord>(
      store.index("projectID"),
      (record, cursor) => {
        // A moved version must keep its id, since a cursor can't change the key of the record it
        // updates. A copy needs a new one, or it would replace the original.
        const next = { ...record, id: copy ? `ver_${newID()}` : record.id, projectID: to };
        // The copy is filed under `to`, outside the range of `from` that the cursor walks, so it
        // isn't met again.
        if (copy) store.put(next);
        else cursor.update(next);
        carried.push(next);
      },
      from,
    ),
  );
  for (const record of carried) copies.keep("versions", record);
}

export const deleteVembleVersion = (id: string) => remove("versions", id);

/** Removes all versions of the designs that `isGone` names, unless one was made after `time`. */
export async function forgetVembleVersions(
  isGone: (projectID: string) => boolean,
  time: Date,
): Promise<void> {
  await copies.ready("versions");
  const names = await database.run(
    "versions",
    "readonly",
    "Local Vemble data could not be read.",
    (store) => {
      const found: string[] = [];
      // Gives each project id once, however many versions it has, and reads keys only, without the
      // documents.
      const request = store.index("projectID").openKeyCursor(null, "nextunique");
      request.onsuccess = () => {
        if (!request.result) return;
        found.push(String(request.result.key));
        request.result.continue();
      };
      return found;
    },
  );
  for (const name of names.filter(isGone)) {
    const versions = await listVembleVersions(name);
    // One young version spares all of that design's versions. A version made exactly at `time`
    // doesn't count as young.
    if (versions.some(({ createdAt }) => createdAt > time.toISOString())) continue;
    for (const { id } of versions) await deleteVembleVersion(id);
  }
}

export const listVembleBrandKits = () => list<StoredBrandKit>("brandkits", alphabetical("name"));
export const saveVembleBrandKit = (kit: BrandKit) =>
  save<StoredBrandKit>("brandkits", kit.id, () => ({ ...kit, updatedAt: now() }));
export const deleteVembleBrandKit = (id: string) => remove("brandkits", id);

export const listVembleTemplates = () => list<TemplateRecord>("templates", newestFirst("createdAt"));

export function saveVembleTemplate(
  template: Omit<TemplateRecord, "id" | "createdAt"> & { readonly id?: string },
): Promise<TemplateRecord> {
  // Saving under an id that exists replaces the template and renews its time, which puts it first
  // in the list.
  const record: TemplateRecord = { ...template, id: template.id ?? `tpl_${newID()}`, createdAt: now() };
  return save<TemplateRecord>("templates", record.id, () => record);
}

export const deleteVembleTemplate = (id: string) => remove("templates", id);

export const listVembleBrushes = () => list<BrushRecord>("brushes", newestFirst("updatedAt"));

export function saveVembleBrush(id: string, preset: BrushPreset): Promise<BrushRecord> {
  const time = now();
  // Saving a brush again keeps the time it was made; only `updatedAt` moves, and with it the place
  // in the list.
  return save<BrushRecord>("brushes", id, (stored) => ({
    id,
    preset,
    createdAt: stored?.createdAt ?? time,
    updatedAt: time,
  }));
}

export const deleteVembleBrush = (id: string) => remove("brushes", id);

export const listVembleFontFiles = () => list<FontFileRecord>("fonts", alphabetical("family"));

export function saveVembleFontFile(file: Omit<FontFileRecord, "id" | "createdAt">): Promise<FontFileRecord> {
  // The id is always new, so saving the same file twice gives two records.
  const record: FontFileRecord = { ...file, id: `font_${newID()}`, createdAt: now() };
  return save<FontFileRecord>("fonts", record.id, () => record);
}

export const deleteVembleFontFile = (id: string) => remove("fonts", id);

const sweepDelay = 20_000;
let waitingSweep: ReturnType<typeof setTimeout> | undefined;

/** Pictures of deleted records go a while later, many deletions together. */
function sweepSoon(): void {
  // Each deletion starts the wait again: after deletions at 0 and 15 seconds, one sweep runs at
  // 35. If it fails, the pictures stay until a later sweep.
  clearTimeout(waitingSweep);
  waitingSweep = setTimeout(() => void sweepLocalPictures().catch(() => undefined), sweepDelay);
}

/** Removes the pictures that no record of the local database and nothing open on the page names any more. */
export function sweepLocalPictures(): Promise<void> {
  return withPictures("pictures", async () => {
    const named = new Set<PictureRef>();
    // All stores must be read before anything is removed. If one can't be read, the error ends the
    // sweep here, and no picture goes on the strength of an incomplete set.
    for (const name of storeNames) {
      await copies.ready(name);
      await database.run(name, "readonly", "Local Vemble data could not be read.", (store) =>
        eachRecord(store, (record) => {
          for (const reference of picturesIn(record)) named.add(reference);
        }),
      );
    }
    await pictures.sweepArchive(named);
  });
}
