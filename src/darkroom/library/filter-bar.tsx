/*
 * Lets the user narrow, sort and resize what the library shows. The controls hold no values of
 * their own: each reads the library's state and writes its change back there, as a partial filter,
 * as the thumbnail size or as the auto-advance setting. In a narrow window the labels and
 * auto-advance move into a menu, built from the same two components.
 */
import { CheckBox, Popover, Select, Slider, TextField, usePageNarrowerThan } from "../../kit/index.ts";
import { LabelSwatches } from "../parts/labels.tsx";
import type { LibraryFilter } from "./filter.ts";
import { useLibrary, useLibraryState } from "./use-library.ts";
import "./filter-bar.css";

/**
 * The place in the list is the lowest rating let through: "★★★ & up" stands at 3, becomes the
 * value "3" for the Select, and is turned back into the number 3 on change.
 */
const ratings = ["Any", "★ & up", "★★ & up", "★★★ & up", "★★★★ & up", "★★★★★"].map((label, rating) => ({
  value: String(rating),
  label,
}));

/**
 * The values are those of LibraryFilter's flag, and as const keeps them literal so that they fit
 * the typed Select. "unflagged" finds the photos that have no flag at all.
 */
const flags = [
  { value: "any", label: "Any" },
  { value: "pick", label: "Picks" },
  { value: "unflagged", label: "Unflagged" },
  { value: "reject", label: "Rejected" },
] as const;

/**
 * Each value needs a comparison of the same name among the orders in filter.ts.
 */
const sorts = [
  { value: "added", label: "Date added" },
  { value: "taken", label: "Capture date" },
  { value: "name", label: "Name" },
  { value: "rating", label: "Rating" },
] as const;

/** Below this width of the window what is used least goes into a menu (pixels). */
const roomy = 1440;

export function FilterBar() {
  const library = useLibrary();
  const filter = useLibraryState((state) => state.filter);
  const size = useLibraryState((state) => state.thumbSize);
  // Decides only where Labels and Advance are placed. As both read the state themselves, they need
  // nothing passed down in either place.
  const narrow = usePageNarrowerThan(roomy);
  return (
    <div className="filter-bar" role="toolbar" aria-label="Filters">
      <TextField
        label="Search"
        type="search"
        icon="search"
        placeholder="Search names, keywords, camera…"
        value={filter.search}
        onChange={(search) => library.setFilter({ search })}
      />
      <Select
        showLabel
        label="Rating"
        value={String(filter.minRating)}
        options={ratings}
        onChange={(rating) => library.setFilter({ minRating: Number(rating) })}
      />
      <Select<LibraryFilter["flag"]>
        showLabel
        label="Flag"
        value={filter.flag}
        options={flags}
        onChange={(flag) => library.setFilter({ flag })}
      />
      {!narrow && <Labels />}
      <span className="vm3-grow" />
      <Select<LibraryFilter["sort"]>
        showLabel
        label="Sort"
        value={filter.sort}
        options={sorts}
        onChange={(sort) => library.setFilter({ sort })}
      />
      <Slider
        bare
        label="Thumbnail size"
        title="Thumbnail size"
        min={110}
        max={300}
        value={size}
        onChange={(thumbSize) => library.state.patch({ thumbSize })}
      />
      {narrow ? (
        <Popover iconOnly icon="more" label="More filters" className="right">
          {() => (
            <div className="more-filters">
              <Labels />
              <Advance />
            </div>
          )}
        </Popover>
      ) : (
        <Advance />
      )}
    </div>
  );
}

/**
 * "any" is no colour, so the swatches get null for it and none of them is given as chosen; the
 * button "All" is marked instead.
 */
function Labels() {
  const library = useLibrary();
  const label = useLibraryState((state) => state.filter.label);
  return (
    <span className="labels" role="group" aria-label="Label">
      <button
        type="button"
        className={label === "any" ? "active" : ""}
        title="Any label"
        onClick={() => library.setFilter({ label: "any" })}
      >
        All
      </button>
      <LabelSwatches
        value={label === "any" ? null : label}
        onPick={(next) => library.setFilter({ label: next })}
      />
    </span>
  );
}

/**
 * Auto-advance lies beside the filter in the state and is not part of it. setAdvance is handed
 * over as a bare function, so it must work without being called on the library.
 */
function Advance() {
  const library = useLibrary();
  const advance = useLibraryState((state) => state.advance);
  return (
    <CheckBox
      label="Auto-advance"
      title="After a rating or flag, go straight to the next photo"
      checked={advance}
      onChange={library.setAdvance}
    />
  );
}
