import { useEffect } from "react";
import { titleFromFileName } from "../../base/file-names.ts";
import { desktop } from "../../bridge/desktop.ts";
import { Darkroom } from "../../darkroom/darkroom.tsx";
import { openLibraryPhoto } from "../../photo/edits/photo-design.ts";
import { forgetRemovedPhotos } from "../../photo/library/library-store.ts";
import type { PhotoRecord } from "../../photo/library/photo-record.ts";
import { startText } from "../../render/text/start.ts";
import { setPrefs } from "../preferences.ts";
import { type ShellDialogProps, useShell } from "../shell.ts";
import { openDesignTab } from "../tabs/tabs.ts";

/** Opened from a design, `detail` lays a photo into that. */
export function DarkroomDialog({ detail, onClose }: ShellDialogProps) {
  const watchFolder = useShell((state) => state.prefs.watchFolder);
  useEffect(() => {
    startText().catch(console.error);
  }, []);
  const place = detail as ((photo: PhotoRecord) => Promise<void>) | undefined;
  return (
    <Darkroom
      onClose={onClose}
      watcher={desktop().watchFolder && { folder: watchFolder ?? null, choose, stop: () => void watch(null) }}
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

async function watch(folder: string | null): Promise<void> {
  await desktop().watchFolder?.(folder);
  await setPrefs({ watchFolder: folder });
}

async function choose(): Promise<void> {
  const folder = await desktop().chooseFolder("Choose a folder to watch for new photos");
  if (!folder) return;
  await forgetRemovedPhotos().catch(console.error);
  await watch(folder);
}
