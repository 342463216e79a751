import { fileExtension } from "../../base/file-names.ts";
import { phoneEndings, rawEndings } from "../../bridge/file-endings.ts";

const pictureEndings = ["jpg", "jpeg", "png", "webp", "gif", "avif"];
const offered = new Set([...pictureEndings, ...phoneEndings, ...rawEndings, "xmp"]);

/** For file pickers: photos, and the sidecars beside them */
export const photoAccept = [...offered].map((ending) => `.${ending}`).join(",");

/** Photos as well, but of kinds that nothing here reads. An import names them, rather than pass them over. */
const unreadEndings = new Set(["tif", "tiff", "psd", "psb"]);

export const isUnreadKind = (name: string): boolean => unreadEndings.has(fileExtension(name));

export const notDecoded = "That photo couldn't be decoded.";

/** What an import takes of a folder: photos and their sidecars */
export const isPhotoFile = ({ name }: File): boolean =>
  offered.has(fileExtension(name)) || isUnreadKind(name);

export const isSidecar = ({ name }: { readonly name: string }): boolean => fileExtension(name) === "xmp";
