import { spawn } from "node:child_process";
import { mkdtempSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { expect, onTestFinished, test } from "vitest";
import { makeDesign } from "../hand/new-design.ts";
import { makeNextVersion } from "../hand/next-version.ts";
import { openStudio, type Studio, type StudioSetup } from "../hand/studio.ts";

const open = async (setup: StudioSetup) => {
  const studio = await openStudio(setup);
  onTestFinished(() => studio.close());
  return studio;
};

async function drawSomething(studio: Studio): Promise<void> {
  await makeDesign(studio);
  await studio.take("Shapes");
  const [x, y] = await studio.point(studio.page.locator(".vm3-base"));
  await studio.drag([
    [x - 100, y - 100],
    [x + 100, y + 100],
  ]);
}

/** A feed of the project's own making with a newer release, which is a script */
async function newerRelease(script: string): Promise<Record<string, string>> {
  const folder = mkdtempSync(join(tmpdir(), "vemble-release-"));
  const installer = join(folder, "Vemble-Setup-9.0.0-x64.exe");
  writeFileSync(installer, script);
  const key = join(folder, "key.pem");
  const values = [installer, "--version", "9.0.0", "--key", key, "--out", join(folder, "feed"), "--serve"];
  const feed = spawn(process.execPath, ["scripts/release.mjs", ...values]);
  onTestFinished(() => void feed.kill());
  let output = "";
  feed.stdout.setEncoding("utf8").on("data", (text) => (output += text));
  await expect.poll(() => /VEMBLE_UPDATE_BASE=(\S+)/.exec(output)?.[1]).toBeTruthy();
  return {
    VEMBLE_UPDATE_BASE: /VEMBLE_UPDATE_BASE=(\S+)/.exec(output)![1],
    VEMBLE_UPDATE_KEY: /-----BEGIN[\s\S]+KEY-----/.exec(output)![0],
    VEMBLE_UPDATE_AS: "win32",
  };
}

test("a newer version loads by itself; a restart asks about unsaved work, and the new version opens", async () => {
  const { folder, installer } = makeNextVersion("9.0.0", "Covers sew themselves.");
  onTestFinished(() => rmSync(folder, { recursive: true, force: true }));
  const environment = await newerRelease(installer);
  const studio = await open({ environment });
  await drawSomething(studio);
  await studio.key("Control+,");
  await studio.press("Updates");
  // The first look comes some seconds after the start.
  await studio.find("Restart to update").waitFor();
  await studio.screenshot("pictures/updates.png");
  await studio.key("Escape");

  await studio.press(studio.page.getByRole("button", { name: /Update ready/ }));
  await studio.answer("Cancel");
  await studio.press(studio.page.getByRole("button", { name: /Update ready/ }));
  await studio.answer("Don't Save");
  await studio.renewed();
  await studio.page.getByRole("dialog", { name: "What’s new in Vemble 9.0.0" }).waitFor();
  await studio.page.getByText("Covers sew themselves.").waitFor();
  await studio.screenshot("pictures/renewed.png");
});

test("an installer that can't start leaves the studio open, says so, and its work safe", async () => {
  const environment = await newerRelease("#!/no/such/program\n");
  const studio = await open({ environment, complaints: /update|ENOENT/ });
  await drawSomething(studio);
  await studio.key("Control+,");
  await studio.press("Updates");
  await studio.press("Restart to update");
  await studio.answer("Don't Save");
  await studio.page.getByText("The update couldn't be installed").waitFor();
  await expect
    .poll(() => studio.evaluate(async () => (await globalThis.vembleDesktop!.autosave.list()).length))
    .toBe(1);
  await studio.kill();
  await studio.start();
  await studio.find("Restore it").waitFor();
});
