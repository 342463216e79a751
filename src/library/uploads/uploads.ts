import { useEffect } from "react";
import { createStore } from "../../base/store.ts";
import type { Editor } from "../../canvas/editor/editor.ts";
import { useSlice } from "../../kit/index.ts";
import { deleteLocalVembleAsset, listLocalVembleAssets, type UploadRecord } from "../../store/local-store.ts";
import { forgetRecent, remember } from "../kept.ts";

const uploads = createStore<readonly UploadRecord[]>([]);

/** After pictures were added or deleted. A list that can't be read leaves the old one. */
export async function readUploads(): Promise<void> {
  const found = await listLocalVembleAssets().catch(() => null);
  if (found) uploads.set(found);
}

/** The user's own pictures, newest first */
export function useUploads(): readonly UploadRecord[] {
  useEffect(() => void readUploads(), []);
  return useSlice(uploads, (all) => all);
}

/** Designs and undo steps keep the picture. */
export async function deleteUpload({ id }: UploadRecord): Promise<void> {
  await deleteLocalVembleAsset(id).catch(() => undefined);
  await readUploads();
  if (!uploads.get().some((one) => one.id === id)) forgetRecent(id);
}

export function placeUpload(editor: Editor, { id, src, name, mime }: UploadRecord): void {
  const assetType = mime === "image/svg+xml" ? "svg" : "image";
  editor.requests.placeAsset?.({ id, src, metadata: { provider: "upload", assetID: id, name, assetType } });
}

/** The picture stays out of the list: it would fill the settings' storage. */
export const rememberUpload = ({ id, name }: UploadRecord): void =>
  remember({ id, provider: "upload", name, previewURL: "", category: "Uploads" });
