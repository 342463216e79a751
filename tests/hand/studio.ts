import { type ChildProcess, spawn } from "node:child_process";
import {
  existsSync,
  mkdirSync,
  mkdtempSync,
  readFileSync,
  readlinkSync,
  rmSync,
  writeFileSync,
} from "node:fs";
import { createServer } from "node:http";
import type { AddressInfo } from "node:net";
import { tmpdir } from "node:os";
import { dirname, join, resolve } from "node:path";
import { fileURLToPath } from "node:url";
import { type Browser, chromium, type Page } from "playwright-core";
import { findBrowser } from "../../scripts/browser.mjs";
import type {} from "../../src/bridge/desktop.ts";
import { type Display, end, openDisplay } from "./display.ts";
import { createHand, type Hand } from "./hand.ts";

const root = join(dirname(fileURLToPath(import.meta.url)), "../..");

export interface StudioSetup {
  /** Paths on the command line */
  readonly files?: readonly string[];
  /** Preferences that the studio finds at its start, as in `prefs.json` */
  readonly prefs?: Readonly<Record<string, unknown>>;
  readonly width?: number;
  readonly height?: number;
  /** A clock that stands and random numbers that repeat, for pictures to compare */
  readonly still?: boolean;
  /** Markup to show in place of the studio's page, for trying the host alone */
  readonly page?: string;
  readonly environment?: Readonly<Record<string, string>>;
  /** Warnings and errors of the page that the test brings about; any other one fails it when the studio closes. */
  readonly complaints?: RegExp;
}

export interface Studio extends Hand {
  readonly page: Page;
  /** The user's home folder of this studio, with Documents, Downloads and Pictures */
  readonly home: string;
  readonly userData: string;
  /** Its own screen, as in `DISPLAY` */
  readonly display: string;
  /** What host and page wrote to the log */
  readonly log: readonly string[];
  /** The process is killed at once, as by a power cut; the folders stay. */
  kill(): Promise<void>;
  /** Starts again with the same folders. For `alone` milliseconds nobody but the host steers the window. */
  start(files?: readonly string[], alone?: number): Promise<void>;
  /** After the page's process has died */
  reconnect(): Promise<void>;
  /** A second start beside the running one; resolves when it has ended. */
  startSecond(files: readonly string[]): Promise<void>;
  /** The studio has ended, and an installer has opened its next version. */
  renewed(): Promise<void>;
  /** Resolves when the studio has ended by itself. */
  ended(): Promise<void>;
  /** Ends everything and removes the folders. */
  close(): Promise<void>;
}

/** Opens the real window with the real host on a screen and in a home folder of its own. */
export async function openStudio(setup: StudioSetup = {}): Promise<Studio> {
  const { width = 1600, height = 1000, prefs = {}, still = false } = setup;
  const home = mkdtempSync(join(tmpdir(), "vemble-"));
  const userData = join(home, ".config/Vemble");
  for (const folder of [userData, ".tmp", "Documents", "Downloads", "Pictures"]) {
    mkdirSync(resolve(home, folder), { recursive: true });
  }
  writeFileSync(join(userData, "prefs.json"), JSON.stringify(prefs));
  writeFileSync(
    join(userData, "window.json"),
    JSON.stringify({ x: 0, y: 0, width, height, maximized: false }),
  );

  // A window as large as its screen would lose a pixel, so that it is not taken for a full-screen one.
  const display: Display = await openDisplay(Math.max(width, 1600) + 80, Math.max(height, 1000) + 80);
  const pageServer = setup.page === undefined ? null : await servePage(setup.page);
  const environment = {
    ...process.env,
    // Servers set it for their network; Node then reads certificates for 40 ms before anything else.
    NODE_EXTRA_CA_CERTS: undefined,
    HOME: home,
    // Safety copies take refuge there when their own disk is full, and every studio would offer them.
    TMPDIR: join(home, ".tmp"),
    XDG_CONFIG_HOME: join(home, ".config"),
    XDG_DATA_HOME: join(home, ".local/share"),
    DISPLAY: display.name,
    WAYLAND_DISPLAY: "",
    INIT_CWD: home,
    VEMBLE_BROWSER: findBrowser() ?? "",
    VEMBLE_DEBUGGING: "1",
    UV_THREADPOOL_SIZE: "64",
    VEMBLE_DIALOGS: process.env.VEMBLE_DIALOGS ?? "drawn",
    ...(still && { VEMBLE_PAGE_SCRIPT: join(root, "tests/hand/still.js") }),
    ...(pageServer && { VEMBLE_PAGE_SERVER: pageServer.address }),
    ...setup.environment,
  };
  const portFile = join(userData, "Browser/DevToolsActivePort");
  const log: string[] = [];
  let host: ChildProcess;
  let browser: Browser | undefined;
  let page: Page | undefined;

  function startHost(files: readonly string[]): ChildProcess {
    const child = spawn(process.execPath, [join(root, "dist/host/main.js"), ...files], {
      env: environment,
      stdio: ["ignore", "pipe", "pipe"],
    });
    for (const stream of [child.stdout, child.stderr]) {
      stream?.setEncoding("utf8").on("data", (text: string) => log.push(...text.split("\n").filter(Boolean)));
    }
    return child;
  }

  async function start(files: readonly string[] = [], alone = 0): Promise<void> {
    rmSync(portFile, { force: true });
    host = startHost(files);
    if (alone) await new Promise((resolve) => setTimeout(resolve, alone));
    await connect();
  }

  async function ended(): Promise<void> {
    if (host.exitCode === null) await new Promise((resolve) => host.once("exit", resolve));
  }

  async function connect(byOther = false): Promise<void> {
    // A driver that connects while the page has no process never sees it, or loses it at once.
    page = await until(async () => {
      if (host.exitCode !== null && !byOther) throw new Error(`The studio ended at once:\n${log.join("\n")}`);
      const [port, path] = existsSync(portFile) ? readFileSync(portFile, "utf8").split("\n") : [];
      if (!path || !(await hasLoaded(port))) return null;
      await browser?.close();
      // The browser names its port a moment before it listens.
      browser = await chromium.connectOverCDP(`ws://127.0.0.1:${port}${path}`).catch(() => undefined);
      const found = browser?.contexts()[0]?.pages()[0];
      // The host answers the browser's questions; without a listener the driver would.
      found?.on("dialog", () => undefined);
      found?.setDefaultTimeout(60_000);
      return found ? isUp(found) : null;
    });
  }

  /** The browser would end by itself after its host, but a moment later. */
  async function kill(): Promise<void> {
    const pid = browserProcess(userData);
    await end(host);
    if (pid) killGroup(pid);
    await browser?.close().catch(() => undefined);
  }

  // A process that was killed may write a moment longer.
  const removeHome = () => rmSync(home, { recursive: true, force: true, maxRetries: 5, retryDelay: 50 });
  // A test that fails may never come to its end.
  const cleanUp = () => {
    const pid = browserProcess(userData);
    host.kill("SIGKILL");
    if (pid) killGroup(pid);
    display.kill();
    try {
      removeHome();
    } catch {
      // A browser that was just starting may still write. The other studios must end as well.
    }
  };
  process.once("exit", cleanUp);

  try {
    await start(setup.files);
  } catch (error) {
    process.off("exit", cleanUp);
    cleanUp();
    throw error;
  }
  return {
    ...createHand(() => page!),
    get page() {
      return page!;
    },
    home,
    userData,
    display: display.name,
    log,
    kill,
    start,
    async reconnect() {
      await connect();
    },
    async startSecond(files) {
      const second = startHost(files);
      await new Promise((resolve) => second.once("exit", resolve));
    },
    async renewed() {
      await ended();
      await connect(true);
    },
    ended,
    async close() {
      process.off("exit", cleanUp);
      await kill();
      await display.close();
      pageServer?.close();
      removeHome();
      const complaints = log.filter((line) => line.startsWith("[console]") && !setup.complaints?.test(line));
      if (complaints.length) throw new Error(`The page complained:\n${complaints.join("\n")}`);
    },
  };
}

/** A driver that connects earlier now and then takes the whole browser down. */
async function hasLoaded(port: string): Promise<boolean> {
  const list = await fetch(`http://127.0.0.1:${port}/json/list`).catch(() => null);
  const pages = (await list?.json()) as { readonly title: string }[] | undefined;
  // Until then the title is empty or the address.
  return pages?.some(({ title }) => title && !title.includes("localhost")) ?? false;
}

/** The window is empty until the host has prepared it, and before its first picture the browser drops what is pressed. */
function isUp(page: Page): Promise<Page | null> {
  return page
    .waitForFunction(
      () =>
        globalThis.vembleDesktop &&
        document.getElementById("root")?.firstChild &&
        performance.getEntriesByType("paint").length,
    )
    .then(
      () => page,
      () => null,
    );
}

async function servePage(markup: string) {
  const server = createServer((request, response) => {
    response.writeHead(request.url === "/" ? 200 : 404, { "content-type": "text/html; charset=utf-8" });
    response.end(`<!doctype html><title>Page</title><div id="root">${markup}</div>`);
  });
  await new Promise<void>((resolve) => server.listen(0, "127.0.0.1", resolve));
  return {
    address: `http://127.0.0.1:${(server.address() as AddressInfo).port}`,
    close: () => server.close(),
  };
}

/** The browser names its process in the lock on its profile. */
function browserProcess(userData: string): number | null {
  try {
    return Number(readlinkSync(join(userData, "Browser/SingletonLock")).split("-").at(-1));
  } catch {
    return null;
  }
}

function killGroup(leader: number): void {
  try {
    process.kill(-leader, "SIGKILL");
  } catch {}
}

/** Looks again every few milliseconds until there is something. */
export async function until<Value>(
  look: () => Value | null | false | Promise<Value | null | false>,
  seconds = 60,
): Promise<Value> {
  const last = Date.now() + seconds * 1000;
  for (;;) {
    const value = await look();
    if (value) return value;
    if (Date.now() > last) throw new Error(`Nothing came within ${seconds} seconds: ${look}`);
    await new Promise((resolve) => setTimeout(resolve, 15));
  }
}

/** For figures: measures in a window of its own. */
export const inStudio = (work: (studio: Studio) => Promise<number>) => async (): Promise<number> => {
  const studio = await openStudio();
  try {
    return await work(studio);
  } finally {
    await studio.close();
  }
};
