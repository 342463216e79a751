import type { KeyboardEvent, PointerEvent } from "react";

interface DividerProps {
  readonly label: string;
  readonly className: string;
  /** The line runs from side to side, and moves up and down. */
  readonly across?: boolean;
  /** 0 to 100; absent while it stands by itself */
  readonly value: number | undefined;
  /** Where the hand has brought it, in pixels of the window */
  move(x: number, y: number): void;
  /** Back to where it stands by itself */
  reset(): void;
  /** The hand let go. */
  done(): void;
}

/** Pixels for a press of an arrow key; Shift takes the small step */
const [step, smallStep] = [24, 4] as const;

/** The line between two parts of a page: pulled by the hand or by the arrow keys */
export function Divider({ label, className, across = false, value, move, reset, done }: DividerProps) {
  const press = (event: KeyboardEvent<HTMLElement>) => {
    const way = across
      ? { ArrowUp: -1, ArrowDown: 1 }[event.key]
      : { ArrowLeft: -1, ArrowRight: 1 }[event.key];
    if (way === undefined && event.key !== "Enter") return;
    event.preventDefault();
    if (way === undefined) reset();
    else {
      const { x, y, width, height } = event.currentTarget.getBoundingClientRect();
      const by = way * (event.shiftKey ? smallStep : step);
      move(x + width / 2 + by, y + height / 2 + by);
    }
    done();
  };
  return (
    <div
      className={`split ${className}`}
      role="separator"
      tabIndex={0}
      aria-label={label}
      aria-valuenow={value}
      aria-orientation={across ? "horizontal" : "vertical"}
      title={`${label} · drag, or double-click to reset`}
      onPointerDown={(event: PointerEvent<HTMLElement>) => {
        if (event.button === 0) event.currentTarget.setPointerCapture(event.pointerId);
      }}
      onPointerMove={(event) => {
        if (event.currentTarget.hasPointerCapture(event.pointerId)) move(event.clientX, event.clientY);
      }}
      onLostPointerCapture={done}
      onDoubleClick={reset}
      onKeyDown={press}
    />
  );
}
