/*
 * Runs whole imports against a real library and looks at which photos get a sidecar's rating and
 * what is shown afterwards. The shots share one file name, so a name alone can't tell them apart;
 * their widths do that in the checks. Each test starts with an emptied library.
 */
import { beforeEach, expect, test } from "vitest";
import { emptyLibrary } from "../../photo/library/empty-library.ts";
import { addLibraryPhoto } from "../../photo/library/library-store.ts";
import { samplePhoto } from "../../photo/library/sample-photo.ts";
import { writeXmpSidecar } from "../../photo/sidecars/xmp-sidecar.ts";
import { createLibrary, type Library } from "../library/library.ts";
import { importFiles } from "./import-files.ts";

beforeEach(emptyLibrary);

/**
 * Makes a real JPEG, since the import has to decode it. Width and time differ from shot to shot,
 * the name never does.
 */
async function shot(width: number, lastModified: number): Promise<File> {
  const canvas = new OffscreenCanvas(width, 20);
  canvas.getContext("2d")!.fillRect(0, 0, width, 9);
  return new File([await canvas.convertToBlob({ type: "image/jpeg" })], "IMG_0001.jpg", { lastModified });
}

const ratingsByWidth = ({ state }: Library) =>
  Object.fromEntries(state.get().photos.map(({ width, rating }) => [width, rating]));

test("the sidecars of a folder that comes again are for its photos, not for newer ones of their names", async () => {
  const library = createLibrary();
  const [spring, autumn] = [await shot(900, 1000), await shot(40, 2000)];
  for (const file of [spring, autumn]) await importFiles(library, [file]);
  const sidecar = new File([writeXmpSidecar(samplePhoto({ rating: 5 }))], "IMG_0001.xmp");
  // The sidecar lies beside a file that can't be read. Both photos in the library have its name,
  // yet neither may get the rating.
  await importFiles(library, [new File(["no picture"], "IMG_0001.tif"), sidecar]);
  expect(library.state.get().photos.map(({ rating }) => rating)).toEqual([0, 0]);
  // Spring is in the library already, but coming along with the sidecar it still marks which photo
  // is meant: 900 gets the 5 and 40 keeps 0.
  await importFiles(library, [spring, sidecar]);
  expect(ratingsByWidth(library)).toEqual({ 900: 5, 40: 0 });
});

test("each folder's sidecars are for the photos beside them", async () => {
  const library = createLibrary();
  // The property is defined on the file itself because a File offers webkitRelativePath for
  // reading only.
  const inFolder = (folder: string, file: File) =>
    Object.defineProperty(file, "webkitRelativePath", { value: `Photos/${folder}/${file.name}` });
  const sidecar = (rating: number) => new File([writeXmpSidecar(samplePhoto({ rating }))], "IMG_0001.xmp");
  // All four files come in one import, so only their folders can tell which of the two sidecars
  // named IMG_0001.xmp belongs to which shot.
  await importFiles(library, [
    ...[await shot(900, 1000), sidecar(5)].map((file) => inFolder("Spring", file)),
    ...[await shot(40, 2000), sidecar(2)].map((file) => inFolder("Autumn", file)),
  ]);
  expect(ratingsByWidth(library)).toEqual({ 900: 5, 40: 2 });
});

test("new photos come to the front, unless others are being exported", async () => {
  const library = createLibrary();
  await addLibraryPhoto(samplePhoto({ id: "old" }), new Blob(["x"]));
  // The photo was added to the store directly, so the library must load before it can be selected.
  await library.load();
  library.selectOnly("old");
  library.state.patch({ exporting: true });
  await importFiles(library, [await shot(900, 1000)]);
  // The import must leave the targets alone, as the export sheet takes its photos from them.
  expect(library.targets().map(({ id }) => id)).toEqual(["old"]);
  library.state.patch({ exporting: false });
  await importFiles(library, [await shot(40, 2000)]);
  expect(library.state.get().filter.source).toBe("recent");
});
