/*
 * Closes the Darkroom in the middle of an import and opens it again, to see that the import
 * carries on and all its photos arrive.
 */
import { useState } from "react";
import { expect, test } from "vitest";
import { named, show } from "../../tests/page/show.tsx";
import { emptyLibrary } from "../photo/library/empty-library.ts";
import { Darkroom } from "./darkroom.tsx";

async function photo(index: number): Promise<File> {
  const canvas = new OffscreenCanvas(3000, 2000);
  // The width follows the index, so the files differ in their pixels and not just in their names.
  canvas.getContext("2d")!.fillRect(0, 0, 100 * index, 2000);
  return new File([await canvas.convertToBlob({ type: "image/jpeg" })], `${index}.jpg`);
}

function Studio() {
  const [isOpen, setOpen] = useState(true);
  return isOpen ? (
    <Darkroom onClose={() => setOpen(false)} onOpenDesign={async () => {}} />
  ) : (
    <button type="button" onClick={() => setOpen(true)}>
      Open again
    </button>
  );
}

test("photos that come in while the Darkroom is closed are there when it is opened again", async () => {
  await emptyLibrary();
  const files = await Promise.all([1, 2, 3, 4, 5, 6, 7, 8].map(photo));
  show(<Studio />);
  const importing = () => document.querySelector(".importing");
  await expect.poll(() => named("Close the library")).toBeTruthy();
  // Sent while the Darkroom is open, because its listener lives only as long as it is mounted.
  window.dispatchEvent(new CustomEvent("vemble-library-import", { detail: files }));
  await expect.poll(importing).toBeTruthy();
  named("Close the library").click();
  // The mark goes because the whole Darkroom is unmounted, not because the import has ended.
  await expect.poll(importing).toBe(null);
  named("Open again").click();
  await expect.poll(() => document.querySelectorAll(".cell").length, { timeout: 10_000 }).toBe(files.length);
});
