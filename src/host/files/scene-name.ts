import { titleAsFileName } from "../../base/file-names.ts";
import { shortened } from "./safe-name.ts";

const usual = "Untitled scene";
/** Linux takes 255 bytes a name; id and ending follow, and for a moment the mark of a temporary file. */
const most = { bytes: 180, characters: 80 };

/** The id as a piece of a file name, whatever a file says that it is */
export const cleanSceneId = (id: string): string => id.replace(/[^0-9a-f-]/gi, "");

/** How a scene is called in the library: by its title, and by its id where two have one title */
export function sceneName(title: string, id: string): string {
  const clean = titleAsFileName(title, usual);
  return `${shortened(clean, most).trim() || usual} — ${cleanSceneId(id).slice(0, 8)}.bvscene`;
}
