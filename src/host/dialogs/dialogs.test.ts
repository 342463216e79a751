import { mkdtempSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { expect, test } from "vitest";
import { exportFilter } from "../../bridge/file-endings.ts";
import type { Machine } from "../machine.ts";
import type { Dialogs } from "./dialogs.ts";
import { macosDialogs } from "./macos.ts";
import { systemDialogs } from "./system.ts";
import { windowsDialogs } from "./windows.ts";
import { zenityDialogs } from "./zenity.ts";

/** A computer whose dialogs print these texts, one after another; an empty one was dismissed. */
function machineWith(platform: NodeJS.Platform, ...outputs: string[]) {
  const calls: string[][] = [];
  const machine: Machine = {
    platform,
    environment: {},
    home: "/home/ada",
    async run(program, values) {
      calls.push([program, ...values]);
      const output = outputs.shift() ?? "";
      return { code: output ? 0 : 1, output, errors: "" };
    },
  };
  return { machine, calls };
}

const kinds: [NodeJS.Platform, (machine: Machine) => Dialogs][] = [
  ["linux", zenityDialogs],
  ["darwin", macosDialogs],
  ["win32", windowsDialogs],
];
const question = { title: "It's “new”; $(rm)", folder: "/home/ada", filters: [exportFilter("png")] };

test.each(kinds)("%s: chosen paths come back, a dismissed dialog gives none", async (platform, make) => {
  const { machine, calls } = machineWith(platform, "/a/one.png\n/a/two.png\n", "", "/a/new\n", "/b\n");
  const dialogs = make(machine);
  expect(await dialogs.open({ ...question, multiple: true })).toEqual(["/a/one.png", "/a/two.png"]);
  expect(await dialogs.open({ ...question, multiple: false })).toEqual([]);
  expect(await dialogs.save({ ...question, name: "x.png" })).toBe("/a/new.png");
  expect(await dialogs.folder(question)).toBe("/b");
  // Texts never become part of a script.
  if (platform !== "linux")
    expect(calls[0].find((value) => value.includes("choose") && value.includes("rm"))).toBeUndefined();
});

test.each([
  ["darwin", macosDialogs, "Don't Save\n"],
  ["win32", windowsDialogs, "1\n"],
] as const)("%s: a question with three buttons gives the pressed one", async (platform, make, output) => {
  const { machine } = machineWith(platform, output);
  const buttons = ["Save", "Don't Save", "Cancel"];
  const dialogs = make(machine);
  expect(await dialogs.ask({ message: "Save?", buttons, cancelId: 2 })).toBe(1);
  expect(await dialogs.ask({ message: "Save?", buttons, cancelId: 2 })).toBe(2);
});

test.each(kinds)(
  "%s: a name that gets its ending is asked about before it is taken",
  async (platform, make) => {
    const folder = mkdtempSync(join(tmpdir(), "vemble-dialog-"));
    writeFileSync(join(folder, "taken.png"), "");
    const { machine, calls } = machineWith(platform, `${folder}/taken\n`, "", `${folder}/free.png\n`);
    expect(await make(machine).save({ ...question, name: "taken.png" })).toBe(`${folder}/free.png`);
    expect(calls).toHaveLength(3);
    rmSync(folder, { recursive: true });
  },
);

test("a system that has asked already isn't followed by our question", async () => {
  const folder = mkdtempSync(join(tmpdir(), "vemble-dialog-"));
  writeFileSync(join(folder, "taken.png"), "");
  const answers = ["4.0.1\n", `${folder}/taken.png\n`];
  const { machine } = machineWith("linux", ...answers);
  const dialogs = await systemDialogs({ ...machine, environment: { DISPLAY: ":0" } });
  expect(await dialogs!.save({ ...question, name: "taken.png" })).toBe(`${folder}/taken.png`);
  rmSync(folder, { recursive: true });
});
