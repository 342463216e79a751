/*
 * Shows the filter catalogue by group, with each filter drawn on the current sample picture. A
 * pick passes only the kind to onPick; making the filter is left to the caller.
 */
import { useMemo } from "react";
import type { FilterKind } from "../../design/records/index.ts";
import { LookGrid } from "../../pickers/parts/look-grid.tsx";
import { Part } from "../../pickers/parts/part.tsx";
import { createFilter, filterCatalogue, filterCategories } from "../../render/photo/filter-catalogue.ts";
import { gradedSample, usePhotoSample } from "../photo/photo-sample.ts";
import { firstTable } from "./colour-table.tsx";
import "./filter-picker.css";

/** All filters by group, each shown on the picture at hand. */
export function FilterPicker({ onPick }: { readonly onPick: (kind: FilterKind) => void }) {
  const sample = usePhotoSample();
  // The groups follow the order of filterCategories, and are built again only for a new sample.
  const groups = useMemo(
    () =>
      filterCategories.map((group) => ({
        group,
        looks: filterCatalogue
          .filter((info) => info.group === group)
          .map(({ kind, name, note }) => ({
            id: kind,
            name,
            title: note,
            draw: () => {
              // FilterStack adds the same first table to a new "lut" filter, so the preview
              // matches what a pick puts in. Change both together.
              const filter = { ...createFilter(kind), ...(kind === "lut" && firstTable) };
              return gradedSample(sample, { filters: [filter] });
            },
          })),
      })),
    [sample],
  );
  return (
    <div className="vm3-filter-picker">
      {groups.map(({ group, looks }) => (
        <Part key={group} title={group}>
          <LookGrid label={group} looks={looks} onPick={(id) => onPick(id as FilterKind)} />
        </Part>
      ))}
    </div>
  );
}
