import type { Layer } from "../../design/records/index.ts";
import { useLayers } from "../inspector/use-layers.ts";
import { PhotoAdjustments } from "./photo-adjustments.tsx";

const usual = { adjustments: undefined } as const;

interface LayerAdjustmentsProps {
  readonly fits: (layer: Layer) => boolean;
}

/** The adjustments of the selected layers of a kind */
export function LayerAdjustments({ fits }: LayerAdjustmentsProps) {
  const { values, set, gesture } = useLayers(fits, usual);
  return (
    <PhotoAdjustments
      adjustments={values.adjustments}
      onEdit={(edit) => set(({ adjustments }) => ({ adjustments: edit(adjustments) }))}
      {...gesture}
    />
  );
}
