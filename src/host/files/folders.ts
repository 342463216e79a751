import { existsSync, readFileSync } from "node:fs";
import { join, posix, win32 } from "node:path";
import type { Machine } from "../machine.ts";

export type HomeFolder = "Documents" | "Downloads" | "Pictures" | "Videos";

/** The folder for the studio's own files. `VEMBLE_USER_DATA` names another one. */
export function userDataFolder({ platform, environment, home }: Machine): string {
  const { join } = platform === "win32" ? win32 : posix;
  if (environment.VEMBLE_USER_DATA) return environment.VEMBLE_USER_DATA;
  if (platform === "darwin") return join(home, "Library", "Application Support", "Vemble");
  if (platform === "win32") return join(environment.APPDATA ?? join(home, "AppData", "Roaming"), "Vemble");
  return join(environment.XDG_CONFIG_HOME || join(home, ".config"), "Vemble");
}

/** One of the user's own folders, or the home folder itself where nobody has made such a one. */
export function homeFolder(machine: Machine, name: HomeFolder): string {
  const folder = namedFolder(machine, name);
  if (existsSync(folder)) return folder;
  return name === "Videos" ? homeFolder(machine, "Downloads") : machine.home;
}

/** On Linux its name is a setting. */
function namedFolder(machine: Machine, name: HomeFolder): string {
  const plain = join(machine.home, name === "Videos" && machine.platform === "darwin" ? "Movies" : name);
  if (machine.platform !== "linux") return plain;
  const key = { Documents: "DOCUMENTS", Downloads: "DOWNLOAD", Pictures: "PICTURES", Videos: "VIDEOS" }[name];
  const settings = join(
    machine.environment.XDG_CONFIG_HOME || join(machine.home, ".config"),
    "user-dirs.dirs",
  );
  try {
    const found = new RegExp(`^XDG_${key}_DIR="(.+)"`, "m").exec(readFileSync(settings, "utf8"))?.[1];
    return found?.replace("$HOME", machine.home) ?? plain;
  } catch {
    return plain;
  }
}
