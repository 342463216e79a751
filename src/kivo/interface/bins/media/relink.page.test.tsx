/*
 * Runs relinking and importing on real sample films, in an editor without a window around it, and
 * reads what the user is told from the rendered toasts. The first test swaps a film for a shorter
 * one; the second closes the editor in the middle of an import.
 */
import { expect, onTestFinished, test } from "vitest";
import { filmRecord } from "../../../../../tests/media/page.ts";
import { closedDoors } from "../../../../../tests/page/closed-doors.ts";
import { show } from "../../../../../tests/page/show.tsx";
import { createBrowserFallback } from "../../../../bridge/browser-fallback.ts";
import type { VembleDesktop } from "../../../../bridge/channels.ts";
import { Toasts } from "../../../../kit/dialogs/toasts.tsx";
import { sampleFilm, sampleMedia } from "../../../model/sample-film.ts";
import { createEditor } from "../../editor/create-editor.ts";
import { relink } from "./relink.ts";

test("who links a film anew with a shorter file is told which clips that leaves without pictures", async () => {
  const file = await filmRecord("plain.mp4");
  // Answers the file dialog at once with the short film.
  const kivo = { openMedia: async () => [file], stat: async () => [] };
  globalThis.vembleDesktop = { ...createBrowserFallback(), kivo: kivo as never as VembleDesktop["kivo"] };
  // Three seconds at 30 frames a second make about 90 frames: enough for the first clip's 80, too
  // few for the second.
  const film = sampleFilm([
    ["talk", "V1", 0, 80],
    ["talk", "V1", 80, 180, { id: "long" }],
  ]);
  // Silent and at another rate than the file, so the test sees that both are taken from the file.
  const talk = { ...sampleMedia.talk, hasAudio: false, fps: 24 };
  const project = { ...film, media: [talk] };
  const editor = createEditor({ project, path: null, doors: closedDoors });
  onTestFinished(() => editor.dispose());
  const told = show(<Toasts />);
  await relink(editor, talk);
  const [now] = editor.history.doc.media;
  expect(now).toMatchObject({ id: "talk", hasAudio: true, fps: 30 });
  // With no decimal places asked for, anything less than half a second off passes.
  expect(now!.duration).toBeCloseTo(3, 0);
  await expect.poll(() => told.textContent).toContain("“plain.mp4” is too short for 1 clip,");
});

test("a film that is closed while files are imported has nothing to complain of", async () => {
  const files = [await filmRecord("plain.mp4"), await filmRecord("red.mp4")];
  const editor = createEditor({ project: sampleFilm([]), path: null, doors: closedDoors });
  const told = show(<Toasts />);
  // Not awaited yet, so that the editor is disposed of while the import is still under way.
  const importing = editor.importMedia(files);
  editor.dispose();
  expect(await importing).toEqual([]);
  // A toast could come a little late; without this pause the check could pass before it had shown.
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(told.textContent).not.toContain("Couldn't read");
});
