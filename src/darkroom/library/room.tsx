/*
 * Decides what fills the main area of the library: a message, the welcome, a comparison, a single
 * photo or the grid. Room picks what it needs from the library's state and takes the first case
 * that applies; progress of an import stands above it and the filmstrip below.
 */
import { isMac } from "../../base/platform.ts";
import { isDesktopHost } from "../../bridge/desktop.ts";
import { Button, Icon } from "../../kit/index.ts";
import { Compare } from "./compare.tsx";
import { Filmstrip } from "./filmstrip.tsx";
import { Grid } from "./grid.tsx";
import { Loupe } from "./loupe.tsx";
import { useLibrary, useLibraryState } from "./use-library.ts";

/** The photos: all of them, some side by side, or one alone */
export function Room({ onImport }: { readonly onImport: () => void }) {
  const library = useLibrary();
  const loading = useLibraryState((state) => state.loading);
  const isEmpty = useLibraryState((state) => !state.photos.length);
  const isImporting = useLibraryState((state) => Boolean(state.importing));
  const count = useLibraryState((state) => library.visible(state).length);
  const compared = useLibraryState((state) => library.compared(state));
  // An id that is no longer among the photos gives undefined, and the choice below moves on to the
  // later cases.
  const loupe = useLibraryState((state) => state.photos.find(({ id }) => id === state.loupe));
  // The order matters. Loading is asked before empty, so that a library still being opened isn't
  // greeted as a new one. The filters come last, so compared photos or an open one stay in view
  // even if nothing matches.
  let view = <Grid />;
  if (loading) view = <p className="message">Opening your library…</p>;
  else if (isEmpty) view = isImporting ? <div className="message" /> : <Welcome onImport={onImport} />;
  else if (compared.length > 1) view = <Compare photos={compared} />;
  else if (loupe) view = <Loupe photo={loupe} />;
  else if (!count) view = <p className="message">No photos match these filters.</p>;
  return (
    <>
      <Importing />
      {view}
      {/* It stays when an arrow leaves one of the compared photos: there the next ones are chosen. */}
      {count > 1 && (compared.length > 0 || loupe) && <Filmstrip />}
    </>
  );
}

function Importing() {
  const importing = useLibraryState((state) => state.importing);
  if (!importing) return null;
  // The text is one ahead of done: 4 of 10 reads "Importing 5 of 10", and the minimum keeps the
  // end at 10 of 10.
  const { done, total, name } = importing;
  return (
    <label className="importing">
      <progress value={done} max={total} />
      Importing {Math.min(done + 1, total)} of {total}
      {name && ` · ${name}`}
    </label>
  );
}

function Welcome({ onImport }: { readonly onImport: () => void }) {
  // Both must hold, so a browser on a Mac reads "device".
  const place = isMac && isDesktopHost() ? "Mac" : "device";
  return (
    <div className="message">
      <Icon name="library" size={32} />
      <b>Your photo library is empty</b>
      <p>
        Import photos or a whole folder — JPEG, PNG, HEIC and camera RAW. They stay on this {place}; nothing
        is uploaded.
      </p>
      <Button kind="primary" icon="download" onClick={onImport}>
        Import photos
      </Button>
    </div>
  );
}
