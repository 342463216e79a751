import { useEditor } from "../../canvas/editor/use-editor.ts";
import { useSlice } from "../../kit/index.ts";
import type { RecentAsset } from "../../render/library-art/catalog/kept-lists.ts";
import { kept } from "../kept.ts";
import { UploadPicture } from "../uploads/upload-picture.tsx";
import { placeUpload, useUploads } from "../uploads/uploads.ts";
import { placeElement } from "./place-element.ts";

/** What was placed lately, to be placed again */
export function RecentPieces() {
  const editor = useEditor();
  const recent = useSlice(kept, (all) => all.recent);
  const uploads = useUploads();
  if (!recent.length) return <p>Elements, photos and uploads you add show up here.</p>;
  const again = ({ id, provider }: RecentAsset) => {
    const upload = uploads.find((one) => one.id === id);
    if (provider === "vemble") void placeElement(editor, id);
    else if (upload) placeUpload(editor, upload);
  };
  return (
    <div className="vm3-pieces">
      {recent.map((entry) => {
        const upload = uploads.find(({ id }) => id === entry.id);
        return (
          <div className="vm3-piece" key={`${entry.provider}:${entry.id}`}>
            <button type="button" title={entry.name} aria-label={entry.name} onClick={() => again(entry)}>
              {upload && <UploadPicture src={upload.src} />}
              {!upload && entry.previewURL && (
                <img src={entry.previewURL} alt="" loading="lazy" decoding="async" draggable={false} />
              )}
              {!upload && !entry.previewURL && entry.name.charAt(0)}
            </button>
          </div>
        );
      })}
    </div>
  );
}
