import {
  type CSSProperties,
  type KeyboardEvent,
  type MouseEvent,
  useLayoutEffect,
  useRef,
  useState,
} from "react";
import { flushSync } from "react-dom";
import { clamp, roundTo } from "../../base/maths.ts";
import { type GestureCalls, useLiveValue } from "../feel/gesture.ts";
import { useHold } from "../feel/hold.ts";
import { mixedTitle } from "./mixed.ts";
import { typedValue } from "./typed-value.ts";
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
  /** Where the lit stretch begins, and what a double-click goes back to unless `reset` is another value */
  readonly centre?: number | undefined;
  readonly reset?: number | undefined;
  readonly disabled?: boolean;
  readonly mixed?: boolean;
  readonly title?: string;
  readonly hideLabel?: boolean;
  /** The line alone, level with what stands beside it */
  readonly bare?: boolean;
  /** Colours along the line, as a CSS gradient: what the values look like */
  readonly gradient?: string | undefined;
}

/** The hairline with a needle on it; the whole row can be pressed, and its number typed over. */
export function Slider(props: SliderProps) {
  const { label, value, min, max, step = 1, centre, disabled, mixed, title, hideLabel } = props;
  const { bare, gradient, reset = centre } = props;
  const { format = (shown: number) => String(roundTo(shown, 2)) } = props;
  const { shown, report, finish } = useLiveValue(props);
  const before = useRef(value);
  const [typed, setTyped] = useState<string | null>(null);
  /** Its number was typed over, not only looked at. */
  const written = useRef(false);
  const range = useRef<HTMLInputElement>(null);
  /** Who came by keys stays on the line; after a press the keys belong to the app again. */
  const byKeys = useRef(false);
  const hold = useHold({ onBack: () => report(before.current), onEnd: finish });

  const leave = (taken: boolean) => {
    const changed = taken && typed !== null && (mixed ? written.current : typed !== format(shown));
    const next = changed ? typedValue(typed, { min, max, step, format }) : null;
    setTyped(null);
    if (next !== null) report(next, mixed);
    finish();
  };

  const press = (event: KeyboardEvent) => {
    if (event.target !== range.current) return;
    if (/^[\d.,-]$/.test(event.key) && !event.ctrlKey && !event.metaKey && !event.altKey) {
      // The key itself then goes into the new field, and nowhere else: on the board digits set the opacity.
      event.stopPropagation();
      byKeys.current = true;
      return flushSync(() => setTyped(""));
    }
    const way = { ArrowUp: 1, ArrowRight: 1, ArrowDown: -1, ArrowLeft: -1 }[event.key];
    if (!way || !event.shiftKey) return;
    event.preventDefault();
    report(clamp(Number((shown + way * 10 * step).toPrecision(12)), min, max));
  };
  const openNumber = (event: MouseEvent<HTMLElement>) => {
    if (!(event.target instanceof HTMLOutputElement)) return;
    // A label's press would go on to the line.
    event.preventDefault();
    byKeys.current = false;
    written.current = false;
    setTyped(format(shown));
  };
  const goBack = () => {
    if (reset === undefined || disabled) return;
    report(reset);
    finish();
  };

  return (
    <label
      className={`vm3-slider ${bare ? "bare" : ""} ${gradient ? "tinted" : ""} ${disabled ? "off" : ""} ${mixed ? "mixed" : ""}`}
      style={gradient ? ({ "--tint": gradient } as CSSProperties) : undefined}
      title={
        mixed ? mixedTitle(label) : (title ?? (reset === undefined ? undefined : "Double-click to reset"))
      }
      onClick={openNumber}
      onKeyDown={press}
      onDoubleClick={goBack}
    >
      {!bare && (
        <span>
          {!hideLabel && label}
          {typed === null && <output>{format(shown)}</output>}
        </span>
      )}
      {typed !== null && (
        <TypedNumber
          label={label}
          text={typed}
          onType={(text) => {
            written.current = true;
            setTyped(text);
          }}
          onLeave={(taken, byKey) => {
            leave(taken);
            if (byKey && byKeys.current) range.current?.focus();
          }}
        />
      )}
      <input
        ref={range}
        type="range"
        aria-label={label}
        aria-valuetext={format(shown)}
        min={min}
        max={max}
        step={step}
        disabled={disabled}
        value={shown}
        style={fillOf(shown, centre ?? min, min, max)}
        onPointerDown={() => {
          before.current = shown;
          hold.begin();
        }}
        onChange={({ nativeEvent, currentTarget }) => {
          // "change" only says that the hand let go. By then the owner's value may stand here, of another moment.
          if (nativeEvent.type !== "change" && hold.state !== "dropped") report(Number(currentTarget.value));
        }}
        onKeyUp={finish}
        onBlur={finish}
      />
    </label>
  );
}

interface TypedNumberProps {
  readonly label: string;
  readonly text: string;
  readonly onType: (text: string) => void;
  readonly onLeave: (taken: boolean, byKey: boolean) => void;
}

function TypedNumber({ label, text, onType, onLeave }: TypedNumberProps) {
  const field = useRef<HTMLInputElement>(null);
  const left = useRef(false);
  useLayoutEffect(() => field.current?.select(), []);
  const leave = (taken: boolean, byKey: boolean) => {
    if (left.current) return;
    left.current = true;
    onLeave(taken, byKey);
  };
  return (
    <input
      ref={field}
      type="text"
      inputMode="decimal"
      autoComplete="off"
      aria-label={`${label} value`}
      value={text}
      onChange={(event) => onType(event.currentTarget.value)}
      onDoubleClick={(event) => event.stopPropagation()}
      onBlur={() => leave(true, false)}
      onKeyDown={(event) => {
        if (event.key !== "Enter" && event.key !== "Escape") return;
        event.preventDefault();
        event.stopPropagation();
        leave(event.key === "Enter", true);
      }}
    />
  );
}

/** The lit stretch of the line, between the origin and the value */
function fillOf(value: number, origin: number, min: number, max: number): CSSProperties {
  const share = (at: number) => (max > min ? clamp(((at - min) / (max - min)) * 100, 0, 100) : 0);
  const ends = [share(value), share(origin)];
  return { "--fill-from": `${Math.min(...ends)}%`, "--fill-to": `${Math.max(...ends)}%` } as CSSProperties;
}
