/*
 * Lines up the gradable clips as numbered buttons and marks the one that is being graded. The
 * strip reads clips, media and frame rate from the project, but the active id from the grading, so
 * it must stand inside a GradingScope. A click selects a clip and moves the player to its middle,
 * and a tile that becomes active scrolls itself into view.
 */
import { memo, useEffect, useRef } from "react";
import { Icon } from "../../../kit/index.ts";
import { sourceTimeAt } from "../../model/evaluation/clip-values.ts";
import type { KivoClip } from "../../model/records/clip.ts";
import type { MediaItem } from "../../model/records/media.ts";
import { useKivo, useProject } from "../editor/context.ts";
import { FilmPicture } from "../editor/film-picture.tsx";
import { gradableClips, middleOf } from "../editor/graded-clip.ts";
import { useGraded } from "./grading.ts";

/** All that can be graded, as it follows one another in the film */
export function ClipStrip() {
  const clips = useProject(gradableClips);
  const media = useProject((project) => project.media);
  const fps = useProject((project) => project.fps);
  const current = useGraded(({ clip }) => clip?.id);
  return (
    <nav
      className="clip-strip"
      aria-label="Clips"
      onWheel={({ currentTarget, deltaX, deltaY }) => {
        // Turns an upright wheel into sideways scrolling. A device that already reports sideways
        // movement is left to the browser, or the strip would move twice.
        if (!deltaX) currentTarget.scrollLeft += deltaY;
      }}
    >
      {!clips.length && <p>Clips on the timeline appear here.</p>}
      {clips.map((clip, at) => (
        <Tile
          key={clip.id}
          clip={clip}
          number={at + 1}
          media={media.find(({ id }) => id === clip.media)}
          fps={fps}
          active={clip.id === current}
        />
      ))}
    </nav>
  );
}

interface TileProps {
  readonly clip: KivoClip;
  readonly number: number;
  readonly media: MediaItem | undefined;
  readonly fps: number;
  readonly active: boolean;
}

/**
 * Memoised, so a tile whose clip, media and other props are the same objects as before is not
 * rendered again when its neighbours change.
 */
const Tile = memo(function Tile({ clip, number, media, fps, active }: TileProps) {
  const { player, select } = useKivo();
  const tile = useRef<HTMLButtonElement>(null);
  // Pads to two digits: 7 becomes 07, while 120 stays as it is.
  const name = `${String(number).padStart(2, "0")} · ${clip.name}`;
  const middle = middleOf(clip);
  useEffect(() => {
    // The button exists by the time an effect runs. "nearest" leaves the strip still if the tile
    // is already in full view.
    if (active) tile.current!.scrollIntoView({ block: "nearest", inline: "nearest" });
  }, [active]);
  return (
    <button
      type="button"
      ref={tile}
      className={active ? "active" : ""}
      aria-pressed={active}
      title={name}
      onClick={() => {
        select([clip.id]);
        player.seek(middle);
      }}
    >
      <span>
        {clip.kind === "adjustment" || !media || media.missing ? (
          <Icon name={clip.kind === "adjustment" ? "adjust" : "image"} size={16} />
        ) : (
          <FilmPicture media={media} seconds={sourceTimeAt(clip, middle, fps, media)} />
        )}
        {clip.grade && !clip.grade.bypass && <i />}
      </span>
      {name}
    </button>
  );
});
