/*
 * Two sections wrap the same adjustment controls: one for a single picture that is not a paint
 * layer, the other for an adjustment layer. Each passes the controls its own predicate for the
 * layers they fit.
 */
import { LayerAdjustments } from "../../photo/layer-adjustments.tsx";
import { type InspectorSection, isAdjustment, isPicture } from "../section.ts";

export const photoAdjustmentsSection: InspectorSection = {
  id: "adjust",
  title: "Photo adjustments",
  shows: ({ single, asIs }) => single?.kind === "image" && !single.paint && !asIs,
  Body: () => <LayerAdjustments fits={isPicture} />,
};

export const adjustmentLayerSection: InspectorSection = {
  id: "adjust-layer",
  title: "Adjustments",
  shows: ({ lead }) => lead?.kind === "adjust",
  Body: () => (
    <>
      <p className="vm3-hint">
        Changes everything beneath this layer on the artboard. Resize its box to grade only part of the
        design; turn on clipping to grade just the layer below.
      </p>
      <LayerAdjustments fits={isAdjustment} />
    </>
  ),
};
