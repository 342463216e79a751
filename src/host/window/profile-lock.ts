import { readFileSync, rmSync } from "node:fs";
import { join } from "node:path";
import type { JsonStore } from "../files/json-store.ts";
import type { Machine } from "../machine.ts";

const store = "computer.json";

/**
 * The browser locks its profile for the computer's name, and after a crash under another name it would never start
 * again. The studio's own lock says already that nobody on this computer uses the profile; a home folder on a network
 * may be in use on another one, so the lock goes only where the last start was here.
 */
export async function freeProfile(machine: Machine, json: JsonStore, profile: string): Promise<void> {
  if (machine.platform === "win32") return;
  const computer = await computerID(machine);
  if (!computer) return;
  if (json.read<{ id?: string }>(store, {}).id !== computer)
    return void (await json.write(store, { id: computer }).catch(() => undefined));
  for (const name of ["SingletonLock", "SingletonCookie", "SingletonSocket"]) {
    try {
      rmSync(join(profile, name), { force: true });
    } catch {}
  }
}

/** It stays when the computer gets another name. */
async function computerID({ platform, run }: Machine): Promise<string> {
  if (platform === "linux") {
    try {
      return readFileSync("/etc/machine-id", "utf8").trim();
    } catch {
      return "";
    }
  }
  const { output } = await run("ioreg", ["-rd1", "-c", "IOPlatformExpertDevice"]);
  return /"IOPlatformUUID" = "([^"]+)"/.exec(output)?.[1] ?? "";
}
