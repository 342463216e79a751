import { useEditor } from "../../canvas/editor/use-editor.ts";
import { useSlice } from "../../kit/index.ts";
import type { RecentAsset } from "../../render/library-art/catalog/kept-lists.ts";
import type { PexelsPhoto } from "../../service/api/records.ts";
import { serviceURL } from "../../service/api/request.ts";
import { kept } from "../kept.ts";
import { placePhoto } from "../photos/place-photo.ts";
import { UploadPicture } from "../uploads/upload-picture.tsx";
import { placeUpload, useUploads } from "../uploads/uploads.ts";
import { placeElement } from "./place-element.ts";

/** What was placed lately, to be placed again */
export function RecentPieces() {
  const editor = useEditor();
  const recent = useSlice(kept, (all) => all.recent);
  const uploads = useUploads();
  if (!recent.length) return <p>Elements, photos and uploads you add show up here.</p>;
  const again = ({ id, provider, pexels }: RecentAsset) => {
    const upload = uploads.find((one) => one.id === id);
    if (provider === "vemble") void placeElement(editor, id);
    else if (provider === "pexels" && pexels) void placePhoto(editor, pexels as PexelsPhoto);
    else if (upload) placeUpload(editor, upload);
  };
  return (
    <div className="vm3-pieces" data-arrows>
      {recent.map((entry) => {
        const upload = uploads.find(({ id }) => id === entry.id);
        return (
          <div className="vm3-piece" key={`${entry.provider}:${entry.id}`}>
            <button type="button" title={entry.name} aria-label={entry.name} onClick={() => again(entry)}>
              {upload && <UploadPicture src={upload.src} />}
              {!upload && entry.previewURL && (
                <img
                  {...(entry.provider === "pexels"
                    ? { src: serviceURL(entry.previewURL), crossOrigin: "use-credentials" }
                    : { src: entry.previewURL })}
                  alt=""
                  loading="lazy"
                  decoding="async"
                  draggable={false}
                />
              )}
              {!upload && !entry.previewURL && entry.name.charAt(0)}
            </button>
          </div>
        );
      })}
    </div>
  );
}
