import { expect, test } from "vitest";
import { deleteLibraryPhotos, getPhotoFile, removedPhotos } from "../library/library-store.ts";
import { importPhotosToLibrary, newToLibrary } from "./import-photos.ts";

/** Coloured stripes, so that a part of the file shows a part of the picture */
async function photo(name: string, width = 600, height = 400): Promise<File> {
  const canvas = new OffscreenCanvas(width, height);
  const context = canvas.getContext("2d")!;
  for (let row = 0; row < height; row += 4) {
    context.fillStyle = `hsl(${row} 70% 50%)`;
    context.fillRect(0, row, width, 4);
  }
  const file = await canvas.convertToBlob({ type: "image/jpeg" });
  return new File([file], name, { lastModified: Date.UTC(2026, 4, 3) });
}

test("imports that overlap store a photo once", async () => {
  const files = [await photo("one.jpg"), await photo("two.jpg", 200, 300)];
  const [first, second] = await Promise.all([files, files].map((each) => importPhotosToLibrary(each)));
  expect(first.added.map(({ name, width, height }) => [name, width, height])).toEqual([
    ["one.jpg", 600, 400],
    ["two.jpg", 200, 300],
  ]);
  // The library shows what was added last first.
  expect(first.added[0].added).toBeGreaterThan(first.added[1].added);
  expect(first.added[0].taken).toBe(Date.UTC(2026, 4, 3));
  expect(second).toMatchObject({ added: [], skipped: ["one.jpg", "two.jpg"] });
});

/** The photo with what a camera writes into it: the time, in a block like a small TIFF file */
async function takenAt(file: File, time: string): Promise<File> {
  const block = new Uint8Array(74);
  const view = new DataView(block.buffer);
  view.setUint32(0, 0xffe10048);
  block.set(new TextEncoder().encode("Exif\0\0II*\0"), 4);
  view.setUint32(14, 8, true);
  const entry = (at: number, tag: number, type: number, count: number, value: number) => {
    view.setUint16(at, 1, true);
    view.setUint16(at + 2, tag, true);
    view.setUint16(at + 4, type, true);
    view.setUint32(at + 6, count, true);
    view.setUint32(at + 10, value, true);
  };
  entry(18, 0x8769, 4, 1, 26);
  entry(36, 0x9003, 2, 20, 44);
  block.set(new TextEncoder().encode(time), 54);
  return new File([file.slice(0, 2), block, file.slice(2)], file.name, { lastModified: 1 });
}

test("photos of two cameras that count alike are both taken in, and each once", async () => {
  const plain = await photo("DSC00001.jpg");
  const [morning, noon] = await Promise.all(
    ["2026:05:03 09:00:00", "2026:05:03 12:00:00"].map((time) => takenAt(plain, time)),
  );
  expect(noon.size).toBe(morning.size);
  const added = async (files: File[]) =>
    (await importPhotosToLibrary(files)).added.map(({ exif }) => exif.taken);
  expect(await added([morning, morning])).toEqual(["2026:05:03 09:00:00"]);
  expect(await added([morning, noon])).toEqual(["2026:05:03 12:00:00"]);
  expect(await added([morning, noon])).toEqual([]);
});

test("a watched folder doesn't bring back what was removed, but an import does", async () => {
  const [kept, removed] = [await photo("Kept.jpg"), await photo("Removed.jpg", 300, 200)];
  const { added } = await importPhotosToLibrary([kept, removed]);
  await deleteLibraryPhotos([added[1].id]);
  const looks = { modified: (file: File) => file.lastModified, head: (file: File) => file };
  const arrived = await photo("Arrived.jpg", 90, 60);
  const found = await newToLibrary([kept, removed, arrived], looks, await removedPhotos());
  expect(found).toEqual([arrived]);
  expect((await importPhotosToLibrary([removed])).added).toHaveLength(1);
});

test("a photo that was cut short is kept as far as it goes, and named", async () => {
  const whole = await photo("card.jpg");
  const half = new File([whole.slice(0, whole.size / 2)], "half.jpg");
  const unmarked = new File([whole.slice(0, whole.size - 2)], "unmarked.jpg");
  const text = new File(["no picture"], "notes.txt");
  const outcome = await importPhotosToLibrary([half, unmarked, text]);
  expect(outcome.cut).toEqual(["half.jpg"]);
  expect(outcome.failed).toEqual(["notes.txt — That photo couldn't be decoded."]);
  for (const { id } of outcome.added) {
    const shown = await createImageBitmap((await getPhotoFile(id))!);
    expect([shown.width, shown.height]).toEqual([600, 400]);
  }
});
