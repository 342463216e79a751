import { writeFileSync } from "node:fs";
import { expect, test, vi } from "vitest";
import { testFolder } from "../test-folder.ts";
import { recordsOf } from "./media-files.ts";

/** Files of this folder are told of only when their disk answers. */
const hanging = vi.hoisted(() => ({ folder: "/", disk: Promise.resolve(), asked: 0 }));
vi.mock(import("node:fs/promises"), async (load) => {
  const real = await load();
  const stat = async (path: string) => {
    if (path.startsWith(hanging.folder)) {
      hanging.asked++;
      await hanging.disk;
    }
    return real.stat(path);
  };
  return { ...real, stat: stat as typeof real.stat };
});

const at = testFolder();

test("a disk that hangs costs few threads, and holds up no file of another one", async () => {
  writeFileSync(at("here.mp4"), "film");
  let wake = () => {};
  hanging.folder = "/mnt/films/";
  hanging.disk = new Promise((resolve) => {
    wake = resolve;
  });
  const films = Array.from({ length: 100 }, (_, index) => `/mnt/films/${index}.mp4`);
  const found = async () => (await recordsOf([...films, at("here.mp4")], 50)).map((record) => record?.name);
  for (const _ of [1, 2]) expect((await found()).filter(Boolean)).toEqual(["here.mp4"]);
  expect(hanging.asked).toBe(8);
  wake();
  await vi.waitFor(async () => {
    await found();
    expect(hanging.asked).toBeGreaterThan(100);
  });
});
