// npm test: brings what is missing, builds, and runs every test. Further arguments go to the test runner.
import { spawnSync } from "node:child_process";
import { setUp, setUpJudges, setUpScreen } from "./setup.mjs";

setUp();
setUpScreen();
setUpJudges();
const { ensureBuilt } = await import("./build.mjs");
await ensureBuilt();
const checked = spawnSync(process.execPath, ["scripts/check.mjs"], { stdio: "inherit" });
const run = ["node_modules/vitest/vitest.mjs", "run", ...process.argv.slice(2)];
const tested = spawnSync(process.execPath, run, { stdio: "inherit" });
process.exit(checked.status || tested.status || 0);
