/*
 * Runs a real editor to check how undoing an added title treats the playhead: it goes back unless
 * it was moved in the meantime.
 */
import { expect, onTestFinished, test } from "vitest";
import { closedDoors } from "../../../../tests/page/closed-doors.ts";
import { createProject } from "../../model/records/project.ts";
import { insertTitle, TITLES } from "../../model/templates/titles.ts";
import { playheadOf } from "../commands/reach.ts";
import { createEditor } from "../editor/create-editor.ts";
import { addToFilm } from "./adding.ts";

test("a title that is tried and undone leaves the playhead where it was", () => {
  const editor = createEditor({ project: createProject(), path: null, doors: closedDoors });
  onTestFinished(() => editor.dispose());
  editor.player.seek(30);
  const add = () => addToFilm(editor, "title", null, (project) => insertTitle(project, TITLES[0]!, 30));
  add();
  // Without this check, the next one would also pass if the playhead had never moved.
  expect(playheadOf(editor)).toBeGreaterThan(30);
  editor.history.undo();
  expect(playheadOf(editor)).toBe(30);
  add();
  // This move comes after the title's own, so undo must leave it alone.
  editor.player.seek(200);
  editor.history.undo();
  expect(playheadOf(editor)).toBe(200);
});
