import { blobToDataURL } from "../../base/data-url.ts";
import { picturesIn } from "../../store/picture-references.ts";
import { pictures } from "../../store/pictures.ts";
import { checkProjectData } from "./checks.ts";
import { createIntake, restorePictures } from "./intake.ts";
import { mapTexts, toPlainData } from "./plain-data.ts";

/**
 * Layers, assets or designs that come from outside otherwise than in a file: from the clipboard or shared by
 * somebody. Passes the checks of project files; the pictures that it brings along are then in the picture store.
 */
export async function takeInForeignData(value: unknown): Promise<unknown> {
  checkProjectData(value);
  const intake = createIntake();
  const data = await restorePictures(value, intake);
  for (const [reference, picture] of intake.pictures) pictures.adopt(reference, picture);
  return data;
}

/** The same records with their pictures inside, for others to read. */
export async function withPicturesInside(value: unknown): Promise<unknown> {
  const urls = new Map<string, string>();
  for (const reference of picturesIn(value)) {
    const picture = await pictures.blob(reference).catch(() => null);
    urls.set(reference, picture ? await blobToDataURL(picture) : "");
  }
  return mapTexts(toPlainData(value), (text) => urls.get(text) ?? text);
}
