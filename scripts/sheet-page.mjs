/*
 * Serves the project through a Vite server and opens one contact sheet in Chromium. Vite's runner
 * loads the media plugin first, because the server needs it among its plugins. The caller's
 * function gets the page only after the sheet has marked its body ready and the fonts have loaded.
 * Browser and server are closed afterwards, even when that function throws.
 */
import { chromium } from "playwright-core";
import { createServer, runnerImport } from "vite";
import { findBrowser, headless } from "./browser.mjs";

/** Opens the contact sheet of that name, hands its page over when all is drawn, and cleans up. */
export async function withSheet({ name, only, width = 1600, scale = 1 }, use) {
  // The path hangs on the working directory, so callers must run from the project's root.
  const { module: media } = await runnerImport(`${process.cwd()}/tests/media/serve.ts`, {
    configFile: false,
  });
  const server = await createServer({
    plugins: [media.serveMedia()],
    optimizeDeps: { include: ["mediabunny", "fontkit"] },
    server: { port: 0, hmr: false, watch: null, fs: { allow: [".", "../shared/samples"] } },
    logLevel: "error",
  });
  await server.listen();
  const browser = await chromium.launch({
    executablePath: findBrowser() ?? undefined,
    args: headless,
  });
  try {
    const page = await browser.newPage({
      viewport: { width, height: 1000 },
      deviceScaleFactor: scale,
      reducedMotion: "reduce",
    });
    page.on("console", (message) => message.type() === "error" && console.error(message.text()));
    page.on("pageerror", (error) => console.error(String(error)));
    const picked = only ? `&only=${encodeURIComponent(only)}` : "";
    const { port } = server.httpServer.address();
    await page.goto(`http://127.0.0.1:${port}/tests/sheet/index.html?name=${name}${picked}`);
    await page.waitForSelector("body[data-ready]", { timeout: 240_000 });
    await page.evaluate(() => document.fonts.ready);
    // Without this await the browser would close while the caller is still using the page.
    return await use(page);
  } finally {
    await browser.close();
    await server.close();
  }
}
