import { beforeEach, expect, test } from "vitest";
import { createPictureArchive } from "../../store/picture-archive.ts";
import { emptyLibrary } from "./empty-library.ts";
import {
  addLibraryPhoto,
  deleteLibraryPhotos,
  getPhotoFile,
  listLibraryPhotos,
  loadPhotoCollections,
  savePhotoCollections,
  savePhotoEditsToLibrary,
  updateLibraryPhotos,
} from "./library-store.ts";
import { samplePhoto } from "./sample-photo.ts";

beforeEach(emptyLibrary);

test("changes made at the same moment all last", async () => {
  const file = new Blob(["a picture"], { type: "image/jpeg" });
  for (const id of ["b", "a"]) await addLibraryPhoto(samplePhoto({ id }), file);
  const crop = { cx: 0.5, cy: 0.5, w: 0.5, h: 0.5, angle: 0 };
  const [, , changed] = await Promise.all([
    updateLibraryPhotos(["b"], { rating: 4, edits: { crop } }),
    updateLibraryPhotos(["b"], ({ keywords }) => ({ keywords: [...keywords, "sea"] })),
    updateLibraryPhotos(["b", "nobody", "a"], { flag: "pick" }),
    savePhotoEditsToLibrary("b", {}, { adjustments: { exposure: 5 } }),
  ]);
  expect(changed.map(({ id }) => id)).toEqual(["a", "b"]);
  expect(await listLibraryPhotos()).toEqual([
    samplePhoto({ id: "a", flag: "pick" }),
    samplePhoto({
      id: "b",
      flag: "pick",
      rating: 4,
      keywords: ["sea"],
      edits: { adjustments: { exposure: 5 }, crop },
    }),
  ]);
});

test("masks that were drawn on a part of the photo stay away from the whole", async () => {
  const crop = { cx: 0.5, cy: 0.5, w: 0.5, h: 0.5, angle: 0 };
  await addLibraryPhoto(samplePhoto({ edits: { crop } }), new Blob(["x"]));
  const locals = [{ id: "m", kind: "sky", adj: { exposure: 9 } }] as const;
  const masked = { adjustments: { exposure: 5, locals } };
  const stored = async () => (await listLibraryPhotos())[0].edits;
  await savePhotoEditsToLibrary("photo", {}, masked, { width: 1500, height: 1000 });
  expect(await stored()).toEqual({ adjustments: { exposure: 5 }, crop });
  const before = { adjustments: { exposure: 5 } };
  await savePhotoEditsToLibrary("photo", before, masked, { width: 3000, height: 2000 });
  expect(await stored()).toEqual({ ...masked, crop });
});

test("a deleted photo takes its file along and leaves the collections", async () => {
  const collections = [{ id: "c", name: "Sea", created: 1 }];
  await savePhotoCollections(collections);
  await addLibraryPhoto(samplePhoto({ id: "gone", collections: ["c"] }), new Blob(["x"]));
  await deleteLibraryPhotos(["gone"]);
  expect((await listLibraryPhotos()).some(({ id }) => id === "gone")).toBe(false);
  expect(await getPhotoFile("gone")).toBe(null);
  expect(await loadPhotoCollections()).toEqual(collections);
});

test("a file without a photo goes before the first import after a start, the others stay", async () => {
  await addLibraryPhoto(samplePhoto({ id: "kept" }), new Blob(["kept"]));
  await createPictureArchive("photos").write("stray", new Blob(["stray"]));
  const nextStart: string = "./library-store.ts?next-start";
  const later = (await import(/* @vite-ignore */ nextStart)) as typeof import("./library-store.ts");
  expect(await later.getPhotoFile("stray")).not.toBe(null);
  await later.addLibraryPhoto(samplePhoto({ id: "new" }), new Blob(["new"]));
  const files = ["stray", "kept", "new"].map(later.getPhotoFile);
  expect((await Promise.all(files)).map(Boolean)).toEqual([false, true, true]);
});
