import { askBeforeEnding, type UnfinishedWork } from "../../base/unfinished-work.ts";
import type { Design } from "../../design/records/index.ts";
import { pictures } from "../../store/pictures.ts";

const aboutFile: UnfinishedWork = {
  message: "A file is still being made.",
  detail: "If you leave now, it isn't written.",
  goOn: "Keep making it",
  stop: "Stop",
};

/** The window asks before it closes: what the host writes down lies in the page until then. */
export const untilWritten = <Result>(file: Promise<Result>): Promise<Result> =>
  askBeforeEnding(aboutFile, file);

/** The same while files are made of a design, whose pictures stay though its tab is closed. */
export async function makingFiles<Result>(design: Design, files: Promise<Result>): Promise<Result> {
  const release = pictures.addHolder(() => [design]);
  try {
    return await untilWritten(files);
  } finally {
    release();
  }
}
