/*
 * Draws the darkroom's top bar: window buttons, the switch between Library and Develop, the photo
 * being developed and the ways to import. The `developing` prop decides which tab is shown as
 * chosen, while a click on a tab only asks the library to change. Pointer events on the bar itself
 * move or maximize the window, so those that start on a button are sorted out first.
 */
import type { PointerEvent } from "react";
import { desktop } from "../bridge/desktop.ts";
import { dragWindow } from "../bridge/window-frame.ts";
import { WindowButtons } from "../commands/window/window-buttons.tsx";
import { cameraCaption } from "../formats/camera-raw/camera-facts.ts";
import { Button, Icon, IconButton, Tabs } from "../kit/index.ts";
import type { PhotoRecord } from "../photo/library/photo-record.ts";
import { chooseFolder, choosePhotos } from "./import/choose-files.ts";
import { importFiles } from "./import/import-files.ts";
import { useLibrary, useLibraryState } from "./library/use-library.ts";
import { Stars } from "./parts/stars.tsx";

interface HeaderProps {
  /** The photo in Develop */
  readonly developing: PhotoRecord | undefined;
  readonly onClose: () => void;
}

/** Takes the place of the studio's title bar: it moves the window too. */
export function Header({ developing, onClose }: HeaderProps) {
  const library = useLibrary();
  // An empty library shows no "Import photos" button here; "Import folder" stays.
  const isEmpty = useLibraryState(({ photos }) => !photos.length);
  // Without a visible photo there is nothing to open in Develop, so its tab is disabled. With a
  // photo already open it stays enabled, even if the filter hides all of them.
  const noneVisible = useLibraryState((state) => !library.visible(state).length);
  // Both import buttons end here. Nobody waits for the promise, since importFiles tells its
  // progress and failures by itself.
  const take = (files: readonly File[]) => void importFiles(library, files);
  // A press on the title or the photo's name drags the window; one on a button doesn't.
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
      <Tabs
        label="Module"
        value={developing ? "develop" : "library"}
        options={[
          { value: "library", label: "Library", title: "Import, cull and organise (G)" },
          {
            value: "develop",
            label: "Develop",
            title: "Develop one photo at a time (D)",
            disabled: noneVisible && !developing,
          },
        ]}
        onChange={(module) => (module === "develop" ? library.openDevelop() : library.showGrid())}
      />
      <div className="developing">
        {developing && (
          <>
            <b>{developing.name}</b>
            <span>{[" ", cameraCaption(developing.exif)].filter(Boolean).join("· ")}</span>
            <Stars photo={developing} />
          </>
        )}
      </div>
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

/**
 * Looks upwards from the target, because a click on an icon within a button has the icon as its
 * target, not the button.
 */
const isBare = ({ target }: { readonly target: EventTarget }): boolean =>
  target instanceof Element && !target.closest("button");
