import { type Ref, useLayoutEffect, useState } from "react";
import { isBefore } from "../../model/operations/edges.ts";
import { clipEnd, type KivoClip } from "../../model/records/clip.ts";
import type { KivoTrack } from "../../model/records/project.ts";
import { useEditorState, useProject } from "../editor/context.ts";
import { ClipView } from "./clips/clip-view.tsx";
import { CutView } from "./clips/cut-view.tsx";
import { dragLeave, dragOver, drop } from "./drops.ts";
import { HandMarks } from "./hand/hand-marks.tsx";
import { useHand } from "./hand/use-hand.ts";
import "./lanes.css";
import { MarkedRange } from "./ruler.tsx";
import { useView } from "./view/board.ts";
import { lanesWidth, type Rows } from "./view/geometry.ts";
import { Needle } from "./view/needle.tsx";
import { useRows, useRowsInView } from "./view/rows.ts";

export function Lanes({ ref }: { readonly ref: Ref<HTMLDivElement> }) {
  const hand = useHand();
  const rows = useRows();
  const tool = useEditorState((state) => state.tool);
  const [ppf, visible, height] = useView((view) => [view.ppf, view.width, view.height]);
  const width = useProject((project) => lanesWidth(project, ppf, visible));
  return (
    <div
      ref={ref}
      className={`lanes ${tool}`}
      role="group"
      aria-label="Clips"
      // biome-ignore lint/a11y/noNoninteractiveTabindex: the arrows choose clips there
      tabIndex={0}
      // After a press the arrows move the playhead.
      onPointerDown={({ currentTarget }) => currentTarget.blur()}
      onFocus={({ currentTarget }) => !currentTarget.matches(":focus-visible") && currentTarget.blur()}
      style={{ width, height: Math.max(rows.height, height) }}
      onDragOver={(event) => dragOver(hand, event.currentTarget, event)}
      onDragLeave={(event) => dragLeave(hand, event.currentTarget, event)}
      onDrop={(event) => drop(hand, event.currentTarget, event)}
    >
      {rows.list.map(({ track, y, height: high }) => (
        <i
          key={track.id}
          className={`lane ${track.kind} ${track.locked ? "locked" : ""}`}
          style={{ top: y, height: high }}
        />
      ))}
      <MarkedRange />
      <Clips rows={rows} />
      <HandMarks />
      <Needle />
    </div>
  );
}

/** Pixels by which clips are built before they scroll into view, and the steps in which that is looked at */
const [ahead, step] = [300, 100] as const;

/** Only those near the visible part are built. */
function Clips({ rows }: { readonly rows: Rows }) {
  const [ppf, left, right, reached] = useView(({ x, width, ppf: zoom }) => [
    zoom,
    Math.floor(x / step) * step,
    Math.ceil((x + width) / step) * step,
    // None while the timeline stands at its start: there every frame of the page costs less.
    Math.ceil(x / step) * step,
  ]);
  const [from, to] = [(left - ahead) / ppf, (right + ahead) / ppf];
  const inView = new Set(useRowsInView(rows).map(({ track }) => track.id));
  const clips = useProject((project) => project.clips);
  const media = useProject((project) => project.media);
  const fps = useProject((project) => project.fps);
  const selection = useEditorState((state) => state.selection);
  const selectedCut = useEditorState((state) => state.selectedTransition);
  const [elements] = useState(() => new Map<string, HTMLElement>());
  const files = new Map(media.map((item) => [item.id, item]));
  const dimmed = dimmedTracks(rows.list.map(({ track }) => track));
  const near = clips
    .filter((clip) => clip.start < to && clipEnd(clip) > from && inView.has(clip.track))
    // Edits reorder the clips; elements that keep their order needn't be moved about.
    .sort((a, b) => (a.id < b.id ? -1 : 1));
  useLayoutEffect(() => {
    for (const { id, start } of near) {
      const element = elements.get(id);
      if (element) element.style.left = `${start * ppf}px`;
    }
  });
  const covering = coveringClips(near);
  // One flat list: lists within it would go by their number, and a clip that comes would build all behind it anew.
  return near.flatMap((clip) => {
    const row = rows.byTrack.get(clip.track);
    if (!row) return [];
    const place = { top: row.y, height: row.height, ppf, fps };
    const { transIn } = clip;
    return [
      <ClipView
        key={clip.id}
        clip={clip}
        media={clip.media === undefined ? undefined : files.get(clip.media)}
        selected={selection.has(clip.id)}
        dim={dimmed.has(clip.track)}
        covering={covering.has(clip)}
        reachesIn={clip.start * ppf < reached}
        elements={elements}
        {...place}
      />,
      transIn && (
        <CutView
          key={`${clip.id} cut`}
          clip={clip.id}
          type={transIn.type}
          at={clip.start}
          length={transIn.length}
          selected={clip.id === selectedCut}
          {...place}
        />
      ),
    ];
  });
}

/**
 * Those that begin before an earlier clip of their track ends: a slowed clip may reach over the next one, which then
 * lies above it, as it does in the film.
 */
function coveringClips(clips: readonly KivoClip[]): ReadonlySet<KivoClip> {
  const ends = new Map<string, number>();
  const covering = new Set<KivoClip>();
  for (const clip of clips.toSorted((a, b) => a.start - b.start)) {
    const end = ends.get(clip.track) ?? 0;
    if (isBefore(clip.start, end)) covering.add(clip);
    ends.set(clip.track, Math.max(end, clipEnd(clip)));
  }
  return covering;
}

/** Hidden tracks, and sound that isn't heard */
function dimmedTracks(tracks: readonly KivoTrack[]): ReadonlySet<string> {
  const isSoloed = tracks.some((track) => track.kind === "audio" && track.solo);
  const isDim = ({ kind, hidden, muted, solo }: KivoTrack) =>
    kind === "video" ? hidden : muted || (isSoloed && !solo);
  return new Set(tracks.filter(isDim).map(({ id }) => id));
}
