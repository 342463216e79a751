import { zoomAt } from "../../design/geometry.ts";
import type { Point, View } from "../../design/records/index.ts";
import { createWheelReader } from "../../kit/index.ts";
import type { CanvasPrefs } from "../editor/canvas-preferences.ts";

/** Turns wheel events into views. */
export function createWheelViews() {
  const read = createWheelReader();
  return (
    event: WheelEvent,
    pointer: Point,
    size: { readonly w: number; readonly h: number },
    prefs: CanvasPrefs,
  ): ((view: View) => View) => {
    const { source, dx, dy, zoom } = read(event, size.h);
    const modifier = event.metaKey || event.altKey || (event.ctrlKey && source !== "pinch");
    const wish = source === "mouse" ? prefs.wheel : prefs.trackpad;
    if (source === "pinch" || (!event.shiftKey && (wish === "zoom") !== modifier)) {
      const anchor = prefs.zoomToCursor ? pointer : { x: size.w / 2, y: size.h / 2 };
      const factor = zoom ** (prefs.invertZoom ? -prefs.zoomSpeed : prefs.zoomSpeed);
      return (view) => zoomAt(view, anchor, view.zoom * factor);
    }
    const speed = prefs.scrollSpeed;
    if (event.shiftKey && dx === 0) return (view) => ({ ...view, x: view.x - dy * speed });
    return (view) => ({ ...view, x: view.x - dx * speed, y: view.y - dy * speed });
  };
}
