import { execFileSync } from "node:child_process";
import { fileURLToPath } from "node:url";

/** The journeys run what a user would start: built beside the test runner, whose environment makes another page. */
export default function build() {
  const { NODE_ENV, VITEST, VITEST_MODE, MODE, DEV, PROD, ...environment } = process.env;
  execFileSync(process.execPath, [fileURLToPath(new URL("../../scripts/build.mjs", import.meta.url))], {
    env: environment,
    stdio: "inherit",
  });
}
