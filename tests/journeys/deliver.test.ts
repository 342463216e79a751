/*
 * Renders a film from a project file written in code, goes on working in the app meanwhile and
 * tries to close the window. The finished file is then judged by its streams, which shows whether
 * the render came through undisturbed.
 */
import { readFileSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { expect, onTestFinished, test } from "vitest";
import { serializeProject } from "../../src/kivo/model/project-file.ts";
import { newClip } from "../../src/kivo/model/records/clip.ts";
import { defaultSolid } from "../../src/kivo/model/records/contents.ts";
import { createProject } from "../../src/kivo/model/records/project.ts";
import { openStudio } from "../hand/studio.ts";
import { judgeFilm } from "../media/films.ts";

test("a film is rendered while its project is edited on, and leaving asks", async () => {
  const studio = await openStudio();
  onTestFinished(() => studio.close());
  const project = createProject("Dusk", 320, 180, 30);
  const grey = { ...defaultSolid(), color: "#808080" };
  // 3000 frames at 30 per second make 100 seconds of film, long enough for the steps below to
  // happen while it is rendered.
  const clips = [newClip("solid", project.tracks[2].id, 0, 3000, { solid: grey })];
  const [file, film] = ["dusk.vemblekivo", "dusk.mp4"].map((name) => join(studio.home, "Documents", name));
  writeFileSync(file, serializeProject({ ...project, clips }));
  await studio.startSecond([file]);
  const pageTab = (name: string) => studio.page.getByRole("tab", { name });

  await studio.press("Export");
  await studio.press("High-quality master Project size · H.264 · 60 Mb/s");
  await studio.press("Render");
  await studio.chooseFile(film);
  await studio.press(pageTab("Edit"));
  await studio.press("Close window");
  // The answer declines to leave, so the render has to run on to its end.
  expect(await studio.answer("Keep rendering")).toContain("“Dusk” is still being rendered.");
  await studio.key("m");
  await studio.press(pageTab("Deliver"));
  await studio.page.getByRole("region", { name: "Saved" }).waitFor();
  const { complaints, streams } = await judgeFilm(readFileSync(film));
  expect(complaints).toBe("");
  // Exactly two streams are accepted, in this order. The full 3000 frames show that neither the
  // question nor the edit has cut the film short.
  expect(streams).toMatchObject([
    { codec_name: "h264", nb_frames: "3000", duration: "100.000000" },
    { codec_name: "aac" },
  ]);
});
