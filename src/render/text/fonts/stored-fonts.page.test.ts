import { expect, test } from "vitest";
import { saveVembleFontFile } from "../../../store/local-store.ts";
import { computerFontBytes } from "./computer-font-files.ts";
import { fontFilesOf } from "./files.ts";

test("of two files for one style, the one that was added last is drawn after a restart, too", async () => {
  const latin = async (family: string) => {
    const { url } = (await fontFilesOf(family)).find(({ subset }) => subset === "latin")!;
    return (await fetch(url)).arrayBuffer();
  };
  const [older, newer] = [await latin("Lora"), await latin("Gelasio")];
  const families = ["A", "B", "C", "D", "E", "F", "G"].map((letter) => `Own ${letter}`);
  const look = { weight: 400, style: "normal", name: "Own.woff2" } as const;
  for (const data of [older, newer])
    for (const family of families) await saveVembleFontFile({ family, data, ...look });
  const sizes = families.map(async (family) => (await computerFontBytes(family, 400, false))?.bytes.length);
  expect(await Promise.all(sizes)).toEqual(families.map(() => newer.byteLength));

  document.fonts.add(await new FontFace("Newer", newer).load());
  const context = new OffscreenCanvas(4, 4).getContext("2d")!;
  const widths = [...families, "Newer"].map((family) => {
    context.font = `100px "${family}"`;
    return context.measureText("Hamburg").width;
  });
  expect(new Set(widths).size).toBe(1);
});
