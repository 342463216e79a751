import { expect, test } from "vitest";
import { writeWaiting } from "../../base/waiting-writes.ts";
import { updateLayers } from "../../design/operations/layers.ts";
import {
  addLibraryPhoto,
  listLibraryPhotos,
  updateLibraryPhotos,
} from "../../photo/library/library-store.ts";
import { samplePhoto } from "../../photo/library/sample-photo.ts";
import { keepLibraryEdits } from "./library-edits.ts";
import { replacePicture } from "./replace-picture.ts";
import { selectLayers } from "./selection.ts";
import { square, testWorkspace } from "./test-workspace.ts";

test("a library photo that is developed in a design keeps its crop and gets the edits, until it is developed elsewhere", async () => {
  const crop = { cx: 0.5, cy: 0.5, w: 0.5, h: 0.5, angle: 0 };
  const edits = { adjustments: { exposure: 1 }, crop };
  await addLibraryPhoto(samplePhoto({ id: "shore", edits }), new Blob(["x"]));
  const photo = square("photo", { kind: "image", libraryID: "shore", adjustments: { exposure: 1 } });
  const { workspace, editor } = testWorkspace([photo]);
  const end = keepLibraryEdits(workspace);
  const move = (x: number, exposure: number) =>
    editor.commit(updateLayers(editor.history.doc, "page", ["photo"], { x, adjustments: { exposure } }));
  const stored = async () => (await listLibraryPhotos()).find(({ id }) => id === "shore")!.edits;
  editor.commit(updateLayers(editor.history.doc, "page", ["photo"], { x: 40 }));
  await new Promise((resolve) => setTimeout(resolve, 1000));
  expect(await stored()).toEqual(edits);
  move(50, 20);
  move(50, 30);
  await writeWaiting();
  expect(await stored()).toEqual({ adjustments: { exposure: 30 }, crop });
  end();

  const inDarkroom = { adjustments: { exposure: -7 } };
  await updateLibraryPhotos(["shore"], { edits: inDarkroom });
  const endAgain = keepLibraryEdits(workspace);
  move(50, 35);
  endAgain();
  // The store does one thing after another.
  await updateLibraryPhotos(["shore"], { rating: 3 });
  expect(await stored()).toEqual(inDarkroom);
});

test("a picture that takes the place of a library photo is developed without it", async () => {
  const edits = { adjustments: { exposure: 1 } };
  await addLibraryPhoto(samplePhoto({ id: "pier", edits }), new Blob(["x"]));
  const photo = square("photo", { kind: "image", libraryID: "pier", ...edits });
  const { workspace, editor } = testWorkspace([photo]);
  const end = keepLibraryEdits(workspace);
  selectLayers(editor, "page", ["photo"]);
  const other = new OffscreenCanvas(8, 8);
  other.getContext("2d")!.fillRect(0, 0, 8, 8);
  await replacePicture(workspace, new File([await other.convertToBlob()], "Other.png"));
  editor.commit(updateLayers(editor.history.doc, "page", ["photo"], { adjustments: { exposure: 60 } }));
  end();
  await updateLibraryPhotos(["pier"], { rating: 3 });
  expect((await listLibraryPhotos()).find(({ id }) => id === "pier")!.edits).toEqual(edits);
});
