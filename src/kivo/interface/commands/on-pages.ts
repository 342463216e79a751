import type { Command } from "../../../commands/command.ts";
import type { KivoEditor, PageID } from "../editor/context.ts";

type Gate = (command: Command<KivoEditor>) => Command<KivoEditor>;

/** Elsewhere the command can't run, and its keys do nothing: nobody changes clips that they don't see. */
const onPages =
  (...pages: readonly PageID[]): Gate =>
  (command) => ({
    ...command,
    enabled: (editor) => pages.includes(editor.state.get().page) && (command.enabled?.(editor) ?? true),
  });

export const onEdit = onPages("edit");
export const whereMarksShow = onPages("edit", "color");
export const whereFilmPlays = onPages("edit", "color", "audio");
