import type { KeyboardEvent, PointerEvent } from "react";
import { clamp } from "../../base/maths.ts";
import { isMac } from "../../base/platform.ts";
import type { BlendIf, FourStops } from "../../design/records/index.ts";

interface BlendIfSliderProps {
  readonly label: string;
  readonly value: FourStops;
  readonly channel: BlendIf["channel"];
  readonly onChange: (value: FourStops) => void;
}

const colours: Readonly<Record<BlendIf["channel"], string>> = {
  gray: "#ffffff",
  red: "#ff4d4d",
  green: "#4dd47a",
  blue: "#4d7bff",
};

/** Which tones show, from black to the channel's full colour: a pair of stops at each end. */
export function BlendIfSlider({ label, value, channel, onChange }: BlendIfSliderProps) {
  const press = (event: PointerEvent<HTMLElement>, index: number) => {
    if (event.button) return;
    const handle = event.currentTarget;
    const bar = handle.parentElement!.getBoundingClientRect();
    handle.setPointerCapture(event.pointerId);
    const move = (at: globalThis.PointerEvent) =>
      onChange(movedStop(value, index, ((at.clientX - bar.left) / bar.width) * 255, at.altKey));
    handle.addEventListener("pointermove", move);
    handle.addEventListener("lostpointercapture", () => handle.removeEventListener("pointermove", move), {
      once: true,
    });
  };
  const type = (event: KeyboardEvent, index: number) => {
    const way = { ArrowLeft: -1, ArrowDown: -1, ArrowRight: 1, ArrowUp: 1 }[event.key];
    if (!way) return;
    event.preventDefault();
    onChange(movedStop(value, index, value[index] + way * (event.shiftKey ? 10 : 1), event.altKey));
  };
  return (
    <div className="vm3-blend-if">
      <span>
        <b>{label}</b>
        <output>{`${pairText(value[0], value[1])} · ${pairText(value[2], value[3])}`}</output>
      </span>
      <div style={{ background: `linear-gradient(90deg, #000000, ${colours[channel]})` }}>
        {value.map((stop, index) => {
          const end = index < 2 ? "Shadows" : "Highlights";
          return (
            <div
              key={index}
              role="slider"
              tabIndex={0}
              data-live-drag
              className={`${index < 2 ? "dark" : ""} ${index % 2 ? "upper" : "lower"}`}
              style={{ left: `${(stop / 255) * 100}%` }}
              title={`${end} — ${isMac ? "Option" : "Alt"}-drag to split`}
              aria-label={`${label}: ${end}, ${index % 2 ? "upper" : "lower"}`}
              aria-valuemin={0}
              aria-valuemax={255}
              aria-valuenow={stop}
              onPointerDown={(event) => press(event, index)}
              onKeyDown={(event) => type(event, index)}
            />
          );
        })}
      </div>
    </div>
  );
}

const pairText = (low: number, high: number) => (low === high ? `${low}` : `${low}/${high}`);

/**
 * One stop at its new place; unless they are split, the other of its pair keeps its distance. Of two that stand
 * together, the one that is free to go there is split off, whichever was pressed.
 */
export function movedStop(from: FourStops, index: number, place: number, split: boolean): FourStops {
  const next = [...from];
  const target = clamp(Math.round(place), 0, 255);
  const partner = index ^ 1;
  if (!split) next[partner] = target + from[partner] - from[index];
  const together = split && from[partner] === from[index];
  const upper = target > from[index] ? 1 : 0;
  next[together ? (index & 2) + upper : index] = target;
  let least = 0;
  return next.map((stop) => {
    least = clamp(stop, least, 255);
    return least;
  }) as unknown as FourStops;
}
