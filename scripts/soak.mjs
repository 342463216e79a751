// The long tries that are no part of npm test: npm run soak -- NAME [--windows 4] [--minutes 10] [--seed 1] [--count 1000]
import { readdirSync } from "node:fs";
import { fileURLToPath } from "node:url";
import { parseArgs } from "node:util";
import { setUp, setUpScreen } from "./setup.mjs";
import { wasmSource } from "./wasm-source.mjs";

const number = { type: "string" };
const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: { windows: number, minutes: number, seed: number, count: number, only: { type: "string" } },
});
const names = readdirSync(new URL("../tests/soak", import.meta.url)).filter((name) =>
  name.endsWith(".soak.ts"),
);
/**
 * Only a whole name fits. With no name given this looks for "undefined.soak.ts", finds nothing and
 * ends in the list below.
 */
const file = names.find((name) => name === `${positionals[0]}.soak.ts`);
if (!file) {
  console.error(`Name one of: ${names.map((name) => name.replace(".soak.ts", "")).join(", ")}`);
  process.exit(1);
}
// So that the windows end as well
for (const signal of ["SIGINT", "SIGTERM"]) process.once(signal, () => process.exit(1));
// Must come before the imports below: Vite is a package that may not be installed until this has
// run, which is why it is loaded with `import()` and not at the top.
setUp();
setUpScreen();
const { ensureBuilt } = await import("./build.mjs");
await ensureBuilt();
const { runnerImport } = await import("vite");
const runner = { configFile: false, plugins: [wasmSource()], logLevel: "error" };
const { module } = await runnerImport(
  fileURLToPath(new URL(`../tests/soak/${file}`, import.meta.url)),
  runner,
);
const { only, ...numbers } = values;
/**
 * Options left off the command line have no key here, so the soak gets no NaN for them. `only` is
 * kept out because it is text.
 */
const options = Object.fromEntries(Object.entries(numbers).map(([name, value]) => [name, Number(value)]));
const sound = await module.default({ ...options, only });
process.exit(sound ? 0 : 1);
