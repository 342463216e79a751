/*
 * Sorts the given files into photos and sidecars, imports the photos first and then applies the
 * sidecars, so that a sidecar finds the photo that came with it. Sidecars are matched folder by
 * folder, and afterwards the library is loaded again, which makes both new photos and new ratings
 * visible. Progress goes through the library's `importing` state, and the outcome is told as a
 * notice; failures end there too and don't reach the caller.
 */
import { counted } from "../../base/counted.ts";
import { errorText } from "../../base/error-text.ts";
import { isWindows } from "../../base/platform.ts";
import { askBeforeEnding } from "../../base/unfinished-work.ts";
import { desktop } from "../../bridge/desktop.ts";
import { notify } from "../../kit/index.ts";
import {
  type ImportOutcome,
  importPhotosToLibrary,
  photosOfFiles,
} from "../../photo/import/import-photos.ts";
import { isSidecar } from "../../photo/import/photo-files.ts";
import { applyXmpSidecars, sidecarsOfRead } from "../../photo/sidecars/sidecar-files.ts";
import type { Library } from "../library/library.ts";

/**
 * Numeric comparison puts IMG_9 before IMG_10, which plain text order would turn round.
 */
const collator = new Intl.Collator(undefined, { numeric: true });
/** Without the ending: a first shot stands before its "-2". */
const pathOf = ({ webkitRelativePath, name }: File): string =>
  (webkitRelativePath || name).replace(/\.[^./]*$/, "");

/**
 * Keeps the last slash: "Photos/Spring/IMG_0001.jpg" gives "Photos/Spring/". A file without a path
 * gives an empty text, so all such files count as one folder.
 */
const folderOf = ({ webkitRelativePath: path }: File): string => path.slice(0, path.lastIndexOf("/") + 1);

/** Cameras count their files; a folder gives them in any order. */
const inShootingOrder = (a: File, b: File): number => collator.compare(pathOf(a), pathOf(b));

/** Takes photos and their sidecars into the library, however they arrive, and tells what became of them. */
export async function importFiles(library: Library, files: readonly File[]): Promise<void> {
  const sidecars = files.filter(isSidecar);
  // The filter makes a new array, so sorting leaves the caller's list as it was.
  const photos = files.filter((file) => !isSidecar(file)).sort(inShootingOrder);
  const readSidecars = async (): Promise<number> => {
    // Taken before any sidecar is applied: keepReplaced needs the records as they were.
    const before = library.state.get().photos;
    // Without sidecars nothing has to be matched, so the lookup gets an empty list.
    const known = await photosOfFiles(sidecars.length ? photos : []);
    let read = 0;
    // Each folder of a card or an archive may have an IMG_0001.
    for (const folder of new Set(sidecars.map(folderOf))) {
      // `own` are this folder's sidecars and `beside` its photo files; `along` are the library's
      // photos for those files, whether just imported or there before.
      const [own, beside] = [sidecars, photos].map((all) => all.filter((file) => folderOf(file) === folder));
      const along = beside.flatMap((file) => known.get(file) ?? []);
      read += await applyXmpSidecars(sidecarsOfRead(own, beside, along), [along, [...known.values()]]);
    }
    // Needed even when no sidecar was read, because this is also what brings the imported photos
    // into the shown state.
    await library.load();
    if (read) library.keepReplaced(before);
    return read;
  };
  const show = (done: number, total: number, name: string) =>
    library.state.patch({ importing: { done, total, name } });
  try {
    // Sidecars that come alone have no photos beside them, so both lists handed on with them are
    // empty.
    if (!photos.length) {
      const read = await readSidecars();
      notify(
        read
          ? `Read ${counted(read, "XMP sidecar")}.`
          : "No photos in the library match those sidecars by name.",
      );
      return;
    }
    show(0, photos.length, "");
    const outcome = await askBeforeEnding(
      {
        message: "Photos are still being imported.",
        detail: "If you leave now, the rest of them doesn't come into the library.",
        goOn: "Keep importing",
        stop: "Stop the import",
      },
      importPhotosToLibrary(photos, show),
    );
    // Only after the import has ended can the files be looked up as photos of the library.
    const read = await readSidecars();
    if (desktop().decodeRaw && outcome.added.some(({ rawPreview }) => rawPreview)) notify(aboutPreviews());
    // A photo that was cut short is imported, but still makes the notice an error.
    notify(importSummary(outcome, read), outcome.failed.length || outcome.cut.length ? "error" : undefined);
    // Who looks at a photo meanwhile goes on with it.
    if (outcome.added.length && library.isGridShown()) library.setFilter({ source: "recent" });
  } catch (error) {
    notify(errorText(error, "Those photos couldn't be imported."), "error");
  } finally {
    // Runs after the early return and after a failure as well, so the progress never stays behind.
    library.state.patch({ importing: null });
  }
}

/** Why the system's own engine has left photos to their previews */
const aboutPreviews = (): string =>
  isWindows
    ? "Some RAW photos used their built-in preview. For full-quality RAW, install Microsoft's free “Raw Image Extension” from the Microsoft Store, then import them again."
    : "Some RAW photos used their built-in preview because macOS couldn't develop them.";

/**
 * So many reasons for failures are spelled out; the count before them still covers all. Of five
 * failures, the first two are explained.
 */
const told = 2;

function importSummary({ added, skipped, failed, cut }: ImportOutcome, sidecars: number): string {
  // The full stop goes, since the reasons are joined by semicolons inside a sentence.
  const reasons = failed.slice(0, told).map((reason) => reason.replace(/\.$/, ""));
  const pieces = [
    sidecars && `Read ${counted(sidecars, "XMP sidecar")}`,
    `Imported ${counted(added.length, "photo")}`,
    skipped.length && `${skipped.length} already in the library`,
    cut.length && `cut short, with a part missing: ${cut.join(", ")}`,
    failed.length && `${failed.length} couldn't be read (${reasons.join("; ")})`,
  ];
  // Counts of zero drop out, but the piece on imported photos is always a text and stays, even
  // when none were added.
  return `${pieces.filter(Boolean).join(" · ")}.`;
}
