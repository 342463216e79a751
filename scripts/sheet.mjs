// A picture of a contact sheet: npm run sheet -- NAME [--only WORD] [--width 1600] [--scale 1] [--out FILE]
import { mkdirSync } from "node:fs";
import { parseArgs } from "node:util";
import { withSheet } from "./sheet-page.mjs";

const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: {
    only: { type: "string" },
    width: { type: "string", default: "1600" },
    scale: { type: "string", default: "1" },
    out: { type: "string" },
  },
});
const name = positionals[0];
// Stops before a browser or server is started for nothing.
if (!name) {
  console.error("Name the sheet: npm run sheet -- NAME");
  process.exit(1);
}
const out = values.out ?? `pictures/sheet-${name}.png`;
mkdirSync("pictures", { recursive: true });
/**
 * parseArgs gives text, so both measures become numbers here. With the default width, `--scale 2`
 * gives a picture 3200 pixels wide, since scale multiplies the device pixels and leaves the layout
 * at 1600.
 */
const sheet = { name, only: values.only, width: Number(values.width), scale: Number(values.scale) };
await withSheet(sheet, (page) => page.screenshot({ path: out, fullPage: true, timeout: 180_000 }));
console.log(out);
