import { markEngine3 } from "../design/document.ts";
import { saveVembleVersion } from "../store/local-store.ts";
import type { TitledDesign } from "./tabs/design-tab.ts";
import { thumbnailOf } from "./thumbnails.ts";

const thumbnailSide = 200;

/** Keeps the design among its versions; `projectID` is its file's path, else its tab's id. */
export async function keepVersion(
  projectID: string,
  { doc, title }: TitledDesign,
  name: string,
  auto: boolean,
): Promise<void> {
  const thumbnailDataURL = await thumbnailOf(doc, thumbnailSide);
  await saveVembleVersion({ projectID, name, auto, title, document: markEngine3(doc), thumbnailDataURL });
}
