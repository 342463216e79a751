import { beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { computerFontForStyle } from "../outline/load-font.ts";
import { addFontFiles, computerFontBytes, deleteFontFamilyFiles } from "./computer-font-files.ts";
import {
  addComputerFontByName,
  type ComputerFont,
  getComputerFonts,
  isFontInstalled,
  listComputerFonts,
  setComputerFonts,
  subscribeComputerFonts,
} from "./computer-fonts.ts";
import { cssFont } from "./css-font.ts";
import { standInFor, waitForFonts } from "./faces.ts";
import { fontFilesOf } from "./files.ts";
import { onFontsChanged } from "./font-changes.ts";
import { watchFaces } from "./lost-faces.ts";
import { addRecentFont, recentFonts } from "./recent-fonts.ts";

const families = () => getComputerFonts().map((font) => font.family);
const system = (family: string): ComputerFont => ({ family, source: "system" });

beforeEach(() => {
  localStorage.clear();
  setComputerFonts([]);
});

async function fontFile(family: string, weight: number, name: string): Promise<File> {
  const files = await fontFilesOf(family);
  const { url } = files.find((file) => file.subset === "latin" && file.weight === weight)!;
  return new File([await (await fetch(url)).arrayBuffer()], name);
}

test("the list holds each family once, sorted, without the catalogue's", () => {
  const heard = vi.fn();
  const stop = subscribeComputerFonts(heard);
  setComputerFonts(["Optima", "inter", "Futura", "OPTIMA"].map(system));
  stop();
  expect(families()).toEqual(["Futura", "Optima"]);
  expect(heard).toHaveBeenCalledOnce();
});

test("families of the system are taken anew, those from files stay", async () => {
  const faces = ["Optima", "Optima", "", "Futura"].map((family) => ({ family }));
  vi.stubGlobal("queryLocalFonts", () => Promise.resolve(faces));
  setComputerFonts([system("Gone"), { family: "Mine", source: "file" }]);
  expect(await listComputerFonts()).toBe(2);
  expect(families()).toEqual(["Futura", "Mine", "Optima"]);
  vi.stubGlobal("queryLocalFonts", () => Promise.reject(new Error("denied")));
  await expect(listComputerFonts()).rejects.toThrow("Vemble wasn't allowed to see your fonts.");
  vi.unstubAllGlobals();
});

test("a typed name must be a font of this computer", () => {
  expect(() => addComputerFontByName(' "" ')).toThrow("Type the font's name");
  expect(() => addComputerFontByName("'No Such Face'")).toThrow(
    'Vemble can\'t find "No Such Face" on this computer.',
  );
});

test("font names of opened files end no quotes", () => {
  expect(cssFont({ fontFamily: 'A"; x\\\n', fontWeight: 700, fontStyle: "italic" }, 0)).toBe(
    'italic 700 1px "A; x", "Noto Emoji", sans-serif',
  );
  expect(cssFont({ fontFamily: "Georgia" }, 12)).toBe('400 12px "Georgia", "Noto Emoji", serif');
});

test("an added file draws, is found for outlines, and goes again", async () => {
  const file = await fontFile("Gelasio", 400, "Some-BoldItalic.woff2");
  const broken = new File(["no font"], "Broken.ttf");
  setComputerFonts([system("Gelasio")]);
  await expect(addFontFiles([file, broken])).rejects.toThrow("Broken.ttf couldn't be opened as a font.");
  const [{ family }, ...others] = getComputerFonts() as [ComputerFont];
  expect([family, others]).toEqual(["Gelasio", []]);
  expect(isFontInstalled(family)).toBe(true);
  expect(await computerFontBytes(family, 400, false)).toMatchObject({ weight: 700, italic: true });
  // The system's own font of that name stands behind the file.
  expect(getComputerFonts()[0].source).toBe("file");
  await deleteFontFamilyFiles(family);
  expect(families()).toEqual([]);
  expect(await computerFontBytes(family, 400, false)).toBeNull();
  await expect(addFontFiles([new File([], "notes.txt")])).rejects.toThrow(
    "isn't a font file Vemble can read",
  );
});

test("a file with all weights draws each of them, as outlines do, and is italic if its name says so or not", async () => {
  const url =
    "/node_modules/@fontsource-variable/hanken-grotesk/files/hanken-grotesk-latin-wght-italic.woff2";
  const file = new File([await (await fetch(url)).arrayBuffer()], "Grotesk-It.woff2");
  const [family] = (await addFontFiles([file])) as [string];
  const context = document.createElement("canvas").getContext("2d")!;
  const widths: number[] = [];
  for (const weight of [300, 800]) {
    const font = (await computerFontForStyle(family, weight, true))!;
    context.font = cssFont({ fontFamily: family, fontWeight: weight, fontStyle: "italic" }, 100);
    widths.push(context.measureText("Hamburg").width);
    expect(font.advanceWidth("Hamburg", 100)).toBeCloseTo(widths.at(-1)!, 0);
  }
  expect(widths[1]).toBeGreaterThan(widths[0]! + 5);
  expect(await computerFontBytes(family, 400, false)).toMatchObject({ weight: 400, italic: true });
});

test("outlines of a font of the system take the face that the page draws", async () => {
  const styles = ["Condensed Medium", "Regular", "Medium Italic", "Medium", "Bold"];
  const faces = styles.map((style) => ({ family: "Avenue", style, blob: async () => new Blob([style]) }));
  vi.stubGlobal("queryLocalFonts", () => Promise.resolve(faces));
  onTestFinished(() => void vi.unstubAllGlobals());
  const face = async (weight: number, italic: boolean) =>
    new TextDecoder().decode((await computerFontBytes("Avenue", weight, italic))!.bytes);
  expect([await face(500, false), await face(800, false), await face(500, true)]).toEqual([
    "Medium",
    "Bold",
    "Medium Italic",
  ]);
});

test("families that can't be had are named", async () => {
  const uses = [
    { fontFamily: "Nowhere Sans" },
    { fontFamily: "Caveat", text: "Łódź" },
    { fontFamily: "Georgia" },
  ];
  expect(await waitForFonts(uses)).toEqual(["Nowhere Sans"]);
  expect(document.fonts.check('48px "Caveat"', "Łódź")).toBe(true);
  expect([standInFor("Georgia"), standInFor("Lora")]).toEqual(["Gelasio", null]);
});

test("a font whose file can't be read is named as missing, and comes by itself once it can", async () => {
  const [{ url }] = await fontFilesOf("Amatic SC");
  const face = { family: "Lost Sans", weight: "400", style: "normal", unicodeRange: "U+0000-00FF" };
  watchFaces(async () => [{ ...face, url }]);
  document.fonts.add(new FontFace(face.family, "url(data:font/woff2;base64,AAAA)", face));
  const read = vi.spyOn(globalThis, "fetch").mockRejectedValue(new TypeError("Failed to fetch"));
  const uses = [{ fontFamily: face.family, text: "Moth" }];
  expect(await waitForFonts(uses)).toEqual([face.family]);
  const comes = new Promise<void>((resolve) =>
    onTestFinished(onFontsChanged((families) => families.has(face.family) && resolve())),
  );
  read.mockRestore();
  await comes;
  expect(await waitForFonts(uses)).toEqual([]);
  expect(isFontInstalled(face.family)).toBe(true);
});

test("the ten newest families are kept", () => {
  for (let index = 0; index < 12; index += 1) addRecentFont(`Font ${index}`);
  addRecentFont("Font 5");
  expect(recentFonts().slice(0, 3)).toEqual(["Font 5", "Font 11", "Font 10"]);
  expect(recentFonts().length).toBe(10);
});
