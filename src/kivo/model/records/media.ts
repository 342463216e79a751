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

/** What a clip made from the file is called: the file's name without its ending. */
export const nameWithoutEnding = (name: string): string => name.replace(/(?!^)\.[^.]*$/, "");
