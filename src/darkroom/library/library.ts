import { counted } from "../../base/counted.ts";
import { errorText } from "../../base/error-text.ts";
import { newID } from "../../base/id.ts";
import { isAlike } from "../../base/is-alike.ts";
import { clamp } from "../../base/maths.ts";
import { patchRecord } from "../../base/patch-record.ts";
import { createStore } from "../../base/store.ts";
import { readStoredText, writeStoredText } from "../../base/stored-json.ts";
import type { Point } from "../../design/records/index.ts";
import { notify } from "../../kit/index.ts";
import { type PhotoEdits, tidyEdits } from "../../photo/edits/photo-edits.ts";
import { developSyncGroups, mergeEditsByGroups, type SyncGroupID } from "../../photo/edits/sync-groups.ts";
import {
  deleteLibraryPhotos,
  listLibraryPhotos,
  loadPhotoCollections,
  savePhotoCollections,
  updateLibraryPhotos,
} from "../../photo/library/library-store.ts";
import type { PhotoCollection, PhotoPatch, PhotoRecord } from "../../photo/library/photo-record.ts";
import { type LibraryFilter, usualFilter, visiblePhotos } from "./filter.ts";
import { lastOf } from "./last-of.ts";

export interface LibraryState {
  /** By id */
  readonly photos: readonly PhotoRecord[];
  readonly collections: readonly PhotoCollection[];
  readonly loading: boolean;
  readonly filter: LibraryFilter;
  /** Ids in the order of their choice; some may be hidden by the filter */
  readonly selection: readonly string[];
  /** Where a range begins */
  readonly anchor: string | null;
  readonly module: "library" | "develop";
  /** The photo that fills the room; none while the grid shows */
  readonly loupe: string | null;
  /** The point of the loupe's photo that is looked at pixel by pixel, in fractions of it */
  readonly closeUp: Point | null;
  readonly comparing: boolean;
  /** Pixels */
  readonly thumbSize: number;
  /** A rating or flag goes on to the next photo. */
  readonly advance: boolean;
  readonly importing: { readonly done: number; readonly total: number; readonly name: string } | null;
  readonly exporting: boolean;
}

const advanceKey = "vemble-darkroom-advance";
const mostCompared = 8;
const mostSteps = 500;

/** What a step has replaced, by photo: the fields that it changed, as they were */
type Replaced = ReadonlyMap<string, PhotoPatch>;
type Change = PhotoPatch | ((photo: PhotoRecord) => PhotoPatch);

const changed = (photo: PhotoRecord, change: Change): PhotoRecord =>
  patchRecord(photo, typeof change === "function" ? change(photo) : change);

function replacedIn(before: PhotoRecord, now: PhotoRecord): PhotoPatch | null {
  const keys = Object.keys({ ...before, ...now }) as (keyof PhotoRecord)[];
  const replaced = keys.filter((key) => !isAlike(before[key], now[key]));
  return replaced.length ? Object.fromEntries(replaced.map((key) => [key, before[key]])) : null;
}

/** The photos as the Darkroom shows them, and all that can be done to them there */
export function createLibrary() {
  const state = createStore<LibraryState>({
    photos: [],
    collections: [],
    loading: true,
    filter: usualFilter,
    selection: [],
    anchor: null,
    module: "library",
    loupe: null,
    closeUp: null,
    comparing: false,
    thumbSize: 170,
    advance: readStoredText(advanceKey) === "1",
    importing: null,
    exporting: false,
  });
  const past: Replaced[] = [];
  const future: Replaced[] = [];
  /** Where the current photo stood last: it may leave the list by what is done to it. */
  let place = 0;
  /** It was removed, and none has been chosen since. */
  let isGone = false;
  let loads = 0;
  /** Changes that were made so far: a list that was read meanwhile may lack them. */
  let changes = 0;

  const shown = lastOf(visiblePhotos);
  const byID = lastOf(
    (photos: readonly PhotoRecord[]) => new Map(photos.map((photo) => [photo.id, photo] as const)),
  );
  const among = lastOf((list: readonly PhotoRecord[], selection: readonly string[]) => {
    const found = byID(list);
    return selection.flatMap((id) => found.get(id) ?? []);
  });
  const without = lastOf((photos: readonly PhotoRecord[], left: PhotoRecord | undefined) =>
    photos.filter((photo) => photo !== left),
  );
  const inOrder = lastOf((list: readonly PhotoRecord[], chosen: readonly PhotoRecord[]) => {
    const ids = new Set(chosen);
    return list.filter((photo) => ids.has(photo));
  });

  const visible = ({ photos, filter } = state.get()): readonly PhotoRecord[] => shown(photos, filter);
  /** The selected photos that can be seen, in the order of their choice */
  const chosen = (now = state.get()): readonly PhotoRecord[] => among(visible(now), now.selection);
  const find = (id: string | null, { photos } = state.get()): PhotoRecord | undefined =>
    photos.find((photo) => photo.id === id);
  const loupePhoto = (now = state.get()): PhotoRecord | undefined =>
    now.loupe ? find(now.loupe, now) : undefined;
  /** The one that the info panel speaks of */
  const active = (now = state.get()): PhotoRecord | undefined =>
    loupePhoto(now) ?? chosen(now)[0] ?? (now.module === "develop" ? visible(now)[0] : undefined);
  /** Those that keys and panels act on: with the loupe open its photo alone */
  const targets = (now = state.get()): readonly PhotoRecord[] => {
    const photo = loupePhoto(now);
    return photo ? [photo] : chosen(now);
  };
  /** The selected photos beside the active one */
  const others = (now = state.get()): readonly PhotoRecord[] => without(chosen(now), active(now));
  const compared = (now = state.get()): readonly PhotoRecord[] =>
    now.comparing && now.module === "library"
      ? inOrder(visible(now), chosen(now)).slice(0, mostCompared)
      : [];

  async function load(): Promise<void> {
    const own = ++loads;
    const before = changes;
    try {
      const [photos, collections] = await Promise.all([listLibraryPhotos(), loadPhotoCollections()]);
      // An older answer that comes later knows nothing of what was imported meanwhile.
      if (own !== loads) return;
      if (before !== changes) return load();
      state.patch({ photos, collections });
    } catch (error) {
      notify(errorText(error, "The photo library couldn't be opened."), "error");
    }
    state.patch({ loading: false });
  }

  /** Where too few are left to compare, the grid shows: the next filter must not bring them back. */
  function show(next: Partial<LibraryState>): void {
    const now = state.get();
    const ends = compared(now).length > 1 && compared({ ...now, ...next }).length < 2;
    state.patch({ ...next, ...(ends && { comparing: false }) });
  }

  /** Shows the change at once. What the store refuses is taken back, and fails. */
  async function store(photos: readonly PhotoRecord[], patch: Change): Promise<void> {
    notePlace();
    const ids = new Set(photos.map(({ id }) => id));
    show({ photos: state.get().photos.map((photo) => (ids.has(photo.id) ? changed(photo, patch) : photo)) });
    changes += 1;
    try {
      await updateLibraryPhotos(ids, patch);
    } catch (error) {
      await load();
      throw error;
    }
  }

  /** Says what the store refuses, and answers whether it took the change. */
  async function apply(photos: readonly PhotoRecord[], patch: Change): Promise<boolean> {
    if (!photos.length) return false;
    try {
      await store(photos, patch);
      return true;
    } catch (error) {
      notify(errorText(error, "That change couldn't be stored."), "error");
      return false;
    }
  }

  /** `next`: the photo as it is from now on */
  function replacedBy(
    photos: readonly PhotoRecord[],
    next: (photo: PhotoRecord) => PhotoRecord | undefined,
  ): Replaced {
    return new Map(
      photos.flatMap((photo) => {
        const replaced = replacedIn(photo, next(photo) ?? photo);
        return replaced ? [[photo.id, replaced]] : [];
      }),
    );
  }

  function keepStep(step: Replaced): Replaced {
    if (!step.size) return step;
    past.push(step);
    if (past.length > mostSteps) past.shift();
    future.length = 0;
    return step;
  }

  /** One step for Undo, however many photos it changes */
  async function change(photos: readonly PhotoRecord[], patch: Change): Promise<boolean> {
    const step = keepStep(replacedBy(photos, (photo) => changed(photo, patch)));
    const took = await apply(photos, patch);
    if (!took && past.includes(step)) past.splice(past.indexOf(step), 1);
    return took;
  }

  const changeEdits = (
    photos: readonly PhotoRecord[],
    edit: (photo: PhotoRecord) => PhotoEdits | undefined,
  ): Promise<boolean> => change(photos, (photo) => ({ edits: tidyEdits(edit(photo) ?? {}) }));

  /** What Develop makes of a photo, bit by bit: one step for the Undo of the grid, until something else is done */
  let developed: Replaced | undefined;
  async function develop(id: string, edits: PhotoEdits | undefined): Promise<void> {
    const photo = find(id);
    if (!photo || JSON.stringify(photo.edits) === JSON.stringify(edits)) return;
    // After an Undo it is a step of its own: what could be done again was made of other edits.
    if (!developed?.has(id) || past.at(-1) !== developed || future.length)
      developed = keepStep(replacedBy([photo], () => changed(photo, { edits })));
    await store([photo], { edits });
  }

  /** What sidecars or the like have brought is a step as well. `before`: the photos as they were */
  function keepReplaced(before: readonly PhotoRecord[]): void {
    const now = byID(state.get().photos);
    keepStep(replacedBy(before, ({ id }) => now.get(id)));
  }

  function takeBack(from: Replaced[], to: Replaced[]): void {
    const known = byID(state.get().photos);
    // Steps of photos that were removed since are passed over.
    let replaced = from.pop();
    while (replaced && ![...replaced.keys()].some((id) => known.has(id))) replaced = from.pop();
    if (!replaced) return;
    const photos = [...replaced.keys()].flatMap((id) => known.get(id) ?? []);
    const patch = ({ id }: PhotoRecord) => replaced.get(id) ?? {};
    to.push(replacedBy(photos, (photo) => changed(photo, patch)));
    void apply(photos, patch);
  }

  const currentID = ({ loupe, selection, module } = state.get()): string | undefined =>
    loupe ?? selection.at(-1) ?? (module === "develop" ? active()?.id : undefined);

  function notePlace(): void {
    const id = currentID();
    const at = id === undefined ? -1 : visible().findIndex((photo) => photo.id === id);
    if (at < 0) return;
    place = at;
    isGone = false;
  }

  function selectOnly(id: string): void {
    const { loupe } = state.get();
    state.patch({ selection: [id], anchor: id, ...(loupe && loupe !== id && { loupe: id, closeUp: null }) });
    notePlace();
  }

  /** The next photo, or the one before; from one that has left the list its neighbours of then. */
  function move(step: 1 | -1): void {
    const list = visible();
    const id = currentID();
    const at = id === undefined ? -1 : list.findIndex((photo) => photo.id === id);
    const gone = at < 0 && (id !== undefined || isGone);
    const from = gone ? place - (step > 0 ? 1 : 0) : at;
    const next = list[clamp(from + step, 0, list.length - 1)];
    if (next) selectOnly(next.id);
  }

  /** A rating or a flag: with the switch on, a single photo gives way to the next one. */
  function judge(patch: Change): void {
    const photos = targets();
    const list = visible();
    const next = state.get().advance && photos.length === 1 && list[list.indexOf(photos[0]) + 1];
    void change(photos, patch);
    if (next) selectOnly(next.id);
  }

  function openLoupe(id = active()?.id): void {
    if (!id) return;
    const { selection } = state.get();
    state.patch({
      loupe: id,
      closeUp: null,
      comparing: false,
      ...(!selection.includes(id) && { selection: [id], anchor: id }),
    });
    notePlace();
  }

  /** Gives the other selected photos a part of these edits. */
  async function sync(source: PhotoEdits | undefined, groups: readonly SyncGroupID[]): Promise<void> {
    const photos = others();
    const from = active();
    const took = await changeEdits(photos, (photo) =>
      mergeEditsByGroups(photo.edits, source, groups, photo, from),
    );
    const what =
      groups.length === developSyncGroups.length
        ? "all edits"
        : `${counted(groups.length, "group")} of edits`;
    if (took) notify(`Synced ${what} to ${counted(photos.length, "photo")}.`);
  }

  function openDevelop(): void {
    const id = active()?.id ?? visible()[0]?.id;
    if (!id) return;
    openLoupe(id);
    state.patch({ module: "develop" });
  }

  const showGrid = (): void =>
    state.patch({ module: "library", loupe: null, closeUp: null, comparing: false });

  function setCollections(collections: readonly PhotoCollection[]): void {
    state.patch({ collections });
    changes += 1;
    savePhotoCollections(collections).catch((error) => {
      notify(errorText(error, "The collections couldn't be stored."), "error");
      void load();
    });
  }

  return {
    state,
    visible,
    chosen,
    active,
    targets,
    others,
    compared,
    load,
    change,
    changeEdits,
    keepReplaced,
    undo: () => takeBack(past, future),
    redo: () => takeBack(future, past),
    selectOnly,
    move,
    judge,
    openLoupe,
    openDevelop,
    develop,
    sync,
    showGrid,

    /** A click: alone, with the ones between (`range`), or beside the others (`beside`) */
    select(id: string, { range = false, beside = false } = {}): void {
      const { anchor, selection } = state.get();
      const list = visible();
      const ends = [anchor, id].map((end) => list.findIndex((photo) => photo.id === end));
      if (range && ends[0] >= 0) {
        const [first, last] = ends.sort((a, b) => a - b);
        state.patch({ selection: list.slice(first, last + 1).map((photo) => photo.id) });
      } else if (beside) {
        const others = selection.filter((other) => other !== id);
        state.patch({
          selection: others.length < selection.length ? others : [...selection, id],
          anchor: id,
        });
      } else selectOnly(id);
      notePlace();
    },

    isGridShown(): boolean {
      const { module, loupe, comparing, exporting } = state.get();
      return module === "library" && !loupe && !comparing && !exporting;
    },

    selectAll: () => state.patch({ selection: visible().map(({ id }) => id) }),
    clearSelection: () => state.patch({ selection: [], anchor: null }),

    /** Puts it before the others that are compared. */
    lead(id: string): void {
      const others = state.get().selection.filter((other) => other !== id);
      state.patch({ selection: [id, ...others], anchor: id });
    },

    compare(): void {
      if (chosen().length < 2) return;
      state.patch({ module: "library", loupe: null, closeUp: null, comparing: true });
    },

    setFilter(patch: Partial<LibraryFilter>): void {
      const filter = { ...state.get().filter, ...patch };
      show({ filter, ...(patch.source !== undefined && { loupe: null, closeUp: null }) });
    },

    setAdvance(advance: boolean): void {
      state.patch({ advance });
      writeStoredText(advanceKey, advance ? "1" : "0");
    },

    /** One step back; false when only the Darkroom itself is left to close. */
    back(): boolean {
      const { closeUp, comparing, module, loupe } = state.get();
      if (closeUp) state.patch({ closeUp: null });
      else if (comparing) state.patch({ comparing: false });
      else if (module === "develop" || loupe) showGrid();
      else return false;
      return true;
    },

    async remove(photos: readonly PhotoRecord[]): Promise<void> {
      notePlace();
      await deleteLibraryPhotos(photos.map(({ id }) => id));
      state.patch({ selection: [], anchor: null, loupe: null, closeUp: null, comparing: false });
      isGone = true;
      await load();
      if (state.get().module !== "develop") return;
      const next = visible()[Math.min(place, visible().length - 1)];
      if (next) openLoupe(next.id);
      else showGrid();
    },

    addCollection(name: string, photos: readonly PhotoRecord[]): void {
      const collection = { id: newID(), name, created: Date.now() };
      setCollections([...state.get().collections, collection]);
      void change(photos, joined(collection.id));
    },

    removeCollection({ id }: PhotoCollection): void {
      const { collections, photos, filter } = state.get();
      if (filter.source === `c:${id}`) state.patch({ filter: { ...filter, source: "all" } });
      setCollections(collections.filter((other) => other.id !== id));
      void apply(
        photos.filter((photo) => photo.collections.includes(id)),
        left(id),
      );
    },

    /** Photos join a collection, or leave it. */
    collect(id: string, photos: readonly PhotoRecord[], joins = true): void {
      void change(photos, joins ? joined(id) : left(id));
    },
  };
}

const joined =
  (id: string) =>
  ({ collections }: PhotoRecord): PhotoPatch =>
    collections.includes(id) ? {} : { collections: [...collections, id] };

const left =
  (id: string) =>
  ({ collections }: PhotoRecord): PhotoPatch => ({
    collections: collections.filter((other) => other !== id),
  });

export type Library = ReturnType<typeof createLibrary>;
