import react from "@vitejs/plugin-react";
import { defineConfig } from "vite";
import { wasmSource } from "./scripts/wasm-source.mjs";

/** The page runs cross-origin isolated, so that its workers can share memory. */
export const isolationHeaders = {
  "Cross-Origin-Opener-Policy": "same-origin",
  "Cross-Origin-Embedder-Policy": "credentialless",
};

export default defineConfig({
  plugins: [react(), wasmSource()],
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
