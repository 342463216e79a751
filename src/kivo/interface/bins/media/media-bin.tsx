/*
 * Shows the project's media as searchable tiles and lets files be imported, relinked, opened or
 * removed. The list comes from the project, is narrowed by the search text, and is then cut to the
 * number of tiles that may be built so far, which grows in idle moments. Selection and the open
 * menu are local state that the tiles set through callbacks. Changes to the project go through the
 * editor, and the new project then flows back into the list.
 */
import { useDeferredValue, useEffect, useState } from "react";
import { isMac } from "../../../../base/platform.ts";
import { desktop } from "../../../../bridge/desktop.ts";
import { Button, Icon, MenuAt, type MenuItem, TextField } from "../../../../kit/index.ts";
import { removeClips } from "../../../model/operations/cutting.ts";
import type { MediaItem } from "../../../model/records/media.ts";
import type { KivoProject } from "../../../model/records/project.ts";
import { idsOf, playheadOf } from "../../commands/reach.ts";
import { type KivoEditor, useKivo, useProject } from "../../editor/context.ts";
import { bringInDesign } from "../designs/bring-in-design.ts";
import { MediaTile } from "./media-tile.tsx";
import { relink } from "./relink.ts";

interface OpenMenu {
  readonly x: number;
  readonly y: number;
  readonly media: MediaItem;
}

export function MediaBin() {
  const editor = useKivo();
  // Forty new tiles can come a moment after their forty tracks; in the same go they would stop the page.
  const media = useDeferredValue(useProject((project) => project.media));
  // Moving clips about changes none of it.
  const used = new Set(useProject(({ clips }) => [...new Set(clips.map((clip) => clip.media))]));
  const [wanted, setWanted] = useState("");
  // Kept as an id and not as an item, so the mark stays on a tile when its record is replaced, as
  // relinking does while keeping the id.
  const [selected, setSelected] = useState<string | null>(null);
  const [menu, setMenu] = useState<OpenMenu | null>(null);
  // Taken from the whole list and not from what the search found, so the warning stays in sight
  // during a search. Its button relinks the first missing file; relink then looks for the others
  // by itself.
  const missing = media.filter((item) => item.missing);
  // An empty or blank search finds everything, as every name includes the empty string.
  const found = media.filter(({ name }) => name.toLowerCase().includes(wanted.trim().toLowerCase()));
  // Hooks have to run in the same order at each render, so this is called even when nothing is
  // found.
  const built = useGrowing(found.length);
  return (
    <>
      {missing.length > 0 && (
        <div className="missing-media" role="status">
          <Icon name="warning" size={16} />
          <span>
            {missing.length} file{missing.length === 1 ? " is" : "s are"} missing.
          </span>
          <Button onClick={() => void relink(editor, missing[0])}>Relink…</Button>
        </div>
      )}
      <div className="bin-bar">
        <Button kind="quiet" icon="import" onClick={() => void editor.importMedia()}>
          Import media
        </Button>
        <Button
          kind="quiet"
          icon="layers"
          title="Bring a Vemble design in, one clip per layer, ready to animate"
          onClick={() => void bringInDesign(editor)}
        >
          Vemble design…
        </Button>
        <TextField
          label="Search media"
          icon="search"
          placeholder="Search"
          value={wanted}
          onChange={setWanted}
        />
      </div>
      <div className="bin vm3-scroller">
        {media.length ? (
          <div className="kv-tiles">
            {found.slice(0, built).map((item) => (
              <MediaTile
                key={item.id}
                media={item}
                used={used.has(item.id)}
                selected={item.id === selected}
                onSelect={setSelected}
                onMenu={setMenu}
              />
            ))}
          </div>
        ) : (
          <button type="button" className="big-drop" onClick={() => void editor.importMedia()}>
            <Icon name="import" size={20} />
            <b>Drop video, audio or pictures here</b>
            <small>or click to choose. Files stay where they are; Kivo reads them straight from disk.</small>
          </button>
        )}
      </div>
      {menu && (
        <MenuAt
          anchor={menu}
          items={menuOf(editor, menu.media, used.has(menu.media.id))}
          close={() => setMenu(null)}
        />
      )}
    </>
  );
}

/** Tiles that are built in one go: as many as are in sight */
const atOnce = 12;

/** Counts up to `length`, a few at a time, whenever the page has nothing else to do. */
function useGrowing(length: number): number {
  // The count never goes down. After a search has narrowed the list, clearing it shows as many
  // tiles at once as had been reached before.
  const [count, setCount] = useState(atOnce);
  useEffect(() => {
    // With 40 items the count goes 12, 24, 36, 48 and stops there. It may pass the length, which
    // does no harm to a slice.
    if (count >= length) return;
    // The timeout makes the next step come after about 100 ms even if the page stays busy. Each
    // step changes the count, which runs this effect again and asks for the following one.
    const next = requestIdleCallback(() => setCount(count + atOnce), { timeout: 100 });
    // Cancels the waiting step when the length changes or the bin goes away, so that no more than
    // one is pending.
    return () => cancelIdleCallback(next);
  }, [count, length]);
  return count;
}

/**
 * Opening and revealing need the file, so both are off while it is missing. Relinking and removing
 * stay possible, and relinking also serves to swap a present file for another.
 */
const menuOf = (editor: KivoEditor, media: MediaItem, isUsed: boolean): readonly MenuItem[] => [
  {
    label: "Open in source monitor",
    disabled: media.missing ?? false,
    action: () => editor.state.patch({ sourceMedia: media.id }),
  },
  {
    label: isMac ? "Show in Finder" : "Show in Explorer",
    disabled: media.missing ?? false,
    action: () => void desktop().reveal(media.path),
  },
  { label: "Relink…", action: () => void relink(editor, media) },
  "divider",
  {
    label: isUsed ? "Remove (and its clips)" : "Remove from project",
    danger: isUsed,
    // The playhead is read when the entry is chosen, not when the menu opens. Clips and media go
    // in one change, so the project is at no time left with clips whose media is gone.
    action: () =>
      editor.change((project) => removeMedia(project, media.id, playheadOf(editor)), "Remove media"),
  },
];

/** A file that the project has no more can't have clips either. */
const removeMedia = (project: KivoProject, id: string, frame: number): KivoProject => ({
  ...removeClips(project, idsOf(project.clips.filter((clip) => clip.media === id)), frame),
  media: project.media.filter((item) => item.id !== id),
});
