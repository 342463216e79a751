import { readdirSync, readFileSync, statSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { expect, onTestFinished, test } from "vitest";
import { createProject } from "../../src/kivo/model/records/project.ts";
import { openFilm } from "../hand/open-film.ts";
import { openStudio } from "../hand/studio.ts";

/** More of them by hand: `KILLS=200 npx vitest run --project journeys host-kills` */
const kills = Number(process.env.KILLS ?? 4);

test("however often the process is killed while it writes, every file is whole, old or new", async () => {
  const studio = await openStudio({ page: "<main>Page</main>" });
  onTestFinished(() => studio.close());
  const design = join(studio.home, "Documents/design.vemble");
  writeFileSync(design, "0 ".repeat(2 ** 20));
  writeFileSync(join(studio.userData, "chosen.json"), JSON.stringify([design]));
  await studio.kill();
  for (let kill = 0; kill < kills; kill++) {
    await studio.start();
    const copies = await studio.evaluate(async () => {
      const entries = await globalThis.vembleDesktop!.autosave.list();
      return Promise.all(entries.map(async ({ id, text, title }) => [id, title, await text.text()]));
    });
    expect(copies.length).toBe(kill ? 2 : 0);
    for (const [id, title, text] of copies) {
      expect([title, isWhole(text ?? "")]).toEqual([`Design ${id}`, true]);
    }
    // Everything is written once, then without a pause, until the power goes.
    await studio.evaluate(async (filePath) => {
      const { saveFile, autosave } = globalThis.vembleDesktop!;
      const writers = [
        (text: string) => saveFile({ filePath, data: new Blob([text]) }),
        ...["copy-one", "copy-two"].map(
          (id) => (text: string) => autosave.write(id, new Blob([text]), { title: `Design ${id}` }),
        ),
      ];
      const content = (round: number) => `${round % 10} `.repeat(2 ** 20);
      await Promise.all(writers.map((write) => write(content(1))));
      const forever = async (write: (text: string) => Promise<unknown>) => {
        for (let round = 2; ; round++) await write(content(round));
      };
      for (const write of writers) void forever(write);
      await new Promise((resolve) => setTimeout(resolve, Math.random() * 100));
    }, design);
    await studio.kill();
    expect(isWhole(readFileSync(design, "utf8"))).toBe(true);
  }
  await studio.start();
  const leftovers = () =>
    [join(studio.home, "Documents"), join(studio.userData, "Autosave")]
      .flatMap((folder) => readdirSync(folder))
      .filter((name) => name.includes("tmp"));
  await expect.poll(leftovers).toEqual([]);
  expect(statSync(design).size).toBe(2 * 2 ** 20);
});

test("what the page has put by just before a power cut is there at the next start", async () => {
  const studio = await openStudio();
  onTestFinished(() => studio.close());
  await openFilm(studio, createProject("Dusk"));
  await studio.kill();
  await studio.start();
  await studio.press("Vemble's Kivo");
  await studio.page.getByRole("button", { name: /^Dusk/ }).waitFor();
});

/** The same digit from the first to the last character */
const isWhole = (text: string) => text.length === 2 * 2 ** 20 && text === text.slice(0, 2).repeat(2 ** 20);
