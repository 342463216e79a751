import { readFileSync, statSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { expect, onTestFinished, test } from "vitest";
import { encodeWav } from "../../src/kivo/engine/sound/tools/wav.ts";
import { newClip } from "../../src/kivo/model/records/clip.ts";
import type { MediaItem } from "../../src/kivo/model/records/media.ts";
import { createProject, type KivoProject } from "../../src/kivo/model/records/project.ts";
import { openFilm } from "../hand/open-film.ts";
import { openStudio } from "../hand/studio.ts";

const [seconds, sampleRate] = [6, 48_000];

/** Somebody speaks from the second to the fourth second of the voice; the music never rests. */
const sounds = {
  voice: (time: number) => (time > 2 && time < 4 ? 0.3 * Math.sin(time * 1200) : 0),
  music: (time: number) => 0.1 * Math.sin(time * 2600),
};

test("music is lowered under a voice, and the mix set to what a service asks for", async () => {
  const studio = await openStudio();
  onTestFinished(() => studio.close());
  const { page, home } = studio;
  const project = createProject("Mix", 640, 360, 30);
  const tracks = project.tracks.filter(({ kind }) => kind === "audio");
  const media = Object.entries(sounds).map(([id, sound]): MediaItem => {
    const samples = Float32Array.from({ length: seconds * sampleRate }, (_, at) => sound(at / sampleRate));
    const path = join(home, "Documents", `${id}.wav`);
    writeFileSync(path, encodeWav({ sampleRate, channels: [samples, samples] }));
    const { size, mtimeMs } = statSync(path);
    return {
      id,
      path,
      name: id,
      kind: "audio",
      size,
      modified: mtimeMs,
      duration: seconds,
      width: 0,
      height: 0,
      hasAudio: true,
    };
  });
  const clips = media.map(({ id }, at) =>
    newClip("audio", tracks[at]!.id, 0, seconds * 30, { id, name: id, media: id }),
  );
  await openFilm(studio, { ...project, media, clips });
  await studio.key("Shift+3");

  await page.getByRole("tab", { name: "Auto-duck" }).click();
  await studio.press("Duck the music");
  await page.getByText("Music now dips under the voice.").waitFor();

  await page.getByRole("tab", { name: "Loudness" }).click();
  const measured = async () => {
    await studio.press("Measure loudness");
    await page.getByRole("button", { name: "Measure loudness" }).waitFor();
    return Number(await page.locator("dd").first().innerText());
  };
  expect(await measured()).toBeLessThan(-14.5);
  await studio.press("-14 LUFS");
  expect(Math.abs((await measured()) + 14)).toBeLessThan(0.3);

  await studio.key("Control+S");
  await page.locator("small[role=status]", { hasText: /^Saved$/ }).waitFor();
  const film: KivoProject = JSON.parse(readFileSync(join(home, "Documents/Mix.vemblekivo"), "utf8"));
  const keys = film.clips.find(({ id }) => id === "music")!.keys["volume"]!;
  expect(keys.map(({ v }) => v)).toEqual([0, -12, -12, 0]);
  expect(Math.abs(keys[1]!.f - 60)).toBeLessThan(3);
});
