import {
  chmodSync,
  mkdirSync,
  readdirSync,
  readFileSync,
  statSync,
  symlinkSync,
  writeFileSync,
} from "node:fs";
import { join } from "node:path";
import { afterAll, beforeAll, expect, test } from "vitest";
import { openStudio, type Studio } from "../hand/studio.ts";

let studio: Studio;
beforeAll(async () => {
  studio = await openStudio({ page: "<main>Page</main>" });
});
afterAll(() => studio.close());

const at = (...names: string[]) => join(studio.home, ...names);

test("a save adds the ending, asks before it replaces, and later saves go to the same file", async () => {
  writeFileSync(at("Documents/old.vemble"), "old");
  const saving = studio.evaluate(() => globalThis.vembleDesktop!.saveFile({ data: "new" }));
  await studio.chooseFile("old");
  expect(await studio.answer("Cancel")).toContain("Replace “old.vemble”?");
  await studio.chooseFile("old");
  await studio.answer("Replace");
  expect(await saving).toEqual({ path: at("Documents/old.vemble"), name: "old.vemble" });
  await studio.evaluate(
    (filePath) => globalThis.vembleDesktop!.saveFile({ filePath, data: "newer" }),
    at("Documents/old.vemble"),
  );
  expect(readFileSync(at("Documents/old.vemble"), "utf8")).toBe("newer");
});

test("the window's own dialogs lead into folders, and give what is marked last", async () => {
  mkdirSync(at("Documents/Covers"));
  for (const name of ["Covers/inside.png", "one.png", "two.png"]) writeFileSync(at("Documents", name), "x");
  const { page } = studio;
  const entry = (name: string) => page.getByRole("option", { name });
  const press = (name: string) => page.getByRole("button", { name, exact: true }).click();

  const choosing = studio.evaluate(() => globalThis.vembleDesktop!.chooseFolder());
  await entry("Covers").dblclick();
  const inside = page.getByText(at("Documents/Covers"), { exact: true });
  await inside.waitFor();
  await press("Choose");
  expect(await choosing).toBe(at("Documents/Covers"));

  const saving = studio.evaluate(() => globalThis.vembleDesktop!.saveFile({ data: "x" }));
  await entry("Covers").click();
  await press("Save");
  await inside.waitFor();
  await press("New folder");
  await studio.type("2027");
  await studio.key("Enter");
  await page.getByText(at("Documents/Covers/2027"), { exact: true }).waitFor();
  await press("Save");
  expect(await saving).toMatchObject({ path: at("Documents/Covers/2027/Untitled.vemble") });

  const opening = studio.evaluate(async () => {
    const files = await globalThis.vembleDesktop!.openDialog({ kind: "images", multiple: true });
    return files.map(({ name }) => name);
  });
  await entry("one.png").click();
  await entry("two.png").click({ modifiers: ["Control"] });
  await entry("two.png").click({ modifiers: ["Control"] });
  await page.getByRole("listbox", { name: "Files" }).press("Enter");
  expect(await opening).toEqual(["one.png"]);
});

test("a file has one path by whatever link it comes, and can be saved in place with its permissions", async () => {
  mkdirSync(at("real"));
  writeFileSync(at("real/cover.vemble"), "old");
  chmodSync(at("real/cover.vemble"), 0o640);
  symlinkSync(at("real/cover.vemble"), at("link.vemble"));
  const write = (filePath: string) =>
    studio.evaluate(
      (path) => globalThis.vembleDesktop!.saveFile({ filePath: path, data: "saved" }),
      filePath,
    );
  const file = at("real/cover.vemble");
  await expect(write(file)).rejects.toThrow("Choose where to save “cover.vemble” first.");

  await studio.evaluate(() => {
    window.addEventListener("dragover", (event) => event.preventDefault());
    window.addEventListener("drop", (event) => {
      event.preventDefault();
      const dropped = globalThis.vembleDesktop!.pathForFile(event.dataTransfer!.files[0]);
      Object.assign(globalThis, { dropped });
    });
  });
  await studio.drop([at("link.vemble")], [400, 400]);
  await studio.page.waitForFunction(() => "dropped" in globalThis);
  const dropped = () =>
    studio.evaluate(() => (globalThis as unknown as { dropped: Promise<string> }).dropped);
  expect(await dropped()).toBe(file);
  const read = (path: string) =>
    studio.evaluate(async (given) => (await globalThis.vembleDesktop!.readFile(given)).path, path);
  expect(await read(at("link.vemble"))).toBe(file);
  await write(file);
  expect(readFileSync(file, "utf8")).toBe("saved");
  expect(statSync(file).mode & 0o777).toBe(0o640);
});

test("many files go into a new folder, and equal names are numbered", async () => {
  const save = () =>
    studio.evaluate(() => {
      const bytes = new Uint8Array([1, 2, 3]);
      const names = ["a/b.png", "a:b.png", "A-b.png", "..."];
      return globalThis.vembleDesktop!.saveFiles!(
        names.map((name) => ({ name, bytes })),
        "Kit: one",
      );
    });
  for (const folder of ["Kit- one", "Kit- one 2"]) {
    const saving = save();
    await studio.chooseFile(at("Pictures"));
    expect(await saving).toBe(at("Pictures", folder));
  }
  expect(readdirSync(at("Pictures/Kit- one")).sort()).toEqual(["A-b 3.png", "a-b 2.png", "a-b.png", "file"]);
});

test("large files cross the bridge whole, both ways", async () => {
  const size = 64 * 2 ** 20;
  const bytes = Buffer.alloc(size, "Vemble ");
  writeFileSync(at("Documents/large.png"), bytes);
  const opening = studio.evaluate(async () => {
    const desktop = globalThis.vembleDesktop!;
    const [file] = await desktop.openDialog({ kind: "images" });
    await desktop.saveFile({ filePath: file.path, data: file.data });
    return [file.name, file.size];
  });
  await studio.chooseFile(at("Documents/large.png"));
  expect(await opening).toEqual(["large.png", size]);
  expect(readFileSync(at("Documents/large.png")).equals(bytes)).toBe(true);
});
