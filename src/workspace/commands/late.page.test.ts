/*
 * Starts slow work with changeLater on small test workspaces and checks where its result lands
 * once the surroundings have changed: the tab was left, shown again or closed, a dialog is trying
 * something out, or the work was aborted. The change turns the layer by 9 degrees, so `turned`
 * tells which design received it.
 */
import { expect, test } from "vitest";
import { updateLayers } from "../../design/operations/layers.ts";
import type { Design } from "../../design/records/index.ts";
import { changeLater, takeLateWork } from "./late.ts";
import { square, testWorkspace } from "./test-workspace.ts";

const turned = ({ artboards }: Design) => artboards[0].layers[0]?.rotation;

// A hidden tab gets the result through onChange, with one undo step in its own session. A tab
// shown again gets it in the new workspace's editor, so `kept` stays undefined. With newest()
// undefined there is no landing and changeLater gives false.
test.each(["hidden", "shown again", "closed"])("work that ends when its tab is %s", async (tab) => {
  const { workspace, editor, session } = testWorkspace([square("one")]);
  const again = testWorkspace([square("one")]);
  const { doc } = editor.history;
  let kept: Design | undefined;
  Object.assign(workspace.callbacks(), {
    newest: () => (tab === "closed" ? undefined : { doc, title: "" }),
    onChange: (design: Design) => {
      kept = design;
    },
  });
  const done = await changeLater(workspace, {
    ids: ["one"],
    reads: ({ id }) => id,
    failure: "",
    async make() {
      // Ending the workspace inside make puts the switch between the reading of the layers and the
      // landing of the result.
      workspace.memory.patch({ ended: true });
      if (tab === "shown again") takeLateWork({ ...again.workspace, host: workspace.host });
      return (newest) => ({ doc: updateLayers(newest, "page", ["one"], { rotation: 9 }) });
    },
  });
  expect([done, kept && turned(kept), turned(again.editor.history.doc), session.past.length]).toEqual(
    { hidden: [true, 9, 0, 1], "shown again": [true, undefined, 9, 0], closed: [false, undefined, 0, 0] }[
      tab
    ],
  );
});

test("work that ends while a dialog shows what it would do comes after it", async () => {
  const { workspace, editor } = testWorkspace([square("one")]);
  const { doc } = editor.history;
  const tried = updateLayers(doc, "page", ["one"], { opacity: 0.5 });
  editor.checkpoint();
  editor.patch({ tryingOut: true });
  const work = changeLater(workspace, {
    ids: ["one"],
    reads: ({ id }) => id,
    failure: "",
    make: async () => (newest) => ({ doc: updateLayers(newest, "page", ["one"], { rotation: 9 }) }),
  });
  // changeLater has already read `doc` by now, since it runs without a pause until it awaits make.
  editor.live(tried);
  await new Promise((resolve) => setTimeout(resolve, 20));
  expect(editor.history.doc).toBe(tried);
  editor.history.cancel();
  editor.patch({ tryingOut: false });
  expect([await work, turned(editor.history.doc)]).toEqual([true, 9]);
  // One undo leads back to the very same `doc`, so the cancelled trial left no step of its own.
  editor.history.undo();
  expect(editor.history.doc).toBe(doc);
});

test("nothing comes of work that is given up while it runs", async () => {
  const { workspace, editor, session, said } = testWorkspace([square("one")]);
  const leaving = new AbortController();
  const done = await changeLater(workspace, {
    ...{ ids: ["one"], failure: "", signal: leaving.signal },
    async make() {
      // The signal is looked at after make and before the commit, so a change that is already
      // finished is still dropped, without a message.
      leaving.abort();
      return (newest) => ({ doc: updateLayers(newest, "page", ["one"], { rotation: 9 }) });
    },
  });
  expect([done, turned(editor.history.doc), session.past.length, said]).toEqual([false, 0, 0, []]);
});
