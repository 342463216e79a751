import type { DrawnDialog } from "../../bridge/records.ts";
import type { Machine } from "../machine.ts";
import type { Dialogs } from "./dialogs.ts";
import { drawnDialogs } from "./drawn.ts";
import { systemDialogs } from "./system.ts";

/**
 * Files and folders are chosen in the system's own dialogs, questions are drawn in the page. Where the system has
 * no dialogs, or with `VEMBLE_DIALOGS=drawn`, the page draws all of them.
 */
export function chooseDialogs(machine: Machine, draw: (dialog: DrawnDialog | null) => void) {
  const drawn = drawnDialogs(draw);
  let found: Promise<Dialogs | null> | undefined;
  const system = () => (found ??= systemDialogs(machine));

  async function choose<Result>(work: (dialogs: Dialogs) => Promise<Result>): Promise<Result> {
    const own = machine.environment.VEMBLE_DIALOGS === "drawn" ? null : await system();
    return own ? drawn.during(() => work(own)) : work(drawn.dialogs);
  }

  const dialogs: Dialogs = {
    open: (question) => choose((by) => by.open(question)),
    save: (question) => choose((by) => by.save(question)),
    folder: (question) => choose((by) => by.folder(question)),
    ask: drawn.dialogs.ask,
  };
  return { ...dialogs, drawn, system };
}
