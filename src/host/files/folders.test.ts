import { mkdirSync, mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterAll, expect, test } from "vitest";
import type { Machine } from "../machine.ts";
import { findHomeFolders, sceneFolder } from "./folders.ts";

const home = mkdtempSync(join(tmpdir(), "vemble-home-"));
afterAll(() => rmSync(home, { recursive: true }));

const answer = [
  "",
  "HKEY_CURRENT_USER\\Software\\Microsoft\\Windows\\CurrentVersion\\Explorer\\User Shell Folders",
  "    My Pictures    REG_EXPAND_SZ    %OneDrive%/My Pictures",
  "    Personal    REG_EXPAND_SZ    %OneDrive%/Documents",
  "    My Video    REG_SZ    /nowhere",
  "",
].join("\r\n");

const windows: Machine = {
  platform: "win32",
  environment: { OneDrive: join(home, "Cloud") },
  home,
  run: async () => ({ code: 0, output: answer, errors: "" }),
};

test("on Windows the user's folders are found where a cloud has taken them", async () => {
  for (const name of ["Cloud/Documents", "Cloud/My Pictures", "Documents", "Downloads"])
    mkdirSync(join(home, name), { recursive: true });
  const homeFolder = await findHomeFolders(windows);
  expect(homeFolder("Documents")).toBe(join(home, "Cloud/Documents"));
  expect(homeFolder("Pictures")).toBe(join(home, "Cloud/My Pictures"));
  expect(homeFolder("Videos")).toBe(join(home, "Downloads"));
});

test("scenes from before there was a Documents folder are still found", () => {
  const documents = join(home, "Documents");
  expect(sceneFolder(documents, windows)).toBe(join(documents, "Brontivo"));
  mkdirSync(join(home, "Brontivo"));
  expect(sceneFolder(documents, windows)).toBe(join(home, "Brontivo"));
  mkdirSync(join(documents, "Brontivo"), { recursive: true });
  expect(sceneFolder(documents, windows)).toBe(join(documents, "Brontivo"));
});
