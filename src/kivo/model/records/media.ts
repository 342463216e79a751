export type MediaKind = "video" | "audio" | "image";

/** A file that the project uses. It stays where it is on the disk: the project only knows of it. */
export interface MediaItem {
  readonly id: string;
  /** Absolute */
  readonly path: string;
  readonly name: string;
  readonly kind: MediaKind;
  /** Bytes */
  readonly size: number;
  /** Milliseconds since 1970 */
  readonly modified: number;
  /** Seconds, 0 for pictures */
  readonly duration: number;
  /** Pixels, 0 for sound */
  readonly width: number;
  readonly height: number;
  /** Known only where the file tells it */
  readonly fps?: number;
  readonly hasAudio: boolean;
  /** The file wasn't there when the project was opened. */
  readonly missing?: boolean;
  /** Written by the editor itself */
  readonly generated?: boolean;
}

/** Whether pictures come as often as a camera takes them, also at rates such as 29.97. Files may round their times. */
const isSteady = (fps: number): boolean =>
  fps > 9 && [fps, fps * 1.001].some((rate) => Math.abs(rate / Math.round(rate) - 1) < 0.001);

/**
 * Frames by which the file is counted, for each second. Where the pages of a talk were recorded, pictures come now and
 * then, one a minute perhaps: such files are counted as the film is.
 */
export const countedRate = ({ fps = 0 }: MediaItem, filmRate: number): number =>
  isSteady(fps) ? fps : filmRate;

/** What a clip made from the file is called: the file's name without its ending. */
export const nameWithoutEnding = (name: string): string => name.replace(/(?!^)\.[^.]*$/, "");
