/*
 * Lays the filtered photos out as a selectable grid in which a virtual list works with rows, not
 * with single photos. The measured width and the chosen thumbnail size give the number of columns,
 * and from that follow the number of rows, the slice of photos in each row and the row to reveal
 * when the anchor moves. Cells pass clicks, double-clicks and right-clicks to the library and can
 * be dragged as a list of ids.
 */
import { memo, useEffect, useLayoutEffect, useMemo, useRef, useState } from "react";
import { useLatest } from "../../kit/feel/gesture.ts";
import { VirtualList, type VirtualListHandle } from "../../kit/index.ts";
import type { PhotoRecord } from "../../photo/library/photo-record.ts";
import { LabelDot } from "../parts/labels.tsx";
import { Shot } from "../parts/shot.tsx";
import { CellStars } from "../parts/stars.tsx";
import { photosDragType } from "./drag-type.ts";
import { useLibrary, useLibraryState } from "./use-library.ts";
import "./grid.css";

/** Height of a photo's place by the width of its column */
const share = 0.72;
/** What a cell needs beside that: air, the line of words, the gap to the next row (pixels) */
const beside = 40;
const gap = 4;

/** All photos that the filter lets through, in rows of equal cells */
export function Grid() {
  const library = useLibrary();
  const photos = useLibraryState((state) => library.visible(state));
  // Also sets the row height: a size of 180 gives 130 for the picture and 40 beside it, so 170
  // pixels.
  const size = useLibraryState((state) => state.thumbSize);
  const selection = useLibraryState((state) => state.selection);
  const active = useLibraryState((state) => library.active(state)?.id);
  const anchor = useLibraryState((state) => state.anchor);
  // A set, because each cell drawn asks whether its photo is selected.
  const selected = useMemo(() => new Set(selection), [selection]);
  const list = useRef<VirtualListHandle>(null);
  const [width, setWidth] = useState(0);
  // One gap is taken off the width and each column counts with its own: 1000 pixels at size 180
  // give 996 / 184, so 5 columns. Before the first measurement the result would be negative; the
  // minimum of 1 also keeps the divisions by columns valid.
  const columns = Math.max(1, Math.floor((width - gap) / (size + gap)));

  useLayoutEffect(() => {
    const { element } = list.current!;
    const watch = new ResizeObserver(() => setWidth(element.clientWidth));
    watch.observe(element);
    // Measured at once, before the browser paints, so that the grid does not first appear in a
    // single column.
    setWidth(element.clientWidth);
    return () => watch.disconnect();
  }, []);

  // Lets the effect below use the current photos and columns without depending on them; otherwise
  // each new filter or width would pull the view back to the anchor.
  const latest = useLatest({ photos, columns });
  useEffect(() => {
    const at = latest.current.photos.findIndex(({ id }) => id === anchor);
    // The row is the photo's place divided by the columns: place 13 in 5 columns lies in row 2,
    // counted from 0. An anchor that the filter hides reveals nothing.
    if (at >= 0) list.current?.reveal(Math.floor(at / latest.current.columns));
  }, [anchor, latest]);

  return (
    <VirtualList
      ref={list}
      className="photo-grid"
      role="listbox"
      aria-label="Photos"
      aria-multiselectable
      count={Math.ceil(photos.length / columns)}
      rowHeight={Math.round(share * size) + beside}
      onClick={({ target }) => {
        // Clicks inside a cell bubble up to here as well; only those on the empty space between or
        // below the cells clear the selection.
        if (!(target as Element).closest(".cell")) library.clearSelection();
      }}
      row={(row) => (
        <div className="row" style={{ gridTemplateColumns: `repeat(${columns}, minmax(0, 1fr))` }}>
          {photos.slice(row * columns, (row + 1) * columns).map((photo) => (
            <Cell
              key={photo.id}
              photo={photo}
              selected={selected.has(photo.id)}
              active={photo.id === active}
            />
          ))}
        </div>
      )}
    />
  );
}

interface CellProps {
  readonly photo: PhotoRecord;
  readonly selected: boolean;
  /** The one that keys and panel speak of */
  readonly active: boolean;
}

/**
 * A right-click on a selected cell leaves the selection alone, so that several photos stay chosen;
 * on another cell it first selects that one. Dragging follows the same line: a selected cell takes
 * the chosen photos along, another goes by itself.
 */
const Cell = memo(function Cell({ photo, selected, active }: CellProps) {
  const library = useLibrary();
  const { id, name, label, flag } = photo;
  const marks = [selected && "selected", active && "active", flag === "reject" && "rejected"];
  return (
    // biome-ignore lint/a11y/useKeyWithClickEvents: the Darkroom's own keys do the same
    <div
      className={`cell ${marks.filter(Boolean).join(" ")}`}
      role="option"
      tabIndex={-1}
      aria-selected={selected}
      aria-label={name}
      draggable
      onClick={({ shiftKey, ctrlKey, metaKey }) =>
        library.select(id, { range: shiftKey, beside: ctrlKey || metaKey })
      }
      onDoubleClick={() => library.openLoupe(id)}
      onContextMenu={() => selected || library.selectOnly(id)}
      onDragStart={({ dataTransfer }) => {
        // Those that the filter hides stay where they are.
        const ids = selected ? library.chosen().map((each) => each.id) : [id];
        dataTransfer.setData(photosDragType, ids.join(","));
        dataTransfer.effectAllowed = "copy";
      }}
    >
      <span className="place">
        <Shot photo={photo} />
      </span>
      <span className="caption">
        <CellStars photo={photo} />
        <LabelDot label={label} />
        <span>{name}</span>
      </span>
    </div>
  );
});
