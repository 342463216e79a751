import type { PictureRef } from "../../design/records/index.ts";
import { type DecodedProject, decodeProjectFile } from "./decode.ts";
import { type EncodedProject, encodeProject, type ProjectInput } from "./encode.ts";
import type { PackageEntries } from "./package.ts";

/** The heavy halves of saving and opening; blobs cross by handle, so no picture is copied on the way. */
export type ProjectTask =
  | {
      readonly kind: "encode";
      readonly input: ProjectInput;
      readonly pictures: ReadonlyMap<PictureRef, Blob>;
    }
  | { readonly kind: "decode"; readonly file: Blob; readonly entries: PackageEntries | null };

export async function runProjectTask(task: ProjectTask): Promise<EncodedProject | DecodedProject> {
  return task.kind === "encode"
    ? encodeProject(task.input, async (reference) => task.pictures.get(reference) ?? null)
    : decodeProjectFile(task.file, task.entries);
}
