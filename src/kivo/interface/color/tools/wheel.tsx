/*
 * Turns a puck on a disc into red, green and blue amounts of one balance field, with a slider for
 * its master value. The puck's place isn't stored: it is worked out from red and blue at each
 * render, and green follows from the two. Dragging and arrow keys move the puck and write the
 * colour back with the master unchanged.
 */
import { type CSSProperties, type KeyboardEvent, useRef } from "react";
import { clamp } from "../../../../base/maths.ts";
import { Slider } from "../../../../kit/index.ts";
import type { ColourBalance } from "../../../model/records/grade.ts";
import { usePull } from "../../editor/use-pull.ts";
import { useGraded, useGrading } from "../grading.ts";
import { colourAt, type Puck, puckOf, ringColours } from "./wheel-colours.ts";

interface WheelProps {
  readonly label: string;
  readonly field: "lift" | "gamma" | "gain" | "offset";
  /** How much colour the rim adds */
  readonly scale: number;
}

/** Adds a colour to shadows, middle tones, lights or all: the ring shows which lies where. */
export function Wheel({ label, field, scale }: WheelProps) {
  const { setNode, gesture } = useGrading();
  const [red, green, blue, master] = useGraded(({ node }) => node[field]);
  /** Where the hand has the puck, also beyond the rim */
  const free = useRef<Puck>([0, 0]);
  // Reverses `colourAt` within the rim: at scale 0.5 a puck at the right rim stores a blue of
  // about 0.232, which leads back to x = 1.
  const [x, y] = puckOf(red, blue, scale);

  const set = (value: ColourBalance, key?: string) => setNode({ [field]: value }, label, key);
  const put = (puck: Puck, key?: string) => set([...colourAt(puck, scale), master], key);

  const pull = usePull({
    gesture,
    start: () => {
      // A pull begins at the shown place, whatever an earlier pull left here.
      free.current = [x, y];
    },
    move(across, down, { currentTarget, shiftKey }) {
      const radius = currentTarget.getBoundingClientRect().width / 2;
      const way = (shiftKey ? 0.15 : 1) / radius;
      // Steps add up without a limit, and only the colour is held at the rim. A hand that went 20
      // pixels too far must come back as many before the puck moves inwards. On a pad 200 pixels
      // wide, 50 pixels are 0.5, or 0.075 with Shift.
      free.current = [free.current[0] + across * way, free.current[1] + down * way];
      put(free.current);
    },
  });
  const type = (event: KeyboardEvent) => {
    const way = { ArrowLeft: [-1, 0], ArrowRight: [1, 0], ArrowUp: [0, -1], ArrowDown: [0, 1] }[event.key];
    if (!way) return;
    event.preventDefault();
    event.stopPropagation();
    // Shift makes key steps larger, though it makes a drag finer.
    const step = event.shiftKey ? 0.1 : 0.01;
    put([x + way[0]! * step, y + way[1]! * step], `wheel ${field}`);
  };

  // The rim lies at 45% from the middle: 1 gives 95.00%, 0.5 gives 72.50%. Clamping keeps the puck
  // on the pad when stored values exceed the scale.
  const place = (share: number) => `${(50 + clamp(share, -1, 1) * 45).toFixed(2)}%`;
  return (
    <div className="wheel">
      <b>{label}</b>
      <div
        className="pad"
        role="slider"
        tabIndex={0}
        aria-label={label}
        aria-valuenow={0}
        aria-valuetext={`${red.toFixed(2)}, ${green.toFixed(2)}, ${blue.toFixed(2)}`}
        title="Drag the puck (Shift for fine moves) · double-click to reset"
        style={{ "--ring": ringColours, "--x": place(x), "--y": place(y) } as CSSProperties}
        {...pull}
        onKeyDown={type}
        onDoubleClick={() => set([0, 0, 0, master])}
      >
        <i />
      </div>
      <Slider
        label="Master"
        min={-1}
        max={1}
        step={0.005}
        centre={0}
        value={master}
        format={(value) => value.toFixed(3)}
        onChange={(value) => set([red, green, blue, value])}
        {...gesture}
      />
      <p>
        {[red, green, blue].map((value, channel) => (
          <output key={channel}>{value.toFixed(2)}</output>
        ))}
      </p>
    </div>
  );
}
