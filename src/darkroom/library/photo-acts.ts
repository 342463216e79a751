/*
 * Acts on the photos in hand, for menus and panels to share. photoActs only describes what can be
 * done; nothing happens until runAct calls the run of one entry and turns a failure into a notice.
 * The other functions do their work when called and ask library.targets() for their photos, except
 * copyEdits, which reads the one record it is given. Copying and pasting meet in the store behind
 * photo-presets, so neither hands anything to the other here.
 */
import { counted } from "../../base/counted.ts";
import { errorText } from "../../base/error-text.ts";
import { confirmAction, type IconName, notify } from "../../kit/index.ts";
import type { PhotoRecord } from "../../photo/library/photo-record.ts";
import { copiedPhotoEdits, copyPhotoEdits, pastedEdits } from "../../photo/presets/photo-presets.ts";
import { saveXmpSidecars } from "../../photo/sidecars/sidecar-files.ts";
import type { Library } from "./library.ts";

/** Where a photo can go from here; each resolves when it has gone. */
export interface PhotoDoors {
  /** Opens it as a design of its own. */
  readonly onOpenDesign: (photo: PhotoRecord) => Promise<void>;
  /** Lays it into the design that is open. */
  readonly onPlace?: ((photo: PhotoRecord) => Promise<void>) | undefined;
}

export interface PhotoAct {
  readonly label: string;
  readonly icon: IconName;
  readonly key?: string;
  readonly title?: string;
  /** One at a time */
  readonly slow?: true;
  readonly run: () => unknown;
}

/** What leads from the photos in hand to somewhere else, the usual way first */
export function photoActs(library: Library, photo: PhotoRecord, doors: PhotoDoors): PhotoAct[] {
  const { onOpenDesign, onPlace } = doors;
  // Serves the wording of the labels only. Saving sidecars asks for the targets again when it
  // runs.
  const count = library.targets().length;
  // The label counts to eight at most: twelve chosen photos read "Compare 8", and with one or none
  // the act is left out.
  const chosen = Math.min(library.chosen().length, 8);
  return [
    { label: "Develop", icon: "adjust", key: "D", run: library.openDevelop },
    ...(onPlace
      ? [{ label: "Place in this design", icon: "image", slow: true, run: () => onPlace(photo) } as const]
      : []),
    ...(chosen > 1
      ? [{ label: `Compare ${chosen}`, icon: "compare", key: "C", run: library.compare } as const]
      : []),
    {
      label: "Edit in Photo Studio",
      icon: "persona-design",
      title: "Open as a design, with masks, retouching, text and layers",
      slow: true,
      run: () => onOpenDesign(photo),
    },
    {
      label: `Save XMP ${count > 1 ? "sidecars" : "sidecar"}`,
      icon: "save",
      title:
        "Ratings, labels, keywords and edits in .xmp files Lightroom and Camera Raw read (for RAW photos)",
      slow: true,
      run: async () => notify(await saveXmpSidecars(library.targets())),
    },
    {
      label: `Export ${count > 1 ? `${count} photos` : "photo"}…`,
      icon: "export",
      run: () => library.state.patch({ exporting: true }),
    },
  ];
}

/** Runs it, and says what went wrong. */
export async function runAct({ run }: PhotoAct): Promise<void> {
  try {
    // Awaiting covers both kinds of run: a plain value passes through, and a rejected promise
    // lands in the catch like a thrown error.
    await run();
  } catch (error) {
    notify(errorText(error, "That photo can't be opened."), "error");
  }
}

export function copyEdits({ edits, width, height }: PhotoRecord): void {
  // A crop takes along the size of the photo it was made on. Without edits the spread adds
  // nothing, so an empty object is copied.
  if (copyPhotoEdits({ ...edits, ...(edits?.crop && { from: { width, height } }) }))
    notify("Edits copied — select other photos and Paste edits.");
  else notify("Those edits couldn't be copied: storage is full.", "error");
}

export async function pasteEdits(library: Library): Promise<void> {
  const copied = copiedPhotoEdits();
  const photos = library.targets();
  if (!copied || !photos.length) return;
  // Worked out for each photo anew, because the result depends on its present edits and on its own
  // record.
  const took = await library.changeEdits(photos, (each) => pastedEdits(copied, each.edits, each));
  if (took) notify(`Edits pasted onto ${counted(photos.length, "photo")}.`);
}

export const resetEdits = (library: Library) => library.changeEdits(library.targets(), () => undefined);

export async function removePhotos(library: Library): Promise<void> {
  const photos = library.targets();
  if (!photos.length) return;
  // The list is taken before the question, so the number in the title and the photos removed come
  // from the same call.
  const sure = await confirmAction({
    title: `Remove ${counted(photos.length, "photo")} from the library?`,
    text: "Designs that use them aren't affected.",
    action: "Remove",
    danger: true,
  });
  if (!sure) return;
  await library
    .remove(photos)
    .catch((error) => notify(errorText(error, "Those photos couldn't be removed."), "error"));
}
