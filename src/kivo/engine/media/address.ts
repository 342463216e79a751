import { mediaUrl } from "../../../bridge/media-files.ts";
import type { MediaItem } from "../../model/records/media.ts";

type MediaFile = Pick<MediaItem, "path" | "size" | "modified">;

/** Caches ask for it again and again, for each clip at every edit. */
const addresses = new WeakMap<MediaFile, string>();

/** How many files have come back that were gone */
let returns = 0;

/** Records made from now on have addresses of their own: what failed while a file was gone is tried again. */
export function countReturn(): void {
  returns++;
}

/** Another one once the file has changed: what was made from the old one then counts no more. */
export function addressOf(media: MediaFile): string {
  const known = addresses.get(media);
  if (known) return known;
  const { path, size, modified } = media;
  const address = `${mediaUrl(path)}?of=${size}-${Math.round(modified)}-${returns}`;
  addresses.set(media, address);
  return address;
}
