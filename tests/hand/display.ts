/*
 * Starts a virtual X server, then a window manager on it. The manager needs the server's number as
 * its `DISPLAY`, so opening waits for that first. Whoever opens a screen must also close or kill
 * it.
 */
import { type ChildProcess, spawn } from "node:child_process";
import type { Readable } from "node:stream";

/** A screen of its own with a window manager, so that several windows can be tried at once and none steals focus. */
export async function openDisplay(width: number, height: number) {
  const server = spawn(
    "Xvfb",
    ["-displayfd", "3", "-screen", "0", `${width}x${height}x24`, "-nolisten", "tcp"],
    {
      stdio: ["ignore", "ignore", "ignore", "pipe"],
    },
  );
  // Xvfb picks a free number and writes it to descriptor 3 once it is ready. The first event
  // settles this; a later exit changes nothing.
  const number = await new Promise<string>((resolve, reject) => {
    (server.stdio[3] as Readable).once("data", (data) => resolve(String(data).trim()));
    server.once("error", () => reject(new Error("The window tests need Xvfb: apt-get install xvfb openbox")));
    server.once("exit", () => reject(new Error("Xvfb ended before it had a screen.")));
  });
  const name = `:${number}`;
  const manager = spawn("openbox", ["--sm-disable"], {
    stdio: "ignore",
    env: { ...process.env, DISPLAY: name },
  });
  // Without a listener, a missing openbox would throw as an uncaught error.
  manager.once("error", () => undefined);
  return {
    name,
    kill: () => {
      manager.kill("SIGKILL");
      server.kill("SIGKILL");
    },
    close: async () => {
      await end(manager);
      await end(server);
    },
  };
}

export type Display = Awaited<ReturnType<typeof openDisplay>>;

export async function end(child: ChildProcess, signal: NodeJS.Signals = "SIGKILL"): Promise<void> {
  // A child that has ended or never got a pid sends no further exit, so waiting for one would
  // hang.
  if (child.exitCode !== null || child.signalCode !== null || !child.pid) return;
  const ended = new Promise((resolve) => child.once("exit", resolve));
  child.kill(signal);
  await ended;
}
