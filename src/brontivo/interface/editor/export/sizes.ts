import { titleAsFileName } from "../../../../base/file-names.ts";
import type { FrameFormat } from "../../../model/records/index.ts";

export interface ExportSize {
  readonly label: string;
  readonly width: number;
  readonly height: number;
}

const size = (label: string, width: number, height: number): ExportSize => ({ label, width, height });

export const pictureSizes: readonly ExportSize[] = [
  size("HD 1920 × 1080", 1920, 1080),
  size("4K 3840 × 2160", 3840, 2160),
  size("Square 2048", 2048, 2048),
  size("Portrait 1080 × 1920", 1080, 1920),
  size("Book cover 1600 × 2560", 1600, 2560),
];

export const videoSizes: readonly ExportSize[] = [
  size("720p", 1280, 720),
  size("1080p", 1920, 1080),
  size("Vertical 1080 × 1920", 1080, 1920),
  size("Square 1080", 1080, 1080),
  size("4K", 3840, 2160),
];

/** Megabits a second */
export const bitRate = (width: number): number => (width >= 3000 ? 45 : width >= 1900 ? 16 : 8);

/** Where the sheet begins: a shot of its own shape loses nothing and gains nothing at the sides. */
export function usualSize(mode: "picture" | "video", format: FrameFormat): ExportSize {
  const [sizes, label] = mode === "picture" ? [pictureSizes, "HD"] : [videoSizes, "1080p"];
  const fitting = {
    landscape: label,
    portrait: mode === "picture" ? "Portrait" : "Vertical",
    square: "Square",
  };
  return sizes.find((each) => each.label.startsWith(fitting[format]))!;
}

export const pictureCount = (seconds: number, fps: number): number => Math.max(1, Math.round(seconds * fps));

/** The scene's title as a file may be called */
export const exportName = (title: string): string => titleAsFileName(title, "Scene");
