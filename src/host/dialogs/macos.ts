import type { Machine } from "../machine.ts";
import { chooseName } from "./choose-name.ts";
import type { Dialogs } from "./dialogs.ts";

/** The dialogs of macOS, by its scripting language. Values travel as arguments, never as script text. */
export function macosDialogs(machine: Machine): Dialogs {
  const script = async (body: string, values: readonly string[]): Promise<string[]> => {
    const text = `on run argv\n${body}\nend run`;
    const { code, output } = await machine.run("osascript", ["-e", text, "--", ...values]);
    return code === 0 ? output.split("\n").filter(Boolean) : [];
  };
  const start = `default location (POSIX file (item 2 of argv))`;

  const dialogs: Dialogs = {
    open: ({ title, folder, filters, multiple }) => {
      const endings = [...new Set(filters.flatMap((filter) => filter.endings))];
      return script(
        `set chosen to choose file with prompt (item 1 of argv) ${
          endings.length ? `of type {${endings.map((ending) => `"${ending}"`).join(", ")}} ` : ""
        }${start} with multiple selections allowed
        set paths to ""
        repeat with one in chosen
          set paths to paths & POSIX path of one & linefeed
        end repeat
        return paths`,
        [title, folder],
      ).then((paths) => (multiple ? paths : paths.slice(0, 1)));
    },
    save(question) {
      const pick = async (folder: string, name: string) => {
        const chosen = await script(
          `return POSIX path of (choose file name with prompt (item 1 of argv) ${start} default name (item 3 of argv))`,
          [question.title, folder, name],
        );
        return chosen[0];
      };
      return chooseName(question, { pick, ask: dialogs.ask, asks: true });
    },
    async folder({ title, folder }) {
      const [chosen] = await script(
        `return POSIX path of (choose folder with prompt (item 1 of argv) ${start})`,
        [title, folder],
      );
      return chosen ? chosen.replace(/(.)\/$/, "$1") : null;
    },
    async ask({ message, detail = "", buttons, cancelId = 1, defaultId = 0 }) {
      // The system lays them out from the right.
      const shown = buttons.map((_, index) => `item ${index + 3} of argv`).reverse();
      const [pressed] = await script(
        `return button returned of (display alert (item 1 of argv) message (item 2 of argv) buttons {${shown.join(
          ", ",
        )}} default button (item ${defaultId + 3} of argv))`,
        [message, detail, ...buttons],
      );
      const index = buttons.indexOf(pressed ?? "");
      return index < 0 ? cancelId : index;
    },
  };
  return dialogs;
}
