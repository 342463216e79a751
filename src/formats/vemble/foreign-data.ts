import { blobToDataURL } from "../../base/data-url.ts";
import { soundDesign } from "../../design/fields/design-fields.ts";
import { normalizeDesign } from "../../design/normalize-design.ts";
import type { Design } from "../../design/records/index.ts";
import { picturesIn } from "../../store/picture-references.ts";
import { pictures } from "../../store/pictures.ts";
import { checkDocumentLimits, checkProjectData } from "./checks.ts";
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

/** A whole design that somebody shared */
export async function takeInForeignDesign(value: unknown): Promise<Design> {
  const data = await takeInForeignData(value);
  checkDocumentLimits(data);
  return normalizeDesign(soundDesign(data as Record<string, unknown>));
}

/** The same records with their pictures inside, for others to read; `change` may make each one smaller first. */
export async function withPicturesInside(
  value: unknown,
  change: (picture: Blob) => Promise<Blob> | Blob = (picture) => picture,
): Promise<unknown> {
  const urls = new Map<string, string>();
  for (const reference of picturesIn(value)) {
    const picture = await pictures.blob(reference).catch(() => null);
    urls.set(reference, picture ? await blobToDataURL(await change(picture)) : "");
  }
  return mapTexts(toPlainData(value), (text) => urls.get(text) ?? text);
}
