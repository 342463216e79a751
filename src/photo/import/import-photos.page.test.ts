import { expect, test } from "vitest";
import { getPhotoFile } from "../library/library-store.ts";
import { importPhotosToLibrary } from "./import-photos.ts";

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
