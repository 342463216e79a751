import { createReadStream, existsSync } from "node:fs";
import { join } from "node:path";
import react from "@vitejs/plugin-react";
import { defineConfig, type Plugin } from "vite";
import { pdfReaderFiles } from "./scripts/pdf-reader-files.mjs";
import { wasmSource } from "./scripts/wasm-source.mjs";

/** So that pages can share memory with their workers in any browser; the studio's own window has a switch for that. */
export const isolationHeaders = {
  "Cross-Origin-Opener-Policy": "same-origin",
  "Cross-Origin-Embedder-Policy": "credentialless",
};

/** The browser compiles the whole editor while it is fetched ahead, not when the first design opens. */
const compiledAhead: Plugin = {
  name: "compiled-ahead",
  generateBundle: {
    // The mark only counts in the first line.
    order: "post",
    handler(_, files) {
      for (const file of Object.values(files)) {
        if (file.type === "chunk" && file.name === "design-view")
          file.code = `//# allFunctionsCalledOnLoad\n${file.code}`;
      }
    },
  },
};

/** Contact sheets and page tests see the library's art too; in the studio the host serves it. */
const libraryArt: Plugin = {
  name: "library-art",
  configureServer({ middlewares }) {
    middlewares.use((request, response, next) => {
      const path = /^\/(?:vemble-art|plimsa-stickers)\/[a-z0-9-]+\.(webp|svg)$/.exec(request.url ?? "");
      const file = path && join(import.meta.dirname, "art", path[0]);
      if (!file || !existsSync(file)) return next();
      response.setHeader("content-type", path[1] === "svg" ? "image/svg+xml" : "image/webp");
      createReadStream(file).pipe(response);
    });
  },
};

export default defineConfig({
  plugins: [react(), wasmSource(), compiledAhead, libraryArt, pdfReaderFiles()],
  cacheDir: ".build/vite",
  server: { headers: isolationHeaders, host: "127.0.0.1" },
  worker: { format: "es", plugins: () => [wasmSource()] },
  build: {
    outDir: "dist/page",
    target: "chrome130",
    assetsInlineLimit: 0,
    chunkSizeWarningLimit: 4000,
    reportCompressedSize: false,
  },
});
