import type { CSSProperties } from "react";
import type { Gradient } from "../../design/records/index.ts";
import {
  Button,
  ColourField,
  type GestureCalls,
  IconButton,
  isNoColour,
  SegmentedControl,
  Slider,
} from "../../kit/index.ts";
import {
  type FillType,
  fillTypeOf,
  gradientOfType,
  leastStops,
  mostStops,
  reversed,
  solidColour,
  stripOf,
  turned,
  withNewStop,
  withoutStop,
  withStop,
} from "./gradient-edits.ts";
import "./fill-editor.css";

interface FillEditorProps extends GestureCalls {
  readonly label: string;
  /** A colour, or "none", "transparent" or nothing */
  readonly colour: string;
  readonly gradient?: Gradient | null | undefined;
  readonly allowNone?: boolean;
  /** The selected things differ; the fill shown is the first one's. */
  readonly mixed?: boolean;
  readonly swatches?: readonly string[];
  /** A gradient runs from one end to the other: no stops between them, and none moves. */
  readonly twoColours?: boolean;
  /** There is always a gradient: one colour is not offered. */
  readonly onlyGradient?: boolean;
  readonly onColour: (colour: string) => void;
  /** Called with nothing to clear the gradient */
  readonly onGradient: (gradient?: Gradient) => void;
}

/** Every fill of the editor is set with this: none, one colour, or a gradient of two to four stops. */
export function FillEditor(props: FillEditorProps) {
  const { label, colour, gradient, allowNone, onlyGradient, mixed, swatches, onColour, onGradient } = props;
  const { onStart, onEnd } = props;
  const type = fillTypeOf(colour, gradient);
  const step = (edit: () => void) => {
    onStart?.();
    edit();
    onEnd?.();
  };

  const setType = (next: FillType) => {
    if (next === type && !mixed) return;
    step(() => {
      if (next === "linear" || next === "radial") return onGradient(gradientOfType(next, colour, gradient));
      onGradient();
      if (next === "none") onColour("none");
      else if (isNoColour(colour)) onColour(gradient?.stops[0]?.color ?? solidColour);
    });
  };

  return (
    <div className="vm3-fill-editor">
      <SegmentedControl
        label={`${label} type`}
        value={type}
        onChange={setType}
        options={fillTypes.filter(
          ({ value }) => (allowNone || value !== "none") && !(onlyGradient && value === "solid"),
        )}
      />
      {type === "solid" && (
        <ColourField
          label={label}
          value={colour || "#ffffff"}
          allowNone={allowNone}
          mixed={mixed}
          swatches={swatches}
          onChange={onColour}
          onStart={onStart}
          onEnd={onEnd}
        />
      )}
      {gradient && <GradientEditor {...props} gradient={gradient} step={step} />}
    </div>
  );
}

const fillTypes: readonly { value: FillType; label: string }[] = [
  { value: "none", label: "None" },
  { value: "solid", label: "Solid" },
  { value: "linear", label: "Linear" },
  { value: "radial", label: "Radial" },
];

interface GradientEditorProps extends FillEditorProps {
  readonly gradient: Gradient;
  readonly step: (edit: () => void) => void;
}

function GradientEditor(props: GradientEditorProps) {
  const { gradient, swatches, twoColours, onGradient, onStart, onEnd, step } = props;
  const { stops } = gradient;
  return (
    <>
      <div className="vm3-gradient-strip" style={{ "--strip": stripOf(stops) } as CSSProperties}>
        {stops.map((stop, index) => (
          <i key={index} style={{ "--x": `${stop.offset * 100}%` } as CSSProperties} />
        ))}
      </div>
      {stops.map((stop, index) => (
        <div className="vm3-two vm3-stop" key={index}>
          <ColourField
            label={`Stop ${index + 1}`}
            value={stop.color}
            swatches={swatches}
            onChange={(color) => onGradient(withStop(gradient, index, { color }))}
            onStart={onStart}
            onEnd={onEnd}
          />
          {!twoColours && (
            <div>
              <Slider
                label="At"
                min={0}
                max={100}
                value={Math.round(stop.offset * 100)}
                format={(value) => `${value}%`}
                onChange={(value) => onGradient(withStop(gradient, index, { offset: value / 100 }))}
                onStart={onStart}
                onEnd={onEnd}
              />
              {stops.length > leastStops && (
                <IconButton
                  small
                  icon="close"
                  size={12}
                  label="Remove stop"
                  onClick={() => step(() => onGradient(withoutStop(gradient, index)))}
                />
              )}
            </div>
          )}
        </div>
      ))}
      <div className="vm3-two">
        <div className="vm3-chips">
          {stops.length < mostStops && !twoColours && (
            <Button kind="quiet" icon="plus" onClick={() => step(() => onGradient(withNewStop(gradient)))}>
              Stop
            </Button>
          )}
          <Button kind="quiet" onClick={() => step(() => onGradient(reversed(gradient)))}>
            Reverse
          </Button>
        </div>
        {gradient.type === "linear" && (
          <Slider
            label="Angle"
            min={0}
            max={360}
            value={Math.round(gradient.angle)}
            format={(value) => `${value}°`}
            onChange={(angle) => onGradient(turned(gradient, angle))}
            onStart={onStart}
            onEnd={onEnd}
          />
        )}
      </div>
      {gradient.from && (
        <p className="vm3-hint">
          Set on the canvas with the Gradient tool (G) — drag its stops there, or use the angle to start over.
        </p>
      )}
    </>
  );
}
