export type WheelSource = "pinch" | "mouse" | "trackpad";

/** A wheel event as the hand meant it */
export interface WheelMove {
  readonly source: WheelSource;
  /** Pixels */
  readonly dx: number;
  readonly dy: number;
  /** What the move magnifies by, where it is for zooming */
  readonly zoom: number;
}

/** The platform reports a trackpad pinch as a wheel with Ctrl and fractions. */
export function classifyWheelSource(event: WheelEvent): WheelSource {
  if (event.ctrlKey && !event.metaKey && !Number.isInteger(event.deltaY)) return "pinch";
  if (event.deltaMode !== 0) return "mouse";
  const legacy = event as WheelEvent & { wheelDeltaX?: number; wheelDeltaY?: number };
  if (legacy.wheelDeltaY && !legacy.wheelDeltaX && legacy.wheelDeltaY % 120 === 0) return "mouse";
  const notch = Number.isInteger(event.deltaY) && Math.abs(event.deltaY) >= 40 && event.deltaX === 0;
  return notch ? "mouse" : "trackpad";
}

/** A gesture is over when the wheel has been still for so long, in milliseconds. */
const gesturePause = 250;

const zoomSpeeds = { pinch: 0.01, mouse: 0.0018, trackpad: 0.004 };

/**
 * What device the events come from is decided once a gesture, or a quick straight swipe on a trackpad would pass for
 * a mouse and jump from moving to zooming. `page` is the height that a wheel set to whole pages moves by.
 */
export function createWheelReader(): (event: WheelEvent, page: number) => WheelMove {
  let source: WheelSource = "mouse";
  let last = Number.NEGATIVE_INFINITY;
  return (event, page) => {
    const seen = classifyWheelSource(event);
    if (event.timeStamp - last > gesturePause || (seen === "pinch") !== (source === "pinch")) source = seen;
    last = event.timeStamp;
    const unit = event.deltaMode === 1 ? 16 : event.deltaMode === 2 ? page : 1;
    const dy = event.deltaY * unit;
    return { source, dx: event.deltaX * unit, dy, zoom: Math.exp(-dy * zoomSpeeds[source]) };
  };
}
