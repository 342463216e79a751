import { existsSync, readFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join, posix, win32 } from "node:path";
import type { Machine } from "../machine.ts";
import { truePath } from "./true-path.ts";

export type HomeFolder = "Documents" | "Downloads" | "Pictures" | "Videos";

/** The folder for the studio's own files. `VEMBLE_USER_DATA` names another one. */
export function userDataFolder({ platform, environment, home }: Machine): string {
  const { join } = platform === "win32" ? win32 : posix;
  if (environment.VEMBLE_USER_DATA) return environment.VEMBLE_USER_DATA;
  if (platform === "darwin") return join(home, "Library", "Application Support", "Vemble");
  if (platform === "win32") return join(environment.APPDATA ?? join(home, "AppData", "Roaming"), "Vemble");
  return join(environment.XDG_CONFIG_HOME || join(home, ".config"), "Vemble");
}

/**
 * One of the user's own folders, or the home folder itself where nobody has made such a one. Windows is asked once, since
 * a cloud may have taken them elsewhere.
 */
export async function findHomeFolders(machine: Machine): Promise<(name: HomeFolder) => string> {
  const moved = machine.platform === "win32" ? await movedFolders(machine) : {};
  return function homeFolder(name): string {
    const folder = [moved[name], namedFolder(machine, name)].find((path) => path && existsSync(path));
    return folder ?? (name === "Videos" ? homeFolder("Downloads") : machine.home);
  };
}

/**
 * Folders that the system and other programs empty, each with its separator. Mail programs and archives open their files
 * from there: what was saved into one would be gone a day later.
 */
export function passingFolders({ platform, environment, home }: Machine): Promise<string[]> {
  const { join, sep } = platform === "win32" ? win32 : posix;
  const library = join(home, "Library");
  const others =
    platform === "win32"
      ? [
          join(
            environment.LOCALAPPDATA ?? join(home, "AppData", "Local"),
            "Microsoft",
            "Windows",
            "INetCache",
          ),
        ]
      : platform === "darwin"
        ? [join(library, "Caches"), join(library, "Containers/com.apple.mail/Data/Library/Mail Downloads")]
        : [environment.XDG_CACHE_HOME || join(home, ".cache")];
  return Promise.all([tmpdir(), ...others].map(async (folder) => (await truePath(folder)) + sep));
}

/** Where the 3D scenes lie. Those that were made before there was a Documents folder stay where they are. */
export function sceneFolder(documents: string, { home }: Machine): string {
  const [usual, early] = [documents, home].map((folder) => join(folder, "Brontivo"));
  return !existsSync(usual!) && existsSync(early!) ? early! : usual!;
}

const windowsNames: Record<HomeFolder, string> = {
  Documents: "Personal",
  Downloads: "{374DE290-123F-4565-9164-39C4925E467B}",
  Pictures: "My Pictures",
  Videos: "My Video",
};

async function movedFolders({ environment, run }: Machine): Promise<Partial<Record<HomeFolder, string>>> {
  const key = "HKCU\\Software\\Microsoft\\Windows\\CurrentVersion\\Explorer\\User Shell Folders";
  const { output } = await run("reg.exe", ["query", key], { patience: 3000 });
  const paths = new Map(
    [...output.matchAll(/^ +(.+?) +REG_(?:EXPAND_)?SZ +(.+?)\r?$/gm)].map(([, name, path]) => [
      name!,
      path!.replace(/%([^%]+)%/g, (whole, variable) => environment[variable] ?? whole),
    ]),
  );
  return Object.fromEntries(
    Object.entries(windowsNames).map(([name, registered]) => [name, paths.get(registered)]),
  );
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
