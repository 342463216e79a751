import { existsSync, readFileSync } from "node:fs";
import { dirname, join, resolve } from "node:path";
import { fileURLToPath } from "node:url";
import { version } from "../../package.json";
import { errorText } from "../base/error-text.ts";
import { artFiles } from "./art-files.ts";
import { thisMachine } from "./machine.ts";
import { pageFiles } from "./page-files.ts";
import { fromPageServer } from "./page-server.ts";
import { takePictures } from "./picture-run.ts";
import { startStudio } from "./start.ts";

// A window that vanishes in the middle of a call must not take the host down while it writes files.
process.on("unhandledRejection", (error) => console.error(errorText(error, "Something failed unseen.")));

const here = dirname(fileURLToPath(import.meta.url));
const { environment } = thisMachine;
const development = existsSync(join(here, "../../src/host"));

const isPath = (value: string): boolean => !value.startsWith("-");
const hasScreen = Boolean(environment.DISPLAY || environment.WAYLAND_DISPLAY);
/** Development: the folder for pictures of a scripted run */
const pictures = development ? environment.VEMBLE_SHOT : undefined;
const pageServer = development ? environment.VEMBLE_PAGE_SERVER : undefined;
const scripts = [join(here, "page-end.js")];
if (development && environment.VEMBLE_PAGE_SCRIPT) scripts.push(environment.VEMBLE_PAGE_SCRIPT);

startStudio(thisMachine, {
  version,
  // Relative paths were meant from where the user stands, which npm tells apart.
  paths: process.argv
    .slice(2)
    .filter(isPath)
    .map((path) => resolve(environment.INIT_CWD ?? process.cwd(), path)),
  browser: environment.VEMBLE_BROWSER ?? "chromium",
  routes: [
    artFiles(join(here, "../../art")),
    pageServer ? fromPageServer(pageServer) : pageFiles(join(here, "../page")),
  ],
  bridgeScript: scripts.map((path) => readFileSync(path, "utf8")).join("\n"),
  development,
  // Without a screen pictures can still be taken.
  headless: Boolean(pictures) && process.platform === "linux" && !hasScreen,
  awake: Boolean(pictures),
  async opened(studio) {
    if (!pictures) return;
    await takePictures(studio, pictures, environment.VEMBLE_STEPS);
    if (!environment.VEMBLE_KEEP) await studio.end();
  },
}).catch((error) => {
  const cause =
    hasScreen || process.platform !== "linux"
      ? errorText(error, "the browser gave no reason")
      : "there is no screen to show it on";
  console.error(`Vemble's window couldn't open: ${cause}`);
  process.exit(1);
});
