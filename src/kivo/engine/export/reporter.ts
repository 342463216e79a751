/*
 * Turns the course of an export into messages on a port. Sound and pictures go through one helper,
 * which adds the total and zeros for speed and time left. Reports on pictures are thinned by two
 * clocks kept between calls, the slower of which decides when a preview goes along.
 */
import { blobToDataURL } from "../../../base/data-url.ts";
import { imageOf, type PaintedPicture } from "./film-painter.ts";
import type { ExportProgress } from "./settings.ts";

/** Milliseconds between two reports, and between two previews */
const reportPause = 100;
const previewPause = 500;
/** Pixels */
const previewWidth = 480;

/** Tells the page how far an export has come. */
export function createReporter(port: MessagePort, total: number) {
  let began = 0;
  let reported = Number.NEGATIVE_INFINITY;
  let previewed = Number.NEGATIVE_INFINITY;
  const tell = (progress: Partial<ExportProgress> & Pick<ExportProgress, "phase" | "frame">) =>
    port.postMessage({ total, fps: 0, eta: 0, ...progress } satisfies ExportProgress);

  return {
    /** So much of the sound, 0 to 1, is in the file. */
    heard: (share: number): void => tell({ phase: "Mixing sound", frame: Math.round(share * total) }),
    /** So many pictures are drawn. */
    async rendered(frame: number, picture: PaintedPicture, slowFiles: ReadonlySet<string>): Promise<void> {
      const now = performance.now();
      began ||= now;
      // Checked before the pauses, so that the change of phase can't be swallowed by them.
      if (frame === total) return tell({ phase: "Finishing", frame });
      if (now - reported < reportPause) return;
      reported = now;
      // The clock starts with the first call, whose picture doesn't count: frame 31 after 2
      // seconds gives 30 / 2 = 15, and of 91 pictures the other 60 take 4 more seconds.
      const fps = (frame - 1) / Math.max(0.001, (now - began) / 1000);
      const [slow] = slowFiles;
      const progress = {
        phase: "Rendering",
        frame,
        fps,
        eta: fps && (total - frame) / fps,
        ...(slow && { slow: `“${slow}” can only be read by a player, which takes long.` }),
      } as const;
      if (now - previewed < previewPause) return tell(progress);
      // Set before the copy is awaited, or calls that come meanwhile would start copies of their
      // own.
      previewed = now;
      tell({ ...progress, preview: await smallCopy(picture) });
    },
  };
}

async function smallCopy(picture: PaintedPicture): Promise<string> {
  const { width, height } = picture;
  const w = Math.min(previewWidth, width);
  // 1920 by 1080 becomes 480 by 270, and a very flat picture still keeps two rows.
  const h = Math.max(2, Math.round((w * height) / width));
  const small = await createImageBitmap(imageOf(picture), { resizeWidth: w, resizeHeight: h });
  const canvas = new OffscreenCanvas(w, h);
  canvas.getContext("2d")!.drawImage(small, 0, 0);
  small.close();
  return blobToDataURL(await canvas.convertToBlob({ type: "image/jpeg", quality: 0.8 }));
}
