// Pictures of the main screens at two sizes into pictures/look: npm run look [-- WORD]
import { setUp, setUpScreen } from "./setup.mjs";

setUp();
setUpScreen();
const { ensureBuilt } = await import("./build.mjs");
await ensureBuilt();
const { runnerImport } = await import("vite");
const load = async (path) => (await runnerImport(new URL(path, import.meta.url).pathname)).module;
const { openStudio } = await load("../tests/hand/studio.ts");
const { screens } = await load("../tests/look/screens.ts");

const wanted = Object.entries(screens).filter(([name]) => name.includes(process.argv[2] ?? ""));
const sizes = [
  [1600, 1000],
  [1280, 800],
];
for (const [name, open] of wanted) {
  await Promise.all(
    sizes.map(async ([width, height]) => {
      const studio = await openStudio({ width, height, still: true });
      try {
        await open(studio);
        const file = `pictures/look/${name}-${width}.png`;
        await studio.screenshot(file);
        console.log(file);
      } finally {
        await studio.close();
      }
    }),
  );
}
