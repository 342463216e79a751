import { existsSync, mkdirSync, readdirSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { expect, test } from "vitest";
import { libraryFileURL } from "../../bridge/scene-files.ts";
import type { Dialogs } from "../dialogs/dialogs.ts";
import { rememberChosen } from "../files/chosen-files.ts";
import { createJsonStore } from "../files/json-store.ts";
import { sceneName } from "../files/scene-name.ts";
import { testFolder } from "../test-folder.ts";
import { sceneFiles, sceneHandlers } from "./scenes.ts";

const at = testFolder();
const inScenes = () =>
  readdirSync(at("Brontivo/Scenes"))
    .filter((name) => name !== ".thumbs")
    .sort();
const text = (path: string) => readFileSync(path, "utf8");

const id = "12345678-90AB-4CDE-8F01-234567890ABC";
const sceneText = (title: string) => JSON.stringify({ format: "f", schemaVersion: 1, id, title }, null, 2);

/** A host whose user picks the same files in every dialog */
function host(...picked: string[]) {
  const dialogs = { open: async () => picked, save: async () => picked[0] };
  return sceneHandlers({
    root: at("Brontivo"),
    dialogs: dialogs as unknown as Dialogs,
    chosen: rememberChosen(createJsonStore(at("data"))),
    homeFolder: () => at(),
    reveal: async () => undefined,
    openFolder: async () => "",
    moveToTrash: async (path) => rmSync(path),
  });
}

test.each([
  ["A/B: C?", "A-B- C- — 12345678.bvscene"],
  ["", "Untitled scene — 12345678.bvscene"],
  ["海".repeat(70), `${"海".repeat(60)} — 12345678.bvscene`],
  ["é".repeat(90), `${"é".repeat(80)} — 12345678.bvscene`],
])("a scene called %s has a file name that every system takes", (title, name) => {
  expect(sceneName(title, id)).toBe(name);
});

test("files of the library follow their titles, also when both change at once", async () => {
  const scenes = host();
  const { path } = (await scenes.write({ id, title: "Harbour", text: sceneText("Harbour") }))!;
  const saves = ["Harbour / Part 2", "Quay"].map((title) =>
    scenes.write({ filePath: path, id, title, text: sceneText(title) }),
  );
  expect((await Promise.all(saves))[1]!.name).toBe("Quay — 12345678.bvscene");
  expect(inScenes()).toEqual(["Quay — 12345678.bvscene"]);
  expect(await scenes.list()).toMatchObject([{ id, title: "Quay", thumb: null }]);
});

test("a copy made in the file manager never takes the place of the first file", async () => {
  const scenes = host();
  const { path } = (await scenes.write({ id, title: "Harbour", text: sceneText("Harbour") }))!;
  const copy = at("Brontivo/Scenes/Harbour copy.bvscene");
  writeFileSync(copy, sceneText("Harbour"));
  const saved = await scenes.write({
    filePath: copy,
    id,
    title: "Harbour",
    text: sceneText("Harbour, later"),
  });
  expect(saved!.path).toBe(copy);
  expect([text(path), text(copy)]).toEqual([sceneText("Harbour"), sceneText("Harbour, later")]);
  rmSync(copy);
  const again = await scenes.write({ filePath: copy, id, title: "Quay", text: sceneText("Quay") });
  expect(again!.name).toBe("Quay — 12345678.bvscene");
});

test("what another computer has written into a scene since it was read is never replaced", async () => {
  const scenes = host();
  const scene = { id, title: "Harbour", text: sceneText("Harbour") };
  const { path } = (await scenes.write(scene))!;
  writeFileSync(path, "theirs");
  expect(await scenes.write({ ...scene, filePath: path, title: "Quay" })).toBeNull();
  expect(await host().write(scene)).toBeNull();
  expect([inScenes().length, text(path)]).toEqual([1, "theirs"]);
  await scenes.read(path);
  expect(await scenes.write({ ...scene, filePath: path })).toMatchObject({ path });
});

test("scenes from elsewhere are written in place, and only where the user chose", async () => {
  const outside = at("elsewhere.bvscene");
  writeFileSync(outside, sceneText("Old"));
  const scene = { filePath: outside, id, title: "New", text: sceneText("New"), thumb: new Uint8Array([1]) };
  const scenes = host(outside);
  await expect(scenes.write(scene)).rejects.toThrow("Choose where to save “elsewhere.bvscene” first.");
  expect(await scenes.openDialog()).toEqual({ path: outside, text: sceneText("Old") });
  expect((await scenes.write(scene))!.path).toBe(outside);
  expect(text(outside)).toBe(sceneText("New"));
  expect(existsSync(at("Brontivo"))).toBe(false);
  await expect(scenes.remove(outside)).rejects.toThrow("Only scenes in the Brontivo library");
  await expect(scenes.read(at("data/chosen.json"))).rejects.toThrow("That isn't a Brontivo scene.");
});

test("the list names each scene by its head, or by its file, and shows its picture", async () => {
  const scenes = host();
  const thumb = new Uint8Array([1, 2, 3]);
  await scenes.write({ id, title: 'Say "id"', text: sceneText('Say "id"'), thumb });
  writeFileSync(at("Brontivo/Scenes/odd.bvscene"), "{}");
  writeFileSync(at("Brontivo/Scenes/broken.bvscene"), '{"title": "\\x"}');
  const entries = await scenes.list();
  expect(entries.map(({ title }) => title).sort()).toEqual(['Say "id"', "odd"]);
  const shown = entries.find((entry) => entry.id === id)!.thumb!;
  const answer = await sceneFiles(at("Brontivo"))(new URL(shown, "http://host"), {} as never);
  expect(answer).toMatchObject({ status: 200, headers: { "content-type": "image/png" } });
});

test("pictures are copied in under new names, and only pictures of the library are handed out", async () => {
  writeFileSync(at("Map.JPEG"), "jpg");
  writeFileSync(at("secret.png"), "png");
  const scenes = host(at("Map.JPEG"));
  const [picture] = await scenes.importImage();
  expect(picture).toEqual({ name: "Map", fileName: expect.stringMatching(/^[0-9a-f-]{36}\.jpg$/) });
  expect(await scenes.writeAsset("Frames", "../a b/é:1.png", new Uint8Array([1]))).toBe("..-a b-é-1.png");
  await expect(scenes.writeAsset("Frames", "run.sh", new Uint8Array([1]))).rejects.toThrow("Unsupported");
  mkdirSync(at("Brontivo/Scenes"));
  writeFileSync(at("Brontivo/Scenes/a.bvscene"), "");
  const ask = async (path: string) =>
    (await sceneFiles(at("Brontivo"))(new URL(path, "http://host"), {} as never))?.status;
  expect(await ask(libraryFileURL(`Assets/${picture!.fileName}`))).toBe(200);
  expect(await ask(libraryFileURL("Frames/..-a b-é-1.png"))).toBe(200);
  for (const path of ["../secret.png", "Scenes/a.bvscene", "Assets/gone.png", at("secret.png")])
    expect(await ask(libraryFileURL(path))).toBe(404);
  expect(await ask("/brontivo-file/%FF")).toBe(400);
  expect(await ask("/other")).toBeUndefined();
});
