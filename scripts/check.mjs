// Types, format, lint and import rules, side by side.
import { spawn } from "node:child_process";

const jobs = [
  ["npx", ["tsc", "-p", "."]],
  ["npx", ["biome", "check", "--error-on-warnings", "--max-diagnostics=40"]],
  ["node", ["scripts/rooms.mjs"]],
];

const results = await Promise.all(
  jobs.map(
    ([command, args]) =>
      new Promise((resolve) => {
        const child = spawn(command, args, { shell: process.platform === "win32" });
        let output = "";
        child.stdout.on("data", (data) => (output += data));
        child.stderr.on("data", (data) => (output += data));
        child.on("close", (code) => resolve({ code, output }));
      }),
  ),
);
for (const { code, output } of results) if (code !== 0) console.error(output);
process.exit(results.every(({ code }) => code === 0) ? 0 : 1);
