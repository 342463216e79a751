import { useState } from "react";
import { useEditor } from "../../canvas/editor/use-editor.ts";
import { acceptedPictureLabel, isDesktopBuild, pictureAcceptAttribute } from "../../design/picture-intake.ts";
import { FileInput, Icon, IconButton } from "../../kit/index.ts";
import type { UploadRecord } from "../../store/local-store.ts";
import { LibraryPanel } from "../library-panel.tsx";
import { UploadPicture } from "./upload-picture.tsx";
import { deleteUpload, placeUpload, rememberUpload, useUploads } from "./uploads.ts";
import "./uploads-panel.css";

const kinds = isDesktopBuild
  ? `${acceptedPictureLabel}, any size · kept on this computer`
  : `${acceptedPictureLabel} up to 12 MB · kept on this device`;

/** The user's own pictures: everything she ever brought in, to be used again. */
export function UploadsPanel() {
  const uploads = useUploads();
  return (
    <LibraryPanel title="Your uploads" icon="upload">
      <DropZone />
      <p>Only upload pictures you own or have permission to use.</p>
      <div className="vm3-pieces" data-arrows>
        {uploads.map((upload) => (
          <Upload key={upload.id} upload={upload} />
        ))}
      </div>
    </LibraryPanel>
  );
}

function DropZone() {
  const editor = useEditor();
  const [over, setOver] = useState(false);
  const take = (files: Iterable<File>) => {
    if ([...files].length) editor.requests.dropFiles?.([...files], null, null);
  };
  return (
    <label
      className={over ? "vm3-drop-zone over" : "vm3-drop-zone"}
      onDragEnter={() => setOver(true)}
      onDragLeave={({ currentTarget, relatedTarget }) =>
        currentTarget.contains(relatedTarget as Node | null) || setOver(false)
      }
      onDragOver={(event) => event.preventDefault()}
      onDrop={(event) => {
        event.preventDefault();
        setOver(false);
        take(event.dataTransfer.files);
      }}
    >
      <Icon name="upload" size={20} />
      <b>Drop pictures here</b>
      {kinds}
      <FileInput multiple accept={pictureAcceptAttribute} onFiles={take} />
    </label>
  );
}

function Upload({ upload }: { readonly upload: UploadRecord }) {
  const editor = useEditor();
  const place = () => {
    placeUpload(editor, upload);
    rememberUpload(upload);
  };
  return (
    <div className="vm3-piece full">
      <button type="button" title={upload.name} aria-label={upload.name} onClick={place}>
        <UploadPicture src={upload.src} />
      </button>
      <IconButton
        small
        className="vm3-remove"
        icon="close"
        label="Delete upload"
        onClick={() => void deleteUpload(upload)}
      />
    </div>
  );
}
