import { askBeforeEnding, type UnfinishedWork } from "../../base/unfinished-work.ts";
import type { Design } from "../../design/records/index.ts";
import { pictures } from "../../store/pictures.ts";

const aboutFiles: UnfinishedWork = {
  message: "A file of your design is still being made.",
  detail: "If you leave now, it isn't written.",
  goOn: "Keep making it",
  stop: "Stop",
};

/** While files are made of a design, its pictures stay though its tab is closed, and the window asks before it closes. */
export async function makingFiles<Result>(design: Design, files: Promise<Result>): Promise<Result> {
  const release = pictures.addHolder(() => [design]);
  try {
    return await askBeforeEnding(aboutFiles, files);
  } finally {
    release();
  }
}
