import { zoomAt } from "../../design/geometry.ts";
import type { Point, View } from "../../design/records/index.ts";
import type { CanvasPrefs } from "../editor/canvas-preferences.ts";

export type WheelSource = "pinch" | "mouse" | "trackpad";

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

/**
 * Turns wheel events into views. What device they come from is decided once a gesture, or a quick straight
 * swipe on a trackpad would pass for a mouse and jump from moving to zooming.
 */
export function createWheelReader() {
  let source: WheelSource = "mouse";
  let last = Number.NEGATIVE_INFINITY;
  return function read(
    event: WheelEvent,
    pointer: Point,
    size: { readonly w: number; readonly h: number },
    prefs: CanvasPrefs,
  ): (view: View) => View {
    const seen = classifyWheelSource(event);
    if (event.timeStamp - last > gesturePause || (seen === "pinch") !== (source === "pinch")) source = seen;
    last = event.timeStamp;

    const unit = event.deltaMode === 1 ? 16 : event.deltaMode === 2 ? size.h : 1;
    const dx = event.deltaX * unit;
    const dy = event.deltaY * unit;
    const modifier = event.metaKey || event.altKey || (event.ctrlKey && source !== "pinch");
    const wish = source === "mouse" ? prefs.wheel : prefs.trackpad;
    if (source === "pinch" || (!event.shiftKey && (wish === "zoom") !== modifier)) {
      const anchor = prefs.zoomToCursor ? pointer : { x: size.w / 2, y: size.h / 2 };
      const speed = { pinch: 0.01, mouse: 0.0018, trackpad: 0.004 }[source] * prefs.zoomSpeed;
      const factor = Math.exp(-dy * speed * (prefs.invertZoom ? -1 : 1));
      return (view) => zoomAt(view, anchor, view.zoom * factor);
    }
    const speed = prefs.scrollSpeed;
    if (event.shiftKey && dx === 0) return (view) => ({ ...view, x: view.x - dy * speed });
    return (view) => ({ ...view, x: view.x - dx * speed, y: view.y - dy * speed });
  };
}
