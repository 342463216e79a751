import { type CSSProperties, type KeyboardEvent, useRef } from "react";
import { clamp, roundTo } from "../../base/maths.ts";
import { type GestureCalls, useGesture, useLiveValue } from "../feel/gesture.ts";
import { useHold } from "../feel/hold.ts";
import { mixedTitle } from "./mixed.ts";
import "./slider.css";

export interface SliderProps extends GestureCalls {
  readonly label: string;
  readonly value: number;
  readonly min: number;
  readonly max: number;
  readonly step?: number;
  readonly onChange: (value: number) => void;
  /** The read-out; without it the value with at most two decimals */
  readonly format?: (value: number) => string;
  /** Where the lit stretch begins, and what a double-click goes back to */
  readonly centre?: number;
  readonly disabled?: boolean;
  readonly mixed?: boolean;
  readonly title?: string;
  readonly hideLabel?: boolean;
}

/** The hairline with a needle on it; the whole row can be pressed. */
export function Slider(props: SliderProps) {
  const { label, value, min, max, step = 1, onChange, centre, disabled, mixed, title, hideLabel } = props;
  const { format = (shown: number) => String(roundTo(shown, 2)) } = props;
  const gesture = useGesture(props);
  const live = useLiveValue(value);
  const before = useRef(value);
  const hold = useHold({ onBack: () => report(before.current), onEnd: finish });

  function report(next: number) {
    if (Object.is(next, live.shown)) return;
    gesture.begin();
    live.show(next);
    onChange(next);
  }
  function finish() {
    gesture.end();
    live.release();
  }

  const press = (event: KeyboardEvent) => {
    const way = { ArrowUp: 1, ArrowRight: 1, ArrowDown: -1, ArrowLeft: -1 }[event.key];
    if (!way || !event.shiftKey) return;
    event.preventDefault();
    report(clamp(Number((live.shown + way * 10 * step).toPrecision(12)), min, max));
  };
  const reset = () => {
    if (centre === undefined || disabled) return;
    report(centre);
    finish();
  };

  return (
    <label
      className={`vm3-slider ${disabled ? "off" : ""} ${mixed ? "mixed" : ""}`}
      title={
        mixed ? mixedTitle(label) : (title ?? (centre === undefined ? undefined : "Double-click to reset"))
      }
      onDoubleClick={reset}
    >
      <span>
        {!hideLabel && label}
        <output>{format(live.shown)}</output>
      </span>
      <input
        type="range"
        aria-label={label}
        aria-valuetext={format(live.shown)}
        min={min}
        max={max}
        step={step}
        disabled={disabled}
        value={live.shown}
        style={fillOf(live.shown, centre ?? min, min, max)}
        onPointerDown={() => {
          before.current = live.shown;
          hold.begin();
        }}
        onChange={(event) => hold.state !== "dropped" && report(Number(event.currentTarget.value))}
        onKeyDown={press}
        onKeyUp={finish}
        onBlur={finish}
      />
    </label>
  );
}

/** The lit stretch of the line, between the origin and the value */
function fillOf(value: number, origin: number, min: number, max: number): CSSProperties {
  const share = (at: number) => (max > min ? clamp(((at - min) / (max - min)) * 100, 0, 100) : 0);
  const ends = [share(value), share(origin)];
  return { "--fill-from": `${Math.min(...ends)}%`, "--fill-to": `${Math.max(...ends)}%` } as CSSProperties;
}
