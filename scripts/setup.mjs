// Brings what the studio needs on this computer: its packages and a browser. Uses nothing but Node itself.
import { spawnSync } from "node:child_process";
import { existsSync, readFileSync } from "node:fs";
import { delimiter, dirname, join } from "node:path";
import { fileURLToPath } from "node:url";
import { findBrowser } from "./browser.mjs";

const root = join(dirname(fileURLToPath(import.meta.url)), "..");

/** Ends the process with one sentence when something can't be had. */
export function setUp() {
  const [major, minor] = process.versions.node.split(".").map(Number);
  if (major < 20 || (major === 20 && minor < 19)) {
    stop(
      `Vemble needs Node 20.19 or newer, and this is ${process.version}: get one from your system's packages.`,
    );
  }
  if (!packagesAreThere()) installPackages();
  process.env.VEMBLE_BROWSER ??= findBrowser() ?? installBrowser() ?? "";
}

/** npm keeps a copy of the lock file for what it has installed. */
function packagesAreThere() {
  const installed = join(root, "node_modules/.package-lock.json");
  if (!existsSync(installed)) return false;
  const versions = (path) => {
    const { packages } = JSON.parse(readFileSync(path, "utf8"));
    return new Map(
      Object.entries(packages).map(([name, { version, optional }]) => [name, { version, optional }]),
    );
  };
  const there = versions(installed);
  for (const [name, { version, optional }] of versions(join(root, "package-lock.json"))) {
    if (name && !optional && there.get(name)?.version !== version) return false;
  }
  return true;
}

function installPackages() {
  console.log("Getting Vemble's packages…");
  const npm = process.platform === "win32" ? "npm.cmd" : "npm";
  const { status } = spawnSync(npm, ["ci", "--no-audit", "--no-fund"], {
    cwd: root,
    stdio: "inherit",
    shell: process.platform === "win32",
  });
  if (status !== 0)
    stop("Vemble's packages couldn't be installed: look at npm's message above, then run npm ci.");
}

/** Only Debian's own packages, and only when they may be installed without asking. */
function installBrowser() {
  console.log("Getting a browser for Vemble's window…");
  const found = install(["chromium", "zenity", "xdg-utils", "libglib2.0-bin", ...drawing])
    ? findBrowser()
    : null;
  if (found) return found;
  stop(
    process.platform === "linux"
      ? "Vemble's window needs Chromium, Chrome or Edge: run sudo apt-get install chromium zenity"
      : "Vemble's window needs Chrome, Edge or Chromium: install one of them and start again.",
  );
}

/** Software drawing for machines without a graphics card */
const drawing = ["libgl1-mesa-dri", "libegl-mesa0", "libglx-mesa0"];

/** The window tests use a screen of their own. */
export function setUpScreen() {
  const missing = process.platform === "linux" && !(onPath("Xvfb") && onPath("openbox"));
  if (missing && !install(["xvfb", "openbox", ...drawing])) {
    stop("The window tests need a screen of their own: run sudo apt-get install xvfb openbox");
  }
}

/** Films for tests are made on the spot, and codes are read back by a program that isn't ours. */
export function setUpJudges() {
  // Without the reader its one test is left out.
  if (!onPath("zbarimg")) install(["zbar-tools"]);
  if (!onPath("ffmpeg") && !install(["ffmpeg"]))
    stop("The tests of films need ffmpeg: run sudo apt-get install ffmpeg");
}

const onPath = (name) =>
  (process.env.PATH ?? "").split(delimiter).some((folder) => existsSync(join(folder, name)));

function install(packages) {
  if (process.platform !== "linux" || process.getuid() !== 0 || !onPath("apt-get")) return false;
  const options = { stdio: "ignore", env: { ...process.env, DEBIAN_FRONTEND: "noninteractive" } };
  spawnSync("apt-get", ["update"], options);
  return (
    spawnSync("apt-get", ["install", "-y", "--no-install-recommends", ...packages], options).status === 0
  );
}

function stop(sentence) {
  console.error(sentence);
  process.exit(1);
}
