// Builds page and host into dist/, when anything that they are made of has changed since the last time.
import { createHash } from "node:crypto";
import { mkdirSync, readdirSync, readFileSync, rmSync, statSync, writeFileSync } from "node:fs";
import { dirname, join } from "node:path";
import { fileURLToPath } from "node:url";

const root = join(dirname(fileURLToPath(import.meta.url)), "..");
const mark = join(root, "dist/made-from");
const folders = ["src", "public"];
const files = ["index.html", "vite.config.ts", "package.json", "package-lock.json"];
const beside = /\.(test|sheet|speed)\.tsx?$/;

export async function ensureBuilt() {
  if (isFresh()) return;
  const release = await lock();
  try {
    if (isFresh()) return;
    const made = fingerprint();
    rmSync(mark, { force: true });
    const { NODE_ENV } = process.env;
    process.env.NODE_ENV = "production";
    await buildAll();
    writeFileSync(join(root, "dist/host/package.json"), '{ "type": "commonjs" }\n');
    // Tests that this process starts afterwards must not inherit it.
    if (NODE_ENV === undefined) delete process.env.NODE_ENV;
    else process.env.NODE_ENV = NODE_ENV;
    writeFileSync(mark, made);
  } finally {
    release();
  }
}

const isFresh = () => {
  try {
    return readFileSync(mark, "utf8") === fingerprint();
  } catch {
    return false;
  }
};

/** Names, sizes and times of all sources: a few milliseconds, where a build takes a second. */
function fingerprint() {
  const hash = createHash("sha256");
  const add = (path) => {
    const found = statSync(`${root}/${path}`, { throwIfNoEntry: false });
    if (found) hash.update(`${path} ${found.size} ${found.mtimeMs}\n`);
  };
  const addAll = (folder) => {
    const entries = readdirSync(`${root}/${folder}`, { withFileTypes: true });
    for (const entry of entries.sort((a, b) => (a.name < b.name ? -1 : 1))) {
      const path = `${folder}/${entry.name}`;
      if (entry.isDirectory()) addAll(path);
      else if (!beside.test(path)) add(path);
    }
  };
  folders.forEach(addAll);
  files.forEach(add);
  return hash.digest("hex");
}

/** Of several starts at one moment, one builds and the others wait. */
async function lock() {
  const path = join(root, "dist/building");
  mkdirSync(join(root, "dist"), { recursive: true });
  for (;;) {
    try {
      writeFileSync(path, String(process.pid), { flag: "wx" });
      return () => rmSync(path, { force: true });
    } catch {
      if (!builderIsAlive(path)) rmSync(path, { recursive: true, force: true });
      await new Promise((resolve) => setTimeout(resolve, 100));
    }
  }
}

function builderIsAlive(path) {
  try {
    process.kill(Number(readFileSync(path, "utf8")), 0);
    return true;
  } catch (error) {
    return error.code === "EPERM";
  }
}

async function buildAll() {
  const { build } = await import("vite");
  const common = { root, configFile: false, logLevel: "error" };
  await Promise.all([
    build({ root, configFile: join(root, "vite.config.ts"), logLevel: "error" }),
    build({
      ...common,
      publicDir: false,
      build: {
        ssr: true,
        outDir: join(root, "dist/host"),
        emptyOutDir: false,
        target: "node20",
        rollupOptions: {
          input: [join(root, "src/host/main.ts"), join(root, "src/host/files/sum-worker.js")],
          // Node starts these sooner than modules of the newer kind, and the window waits for it.
          output: { format: "cjs", entryFileNames: "[name].js", chunkFileNames: "[name].js" },
        },
      },
    }),
    build({
      ...common,
      publicDir: false,
      build: {
        lib: { entry: join(root, "src/bridge/page-end.ts"), formats: ["iife"], name: "vembleBridge" },
        rollupOptions: { output: { entryFileNames: "page-end.js" } },
        outDir: join(root, "dist/host"),
        emptyOutDir: false,
        target: "chrome130",
      },
    }),
  ]);
}

if (process.argv[1] === fileURLToPath(import.meta.url)) await ensureBuilt();
