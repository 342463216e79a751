import { fileExtension } from "../../formats/file-names.ts";

const pictureEndings = ["jpg", "jpeg", "png", "webp", "gif", "avif"];
const phoneEndings = ["heic", "heif"];
const rawEndings = [
  ...["cr2", "cr3", "crw", "nef", "nrw", "arw", "srf", "sr2", "dng", "orf", "rw2", "raf"],
  ...["pef", "srw", "x3f", "3fr", "erf", "kdc", "mef", "mos", "iiq", "rwl", "raw"],
];
const offered = new Set([...pictureEndings, ...phoneEndings, ...rawEndings, "xmp"]);

/** For file pickers: photos, and the sidecars beside them */
export const photoAccept = [...offered].map((ending) => `.${ending}`).join(",");

/** Photos and their sidecars */
export const isPhotoFile = ({ name }: File): boolean => offered.has(fileExtension(name));

export const isRawFile = (name: string): boolean => rawEndings.includes(fileExtension(name));
export const isPhonePicture = (name: string): boolean => phoneEndings.includes(fileExtension(name));
export const isSidecar = ({ name }: File): boolean => fileExtension(name) === "xmp";
