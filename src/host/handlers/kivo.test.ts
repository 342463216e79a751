import { existsSync, mkdirSync, readdirSync, readFileSync, writeFileSync } from "node:fs";
import { expect, test } from "vitest";
import { mediaUrl } from "../../bridge/media-files.ts";
import type { Dialogs } from "../dialogs/dialogs.ts";
import { rememberChosen } from "../files/chosen-files.ts";
import { createJsonStore } from "../files/json-store.ts";
import { testFolder } from "../test-folder.ts";
import { exportHandlers } from "./exports.ts";
import { kivoHandlers } from "./kivo.ts";
import { mediaFiles } from "./media-files.ts";

const at = testFolder();
const text = (name: string) => readFileSync(at(name), "latin1");
const bytes = (letters: string) => Buffer.from(letters);

/** A host whose user answers each dialog with the same path */
function host(answer: string | null = null, downloadFolder?: string) {
  const json = createJsonStore(at("data"));
  const dialogs = { save: async () => answer, folder: async () => answer, open: async () => [answer] };
  const around = {
    dialogs: dialogs as unknown as Dialogs,
    chosen: rememberChosen(json),
    homeFolder: () => at(),
    addToRecentDocuments: () => undefined,
  };
  const exports = exportHandlers({ ...around, json, downloadFolder });
  return { ...exports.handlers, exports, kivo: kivoHandlers({ ...around, userData: at("data") }) };
}

test("a film grows beside its name, is patched in place, and takes the name when it is whole", async () => {
  writeFileSync(at("film.mp4"), "the old film");
  const { exportBegin, exportWrite, exportEnd, exportAbort } = host(at("film.mp4"));
  const { id } = (await exportBegin({ extension: "mp4" }))!;
  await Promise.all([
    exportWrite(id, bytes("head")),
    exportWrite(id, bytes("body")),
    exportWrite(id, bytes("HE"), 0),
  ]);
  await exportWrite(id, bytes("tail"));
  expect(text("film.mp4")).toBe("the old film");
  await expect(exportBegin({})).rejects.toThrow("“film.mp4” is being written already.");
  expect(await exportEnd(id)).toBe(at("film.mp4"));
  expect(text("film.mp4")).toBe("HEadbodytail");

  const second = (await exportBegin({}))!;
  await exportWrite(second.id, bytes("half"));
  await exportAbort(second.id);
  expect([text("film.mp4"), readdirSync(at()).sort()]).toEqual(["HEadbodytail", ["data", "film.mp4"]]);
  await expect(exportWrite(second.id, bytes("more"))).rejects.toThrow("That export was closed.");
});

test("a film that can't take its name leaves nothing behind and says why", async () => {
  const { exportBegin, exportWrite, exportEnd } = host(at("film.mp4"));
  const { id } = (await exportBegin({}))!;
  await exportWrite(id, bytes("film"));
  mkdirSync(at("film.mp4"));
  await expect(exportEnd(id)).rejects.toThrow("“film.mp4” is a folder. Choose another name.");
  expect(readdirSync(at()).sort()).toEqual(["data", "film.mp4"]);
});

test("frames of a second export lie in a folder of their own", async () => {
  for (const run of [host(at()), host(null, at())]) {
    const { id } = (await run.exportBegin({ folder: true, suggestedName: "Trailer: 1" }))!;
    await run.exportWrite(id, bytes("png"), "Trailer_000000.png");
    await run.exportEnd(id);
  }
  expect(text("Trailer- 1 2/Trailer_000000.png")).toBe("png");
  expect(text("Trailer- 1/Trailer_000000.png")).toBe("png");
});

test("what a killed export left is removed at the next start, and nothing else", async () => {
  await host(at("film.mp4")).exportBegin({});
  writeFileSync(at("mine.mp4.kivo-part"), "");
  await host().exports.removeLeftovers();
  expect([existsSync(at("film.mp4.kivo-part")), existsSync(at("mine.mp4.kivo-part"))]).toEqual([false, true]);
  // Half a frame lies in a folder that only this export knew.
  const frames = await host(at()).exportBegin({ folder: true });
  expect(rememberChosen(createJsonStore(at("data"))).folders()).toContain(frames!.path);
});

test("made sounds never replace each other, and projects are written only where the user chose", async () => {
  const { kivo } = host();
  const made = await Promise.all(
    ["Rain/1.wav", "Rain/1.wav"].map((name) => kivo.writeGenerated(name, bytes("x"))),
  );
  expect(made.map((record) => record!.name).sort()).toEqual(["Rain-1 2.wav", "Rain-1.wav"]);
  await expect(kivo.writeGenerated("run.sh", bytes("x"))).rejects.toThrow("Unsupported file type.");
  const project = { filePath: at("other.vemblekivo"), text: "{}" };
  await expect(kivo.saveProject(project)).rejects.toThrow("Choose where to save");
  await kivo.autosave("safe");
  expect((await kivo.autosaveRead())!.text).toBe("safe");
  await kivo.autosave(null);
  expect(await kivo.autosaveRead()).toBe(null);
  expect(await kivo.stat([made[0]!.path, at("gone.wav"), __filename])).toEqual([made[0], null, null]);
});

test("media are handed out by their path, and only media", async () => {
  writeFileSync(at("Übung.svg"), "<svg/>");
  writeFileSync(at("secret.txt"), "");
  const ask = (path: string) => mediaFiles(new URL(mediaUrl(path), "http://host"), {} as never);
  expect(await ask(at("Übung.svg"))).toMatchObject({
    status: 200,
    headers: {
      "content-type": "image/svg+xml",
      "content-security-policy": expect.stringContaining("sandbox"),
    },
  });
  for (const path of [at("secret.txt"), at("gone.mp4"), "relative.mp4"])
    expect((await ask(path))!.status).toBe(404);
  expect(await mediaFiles(new URL("http://host/index.html"), {} as never)).toBe(null);
});
