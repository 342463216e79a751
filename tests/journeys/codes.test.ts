import { execFileSync, spawnSync } from "node:child_process";
import { copyFileSync, existsSync } from "node:fs";
import { join } from "node:path";
import { expect, onTestFinished, test } from "vitest";
import { openStudio, until } from "../hand/studio.ts";

/** A reader of codes that isn't ours (Debian: zbar-tools) */
const hasJudge = !spawnSync("zbarimg", ["--version"]).error;

test.skipIf(!hasJudge)(
  "a code on a print wrap is turned and edited, and the exported file opens the new link",
  async () => {
    const studio = await openStudio();
    onTestFinished(() => studio.close());
    const [wrap, file] = ["Documents/Wrap.vemble", "Downloads/wrap.png"].map((name) =>
      join(studio.home, name),
    );
    copyFileSync("examples/Saltmoth print wrap.vemble", wrap);
    await studio.startSecond([wrap]);

    await studio.press("QR code");
    const reads = () => studio.page.getByText("Scanned it here — it reads correctly.").waitFor();
    await studio.type("ploverandtide.example/saltmoth");
    await studio.press("Polka");
    const logo =
      "<svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 24 24'><circle cx='12' cy='12' r='9'/></svg>";
    await studio.page
      .getByLabel("Logo file")
      .setInputFiles({ name: "logo.svg", mimeType: "image/svg+xml", buffer: Buffer.from(logo) });
    await studio.find("Logo size").waitFor();
    await reads();
    await studio.press("Add to design");

    await studio.find("Rotation").fill("8");
    await studio.key("Enter");
    await studio.press("Edit QR code");
    await studio.find("Link", "textbox").fill("ploverandtide.example/second");
    // Round corners the judge only reads upright.
    await studio.press("Classic");
    await reads();
    await studio.press("Update code");

    await studio.press(studio.find("Export").first());
    await studio.press("Export 1 file");
    await studio.chooseFile(file);
    await until(() => existsSync(file));
    const read = execFileSync("zbarimg", ["--nodbus", "--quiet", "--raw", file], { encoding: "utf8" });
    expect(read.trim()).toBe("https://ploverandtide.example/second");
  },
);
