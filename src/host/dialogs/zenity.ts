import { join } from "node:path";
import type { Machine } from "../machine.ts";
import { chooseName } from "./choose-name.ts";
import type { Dialogs } from "./dialogs.ts";

/** The dialogs of a Linux desktop. Zenity asks by itself before a file is replaced from its fourth version on. */
export function zenityDialogs(machine: Machine, asks = false): Dialogs {
  const lines = async (values: readonly string[]): Promise<string[]> => {
    const { code, output } = await machine.run("zenity", values);
    return code === 0 ? output.split("\n").filter(Boolean) : [];
  };
  // As "*.[jJ][pP][gG]": there are files called "Cover.Jpg".
  const pattern = (endings: readonly string[]) =>
    endings
      .map((ending) => `*.${ending.replace(/[a-z]/g, (letter) => `[${letter}${letter.toUpperCase()}]`)}`)
      .join(" ");
  const filtersOf = (filters: readonly { name: string; endings: readonly string[] }[]) =>
    filters.map(({ name, endings }) => `--file-filter=${name} | ${pattern(endings)}`);

  const dialogs: Dialogs = {
    open: ({ title, folder, filters, multiple }) =>
      lines([
        ...["--file-selection", `--title=${title}`, `--filename=${folder}/`, "--separator=\n"],
        ...(multiple ? ["--multiple"] : []),
        ...filtersOf(filters),
      ]),

    save(question) {
      const pick = async (folder: string, name: string) => {
        const start = ["--file-selection", "--save", `--title=${question.title}`];
        const chosen = await lines([
          ...start,
          `--filename=${join(folder, name)}`,
          ...filtersOf(question.filters),
        ]);
        return chosen[0];
      };
      return chooseName(question, { pick, ask: dialogs.ask, asks });
    },

    async folder({ title, folder }) {
      const [chosen] = await lines([
        ...["--file-selection", "--directory", `--title=${title}`, `--filename=${folder}/`],
      ]);
      return chosen ?? null;
    },

    /** Zenity names its "OK" and "Cancel" as we wish; further buttons print their text. */
    async ask({ message, detail = "", buttons, cancelId = 1, defaultId = 0 }) {
      const [first, ...others] = buttons.map((_, index) => index).filter((index) => index !== cancelId);
      const { code, output } = await machine.run("zenity", [
        ...["--question", "--title=Vemble", "--no-markup", `--text=${message}${detail && `\n\n${detail}`}`],
        `--ok-label=${buttons[first]}`,
        ...(buttons[cancelId] ? [`--cancel-label=${buttons[cancelId]}`] : []),
        ...others.map((index) => `--extra-button=${buttons[index]}`),
        ...(defaultId === cancelId ? ["--default-cancel"] : []),
      ]);
      if (code === 0) return first;
      return others.find((index) => buttons[index] === output.trim()) ?? cancelId;
    },
  };
  return dialogs;
}
