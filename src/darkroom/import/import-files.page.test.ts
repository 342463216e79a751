import { beforeEach, expect, test } from "vitest";
import { emptyLibrary } from "../../photo/library/empty-library.ts";
import { samplePhoto } from "../../photo/library/sample-photo.ts";
import { writeXmpSidecar } from "../../photo/sidecars/xmp-sidecar.ts";
import { createLibrary } from "../library/library.ts";
import { importFiles } from "./import-files.ts";

beforeEach(emptyLibrary);

async function shot(width: number, lastModified: number): Promise<File> {
  const canvas = new OffscreenCanvas(width, 20);
  canvas.getContext("2d")!.fillRect(0, 0, width, 9);
  return new File([await canvas.convertToBlob({ type: "image/jpeg" })], "IMG_0001.jpg", { lastModified });
}

test("the sidecars of a folder that comes again are for its photos, not for newer ones of their names", async () => {
  const library = createLibrary();
  const [spring, autumn] = [await shot(900, 1000), await shot(40, 2000)];
  for (const file of [spring, autumn]) await importFiles(library, [file]);
  const sidecar = new File([writeXmpSidecar(samplePhoto({ rating: 5 }))], "IMG_0001.xmp");
  await importFiles(library, [new File(["no picture"], "IMG_0001.tif"), sidecar]);
  expect(library.state.get().photos.map(({ rating }) => rating)).toEqual([0, 0]);
  await importFiles(library, [spring, sidecar]);
  const ratings = library.state.get().photos.map(({ width, rating }) => [width, rating]);
  expect(Object.fromEntries(ratings)).toEqual({ 900: 5, 40: 0 });
});
