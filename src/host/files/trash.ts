import { existsSync } from "node:fs";
import { basename } from "node:path";
import type { Machine } from "../machine.ts";

const onWindows = `
  Add-Type -AssemblyName Microsoft.VisualBasic
  $path = [Text.Encoding]::UTF8.GetString([Convert]::FromBase64String('PATH'))
  [Microsoft.VisualBasic.FileIO.FileSystem]::DeleteFile($path, 'OnlyErrorDialogs', 'SendToRecycleBin')`;

const onMac = `on run argv
  tell application "Finder" to delete (POSIX file (item 1 of argv) as alias)
end run`;

/** By the system's own means, so that the file can be put back. The path never becomes script text. */
export async function moveToTrash({ platform, run }: Machine, path: string): Promise<void> {
  if (platform === "darwin") await run("osascript", ["-e", onMac, "--", path]);
  else if (platform === "win32") {
    const text = onWindows.replace("PATH", Buffer.from(path).toString("base64"));
    const encoded = Buffer.from(text, "utf16le").toString("base64");
    await run("powershell.exe", ["-NoProfile", "-WindowStyle", "Hidden", "-EncodedCommand", encoded]);
  } else await run("gio", ["trash", "--", path]);
  if (existsSync(path))
    throw new Error(
      `“${basename(path)}” couldn't be moved to the trash. Show its folder to delete it there.`,
    );
}
