// Types, format, lint and import rules, side by side.
import { spawn } from "node:child_process";
import { existsSync, readFileSync } from "node:fs";

const jobs = [
  ["npx", ["tsc", "-p", "."]],
  ["npx", ["biome", "check", "--error-on-warnings", "--max-diagnostics=40"]],
  ["node", ["scripts/rooms.mjs"]],
];

/**
 * Each job resolves whatever its exit code, so one failure does not hide what the others found.
 * Promise.all keeps the order of the jobs, and so do the printed reports.
 */
const results = await Promise.all(
  jobs.map(
    ([command, args]) =>
      new Promise((resolve) => {
        // On Windows npx is a command script, which spawn can start only through a shell.
        const child = spawn(command, args, { shell: process.platform === "win32" });
        let output = "";
        child.stdout.on("data", (data) => (output += data));
        child.stderr.on("data", (data) => (output += data));
        // "close" comes after both output streams have ended, so no text is lost.
        child.on("close", (code) => resolve({ code, output }));
      }),
  ),
);
for (const { code, output } of results) if (code !== 0) console.error(output);
const { version } = JSON.parse(readFileSync(new URL("../package.json", import.meta.url), "utf8"));
const hasNotes = existsSync(new URL(`../public/notes/${version}.txt`, import.meta.url));
if (!hasNotes)
  console.error(`public/notes/${version}.txt is missing: tell users what is new in this version.`);
process.exit(hasNotes && results.every(({ code }) => code === 0) ? 0 : 1);
