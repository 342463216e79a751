/*
 * Makes four data folders of pdfjs-dist available under one address: the development server
 * streams a file from node_modules when it is asked for, and a build emits them all under the same
 * paths.
 */
import { createReadStream, existsSync, readdirSync, readFileSync } from "node:fs";
import { join } from "node:path";

const folders = ["cmaps", "standard_fonts", "wasm", "iccs"];
const reader = join(import.meta.dirname, "../node_modules/pdfjs-dist");

/** Letters, decoders and colours that the reader of PDF files fetches by their names, from `/pdf-reader/`. */
export const pdfReaderFiles = () => ({
  name: "pdf-reader-files",
  configureServer({ middlewares }) {
    middlewares.use((request, response, next) => {
      // Without a match folder stays undefined, which is not in the list, so the request goes on
      // to the next handler.
      const [, folder, name] = /^\/pdf-reader\/(\w+)\/([\w.-]+)$/.exec(request.url ?? "") ?? [];
      const file = folders.includes(folder) && join(reader, folder, name);
      if (!file || !existsSync(file)) return next();
      createReadStream(file).pipe(response);
    });
  },
  generateBundle() {
    for (const folder of folders) {
      for (const name of readdirSync(join(reader, folder))) {
        const source = readFileSync(join(reader, folder, name));
        this.emitFile({ type: "asset", fileName: `pdf-reader/${folder}/${name}`, source });
      }
    }
  },
});
