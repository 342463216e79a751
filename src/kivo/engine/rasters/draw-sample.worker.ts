import { startText } from "../../../render/text/start.ts";
import type { KivoProject } from "../../model/records/project.ts";
import { DrawnClips } from "./drawn-clips.ts";

// For tests: the pictures of a film's clips at a frame, drawn as an export draws them

self.onmessage = async ({ data }: MessageEvent<{ film: KivoProject; frame: number; scale: number }>) => {
  await startText();
  const drawn = new DrawnClips();
  await drawn.load(data.film);
  const pictures = data.film.clips.map((clip) => {
    const canvas = drawn.get(data.film, clip, data.frame, data.scale)!.image as OffscreenCanvas;
    return canvas.getContext("2d")!.getImageData(0, 0, canvas.width, canvas.height).data;
  });
  self.postMessage(pictures);
};
