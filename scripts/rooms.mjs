// Refuses imports that go up the floor plan, import cycles, heavy rooms in the way of the home screen, and colours, sizes or times written outside the tokens.
import { existsSync, readdirSync, readFileSync } from "node:fs";
import { dirname, join, normalize, sep } from "node:path";
import { fileURLToPath } from "node:url";

const root = join(dirname(fileURLToPath(import.meta.url)), "..");
const source = join(root, "src");

const ground = ["base", "bridge"];
const drawing = [...ground, "design", "store", "render"];
const documents = [...drawing, "formats"];
const controls = ["kit", "commands", "pickers"];
const editor = [...documents, "photo", "service", ...controls, "canvas", "panels", "library", "workspace"];

/**
 * What each room may import besides itself. A row may name a folder of a room; the longest row that fits a file
 * holds for it. Apps never import each other, and nobody but the shell knows them.
 */
const rooms = {
  base: [],
  bridge: ["base"],
  host: ground,
  design: ground,
  store: [...ground, "design"],
  render: [...ground, "design", "store"],
  formats: drawing,
  media: ground,
  photo: documents,
  service: documents,
  kit: ["base"],
  commands: [...ground, "design", "kit"],
  pickers: [...documents, "kit", "commands"],
  canvas: [...documents, "photo", ...controls],
  panels: [...documents, "photo", "service", ...controls, "canvas"],
  library: [...documents, "photo", "service", ...controls, "canvas", "panels"],
  workspace: editor,
  darkroom: editor,
  kivo: [...documents, "media", ...controls],
  "kivo/model": ["base"],
  "kivo/engine": [...documents, "media", "kivo/model"],
  brontivo: [...documents, "media", ...controls],
  "brontivo/model": ["base"],
  "brontivo/stage": [...ground, "media", "brontivo/model"],
  shell: [...editor, "darkroom", "kivo", "brontivo"],
};

/** Engines that weigh more than the studio, and the only folders that may load them */
const heavy = { three: ["brontivo/stage", "kivo/engine/titles-3d"] };

/** What the home screen may bring along by static imports; all else comes by `import()` once it shows. */
const start = {
  rooms: [
    "base",
    "bridge",
    "store",
    "kit",
    "commands",
    "design",
    "formats",
    "canvas/editor",
    "service/account.ts",
    "service/api",
    "workspace",
    "shell",
  ],
  packages: ["react", "react-dom", "react-dom/client"],
};

const slashed = (path) => path.split(sep).join("/");
const files = readdirSync(source, { recursive: true })
  .map((path) => slashed(String(path)))
  .filter((path) => /\.(ts|tsx|css)$/.test(path));
const problems = [];
const imports = new Map();

for (const file of files) {
  const text = readFileSync(join(source, file), "utf8");
  if (file.endsWith(".css")) checkStyles(file, text);
  else {
    imports.set(file, importsOf(file, text));
    checkHeavy(file, text);
  }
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

function isIn(file, room) {
  return file === room || file.startsWith(`${room}/`);
}

/** The longest row of the table that a file belongs to */
function roomOf(file) {
  const fitting = Object.keys(rooms).filter((room) => isIn(file, room));
  return fitting.sort((a, b) => b.length - a.length)[0];
}

function checkFloor(file, target) {
  if (!file.includes("/")) return;
  const from = roomOf(file);
  if (!from) {
    problems.push(`src/${file}: no such room in scripts/rooms.mjs`);
    return;
  }
  if (target.startsWith("../") && /\.(sheet|test|speed)\.tsx?$/.test(file)) return;
  if (isIn(target, from)) return;
  if (!rooms[from].some((room) => isIn(target, room)))
    problems.push(`src/${file}: ${from}/ may not import ${target}`);
}

function checkHeavy(file, text) {
  for (const [name, folders] of Object.entries(heavy)) {
    const loads = new RegExp(`(?:from|import\\(?)\\s*["']${name}["'/]`).test(text);
    if (loads && !folders.some((folder) => isIn(file, folder)))
      problems.push(`src/${file}: only ${folders.join(" and ")} may load ${name}`);
  }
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

/** The home screen shows within a second, so its static imports are watched. */
function checkStart() {
  const entry = "shell/main.tsx";
  const cameFrom = new Map([[entry, null]]);
  const refuse = (file, what) => {
    const way = [what];
    for (let step = file; step; step = cameFrom.get(step)) way.unshift(step);
    problems.push(`the start waits for too much, load it with import() instead: ${way.join(" > ")}`);
  };
  for (const file of cameFrom.keys()) {
    const text = readFileSync(join(source, file), "utf8");
    const loaded = /^(?:import|export)\s+(?!type\b)(?:[^"'();]*?from\s+)?["']([^"'?]+)["']/gm;
    for (const [, specifier] of text.matchAll(loaded)) {
      if (!specifier.startsWith(".")) {
        if (!start.packages.includes(specifier)) refuse(file, specifier);
        continue;
      }
      const target = slashed(normalize(join(dirname(file), specifier)));
      if (!imports.has(target) || cameFrom.has(target)) continue;
      if (!start.rooms.some((room) => isIn(target, room))) refuse(file, target);
      else cameFrom.set(target, file);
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
