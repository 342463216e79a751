import { existsSync } from "node:fs";
import { dirname, join, resolve } from "node:path";
import { fileURLToPath } from "node:url";
import { version } from "../../package.json";
import { errorText } from "../base/error-text.ts";
import { begin } from "./begin.ts";
import { thisMachine } from "./machine.ts";

// A window that vanishes in the middle of a call must not take the host down while it writes files.
process.on("unhandledRejection", (error) => console.error(errorText(error, "Something failed unseen.")));

const folder = dirname(fileURLToPath(import.meta.url));
const { environment, platform } = thisMachine;
const development = existsSync(join(folder, "../../src/host"));

const isPath = (value: string): boolean => !value.startsWith("-");
const hasScreen = Boolean(environment.DISPLAY || environment.WAYLAND_DISPLAY);
/** Development: the folder for pictures of a scripted run */
const pictures = development ? environment.VEMBLE_SHOT : undefined;
// Without a screen pictures can still be taken.
const headless = Boolean(pictures) && platform === "linux" && !hasScreen;
// Relative paths were meant from where the user stands, which npm tells apart.
const paths = process.argv
  .slice(2)
  .filter(isPath)
  .map((path) => resolve(environment.INIT_CWD ?? process.cwd(), path));

async function start(): Promise<void> {
  const beginning = await begin(thisMachine, {
    paths,
    executable: environment.VEMBLE_BROWSER ?? "chromium",
    headless,
    awake: Boolean(pictures),
    openDebugging: development && Boolean(environment.VEMBLE_DEBUGGING),
  });
  if (!beginning) return;
  // All else is loaded while the browser starts.
  const { openStudio } = await import("./open-studio.ts");
  await openStudio(thisMachine, beginning, { version, folder, paths, development, headless, pictures });
}

start().catch((error) => {
  const cause =
    hasScreen || platform !== "linux"
      ? errorText(error, "the browser gave no reason")
      : "there is no screen to show it on";
  console.error(`Vemble's window couldn't open: ${cause}`);
  process.exit(1);
});
