import { accessSync, constants } from "node:fs";
import { delimiter, join } from "node:path";

const names = ["chromium", "chromium-browser", "google-chrome-stable", "google-chrome", "microsoft-edge"];

const installed = {
  // Debian's command of this name asks a dozen programs for switches that the studio sets itself, which takes longer.
  linux: ["/usr/lib/chromium/chromium"],
  darwin: [
    "/Applications/Google Chrome.app/Contents/MacOS/Google Chrome",
    "/Applications/Chromium.app/Contents/MacOS/Chromium",
    "/Applications/Microsoft Edge.app/Contents/MacOS/Microsoft Edge",
  ],
  win32: ["PROGRAMFILES", "PROGRAMFILES(X86)", "LOCALAPPDATA"].flatMap((variable) =>
    process.env[variable]
      ? [
          join(process.env[variable], "Google/Chrome/Application/chrome.exe"),
          join(process.env[variable], "Microsoft/Edge/Application/msedge.exe"),
        ]
      : [],
  ),
};

/** The path of an installed Chromium, Chrome or Edge, or null. `VEMBLE_BROWSER` names another one. */
export function findBrowser() {
  const onPath = (process.env.PATH ?? "")
    .split(delimiter)
    .flatMap((folder) => names.map((name) => join(folder, name)));
  const candidates = [process.env.VEMBLE_BROWSER, ...(installed[process.platform] ?? []), ...onPath];
  return candidates.find((path) => path && isExecutable(path)) ?? null;
}

function isExecutable(path) {
  try {
    accessSync(path, constants.X_OK);
    return true;
  } catch {
    return false;
  }
}

/** Without a graphics card the system's own software drawing is several times faster than the browser's. */
const softwareDrawing = ["--use-angle=gl-egl", "--use-gl=angle", "--ignore-gpu-blocklist"];

/** For pages that no window shows; sound starts without a click, as in the studio's own window. */
export const headless = ["--headless=new", "--autoplay-policy=no-user-gesture-required", ...softwareDrawing];
