// Refuses imports that go up the floor plan, import cycles, heavy rooms in the way of the home screen, and colours, sizes or times written outside the tokens.
import { existsSync, readdirSync, readFileSync } from "node:fs";
import { dirname, join, normalize, sep } from "node:path";
import { fileURLToPath } from "node:url";

const root = join(dirname(fileURLToPath(import.meta.url)), "..");
const source = join(root, "src");

/** From the ground up: a room imports only rooms that stand before it. */
const floors = [
  "base",
  "bridge",
  "host",
  "design",
  "store",
  "render",
  "formats",
  "kit",
  "canvas",
  "panels",
  "workspace",
  "shell",
];
const only = { host: ["base", "bridge"], kit: ["base"] };

const slashed = (path) => path.split(sep).join("/");
const files = readdirSync(source, { recursive: true })
  .map((path) => slashed(String(path)))
  .filter((path) => /\.(ts|tsx|css)$/.test(path));
const problems = [];
const imports = new Map();

for (const file of files) {
  const text = readFileSync(join(source, file), "utf8");
  if (file.endsWith(".css")) checkStyles(file, text);
  else imports.set(file, importsOf(file, text));
}
for (const [file, targets] of imports) for (const target of targets) checkFloor(file, target);
checkCycles();
checkStart();

if (problems.length) {
  console.error(problems.join("\n"));
  process.exit(1);
}

function importsOf(file, text) {
  const found = [];
  for (const [, specifier] of text.matchAll(
    /(?:from\s*|import\s*\(?\s*|new URL\(\s*)["'](\.{1,2}\/[^"'?]+)/g,
  )) {
    const target = slashed(normalize(join(dirname(file), specifier)));
    if (!/\.(ts|tsx)$/.test(target)) continue;
    if (existsSync(join(source, target))) found.push(target);
    else if (!target.startsWith("..")) problems.push(`src/${file}: no such file as ${specifier}`);
  }
  return found;
}

function checkFloor(file, target) {
  const from = file.split("/")[0];
  const to = target.split("/")[0];
  if (from === to || !file.includes("/")) return;
  if (to === ".." && /\.(sheet|test|speed)\.tsx?$/.test(file)) return;
  const allowed = only[from] ?? floors.slice(0, floors.indexOf(from)).filter((room) => room !== "host");
  if (!allowed.includes(to)) problems.push(`src/${file}: ${from}/ may not import ${to}/ (${target})`);
}

function checkCycles() {
  const state = new Map();
  const path = [];
  const visit = (file) => {
    if (state.get(file) === "done") return;
    if (state.get(file) === "open") {
      problems.push(`import cycle: ${[...path.slice(path.indexOf(file)), file].join(" > ")}`);
      return;
    }
    state.set(file, "open");
    path.push(file);
    for (const target of imports.get(file) ?? []) visit(target);
    path.pop();
    state.set(file, "done");
  };
  for (const file of imports.keys()) visit(file);
}

/** The home screen shows within a second: what draws, reads and edits designs comes by `import()` afterwards. */
function checkStart() {
  const entry = "shell/main.tsx";
  const cameFrom = new Map([[entry, null]]);
  for (const file of cameFrom.keys()) {
    if (/^(render|panels)\//.test(file)) {
      const way = [];
      for (let step = file; step; step = cameFrom.get(step)) way.unshift(step);
      problems.push(`the start waits for too much, load it with import() instead: ${way.join(" > ")}`);
      return;
    }
    const text = readFileSync(join(source, file), "utf8");
    const loaded = /^(?:import|export)\s+(?!type\b)(?:[^"'();]*?from\s+)?["'](\.{1,2}\/[^"'?]+\.tsx?)["']/gm;
    for (const [, specifier] of text.matchAll(loaded)) {
      const target = slashed(normalize(join(dirname(file), specifier)));
      if (imports.has(target) && !cameFrom.has(target)) cameFrom.set(target, file);
    }
  }
}

function checkStyles(file, text) {
  if (file === "kit/tokens.css") return;
  const plain = text.replace(/\/\*[\s\S]*?\*\//g, (comment) => comment.replace(/[^\n]/g, " "));
  plain.split("\n").forEach((line, index) => {
    if (line.trimStart().startsWith("@media")) return;
    const value = line.slice(line.indexOf(":") + 1);
    const found = value.match(/#[0-9a-f]{3,8}\b|rgba?\(|hsla?\(|\b\d*\.?\d+(px|rem|pt|ms)\b|\b\d*\.?\d+s\b/i);
    if (found && line.includes(":"))
      problems.push(`src/${file}:${index + 1}: "${found[0]}" belongs in the tokens`);
  });
}
