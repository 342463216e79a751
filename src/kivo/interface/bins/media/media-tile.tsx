/*
 * Draws one media file as a button with a picture, its name and a line on its state. A click
 * selects it, a double-click or Enter opens it in the source monitor, a right click asks for the
 * menu, and a drag carries its id to the timeline. A missing file can't be dragged, and opening it
 * starts relinking instead. Selection and menu belong to the parent, which is told through the
 * callbacks.
 */
import { memo } from "react";
import { Icon, type IconName } from "../../../../kit/index.ts";
import { addressOf } from "../../../engine/media/address.ts";
import type { MediaItem, MediaKind } from "../../../model/records/media.ts";
import { formatDuration } from "../../../model/timecode.ts";
import { useKivo } from "../../editor/context.ts";
import { FilmPicture } from "../../editor/film-picture.tsx";
import { dragTypes } from "../../timeline/drag-types.ts";
import "./media-tile.css";
import { relink } from "./relink.ts";

interface MediaTileProps {
  readonly media: MediaItem;
  /** A clip shows or plays it. */
  readonly used: boolean;
  readonly selected: boolean;
  /**
   * For the memo to save work, both callbacks have to stay the same function between renders. The
   * bin hands in its state setters, which React keeps stable; a function written inline there
   * would redraw every tile.
   */
  readonly onSelect: (id: string) => void;
  readonly onMenu: (menu: { readonly x: number; readonly y: number; readonly media: MediaItem }) => void;
}

const kindIcons: Readonly<Record<MediaKind, IconName>> = { video: "film", audio: "music", image: "image" };

/** They fill their tile as films do; of other pictures all shows, also what is clear. */
const photo = /\.(jpe?g|heic|heif)$/i;

/** One file of the project. Only redrawn when something of it has changed. */
export const MediaTile = memo(function MediaTile(props: MediaTileProps) {
  const { media, used, selected, onSelect, onMenu } = props;
  const editor = useKivo();
  const { id, name, kind, missing, generated, duration } = media;
  // Shared by double-click and Enter, so both treat a missing file alike.
  const open = () => (missing ? void relink(editor, media) : editor.state.patch({ sourceMedia: id }));
  // The first that holds wins: a missing file that is also used reads as missing, since that is
  // what needs doing something about.
  const state = missing
    ? "Missing — double-click to relink"
    : used
      ? "In the timeline"
      : generated
        ? "Made in Kivo"
        : kind;
  return (
    <button
      type="button"
      className={`kv-tile media ${selected ? "selected" : ""} ${missing ? "missing" : ""}`}
      title={tooltipOf(media)}
      draggable={!missing}
      onDragStart={(event) => {
        // Only the id travels, under a type of its own, so whoever takes the drop has to look the
        // item up in the project.
        event.dataTransfer.setData(dragTypes.media, id);
        event.dataTransfer.effectAllowed = "copy";
      }}
      onClick={() => onSelect(id)}
      onDoubleClick={open}
      onKeyDown={(event) => event.key === "Enter" && open()}
      onContextMenu={(event) => {
        // Keeps the browser's own menu away. The tile is selected first, so the mark shows which
        // file the menu is about.
        event.preventDefault();
        onSelect(id);
        onMenu({ x: event.clientX, y: event.clientY, media });
      }}
    >
      <span className={`pic ${kind === "image" && !photo.test(name) ? "drawn" : ""}`}>
        {missing ? <Icon name="warning" size={20} /> : <Face media={media} />}
        <Icon name={kindIcons[kind]} size={12} />
        {kind !== "image" && <output>{formatDuration(duration)}</output>}
      </span>
      <b>{name}</b>
      <small>{state}</small>
    </button>
  );
});

function tooltipOf({ name, kind, width, height, duration, fps }: MediaItem): string {
  const size = width ? `${width} × ${height}` : "";
  // Facts that are empty, zero or not known drop out, so no stray dots are left between the
  // others. The rate is rounded to three places: 30000/1001 reads as 29.97.
  const facts =
    kind === "image"
      ? size
      : [formatDuration(duration), size, fps && `${Math.round(fps * 1000) / 1000} fps`]
          .filter(Boolean)
          .join(" · ");
  return `${name}\n${facts}\nDouble-click to preview, drag to the timeline`;
}

function Face({ media }: { readonly media: MediaItem }) {
  if (media.kind === "audio") return <Icon name="waveform" size={20} />;
  if (media.kind === "image")
    return <img src={addressOf(media)} alt="" loading="lazy" decoding="async" draggable={false} />;
  // A third of the way in, but at most one second: a film of 2.4 seconds shows its picture at 0.8,
  // one of 10 seconds at 1.
  return <FilmPicture media={media} seconds={Math.min(1, media.duration / 3)} />;
}
