import { fileExtension } from "../../base/file-names.ts";
import { phoneEndings } from "../../bridge/file-endings.ts";
import { isHeif } from "./heif-boxes.ts";

/** What people call such photos in the hope that this converts them */
const hopeful = ["jpg", "jpeg", "png"];

export async function isPhonePhoto(name: string, file: Blob): Promise<boolean> {
  const ending = fileExtension(name);
  if (!hopeful.includes(ending)) return phoneEndings.includes(ending);
  return isHeif(new Uint8Array(await file.slice(0, 12).arrayBuffer()));
}
