import { existsSync } from "node:fs";
import { basename, join } from "node:path";
import type { Machine } from "../machine.ts";
import type { Dialogs } from "./dialogs.ts";
import { withEnding } from "./with-ending.ts";

/** The dialogs of a Linux desktop. */
export function zenityDialogs(machine: Machine): Dialogs {
  const lines = async (values: readonly string[]): Promise<string[]> => {
    const { code, output } = await machine.run("zenity", values);
    return code === 0 ? output.split("\n").filter(Boolean) : [];
  };
  const pattern = (endings: readonly string[]) =>
    endings.flatMap((ending) => [...new Set([`*.${ending}`, `*.${ending.toUpperCase()}`])]).join(" ");
  const filtersOf = (filters: readonly { name: string; endings: readonly string[] }[]) =>
    filters.map(({ name, endings }) => `--file-filter=${name} | ${pattern(endings)}`);

  const dialogs: Dialogs = {
    open: ({ title, folder, filters, multiple }) =>
      lines([
        ...["--file-selection", `--title=${title}`, `--filename=${folder}/`, "--separator=\n"],
        ...(multiple ? ["--multiple"] : []),
        ...filtersOf(filters),
      ]),

    /** Zenity adds no ending and can't know of the name that results, so the question comes afterwards. */
    async save({ title, folder, name, filters }) {
      for (let start = join(folder, name); ; ) {
        const [chosen] = await lines([
          ...["--file-selection", "--save", `--title=${title}`, `--filename=${start}`],
          ...filtersOf(filters),
        ]);
        if (!chosen) return null;
        const path = withEnding(chosen, filters);
        if (!existsSync(path)) return path;
        const answer = await dialogs.ask({
          message: `Replace “${basename(path)}”?`,
          detail: "A file of this name is already there.",
          buttons: ["Replace", "Cancel"],
          defaultId: 1,
        });
        if (answer === 0) return path;
        start = path;
      }
    },

    async folder({ title, folder }) {
      const [chosen] = await lines([
        ...["--file-selection", "--directory", `--title=${title}`, `--filename=${folder}/`],
      ]);
      return chosen ?? null;
    },

    /** Zenity names its "OK" and "Cancel" as we wish; further buttons print their text. */
    async ask({ message, detail = "", buttons, cancelId = 1 }) {
      const [first, ...others] = buttons.map((_, index) => index).filter((index) => index !== cancelId);
      const { code, output } = await machine.run("zenity", [
        ...["--question", "--title=Vemble", "--no-markup", `--text=${message}${detail && `\n\n${detail}`}`],
        `--ok-label=${buttons[first]}`,
        ...(buttons[cancelId] ? [`--cancel-label=${buttons[cancelId]}`] : []),
        ...others.map((index) => `--extra-button=${buttons[index]}`),
      ]);
      if (code === 0) return first;
      return others.find((index) => buttons[index] === output.trim()) ?? cancelId;
    },
  };
  return dialogs;
}
