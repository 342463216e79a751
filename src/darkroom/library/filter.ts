import type { ColourLabel, PhotoRecord } from "../../photo/library/photo-record.ts";

export interface LibraryFilter {
  /** A name of `sources`, "c:" and the id of a collection, or "k:" and a keyword */
  readonly source: string;
  readonly minRating: number;
  readonly flag: "any" | "pick" | "unflagged" | "reject";
  readonly label: "any" | ColourLabel;
  readonly search: string;
  readonly sort: "added" | "taken" | "name" | "rating";
}

export const usualFilter: LibraryFilter = {
  source: "all",
  minRating: 0,
  flag: "any",
  label: "any",
  search: "",
  sort: "added",
};

/** Milliseconds for which an import counts as recent */
const recentFor = 86_400_000;

type Test = (photo: PhotoRecord, now: number) => boolean;

const sources: Readonly<Record<string, Test>> = {
  all: () => true,
  recent: ({ added }, now) => now - added <= recentFor,
  picks: ({ flag }) => flag === "pick",
  rejected: ({ flag }) => flag === "reject",
  edited: ({ edits }) => edits !== undefined,
  raw: ({ raw }) => raw === true,
};

export function isInSource(photo: PhotoRecord, source: string, now = Date.now()): boolean {
  if (source.startsWith("c:")) return photo.collections.includes(source.slice(2));
  if (source.startsWith("k:")) return photo.keywords.includes(source.slice(2));
  return sources[source]?.(photo, now) ?? true;
}

const collator = new Intl.Collator(undefined, { numeric: true });
const never = Number.MIN_SAFE_INTEGER;

const newestFirst = (a: PhotoRecord, b: PhotoRecord): number => b.added - a.added;
const orders: Readonly<Record<LibraryFilter["sort"], (a: PhotoRecord, b: PhotoRecord) => number>> = {
  added: newestFirst,
  // Cameras tell seconds: the photos of a burst follow one another as they came in, the last one first, too.
  taken: (a, b) => (b.taken ?? never) - (a.taken ?? never) || a.added - b.added,
  name: (a, b) => collator.compare(a.name, b.name),
  rating: (a, b) => b.rating - a.rating || newestFirst(a, b),
};

/** What the grid shows, in its order */
export function visiblePhotos(
  photos: readonly PhotoRecord[],
  { source, minRating, flag, label, search, sort }: LibraryFilter,
): readonly PhotoRecord[] {
  const now = Date.now();
  const wanted = search.trim().toLowerCase();
  return photos
    .filter(
      (photo) =>
        isInSource(photo, source, now) &&
        photo.rating >= minRating &&
        (flag === "any" || (photo.flag ?? "unflagged") === flag) &&
        (label === "any" || photo.label === label) &&
        (!wanted || isNamed(photo, wanted)),
    )
    .sort(orders[sort]);
}

const isNamed = ({ name, keywords, exif, caption }: PhotoRecord, wanted: string): boolean =>
  [name, ...keywords, exif.model, exif.lens, caption].some((text) => text?.toLowerCase().includes(wanted));
