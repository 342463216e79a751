import { spawnSync } from "node:child_process";

/** Tries every command on every kind of layer in every situation, of which `npm test` takes a part. */
export default function pairs(): boolean {
  const run = ["node_modules/vitest/vitest.mjs", "run", "--project", "page", "src/workspace/commands/pairs"];
  const env = { ...process.env, VITE_PAIRS: "all" };
  return spawnSync(process.execPath, run, { stdio: "inherit", env }).status === 0;
}
