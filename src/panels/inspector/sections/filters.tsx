/*
 * Three sections share one filter stack: for a picture, for other single layers, and for an
 * adjustment layer. They differ in when they show and in the predicate that picks the layers to
 * edit.
 */
import type { Layer } from "../../../design/records/index.ts";
import { FilterStack } from "../../filters/filter-stack.tsx";
import { type Inspected, type InspectorSection, isAdjustment } from "../section.ts";
import { useLayers } from "../use-layers.ts";

const has = ({ lead }: Inspected) => !!lead?.filters?.length;

const takesFilters = (layer: Layer) => !isAdjustment(layer);

export const pictureFiltersSection: InspectorSection = {
  id: "filters",
  title: "Filters",
  shows: ({ single, asIs }) => single?.kind === "image" && !asIs,
  opens: has,
  Body: () => <Filters fits={takesFilters} />,
};

/**
 * Takes title, opening rule and body from the picture section. Its own id keeps the two apart, and
 * leaving out images means they never show together.
 */
export const layerFiltersSection: InspectorSection = {
  ...pictureFiltersSection,
  id: "layer-filters",
  shows: ({ single, asIs }) =>
    single !== undefined && !["adjust", "image", "group"].includes(single.kind) && !asIs,
};

export const filtersBelowSection: InspectorSection = {
  id: "adjust-filters",
  title: "Filters on everything below",
  shows: ({ lead }) => lead?.kind === "adjust",
  opens: has,
  Body: () => <Filters fits={isAdjustment} />,
};

const usual = { filters: [] } as const;

function Filters({ fits }: { readonly fits: (layer: Layer) => boolean }) {
  const { values, set, gesture } = useLayers(fits, usual);
  return (
    <FilterStack
      filters={values.filters}
      onEdit={(edit) =>
        set(({ filters = [] }) => {
          // An emptied list is stored as undefined, so a layer without filters looks the same
          // whether or not it once had some.
          const next = edit(filters);
          return { filters: next.length ? next : undefined };
        })
      }
      {...gesture}
    />
  );
}
