import {
  type KeyboardEvent,
  type MouseEvent,
  type PointerEvent,
  type ReactNode,
  useEffect,
  useRef,
  useState,
} from "react";
import { clamp, roundTo } from "../../base/maths.ts";
import { type GestureCalls, useLatest, useLiveValue } from "../feel/gesture.ts";
import { readSum, type UnitValues } from "../feel/sum.ts";
import { mixedTitle } from "./mixed.ts";
import { bareRate, useScrub } from "./scrub.ts";
import { useSelectAll } from "./select-all.ts";
import "./field.css";
import "./number-field.css";

interface NumberFieldProps extends GestureCalls {
  readonly label: string;
  /** Shown in place of the label, which stays the accessible name */
  readonly caption?: ReactNode;
  readonly value: number;
  readonly onChange: (value: number) => void;
  readonly step?: number;
  readonly min?: number;
  readonly max?: number;
  /** "px", "%", "°" */
  readonly suffix?: string;
  /** Of what may be typed behind a number */
  readonly units?: UnitValues;
  /** Decimals shown, and kept while dragging */
  readonly precision?: number;
  readonly disabled?: boolean;
  /** The selected things differ; the value is the first one's. */
  readonly mixed?: boolean;
  readonly title?: string;
  /** The number alone, beside a slider or in a row of others: it is dragged itself, and a click types. */
  readonly bare?: boolean;
  /** What a double-click on a bare number goes back to */
  readonly reset?: number | undefined;
}

/** How far a wheel turns for one step, and how long it rests before the gesture is over (ms) */
const wheelNotch = 50;
const wheelRest = 400;

/** A value on its line: drag its label, type a number or a sum, or take the arrow keys and the wheel. */
export function NumberField(props: NumberFieldProps) {
  const { label, caption = label, step = 1, suffix, precision = 0, disabled, mixed } = props;
  const { min = Number.NEGATIVE_INFINITY, max = Number.POSITIVE_INFINITY, title, bare, reset, units } = props;
  const { shown, report, finish } = useLiveValue(props);
  const [typed, setTyped] = useState<string | null>(null);
  const input = useRef<HTMLInputElement>(null);
  const selectAll = useSelectAll();
  const dropped = useRef(false);

  const nudge = (steps: number) => {
    const written = typed === null ? null : readSum(typed, units);
    const from = written ?? (Number.isFinite(shown) ? shown : 0);
    setTyped(null);
    report(clamp(Number((from + steps * step).toPrecision(12)), min, max));
  };

  const scrub = useScrub({
    value: shown,
    deadZone: bare ? 3 : 0,
    rate: (event) => (bare ? bareRate(event, { min, max, step }) : step * (event.shiftKey ? 10 : 1)),
    onMove: (free) => report(clamp(bare ? onStep(free, step) : roundTo(free, precision), min, max)),
    onBack: report,
    onEnd: finish,
  });
  const isTyping = () => document.activeElement === input.current;
  const bareHand = {
    onPointerDown: (event: PointerEvent<HTMLInputElement>) => !isTyping() && scrub.onPointerDown(event),
    onPointerMove: scrub.onPointerMove,
    // The press may become a drag: only a click is for typing.
    onMouseDown: (event: MouseEvent<HTMLInputElement>) =>
      isTyping() ? selectAll.onMouseDown(event) : event.preventDefault(),
    onClick: () => !scrub.moved() && input.current!.focus(),
    onDoubleClick() {
      if (reset === undefined) return;
      dropped.current = true;
      input.current!.blur();
      report(reset);
      finish();
    },
  };
  useFocusedWheel(input, nudge, finish);

  const leave = () => {
    const sum = dropped.current || typed === null ? null : readSum(typed, units);
    dropped.current = false;
    setTyped(null);
    if (sum !== null && (mixed || typed !== shownNumber(shown, precision)))
      report(clamp(sum, min, max), mixed);
    finish();
  };

  const press = (event: KeyboardEvent<HTMLInputElement>) => {
    if (event.key === "Enter" || event.key === "Escape") {
      if (event.key === "Escape" && typed !== null) {
        event.stopPropagation();
        dropped.current = true;
      }
      event.currentTarget.blur();
    } else if (event.key === "ArrowUp" || event.key === "ArrowDown") {
      event.preventDefault();
      nudge((event.key === "ArrowUp" ? 1 : -1) * (event.shiftKey ? 10 : 1));
    }
  };

  return (
    <label
      className={`vm3-number vm3-field ${bare ? "bare" : ""} ${disabled ? "off" : ""} ${mixed ? "mixed" : ""}`}
      title={mixed ? mixedTitle(label) : (title ?? (bare ? bareTitle(label, reset) : undefined))}
    >
      {!bare && (
        <span title="Drag to change" {...(disabled ? {} : scrub.handlers)}>
          {caption}
        </span>
      )}
      <input
        ref={input}
        inputMode="decimal"
        autoComplete="off"
        spellCheck={false}
        aria-label={label}
        disabled={disabled}
        data-editing={typed === null ? undefined : true}
        value={typed ?? shownNumber(shown, precision)}
        {...selectAll}
        {...(bare && bareHand)}
        onChange={(event) => setTyped(event.currentTarget.value)}
        onBlur={leave}
        onKeyDown={press}
        onKeyUp={(event) => event.key.startsWith("Arrow") && finish()}
      />
      {suffix && <small className={/^[a-z]/i.test(suffix) ? "word" : ""}>{suffix}</small>}
    </label>
  );
}

const shownNumber = (value: number, precision: number): string =>
  Number.isFinite(value) ? roundTo(value, precision).toFixed(precision) : "";

const bareTitle = (label: string, reset: number | undefined): string =>
  `${label}: drag, click to type${reset === undefined ? "" : ", double-click to reset"}`;

const onStep = (value: number, step: number): number =>
  Number((Math.round(value / step) * step).toPrecision(12));

/** The wheel changes the value only while the field has the focus; elsewhere it scrolls. */
function useFocusedWheel(
  input: { readonly current: HTMLInputElement | null },
  nudge: (steps: number) => void,
  finish: () => void,
) {
  const latest = useLatest({ nudge, finish });
  useEffect(() => {
    const element = input.current!;
    let turned = 0;
    let rest: ReturnType<typeof setTimeout> | undefined;
    const turn = (event: WheelEvent) => {
      if (document.activeElement !== element) return;
      event.preventDefault();
      turned -= event.deltaY || event.deltaX;
      const steps = Math.trunc(turned / wheelNotch);
      if (steps === 0) return;
      turned = 0;
      latest.current.nudge(Math.sign(steps) * (event.shiftKey ? 10 : 1));
      clearTimeout(rest);
      rest = setTimeout(() => latest.current.finish(), wheelRest);
    };
    element.addEventListener("wheel", turn, { passive: false });
    return () => {
      clearTimeout(rest);
      element.removeEventListener("wheel", turn);
    };
  }, [input, latest]);
}
