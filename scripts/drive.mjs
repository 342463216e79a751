// Opens the window and runs steps in it: npm run drive -- FILE.ts [--size 1280x800] [--still]
import { fileURLToPath, pathToFileURL } from "node:url";
import { parseArgs } from "node:util";
import { setUp } from "./setup.mjs";

const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: { size: { type: "string", default: "1600x1000" }, still: { type: "boolean", default: false } },
});
const [file] = positionals;
if (!file) {
  console.error("Name a file whose default export takes the studio: npm run drive -- FILE.ts");
  process.exit(1);
}
setUp();
const { ensureBuilt } = await import("./build.mjs");
await ensureBuilt();
const { runnerImport } = await import("vite");
const { module: hand } = await runnerImport(
  fileURLToPath(new URL("../tests/hand/studio.ts", import.meta.url)),
);
const address = pathToFileURL(file);
/**
 * Node imports plain JavaScript by its address, while TypeScript goes through Vite, which is given
 * a path here. pathToFileURL has already made a relative name absolute, counted from the working
 * directory.
 */
const steps = /\.tsx?$/.test(file)
  ? (await runnerImport(fileURLToPath(address))).module
  : await import(address);
const [width, height] = values.size.split("x").map(Number);
const studio = await hand.openStudio({ width, height, still: values.still });
try {
  await steps.default(studio);
} finally {
  // The log is printed and the studio closed even when a step throws; the error then goes on and
  // ends the run.
  for (const line of studio.log) console.log(line);
  await studio.close();
}
