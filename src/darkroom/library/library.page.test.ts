import { beforeEach, expect, test, vi } from "vitest";
import { emptyLibrary } from "../../photo/library/empty-library.ts";
import { addLibraryPhoto, listLibraryPhotos } from "../../photo/library/library-store.ts";
import type { PhotoRecord } from "../../photo/library/photo-record.ts";
import { samplePhoto } from "../../photo/library/sample-photo.ts";
import { writeXmpSidecar } from "../../photo/sidecars/xmp-sidecar.ts";
import { importFiles } from "../import/import-files.ts";
import { takeKey } from "./keys.ts";
import { createLibrary, type Library } from "./library.ts";
import { copyEdits, pasteEdits } from "./photo-acts.ts";

beforeEach(emptyLibrary);

/** Photos a, b, c… in this order */
async function open(...photos: readonly Partial<PhotoRecord>[]): Promise<Library> {
  for (const [index, fields] of photos.entries()) {
    const id = "abcdefgh"[index]!;
    await addLibraryPhoto(
      samplePhoto({ id, name: `${id}.jpg`, added: 100 - index, ...fields }),
      new Blob(["x"]),
    );
  }
  const library = createLibrary();
  await library.load();
  return library;
}

function press(library: Library, keys: string): void {
  for (const key of keys.split(" "))
    takeKey(library, new KeyboardEvent("keydown", { key, cancelable: true }));
}

const marks = ({ state }: Library) =>
  state
    .get()
    .photos.map(({ rating, flag, label }) => [rating, flag?.[0] ?? "-", label?.[0] ?? "-"].join(""))
    .join(" ");

test("keys cull the photos one after another, also those that leave the list by it", async () => {
  const library = await open({}, {}, {}, {}, {});
  library.setAdvance(true);
  library.setFilter({ flag: "unflagged" });
  press(library, "ArrowRight p 6 x 4 p");
  expect(marks(library)).toBe("0p- 0rr 4-- 0p- 0--");
  library.setAdvance(false);
  library.selectOnly("c");
  press(library, "x ArrowRight");
  expect(library.active()?.id).toBe("e");
  await vi.waitFor(async () => expect(await listLibraryPhotos()).toEqual(library.state.get().photos));
});

test("a label goes photo by photo, and with the loupe open keys are for its photo alone", async () => {
  const library = await open({ label: "red" }, {}, {});
  library.selectAll();
  press(library, "6");
  expect(marks(library)).toBe("0-- 0-r 0-r");
  library.openLoupe("c");
  press(library, "3 x");
  expect(marks(library)).toBe("0-- 0-r 3rr");
  expect(library.chosen()).toHaveLength(3);
});

test("compared photos that leave the list by their flag don't come back side by side with the next filter", async () => {
  const library = await open({}, {}, {}, {});
  library.setFilter({ flag: "unflagged" });
  for (const id of ["a", "b", "c"]) library.select(id, { beside: true });
  press(library, "c x");
  expect(library.isGridShown()).toBe(true);
  library.setFilter({ flag: "any" });
  expect(library.compared()).toEqual([]);
  expect(library.chosen()).toHaveLength(3);

  press(library, "c");
  library.setFilter({ source: "raw" });
  library.setFilter({ source: "all" });
  expect(library.isGridShown()).toBe(true);
});

test("Undo gives back the edits that one press has replaced on many photos", async () => {
  const own = { adjustments: { exposure: 7 } };
  const library = await open({}, { edits: own }, {});
  library.selectOnly("a");
  library.openDevelop();
  await library.develop("a", { adjustments: { exposure: 20 } });
  await library.develop("a", { adjustments: { exposure: 30 } });
  library.selectAll();
  await library.sync({ adjustments: { exposure: 30 } }, ["tone"]);
  const exposures = () => library.state.get().photos.map(({ edits }) => edits?.adjustments?.exposure);
  expect(exposures()).toEqual([30, 30, 30]);
  library.undo();
  expect(exposures()).toEqual([30, 7, undefined]);
  library.undo();
  expect(exposures()).toEqual([undefined, 7, undefined]);
  library.redo();
  library.redo();
  expect(exposures()).toEqual([30, 30, 30]);
});

test("Undo takes back the last thing done, a flag as well as the edits of another photo", async () => {
  const library = await open({}, {}, { rating: 2 });
  await library.changeEdits(library.visible().slice(0, 1), () => ({ adjustments: { exposure: 20 } }));
  library.selectOnly("b");
  press(library, "x x");
  library.selectAll();
  press(library, "5");
  library.undo();
  expect(marks(library)).toBe("0-- 0r- 2--");
  library.undo();
  expect(marks(library)).toBe("0-- 0-- 2--");
  expect(library.state.get().photos[0].edits).toBeDefined();
  library.undo();
  expect(library.state.get().photos[0].edits).toBeUndefined();
  for (let steps = 0; steps < 3; steps++) library.redo();
  expect(marks(library)).toBe("5-- 5r- 5--");
});

test("stars that are given while the library is read anew stay, and a new edit ends what could be done again", async () => {
  const library = await open({}, {});
  library.selectOnly("a");
  const reading = library.load();
  press(library, "4");
  await reading;
  expect(marks(library)).toBe("4-- 0--");

  const exposure = () => library.state.get().photos[0].edits?.adjustments?.exposure;
  await library.develop("a", { adjustments: { exposure: 10 } });
  await library.changeEdits(library.targets(), () => ({ adjustments: { exposure: 20 } }));
  library.undo();
  await library.develop("a", { adjustments: { exposure: 30 } });
  library.redo();
  expect(exposure()).toBe(30);
  library.undo();
  expect(exposure()).toBe(10);
});

test("a square crop and its photo's size are copied along to photos of another direction", async () => {
  const square = { cx: 0.5, cy: 0.5, w: 2 / 3, h: 1, angle: 0 };
  const library = await open({ edits: { crop: square } }, { width: 2000, height: 3000 });
  copyEdits(library.state.get().photos[0]);
  library.selectOnly("b");
  await pasteEdits(library);
  const { w, h } = library.active()!.edits!.crop!;
  expect([w, h]).toEqual([1, expect.closeTo(2 / 3)]);
});

test("Undo gives back what a sidecar has replaced", async () => {
  const library = await open({ edits: { adjustments: { exposure: 7 } } });
  const [photo] = library.state.get().photos;
  const sidecar = writeXmpSidecar({ ...photo, edits: { adjustments: { exposure: 50 } } });
  await importFiles(library, [new File([sidecar], "a.xmp")]);
  const exposure = () => library.state.get().photos[0].edits?.adjustments?.exposure;
  expect(exposure()).toBe(50);
  library.undo();
  expect(exposure()).toBe(7);
});

test("what the store refuses is taken back and told", async () => {
  const library = await open({ rating: 2 });
  const broken = vi.spyOn(IDBDatabase.prototype, "transaction").mockImplementationOnce(() => {
    throw new DOMException("The disk is full.", "QuotaExceededError");
  });
  expect(await library.change(library.visible(), { rating: 5 })).toBe(false);
  broken.mockRestore();
  expect(marks(library)).toBe("2--");
});
