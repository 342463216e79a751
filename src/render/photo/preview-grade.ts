import { createNewestOnly } from "../../base/queue.ts";
import type { PixelPicture } from "../../design/records/index.ts";
import { createCanvas } from "../canvas.ts";
import { gradeInBands, gradeWorkersReady, sourceOf } from "./grade-pool.ts";
import {
  basePixels,
  type GradeRequest,
  gradeHere,
  gradeKey,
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

const keptPreviews = 8;
const previews = new Map<string, Preview>();

/**
 * The layer's newest grade. One that is out of date is shown until the workers have the next: they take up only
 * the newest wish, so a drag never queues up old ones. `onChange` hears of every new one.
 */
export function previewGrade(
  slot: string,
  request: GradeRequest,
  onChange: () => void,
): { canvas: HTMLCanvasElement; current: boolean } {
  const key = gradeKey(request);
  const preview = previews.get(slot);
  if (preview && preview.key !== key && gradeWorkersReady()) {
    void preview.follow({ key, request });
    return { canvas: preview.canvas, current: false };
  }
  if (preview?.key === key) return { canvas: preview.canvas, current: true };
  const canvas = gradeHere(request);
  if (preview) Object.assign(preview, { key, canvas, shared: false });
  else addPreview(slot, key, canvas, onChange);
  return { canvas, current: true };
}

/** The preview's canvas is kept by the caller from now on and not drawn into again. */
export function sharePreview(slot: string): void {
  const preview = previews.get(slot);
  if (preview) preview.shared = true;
}

function addPreview(slot: string, key: string, canvas: HTMLCanvasElement, onChange: () => void): void {
  const preview: Preview = {
    key,
    canvas,
    shared: false,
    follow: createNewestOnly(async (wanted) => {
      await gradeInto(preview, wanted);
      onChange();
    }),
  };
  previews.set(slot, preview);
  if (previews.size > keptPreviews) previews.delete(previews.keys().next().value!);
}

async function gradeInto(
  preview: Preview,
  { key, request }: { key: string; request: GradeRequest },
): Promise<void> {
  const bands: { band: PixelPicture; top: number }[] = [];
  const fits = () =>
    !preview.shared && preview.canvas.width === request.pw && preview.canvas.height === request.ph;
  const target = () => (fits() ? preview.canvas : createCanvas(request.pw, request.ph));
  try {
    const take = (band: PixelPicture, top: number) => void bands.push({ band, top });
    await gradeInBands(sourceOf(basePixels(request)), requestRecipe(request), take, { urgent: true });
    const canvas = target();
    for (const { band, top } of bands) putPixels(canvas, band, top);
    Object.assign(preview, { key, canvas, shared: false });
  } catch {
    preview.key = key;
    try {
      // The page takes over; should it fail too, the older picture stays.
      Object.assign(preview, { canvas: gradeHere(request, target()), shared: false });
    } catch {}
  }
}
