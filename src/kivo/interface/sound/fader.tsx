/*
 * Draws a level as an upright slider that can be dragged, typed at with the arrow keys or
 * double-clicked back to 0 dB. It holds no level of its own: each way of moving it calls onChange,
 * and the cap is drawn from the value that comes back.
 */
import { type CSSProperties, type KeyboardEvent, useRef } from "react";
import { clamp } from "../../../base/maths.ts";
import type { GestureCalls } from "../../../kit/index.ts";
import { usePull } from "../editor/use-pull.ts";
import { faderLevel, faderPlace, levelText } from "./fader-scale.ts";

interface FaderProps {
  readonly label: string;
  /** dB */
  readonly value: number;
  /** Typing passes a key: what follows closely is one undo step. */
  readonly onChange: (value: number, key?: string) => void;
  readonly gesture: GestureCalls;
}

const marks = [12, 0, -10, -20, -40];

export function Fader({ label, value, onChange, gesture }: FaderProps) {
  /** Where the hand has the cap, also beyond the ends */
  const free = useRef(0);
  const pull = usePull({
    gesture,
    start: () => {
      free.current = faderPlace(value);
    },
    move(_, down, { currentTarget, shiftKey }) {
      const way = currentTarget.querySelector("hr")!.getBoundingClientRect().height;
      // Kept as an unrounded place, since adding to the caught level would hold slow drags at 0
      // dB. Down lowers it: on a way of 200 px, 50 px from 0 dB goes from 0.75625 to 0.50625,
      // which is -12.3 dB.
      free.current -= (down / way) * (shiftKey ? 0.2 : 1);
      onChange(faderLevel(free.current));
    },
  });
  const type = (event: KeyboardEvent) => {
    const way = { ArrowUp: 1, ArrowRight: 1, ArrowDown: -1, ArrowLeft: -1 }[event.key];
    // Other keys pass through untouched.
    if (!way) return;
    event.preventDefault();
    event.stopPropagation();
    // Steps count in dB, not in places, so they are equally large along the whole scale.
    onChange(clamp(value + way * (event.shiftKey ? 3 : 0.5), -60, 12), `fader ${label}`);
  };
  const at = (decibels: number) => ({ "--at": faderPlace(decibels).toFixed(4) }) as CSSProperties;
  return (
    <div
      className="fader"
      role="slider"
      tabIndex={0}
      aria-label={`${label} fader`}
      aria-orientation="vertical"
      aria-valuemin={-60}
      aria-valuemax={12}
      aria-valuenow={value}
      aria-valuetext={levelText(value)}
      title="Drag (Shift for fine) · double-click for 0 dB"
      {...pull}
      onDoubleClick={() => onChange(0)}
      onKeyDown={type}
    >
      <hr />
      {marks.map((mark) => (
        <small key={mark} style={at(mark)}>
          {mark > 0 ? `+${mark}` : mark}
        </small>
      ))}
      <i style={at(value)} />
    </div>
  );
}
