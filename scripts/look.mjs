// Pictures of every screen into pictures/look: npm run look [-- WORD WORD] [--plain] [--in largest]
// They are taken at two sizes of the window, at the usual and the largest size of the interface, and in all accents;
// with --plain only at the usual size and in the usual accent, with --in only in the look of that name, such as
// "pink" or "largest-pink".
import { fileURLToPath } from "node:url";
import { parseArgs } from "node:util";
import { setUp, setUpScreen } from "./setup.mjs";

setUp();
setUpScreen();
const { ensureBuilt } = await import("./build.mjs");
await ensureBuilt();
const { runnerImport } = await import("vite");
const load = async (path) => (await runnerImport(fileURLToPath(new URL(path, import.meta.url)))).module;
const { openStudio } = await load("../tests/hand/studio.ts");
const { leaveScreen, series } = await load("../tests/look/screens.ts");

const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: { plain: { type: "boolean", default: false }, in: { type: "string" } },
});
const sizes = [
  [1600, 1000],
  [1280, 800],
];
const all = [
  ["", 1],
  ["-largest", 1.2],
].flatMap(([size, scale]) =>
  ["lilac", "pink", "mint", "gold"].map((accent) => [
    accent === "lilac" ? size : `${size}-${accent}`,
    accent,
    scale,
  ]),
);
const looks = all.filter(([mark]) => (values.in ? mark === `-${values.in}` : !values.plain || !mark));

for (const [name, { beside, begin, screens }] of Object.entries(series)) {
  const wanted = Object.entries(screens).filter(
    ([screen]) => !positionals.length || positionals.some((word) => name === word || screen.includes(word)),
  );
  if (!wanted.length) continue;
  const company = await beside?.();
  await Promise.all(
    sizes.map(async ([width, height]) => {
      const { environment } = company ?? {};
      const studio = await openStudio({ width, height, environment, still: true, complaints: /./ });
      studio.page.setDefaultTimeout(30_000);
      try {
        await begin(studio);
        for (const [screen, open] of wanted) {
          try {
            await open(studio);
            // No tooltip over the work
            await studio.page.mouse.move(0, height - 1);
            await studio.page.waitForTimeout(700);
            for (const [mark, accent, scale] of looks)
              await shoot(studio, `${width}${mark}/${screen}`, accent, scale);
          } catch (error) {
            console.log(`! ${screen} at ${width}: ${String(error).split("\n")[0]}`);
          }
          await leaveScreen(studio);
        }
      } catch (error) {
        console.log(`! ${name} at ${width}: ${String(error).split("\n")[0]}`);
      } finally {
        await studio.close();
      }
    }),
  );
  company?.close();
}

async function shoot(studio, file, accent, scale) {
  await studio.evaluate(
    ([accent, scale]) => {
      document.documentElement.dataset.accent = accent;
      document.documentElement.style.zoom = scale === 1 ? "" : scale;
    },
    [accent, scale],
  );
  if (scale !== 1) await studio.page.waitForTimeout(250);
  await studio.screenshot(`pictures/look/${file}.png`);
  await studio.evaluate(() => {
    document.documentElement.style.zoom = "";
    document.documentElement.dataset.accent = "lilac";
  });
}
