/*
 * Clicks on turned text through livePaint and reads its colour after each click.
 */
import { expect, test } from "vitest";
import { createLayer } from "../../../design/layer-factory.ts";
import { testWorkspace } from "../test-workspace.ts";
import { livePaint } from "./live-paint.ts";

test("the words on a spine are coloured where they are seen, not where they would lie unturned", () => {
  const box = { x: 30, y: 40, w: 40, h: 20 };
  const spine = createLayer("text", { id: "spine", text: "Salt", rotation: 90, color: "#ffffff", ...box });
  const { editor, layer } = testWorkspace([spine]);
  const click = (x: number, y: number) => {
    livePaint(editor, editor.history.doc.artboards[0], { x, y }, "#b3261e", false);
    return layer("spine")!.color;
  };
  // The clicks run from left to right on one layer, so the white result has to come first: a miss
  // after the hit would read red.
  expect([click(65, 50), click(100, 15)]).toEqual(["#ffffff", "#b3261e"]);
});
