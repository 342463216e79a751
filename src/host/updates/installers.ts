/*
 * Passes a finished release on to whatever installs it. A setup program is started as a process of
 * its own; the system's updater on a Mac wants an address instead of a path, so it gets the file
 * from a short-lived server on 127.0.0.1. Neither way looks at the content, so callers must have
 * compared the checksum before.
 */
import { spawn } from "node:child_process";
import { createReadStream } from "node:fs";
import { chmod, stat } from "node:fs/promises";
import { createServer } from "node:http";
import type { AddressInfo } from "node:net";
import type { UpdateManifest } from "./feed.ts";

/** Resolves when the installer runs; it keeps the settings, asks nothing and opens the studio again. */
export async function startInstaller(path: string): Promise<void> {
  // The download was written as a plain file; where files carry an execute permission, it couldn't
  // be started without this.
  await chmod(path, 0o700);
  await new Promise<void>((resolve, reject) => {
    // Detached, without shared streams and unreferenced below, so the installer can go on after
    // the studio has closed.
    const installer = spawn(path, ["--updated", "/S", "--force-run"], { detached: true, stdio: "ignore" });
    installer.on("error", reject);
    installer.on("spawn", () => {
      installer.unref();
      resolve();
    });
  });
}

/** What macOS offers an app for renewing itself */
export interface PlatformUpdater {
  setFeed(address: string): void;
  check(): void;
  quitAndInstall(): void;
  on(event: "downloaded" | "not-available", listener: () => void): void;
  on(event: "error", listener: (error: Error) => void): void;
}

/** Hands the verified release to the system's updater by a server on this computer. Resolves when it has taken it. */
export async function handToPlatformUpdater(
  updater: PlatformUpdater,
  path: string,
  { version, notes }: UpdateManifest,
): Promise<void> {
  const { size } = await stat(path);
  const server = createServer((request, response) => {
    // Port 0 below lets the system choose, so the real port is known only once the server listens.
    const { port } = server.address() as AddressInfo;
    if (request.url?.startsWith("/feed.json")) {
      const url = `http://127.0.0.1:${port}/update.zip`;
      const updateTo = {
        ...{ version, name: `Vemble ${version}`, notes: notes.join("\n"), url },
        pub_date: new Date().toISOString(),
      };
      response.setHeader("content-type", "application/json");
      response.end(JSON.stringify({ currentRelease: version, releases: [{ version, updateTo }] }));
    } else if (request.url?.startsWith("/update.zip")) {
      // The length was taken before the server started, so the file must stay unchanged until it
      // has been handed over.
      response.writeHead(200, { "content-type": "application/zip", "content-length": size });
      createReadStream(path).pipe(response);
    } else response.writeHead(404).end();
  });
  await new Promise<void>((resolve, reject) => {
    server.once("error", reject);
    server.listen(0, "127.0.0.1", resolve);
  });
  try {
    await new Promise<void>((resolve, reject) => {
      // The listeners are in place before check runs, so even an event sent at once is heard.
      updater.on("downloaded", resolve);
      updater.on("not-available", () => reject(new Error("the update couldn't be prepared")));
      updater.on("error", reject);
      updater.setFeed(`http://127.0.0.1:${(server.address() as AddressInfo).port}/feed.json`);
      updater.check();
    });
  } finally {
    // Reached on failure too, so no server stays behind.
    server.close();
  }
}
