// Draws the pictures of the templates anew into public/vemble-art: npm run art [-- WORD]
import { mkdirSync, readdirSync, rmSync, writeFileSync } from "node:fs";
import { withSheet } from "./sheet-page.mjs";

const folder = "public/vemble-art/templates";
const only = process.argv[2];
mkdirSync(folder, { recursive: true });

await withSheet({ name: "template-pictures", only }, async (page) => {
  const figures = page.locator("figure");
  const written = new Set();
  for (let place = 0; place < (await figures.count()); place++) {
    const [name, data] = await figures.nth(place).evaluate((figure) => {
      const canvas = figure.querySelector("canvas");
      return [figure.querySelector("figcaption").textContent, canvas.toDataURL("image/webp", 0.86)];
    });
    const file = `${name}.webp`;
    writeFileSync(`${folder}/${file}`, Buffer.from(data.slice(data.indexOf(",") + 1), "base64"));
    written.add(file);
  }
  // What no template shows any more goes.
  if (!only) for (const file of readdirSync(folder)) if (!written.has(file)) rmSync(`${folder}/${file}`);
  console.log(`${written.size} pictures in ${folder}`);
});
