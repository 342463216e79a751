import {
  type CSSProperties,
  type PointerEvent,
  useCallback,
  useEffect,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from "react";
import { altKey } from "../../base/platform.ts";
import { useLiveGradeRedraw } from "../../canvas/board/live-grade.ts";
import { MaskMarks } from "../../canvas/tools/local/mask-marks.tsx";
import type { Point } from "../../design/records/index.ts";
import { scalePictureToFit } from "../../panels/photo/tones.ts";
import { context2D } from "../../render/canvas.ts";
import type { ImageCache } from "../../render/image-cache.ts";
import { gradeWorkersReady } from "../../render/photo/grade-pool.ts";
import { isInteractivePreview } from "../../render/photo/graded-picture.ts";
import { cropPlace, frameOnStage } from "./crop-frame.ts";
import { type DeskState, paintedMask, useDesk, useDeskState, useEdits } from "./desk.ts";
import {
  croppedDesign,
  developAhead,
  developedDesign,
  maskPicture,
  paintPhoto,
  paintUncropped,
} from "./paint-stage.ts";
import { pressStage, type StageDrag } from "./stage-drags.ts";
import { photoMapping, stagePlace } from "./stage-place.ts";
import type { DevelopPicture } from "./use-picture.ts";

/** Pixels on the long side of what masks are shown on */
const maskSide = 640;

interface DevelopStageProps {
  readonly images: ImageCache;
  readonly shown: DevelopPicture;
}

/** The photo, large, with what the hand does on it */
export function DevelopStage({ images, shown: { source, picture, isSharp } }: DevelopStageProps) {
  const desk = useDesk();
  const { photo } = desk;
  const state = useDeskState((all) => all);
  const edits = useEdits();
  const stage = useRef<HTMLDivElement>(null);
  const canvas = useRef<HTMLCanvasElement>(null);
  const size = useSize(stage);
  const pixelRatio = window.devicePixelRatio || 1;
  const { crop: work, original, split, overlay } = state;
  const { active, isPainting } = paintedMask(state, edits);

  const crop = work ? undefined : edits?.crop;
  const plain = useMemo(() => croppedDesign(photo, source, crop), [photo, source, crop]);
  const design = useMemo(() => developedDesign(plain, photo, edits), [plain, photo, edits]);
  const place = stagePlace(crop, photo, size, state, pixelRatio);
  const mapping = photoMapping(crop, photo, place);
  const turned = work && cropPlace(work.crop, photo, size);
  const small = useMemo(() => {
    if (!overlay || !picture) return null;
    const copy = scalePictureToFit(picture, maskSide);
    return context2D(copy).getImageData(0, 0, copy.width, copy.height);
  }, [overlay, picture]);
  const mask = useMemo(() => (small && active ? maskPicture(active, small) : null), [small, active]);

  const paint = useRef(() => {});
  const redraw = useRedraw(paint);
  useLiveGradeRedraw(redraw);
  useEffect(() => images.listen(redraw), [images, redraw]);
  const view = [plain, state, size, picture, mask];
  const lastView = useRef<readonly unknown[]>([]);
  useLayoutEffect(() => {
    paint.current = () => {
      if (!canvas.current || !size.width || !picture) return;
      const progress = { unfinished: !isSharp };
      const painted = { design, images, pixelRatio, progress };
      if (work && turned) paintUncropped(canvas.current, painted, work.crop.angle, turned);
      else paintPhoto(canvas.current, { ...painted, place, original, split, mask });
      stage.current!.ariaBusy = String(progress.unfinished);
    };
    stage.current!.ariaBusy = "true";
    const isNew = view.some((part, index) => part !== lastView.current[index]);
    lastView.current = view;
    // While a slider moves, painting the old photo once more would hold up the new one, which redraws by itself.
    if (isNew || work || !isInteractivePreview() || !gradeWorkersReady()) redraw();
    else
      developAhead({ design, images, pixelRatio, progress: { unfinished: false } }, place.scale * pixelRatio);
  });

  const drag = useRef<StageDrag | null>(null);
  const pointOf = (event: PointerEvent) => {
    const element = stage.current!;
    const { left, top, width } = element.getBoundingClientRect();
    const scale = element.clientWidth / width;
    return {
      x: (event.clientX - left) * scale,
      y: (event.clientY - top) * scale,
      alt: event.altKey,
      shift: event.shiftKey,
    };
  };
  const release = () => {
    const ended = drag.current;
    drag.current = null;
    ended?.end?.();
  };
  const isMasking = Boolean(state.maskTool || active);
  /** Shows how wide the brush paints. */
  const ring = useRef<HTMLElement>(null);
  const moveRing = ({ x, y }: Point) => {
    if (ring.current) ring.current.style.translate = `${x}px ${y}px`;
  };

  return (
    <div
      ref={stage}
      className={`develop-stage ${cursorOf(state, isPainting)}`}
      data-live-drag={isMasking || undefined}
      aria-busy
      onPointerDown={(event) => {
        if (event.button || !picture) return;
        event.currentTarget.setPointerCapture(event.pointerId);
        drag.current = pressStage(desk, { size, place, mapping }, pointOf(event));
      }}
      onPointerMove={(event) => {
        const at = pointOf(event);
        moveRing(at);
        drag.current?.move(at);
      }}
      onPointerUp={release}
      onPointerCancel={release}
    >
      <canvas ref={canvas} role="img" aria-label={photo.name} />
      {!picture && <p>Developing…</p>}
      {work && turned && <CropFrame frame={frameOnStage(work.crop, photo, turned)} />}
      {!work && active && !original && (
        <svg className="mask-lines" aria-hidden="true">
          <MaskMarks shape={active} place={mapping.toStage} />
        </svg>
      )}
      {isPainting && !work && (
        <i
          ref={ring}
          className="brush-ring"
          style={{ width: (state.brush / 100) * photo.width * place.scale }}
        />
      )}
      {!work && split !== null && !original && (
        <hr
          style={{
            left: place.x + split * place.w * place.scale,
            top: place.y,
            height: place.h * place.scale,
          }}
        />
      )}
      {!work && (original || split !== null) && (
        <span className="tag">{original ? "Original" : "Before · After"}</span>
      )}
      <span className="hint-line">{hintOf(state, isPainting, active !== undefined)}</span>
    </div>
  );
}

function cursorOf({ crop, maskTool, split, zoom }: DeskState, isPainting: boolean): string {
  if (crop) return "cropping";
  if (maskTool || isPainting) return "masking";
  if (split !== null) return "splitting";
  return zoom === "fit" ? "fitted" : "close";
}

function hintOf({ crop, maskTool }: DeskState, isPainting: boolean, isActive: boolean): string {
  if (crop)
    return "Drag the frame or its corners · drag outside it to turn · X swaps portrait/landscape · Enter to apply, Esc to cancel";
  if (isPainting)
    return `Paint the adjustment in · hold ${altKey} to erase · O shows the mask · Esc when done`;
  if (maskTool === "linear") return "Drag from where it's strongest to where it fades";
  if (maskTool === "radial") return "Drag from the centre outwards (Shift for a circle)";
  return isActive ? "O shows the mask · Esc when you're done" : "";
}

interface CropFrameProps {
  readonly frame: ReturnType<typeof frameOnStage>;
}

const corners = ["nw", "ne", "sw", "se"] as const;

function CropFrame({ frame: { left, top, right, bottom } }: CropFrameProps) {
  const style: CSSProperties = { left, top, width: right - left, height: bottom - top };
  return (
    <div className="crop-frame" style={style}>
      {corners.map((corner) => (
        <i key={corner} className={corner} />
      ))}
    </div>
  );
}

function useSize(element: { readonly current: HTMLElement | null }) {
  const [size, setSize] = useState({ width: 0, height: 0 });
  useLayoutEffect(() => {
    const measure = () => {
      const { clientWidth: width, clientHeight: height } = element.current!;
      setSize((old) => (old.width === width && old.height === height ? old : { width, height }));
    };
    measure();
    const observer = new ResizeObserver(measure);
    observer.observe(element.current!);
    return () => observer.disconnect();
  }, [element]);
  return size;
}

/** However often it is asked for, it draws once a frame. */
function useRedraw(paint: { readonly current: () => void }): () => void {
  const frame = useRef(0);
  useEffect(() => () => cancelAnimationFrame(frame.current), []);
  return useCallback(() => {
    cancelAnimationFrame(frame.current);
    frame.current = requestAnimationFrame(() => paint.current());
  }, [paint]);
}
