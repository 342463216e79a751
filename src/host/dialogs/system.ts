import type { Machine } from "../machine.ts";
import type { Dialogs } from "./dialogs.ts";
import { macosDialogs } from "./macos.ts";
import { windowsDialogs } from "./windows.ts";
import { zenityDialogs } from "./zenity.ts";

/** The system's own dialogs, or null where it has none that can be asked. */
export async function systemDialogs(machine: Machine): Promise<Dialogs | null> {
  if (machine.platform === "darwin") return macosDialogs(machine);
  if (machine.platform === "win32") return windowsDialogs(machine);
  // On Wayland another program's dialog vanishes behind the studio at the first click there, and nothing brings it back.
  if (!machine.environment.DISPLAY || machine.environment.WAYLAND_DISPLAY) return null;
  const { code, output } = await machine.run("zenity", ["--version"]);
  // 3.91 and the like were the fourth before its time.
  return code === 0 ? zenityDialogs(machine, Number.parseFloat(output) >= 3.9) : null;
}
