import { desktop } from "./desktop.ts";
import type { FrameDrag, WindowEdge } from "./records.ts";

/**
 * Moves the window, or sizes it at an edge, for as long as the pointer stays down. Call it from `pointerdown` of
 * the title bar. Nothing moves before the pointer has, so a double click stays one.
 */
export function dragWindow(event: PointerEvent, grip: FrameDrag["grip"] = "move"): void {
  const frame = desktop().frame;
  const target = event.target;
  if (!frame || event.button !== 0 || !(target instanceof Element)) return;
  const { screenX, screenY, pointerId } = event;
  const along = event.clientX / innerWidth;
  const controller = new AbortController();
  const { signal } = controller;
  let started = false;
  const step = (phase: FrameDrag["phase"], now: PointerEvent) =>
    frame.drag({ grip, phase, along, dx: now.screenX - screenX, dy: now.screenY - screenY });
  target.setPointerCapture(pointerId);
  const move = (now: Event) => {
    if (!(now instanceof PointerEvent) || now.pointerId !== pointerId) return;
    if (!started && Math.hypot(now.screenX - screenX, now.screenY - screenY) < 3) return;
    if (!started) step("start", now);
    started = true;
    step("move", now);
  };
  const end = (now: Event) => {
    if (!(now instanceof PointerEvent) || now.pointerId !== pointerId) return;
    if (started) step("end", now);
    controller.abort();
  };
  target.addEventListener("pointermove", move, { signal });
  target.addEventListener("pointerup", end, { signal });
  target.addEventListener("pointercancel", end, { signal });
}

/** Width of the strip along the window's border that sizes it, in page pixels. */
const reach = 5;

const cursors: Readonly<Record<WindowEdge, string>> = {
  n: "ns-resize",
  s: "ns-resize",
  e: "ew-resize",
  w: "ew-resize",
  ne: "nesw-resize",
  sw: "nesw-resize",
  nw: "nwse-resize",
  se: "nwse-resize",
};

/** Lets the user size the window at its edges where the system draws no frame; returns the call that ends it. */
export function installWindowEdges(): () => void {
  const frame = desktop().frame;
  if (!frame) return () => undefined;
  const strips = (Object.keys(cursors) as WindowEdge[]).map((edge) => {
    const strip = document.createElement("div");
    const far = `${edge.length === 2 ? 0 : reach}px`;
    Object.assign(strip.style, {
      position: "fixed",
      zIndex: "2147483647",
      cursor: cursors[edge],
      touchAction: "none",
      top: edge.includes("s") ? "auto" : edge.includes("n") ? "0" : far,
      bottom: edge.includes("n") ? "auto" : edge.includes("s") ? "0" : far,
      left: edge.includes("e") ? "auto" : edge.includes("w") ? "0" : far,
      right: edge.includes("w") ? "auto" : edge.includes("e") ? "0" : far,
      width: /[ew]/.test(edge) ? `${reach * edge.length}px` : "auto",
      height: /[ns]/.test(edge) ? `${reach * edge.length}px` : "auto",
    });
    strip.addEventListener("pointerdown", (event) => dragWindow(event, edge));
    document.body.append(strip);
    return strip;
  });
  const show = ({ maximized }: { maximized: boolean }) => {
    for (const strip of strips) strip.hidden = maximized;
  };
  void frame.state().then(show);
  const stop = frame.onState(show);
  return () => {
    stop();
    for (const strip of strips) strip.remove();
  };
}
