import { blobToDataURL } from "../base/data-url.ts";

export interface GlimmetPost {
  readonly caption: string;
  /** A PNG */
  readonly assetDataURL: string;
  readonly assetName: string;
}

const storageKey = "plimsa.glimmet.handoff.v1";

/** Leaves a finished post where the scheduler looks for it, and calls the scheduler. */
export async function handOffToGlimmet(post: GlimmetPost): Promise<void> {
  let { assetDataURL } = post;
  while (!leave({ ...post, assetDataURL })) assetDataURL = await halvePicture(assetDataURL);
  window.dispatchEvent(new Event("plimsa-open-glimmet"));
}

/** False when the post is too large: session storage holds a few megabytes. */
function leave(post: GlimmetPost): boolean {
  try {
    sessionStorage.setItem(storageKey, JSON.stringify(post));
    return true;
  } catch (error) {
    if (error instanceof DOMException && error.name === "QuotaExceededError") return false;
    throw error;
  }
}

async function halvePicture(address: string): Promise<string> {
  const picture = await createImageBitmap(await (await fetch(address)).blob());
  const { width, height } = picture;
  if (Math.max(width, height) < 2) throw new Error("There is no room left to hand the picture over.");
  const canvas = new OffscreenCanvas(Math.ceil(width / 2), Math.ceil(height / 2));
  const context = canvas.getContext("2d")!;
  context.imageSmoothingQuality = "high";
  context.drawImage(picture, 0, 0, canvas.width, canvas.height);
  picture.close();
  return blobToDataURL(await canvas.convertToBlob());
}
