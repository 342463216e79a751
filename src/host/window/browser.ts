import { spawn } from "node:child_process";
import { existsSync, readdirSync, statfsSync } from "node:fs";
import { rm } from "node:fs/promises";
import { join } from "node:path";
import type { Readable, Writable } from "node:stream";
import { pageOrigin, serviceOrigin } from "../../bridge/page-address.ts";
import { connectDevtools, type Devtools } from "../devtools.ts";
import type { Machine } from "../machine.ts";
import type { WindowState } from "./bounds.ts";

export interface BrowserOptions {
  readonly executable: string;
  /** Of the loopback server */
  readonly port: number;
  readonly profile: string;
  readonly place: WindowState;
  /** False when the user switched hardware acceleration off */
  readonly gpu: boolean;
  readonly headless: boolean;
  /** The page goes on painting behind other windows. */
  readonly awake: boolean;
  /** Lets tests drive the page beside the host */
  readonly openDebugging: boolean;
}

export interface Browser {
  readonly devtools: Devtools;
  readonly pid: number;
  readonly ended: Promise<number>;
  kill(): void;
}

/**
 * Starts the browser as an app window without tabs and address bar, steered over its debugging pipe. Fails at once where
 * there is none.
 */
export function startBrowser(options: BrowserOptions, machine: Machine): Browser {
  const child = spawn(options.executable, browserSwitches(options, machine), {
    stdio: ["ignore", "ignore", "ignore", "pipe", "pipe"],
    // Ctrl+C in the terminal reaches the host alone, which asks the page before it closes the window.
    detached: machine.platform !== "win32",
    env: options.gpu ? process.env : { ...process.env, LIBGL_ALWAYS_SOFTWARE: "1" },
  });
  if (child.pid === undefined) {
    child.on("error", () => undefined);
    throw new Error(`the browser "${options.executable}" isn't there or can't be started.`);
  }
  const devtools = connectDevtools(child.stdio[4] as Readable, child.stdio[3] as Writable);
  const ended = new Promise<number>((resolve) => {
    child.on("error", () => resolve(1));
    child.on("exit", (code) => resolve(code ?? 1));
  });
  // It leaves four megabytes of figures about itself at every start, and never takes them away.
  const figures = join(options.profile, "BrowserMetrics");
  void ended.then(() => rm(figures, { recursive: true, force: true })).catch(() => undefined);
  return { devtools, pid: child.pid, ended, kill: () => child.kill() };
}

/** Inside the profile, wherever the system would like to have it */
export const cacheFolder = (profile: string): string => join(profile, "Cache");

const wanted = [
  // One process less to start
  "NetworkServiceInProcess2",
  // Without it only an isolated page shares memory with its workers, and such a page needs a new process.
  "SharedArrayBuffer",
];

const unwanted = [
  ...["Translate", "MediaRouter", "GlobalMediaControls", "CWSInfoService"],
  // With it the page's scripts are compiled anew at every start, whatever the cache holds.
  "BackgroundResourceFetch",
  // After a key or a press it holds up all that the page still has to do for it until the next frame.
  "DeferRendererTasksAfterInput",
];

function browserSwitches(options: BrowserOptions, machine: Machine): string[] {
  const { place } = options;
  return [
    `--app=${pageOrigin}/`,
    `--user-data-dir=${options.profile}`,
    `--disk-cache-dir=${cacheFolder(options.profile)}`,
    "--remote-debugging-pipe",
    `--host-resolver-rules=${[pageOrigin, serviceOrigin]
      .map((origin) => `MAP ${new URL(origin).hostname} 127.0.0.1:${options.port}`)
      .join(", ")}`,
    `--window-size=${place.width},${place.height}`,
    ...(place.x === undefined ? [] : [`--window-position=${place.x},${place.y}`]),
    ...(options.headless ? ["--headless=new"] : []),
    ...(options.awake
      ? ["--disable-backgrounding-occluded-windows", "--disable-background-timer-throttling"]
      : []),
    ...(options.openDebugging ? ["--remote-debugging-port=0"] : []),
    // Without it a bar warns of the switch for the resolver.
    "--test-type",
    "--no-first-run",
    "--no-default-browser-check",
    "--disable-background-networking",
    "--disable-component-update",
    "--disable-default-apps",
    "--disable-extensions",
    `--disable-features=${unwanted.join()}`,
    `--enable-features=${wanted.join()}`,
    // The page takes that of the empty window. Another one, started ahead, would hold up the first picture; pages of
    // other sites get their own all the same.
    "--renderer-process-limit=1",
    "--disable-hang-monitor",
    // The page says when it has a moment for giving memory back.
    "--js-flags=--expose-gc",
    "--disable-pinch",
    "--disable-quic",
    "--disable-sync",
    "--hide-crash-restore-bubble",
    "--password-store=basic",
    "--autoplay-policy=no-user-gesture-required",
    "--disable-renderer-backgrounding",
    ...drawingSwitches(options, machine),
    ...(machine.platform === "linux" && !hasSharedMemory() ? ["--disable-dev-shm-usage"] : []),
    ...(machine.platform === "linux" && process.getuid?.() === 0 ? ["--no-sandbox"] : []),
    ...screenSwitches(machine),
  ];
}

function screenSwitches(machine: Machine): string[] {
  if (usesX11(machine)) return ["--ozone-platform=x11"];
  // A frame that isn't the page's is dark as the studio is.
  const frame = "--force-dark-mode";
  // Left to itself, the browser looks for X11 alone where the session doesn't say what it is.
  const isWayland = machine.platform === "linux" && machine.environment.WAYLAND_DISPLAY;
  return isWayland ? ["--ozone-platform=wayland", frame] : [frame];
}

/** Without a graphics card, Mesa's software drawing is several times faster than the browser's own. */
function drawingSwitches({ gpu }: BrowserOptions, { platform }: Machine): string[] {
  if (platform !== "linux") {
    const off = ["--disable-gpu", "--enable-unsafe-swiftshader"];
    return gpu ? ["--enable-gpu-rasterization", "--enable-zero-copy"] : off;
  }
  if (gpu && hasGraphicsCard()) return ["--enable-gpu-rasterization", "--enable-zero-copy"];
  return [
    // By way of GLX a window would take longer to open, and each frame a little longer.
    ...["--use-gl=angle", "--use-angle=gl-egl", "--ignore-gpu-blocklist"],
    // Software that plays a card would need several times as long to paint the page and put it together, and hold up
    // films, scenes and exports meanwhile.
    ...["--disable-gpu-rasterization", "--disable-gpu-compositing"],
  ];
}

/** In containers the place for it often has a few megabytes, and a browser that fills it dies. */
function hasSharedMemory(): boolean {
  try {
    const { bavail, bsize } = statfsSync("/dev/shm");
    return bavail * bsize > 4e9;
  } catch {
    return false;
  }
}

function hasGraphicsCard(): boolean {
  return existsSync("/dev/dri") && readdirSync("/dev/dri").some((name) => name.startsWith("render"));
}

/** On X11 the window can do without the system's frame; on Wayland it keeps it. */
export function usesX11({ platform, environment }: Machine): boolean {
  return platform === "linux" && Boolean(environment.DISPLAY) && !environment.WAYLAND_DISPLAY;
}
