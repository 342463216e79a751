import type { FilmName } from "../../../../tests/media/films.ts";
import { filmFrame, filmRecord, filmUrl } from "../../../../tests/media/page.ts";
import type { Sample } from "../../../../tests/sheet/sample.ts";
import { VideoTrackDecoder } from "../../../media/pictures/track-decoder.ts";
import type { MediaItem } from "../../model/records/media.ts";
import type { PixelBytes } from "../pictures.ts";
import { probeMediaFile } from "./probe-media-file.ts";
import { createVideoPool } from "./video-pool.ts";

const names: readonly FilmName[] = [
  ...(["plain.mp4", "ntsc.mp4", "upright.mp4", "uneven.mp4"] as const),
  ...(["fragments.mp4", "film.mkv", "recording.webm", "red.mp4"] as const),
];

type Picture = CanvasImageSource | null;

/** The viewer's picture once it is the right one */
async function viewerPicture(media: MediaItem, seconds: number): Promise<Picture> {
  const pool = createVideoPool();
  const clip = { id: "clip" };
  pool.frame(clip, media, seconds);
  while (!pool.ready("clip")) await new Promise((resolve) => setTimeout(resolve, 20));
  const pixels = pool.frame(clip, media, seconds)?.image as PixelBytes | undefined;
  const data = pixels && new ImageData(new Uint8ClampedArray(pixels.data), pixels.width, pixels.height);
  pool.dispose();
  return data ? createImageBitmap(data) : null;
}

/** Each film at its frames 0, 50 and the last: as the viewer, the export and `ffmpeg` show them, from top to bottom */
export default names.map((name) => ({
  name,
  width: 640,
  height: 400,
  async draw(canvas) {
    const context = canvas.getContext("2d")!;
    const media = (await probeMediaFile(await filmRecord(name)))!;
    const decoder = (await VideoTrackDecoder.open(await filmUrl(name)))!;
    const fps = media.fps ?? 30;
    const last = Math.round(media.duration * fps) - 1;
    for (const [column, frame] of [0, Math.min(50, last), last].entries()) {
      const seconds = frame / fps;
      const rows = [
        await viewerPicture(media, seconds),
        await decoder.frameAt(seconds),
        await createImageBitmap(await filmFrame(name, seconds)),
      ];
      for (const [row, picture] of rows.entries()) {
        const upright = media.height > media.width;
        if (picture) context.drawImage(picture, column * 214, row * 134, upright ? 72 : 210, 128);
      }
    }
  },
})) satisfies readonly Sample[];
