import { fileExtension } from "../../base/file-names.ts";
import { phoneEndings, rawEndings } from "../../bridge/file-endings.ts";

const pictureEndings = ["jpg", "jpeg", "png", "webp", "gif", "avif"];
const offered = new Set([...pictureEndings, ...phoneEndings, ...rawEndings, "xmp"]);

/** For file pickers: photos, and the sidecars beside them */
export const photoAccept = [...offered].map((ending) => `.${ending}`).join(",");

/** Photos and their sidecars */
export const isPhotoFile = ({ name }: File): boolean => offered.has(fileExtension(name));

export const isSidecar = ({ name }: { readonly name: string }): boolean => fileExtension(name) === "xmp";
