import { canEncodeFilm, type FilmCodec } from "../../../media/film/encoder-config.ts";
import { type KivoProject, timelineEnd } from "../../model/records/project.ts";

export type ExportCodec = FilmCodec | "wav" | "png";

export interface ExportSettings {
  /** Of the file, without its ending; of the folder for pictures */
  readonly name: string;
  readonly codec: ExportCodec;
  readonly width: number;
  readonly height: number;
  /** Pictures a second. The film keeps its speed whatever the project has. */
  readonly fps: number;
  /** Megabits a second for the picture */
  readonly mbps: number;
  /** Frames of the project, `to` not included */
  readonly from: number;
  readonly to: number;
  readonly audio: boolean;
  /** Kilobits a second for the sound */
  readonly audioKbps: number;
}

export interface ExportProgress {
  readonly phase: "Preparing" | "Mixing sound" | "Rendering" | "Finishing" | "Done";
  /** Pictures that are done; while the sound is made, its share of the same total */
  readonly frame: number;
  readonly total: number;
  /** Pictures a second, 0 outside of "Rendering" */
  readonly fps: number;
  /** Seconds left */
  readonly eta: number;
  /** A small picture of what is rendered just now, as a data URL; only now and then */
  readonly preview?: string;
  /** Why it goes slowly, for the user */
  readonly slow?: string;
}

/** An even number of pixels, as films need it */
export const evenSize = (pixels: number): number => Math.max(2, 2 * Math.round(pixels / 2));

/** What is marked, or the whole film */
export const exportRange = (project: KivoProject): readonly [from: number, to: number] => [
  project.inPoint ?? 0,
  project.outPoint ?? Math.max(1, timelineEnd(project)),
];

/** Whether this computer can make such files */
export const encoderSupported = async (
  codec: ExportCodec,
  width: number,
  height: number,
  fps: number,
): Promise<boolean> => codec === "wav" || codec === "png" || canEncodeFilm(codec, width, height, fps);

/** How many pictures the export has */
export const pictureCount = ({ from, to, fps }: ExportSettings, project: KivoProject): number =>
  Math.max(1, Math.round((Math.max(1, to - from) * fps) / project.fps));

/** The frame of the project that shows at the moment of a picture */
export const frameOfPicture = (index: number, { from, fps }: ExportSettings, project: KivoProject): number =>
  from + Math.floor((index * project.fps) / fps + 0.001);
