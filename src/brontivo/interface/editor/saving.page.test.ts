/*
 * Saves a changed scene to a desktop whose write first answers null, as for a file that somebody
 * else has written into. A single save must then write twice: once with the old id and path, and
 * once as a copy with a new id and no path.
 */
import { expect, onTestFinished, test } from "vitest";
import { createBrowserFallback } from "../../../bridge/browser-fallback.ts";
import type { VembleDesktop } from "../../../bridge/channels.ts";
import { newScene } from "../../model/records/index.ts";
import { createEditor } from "./create-editor.ts";

test("work on a scene that another computer has changed goes on as a scene of its own", async () => {
  const written: { id: string; title: string; filePath?: string }[] = [];
  // The last answer stays in the list and serves any later write.
  const answers = [null, { path: "/copy.bvscene", name: "copy.bvscene" }];
  const write = async ({ id, title, filePath }: (typeof written)[0]) => {
    written.push({ id, title, ...(filePath && { filePath }) });
    return answers.length > 1 ? answers.shift()! : answers[0]!;
  };
  globalThis.vembleDesktop = { ...createBrowserFallback(), brontivo: { write } } as unknown as VembleDesktop;
  const scene = newScene("Harbour");
  const editor = createEditor({ scene, path: "/harbour.bvscene", isSaved: true });
  onTestFinished(editor.dispose);
  // Without a change the scene would count as written, and no copy would be made.
  editor.change((doc) => ({ ...doc, notes: [] }));
  expect(await editor.save()).toBe(true);
  const { id, title } = editor.history.doc;
  expect([title, editor.saver.path, id === scene.id]).toEqual(["Harbour (copy)", "/copy.bvscene", false]);
  expect(written).toEqual([
    { id: scene.id, title: "Harbour", filePath: "/harbour.bvscene" },
    { id, title: "Harbour (copy)" },
  ]);
  // Going back a step must not bring back the old id.
  editor.history.undo();
  expect(editor.history.doc.id).toBe(id);
});
