import { latinKey } from "../../../../base/latin-key.ts";
import { clamp } from "../../../../base/maths.ts";
import { createWheelReader } from "../../../../kit/index.ts";
import { add, cross, mul, normalized, sub, type Vector, vec3 } from "../../../model/mesh/vectors.ts";
import type { OrbitState } from "../../../stage/orbit.ts";
import type { SceneViewport } from "../../../stage/viewport.ts";
import { landingAt } from "./landing.ts";
import type { Drag, Mark, Spot } from "./marks/mark.ts";
import { placeOnPlane } from "./rays.ts";

export interface StageWishes {
  /** The mark under the pointer, the nearest first */
  markAt(spot: Spot): Mark | undefined;
  /** The pointer moves without a button. */
  hover(spot: Spot, event: PointerEvent): void;
  /** The pointer rests on it, or on none. */
  light(mark: Mark | undefined, spot: Spot): void;
  /** A press on the picture itself: what it gives follows the pointer once that has moved. */
  grab(event: PointerEvent): Drag | undefined;
  /** A press that works from the first pixel on */
  stroke(event: PointerEvent): Drag | undefined;
  /** True when the mouse wheel had another task than zooming. */
  wheel(isUp: boolean): boolean;
  click(event: PointerEvent, mark: Mark | undefined): void;
  openMenu(event: PointerEvent, mark: Mark | undefined): void;
  doubleClick(event: MouseEvent): void;
  /** A drag begins, ends, or is taken back by Escape. */
  begin(): void;
  end(): void;
  cancel(): void;
}

/** Pixels that decide between a click and a drag */
const slack = 4;
const pitches = [-1.45, 1.52] as const;
const distances = [0.3, 600] as const;

type Mode = "orbit" | "pan" | "click" | "drag";

interface Press {
  mode: Mode;
  readonly event: PointerEvent;
  readonly mark: Mark | undefined;
  drag: Drag | undefined;
  x: number;
  y: number;
  moved: boolean;
  /** The point that panning holds under the pointer */
  readonly held: Vector;
}

/** Steps and the size of the brush may change while the hand drags. */
const besideDrag = new Set(["x", "[", "]"]);
const flyingKeys = new Set(["w", "a", "s", "d", "q", "e", "shift"]);

/** Mouse, trackpad and flying keys on the stage. Gives the call that lets go of it. */
export function takeStage(viewport: SceneViewport, wishes: StageWishes) {
  const { canvas } = viewport;
  const readWheel = createWheelReader();
  let press: Press | null = null;
  const keys = new Set<string>();
  const isFlying = () => press?.event.button === 2;

  const spotOf = ({ clientX, clientY }: MouseEvent): Spot => {
    const { left, top } = canvas.getBoundingClientRect();
    return { x: clientX - left, y: clientY - top };
  };
  const turn = (yaw: number, pitch: number) => {
    const { orbit } = viewport;
    viewport.setOrbit({ ...orbit, yaw: orbit.yaw + yaw, pitch: clamp(orbit.pitch + pitch, ...pitches) });
  };
  const shift = (way: Vector) => {
    const { orbit } = viewport;
    const [x, y, z] = orbit.target;
    viewport.setOrbit({ ...orbit, target: [x + way.x, y + way.y, z + way.z] });
  };

  /** Moves the view so that the held point stays under the pointer. */
  function pan(from: Spot, to: Spot, held: Vector): void {
    const { left, top } = canvas.getBoundingClientRect();
    const facing = normalized(sub(targetOf(viewport.orbit), viewport.eye));
    const at = ({ x, y }: Spot) => placeOnPlane(viewport.ray(left + x, top + y), held, facing);
    const [before, after] = [at(from), at(to)];
    if (before && after) shift(sub(before, after));
  }

  function down(event: PointerEvent): void {
    if (press) return;
    canvas.focus({ preventScroll: true });
    const { button, shiftKey, altKey } = event;
    const spot = spotOf(event);
    const mark = wishes.markAt(spot);
    const mode: Mode =
      button === 2 ? (shiftKey ? "pan" : "orbit") : button === 1 ? "pan" : altKey ? "orbit" : "click";
    const held =
      (mode === "pan" && landingAt(viewport, event.clientX, event.clientY)) || targetOf(viewport.orbit);
    press = { mode, event, mark, drag: undefined, x: spot.x, y: spot.y, moved: false, held };
    canvas.setPointerCapture(event.pointerId);
    const stroke = button === 0 ? wishes.stroke(event) : undefined;
    if (stroke) {
      Object.assign(press, { mode: "drag", moved: true, drag: stroke });
      wishes.begin();
    }
    if (button === 1) event.preventDefault();
  }

  function move(event: PointerEvent): void {
    const spot = spotOf(event);
    if (!press) {
      wishes.hover(spot, event);
      wishes.light(wishes.markAt(spot), spot);
      return;
    }
    if (!press.moved) {
      if (Math.hypot(spot.x - press.x, spot.y - press.y) < slack) return;
      press.moved = true;
      if (press.mode === "click") {
        press.drag = press.mark?.press?.(press.event) ?? wishes.grab(press.event);
        press.mode = "drag";
        if (press.drag) wishes.begin();
      }
    }
    const [dx, dy] = [spot.x - press.x, spot.y - press.y];
    if (press.mode === "orbit") turn(-dx * 0.006, dy * 0.005);
    if (press.mode === "pan") pan(press, spot, press.held);
    if (press.mode === "drag") press.drag?.move(event);
    press.x = spot.x;
    press.y = spot.y;
  }

  function up(event: PointerEvent): void {
    const ended = press;
    press = null;
    keys.clear();
    if (!ended) return;
    if (ended.drag) {
      ended.drag.end?.();
      wishes.end();
    }
    if (ended.moved) return;
    if (ended.event.button === 2) wishes.openMenu(event, ended.mark);
    else if (ended.mode === "click") wishes.click(event, ended.mark);
  }

  function drop(): boolean {
    if (!press) return false;
    const { drag } = press;
    press = null;
    keys.clear();
    if (drag) {
      drag.cancel?.();
      wishes.cancel();
    }
    return true;
  }

  function wheel(event: WheelEvent): void {
    event.preventDefault();
    const { source, dx, dy } = readWheel(event, canvas.clientHeight);
    if (source === "mouse" && wishes.wheel(dy < 0)) return;
    if (source === "trackpad" && !event.altKey) {
      const spot = spotOf(event);
      if (event.shiftKey) pan(spot, { x: spot.x - dx, y: spot.y - dy }, targetOf(viewport.orbit));
      else turn(dx * 0.004, -dy * 0.003);
      return;
    }
    const factor = Math.exp((dy || dx) * (source === "pinch" ? 0.0036 : 0.0012));
    const { orbit } = viewport;
    const under = factor < 1 && landingAt(viewport, event.clientX, event.clientY);
    const target = targetOf(orbit);
    const next = under ? add(target, mul(sub(under, target), (1 - factor) * 0.6)) : target;
    viewport.setOrbit({
      ...orbit,
      target: [next.x, next.y, next.z],
      distance: clamp(orbit.distance * factor, ...distances),
    });
  }

  /** While the right button is held, keys fly and do nothing else. */
  function keyDown(event: KeyboardEvent): void {
    if (event.key === "Escape" && press?.drag && drop()) {
      event.stopPropagation();
      event.preventDefault();
      return;
    }
    const key = latinKey(event);
    // Nothing is undone, deleted or copied under the hand that holds it.
    if (press?.drag && !besideDrag.has(key)) {
      event.preventDefault();
      event.stopPropagation();
      return;
    }
    if (!isFlying() || !flyingKeys.has(key)) return;
    event.preventDefault();
    event.stopPropagation();
    keys.add(key);
    if (press) press.moved = true;
    viewport.invalidate();
  }
  const keyUp = (event: KeyboardEvent) => keys.delete(latinKey(event));

  const stop = (event: Event) => event.preventDefault();
  const leave = () => !press && wishes.light(undefined, { x: 0, y: 0 });
  const listeners: [keyof HTMLElementEventMap, (event: never) => void][] = [
    ["pointerdown", down],
    ["pointermove", move],
    ["pointerup", up],
    ["pointercancel", drop],
    ["pointerleave", leave],
    ["contextmenu", stop],
    ["dblclick", (event: MouseEvent) => wishes.doubleClick(event)],
  ];
  for (const [name, listener] of listeners) canvas.addEventListener(name, listener as EventListener);
  canvas.addEventListener("wheel", wheel, { passive: false });
  window.addEventListener("keydown", keyDown, true);
  window.addEventListener("keyup", keyUp, true);

  return {
    /** Moves the view by the held flying keys; true while it does. */
    fly(seconds: number): boolean {
      if (!isFlying() || ![...keys].some((key) => key !== "shift")) return false;
      const { orbit } = viewport;
      const ahead = normalized(sub(targetOf(orbit), viewport.eye));
      const right = normalized(cross(ahead, vec3(0, 1, 0)));
      const held = (one: string, other: string) => Number(keys.has(one)) - Number(keys.has(other));
      const way = add(add(mul(ahead, held("w", "s")), mul(right, held("d", "a"))), vec3(0, held("e", "q")));
      shift(mul(way, Math.max(1.5, orbit.distance) * (keys.has("shift") ? 2.5 : 1) * seconds));
      return true;
    },
    dispose() {
      for (const [name, listener] of listeners) canvas.removeEventListener(name, listener as EventListener);
      canvas.removeEventListener("wheel", wheel);
      window.removeEventListener("keydown", keyDown, true);
      window.removeEventListener("keyup", keyUp, true);
    },
  };
}

const targetOf = ({ target: [x, y, z] }: OrbitState): Vector => vec3(x, y, z);
