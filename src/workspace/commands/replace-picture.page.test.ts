import { expect, test } from "vitest";
import { findArtboard } from "../../design/operations/find.ts";
import { buildMockupArtboard } from "../../panels/smart-mockups/build-mockup.ts";
import { smartMockupScenes } from "../../render/mockups/smart/smart-scenes.ts";
import { replacePicture } from "./replace-picture.ts";
import { selectLayers } from "./selection.ts";
import { testWorkspace } from "./test-workspace.ts";

test.each([
  ["Back copy", 300, 200, ["Spine", "Back copy"], "cover"],
  ["Front copy", 200, 300, ["Front copy"], "fill"],
])("another cover for the %s of two books in a mockup", async (slot, width, height, changed, fit) => {
  const { workspace, editor } = testWorkspace();
  const { doc: design } = editor.history;
  const pair = smartMockupScenes.find(({ id }) => id === "hardcover-pair")!;
  const painted = { back: "", over: null };
  const { doc, boardID } = buildMockupArtboard(design, design.artboards[0]!, pair, painted, {
    boardID: "page",
  });
  editor.commit(doc);
  const layers = () => findArtboard(editor.history.doc, boardID)!.layers;
  selectLayers(editor, boardID, [layers().find(({ name }) => name === slot)!.id]);
  const photo = new OffscreenCanvas(width, height);
  photo.getContext("2d")!.fillRect(0, 0, width, height);
  await replacePicture(workspace, new File([await photo.convertToBlob()], "Next.png"));
  const shown = layers().filter(({ quad, smart }) => quad && !smart);
  expect(shown.map(({ name }) => name)).toEqual(changed);
  expect(new Set(shown.map(({ assetID }) => assetID)).size).toBe(1);
  expect(shown.at(-1)!.fit).toBe(fit);
});
