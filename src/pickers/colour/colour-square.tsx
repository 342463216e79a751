/*
 * Offers two controls for an HSV colour: a square for saturation and brightness, and a strip for
 * hue. Neither keeps the colour itself; they draw the one passed in, call onPick with a complete
 * new colour and call onDone when a gesture ends. The positions of the markers go to the
 * stylesheet as custom properties.
 */
import type { CSSProperties, KeyboardEvent, PointerEvent } from "react";
import { type Hsv, hsvToHex } from "../../base/colour.ts";
import { clamp } from "../../base/maths.ts";
import "./colour-square.css";

interface ColourAreaProps {
  readonly colour: Hsv;
  /** Each change while the hand is at it */
  readonly onPick: (colour: Hsv) => void;
  /** The hand lets go, or a key comes up. */
  readonly onDone: () => void;
  readonly className?: string;
}

const keySteps = 0.02;

/** Saturation from left to right, brightness from bottom to top, at one hue. */
export function ColourSquare({ colour, onPick, onDone, className = "" }: ColourAreaProps) {
  const press = (event: KeyboardEvent) => {
    // Saturation and brightness run from 0 to 1, so an arrow key moves by 2 percent, or by 10 with
    // Shift.
    const step = event.shiftKey ? 5 * keySteps : keySteps;
    const way = arrows[event.key as keyof typeof arrows];
    // Other keys, such as Tab, keep their usual effect.
    if (!way) return;
    event.preventDefault();
    onPick({
      h: colour.h,
      s: clamp(colour.s + way[0] * step, 0, 1),
      v: clamp(colour.v + way[1] * step, 0, 1),
    });
  };
  return (
    <div
      className={`vm3-colour-square ${className}`}
      role="slider"
      aria-label="Saturation and brightness"
      aria-valuenow={Math.round(colour.s * 100)}
      aria-valuetext={`${Math.round(colour.s * 100)}% saturation, ${Math.round(colour.v * 100)}% brightness`}
      tabIndex={0}
      style={
        {
          "--hue": hsvToHex({ h: colour.h, s: 1, v: 1 }),
          "--chip": hsvToHex(colour),
          "--x": `${colour.s * 100}%`,
          "--y": `${(1 - colour.v) * 100}%`,
        } as CSSProperties
      }
      {...dragHandlers((x, y) => onPick({ h: colour.h, s: x, v: 1 - y }), onDone)}
      onKeyDown={press}
      onKeyUp={onDone}
    >
      <i />
    </div>
  );
}

/**
 * Steps as saturation, then brightness. Up raises brightness, although screen coordinates grow
 * downwards.
 */
const arrows = { ArrowLeft: [-1, 0], ArrowRight: [1, 0], ArrowUp: [0, 1], ArrowDown: [0, -1] } as const;

/** All hues in a strip */
export function HueStrip({ colour, onPick, onDone, className = "" }: ColourAreaProps) {
  // Dividing by 3.6 turns degrees into percent: hue 180 puts the marker at 50%. The slider ends at
  // 359, as 360 would be the same hue as 0.
  return (
    <label className={`vm3-hue-strip ${className}`} style={{ "--x": `${colour.h / 3.6}%` } as CSSProperties}>
      <input
        type="range"
        aria-label="Hue"
        min={0}
        max={359}
        value={Math.round(Math.min(359, colour.h))}
        onChange={(event) => onPick({ ...colour, h: Number(event.currentTarget.value) })}
        onPointerUp={onDone}
        onKeyUp={onDone}
      />
      <i />
    </label>
  );
}

/** Where the pointer is in the element, both ways 0 to 1, from the press until it lets go. */
function dragHandlers(onMove: (x: number, y: number) => void, onDone: () => void) {
  const report = (event: PointerEvent<HTMLElement>) => {
    const box = event.currentTarget.getBoundingClientRect();
    // In a box that starts at 100 and is 200 wide, a pointer at 150 gives 0.25. Beyond the edges
    // the result stays at 0 or 1.
    const x = clamp((event.clientX - box.left) / box.width, 0, 1);
    onMove(x, clamp((event.clientY - box.top) / box.height, 0, 1));
  };
  return {
    onPointerDown(event: PointerEvent<HTMLElement>) {
      if (event.button !== 0) return;
      event.preventDefault();
      // Focus is set by hand so the arrow keys work right after a press, without scrolling the
      // page to the element.
      event.currentTarget.focus({ preventScroll: true });
      // With the pointer captured, moves keep arriving here even when the hand leaves the square.
      event.currentTarget.setPointerCapture(event.pointerId);
      report(event);
    },
    onPointerMove(event: PointerEvent<HTMLElement>) {
      // Without capture the pointer is only passing over, which must not change the colour.
      if (event.currentTarget.hasPointerCapture(event.pointerId)) report(event);
    },
    /** Comes after "up" and "cancel" alike */
    onLostPointerCapture: onDone,
  };
}
