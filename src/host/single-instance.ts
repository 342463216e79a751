import { chmodSync, mkdirSync, rmdirSync, rmSync, statSync } from "node:fs";
import { connect, createServer, type Server } from "node:net";
import { tmpdir, userInfo } from "node:os";
import { join } from "node:path";

/**
 * One studio a user-data folder. The first start gets the lock and hears the paths of all later ones; a later one
 * hands its paths over and gets null.
 */
export async function takeLock(
  userData: string,
  paths: readonly string[],
  onSecondStart: (paths: readonly string[]) => void,
): Promise<Server | null> {
  mkdirSync(userData, { recursive: true, mode: 0o700 });
  // Earlier versions made it for everybody.
  if (process.platform !== "win32") chmodSync(userData, 0o700);
  const address = await lockAddress(userData);
  for (;;) {
    const server = await listen(address, onSecondStart);
    if (server) return server;
    if (await handOver(address, paths)) return null;
    await clearStale(address);
  }
}

/** In the user-data folder, unless its name is too long for a socket. */
async function lockAddress(userData: string): Promise<string> {
  const near = join(userData, "lock.socket");
  if (process.platform !== "win32" && Buffer.byteLength(near) < 100) return near;
  // Loading it takes longer than all else here.
  const { createHash } = await import("node:crypto");
  const hash = createHash("sha256").update(userData).digest("hex").slice(0, 16);
  if (process.platform === "win32") return `\\\\.\\pipe\\vemble-${hash}`;
  const folder = join(process.env.XDG_RUNTIME_DIR ?? tmpdir(), `vemble-${userInfo().uid}`);
  mkdirSync(folder, { recursive: true, mode: 0o700 });
  if (process.getuid && statSync(folder).uid !== process.getuid()) throw new Error(`${folder} isn't yours.`);
  return join(folder, hash);
}

function listen(address: string, onSecondStart: (paths: readonly string[]) => void): Promise<Server | null> {
  return new Promise((resolve, reject) => {
    const server = createServer((socket) => {
      let text = "";
      socket.setEncoding("utf8");
      socket.on("error", () => undefined);
      socket.on("data", (data) => {
        text += data;
        if (!text.endsWith("\n")) return;
        socket.end("\n");
        try {
          const paths: unknown = JSON.parse(text);
          if (Array.isArray(paths)) onSecondStart(paths.filter((path) => typeof path === "string"));
        } catch {}
      });
    });
    server.on("error", (error: NodeJS.ErrnoException) =>
      error.code === "EADDRINUSE" ? resolve(null) : reject(error),
    );
    server.listen(address, () => resolve(server));
  });
}

/** True when a running studio took the paths. */
function handOver(address: string, paths: readonly string[]): Promise<boolean> {
  return new Promise((resolve) => {
    const socket = connect(address);
    let alive = false;
    socket.setTimeout(5000, () => socket.destroy());
    socket.on("connect", () => {
      alive = true;
      socket.write(`${JSON.stringify(paths)}\n`);
    });
    socket.on("data", () => resolve(true));
    socket.on("error", () => resolve(alive));
    socket.on("close", () => resolve(alive));
  });
}

/** Removes the socket of a killed studio; of several starts at one moment only one does. */
async function clearStale(address: string): Promise<void> {
  const guard = `${address}.clearing`;
  try {
    mkdirSync(guard);
    try {
      if (!(await handOver(address, []))) rmSync(address, { force: true });
    } finally {
      rmdirSync(guard);
    }
  } catch {
    await new Promise((resolve) => setTimeout(resolve, 50));
    if (Date.now() - (statSync(guard, { throwIfNoEntry: false })?.mtimeMs ?? Date.now()) > 10_000) {
      rmdirSync(guard);
    }
  }
}
