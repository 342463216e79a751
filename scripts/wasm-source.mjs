import { createHash } from "node:crypto";
import { mkdirSync, readFileSync, renameSync, writeFileSync } from "node:fs";
import { basename, dirname, join } from "node:path";
import { fileURLToPath } from "node:url";

const root = join(dirname(fileURLToPath(import.meta.url)), "..");
const query = ".wasm.ts?bytes";

/**
 * Vite plugin: `import bytes from "./name.wasm.ts?bytes"` compiles that AssemblyScript file and gives the
 * module's bytes as base64. What was compiled once is kept under `.build`. `name.shared.wasm.ts` takes its memory
 * from outside, so that workers can share it. Such files may import from one another.
 */
export function wasmSource() {
  return {
    name: "wasm-source",
    enforce: "pre",
    async load(id) {
      if (!id.endsWith(query)) return null;
      const path = id.slice(0, -"?bytes".length);
      for (const file of sourcesOf(path).keys()) this.addWatchFile(file);
      const bytes = await compileWasm(path);
      return { code: `export default ${JSON.stringify(bytes.toString("base64"))};`, map: null };
    },
  };
}

const sharing = ["--enable", "threads", "--importMemory", "--sharedMemory", "--maximumMemory", "65536"];

/** The file and all that it imports, by their paths */
function sourcesOf(path, found = new Map()) {
  if (found.has(path)) return found;
  const source = readFileSync(path, "utf8");
  found.set(path, source);
  for (const [, name] of source.matchAll(/ from "(\..+)";/g))
    sourcesOf(join(dirname(path), `${name}.ts`), found);
  return found;
}

async function compileWasm(path) {
  const sources = sourcesOf(path);
  const key = createHash("sha256")
    .update([...sources.values()].join("\0"))
    .update(readFileSync(fileURLToPath(import.meta.url)));
  const kept = join(root, ".build/wasm", `${key.digest("hex").slice(0, 24)}.wasm`);
  try {
    return readFileSync(kept);
  } catch {
    // Not compiled yet.
  }
  const { default: asc } = await import("assemblyscript/asc");
  let result = null;
  const flags = ["-O3", "--noAssert", "--runtime", "stub", "--enable", "simd", "--outFile", "out.wasm"];
  if (path.endsWith(".shared.wasm.ts")) flags.push(...sharing);
  const { error, stderr } = await asc.main([basename(path), ...flags], {
    readFile: (name) => sources.get(join(dirname(path), name)) ?? null,
    writeFile: (_name, contents) => {
      result = Buffer.from(contents);
    },
    listFiles: () => [],
  });
  if (error || !result) throw new Error(`${path}: ${stderr || error}`);
  mkdirSync(dirname(kept), { recursive: true });
  // Other processes may read it at the same moment: it appears whole or not at all.
  writeFileSync(`${kept}.${process.pid}`, result);
  renameSync(`${kept}.${process.pid}`, kept);
  return result;
}
