import { noteMovingHand } from "../../base/moving-hand.ts";
import { createStore, type Store } from "../../base/store.ts";
import { storedEvent } from "../../base/stored-json.ts";
import { artboardAt, screenToWorld, zoomAt } from "../../design/geometry.ts";
import { isEffectivelyLocked } from "../../design/layer-tree.ts";
import { pointDistance } from "../../design/points.ts";
import type { Point, View } from "../../design/records/index.ts";
import { keepsKeys } from "../../kit/index.ts";
import { subscribeContextRestore } from "../../render/context-loss.ts";
import { getCanvasPrefs } from "../editor/canvas-preferences.ts";
import type { Editor } from "../editor/editor.ts";
import { elementDragType } from "../editor/requests.ts";
import { activeBoard, selectedLayers, singleLayer } from "../editor/selectors.ts";
import type { ToolID } from "../editor/tool-list.ts";
import { nameArtboardAt } from "../tools/artboard/artboard-naming.tsx";
import { hitContext } from "./hit-context.ts";
import { deepScope, hitTestArtboards } from "./hit-tests.ts";
import { beginPress } from "./press.ts";
import { createRenderLoop } from "./render-loop.ts";
import type { Board, BoardState, CanvasTool, Gesture, MemoryKey, Pointing, Press } from "./types.ts";
import { isUndoKey } from "./undo-key.ts";
import { createWheelViews } from "./wheel.ts";

/**
 * Milliseconds that the view must have been still before sharper pictures are drawn: after a hand on its way, and after a
 * key or command, which mostly brings it there at once.
 */
const settling = { hand: 140, command: 40 } as const;

/** Milliseconds between two fingers that come down together, to pinch, and how far the first may move by then */
const together = 250;
const trembling = 8;

/** They change what a drag does */
const heldKeys: ReadonlySet<string> = new Set(["Shift", "Alt", "Control", "Meta"]);

interface Running {
  readonly gesture: Gesture;
  readonly pointerID: number;
  readonly begun: number;
  last: Pointing;
}

/** The press of a finger, as long as a second one may follow */
interface Finger {
  readonly pointerID: number;
  readonly from: Point;
  readonly timer: number;
  press(): void;
}

interface Pinch {
  readonly distance: number;
  readonly view: View;
  readonly centre: Point;
}

/**
 * The board's engine: turns pointer, wheel and keys into gestures of the tools, and keeps the artboards drawn.
 * It lives outside the component tree; overlays look at its state.
 */
export function createBoard(editor: Editor, tools: readonly CanvasTool[]) {
  const byID = new Map(tools.map((tool) => [tool.id, tool]));
  const state = createStore<BoardState>({
    size: { w: 800, h: 600 },
    snapLines: null,
    measurements: [],
    hover: null,
    guideHover: null,
    marquee: null,
    pointer: null,
    space: false,
    alt: false,
    panning: false,
    settledView: editor.state.get().view,
    preview: null,
  });
  const memories = new Map<MemoryKey<unknown>, Store<unknown>>();
  const pointers = new Map<number, Point>();
  const readWheel = createWheelViews();
  let element: HTMLElement | null = null;
  let running: Running | null = null;
  let finger: Finger | null = null;
  let pinch: Pinch | null = null;
  let settle = 0;
  let lastGlide = Number.NEGATIVE_INFINITY;

  const loop = createRenderLoop({ editor, board: state.get, dragging: () => running !== null });

  const board: Board = {
    editor,
    state,
    element: () => element,
    doc: () => editor.state.get().doc,
    activeBoard: () => activeBoard(editor.state.get()),
    selected: () => selectedLayers(editor.state.get()),
    single: () => singleLayer(editor.state.get()),
    editable: () => {
      const layer = singleLayer(editor.state.get());
      const { layers } = activeBoard(editor.state.get());
      return layer && !layer.licenceLocked && !isEffectivelyLocked(layers, layer) ? layer : null;
    },
    memory: <State>(key: MemoryKey<State>) => {
      let store = memories.get(key);
      if (!store) memories.set(key, (store = createStore<unknown>(key.initial)));
      return store as Store<State>;
    },
    redraw: loop.forget,
    picture: loop.picture,
    pixelAt: loop.pixelAt,
  };

  const tool = () => byID.get(editor.state.get().tool);

  /** Measured once for an event, before anything has changed, so that the page needn't be laid out for it. */
  function viewportPlace(): (event: MouseEvent) => Point {
    const box = element!.getBoundingClientRect();
    // The interface size is a CSS zoom on the page's root: client pixels are larger than ours by that factor.
    const factor = box.width / Math.max(1, state.get().size.w);
    return (event) => ({ x: (event.clientX - box.left) / factor, y: (event.clientY - box.top) / factor });
  }

  function pointing(event: PointerEvent | MouseEvent): Pointing {
    const { view } = editor.state.get();
    const place = viewportPlace();
    const sample = (from: PointerEvent | MouseEvent) => ({
      point: screenToWorld(view, place(from)),
      pressure: "pressure" in from && from.pointerType !== "mouse" ? from.pressure || 0.5 : 0.5,
    });
    const merged = "getCoalescedEvents" in event ? event.getCoalescedEvents() : [];
    return {
      ...sample(event),
      viewport: place(event),
      alt: event.altKey,
      shift: event.shiftKey,
      command: event.ctrlKey || event.metaKey,
      samples: merged.length ? merged.map(sample) : [sample(event)],
    };
  }

  function pointerDown(event: PointerEvent): void {
    const target = event.target as Element;
    if (target.closest(".vm3-canvas-ui")) return;
    const at = pointing(event);
    if (event.pointerType === "touch") pointers.set(event.pointerId, at.viewport);
    element!.setPointerCapture(event.pointerId);
    if (pointers.size === 2) {
      dropFinger();
      // What the first finger of a pinch has begun wasn't meant.
      const isPinch =
        running && pointers.has(running.pointerID) && event.timeStamp - running.begun < together;
      if (isPinch) cancelGesture();
      else finishGesture();
      const [a, b] = [...pointers.values()] as [Point, Point];
      pinch = { distance: pointDistance(a, b), view: editor.state.get().view, centre: middle(a, b) };
      return;
    }
    if (running) return;
    const press: Press = {
      ...at,
      button: event.button,
      grabbed: (attribute) => target.closest(`[${attribute}]`)?.getAttribute(attribute) ?? null,
      boardUnder: artboardAt(editor.state.get().doc.artboards, at.point),
    };
    const begin = () => {
      dropFinger();
      const gesture = running ? null : beginPress(board, press, tool());
      if (gesture) running = { gesture, pointerID: event.pointerId, begun: event.timeStamp, last: at };
    };
    if (event.pointerType === "touch") {
      const timer = window.setTimeout(begin, together);
      finger = { pointerID: event.pointerId, from: at.viewport, timer, press: begin };
    } else begin();
  }

  function dropFinger(): void {
    clearTimeout(finger?.timer);
    finger = null;
  }

  function pointerMove(event: PointerEvent): void {
    const at = pointing(event);
    if (pointers.has(event.pointerId)) pointers.set(event.pointerId, at.viewport);
    if (pinch && pointers.size === 2) {
      const [a, b] = [...pointers.values()] as [Point, Point];
      const centre = middle(a, b);
      const view = zoomAt(
        pinch.view,
        pinch.centre,
        (pinch.view.zoom * pointDistance(a, b)) / Math.max(1, pinch.distance),
      );
      editor.setView({
        ...view,
        x: view.x + centre.x - pinch.centre.x,
        y: view.y + centre.y - pinch.centre.y,
      });
      return;
    }
    state.patch({ pointer: at.point });
    if (finger?.pointerID === event.pointerId) {
      if (pointDistance(at.viewport, finger.from) < trembling) return;
      finger.press();
    }
    if (running) {
      if (event.pointerId !== running.pointerID) return;
      running.last = at;
      running.gesture.move?.(at);
      return;
    }
    if (!editor.state.get().editing) tool()?.hover?.(board, at);
    loop.expectMove();
  }

  function pointerUp(event: PointerEvent): void {
    if (finger?.pointerID === event.pointerId) finger.press();
    forgetPointer(event, pointing(event));
  }

  /** Another one that is taken away, such as a palm beside the pen, ends no gesture. */
  function forgetPointer({ pointerId }: PointerEvent, at?: Pointing): void {
    pointers.delete(pointerId);
    if (pointers.size < 2) pinch = null;
    if (finger?.pointerID === pointerId) dropFinger();
    if (running?.pointerID === pointerId) finishGesture(at);
  }

  /** A cancelled pointer or a second finger ends the gesture where it last was: nothing drawn is thrown away. */
  function finishGesture(at?: Pointing): void {
    if (!running) return;
    const { gesture, last } = running;
    running = null;
    clearPreviews();
    gesture.release?.(at ?? last);
    loop.request();
  }

  function cancelGesture(): void {
    const gesture = running?.gesture;
    running = null;
    clearPreviews();
    gesture?.cancel?.();
    editor.history.cancel();
  }

  function clearPreviews(): void {
    state.patch({ snapLines: null, measurements: [], marquee: null, preview: null, panning: false });
  }

  function doubleClick(event: MouseEvent): void {
    if (editor.state.get().editing || (event.target as Element).closest(".vm3-canvas-ui")) return;
    if (nameArtboardAt(board, event)) return;
    const current = tool();
    if (current?.doubleClick?.(board, pointing(event))) return;
    byID.get("select")?.doubleClick?.(board, pointing(event));
  }

  function wheel(event: WheelEvent): void {
    event.preventDefault();
    if (editor.state.get().cropID && event.altKey) return;
    editor.setView(readWheel(event, viewportPoint(event), state.get().size, getCanvasPrefs()));
  }

  function drop(event: DragEvent): void {
    const files = [...(event.dataTransfer?.files ?? [])];
    const { point } = pointing(event);
    const element = event.dataTransfer?.getData(elementDragType);
    if (element) editor.requests.dropElement?.(element, point);
    if (!files.length) return;
    const { doc } = editor.state.get();
    const under = artboardAt(doc.artboards, point);
    const hit = hitTestArtboards(doc.artboards, point, hitContext(board), deepScope, under, { images: true });
    editor.requests.dropFiles?.(files, point, hit && { boardID: hit.board.id, layerID: hit.leaf.id });
  }

  function keyDown(event: KeyboardEvent): void {
    state.patch({ alt: event.altKey });
    if (keepsKeys(event.target)) return;
    if (running ? keyInGesture(event) : cropKey(event) || tool()?.key?.(board, event)) {
      event.preventDefault();
      event.stopPropagation();
    } else if (event.code === "Space" && !belongsToControl()) {
      event.preventDefault();
      state.patch({ space: true });
    }
  }

  /** Escape and Undo take a running gesture back; no other command comes between press and release. */
  function keyInGesture(event: KeyboardEvent): boolean {
    if (heldKeys.has(event.key)) {
      followHeldKeys(event);
      return false;
    }
    if (event.key === "Escape" || isUndoKey(event)) cancelGesture();
    return true;
  }

  /** A key that is pressed or let go during a drag counts at once, also while the hand rests. */
  function followHeldKeys({ key, repeat, altKey, shiftKey, ctrlKey, metaKey }: KeyboardEvent): void {
    if (!running || repeat || !heldKeys.has(key)) return;
    const command = ctrlKey || metaKey;
    running.last = { ...running.last, alt: altKey, shift: shiftKey, command, samples: [] };
    running.gesture.move?.(running.last);
  }

  function cropKey(event: KeyboardEvent): boolean {
    if (!editor.state.get().cropID || (event.key !== "Enter" && event.key !== "Escape")) return false;
    editor.setCropID(null);
    return true;
  }

  const keyUp = (event: KeyboardEvent) => {
    state.patch({ alt: event.altKey, space: event.code !== "Space" && state.get().space });
    followHeldKeys(event);
  };
  const releaseKeys = () => state.patch({ alt: false, space: false });

  /** Follows the element until the returned call. */
  function attach(to: HTMLElement): () => void {
    element = to;
    const measure = () => {
      state.patch({ size: { w: to.offsetWidth, h: to.offsetHeight } });
      loop.request();
    };
    const observer = new ResizeObserver(measure);
    observer.observe(to);
    measure();
    const leave = () => state.patch({ hover: null, pointer: null, guideHover: null });
    const handlers: [EventTarget, string, (event: never) => unknown, AddEventListenerOptions?][] = [
      [to, "pointerdown", pointerDown],
      // The text being edited keeps the focus, but for the fields of its own bar.
      [
        to,
        "mousedown",
        (event: MouseEvent) =>
          editor.state.get().editing &&
          !(event.target as Element).closest(".vm3-canvas-ui") &&
          event.preventDefault(),
      ],
      [to, "pointermove", pointerMove],
      [to, "pointerup", pointerUp],
      [to, "pointercancel", (event: PointerEvent) => forgetPointer(event)],
      [to, "lostpointercapture", (event: PointerEvent) => forgetPointer(event)],
      [to, "pointerleave", leave],
      [to, "dblclick", doubleClick],
      [to, "wheel", wheel, { passive: false }],
      [window, "pointermove", noteGlide, { capture: true }],
      [window, "wheel", noteGlide, { capture: true, passive: true }],
      [window, "keydown", noteMovingHand, { capture: true }],
      // Not on the window: what floats over the page closes first.
      [document, "keydown", keyDown, { capture: true }],
      [window, "keyup", keyUp],
      [window, "blur", releaseKeys],
      // The canvas quality may have been chosen anew.
      [window, storedEvent, loop.request],
    ];
    for (const [on, name, call, options] of handlers)
      on.addEventListener(name, call as EventListener, options);
    // Nothing is shown yet that could stand in: the first drawing is made for the view that it appears in.
    let unseen = true;
    const firstFrame = requestAnimationFrame(() => {
      unseen = false;
    });
    let { view, tool: current } = editor.state.get();
    const unsubscribe = editor.state.subscribe(() => {
      const next = editor.state.get();
      if (next.tool !== current) toolChanged(current);
      current = next.tool;
      if (next.view !== view) {
        clearTimeout(settle);
        if (unseen) settleView();
        else {
          const isGliding = performance.now() - lastGlide < settling.hand;
          settle = window.setTimeout(settleView, isGliding ? settling.hand : settling.command);
        }
      }
      view = next.view;
      loop.request();
    });
    const unwatch = subscribeContextRestore(() => loop.forget());
    return () => {
      dropFinger();
      // What is half drawn when another tab is shown belongs to the design.
      finishGesture();
      toolChanged(current);
      unwatch();
      observer.disconnect();
      unsubscribe();
      clearTimeout(settle);
      cancelAnimationFrame(firstFrame);
      loop.dispose();
      for (const [on, name, call, options] of handlers)
        on.removeEventListener(name, call as EventListener, options);
      element = null;
    };
  }

  function toolChanged(left: ToolID): void {
    byID.get(left)?.leave?.(board);
    // The next tool may never look at what lies under a resting pointer.
    state.patch({ hover: null, guideHover: null });
  }

  function noteGlide(): void {
    lastGlide = performance.now();
    noteMovingHand();
  }

  function settleView(): void {
    state.patch({ settledView: editor.state.get().view });
    loop.request();
  }

  const viewportPoint = (event: MouseEvent) => viewportPlace()(event);

  return {
    ...board,
    viewportPoint,
    attach,
    attachPage: loop.attach,
    drop,
    tool,
    isDragging: () => running !== null,
  };
}

export type BoardEngine = ReturnType<typeof createBoard>;

const middle = (a: Point, b: Point) => ({ x: (a.x + b.x) / 2, y: (a.y + b.y) / 2 });

/**
 * Space presses the control that the keyboard has led to. One that was clicked has the focus too, but there
 * Space is for moving the board.
 */
const belongsToControl = (): boolean =>
  document.activeElement !== document.body &&
  document.activeElement?.matches(":focus-visible:not(.vm3-viewport)") === true;
