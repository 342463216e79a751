import type { Layer } from "../../design/records/index.ts";
import { useLayers } from "../inspector/use-layers.ts";
import { PhotoAdjustments } from "./photo-adjustments.tsx";

const usual = { adjustments: undefined } as const;

/** The adjustments of the selected layers of a kind */
export function LayerAdjustments({ fits }: { readonly fits: (layer: Layer) => boolean }) {
  const { values, set, gesture } = useLayers(fits, usual);
  return (
    <PhotoAdjustments
      adjustments={values.adjustments}
      onEdit={(edit) => set(({ adjustments }) => ({ adjustments: edit(adjustments) }))}
      {...gesture}
    />
  );
}
