import { type DragEvent, type PointerEvent, useEffect, useRef, useState } from "react";
import { isTextField } from "../base/text-field.ts";
import { desktop } from "../bridge/desktop.ts";
import { dragWindow } from "../bridge/window-frame.ts";
import { useEditTarget } from "../commands/edit-target.ts";
import { WindowButtons } from "../commands/window/window-buttons.tsx";
import { Button, Icon, IconButton, Modal, notify } from "../kit/index.ts";
import { ExportSheet } from "./export/export-sheet.tsx";
import { chooseFolder, choosePhotos, droppedPhotos } from "./import/choose-files.ts";
import { importFiles } from "./import/import-files.ts";
import { FilterBar } from "./library/filter-bar.tsx";
import { InfoPanel, type PhotoDoors } from "./library/info-panel.tsx";
import { takeKey } from "./library/keys.ts";
import { createLibrary, type Library } from "./library/library.ts";
import { Room } from "./library/room.tsx";
import { SidePanel } from "./library/side-panel.tsx";
import { LibraryContext, useLibraryState } from "./library/use-library.ts";
import { createThumbnails } from "./photos/thumbnails.ts";
import { ThumbnailsContext } from "./photos/use-pictures.ts";
import "./darkroom.css";

interface DarkroomProps extends PhotoDoors {
  readonly onClose: () => void;
}

/** Brings photos in, culls and develops them: a window of its own over the studio. */
export function Darkroom({ onClose, ...doors }: DarkroomProps) {
  const [library] = useState(createLibrary);
  const [thumbnails] = useState(createThumbnails);
  const root = useRef<HTMLDivElement>(null);

  useEffect(() => {
    void library.load();
    thumbnails.open();
    return thumbnails.close;
  }, [library, thumbnails]);
  useKeys(library, root);

  return (
    <LibraryContext value={library}>
      <ThumbnailsContext value={thumbnails}>
        <Modal
          bare
          title="Darkroom"
          className="darkroom-window"
          onClose={() => {
            if (!library.back()) onClose();
          }}
        >
          <div
            ref={root}
            className="darkroom"
            onDragOver={allowFiles}
            onDrop={(event) => {
              if (!event.dataTransfer.types.includes("Files")) return;
              event.preventDefault();
              void droppedPhotos(event.dataTransfer).then((files) =>
                files.length ? importFiles(library, files) : notify("No photos found there."),
              );
            }}
          >
            <Header library={library} onClose={onClose} />
            <main>
              <SidePanel />
              <section className="room" aria-label="Photos">
                <FilterBar />
                <Room onImport={() => choosePhotos((files) => void importFiles(library, files))} />
              </section>
              <InfoPanel {...doors} />
            </main>
          </div>
        </Modal>
        <Sheet />
      </ThumbnailsContext>
    </LibraryContext>
  );
}

function Sheet() {
  return useLibraryState((state) => state.exporting) && <ExportSheet />;
}

function allowFiles(event: DragEvent): void {
  if (event.dataTransfer.types.includes("Files")) event.preventDefault();
}

interface HeaderProps {
  readonly library: Library;
  readonly onClose: () => void;
}

function Header({ library, onClose }: HeaderProps) {
  const isEmpty = useLibraryState(({ photos }) => !photos.length);
  const take = (files: readonly File[]) => void importFiles(library, files);
  const move = (event: PointerEvent) => isBare(event) && dragWindow(event.nativeEvent);
  return (
    <header
      onPointerDown={move}
      onDoubleClick={(event) => isBare(event) && desktop().frame?.toggleMaximize()}
    >
      <WindowButtons />
      <h1>
        <Icon name="darkroom" size={18} />
        Darkroom
      </h1>
      <span className="grow" />
      <Button kind="quiet" icon="folder" onClick={() => void chooseFolder(take)}>
        Import folder
      </Button>
      {!isEmpty && (
        <Button kind="quiet" icon="download" onClick={() => choosePhotos(take)}>
          Import photos
        </Button>
      )}
      <IconButton icon="close" label="Close the library" onClick={onClose} />
    </header>
  );
}

const isBare = ({ target }: { readonly target: EventTarget }): boolean =>
  target instanceof Element && !target.closest("button");

/** All keys are the photos' own, unless a question or a sheet lies over them. */
function useKeys(library: Library, root: { readonly current: HTMLElement | null }): void {
  const [target] = useState(() => ({
    inDialog: true,
    undo: library.undoEdits,
    redo: library.redoEdits,
    selectAll: library.selectAll,
  }));
  useEditTarget(target);
  useEffect(() => {
    const own = root.current!;
    const isInFront = () =>
      [...document.querySelectorAll(".vm3-modal-backdrop:popover-open")].at(-1)?.contains(own) ?? false;
    const press = (event: KeyboardEvent) => isInFront() && takeKey(library, event);
    // A control that was clicked gives the focus back, or a 5 would set the slider and not the stars.
    const giveBack = () =>
      setTimeout(() => {
        const held = document.activeElement;
        if (!held || !own.contains(held) || isTextField(held) || held.matches("select:open")) return;
        own.closest<HTMLElement>("[role=dialog]")?.focus();
      });
    const take = (event: Event) => {
      const files = (event as CustomEvent<readonly File[]>).detail;
      if (files?.length) void importFiles(library, files);
    };
    window.addEventListener("keydown", press);
    window.addEventListener("vemble-library-import", take);
    own.addEventListener("pointerup", giveBack);
    own.addEventListener("change", giveBack);
    return () => {
      window.removeEventListener("keydown", press);
      window.removeEventListener("vemble-library-import", take);
      own.removeEventListener("pointerup", giveBack);
      own.removeEventListener("change", giveBack);
    };
  }, [library, root]);
}
