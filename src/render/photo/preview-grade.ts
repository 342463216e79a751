import { createNewestOnly } from "../../base/queue.ts";
import type { PixelPicture } from "../../design/records/index.ts";
import { createCanvas } from "../canvas.ts";
import type { ImageCache } from "../image-cache.ts";
import { gradeInBands, gradeWorkersReady, releaseBand, sourceOf } from "./grade-pool.ts";
import {
  basePixels,
  type GradeRequest,
  gradeHere,
  gradeKey,
  isOutdated,
  putPixels,
  requestRecipe,
} from "./grade-request.ts";

/** The grade of a layer that is shown while its settings change: always the newest that is done. */
interface Preview {
  key: string;
  canvas: HTMLCanvasElement;
  /** Somebody else keeps the canvas: the next grade needs one of its own. */
  shared: boolean;
  readonly follow: (wanted: { key: string; request: GradeRequest }) => Promise<void>;
}

const keptPreviews = 24;
/** By layer and size: the same layer may be seen at two sizes at once. They go with the design's pictures. */
type Previews = Map<string, Preview>;
const previewsOf = new WeakMap<ImageCache, Previews>();

export interface ShownGrade {
  readonly canvas: HTMLCanvasElement;
  /** Whether the canvas shows what was asked for, or something older until that is ready */
  readonly current: boolean;
  /** Hands the canvas over for good: it is not drawn into again. */
  readonly share: () => HTMLCanvasElement;
}

/**
 * The layer's newest grade. One that is out of date is shown until the workers have the next: they take up only
 * the newest wish, so a drag never queues up old ones. `onChange` hears of every new one.
 */
export function previewGrade(
  layer: string,
  request: GradeRequest,
  images: ImageCache,
  onChange: () => void,
): ShownGrade {
  const previews: Previews = previewsOf.get(images) ?? new Map();
  previewsOf.set(images, previews);
  const key = gradeKey(request);
  const slot = `${layer}|${request.pw}x${request.ph}`;
  const older = previews.get(slot) ?? previewAtOtherSize(previews, layer);
  const ready = older && (older.key === key || gradeWorkersReady());
  const start = ready ? older : { key, canvas: gradeHere(request), shared: false };
  const preview = previews.get(slot) ?? createPreview(start, onChange);
  if (!ready) Object.assign(preview, start);
  previews.delete(slot);
  previews.set(slot, preview);
  if (previews.size > keptPreviews) previews.delete(previews.keys().next().value!);

  const current = preview.key === key;
  if (!current) void preview.follow({ key, request });
  const share = () => {
    preview.shared = true;
    return preview.canvas;
  };
  return { canvas: preview.canvas, current, share };
}

function previewAtOtherSize(previews: Previews, layer: string): Preview | undefined {
  return [...previews].findLast(([slot]) => slot.startsWith(`${layer}|`))?.[1];
}

function createPreview({ key, canvas }: Pick<Preview, "key" | "canvas">, onChange: () => void): Preview {
  const preview: Preview = {
    key,
    canvas,
    // It may be the canvas of another size.
    shared: true,
    follow: createNewestOnly(async (wanted) => {
      await gradeInto(preview, wanted);
      onChange();
    }),
  };
  return preview;
}

async function gradeInto(
  preview: Preview,
  { key, request }: { key: string; request: GradeRequest },
): Promise<void> {
  if (isOutdated(request)) return;
  const bands: { band: PixelPicture; top: number }[] = [];
  const fits = () =>
    !preview.shared && preview.canvas.width === request.pw && preview.canvas.height === request.ph;
  const target = () => (fits() ? preview.canvas : createCanvas(request.pw, request.ph));
  try {
    const take = (band: PixelPicture, top: number) => void bands.push({ band, top });
    await gradeInBands(sourceOf(basePixels(request)), requestRecipe(request), take, { urgent: true });
    const canvas = target();
    for (const { band, top } of bands) {
      putPixels(canvas, band, top);
      releaseBand(band);
    }
    Object.assign(preview, { key, canvas, shared: false });
  } catch {
    if (isOutdated(request)) return;
    preview.key = key;
    try {
      // The page takes over; should it fail too, the older picture stays.
      Object.assign(preview, { canvas: gradeHere(request, target()), shared: false });
    } catch {}
  }
}
