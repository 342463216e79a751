import { mediaUrl } from "../../../bridge/media-files.ts";
import type { MediaItem } from "../../model/records/media.ts";

/** Another one once the file has changed: what was made from the old one then counts no more. */
export const addressOf = ({ path, size, modified }: Pick<MediaItem, "path" | "size" | "modified">): string =>
  `${mediaUrl(path)}?of=${size}-${Math.round(modified)}`;
