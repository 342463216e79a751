import { playwright } from "@vitest/browser-playwright";
import { defineConfig } from "vitest/config";
import { findBrowser, headless } from "./scripts/browser.mjs";
import { pdfReaderFiles } from "./scripts/pdf-reader-files.mjs";
import { wasmSource } from "./scripts/wasm-source.mjs";
import { matchPicture } from "./tests/golden/golden.ts";
import { drawnByPoppler } from "./tests/judges/judges.ts";
import { serveMedia } from "./tests/media/serve.ts";
import { isolationHeaders } from "./vite.config.ts";

/** Several runs may share a busy machine: what is awaited may take its time, and nothing waits longer than it must. */
const patience = {
  testTimeout: 240_000,
  hookTimeout: 240_000,
  expect: { poll: { timeout: 60_000, interval: 30 } },
  // A real fault fails again; sound that broke off because the machine was busy elsewhere doesn't.
  retry: process.env.CI ? 1 : 0,
};

/** `*.test.ts` runs in Node, `*.page.test.ts` in a real browser page, `tests/journeys` in the real window. */
export default defineConfig({
  cacheDir: ".build/vitest",
  test: {
    // Read from here alone, though it is a setting of the pages.
    browser: { connectTimeout: patience.testTimeout },
    projects: [
      {
        plugins: [wasmSource()],
        test: {
          name: "plain",
          include: ["src/**/*.test.ts", "scripts/**/*.test.ts", "tests/golden/*.test.ts"],
          exclude: ["**/*.page.test.ts"],
          environment: "node",
          ...patience,
        },
      },
      {
        plugins: [wasmSource(), serveMedia(), pdfReaderFiles()],
        server: { headers: isolationHeaders, fs: { allow: [".", "../shared/samples", "../shared/corpora"] } },
        worker: { format: "es" },
        optimizeDeps: {
          // Looking for them in all tests first keeps a cold start waiting, on a busy machine for good.
          noDiscovery: true,
          include: [
            "react",
            "react-dom",
            "react-dom/client",
            "react/jsx-dev-runtime",
            "bidi-js",
            "fontkit",
            "mediabunny",
            "pdfjs-dist",
          ],
        },
        test: {
          name: "page",
          ...patience,
          sequence: { groupOrder: 1 },
          include: ["src/**/*.page.test.{ts,tsx}", "tests/golden/*.page.test.ts"],
          setupFiles: ["tests/page/complaints.ts"],
          browser: {
            commands: {
              drawnByPoppler: (_context, path: string) => drawnByPoppler(path),
              matchPicture: (_context, png: string, name: string) =>
                matchPicture(Buffer.from(png, "base64"), name),
            },
            enabled: true,
            headless: true,
            screenshotFailures: false,
            viewport: { width: 1280, height: 800 },
            provider: playwright({
              launchOptions: {
                executablePath: findBrowser() ?? undefined,
                args: headless,
              },
            }),
            instances: [{ browser: "chromium" }],
          },
        },
      },
      {
        test: {
          name: "journeys",
          sequence: { groupOrder: 2 },
          include: ["tests/journeys/**/*.test.ts"],
          globalSetup: ["tests/hand/build.mjs"],
          environment: "node",
          ...patience,
          maxWorkers: 4,
        },
      },
    ],
  },
});
