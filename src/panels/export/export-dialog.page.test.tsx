import { useState } from "react";
import { flushSync } from "react-dom";
import { expect, test, vi } from "vitest";
import { named, show } from "../../../tests/page/show.tsx";
import { unfinishedWork } from "../../base/unfinished-work.ts";
import { designFromArtboards } from "../../design/document.ts";
import { ImageCache } from "../../render/image-cache.ts";
import { ExportDialog } from "./export-dialog.tsx";

const doc = designFromArtboards(
  ["One", "Two"].map((name) => ({ name, width: 40, height: 30, background: "#123456" })),
);

test("exports what is ticked, and closes only when the files were written", async () => {
  const onClose = vi.fn();
  let questions = 0;
  const saveFiles = vi
    .fn()
    .mockResolvedValueOnce(null)
    .mockImplementationOnce(async () => {
      await null;
      questions = unfinishedWork.size;
      return "/home/Pictures/Book";
    });
  vi.stubGlobal("vembleDesktop", { saveFiles });
  show(<ExportDialog doc={doc} title="Book" images={new ImageCache()} onClose={onClose} />);
  named("Social set").click();
  const button = () => named<HTMLButtonElement>("Export 6 files");
  await expect.poll(button).toBeTruthy();
  button().click();
  await expect.poll(() => saveFiles.mock.calls.length).toBe(1);
  await expect.poll(() => button().disabled).toBe(false);
  expect(onClose).not.toHaveBeenCalled();

  button().click();
  await expect.poll(() => onClose.mock.calls.length).toBe(1);
  // The window would take the files along that the host is writing down.
  expect(questions).toBe(1);
  const [files, folder] = saveFiles.mock.lastCall!;
  expect(folder).toBe("Book");
  expect(files.map(({ name }: { name: string }) => name)).toEqual([
    "book-01-one.png",
    "book-02-two.png",
    "book-01-one@2x.png",
    "book-02-two@2x.png",
    "book-01-one.webp",
    "book-02-two.webp",
  ]);
  expect(document.querySelector(".vm3-export-files")!.textContent).toContain(files[3].name);
});

const place = { hide: () => {}, onClose: vi.fn(() => place.hide()) };

function Place() {
  const [isThere, setThere] = useState(true);
  place.hide = () => flushSync(() => setThere(false));
  return isThere && <ExportDialog doc={doc} title="Book" images={new ImageCache()} onClose={place.onClose} />;
}

test("an export goes on when another design takes the dialog's place, and ends when somebody closes it", async () => {
  const saveFiles = vi.fn().mockResolvedValue("/home/Pictures/Book");
  vi.stubGlobal("vembleDesktop", { saveFiles });
  const begin = async () => {
    show(<Place />);
    await expect.poll(() => named<HTMLButtonElement>("Export 6 files").disabled).toBe(false);
    named("Export 6 files").click();
  };
  await begin();
  named("Close").click();
  expect(place.onClose).toHaveBeenCalled();
  await begin();
  place.hide();
  await expect.poll(() => saveFiles.mock.calls.length).toBe(1);
  // Time for the files that nobody wants
  await new Promise((resolve) => setTimeout(resolve, 300));
  expect(saveFiles).toHaveBeenCalledOnce();
});
