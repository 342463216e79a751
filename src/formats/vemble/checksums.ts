import type { PictureRef } from "../../design/records/index.ts";
import { isStoredPicture } from "../../store/picture-references.ts";
import { blobCrc32 } from "./package.ts";

const known = new Map<PictureRef, number>();

/** What a reference names never changes, so a picture is read for its checksum only once. */
export async function checksumOf(source: string, picture: Blob): Promise<number> {
  const sum = known.get(source) ?? (await blobCrc32(picture));
  rememberChecksum(source, sum);
  return sum;
}

export function rememberChecksum(source: string, sum: number): void {
  if (isStoredPicture(source)) known.set(source, sum);
}
