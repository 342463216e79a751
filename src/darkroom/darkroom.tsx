/*
 * Opens the photo library in a modal and leads files, keys and menu commands into it. Darkroom
 * holds one library and one set of thumbnails per mount and hands both down through contexts;
 * Window shows either the develop view or the library's rooms, by the state of that library.
 * Dropped, chosen and announced files all go through importFiles. The module's `busy` carries a
 * library from one mount to the next while its import is running.
 */
import { type DragEvent, useEffect, useRef, useState } from "react";
import { writeWaiting } from "../base/waiting-writes.ts";
import { useEditTarget } from "../commands/edit-target.ts";
import { Modal, notify } from "../kit/index.ts";
import { DevelopView } from "./develop/develop-view.tsx";
import { ExportSheet } from "./export/export-sheet.tsx";
import { Header } from "./header.tsx";
import { choosePhotos, droppedPhotos } from "./import/choose-files.ts";
import { importFiles } from "./import/import-files.ts";
import { type FolderWatcher, useWatchedFolder } from "./import/watched-folder.ts";
import { Filmstrip } from "./library/filmstrip.tsx";
import { FilterBar } from "./library/filter-bar.tsx";
import { InfoPanel } from "./library/info-panel.tsx";
import { takeKey } from "./library/keys.ts";
import { createLibrary, type Library } from "./library/library.ts";
import type { PhotoDoors } from "./library/photo-acts.ts";
import { PhotoMenu } from "./library/photo-menu.tsx";
import { Room } from "./library/room.tsx";
import { SidePanel } from "./library/side-panel.tsx";
import { LibraryContext, useLibrary, useLibraryState } from "./library/use-library.ts";
import { createThumbnails } from "./photos/thumbnails.ts";
import { ThumbnailsContext } from "./photos/use-pictures.ts";
import "./darkroom.css";

interface DarkroomProps extends PhotoDoors {
  readonly onClose: () => void;
  /** Absent where nobody can watch folders */
  readonly watcher?: FolderWatcher | undefined;
}

/** Of the Darkroom that was closed while photos were coming in: opened again, it goes on with them. */
let busy: Library | undefined;

/** Brings photos in, culls and develops them: a window of its own over the studio. */
export function Darkroom({ onClose, ...doors }: DarkroomProps) {
  // Asked again at opening: if the import ended in the meantime, `busy` is passed over and a new
  // library is made.
  const [library] = useState(() => (busy?.state.get().importing ? busy : createLibrary()));
  const [thumbnails] = useState(createThumbnails);

  // The catch stands before the then, so a failed write is logged and the library loads all the
  // same.
  useEffect(() => {
    // What was done to a photo in a design a moment ago is still on its way here.
    void writeWaiting().catch(console.error).then(library.load);
    thumbnails.open();
    return () => {
      thumbnails.close();
      // Read at closing, not at mounting, since an import may have begun or ended in between.
      // Setting undefined also lets go of a library that is no longer needed.
      busy = library.state.get().importing ? library : undefined;
    };
  }, [library, thumbnails]);

  return (
    <LibraryContext value={library}>
      <ThumbnailsContext value={thumbnails}>
        <Modal
          bare
          whole
          hearsKeys
          title="Darkroom"
          onClose={() => {
            // A request to close first lets the library go back a step, and closes only when
            // back() reports that there was none. Window gets the plain onClose, which skips this.
            if (!library.back()) onClose();
          }}
        >
          <Window onClose={onClose} {...doors} />
        </Modal>
        <Sheet />
      </ThumbnailsContext>
    </LibraryContext>
  );
}

/**
 * A component of its own, below the provider, because useLibraryState is given no library and
 * Darkroom itself stands above the context.
 */
function Sheet() {
  return useLibraryState((state) => state.exporting) && <ExportSheet />;
}

function Window({ onClose, watcher, ...doors }: DarkroomProps) {
  const library = useLibrary();
  const root = useRef<HTMLDivElement>(null);
  // Undefined outside the develop module, which makes this one value the switch between the two
  // views.
  const developing = useLibraryState((state) =>
    state.module === "develop" ? library.active(state) : undefined,
  );
  const visible = useLibraryState((state) => library.visible(state));
  const others = useLibraryState((state) => library.others(state).length);
  const [menu, setMenu] = useState<{ x: number; y: number } | null>(null);
  // While a photo is being developed, the library's undo target is withdrawn.
  useKeys(library, root, !developing);
  useWatchedFolder(library, watcher?.folder ?? null);
  return (
    <div
      ref={root}
      className="darkroom"
      onDragOver={allowFiles}
      onDrop={(event) => {
        // Other drags, such as text, are left to the browser.
        if (!event.dataTransfer.types.includes("Files")) return;
        event.preventDefault();
        // The transfer is handed over within the event, because the browser empties it afterwards.
        // The files come later, and there may be none among what was dropped.
        void droppedPhotos(event.dataTransfer).then((files) =>
          files.length ? importFiles(library, files) : notify("No photos found there."),
        );
      }}
    >
      <Header developing={developing} onClose={onClose} />
      {developing ? (
        <DevelopView
          photo={developing}
          photos={visible}
          onEdits={library.develop}
          others={others}
          onSync={library.sync}
        >
          <Filmstrip />
        </DevelopView>
      ) : (
        <main>
          <SidePanel watcher={watcher} />
          <section
            className="room"
            aria-label="Photos"
            onContextMenu={({ target, clientX: x, clientY: y }) => {
              // Only a click on a photo opens the menu, not one on the space around it.
              if ((target as Element).closest(".cell, .loupe, .close-up")) setMenu({ x, y });
            }}
          >
            <FilterBar />
            <Room onImport={() => choosePhotos((files) => void importFiles(library, files))} />
          </section>
          <InfoPanel {...doors} />
          {menu && <PhotoMenu at={menu} close={() => setMenu(null)} {...doors} />}
        </main>
      )}
    </div>
  );
}

function allowFiles(event: DragEvent): void {
  // Without this the browser refuses the drop, and onDrop is never called.
  if (event.dataTransfer.types.includes("Files")) event.preventDefault();
}

/** All keys are the photos' own, unless a question or a sheet lies over them. Develop has an Undo of its own. */
function useKeys(
  library: Library,
  root: { readonly current: HTMLElement | null },
  undoesHere: boolean,
): void {
  // Made once, so that useEditTarget sees the same object at each render. inDialog lets the menu's
  // text commands reach it although the Darkroom is itself a modal. The functions are passed bare,
  // so they must not rely on `this`.
  const [target] = useState(() => ({
    inDialog: true,
    undo: library.undo,
    redo: library.redo,
    selectAll: library.selectAll,
  }));
  useEditTarget(undoesHere ? target : null);
  useEffect(() => {
    // The last open backdrop in the document counts as the one in front. It is looked up at each
    // key press, since dialogs come and go without this effect running again. With no open
    // backdrop the answer is false.
    const isInFront = () =>
      [...document.querySelectorAll(".vm3-modal-backdrop:popover-open")].at(-1)?.contains(root.current) ??
      false;
    const press = (event: KeyboardEvent) => isInFront() && takeKey(library, event);
    const take = (event: Event) => {
      // An event without a detail, or with an empty list, starts no import.
      const files = (event as CustomEvent<readonly File[]>).detail;
      if (files?.length) void importFiles(library, files);
    };
    window.addEventListener("keydown", press);
    window.addEventListener("vemble-library-import", take);
    return () => {
      window.removeEventListener("keydown", press);
      window.removeEventListener("vemble-library-import", take);
    };
  }, [library, root]);
}
