/*
 * Builds QR codes in the app, exports the page as a PNG and compares what the outside program
 * zbarimg reads in it with the expected text. The first test makes the layers in code and opens
 * them as a ready design; the second goes through the QR panel with the mouse and keys, then edits
 * the placed code. Both end in the same export helper, and both are skipped where zbarimg can't be
 * started.
 */
import { execFileSync, spawnSync } from "node:child_process";
import { copyFileSync, existsSync } from "node:fs";
import { join } from "node:path";
import { expect, onTestFinished, test } from "vitest";
import { designFromArtboards } from "../../src/design/document.ts";
import { buildQrLayers } from "../../src/design/qr/code-layers.ts";
import { ballStyles, dotStyles, frameStyles, plainSpec, type QrContent } from "../../src/design/qr/spec.ts";
import { openDesign } from "../hand/open-design.ts";
import { openStudio, type Studio, until } from "../hand/studio.ts";

/** A reader of codes that isn't ours (Debian: zbar-tools) */
const hasJudge = !spawnSync("zbarimg", ["--version"]).error;

/** Exports the page as a picture, and gives what the judge reads in it. */
async function readExported(studio: Studio): Promise<string> {
  // The wait below ends as soon as this path exists, so the name must be unused in this studio's
  // home. A second export within one test would be answered by the first picture.
  const file = join(studio.home, "Downloads/page.png");
  await studio.press(studio.find("Export").first());
  await studio.press("Export 1 file");
  await studio.chooseFile(file);
  await until(() => existsSync(file));
  // With --raw each code is printed as its bare text, without the name of its kind in front. A
  // nonzero exit code makes this call throw, so a picture in which no code is found fails here and
  // not in a later comparison.
  return execFileSync("zbarimg", ["--nodbus", "--quiet", "--raw", file], { encoding: "utf8" });
}

/** Beyond plain letters the judge guesses. */
const contents: readonly QrContent[] = [
  { type: "link", url: "ploverandtide.example/saltmoth" },
  { type: "text", text: "The moths come home at dusk." },
  { type: "email", email: "isolde@marrin.example", subject: "Saltmoth, signed", body: "For Ada" },
  { type: "wifi", ssid: "Cafe; 2:30", password: "lamp-room" },
  { type: "phone", phone: "+44 20 7946 0958" },
  { type: "sms", phone: "+44 20 7946 0958", body: "Is the lamp lit?" },
  { type: "contact", name: "Isolde Marrin", org: "Plover & Tide", phone: "+44 20 7946 0958" },
];

test.skipIf(!hasJudge)("codes of every kind of content read in the exported file", async () => {
  const studio = await openStudio();
  onTestFinished(() => studio.close());
  const page = { name: "Codes", width: 1600, height: 800, background: "#ffffff" };
  // The three style lists are walked with a remainder each, so lists of different lengths pair up
  // differently as the place grows, and no list has to be as long as the contents.
  const codes = contents.map((content, place) => {
    const style = {
      dots: dotStyles[place % dotStyles.length],
      eyeFrame: frameStyles[place % frameStyles.length],
      eyeBall: ballStyles[place % ballStyles.length],
    };
    // Cells of 400 in four columns, with 30 free on each side of a code of 340. Place 5 gives x =
    // 400 * 1 + 30 = 430 and y = 400 * 1 + 30 = 430. Two rows fill the height of 800, so there is
    // room for eight.
    const box = { x: 400 * (place % 4) + 30, y: 400 * Math.floor(place / 4) + 30, size: 340 };
    return buildQrLayers({ ...plainSpec, ...style, content }, page, box);
  });
  // Layers are one flat list in which each group is directly followed by its parts.
  await openDesign(
    studio,
    designFromArtboards([{ ...page, layers: codes.flatMap(({ group, parts }) => [group, ...parts]) }]),
  );
  const read = await readExported(studio);
  // Keeps the payloads that were not found, so a failure names the codes at fault. The order in
  // which the judge meets them on the page doesn't matter.
  expect(codes.map(({ payload }) => payload).filter((payload) => !read.includes(payload))).toEqual([]);
});

test.skipIf(!hasJudge)(
  "a code on a print wrap is turned and edited, and the exported file opens the new link",
  async () => {
    const studio = await openStudio();
    onTestFinished(() => studio.close());
    // The test opens a copy in the studio's own home, which leaves the example itself unchanged.
    const wrap = join(studio.home, "Documents/Wrap.vemble");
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
    // The size field is the sign that the logo has been taken in; the check that follows is then
    // about the code with its logo.
    await studio.find("Logo size").waitFor();
    await reads();
    await studio.press("Add to design");
    // On the back, whose right edge is the spine
    expect(Number(await studio.find("X").inputValue())).toBeLessThan(1838 - 360);

    await studio.find("Rotation").fill("8");
    await studio.key("Enter");
    await studio.press("Edit QR code");
    // A link other than the first, so the export can only pass if the edit has reached the design.
    await studio.find("Link", "textbox").fill("ploverandtide.example/second");
    // Round corners the judge only reads upright.
    await studio.press("Classic");
    await reads();
    await studio.press("Update code");

    expect((await readExported(studio)).trim()).toBe("https://ploverandtide.example/second");
  },
);
