import { Darkroom } from "../../darkroom/darkroom.tsx";
import { titleFromFileName } from "../../formats/file-names.ts";
import { openLibraryPhoto } from "../../photo/edits/photo-design.ts";
import type { PhotoRecord } from "../../photo/library/photo-record.ts";
import { startText } from "../../render/text/start.ts";
import type { ShellDialogProps } from "../shell.ts";
import { openDesignTab } from "../tabs/tabs.ts";

void startText();

/** Opened from a design, `detail` lays a photo into that. */
export function DarkroomDialog({ detail, onClose }: ShellDialogProps) {
  const place = detail as ((photo: PhotoRecord) => Promise<void>) | undefined;
  return (
    <Darkroom
      onClose={onClose}
      onOpenDesign={async (photo) => {
        const doc = await openLibraryPhoto(photo);
        openDesignTab({ doc, title: titleFromFileName(photo.name), persona: "photo" });
        onClose();
      }}
      onPlace={
        place &&
        (async (photo) => {
          await place(photo);
          onClose();
        })
      }
    />
  );
}
