import type { GestureCalls } from "../feel/gesture.ts";
import { NumberField } from "../fields/number-field.tsx";
import { Slider } from "../fields/slider.tsx";
import { KeyframeDiamond, type KeyframeDiamondProps } from "./keyframe-diamond.tsx";
import "./keyframed-slider.css";

export interface KeyframedSliderProps extends GestureCalls {
  readonly label: string;
  readonly value: number;
  readonly onChange: (value: number) => void;
  readonly min: number;
  readonly max: number;
  readonly step?: number;
  /** What a double-click goes back to */
  readonly reset?: number | undefined;
  /** "px", "%", "°" */
  readonly unit?: string | undefined;
  /** Decimals of the number; without them as many as the step has */
  readonly digits?: number | undefined;
  /** For values that can move; without them the place stays empty, so that all rows stand in line. */
  readonly keys?: KeyframeDiamondProps | undefined;
  /** Colours along the line, as a CSS gradient */
  readonly gradient?: string | undefined;
  readonly disabled?: boolean | undefined;
  readonly mixed?: boolean | undefined;
  readonly title?: string | undefined;
}

/** A line of an inspector: the name, the value to feel for, the number to set, and its keyframes */
export function KeyframedSlider(props: KeyframedSliderProps) {
  const { label, value, onChange, min, max, step = 0.01, reset, unit, digits, keys, gradient } = props;
  const { disabled = false, mixed = false, title, onStart, onEnd } = props;
  const shared = { label, value, onChange, min, max, step, disabled, mixed, onStart, onEnd };
  const goBack = () => {
    if (reset === undefined || disabled || value === reset) return;
    onStart?.();
    onChange(reset);
    onEnd?.();
  };
  return (
    <div className={`vm3-keyed ${disabled ? "off" : ""}`}>
      <span
        title={title ?? (reset === undefined ? undefined : "Double-click to reset")}
        onDoubleClick={goBack}
      >
        {label}
      </span>
      <Slider
        {...shared}
        bare
        centre={min < 0 && max > 0 ? 0 : undefined}
        reset={reset}
        gradient={gradient}
      />
      <NumberField {...shared} bare reset={reset} suffix={unit} precision={digits ?? decimalsOf(step)} />
      {keys && <KeyframeDiamond {...keys} disabled={disabled || keys.disabled} />}
    </div>
  );
}

const decimalsOf = (step: number): number => (step >= 1 ? 0 : step >= 0.1 ? 1 : step >= 0.01 ? 2 : 3);
