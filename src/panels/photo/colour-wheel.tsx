/*
 * Turns a position on a round disc into hue and strength, and back again to place the knob. A
 * press only records where it began; the gesture opens with the first change, and later moves
 * report new values until the hold ends. The value belongs to the owner, so the knob moves when
 * the changed value comes back. Luminance has a slider of its own below the disc, with the same
 * gesture calls.
 */
import { type CSSProperties, type PointerEvent, useRef } from "react";
import { degrees, radians } from "../../base/maths.ts";
import type { GradeWheel } from "../../design/records/index.ts";
import { type GestureCalls, Slider, useGesture, useHold } from "../../kit/index.ts";
import { signedText } from "../../pickers/parts/texts.ts";

interface ColourWheelProps extends GestureCalls {
  readonly label: string;
  readonly value: GradeWheel | undefined;
  readonly onChange: (value: GradeWheel) => void;
}

/** Of the disc's half: how far its middle is from full strength */
const reach = 0.865;

/** A tint: its hue by the direction from the middle, red at the top, and its strength by the distance. */
export function ColourWheel({ label, value, onChange, ...calls }: ColourWheelProps) {
  const { h = 30, s = 0, l = 0 } = value ?? {};
  const gesture = useGesture(calls);
  // The values and the pointer's place at the press, needed to go back, to keep the hue and to
  // tell a move from a mere click.
  const start = useRef({ h, s, l, x: 0, y: 0 });
  const change = (next: GradeWheel) => {
    // Begun here and not at the press, so that a click without a move opens no gesture.
    gesture.begin();
    onChange({ h, s, l, ...next });
  };
  const hold = useHold({
    // Restores hue and strength as they were at the press; luminance isn't touched by the disc.
    onBack: () => change({ h: start.current.h, s: start.current.s }),
    onEnd: gesture.end,
  });
  const follow = (event: PointerEvent<HTMLElement>) => {
    // Once the gesture is open this no longer matters, so the pointer can also return to the exact
    // point where it began.
    const moved = event.clientX !== start.current.x || event.clientY !== start.current.y;
    if (hold.state !== "held" || !(gesture.open || moved)) return;
    const { left, top, width } = event.currentTarget.getBoundingClientRect();
    // Measured from the middle; width serves for both directions because the disc is taken to be
    // as high as wide.
    const [x, y] = [event.clientX - left - width / 2, event.clientY - top - width / 2];
    // On a disc 100 wide, full strength lies 43.25 from the middle and anything farther out also
    // counts as 1.
    const strength = Math.min(1, Math.hypot(x, y) / ((width / 2) * reach));
    // Straight up is -90°, and -90 + 450 = 360 gives hue 0; to the right, 0 + 450 gives 90. Adding
    // 450 and not 90 keeps the sum positive before the remainder is taken.
    change({
      s: Math.round(strength * 100),
      h: event.shiftKey ? start.current.h : Math.round(degrees(Math.atan2(y, x)) + 450) % 360,
    });
  };
  // Undoes the quarter turn above: hue 0 points up again.
  const from = radians(h - 90);
  // In percent of the disc's width: a strength of 100 puts the knob 43.25 from the middle, and
  // larger values go no farther.
  const away = 50 * reach * Math.min(1, s / 100);
  return (
    <div className="vm3-wheel">
      <div
        className="vm3-wheel-disc"
        title="Drag to tint · Shift keeps the hue · double-click to reset"
        onPointerDown={(event) => {
          if (event.button) return;
          event.currentTarget.setPointerCapture(event.pointerId);
          // Set before the hold begins, since going back reads it.
          start.current = { h, s, l, x: event.clientX, y: event.clientY };
          hold.begin();
        }}
        onPointerMove={follow}
        onDoubleClick={() => {
          // Hue is left out and so stays, which means that a later tint starts from it.
          change({ s: 0, l: 0 });
          gesture.end();
        }}
      >
        <i
          style={
            {
              left: `${50 + away * Math.cos(from)}%`,
              top: `${50 + away * Math.sin(from)}%`,
              background: s ? `hsl(${h} ${40 + 0.6 * s}% 55%)` : "var(--white)",
            } as CSSProperties
          }
        />
      </div>
      <span>
        {label}
        <output>{s ? `${h}° · ${s}` : "Neutral"}</output>
      </span>
      <Slider
        bare
        label={`${label} luminance`}
        title={`Luminance ${signedText(l)}`}
        min={-100}
        max={100}
        centre={0}
        value={l}
        format={signedText}
        onChange={(next) => onChange({ h, s, l: next })}
        {...calls}
      />
    </div>
  );
}
