// The promised speeds, one line a figure; "!" marks what is too slow: npm run bench [-- WORD]
import { readdirSync } from "node:fs";
import { chromium } from "playwright-core";
import { createServer, runnerImport } from "vite";
import { findBrowser, headless } from "./browser.mjs";
import { ensureBuilt } from "./build.mjs";
import { setUp, setUpScreen } from "./setup.mjs";
import { wasmSource } from "./wasm-source.mjs";

const word = process.argv[2] ?? "";
const files = ["src", "tests"]
  .flatMap((room) => readdirSync(room, { recursive: true }).map((name) => `${room}/${name}`))
  .filter((file) => /\.speed\.tsx?$/.test(file));
/** A word that names a file measures all its figures. */
const inFile = (file) => (word && file.includes(word) ? "" : word);

/**
 * Without a graphics card the studio's window, too, is painted and put together by the processor. Pages may ask for what
 * earlier figures left to be cleared away.
 */
const asInWindow = ["--disable-gpu-rasterization", "--disable-gpu-compositing", "--js-flags=--expose-gc"];

const runner = { configFile: false, plugins: [wasmSource()], logLevel: "error" };

setUp();
setUpScreen();
await ensureBuilt();
const figures = `${process.cwd()}/tests/bench/figure.ts`;
const { module } = await runnerImport(figures);
for (const file of files.filter((name) => !/\.page\.speed/.test(name))) {
  const { module: speeds } = await runnerImport(`${process.cwd()}/${file}`, runner);
  for (const line of await module.measureAll(speeds.default, inFile(file))) console.log(line);
}

const pages = files.filter((name) => /\.page\.speed/.test(name));
if (pages.length) {
  const { module: media } = await runnerImport(`${process.cwd()}/tests/media/serve.ts`, runner);
  const plugins = [media.serveMedia()];
  const server = await createServer({
    plugins,
    server: { port: 0, hmr: false, watch: null },
    // Packages that are found only later would come anew with all that use them: two of a kind in one page.
    optimizeDeps: { entries: pages },
    logLevel: "error",
  });
  await server.listen();
  const browser = await chromium.launch({
    executablePath: findBrowser() ?? undefined,
    args: [...headless, ...asInWindow],
  });
  try {
    const page = await browser.newPage();
    page.on("pageerror", (error) => console.error(String(error)));
    await page.goto(`http://127.0.0.1:${server.httpServer.address().port}/tests/bench/index.html`);
    for (const file of pages) {
      const lines = await page.evaluate(
        async ([speeds, words]) => {
          const { measureAll } = await import("/tests/bench/figure.ts");
          return measureAll((await import(speeds)).default, words);
        },
        [`/${file}`, inFile(file)],
      );
      for (const line of lines) console.log(line);
    }
  } finally {
    await browser.close();
    await server.close();
  }
}
