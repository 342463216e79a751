/*
 * Accompanies the gradient tool with controls for type, direction of the stops and return to a
 * solid fill, plus a hint on dragging. The controls need a single layer that takes a gradient and
 * already has one; otherwise only the hint remains, worded according to whether there is such a
 * layer. Changes derive a new gradient from the old one and go through the layer hook.
 */
import type { CSSProperties } from "react";
import { singleLayer } from "../../../canvas/editor/selectors.ts";
import { useEditorState } from "../../../canvas/editor/use-editor.ts";
import type { Gradient, Layer } from "../../../design/records/index.ts";
import { Button, SegmentedControl } from "../../../kit/index.ts";
import { reversed, stripOf } from "../../../pickers/fill-editor/gradient-edits.ts";
import type { InspectorSection } from "../section.ts";
import { useLayers } from "../use-layers.ts";

export const gradientToolSection: InspectorSection = {
  id: "tool-gradient",
  title: "Gradient",
  shows: ({ tool }) => tool === "gradient",
  Body: GradientTool,
};

/**
 * Used twice, for the hint's target and for the layers the hook edits, so a kind added here gains
 * both.
 */
const takesGradient = ({ kind }: Layer) => kind === "shape" || kind === "vector" || kind === "text";

const types = [
  { value: "linear", label: "Linear" },
  { value: "radial", label: "Radial" },
] as const;

function GradientTool() {
  // Needs exactly one suitable layer. With several shapes selected it is false, and the controls
  // stay hidden even if the shapes have gradients.
  const target = useEditorState((state) => {
    const layer = singleLayer(state);
    return layer !== null && takesGradient(layer);
  });
  const { values, set } = useLayers(takesGradient, { fillGradient: undefined });
  const gradient = target ? values.fillGradient : undefined;
  // Edits an existing gradient and never creates one: a layer without a gradient gets an empty
  // patch. Type changes spread the old gradient, so its angle and stops survive a switch from
  // linear to radial and back.
  const change = (edit: (gradient: Gradient) => Gradient) =>
    set(({ fillGradient }) => (fillGradient ? { fillGradient: edit(fillGradient) } : {}));
  return (
    <>
      {gradient && (
        <>
          <SegmentedControl
            label="Gradient type"
            value={gradient.type}
            options={types}
            onChange={(type) => change((old) => ({ ...old, type }))}
          />
          <div
            className="vm3-gradient-strip"
            style={{ "--strip": stripOf(gradient.stops) } as CSSProperties}
          />
          <div className="vm3-chips">
            <Button kind="quiet" onClick={() => change(reversed)}>
              Reverse
            </Button>
            <Button kind="quiet" onClick={() => set({ fillGradient: undefined })}>
              Back to solid
            </Button>
          </div>
        </>
      )}
      <p className="vm3-hint">
        {target
          ? "Drag across it to set the direction. Drag the stops on the line, double-click the line to add one, click a stop to change its colour, drag a stop away to remove it. Hold Shift to snap to 45°, Alt for a radial gradient."
          : "Drag across a shape, text or path to fill it with a gradient — or across empty artboard for the background."}
      </p>
    </>
  );
}
