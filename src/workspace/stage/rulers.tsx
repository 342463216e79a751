import { type PointerEvent, useLayoutEffect, useRef, useState } from "react";
import { getCanvasPrefs, useCanvasPrefs } from "../../canvas/editor/canvas-preferences.ts";
import type { Editor } from "../../canvas/editor/editor.ts";
import { activeBoard } from "../../canvas/editor/selectors.ts";
import { useEditor } from "../../canvas/editor/use-editor.ts";
import type { Artboard, Point } from "../../design/records/index.ts";
import { setRulerGuide } from "../../design/ruler-guides.ts";
import { context2D } from "../../render/canvas.ts";
import { watchCanvasContextLoss } from "../../render/context-loss.ts";
import { rulerScale } from "./ruler-scale.ts";
import "./rulers.css";

type Axis = "x" | "y";

/** Along the top and the left, counting from the active artboard's corner. A drag out of them makes a guide. */
export function Rulers() {
  const editor = useEditor();
  const top = useRef<HTMLCanvasElement>(null);
  const left = useRef<HTMLCanvasElement>(null);
  const prefs = useCanvasPrefs();
  // biome-ignore lint/correctness/useExhaustiveDependencies: units and resolution change what is drawn
  useLayoutEffect(() => keepDrawn(editor, top.current!, left.current!), [editor, prefs]);
  const guide = useNewGuide(editor);
  const { drawn } = guide;
  return (
    <div className="vemble-rulers">
      <canvas ref={top} className="vm3-ruler top" title="Drag down to add a guide" {...guide.handlers("y")} />
      <canvas
        ref={left}
        className="vm3-ruler left"
        title="Drag right to add a guide"
        {...guide.handlers("x")}
      />
      <i className="corner" title="Rulers measure from the active artboard's top-left corner" />
      {drawn && (
        <div
          className={`vm3-guide-ghost ${drawn.axis}`}
          style={{ [drawn.axis === "x" ? "left" : "top"]: drawn.at }}
        >
          <b>{`${drawn.distance} px`}</b>
        </div>
      )}
    </div>
  );
}

interface NewGuide {
  readonly axis: Axis;
  /** Pixels of the stage */
  readonly at: number;
  /** Board pixels */
  readonly position: number;
  /** Artboard pixels from its corner */
  readonly distance: number;
}

function useNewGuide(editor: Editor) {
  const [drawn, setDrawn] = useState<NewGuide | null>(null);
  const drag = useRef<Axis | null>(null);

  /** Nothing while the pointer is still over the ruler */
  const guideAt = (event: PointerEvent<HTMLElement>): NewGuide | null => {
    const axis = drag.current;
    if (!axis) return null;
    const state = editor.state.get();
    const at = stagePoint(event.currentTarget, event)[axis];
    if (at <= state.stage[axis]) return null;
    const position = Math.round((at - state.view[axis]) / state.view.zoom);
    return { axis, at, position, distance: Math.round(position - activeBoard(state)[axis]) };
  };
  const end = () => {
    drag.current = null;
    setDrawn(null);
  };

  return {
    drawn,
    handlers: (axis: Axis) => ({
      onPointerDown: (event: PointerEvent<HTMLElement>) => {
        if (event.button) return;
        event.preventDefault();
        event.stopPropagation();
        event.currentTarget.setPointerCapture(event.pointerId);
        drag.current = axis;
      },
      onPointerMove: (event: PointerEvent<HTMLElement>) => drag.current && setDrawn(guideAt(event)),
      onPointerUp: (event: PointerEvent<HTMLElement>) => {
        const guide = guideAt(event);
        end();
        if (!guide) return;
        editor.commit(setRulerGuide(editor.state.get().doc, guide.axis, -1, guide.position));
        editor.setOption("showGuides", true);
      },
      onPointerCancel: end,
    }),
  };
}

/** The interface size is a CSS zoom on the page's root: client pixels are larger than ours by that factor. */
function stagePoint(inside: HTMLElement, event: { readonly clientX: number; readonly clientY: number }) {
  return stagePlace(inside.closest<HTMLElement>(".vemble-stage")!)(event);
}

function stagePlace(stage: HTMLElement) {
  const box = stage.getBoundingClientRect();
  const factor = box.width / Math.max(1, stage.offsetWidth);
  return (event: { readonly clientX: number; readonly clientY: number }) => ({
    x: (event.clientX - box.left) / factor,
    y: (event.clientY - box.top) / factor,
  });
}

/** Sizes and colours are read when they can have changed: asking in each frame would lay out the page twice. */
function keepDrawn(editor: Editor, top: HTMLCanvasElement, left: HTMLCanvasElement): () => void {
  const stage = top.closest<HTMLElement>(".vemble-stage")!;
  let frame = 0;
  let seen = editor.state.get();
  let rulers: readonly Ruler[] = [];
  let pointer: Point | null = null;
  const draw = () => {
    for (const ruler of rulers) drawRuler(editor, ruler, pointer);
  };
  /** All changes before a frame are drawn in it together. */
  const request = () => {
    cancelAnimationFrame(frame);
    frame = requestAnimationFrame(draw);
  };
  const measure = () => {
    const ink = readInk(stage);
    rulers = [measureRuler(top, "x", 0, ink), measureRuler(left, "y", left.offsetTop, ink)];
    request();
  };
  const unsubscribe = editor.state.subscribe(() => {
    const next = editor.state.get();
    if (next.view !== seen.view || !sameFrame(activeBoard(next), activeBoard(seen))) request();
    seen = next;
  });
  for (const canvas of [top, left]) watchCanvasContextLoss(canvas, request);
  const sizes = new ResizeObserver(measure);
  sizes.observe(top);
  sizes.observe(left);
  const unfollow = followPointer(stage, (point) => {
    pointer = point;
    request();
  });
  const themes = new MutationObserver(measure);
  themes.observe(document.documentElement, { attributeFilter: ["data-accent", "data-pasteboard", "style"] });
  return () => {
    cancelAnimationFrame(frame);
    unsubscribe();
    unfollow();
    sizes.disconnect();
    themes.disconnect();
  };
}

/** Layers change the artboard's record all the time, its rulers only follow its frame. */
const sameFrame = (a: Artboard, b: Artboard): boolean =>
  a === b ||
  (a.x === b.x && a.y === b.y && a.width === b.width && a.height === b.height && a.print === b.print);

/** Tells where on the stage the pointer is, and when it has left. */
function followPointer(stage: HTMLElement, show: (point: Point | null) => void): () => void {
  // Asking at each move would lay out the page anew.
  let place = stagePlace(stage);
  const measure = () => {
    place = stagePlace(stage);
  };
  const move = (event: globalThis.PointerEvent) => show(place(event));
  const leave = () => show(null);
  const observer = new ResizeObserver(measure);
  observer.observe(stage);
  stage.addEventListener("pointerenter", measure);
  stage.addEventListener("pointermove", move, { passive: true });
  stage.addEventListener("pointerleave", leave);
  return () => {
    observer.disconnect();
    stage.removeEventListener("pointerenter", measure);
    stage.removeEventListener("pointermove", move);
    stage.removeEventListener("pointerleave", leave);
  };
}

const majorTick = 16;
const minorTick = 5;
/** From a tick to its number */
const numberGap = 4;

interface Ink {
  readonly font: string;
  readonly page: string;
  readonly tick: string;
  readonly number: string;
  readonly pointer: string;
}

function readInk(stage: HTMLElement): Ink {
  const style = getComputedStyle(stage);
  const token = (name: string) => style.getPropertyValue(name);
  return {
    font: `${token("--weight")} ${token("--type-tiny")} ${token("--font")}`,
    page: token("--fill-hover"),
    tick: token("--text-off"),
    number: token("--text-dim"),
    pointer: token("--select"),
  };
}

interface Ruler {
  readonly canvas: HTMLCanvasElement;
  readonly axis: Axis;
  /** The stage pixel at which the canvas begins */
  readonly start: number;
  readonly length: number;
  readonly thickness: number;
  /** Canvas pixels for each of the page's */
  readonly ratio: number;
  readonly ink: Ink;
}

function measureRuler(canvas: HTMLCanvasElement, axis: Axis, start: number, ink: Ink): Ruler {
  const { offsetWidth, offsetHeight } = canvas;
  const [length, thickness] = axis === "x" ? [offsetWidth, offsetHeight] : [offsetHeight, offsetWidth];
  const enlarged = canvas.getBoundingClientRect().width / Math.max(1, offsetWidth);
  const ratio = Math.min(3, (devicePixelRatio || 1) * enlarged);
  const width = Math.round(offsetWidth * ratio);
  const height = Math.round(offsetHeight * ratio);
  if (canvas.width !== width) canvas.width = width;
  if (canvas.height !== height) canvas.height = height;
  return { canvas, axis, start, length, thickness, ratio, ink };
}

/** With a line where the pointer is: an element of its own would cost the browser far more in every move. */
function drawRuler(editor: Editor, ruler: Ruler, pointer: Point | null): void {
  const { canvas, axis, start, length, thickness, ratio, ink } = ruler;
  const state = editor.state.get();
  const { view } = state;
  const board = activeBoard(state);
  const { units, dpi } = getCanvasPrefs();
  const scale = rulerScale(board, view.zoom, units, dpi);
  const context = context2D(canvas);
  // Along the ruler is x, its inner edge at the bottom; the left one is turned and mirrored.
  if (axis === "x") context.setTransform(ratio, 0, 0, ratio, 0, 0);
  else context.setTransform(0, ratio, ratio, 0, 0, 0);
  context.clearRect(0, 0, length, thickness);

  const zero = view[axis] + board[axis] * view.zoom - start;
  const size = (axis === "x" ? board.width : board.height) * view.zoom;
  context.fillStyle = ink.page;
  context.fillRect(zero, 0, size, thickness);

  const first = Math.floor(-zero / view.zoom / scale.minor);
  const last = (length - zero) / view.zoom / scale.minor;
  const perMajor = Math.round(scale.major / scale.minor);
  const ticks = Array.from({ length: Math.max(0, Math.floor(last) - first + 1) }, (_, index) => {
    const tick = first + index;
    return { tick, major: tick % perMajor === 0, at: Math.round(zero + tick * scale.minor * view.zoom) };
  });
  context.fillStyle = ink.tick;
  for (const { major, at } of ticks) {
    const tall = major ? majorTick : minorTick;
    context.fillRect(at, thickness - tall, 1, tall);
  }
  context.font = ink.font;
  context.fillStyle = ink.number;
  for (const { tick, major, at } of ticks) {
    // Half a number would lie.
    if (!major || at + numberGap < (axis === "x" ? thickness : 0)) continue;
    drawNumber(context, scale.text(tick * scale.minor), axis, at);
  }
  if (!pointer) return;
  context.fillStyle = ink.pointer;
  context.fillRect(Math.round(pointer[axis] - start), 0, 1, thickness);
}

function drawNumber(context: CanvasRenderingContext2D, text: string, axis: Axis, at: number): void {
  if (axis === "x") {
    context.fillText(text, at + numberGap, 10);
    return;
  }
  context.save();
  // Reads upwards and ends just below its tick.
  context.transform(0, 1, 1, 0, at + numberGap, 10);
  context.rotate(-Math.PI / 2);
  context.textAlign = "right";
  context.fillText(text, 0, 0);
  context.restore();
}
