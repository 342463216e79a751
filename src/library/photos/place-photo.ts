import { errorText } from "../../base/error-text.ts";
import type { Editor } from "../../canvas/editor/editor.ts";
import { takeInPicture } from "../../formats/picture/import-picture.ts";
import { notifyWhile } from "../../kit/index.ts";
import type { PexelsPhoto } from "../../service/api/records.ts";
import { fetchPicture, serviceURL } from "../../service/api/request.ts";
import { remember } from "../kept.ts";

/** Pixels */
const longestSide = 2400;

/** Lays a stock photo onto the page, with all that its credit needs. */
export async function placePhoto(editor: Editor, photo: PexelsPhoto): Promise<void> {
  const { id, workingURL, alt, photographer, photographerURL, sourceURL } = photo;
  try {
    const fetching = fetchPicture(serviceURL(workingURL), "That Pexels photo couldn't be fetched.");
    const file = await notifyWhile("Fetching the photo…", fetching);
    const { source: src, width, height } = await takeInPicture(`pexels-${id}.jpg`, file, longestSide);
    const metadata = {
      ...({ provider: "pexels", assetType: "photo", license: "Pexels" } as const),
      ...{ assetID: String(id), name: alt, photographer, sourceURL, attributionURL: photographerURL },
      ...{ selectedAssetURL: workingURL, width, height },
    };
    editor.requests.placeAsset?.({ id: `pexels:${id}`, src, metadata });
  } catch (error) {
    editor.notify(errorText(error, "That Pexels photo couldn't be fetched."));
  }
}

export const rememberPhoto = (photo: PexelsPhoto): void =>
  remember({
    id: String(photo.id),
    provider: "pexels",
    name: photo.alt || "Pexels photo",
    previewURL: photo.previewURL,
    category: "Photos",
    pexels: photo,
  });
