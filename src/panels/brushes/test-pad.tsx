/*
 * Records scribbles as points and paints them with the current brush. A stroke in progress is
 * stamped onto a canvas of its own and shown over the dry canvas, then laid into it when the
 * pointer is released. Because points and seeds are kept, a change of preset, ink or size clears
 * the dry canvas and paints every finished stroke again.
 */
import { type PointerEvent, useEffect, useMemo, useRef } from "react";
import { seedFromString } from "../../base/random.ts";
import { useEditor } from "../../canvas/editor/use-editor.ts";
import type { BrushPreset } from "../../design/records/index.ts";
import { Button } from "../../kit/index.ts";
import { BrushStamper, type StrokePoint } from "../../render/brush/stamper.ts";
import { finishStroke, renderBrushStroke } from "../../render/brush/stroke.ts";
import { blendToComposite, context2D, createCanvas } from "../../render/canvas.ts";
import { paperFor } from "./brush-sample.ts";

interface BrushTestPadProps {
  readonly preset: BrushPreset;
  readonly ink: string;
  /** Screen pixels */
  readonly size: number;
}

/**
 * Holds what is needed to paint the stroke again with another brush. The seed stays with the
 * points so that its random jitter comes from the same start each time.
 */
interface Stroke {
  readonly points: StrokePoint[];
  readonly seed: number;
}

/** Two pixels for each of the screen's */
const pad = { width: 1040, height: 600 } as const;
/**
 * Converts the brush size from screen pixels to canvas pixels: size 28 paints at 56.
 */
const sharpness = 2;

/** Paper to scribble on. What is there already changes with the brush. */
export function BrushTestPad({ preset, ink, size }: BrushTestPadProps) {
  const { images } = useEditor();
  const canvas = useRef<HTMLCanvasElement>(null);
  const strokes = useRef<readonly Stroke[]>([]);
  /** All strokes but the one under the pen */
  const dry = useMemo(() => createCanvas(pad.width, pad.height), []);

  // Applies opacity and blending to the stroke as a whole, so stamps that overlap within it don't
  // add up past the maximum. The offset shifts back a picture drawn with a margin. Restoring the
  // context keeps these settings from affecting the next drawing.
  const lay = (context: CanvasRenderingContext2D, stroke: CanvasImageSource, offset = 0) => {
    context.save();
    context.globalAlpha = preset.opacity / 100;
    context.globalCompositeOperation = blendToComposite(preset.blend);
    context.drawImage(stroke, -offset, -offset);
    context.restore();
  };
  const show = (wet?: HTMLCanvasElement) => {
    const context = context2D(canvas.current!);
    context.clearRect(0, 0, pad.width, pad.height);
    context.drawImage(dry, 0, 0);
    if (wet) lay(context, wet);
  };
  const repaint = () => {
    const context = context2D(dry);
    context.clearRect(0, 0, pad.width, pad.height);
    for (const { points, seed } of strokes.current) {
      const { width, height } = pad;
      const drawn = renderBrushStroke(points, preset, ink, sharpness * size, seed, images, 1, width, height);
      lay(context, drawn.canvas, drawn.pad);
    }
    show();
  };

  // biome-ignore lint/correctness/useExhaustiveDependencies: the strokes are painted anew for another brush
  useEffect(() => {
    // Waits for the next frame, and the cleanup cancels a repaint that is still pending, so
    // several quick slider changes cost one repaint.
    const wait = requestAnimationFrame(repaint);
    return () => cancelAnimationFrame(wait);
  }, [preset, ink, size]);

  const press = (event: PointerEvent<HTMLCanvasElement>) => {
    // Only button 0 draws: the main mouse button, a finger or the pen's tip.
    if (event.button) return;
    const surface = event.currentTarget;
    // Capture keeps the moves coming when the pointer leaves the canvas, and losing it is the
    // signal that ends the stroke.
    surface.setPointerCapture(event.pointerId);
    const stroke: Stroke = { points: [], seed: seedFromString(String(Date.now())) };
    const raw = context2D(createCanvas(pad.width, pad.height));
    const stamper = new BrushStamper(raw, preset, ink, sharpness * size, stroke.seed, images);
    // Finishes a copy, because raw must stay as the stamper left it: more stamps follow, and
    // finishing it in place would apply the finish again at each move.
    const finished = () => {
      const context = context2D(createCanvas(pad.width, pad.height));
      context.drawImage(raw.canvas, 0, 0);
      finishStroke(context, preset, ink, sharpness * size, 1, images);
      return context.canvas;
    };
    const add = (sample: globalThis.PointerEvent) => {
      const point = pointOn(surface, sample);
      stroke.points.push(point);
      stamper.add(point);
    };
    const move = (next: globalThis.PointerEvent) => {
      // A browser may merge several pen samples into one event. Taking them all keeps fast curves
      // smooth; if the list is empty, the event itself is used.
      const samples = next.getCoalescedEvents();
      for (const sample of samples.length ? samples : [next]) add(sample);
      show(finished());
    };
    add(event.nativeEvent);
    show(finished());
    surface.addEventListener("pointermove", move);
    surface.addEventListener(
      "lostpointercapture",
      () => {
        surface.removeEventListener("pointermove", move);
        // From here on repaint includes the stroke. It is then laid into the dry canvas directly,
        // which saves painting the others again.
        strokes.current = [...strokes.current, stroke];
        lay(context2D(dry), finished());
        show();
      },
      { once: true },
    );
  };

  return (
    <div className="vm3-test-pad">
      <canvas
        ref={canvas}
        {...pad}
        aria-label="Test pad"
        style={{ background: paperFor(ink) }}
        onPointerDown={press}
      />
      <Button
        kind="quiet"
        onClick={() => {
          // Has to come before repaint, which paints whatever this ref holds.
          strokes.current = [];
          repaint();
        }}
      >
        Clear pad
      </Button>
    </div>
  );
}

/**
 * Converts window coordinates to canvas pixels. With a 1040 pixel canvas shown 520 wide the factor
 * is 2, so a point 100 from the left edge lands at x 200. The height uses the same factor, so the
 * canvas must keep its proportions on the page. A mouse, or a pressure of 0, counts as 0.5.
 */
function pointOn(surface: HTMLCanvasElement, event: globalThis.PointerEvent): StrokePoint {
  const { left, top, width } = surface.getBoundingClientRect();
  const factor = surface.width / width;
  return {
    x: (event.clientX - left) * factor,
    y: (event.clientY - top) * factor,
    pressure: event.pointerType === "mouse" ? 0.5 : event.pressure || 0.5,
  };
}
