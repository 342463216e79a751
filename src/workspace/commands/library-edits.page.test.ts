/*
 * Develops library photos inside a design and checks what keepLibraryEdits writes back to the
 * photo library. The tests store a photo, start the watcher, commit changes to the layer and then
 * read the library again. Writes wait for a rest, so each test either sits it out, calls
 * writeWaiting or ends the watcher before it reads.
 */
import { expect, test } from "vitest";
import { writeWaiting } from "../../base/waiting-writes.ts";
import { updateLayers } from "../../design/operations/layers.ts";
import type { Adjustments } from "../../design/records/index.ts";
import {
  addLibraryPhoto,
  listLibraryPhotos,
  updateLibraryPhotos,
} from "../../photo/library/library-store.ts";
import { samplePhoto } from "../../photo/library/sample-photo.ts";
import { keepLibraryEdits } from "./library-edits.ts";
import { placeLibraryPhoto } from "./place/place-library-photo.ts";
import { replacePicture } from "./replace-picture.ts";
import { selectLayers } from "./selection.ts";
import { square, testWorkspace } from "./test-workspace.ts";

test("a library photo that is developed in a design keeps its crop and gets the edits, until it is developed elsewhere", async () => {
  const crop = { cx: 0.5, cy: 0.5, w: 0.5, h: 0.5, angle: 0 };
  const edits = { adjustments: { exposure: 1 }, crop };
  await addLibraryPhoto(samplePhoto({ id: "shore", edits }), new Blob(["x"]));
  const photo = square("photo", { kind: "image", libraryID: "shore", adjustments: { exposure: 1 } });
  const { workspace, editor } = testWorkspace([photo]);
  // The first look happens within this call and only records the layer, so the commits below are
  // compared with exposure 1.
  const end = keepLibraryEdits(workspace);
  const move = (x: number, exposure: number) =>
    editor.commit(updateLayers(editor.history.doc, "page", ["photo"], { x, adjustments: { exposure } }));
  const stored = async () => (await listLibraryPhotos()).find(({ id }) => id === "shore")!.edits;
  editor.commit(updateLayers(editor.history.doc, "page", ["photo"], { x: 40 }));
  // Longer than the 900 ms of rest, so the look has run. Only `x` changed, so it found nothing to
  // store.
  await new Promise((resolve) => setTimeout(resolve, 1000));
  expect(await stored()).toEqual(edits);
  move(50, 20);
  // Follows before the rest is over and restarts the timer, so a single look sees 30 and never 20.
  move(50, 30);
  await writeWaiting();
  expect(await stored()).toEqual({ adjustments: { exposure: 30 }, crop });
  end();

  // Stands for an edit made outside the design: the library now has -7 while the layer still has
  // 30.
  const inDarkroom = { adjustments: { exposure: -7 } };
  await updateLibraryPhotos(["shore"], { edits: inDarkroom });
  const endAgain = keepLibraryEdits(workspace);
  move(50, 35);
  // Ending the watcher runs the waiting look at once, without returning a promise to wait for.
  endAgain();
  // The store does one thing after another.
  await updateLibraryPhotos(["shore"], { rating: 3 });
  // The layer went from 30 to 35, but the library no longer held 30, so its -7 stays.
  expect(await stored()).toEqual(inDarkroom);
});

test("blur that is set on a small copy of a photo is as wide on the photo itself, and back", async () => {
  const photo = samplePhoto({ id: "wide", width: 2000, height: 1000, edits: { adjustments: { blur: 7 } } });
  const picture = new OffscreenCanvas(2000, 1000);
  picture.getContext("2d")!.fillRect(0, 0, 900, 1000);
  await addLibraryPhoto(photo, await picture.convertToBlob());
  const { workspace, editor } = testWorkspace();
  await placeLibraryPhoto(workspace, photo);
  const end = keepLibraryEdits(workspace);
  const [{ id, adjustments }] = editor.history.doc.artboards[0].layers;
  // The picture's 2000 pixels are drawn 120 wide on the page, so a blur of 7 becomes 0.42 there.
  expect(adjustments?.blur).toBeCloseTo(7 * (120 / 2000));
  const stored = async (change: Adjustments) => {
    editor.commit(
      updateLayers(editor.history.doc, "page", [id], (layer) => ({
        adjustments: { ...layer.adjustments, ...change },
      })),
    );
    // Runs the waiting look now instead of after the rest.
    await writeWaiting();
    return (await listLibraryPhotos()).find((each) => each.id === "wide")!.edits?.adjustments;
  };
  // The untouched blur is scaled back by 2000 / 120, from 0.42 to 7, and must not drift when only
  // the exposure changes.
  expect(await stored({ exposure: 5 })).toEqual({ blur: 7, exposure: 5 });
  // 1.2 on the page times 2000 / 120 is 20 on the photo.
  expect(await stored({ blur: 1.2 })).toEqual({ blur: 20, exposure: 5 });
  end();
});

test("a picture that takes the place of a library photo is developed without it", async () => {
  const edits = { adjustments: { exposure: 1 } };
  await addLibraryPhoto(samplePhoto({ id: "pier", edits }), new Blob(["x"]));
  const photo = square("photo", { kind: "image", libraryID: "pier", ...edits });
  const { workspace, editor } = testWorkspace([photo]);
  const end = keepLibraryEdits(workspace);
  // replacePicture is given no layer, so the selection has to name it.
  selectLayers(editor, "page", ["photo"]);
  const other = new OffscreenCanvas(8, 8);
  other.getContext("2d")!.fillRect(0, 0, 8, 8);
  await replacePicture(workspace, new File([await other.convertToBlob()], "Other.png"));
  // Same layer id, but another picture: the watcher skips layers without a libraryID, so 60 must
  // not reach "pier".
  editor.commit(updateLayers(editor.history.doc, "page", ["photo"], { adjustments: { exposure: 60 } }));
  end();
  // Awaiting this later write makes sure that anything `end` had stored would be there to read.
  await updateLibraryPhotos(["pier"], { rating: 3 });
  expect((await listLibraryPhotos()).find(({ id }) => id === "pier")!.edits).toEqual(edits);
});
