// A picture of a contact sheet: npm run sheet -- NAME [--only WORD] [--width 1600] [--scale 1] [--out FILE]
import { mkdirSync } from "node:fs";
import { parseArgs } from "node:util";
import { chromium } from "playwright-core";
import { createServer } from "vite";
import { findBrowser, softwareDrawing } from "./browser.mjs";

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
if (!name) {
  console.error("Name the sheet: npm run sheet -- NAME");
  process.exit(1);
}
const out = values.out ?? `pictures/sheet-${name}.png`;
mkdirSync("pictures", { recursive: true });

const server = await createServer({
  server: { port: 0, hmr: false, watch: null, fs: { allow: [".", "../shared/samples"] } },
  logLevel: "error",
});
await server.listen();
const browser = await chromium.launch({
  executablePath: findBrowser() ?? undefined,
  args: ["--headless=new", ...softwareDrawing],
});
try {
  const page = await browser.newPage({
    viewport: { width: Number(values.width), height: 1000 },
    deviceScaleFactor: Number(values.scale),
    reducedMotion: "reduce",
  });
  page.on("console", (message) => message.type() === "error" && console.error(message.text()));
  page.on("pageerror", (error) => console.error(String(error)));
  const only = values.only ? `&only=${encodeURIComponent(values.only)}` : "";
  const { port } = server.httpServer.address();
  await page.goto(`http://127.0.0.1:${port}/tests/sheet/index.html?name=${name}${only}`);
  await page.waitForSelector("body[data-ready]", { timeout: 120_000 });
  await page.evaluate(() => document.fonts.ready);
  await page.screenshot({ path: out, fullPage: true });
  console.log(out);
} finally {
  await browser.close();
  await server.close();
}
