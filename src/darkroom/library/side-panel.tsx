/*
 * Draws the sidebar that chooses which photos are shown, and manages collections and the watched
 * folder. The choice is a single string in filter.source: a plain id for the built-in sources,
 * "k:" before a keyword and "c:" before a collection's id. Source both reads and sets that string,
 * so a row lights up when its own id is the current one. Numbers are counted once in SidePanel and
 * handed down to the rows.
 */
import { type DragEvent, type ReactNode, useMemo, useState } from "react";
import { counted } from "../../base/counted.ts";
import { askForText, confirmAction, Icon, IconButton, type IconName } from "../../kit/index.ts";
import type { PhotoCollection, PhotoRecord } from "../../photo/library/photo-record.ts";
import { type FolderWatcher, folderName } from "../import/watched-folder.ts";
import { photosDragType } from "./drag-type.ts";
import { isInSource } from "./filter.ts";
import { useLibrary, useLibraryState } from "./use-library.ts";
import "./side-panel.css";

/**
 * The ids serve as filter.source and are passed to isInSource, so a new entry needs its rule there
 * too. An uncounted source shows no number, though countSources still works one out.
 */
const sources: readonly { id: string; label: string; icon: IconName; uncounted?: true }[] = [
  { id: "all", label: "All photographs", icon: "image" },
  { id: "recent", label: "Recent import", icon: "history", uncounted: true },
  { id: "picks", label: "Picks", icon: "flag" },
  { id: "rejected", label: "Rejected", icon: "reject" },
  { id: "edited", label: "Edited", icon: "adjust" },
  { id: "raw", label: "Camera RAW", icon: "persona-photo" },
];

/** What the grid shows: everything, a collection, a keyword */
export function SidePanel({ watcher }: { readonly watcher: FolderWatcher | undefined }) {
  const photos = useLibraryState((state) => state.photos);
  // Counting goes through the whole list several times, so it is repeated only when the list is
  // another object.
  const counts = useMemo(() => countSources(photos), [photos]);
  // The spread makes a new array, so sorting leaves the remembered map untouched.
  const keywords = [...counts.keywords].sort(([a], [b]) => a.localeCompare(b));
  return (
    <aside className="side vm3-scroller" aria-label="Sources">
      <h2>Library</h2>
      {sources.map(({ id, label, icon, uncounted }) => (
        <Source
          key={id}
          id={id}
          label={label}
          icon={icon}
          count={uncounted ? undefined : counts.sources[id]}
        />
      ))}
      <Collections counts={counts.collections} />
      {watcher && <WatchedFolder {...watcher} />}
      {keywords.length > 0 && <h2>Keywords</h2>}
      {keywords.map(([keyword, count]) => (
        <Source key={keyword} id={`k:${keyword}`} label={keyword} icon="type" count={count} />
      ))}
    </aside>
  );
}

/**
 * A photo counts once for each keyword and collection it lists: two photos with "sea", one of them
 * also with "boat", give sea 2 and boat 1. What no photo uses has no entry at all, which is why
 * Collections falls back to 0.
 */
function countSources(photos: readonly PhotoRecord[]) {
  const keywords = new Map<string, number>();
  const collections = new Map<string, number>();
  const add = (counts: Map<string, number>, key: string) => counts.set(key, (counts.get(key) ?? 0) + 1);
  for (const photo of photos) {
    for (const keyword of photo.keywords) add(keywords, keyword);
    for (const id of photo.collections) add(collections, id);
  }
  // Pairs of id and number, made into a record below. Within this function the name hides the
  // imported counted.
  const counted = sources.map(({ id }) => [id, photos.filter((photo) => isInSource(photo, id)).length]);
  return { keywords, collections, sources: Object.fromEntries(counted) as Record<string, number> };
}

interface SourceProps {
  readonly id: string;
  readonly label: string;
  readonly icon: IconName;
  /**
   * Undefined leaves the number out, while 0 is shown.
   */
  readonly count?: number | undefined;
  /**
   * Further controls, drawn beside the main button because HTML allows no button inside another.
   */
  readonly children?: ReactNode;
}

function Source({ id, label, icon, count, children }: SourceProps) {
  const library = useLibrary();
  // Picks a boolean and not the source itself, so the value changes only for rows that light up or
  // go dark.
  const isShown = useLibraryState((state) => state.filter.source === id);
  return (
    <div className={`source ${isShown ? "active" : ""}`}>
      <button
        type="button"
        aria-pressed={isShown}
        aria-label={label}
        onClick={() => library.setFilter({ source: id })}
      >
        <Icon name={icon} size={16} />
        <span>{label}</span>
      </button>
      {children}
      {count !== undefined && <small>{count}</small>}
    </div>
  );
}

function Collections({ counts }: { readonly counts: ReadonlyMap<string, number> }) {
  const library = useLibrary();
  const collections = useLibraryState((state) => state.collections);
  const add = async () => {
    // The filter may be another one by the answer: what arrives in the watched folder shows at once.
    const photos = library.chosen();
    const name = await askForText({
      title: "Name the collection",
      label: "Name",
      value: photos.length ? counted(photos.length, "photo") : "New collection",
      action: "Create",
    });
    // No name, no collection. With nothing chosen beforehand it is created without photos.
    if (name) library.addCollection(name, photos);
  };
  return (
    <>
      <h2>
        Collections
        <IconButton small icon="plus" size={14} label="New collection" onClick={() => void add()} />
      </h2>
      {collections.map((collection) => (
        <Collection key={collection.id} collection={collection} count={counts.get(collection.id) ?? 0} />
      ))}
      {!collections.length && (
        <p className="hint">Drag photos onto a collection, or make one from a selection.</p>
      )}
    </>
  );
}

/**
 * A row that is also a place to drop photos. The handlers sit on the outer element, so the whole
 * row takes the drop, its delete button included.
 */
function Collection({ collection, count }: { readonly collection: PhotoCollection; readonly count: number }) {
  const library = useLibrary();
  const [isOver, setIsOver] = useState(false);
  const { id, name } = collection;
  const drag = (event: DragEvent) => {
    // Browsers reveal only the types of a drag before the drop, not its data. Drags of another
    // type are left alone.
    if (!event.dataTransfer.types.includes(photosDragType)) return;
    // Without this the browser refuses the drop, and drop is never called.
    event.preventDefault();
    setIsOver(true);
  };
  const drop = (event: DragEvent) => {
    // The ids arrive as one text with commas between them. Missing data splits into a single blank
    // entry, which the check of the first one catches.
    const ids = event.dataTransfer.getData(photosDragType).split(",");
    setIsOver(false);
    if (!ids[0]) return;
    event.preventDefault();
    // Records are looked up at the moment of the drop. Ids that have left the library match
    // nothing, and repeated ones count once.
    const dropped = new Set(ids);
    library.collect(
      id,
      library.state.get().photos.filter((photo) => dropped.has(photo.id)),
    );
  };
  // The collection is deleted only after a yes; the question makes clear that its photos remain.
  const remove = async () => {
    const sure = await confirmAction({
      title: `Delete the collection “${name}”?`,
      text: "The photos stay in your library.",
      action: "Delete",
      danger: true,
    });
    if (sure) library.removeCollection(collection);
  };
  return (
    <div
      className={isOver ? "drop-here" : ""}
      onDragOver={drag}
      onDragLeave={() => setIsOver(false)}
      onDrop={drop}
    >
      <Source id={`c:${id}`} label={name} icon="folder" count={count}>
        <IconButton
          small
          icon="close"
          size={12}
          label={`Delete ${name}`}
          title="Delete collection (photos stay in the library)"
          onClick={() => void remove()}
        />
      </Source>
    </div>
  );
}

/**
 * Shows the folder with a button to stop, or a button to choose one when none is set. SidePanel
 * spreads the watcher into props, so choose and stop are called without their object and must not
 * rely on "this".
 */
function WatchedFolder({ folder, choose, stop }: FolderWatcher) {
  return (
    <>
      <h2>Watched folder</h2>
      {folder ? (
        <div className="source watched" title={folder}>
          <span>
            <Icon name="folder" size={16} />
            <span>{folderName(folder)}</span>
          </span>
          <IconButton small icon="close" size={12} label="Stop watching" onClick={stop} />
        </div>
      ) : (
        <div className="source">
          <button type="button" onClick={() => void choose()}>
            <Icon name="folder" size={16} />
            <span>Watch a folder…</span>
          </button>
        </div>
      )}
      <p className="hint">
        {folder
          ? "New photos saved there appear here by themselves."
          : "Pick the folder your camera, card reader or another app saves into."}
      </p>
    </>
  );
}
