import { mediaUrl } from "../../../bridge/media-files.ts";
import type { MediaItem } from "../../model/records/media.ts";

type MediaFile = Pick<MediaItem, "path" | "size" | "modified">;

/** Caches ask for it again and again, for each clip at every edit. */
const addresses = new WeakMap<MediaFile, string>();

/** Another one once the file has changed: what was made from the old one then counts no more. */
export function addressOf(media: MediaFile): string {
  const known = addresses.get(media);
  if (known) return known;
  const { path, size, modified } = media;
  const address = `${mediaUrl(path)}?of=${size}-${Math.round(modified)}`;
  addresses.set(media, address);
  return address;
}
