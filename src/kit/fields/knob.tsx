import { type KeyboardEvent, type PointerEvent, useRef } from "react";
import { clamp, radians } from "../../base/maths.ts";
import { type GestureCalls, useLiveValue } from "../feel/gesture.ts";
import { useHold } from "../feel/hold.ts";
import "./knob.css";

interface KnobProps extends GestureCalls {
  readonly label: string;
  readonly value: number;
  readonly onChange: (value: number) => void;
  readonly min: number;
  readonly max: number;
  /** What a double-click goes back to */
  readonly reset?: number | undefined;
  readonly unit?: string | undefined;
  readonly digits?: number;
  /** Lit from the top, not from the left end: for what has two sides */
  readonly bipolar?: boolean;
  /** Pixels */
  readonly size?: number;
  readonly disabled?: boolean;
}

/** Pixels of the hand's way for the whole range; Shift makes it five times as long. */
const travel = 150;
/** Degrees to either side of the top */
const turn = 135;

export function Knob(props: KnobProps) {
  const { label, min, max, reset, unit = "", digits = 0, size = 34, disabled } = props;
  const { shown, report, finish } = useLiveValue(props);
  const drag = useRef({ before: 0, free: 0, y: 0 });

  const hold = useHold({ onBack: () => report(drag.current.before), onEnd: finish });

  const press = (event: PointerEvent<HTMLElement>) => {
    if (event.button || disabled) return;
    event.currentTarget.setPointerCapture(event.pointerId);
    drag.current = { before: shown, free: shown, y: event.clientY };
    hold.begin();
  };
  const move = ({ clientY, shiftKey }: PointerEvent<HTMLElement>) => {
    const dragged = drag.current;
    if (hold.state !== "held" || clientY === dragged.y) return;
    dragged.free += ((dragged.y - clientY) / travel) * (max - min) * (shiftKey ? 0.2 : 1);
    dragged.y = clientY;
    report(clamp(dragged.free, min, max));
  };
  const type = (event: KeyboardEvent) => {
    const way = { ArrowUp: 1, ArrowRight: 1, ArrowDown: -1, ArrowLeft: -1 }[event.key];
    if (!way || disabled) return;
    event.preventDefault();
    event.stopPropagation();
    report(clamp(shown + (way * (max - min) * (event.shiftKey ? 10 : 1)) / 100, min, max));
  };

  const text = `${shown.toFixed(digits)}${unit}`;
  return (
    <div
      className={`vm3-knob ${disabled ? "off" : ""}`}
      role="slider"
      tabIndex={disabled ? -1 : 0}
      aria-label={label}
      aria-valuemin={min}
      aria-valuemax={max}
      aria-valuenow={shown}
      aria-valuetext={text}
      aria-disabled={disabled}
      title={`${label}: drag up or down${reset === undefined ? "" : ", double-click to reset"}`}
      onPointerDown={press}
      onPointerMove={move}
      onDoubleClick={() => {
        if (reset === undefined || disabled) return;
        report(reset);
        finish();
      }}
      onKeyDown={type}
      onKeyUp={finish}
      onBlur={finish}
    >
      <Dial size={size} share={clamp((shown - min) / (max - min), 0, 1)} bipolar={props.bipolar} />
      <output>{text}</output>
      <small>{label}</small>
    </div>
  );
}

interface DialProps {
  readonly size: number;
  /** 0 to 1 */
  readonly share: number;
  readonly bipolar: boolean | undefined;
}

function Dial({ size, share, bipolar }: DialProps) {
  const radius = size / 2 - 3;
  /** Degrees from the top, clockwise */
  const at = (angle: number, distance: number) =>
    `${(size / 2 + distance * Math.sin(radians(angle))).toFixed(2)} ${(size / 2 - distance * Math.cos(radians(angle))).toFixed(2)}`;
  const arc = (from: number, to: number) =>
    `M${at(from, radius)}A${radius} ${radius} 0 ${to - from > 180 ? 1 : 0} 1 ${at(to, radius)}`;
  const angle = (2 * share - 1) * turn;
  const [from, to] = [bipolar ? 0 : -turn, angle].toSorted((a, b) => a - b) as [number, number];
  return (
    <svg width={size} height={size} aria-hidden="true">
      <path d={arc(-turn, turn)} />
      <path
        className="lit"
        d={`${to - from > 0.5 ? arc(from, to) : ""}M${at(angle, radius)}L${at(angle, radius - 6)}`}
      />
    </svg>
  );
}
